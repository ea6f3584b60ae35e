/*
 * Joins the hero, the map and the scheduler of scripts. What the hero does leads to an event on a
 * tile, whose script goes to the scheduler; the scheduler has this object as its host and asks it
 * who begins by himself, whether the player must act first, and what a command does. HasStarted
 * sets the cast and the speaker of a script, which TakesPart and Speaker read while it runs.
 * HasEnded turns the event back where its page wants that, and a script that ended or was dropped
 * leaves the map through ComeToRest.
 */
#include "game/overworld/events/MapEvents.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/battle/rules/Opponents.h"
#include "game/core/Configuration.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/events/MapCommands.h"
#include "game/overworld/events/VerbTable.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/BeatenTamers.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"

namespace {

// Who has the name of his body is known by it.
std::string_view NameOf(const Entity& entity) {
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole name stays. For
    // "tamers/anna" the slash is at 6 and the rest from 7 is "anna". The view points into bodyName
    // and holds only while that string is unchanged.
    return std::string_view(entity.bodyName).substr(entity.bodyName.rfind('/') + 1);
}

}  // namespace

void MapEvents::UpdateEventExecution(float seconds) {
    scheduler_.Update(seconds);
    // The tidying after Drop happens here, once nothing runs any more. ComeToRest clears the flag,
    // so it isn't repeated in the next frame.
    if (wasDropped_ && !IsRunning()) ComeToRest();
}

void MapEvents::Wake() {
    if (!map_.IsHeld()) scheduler_.Wake();
}

void MapEvents::Drop() {
    // Has to be asked before the scheduler drops its script. An earlier drop that hasn't come to
    // rest yet stays noted.
    wasDropped_ = wasDropped_ || IsRunning();
    // Otherwise the end of a later script would turn its own event to the direction kept for this
    // one.
    originalDirectionOfExecutingEvent_.clear();
    scheduler_.Drop();
}

void MapEvents::Perform(std::vector<EventCommand> commands) {
    const Entity* hero = map_.player.Hero();
    // The hero's script is used again for each such list, so its commands may not be exchanged
    // while a script runs. The new ones are then discarded, not queued.
    if (hero == nullptr || IsRunning()) return;
    hero->script->SetCommands(std::make_shared<const std::vector<EventCommand>>(std::move(commands)));
    scheduler_.Start(hero->script);
}

bool MapEvents::IsReading() const {
    return map_.dialogueManager && map_.dialogueManager->IsWaitingForInput();
}

const Entity* MapEvents::Speaker() const {
    return IsRunning() && IsReading() ? speaker_.Get() : nullptr;
}

// The cast stays filled after its script has ended, so IsRunning has to be asked first.
bool MapEvents::TakesPart(const Entity& entity) const {
    return IsRunning() && (IsExecuting(entity) || cast_.HasEvent(entity.id) || cast_.HasSpeaker(NameOf(entity)));
}

// A script lets others speak as well.
Entity* MapEvents::FindSpeaker(std::string_view name, const ScriptRun& run) const {
    // Only the written name is lowered, so it matches bodies whose names are in lower case. An
    // empty name matches nobody.
    const std::string body = Text::LowerAscii(name);
    const auto isMeant = [&](const Entity* one) {
        return one != nullptr && one->bodyVisible && !body.empty() && NameOf(*one) == body;
    };
    // The event itself goes first, as others on the map may wear the same body.
    Entity* own = map_.GetEntityByID(run.entityID);
    if (isMeant(own)) return own;
    const auto all = map_.entities.All();
    const auto found = std::ranges::find_if(all, [&](const Ref<Entity>& one) { return isMeant(one.Get()); });
    // When nobody visible has the name, the words fall to the event that runs, and that may be
    // nobody if it is gone.
    return found == all.end() ? own : found->Get();
}

// --- What the hero does

std::vector<Entity*> MapEvents::ActionableEventsInFrontOfPlayer() const {
    const Entity* hero = map_.player.Hero();
    if (hero == nullptr) return {};
    // Looks at the tile next to the hero in the direction he faces, not at his own.
    const MapGeometry::Step step = MapGeometry::StepTowards(hero->directionName);
    auto found = map_.entities.GetActiveEventsAt(hero->x + step.x, hero->y + step.y);
    // The others keep their order, and ActionButtonPressed takes the first of them.
    std::erase_if(found, [hero](const Entity* event) {
        return event->actionsDisabled || event->GetTrigger() != EventPage::Trigger::Action ||
               !event->IsPlayerDirectionAcceptable(hero->directionName);
    });
    return found;
}

