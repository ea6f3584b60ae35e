/*
 * Plays the overworld frame by frame through scripted touches or buttons. Reach, Hunt, Talk and
 * Travel each describe their goal as an Errand and give it to Run, which picks one routine per
 * round: reading on after an interruption, travelling back from a foreign map, or steering with
 * directions from WayFinder. Read and AwaitBattle repeat GetOn, which chooses a single move from
 * what is on the screen. ManagerMap::instance and SaveData::current are asked anew, since a scene,
 * a battle or a door can change them between frames. Waiting is bounded by the limits below, and
 * running over them throws a TourFailure.
 */
#include "game/showcase/steps/MapPilot.h"

#include "engine/app/Gestures.h"
#include "engine/app/ScreenReader.h"
#include "engine/app/Tour.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/data/DatabaseMaps.h"
#include "game/map/MapGeometry.h"
#include "game/menus/popups/UIQuestPopup.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/BattlePilot.h"
#include "game/showcase/steps/PilotHands.h"
#include "game/showcase/steps/RewardsPilot.h"
#include "game/showcase/steps/WayFinder.h"

namespace {

// In seconds, like the other limits compared with Time::Now(). LongestScene also bounds the
// standstill of a patient errand.
constexpr double LongestScene = 3600, LongestWalk = 7200;  // with the battles in them
constexpr double PatienceWithPeople = 8;                   // who stand in the way
constexpr double PatienceWithScenes = 1.5;                 // that still clear up
constexpr int MostInterruptions = 150, MostDefeats = 2;
constexpr int QuietFrames = 4;  // one script may follow another
// StickPoint is turned into pixels by ScreenReader::ToPixels, while StickReach is added after that
// and so counts in pixels already.
constexpr Vec2 StickPoint{500, 300};
constexpr float StickReach = 120;
constexpr float LeastToSee = 0.1f;  // of a button's colours

using PilotHands::IsByTouch;

// Gives 0 when no game is loaded, so it can be asked at any moment, even between two maps.
int32_t PresentMap() {
    return SaveData::current ? SaveData::current->mapID : 0;
}

int32_t CountDefeats() {
    return SaveData::current ? SaveData::current->GetTimesLost() : 0;
}

// Keeps one direction pressed.
class Steering {
  public:
    // Lets go of the direction however Steer ends, by a failure too. Without it the scripted
    // button or finger would stay down after the walk.
    ~Steering() { Head(""); }

    // Call it once per frame with the wanted direction, or with an empty one to let go. held_ is
    // only a view, so the text behind a direction has to live until the next call, the one from
    // the destructor included.
    void Head(std::string_view direction) {
        if (IsByTouch()) {
            // The stick appears where the thumb comes down, and only then can it be pushed.
            const MapGeometry::Step step = MapGeometry::StepTowards(held_.empty() ? "" : direction);
            // On the first frame held_ is still empty, so the push is zero and the thumb lands on
            // StickPoint itself. From the next frame on, a step of 1,0 puts it 120 pixels to the
            // side.
            const Vec2 push = Vec2{static_cast<float>(step.x), static_cast<float>(step.y)} * StickReach;
            // The touch is sent again each frame while a direction is wanted, and once more as
            // lifted when it ends. With nothing held and nothing wanted no touch is sent, which
            // leaves the finger free for taps.
            if (!direction.empty() || !held_.empty())
                Input::ScriptTouch(Gestures::Finger, ScreenReader::ToPixels(StickPoint) + push, !direction.empty());
        } else if (direction != held_) {
            // The old button goes up before the new one goes down, so a turn doesn't hold two
            // directions at once.
            if (!held_.empty()) Input::ScriptButton("DPAD-" + Text::Upper(held_), false);
            if (!direction.empty()) Input::ScriptButton("DPAD-" + Text::Upper(direction), true);
        }
        held_ = direction;
    }

