/*
 * Gives tour scripts their commands for the map. AddMap ties each command word to a handler, which
 * takes its arguments from a TourLine and reports trouble by throwing a TourFailure. Those that
 * take time are Routines and mostly pass on to MapPilot; the others check or change the game at
 * once and leave any waiting to a later step. They share ManagerMap::instance and
 * SaveData::current, and several call Hero() first just to fail early when no map is there.
 */
#include <cstdio>

#include "engine/app/ScreenCopies.h"
#include "engine/app/Tour.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/events/Entity.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/BattlePilot.h"
#include "game/showcase/steps/GameSteps.h"
#include "game/showcase/steps/MapPilot.h"

namespace {

// The failures in Await and Go speak of a minute, so their words have to change along with this.
constexpr double LongestWait = 60;
constexpr double SecondsUntilStuck = 5;

constexpr auto Hero = MapPilot::Hero;

// Takes a plain function pointer, so a lambda given to it can't capture anything.
Routine Await(bool (*isReady)()) {
    const double end = Time::Now() + LongestWait;
    while (!isReady()) {
        if (Time::Now() > end) throw TourFailure("the hero can't walk after a minute");
        co_await NextFrame();
    }
}

// Presses a direction until he has come so far. Another map ends the walk as well.
Routine Walk(TourLine line) {
    const std::string direction = Text::LowerAscii(line.Text(0));
    const std::string button = "DPAD-" + Text::Upper(direction);
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    // A word that is no direction gives an empty step. Without this check the target would be his
    // own tile, and the walk would seem done at once.
    if (step == MapGeometry::Step{}) throw TourFailure("one walks up, down, left or right");
    const int32_t tiles = line.Integer(1, 1);
    // Goes straight ahead and seeks no way round, unlike Reach. From 10,4 with a step of 1,0 and 3
    // tiles the target is 13,4, and he has 5 + 3 = 8 seconds for it.
    const int32_t x = Hero().x + step.x * tiles, y = Hero().y + step.y * tiles;
    const int32_t map = SaveData::current->mapID;
    const double end = Time::Now() + SecondsUntilStuck + tiles;
    Input::ScriptButton(button, true);
    // Loading is asked about before Hero(), which throws when there is no hero.
    while (SaveData::current->mapID == map && !ManagerMap::IsBusyLoadingMap && (Hero().x != x || Hero().y != y)) {
        if (Time::Now() > end || ManagerMap::instance->events.IsReading()) {
            // The button has to go up before the throw, or it would stay pressed in whatever
            // follows.
            Input::ScriptButton(button, false);
            throw TourFailure("the way is blocked at " + MapPilot::Place());
        }
        co_await NextFrame();
    }
    Input::ScriptButton(button, false);
    // Gives the release a frame to arrive before he is asked whether he is free.
    co_await NextFrame();
    // Somebody in the grass may be quicker.
    Routine rest = Await([] { return MapPilot::IsFree() || BattlePilot::IsNeeded(); });
    co_await rest;
}

// Puts the hero somewhere, as a door does, and waits until he can walk or is spoken to.
Routine Go(TourLine line) {
    // Throws if there is no map, so the next line can rely on the instance.
    Hero();
    ManagerMap::instance->LoadMap(line.Integer(0), line.Integer(1), line.Integer(2),
                                  line.Count() > 3 ? line.Text(3) : "down");
    for (const double end = Time::Now() + LongestWait; !MapPilot::IsFree();) {
        // Words count only once the loading is over, so those from the map he leaves don't end the
        // wait.
        if (!ManagerMap::IsBusyLoadingMap && ManagerMap::instance->events.IsReading()) break;
        if (Time::Now() > end) throw TourFailure("the hero can't walk after a minute");
        co_await NextFrame();
    }
}

Routine Read(TourLine line) {
    MapPilot::Wanted wanted;
    // A quoted word is sought as text on the screen, a bare one as the name of an object. Without
    // either, it reads until he is free or asked.
    if (line.Count() > 0) (line.words[0].isQuoted ? wanted.text : wanted.name) = line.Text(0);
    return MapPilot::Read(wanted);
}

void ExpectPlace(const TourLine& line) {
    const Entity& hero = Hero();
    // With the map alone any tile will do; with coordinates both have to match.
    const bool isOnTile = line.Count() == 1 || (hero.x == line.Number(1) && hero.y == line.Number(2));
    if (SaveData::current->mapID != line.Number(0) || !isOnTile)
        throw TourFailure("the hero stands on " + MapPilot::Place());
}

void ExpectSwitch(const TourLine& line) {
    const int32_t id = line.Integer(0);
    // Any second word other than "on" asks for a switch that is off.
    if (GameSteps::PresentGame().GetSwitch(id) != (line.Text(1) == "on"))
        throw TourFailure(fmt::format("switch {} is not {}", id, line.Text(1)));
}

// Whether somebody stands within the picture.
void ExpectInPicture(const TourLine& line) {
    Hero();
    const ManagerMap& map = *ManagerMap::instance;
    const Entity* event = map.GetEntityByID(line.Integer(0));
    // Tests the position alone, not whether the body is visible there.
    if (event == nullptr || !map.stage->mainVirtualCamera->Shown().Contains(event->Rect().WorldPosition()))
        throw TourFailure(fmt::format("{} is not in the picture", line.Text(0)));
}

// Lines of the little language of scripts, one after another, as if an event said them.
void Do(const TourLine& line) {
    Hero();
    std::vector<EventCommand> commands;
    // Each word becomes a command of its own, in the order of the line. The step ends once they
    // are handed over, so a later one such as read has to go through what they show.
    for (const auto& word : line.words) commands.push_back({EventCommand::NativeCall{{VerbLine(word.text)}}});
    ManagerMap::instance->events.Perform(std::move(commands));
}

// Words of the game's texts, with a name and a small face.
void Say(const TourLine& line) {
    Hero();
    // The line gives text, name and face, but the face is performed first and the message takes
    // the name before the text.
    ManagerMap::instance->events.Perform({{EventCommand::NativeCall{{VerbLine("mini," + line.Text(2))}}},
                                          {EventCommand::ShowMessage{line.Text(1), line.Text(0), "left", ""}}});
}

void Save(const TourLine& line) {
    GameSteps::PresentGame();
    if (!SaveData::SaveCurrent(line.Integer(0))) throw TourFailure("the game could not be saved");
}

void Load(const TourLine& line) {
    auto save = SaveData::RetrieveSaveData(line.Integer(0));
    // The save is checked before it replaces the present one, so a failed load leaves the running
    // game as it was. The step doesn't wait for the scene; a following map step does.
    if (save == nullptr || save->HasErrors()) throw TourFailure("that game can't be loaded");
    SaveData::current = std::move(save);
    World::Load("SceneMap");
}

void PrintState(const TourLine&) {
    if (!SaveData::current) return;
    std::printf("%s\nPARTY:", SaveData::current->ComputeInformation().c_str());
    for (const UnitPtr& unit : SaveData::current->party.units) std::printf(" %s %d", unit->name.c_str(), unit->level);
    std::puts("");
    // Pushes the lines out at once, since output to a pipe or a file is otherwise held back in a
    // buffer.
    std::fflush(stdout);
}

// For copies of screens.
std::string DescribePlace() {
    const ManagerMap* map = ManagerMap::instance.Get();
    // Asks for the hero first, because Place() would throw without one; a note on a copy should
    // just stay empty then.
    const bool isShown = map != nullptr && map->Owner().IsActiveInTree() && map->player.Hero() != nullptr;
    return isShown ? "the hero is at " + MapPilot::Place() : "";
}

}  // namespace