bool MapEvents::CheckForActionableEvents() const {
    return !IsRunning() && !ActionableEventsInFrontOfPlayer().empty();
}

void MapEvents::ActionButtonPressed() {
    if (IsRunning()) return;
    const auto found = ActionableEventsInFrontOfPlayer();
    if (found.empty()) return;
    Entity& event = *found.front();
    // Emptied even if this page restores nothing, because HasEnded turns the event whenever a
    // direction is left here.
    originalDirectionOfExecutingEvent_.clear();
    if (event.currentEventPage->restoresDirection) originalDirectionOfExecutingEvent_ = event.lastKnownDefaultDirection;
    if (event.currentEventPage->facesOnTrigger) TurnToHero(event);
    scheduler_.Start(event.script);
}

// Needs a hero on the map; ActionButtonPressed has found an event in front of him by then. The
// direction goes from the event to him, and an empty one leaves the event as it stands.
void MapEvents::TurnToHero(Entity& event) {
    const Entity& hero = *map_.player.Hero();
    const std::string_view direction = MapGeometry::DirectionTo(event.x, event.y, hero.x, hero.y);
    if (!direction.empty()) event.movement->AddAction({MovementAction::Face{std::string(direction)}});
}

Entity* MapEvents::FindTouched(int32_t x, int32_t y) const {
    const auto there = map_.entities.GetActiveEventsAt(x, y);
    const auto found = std::ranges::find_if(
        there, [](const Entity* event) { return event->GetTrigger() == EventPage::Trigger::Collision; });
    return found == there.end() ? nullptr : *found;
}

void MapEvents::PlayerPushingInto(int32_t x, int32_t y) {
    // A push counts for nothing while a script runs, and the event may also refuse the direction
    // from which it comes.
    Entity* event = IsRunning() ? nullptr : FindTouched(x, y);
    if (event == nullptr || !event->IsPlayerDirectionAcceptable(map_.player.Hero()->directionName)) return;
    scheduler_.Start(event->script);
}

// The hero's direction doesn't matter here, unlike in a push.
bool MapEvents::PlayerEntered(int32_t x, int32_t y) {
    Entity* event = FindTouched(x, y);
    if (event == nullptr) return false;
    scheduler_.Start(event->script);
    return true;
}

// --- Who begins by himself

// The evening, the dark and the sounds of a place come first. They don't wait until the hero is seen there.
ScriptRunPtr MapEvents::FindAutomatic() {
    if (ManagerMap::IsBusyLoadingMap) return nullptr;
    const Entity* first = nullptr;
    for (const Ref<Entity>& ref : map_.entities.All()) {
        const Entity* event = ref.Get();
        if (event == nullptr || !event->IsActiveEvent()) continue;
        if (event->GetTrigger() != EventPage::Trigger::Automatic) continue;
        // Priority 0 waits while the hero is away; other priorities begin without him.
        if (event->autoPriority == 0 && map_.IsHeroAway()) continue;
        // Only a higher priority replaces the one found, so the first in the list wins a tie: of
        // 0, 5 and 5 it is the second event.
        if (first == nullptr || event->autoPriority > first->autoPriority) first = event;
    }
    return first != nullptr ? first->script : nullptr;
}

ScriptRunPtr MapEvents::FindWatcher() {
    const Entity* hero = map_.player.Hero();
    if (hero == nullptr || ManagerMap::IsBusyLoadingMap || map_.IsHeroAway()) return nullptr;
    if (map_.player.IsGlidingPast()) return nullptr;
    for (const Ref<Entity>& ref : map_.entities.All()) {
        const Entity* event = ref.Get();
        if (event == nullptr || event->id <= Entity::Player || !event->IsActiveEvent()) continue;
        // The first in the list that sees him is taken, not the nearest.
        if (event->visionActivation && Sees(*event, *hero) && MindsHero(*event)) return event->script;
    }
    return nullptr;
}