  private:
    std::string_view held_;
};

// A missing map counts as an interruption too. So whoever gets false may use ManagerMap::instance
// without asking, as Steer and IsFree do.
bool IsInterrupted() {
    const ManagerMap* map = ManagerMap::instance.Get();
    return map == nullptr || !map->IsEnabled() || !map->IsQuiet() || map->powers.IsWindJumping();
}

// Nobody goes on from words that have yet to appear.
bool HasSomethingToRead(const ManagerMap& map) {
    // Choices are left out, so that reading on doesn't take an answer by accident; Answer does
    // that on purpose.
    return map.events.IsReading() && !map.dialogueManager->IsShowingChoices() &&
           ScreenReader::FindShown("contentLabel") != nullptr;
}

bool IsAsked() {
    return ManagerMap::instance && ManagerMap::instance->dialogueManager &&
           ManagerMap::instance->dialogueManager->IsShowingChoices();
}

// The pixel matters by touch alone. With buttons it is ignored, so a caller may then pass any
// point.
Routine Confirm(Vec2 pixel) {
    return IsByTouch() ? Gestures::Tap(pixel) : PilotHands::Press(PilotHands::ConfirmButton());
}

// Lets GetOn return a Routine even when there is nothing to do, so the loops that await it still
// move on by a frame.
Routine PassFrame() {
    co_await NextFrame();
}

bool IsHiddenByWords(const Entity& one) {
    constexpr float FaceHeight = 0.6f;
    if (!one.bodyVisible || !one.HasBodyAnimation()) return false;
    const ManagerMap& map = *ManagerMap::instance;
    const Vec2 feet = one.Rect().WorldPosition();
    // WorldHeight() is the height at which the top lies, not a length, hence the subtraction. With
    // feet at 10 and the top at 12 the face is at 11.2.
    const Vec2 face{feet.x, feet.y + (one.WorldHeight() - feet.y) * FaceHeight};
    const Vec2 pixel = map.stage->mainVirtualCamera->ToScreen(face);
    const Dialogue& words = *map.dialogueManager;
    return ScreenReader::Covers(words.contentBox->Owner(), pixel) ||
           std::ranges::any_of(words.choiceButtons, [&words, pixel](const Ref<Object>& answer) {
               return words.IsShowingChoices() && ScreenReader::Covers(*answer, pixel);
           });
}

// Whoever speaks near the hero is seen, and not only heard; so is the hero, whatever he reads.
const Entity* FindHidden() {
    constexpr int32_t Near = 7;  // tiles
    const ManagerMap* map = ManagerMap::instance.Get();
    // With an unlocked camera or without words nobody counts as hidden, so AwaitSight ends at
    // once.
    if (map == nullptr || !map->camera.cameraLocked || !map->events.IsReading()) return nullptr;
    const Entity& hero = MapPilot::Hero();
    if (IsHiddenByWords(hero)) return &hero;
    const Entity* speaker = map->events.Speaker();
    // The distance is the sum of both axes: a speaker 4 tiles across and 3 down is near enough,
    // one 4 and 4 away isn't. The hero was checked before, so he is the one named if both are
    // covered.
    if (speaker == nullptr || std::abs(speaker->x - hero.x) + std::abs(speaker->y - hero.y) > Near) return nullptr;
    return IsHiddenByWords(*speaker) ? speaker : nullptr;
}

// The picture may still be on its way to them.
Routine AwaitSight() {
    // One limit holds for the whole wait, even if first the hero and then the speaker is hidden.
    const double end = Time::Now() + PatienceWithScenes;
    while (const Entity* hidden = FindHidden()) {
        if (Time::Now() > end)
            throw TourFailure(fmt::format("{} is hidden by words at {}; {}", hidden->bodyName, MapPilot::Place(),
                                          ScreenReader::Describe()));
        co_await NextFrame();
    }
}

Routine GoOnReading() {
    // Sight is checked before the press, because the press may take away the very words that hide
    // somebody.
    Routine waiting = AwaitSight();
    co_await waiting;
    Routine confirming = Confirm(ScreenReader::ToPixels(PilotHands::EmptyPoint));
    co_await confirming;
}

// Nobody picks a fight in passing with those who live in the abyss.
bool IsOutmatched() {
    constexpr int32_t HopelessLead = 15;
    const Unit* met = ManagerMap::instance ? ManagerMap::instance->battles.GetWildCreature() : nullptr;
    // With a best level of 20 in the party, a wild creature of level 35 is still fought and one of
    // level 36 is fled from. Without a wild creature the answer is false, and GetOn fights to win.
    return met != nullptr && met->level > SaveData::current->GetHighestLevelInParty() + HopelessLead;
}

// One move of a player who wants to get on.
Routine GetOn() {
    using Aim = BattlePilot::Aim;
    // The first case that fits wins, so the order matters: battles and rewards are handled before
    // the map is looked at, and popups before words. Each call returns one short move, and the
    // caller looks at the screen again before the next.
    if (BattlePilot::IsNeeded()) return BattlePilot::Move(IsOutmatched() ? Aim::Flee : Aim::Win);
    if (const Object* target = RewardsPilot::FindTarget()) return Gestures::Tap(ScreenReader::MiddleOf(*target));
    const ManagerMap* map = ManagerMap::instance.Get();
    if (map == nullptr) return PassFrame();
    // If the popup is there but its OK isn't found yet, the checks below go on and at worst a
    // frame passes.
    if (!map->IsEnabled() && ScreenReader::IsThere("ManagerGenericPopup")) {
        if (const Object* button = ScreenReader::FindText("OK")) return Confirm(ScreenReader::MiddleOf(*button));
    }
    // A press while a quest's popup leaves might reach whoever has shown it.
    const auto* quest = dynamic_cast<const UIQuestPopup*>(map->screens.Find(MapScreens::QuestPopup));
    if (quest != nullptr && quest->step == UIQuestPopup::Step::Shown)
        return Confirm(ScreenReader::ToPixels(PilotHands::EmptyPoint));
    return quest == nullptr && HasSomethingToRead(*map) ? GoOnReading() : PassFrame();
}

// What a hero who can walk would miss. Scenes put things away and have to bring them back.
std::string FindMissing() {
    // Returns the first thing missing, or an empty text if nothing is. It needs a map and a loaded
    // game, which Steer ensures by asking only while uninterrupted.
    const ManagerMap& map = *ManagerMap::instance;
    const Bounds picture = map.stage->mainVirtualCamera->Shown();
    const auto isSeen = [&picture](const Entity* one) {
        // The opacity has to be exactly 1, so a body that is still fading in counts as missing.
        // Steer's patience covers the time until it is whole.
        return one != nullptr && one->GetBodyDisplay()->IsEnabled() && one->GetBodyDisplay()->GetColor().a == 1 &&
               picture.Contains(one->Rect().WorldPosition());
    };
    const SaveData& save = *SaveData::current;
    if (!isSeen(map.player.Hero())) return "the hero";
    // A pet is expected only if the save names a body under "_pets/" and the present map allows
    // pets; otherwise its absence is fine.
    const bool hasPet = save.petBody.starts_with("_pets/") && DatabaseMaps::GetMap(save.mapID).arePetsAllowed;
    if (hasPet && !isSeen(map.GetEntityByID(Entity::Pet))) return "his pet";
    if (!map.camera.cameraLocked) return "the camera";
    if (map.stage->faderLayer->GetColor().a > 0) return "the daylight";
    return "";
}

// Where a walk leads.
struct Errand {
    std::string name;
    // Steer asks this every frame and Run before every round, also during interruptions and after
    // a change of map, so it has to cope with both.
    std::function<bool()> isDone;
    // Tells FirstMove which move arrives at the goal. It gets the ways as well, because some goals
    // are doors that only MapBehind can tell.
    std::function<bool(const WayFinder& ways, const WayFinder::Move& move)> isLast;
    bool isPatient = false;  // its goal may not be there yet
};

// Until the errand is done, something interrupts, or no way is left.
Routine Steer(const Errand* errand) {
    Steering steering;
    std::optional<WayFinder::Move> move;
    // Two clocks run side by side: one since the hero last left a tile, one since the picture was
    // last complete.
    double lastProgress = Time::Now(), lastWhole = Time::Now();
    for (int32_t frame = 0; !IsInterrupted() && !errand->isDone(); ++frame) {
        const ManagerMap& map = *ManagerMap::instance;
        const Entity& hero = MapPilot::Hero();
        if (MapPilot::IsFree() && !hero.movement->runningMode)
            throw TourFailure("the hero can only walk at " + MapPilot::Place());
        // While the hero can't act nothing counts as missing, and lastWhole is renewed. Only an
        // unbroken stretch of more than 1.5 seconds in which he can act fails.
        const std::string missing = map.player.CanAct() ? FindMissing() : "";
        if (missing.empty()) lastWhole = Time::Now();
        if (Time::Now() > lastWhole + PatienceWithScenes)
            throw TourFailure(fmt::format("{} hasn't come back at {}", missing, MapPilot::Place()));
        // Compares his tile with the one the move was planned from. On ice no new move is planned,
        // so this stays true during the slide and keeps lastProgress fresh.
        const bool hasMoved = move && (move->x != hero.x || move->y != hero.y);
        if (hasMoved) lastProgress = Time::Now();
        if (Time::Now() > lastProgress + (errand->isPatient ? LongestScene : PatienceWithPeople))
            throw TourFailure(fmt::format("no way leads from {} to {}", MapPilot::Place(), errand->name));
        const bool isOnIce = map.player.IsSlidingOnIce() ||
                             (hero.movement->IsRunning() && map.player.CountIce(hero.directionName, hero.x, hero.y));
        // The way is sought again on each new tile, and every eighth frame while he stands, since
        // people may have stepped into it or out of it. Frame 0 qualifies, so the first pass
        // already has a way if there is one.
        if (!isOnIce && (hasMoved || frame % 8 == 0)) {
            const WayFinder ways(map);
            move = ways.FirstMove(hero.x, hero.y, [&](const WayFinder::Move& it) { return errand->isLast(ways, it); });
        }
        // A move is valid only on the tile it was planned for. Anywhere else, and on ice, the
        // direction is let go.
        const bool isKnown = !isOnIce && move && move->x == hero.x && move->y == hero.y;
        steering.Head(isKnown ? move->direction : "");
        co_await NextFrame();
    }
}

// Lets the hero finish his step, and reads what it has started.
Routine ComeToRest() {
    Routine reading = MapPilot::Read({});
    co_await reading;
    // An errand can't know which answer is wanted, so a question ends it; a script has to use
    // Answer for that.
    if (IsAsked()) throw TourFailure("a question is asked on the way; " + ScreenReader::Describe());
}

// Steers on one map through all interruptions. Whoever is carried off that map comes back to it, but he doesn't run
// into the same defeat again and again.
Routine Run(const Errand* errand) {
    // The errand is passed on by pointer, so it has to live in the caller until Run has ended.
    // Going back to this map uses Travel, which calls Run again with limits of its own.
    const int32_t mapID = PresentMap();
    const double end = Time::Now() + LongestWalk;
    const int32_t defeatsBefore = CountDefeats();
    for (int round = 0; !errand->isDone(); ++round) {
        // Defeats count from the start of this walk: with 3 losses in the save at the start, it
        // gives up at 5.
        if (round > MostInterruptions || Time::Now() > end || CountDefeats() - defeatsBefore >= MostDefeats)
            throw TourFailure(fmt::format("the hero doesn't get from {} to {}", MapPilot::Place(), errand->name));
        // Interruptions come first, because Steer returns at once while one lasts. Only the chosen
        // Routine is created.
        Routine next = IsInterrupted() ? ComeToRest() : PresentMap() != mapID ? MapPilot::Travel(mapID) : Steer(errand);
        co_await next;
    }
}

// The event has to be on the very next tile: a hero at 5,5 with a step of 1,0 faces one at 6,5,
// provided it accepts his direction.
bool Faces(const Entity& hero, const Entity& event) {
    const MapGeometry::Step step = MapGeometry::StepTowards(hero.directionName);
    return hero.x + step.x == event.x && hero.y + step.y == event.y &&
           event.IsPlayerDirectionAcceptable(hero.directionName);
}

// The errands of Talk ask for the event again and again, so one that disappears during the walk
// ends it with this failure instead of a search for nothing.
const Entity& EventOf(int32_t id) {
    const Entity* event = ManagerMap::instance->GetEntityByID(id);
    if (event == nullptr || event->GetTrigger() == EventPage::Trigger::None)  // who has left is only hidden
        throw TourFailure(fmt::format("there is no event {} to start on map {}", id, PresentMap()));
    return *event;
}

// People are faced by pushing against them, things on the floor by arriving before them.
bool LeadsTo(const Entity& event, const WayFinder::Move& move) {
    if (!event.IsPlayerDirectionAcceptable(move.direction)) return false;
    // A barred move ends where it began: he turns and pushes but stays on his tile. Otherwise he
    // has to end one tile short, as from 3,5 to 4,5 with a step of 1,0 for an event at 5,5.
    const bool isBarred = move.endX == move.x && move.endY == move.y;
    if (event.GetTrigger() == EventPage::Trigger::Collision || isBarred)
        return move.toX == event.x && move.toY == event.y;
    const MapGeometry::Step step = MapGeometry::StepTowards(move.direction);
    return move.endX + step.x == event.x && move.endY + step.y == event.y;
}

}  // namespace