void GameSteps::AddMap() {
    ScreenCopies::AddNote(DescribePlace);
    Tour::AddStep("map", "map", [](TourLine) { return Await(MapPilot::IsFree); });
    Tour::AddStep("walk", "walk DIRECTION [TILES]", Walk);
    // Arguments count from 0 after the command word: "reach 12 7" gives 12 as x and 7 as y.
    Tour::AddStep("reach", "reach X Y", [](TourLine it) { return MapPilot::Reach(it.Integer(0), it.Integer(1)); });
    Tour::AddStep("talk", "talk ID", [](TourLine it) { return MapPilot::Talk(it.Integer(0)); });
    Tour::AddStep("travel", "travel MAP", [](TourLine it) { return MapPilot::Travel(it.Integer(0)); });
    Tour::AddStep("read", "read [NAME | \"text\"]", Read);
    Tour::AddStep("answer", "answer NUMBER", [](TourLine it) { return MapPilot::Answer(it.Integer(0)); });
    Tour::AddStep("go", "go MAP X Y [DIRECTION]", Go);
    Tour::AddStep("at", "at MAP [X Y]", ExpectPlace);
    Tour::AddStep("switch", "switch NUMBER on|off", ExpectSwitch);
    Tour::AddStep("sees", "sees ID", ExpectInPicture);
    Tour::AddStep("do", "do VERB,FIELDS [VERB,FIELDS ...]", Do);
    Tour::AddStep("say", "say FILE>LINE NAME FACE", Say);
    Tour::AddStep("save", "save SLOT", Save);
    Tour::AddStep("load", "load SLOT", Load);
    Tour::AddStep("state", "state", PrintState);
}