// A strip before the event's eyes that also holds its own row. Nothing blocks the sight.
bool MapEvents::Sees(const Entity& event, const Entity& hero) {
    if (event.visionDistance <= 0 || event.visionWidth <= 0) return false;
    const MapGeometry::Step ahead = MapGeometry::StepTowards(event.directionName);
    // Without a direction both distances below would be 0, and the event would see the hero
    // wherever he is.
    if (ahead == MapGeometry::Step{}) return false;
    const int32_t dx = hero.x - event.x, dy = hero.y - event.y;
    // The products split the way to the hero into a part ahead and a part aside. From (5, 5) with
    // a step of (1, 0), a hero at (8, 6) is 3 ahead and 1 aside. A distance of 4 and a width of 3
    // take him in; at (8, 7) he is 2 aside and unseen.
    const int32_t distance = dx * ahead.x + dy * ahead.y;
    const int32_t aside = std::abs(dx * ahead.y) + std::abs(dy * ahead.x);
    return distance >= 0 && distance <= event.visionDistance && aside <= event.visionWidth / 2;
}

// Common tamers who have been beaten let him pass, and so does one who has nobody to send.
bool MapEvents::MindsHero(const Entity& event) {
    const auto* tamer = event.savedTamerID.empty() ? nullptr : DatabaseTamers::GetEntry(event.savedTamerID);
    // Who isn't a tamer, isn't a common one or is a thief minds the hero every time, whatever the
    // save says of defeats.
    if (tamer == nullptr || !tamer->IsCommonTamer() || tamer->IsThief()) return true;
    return SaveData::current->beatenTamers.CheckDefeats(tamer->id) <= 0 &&
           Opponents::HasParty(*tamer, *SaveData::current);
}

// --- The game as scripts see it

Entity* MapEvents::Find(int32_t target, const ScriptRun& run) const {
    return map_.GetEntityByID(target == -1 ? run.entityID : target);
}

bool MapEvents::GetSwitch(int32_t id) const {
    return SaveData::current->GetSwitch(id);
}

void MapEvents::Perform(const EventCommand& command, ScriptRun& run) {
    // The speaker changes before the command is carried out, so Speaker doesn't name the one
    // before him once the new words are up.
    if (const auto* words = std::get_if<EventCommand::ShowMessage>(&command.what))
        speaker_ = FindSpeaker(words->name, run);
    std::visit(MapCommands{map_, run}, command.what);
}

ScriptHost::After MapEvents::Perform(const VerbLine& line, ScriptRun& run) {
    return VerbTable::Run(map_, run, line);
}

bool MapEvents::IsWaitingForPlayer() const {
    if (Configuration::DEBUG_POSTPROCESSING_MODE) return true;
    if (map_.screens.Find(MapScreens::QuestPopup) != nullptr) return true;
    const Dialogue* dialogue = map_.dialogueManager.Get();
    if (dialogue == nullptr) return false;
    // Choices hold the script in any case. A box that closes on the next frame has had its answer
    // and no longer does.
    return dialogue->IsShowingChoices() || (dialogue->IsWaitingForInput() && !dialogue->closingOnNextFrame);
}

bool MapEvents::CanStart(const ScriptRun& run) const {
    // Looked up anew by its number, since a queued event may have gone or become inactive before
    // its turn.
    const Entity* event = map_.GetEntityByID(run.entityID);
    return event != nullptr && event->IsActiveEvent();
}

void MapEvents::HasStarted(ScriptRun& run) {
    cast_ = ScriptCast(run.Page());
    // Until the first message names somebody, the event itself counts as the speaker.
    speaker_ = map_.GetEntityByID(run.entityID);
    if (map_.dialogueManager) map_.dialogueManager->targetMiniPortraitFile.clear();
}

void MapEvents::HasTakenOver() {
    map_.pet.DisablePetUntilEventsAreCleared();
}

void MapEvents::HasEnded(ScriptRun& run) {
    // Taken out and emptied in one go, so that the direction serves for one ending only. The event
    // may have left the map during its own script.
    const std::string direction = std::exchange(originalDirectionOfExecutingEvent_, "");
    Entity* event = map_.GetEntityByID(run.entityID);
    if (event != nullptr && !direction.empty()) event->movement->AddAction({MovementAction::Face{direction}});
    ComeToRest();
}

// Another script may already be running when one ends. Only the hero's pose depends on that; the
// rest is reset either way.
void MapEvents::ComeToRest() {
    wasDropped_ = false;
    if (!IsRunning()) map_.player.Relax();  // the next one goes on from how he stands
    map_.joystickLayer->Reset();
    map_.pet.UpdatePet();
    if (map_.dialogueManager) map_.dialogueManager->ClearFaces();
}