// Also serves as a check: once it has returned, ManagerMap::instance is there and has a hero.
Entity& MapPilot::Hero() {
    Entity* hero = ManagerMap::instance ? ManagerMap::instance->player.Hero() : nullptr;
    if (hero == nullptr) throw TourFailure("there is no hero on a map");
    return *hero;
}

std::string MapPilot::Place() {
    return fmt::format("map {}, tile {},{}", PresentMap(), Hero().x, Hero().y);
}

bool MapPilot::IsFree() {
    if (IsInterrupted()) return false;
    const MapPlayer& player = ManagerMap::instance->player;
    if (!player.CanAct() || player.Hero() == nullptr || player.Hero()->movement->IsRunning()) return false;
    // A thumb looks for its buttons first.
    const Ref<UITouchInterfaceMobile> touch = ManagerMap::instance->_mobileInterface;
    return !touch || (touch->Owner().IsActive() && touch->Owner().Get<Group>()->GetAlpha() > LeastToSee);
}

Routine MapPilot::Read(Wanted wanted) {
    const bool wantsSomething = !wanted.name.empty() || !wanted.text.empty();
    const double end = Time::Now() + LongestScene;
    // Counts the free rounds in a row, and one busy round sets it back to 0. Without a wish, four
    // of them or a question end the reading; with a wish, only its appearance or a failure does.
    for (int quiet = 0; wantsSomething || (quiet < QuietFrames && !IsAsked()); quiet = IsFree() ? quiet + 1 : 0) {
        if (!wanted.name.empty() && ScreenReader::IsThere(wanted.name)) break;
        if (!wanted.text.empty() && ScreenReader::FindText(wanted.text) != nullptr) break;
        // With a wish, being free for too long means that nothing more will come: at a target rate
        // of 60 that is after more than 480 free rounds.
        if (Time::Now() > end || (wantsSomething && quiet > Time::TargetRate() * PatienceWithPeople))
            throw TourFailure("reading gets no further; " + ScreenReader::Describe());
        Routine move = GetOn();
        co_await move;
    }
}

Routine MapPilot::AwaitBattle() {
    double end = Time::Now() + PatienceWithPeople;
    for (const double last = Time::Now() + LongestScene; !BattlePilot::IsNeeded();) {
        // Each interruption pushes the end back to 8 seconds from now, but not beyond the hour set
        // at the start. So a long talk before the battle is fine, and silence isn't.
        if (IsInterrupted()) end = std::min(Time::Now() + PatienceWithPeople, last);
        if (Time::Now() > end || IsAsked()) throw TourFailure("no battle begins; " + ScreenReader::Describe());
        Routine move = GetOn();
        co_await move;
    }
}

Routine MapPilot::Answer(int32_t number) {
    Routine reading = Read({});
    co_await reading;
    if (!IsAsked()) throw TourFailure("no question is asked; " + ScreenReader::Describe());
    co_await Frames(Gestures::FramesToShow);
    Routine waiting = AwaitSight();
    co_await waiting;
    // Works on a copy, so dropping the inactive buttons leaves the dialogue's own list as it is.
    std::vector<Ref<Object>> answers = ManagerMap::instance->dialogueManager->choiceButtons;
    std::erase_if(answers, [](Ref<Object> button) { return !button->IsActive(); });
    if (number < 1 || number > std::ssize(answers)) throw TourFailure(fmt::format("there is no answer {}", number));
    // With buttons the first answer is taken to be selected, so answer 3 needs two presses down.
    // By touch none are needed, as the answer itself is tapped.
    Routine choosing = Gestures::Press(Input::ScriptButton, "DPAD-DOWN", IsByTouch() ? 0 : number - 1);
    co_await choosing;
    // The list runs from the last answer to the first: of three answers, number 1 is at index 2
    // and number 3 at index 0.
    Routine taking = Confirm(ScreenReader::MiddleOf(*answers[answers.size() - number]));
    co_await taking;
}

Routine MapPilot::Reach(int32_t x, int32_t y) {
    Routine waiting = ComeToRest();
    co_await waiting;
    // Taken only after the rest, since what he reads there may carry him to another map. The tile
    // is meant on the map where he comes to rest.
    const int32_t mapID = PresentMap();
    Errand errand;
    errand.name = fmt::format("tile {},{}", x, y);
    errand.isLast = [x, y](const WayFinder&, const WayFinder::Move& move) {
        const bool isBarred = move.endX == move.x && move.endY == move.y;
        // Pushing against a tile counts only if a map lies behind it. Any other move has to end on
        // the tile, so sliding across it isn't enough.
        return isBarred ? move.toX == x && move.toY == y && WayFinder(*ManagerMap::instance).MapBehind(x, y) != 0
                        : move.endX == x && move.endY == y;
    };
    errand.isDone = [x, y, mapID] {
        if (PresentMap() != mapID || ManagerMap::IsBusyLoadingMap) return false;
        const ManagerMap& map = *ManagerMap::instance;
        const auto isRunning = [&map](const Entity* event) { return map.events.IsExecuting(*event); };
        // An event running on that tile is enough, as it may start before he stands there or carry
        // him off.
        return (Hero().x == x && Hero().y == y) || std::ranges::any_of(map.entities.GetActiveEventsAt(x, y), isRunning);
    };
    Routine walking = Run(&errand);
    co_await walking;
    while (!IsInterrupted() && !IsFree()) co_await NextFrame();
}

// The lambdas refer to species, which is taken by value and so lives as long as this routine. An
// empty name accepts any wild creature; a battle with another species doesn't end the hunt.
Routine MapPilot::Hunt(std::string species) {
    Routine waiting = ComeToRest();
    co_await waiting;
    Errand errand;
    errand.name = species.empty() ? "a wild creature" : species;
    errand.isPatient = true;
    errand.isDone = [&species] {
        if (!BattlePilot::IsNeeded()) return false;
        const Unit* met = ManagerMap::instance->battles.GetWildCreature();
        return met != nullptr && (species.empty() || met->name == species);
    };
    errand.isLast = [&species](const WayFinder& ways, const WayFinder::Move& move) {
        if (move.endX == move.x && move.endY == move.y) return false;
        // In a cave any step will do that neither is barred nor leads through a door, so he keeps
        // moving within the map until something attacks.
        if (DatabaseMaps::GetMap(PresentMap()).IsCave()) return ways.MapBehind(move.toX, move.toY) == 0;
        const Grass* grass = ManagerMap::instance->encounters.GrassAt(move.endX, move.endY);
        const Grass::Encounter* seen = grass != nullptr ? grass->GetEncounter() : nullptr;
        return seen != nullptr && (species.empty() || seen->monsterData->name == species);
    };
    Routine walking = Run(&errand);
    co_await walking;
}

Routine MapPilot::Talk(int32_t id) {
    const auto isRunning = [id] {
        const Entity* event = ManagerMap::instance ? ManagerMap::instance->GetEntityByID(id) : nullptr;
        return event != nullptr && ManagerMap::instance->events.IsExecuting(*event);
    };
    // If the event already runs, resting first would read it to its end, and the walk would then
    // start it a second time.
    if (isRunning()) co_return;
    Routine waiting = ComeToRest();
    co_await waiting;
    const int32_t mapID = PresentMap();
    Errand errand;
    errand.name = fmt::format("event {}", id);
    errand.isLast = [id](const WayFinder&, const WayFinder::Move& move) { return LeadsTo(EventOf(id), move); };
    errand.isDone = [id, mapID, isRunning] {
        if (PresentMap() != mapID) return false;
        // During an interruption only the event itself counts, not somebody else's words. Without
        // one, facing is enough for events that wait for a press; others are done only by running.
        if (IsInterrupted()) return isRunning();
        return EventOf(id).GetTrigger() == EventPage::Trigger::Action && Faces(Hero(), EventOf(id));
    };
    for (int round = 0; round < MostInterruptions; ++round) {
        Routine walking = Run(&errand);
        co_await walking;
        while (!IsInterrupted() && !IsFree()) co_await NextFrame();
        if (isRunning()) co_return;
        co_await Frames(Gestures::FramesToShow);  // the touch button changes its meaning
        // In those frames somebody may have spoken or the event moved on, so the walk begins again
        // rather than pressing at nothing.
        if (IsInterrupted() || !errand.isDone()) continue;
        const Ref<UITouchInterfaceMobile> touch = ManagerMap::instance->_mobileInterface;
        Routine pressing = Confirm(touch ? ScreenReader::MiddleOf(*touch->_buttonAction) : Vec2{});
        co_await pressing;
        if (IsInterrupted() || errand.isDone()) co_return;  // or else he has strolled off
    }
    throw TourFailure(fmt::format("event {} doesn't start", id));
}

Routine MapPilot::Travel(int32_t mapID) {
    for (int doors = 0; doors < MostInterruptions; ++doors) {
        Routine waiting = ComeToRest();
        co_await waiting;
        const int32_t from = PresentMap();
        if (from == mapID) co_return;
        // Only the next map is sought, and again after each arrival. So a defeat or another door
        // that puts him elsewhere just leads to a new plan from there.
        const int32_t next = WayFinder::NextMap(from, mapID);
        if (next == 0) throw TourFailure(fmt::format("no doors lead from map {} to map {}", from, mapID));
        Errand errand;
        errand.name = fmt::format("map {}", next);
        // Any change of map ends this errand, which keeps Run from walking back to the map he is
        // meant to leave.
        errand.isDone = [from] { return PresentMap() != from; };
        errand.isLast = [next](const WayFinder& ways, const WayFinder::Move& move) {
            return ways.MapBehind(move.toX, move.toY) == next;
        };
        Routine walking = Run(&errand);
        co_await walking;
        // On arrival it waits for the loading alone; words that greet him are left to the next
        // step.
        if (PresentMap() == mapID) {
            while (ManagerMap::IsBusyLoadingMap) co_await NextFrame();
            co_return;
        }
    }
    throw TourFailure(fmt::format("the hero doesn't get to map {}", mapID));
}
