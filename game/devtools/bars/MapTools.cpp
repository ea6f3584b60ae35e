/*
 * Reads the developer's keys at each Update and tells the map whether collisions, events and the
 * hero's movement are in force. The grading keys and the prompt for a map don't jump themselves:
 * they leave a number in debugWantToTeleport_, which a later Update takes and hands to the
 * automata. While the prompt exists it gets the update in place of the grading keys.
 */
#include "game/devtools/bars/MapTools.h"

#include "engine/core/Numbers.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/devtools/bars/DeveloperConsole.h"
#include "game/devtools/bars/UIDebugPostprocessing.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIPrefabLoader.h"
#include "game/ui/UITextInput.h"

namespace {

constexpr float SecondsUntilTeleport = 10, PromptSeconds = 0.35f;
constexpr Maps::Place ChordDestination{2, 12, 8};
constexpr int32_t TeleportTile = 5;
constexpr int32_t LastSteppedMap = 471;
constexpr int32_t LongestMapID = 4, PromptOrder = 100;

// The next one that exists, round the ends.
int32_t StepFrom(int32_t mapID, int32_t step) {
    // Bounded by the number of maps, so the search ends even if no place is found.
    for (int32_t tried = 0; tried < LastSteppedMap; ++tried) {
        mapID += step;
        // From 471 a step of 1 gives 472 and wraps to 1; from 1 a step of -1 gives 0 and wraps to
        // 471. The upper end counts only on the way up, so a step back from 500 tries 499.
        mapID = mapID < 1 ? LastSteppedMap : step > 0 && mapID > LastSteppedMap ? 1 : mapID;
        if (MapLoader::FindFreePlace({mapID})) break;
    }
    return mapID;
}

}  // namespace

void MapTools::Update(ManagerMap& map) {
    if (DeveloperConsole::instance) UpdateDeveloperConsole();
    if (Configuration::DEBUG_ALLOW_SHORTCUTS) UpdateChords(map);
    // The wish is emptied as it is read, so it is tried once, even if the jump is refused.
    if (const int32_t mapID = std::exchange(debugWantToTeleport_, 0); mapID > 0)
        map.automata.JumpTo({mapID, TeleportTile, TeleportTile});
    if (debugTextInput_) return debugTextInput_->UpdateControl();
    if (Configuration::DEBUG_POSTPROCESSING_MODE) UpdateGradingKeys();
}

void MapTools::UpdateDeveloperConsole() {
    DeveloperConsole::instance->UpdateControl();
    // After a key was taken, the next update skips these keys, so that one press can't act in two
    // updates running. The console's own key is read before this and is never skipped.
    if (std::exchange(ignoreNextDeveloperConsoleUpdateInput_, false)) return;
    const MapDebugger& debugger = *DeveloperConsole::instance->mapDebugger;
    if (Input::KeyPressed("E")) {
        debugger.next->Click();
    } else if (Input::KeyPressed("Q")) {
        debugger.prev->Click();
    } else if (Input::KeyPressed("C")) {
        debugger.collisions->Set(!debugger.collisions->IsOn());
    } else {
        return;
    }
    ignoreNextDeveloperConsoleUpdateInput_ = true;
}

void MapTools::UpdateChords(ManagerMap& map) {
    if (!ManagerInput::SHOULDER_RIGHT_IS_PRESSING() || !ManagerInput::RPAD_IS_PRESSING_Y()) return;
    SaveData& save = *SaveData::current;
    if (ScreenInput::Up()) return save.beatenTamers.ReloadAllTamers();
    if (ScreenInput::Down()) return save.mining.RemoveAllTimers();
    if (ScreenInput::Left()) return save.party.RestoreAllUnits(false);
    // The seconds add up over several holds: 6 now and 4 later reach the 10, unless a map loads in
    // between and MapLoaded sets them back to 0.
    if (ManagerInput::DPAD_IS_PRESSING(ManagerInput::Direction::Right)) debugTeleport_ += Time::Delta();
    if (debugTeleport_ < SecondsUntilTeleport) return;
    debugTeleport_ = 0;
    map.automata.JumpTo(ChordDestination);
}

void MapTools::UpdateGradingKeys() {
    const Ref<UIDebugPostprocessing> panel = UIDebugPostprocessing::instance;
    if (ManagerInput::MINUS_JUST_PRESSED()) {
        // Hiding the panel also frees the hero, because IsHoldingHero asks whether it is active.
        if (panel) panel->Owner().SetActive(!panel->Owner().IsActive());
    } else if (ManagerInput::SHOULDER_LEFT_JUST_PRESSED()) {
        debugWantToTeleport_ = StepFrom(SaveData::current->mapID, -1);
    } else if (ManagerInput::SHOULDER_RIGHT_JUST_PRESSED()) {
        debugWantToTeleport_ = StepFrom(SaveData::current->mapID, 1);
    } else if (ManagerInput::PLUS_JUST_PRESSED()) {
        AskForMap();
    }
}

void MapTools::AskForMap() {
    debugTextInput_ = UIPrefabLoader::Spawn<UITextInput>("ui-text-input");
    if (!debugTextInput_) return;
    const auto answered = [this](bool successful, const std::string& text) {
        // A cancelled prompt gives 0, which Update takes as no wish.
        const int32_t mapID = successful ? Numbers::IntOr(text) : 0;
        // A number past the last map, such as 500, is dropped and leaves the wish as it was.
        if (mapID <= LastSteppedMap) debugWantToTeleport_ = mapID;
        // The prompt is destroyed only once it has faded, so until then the grading keys stay off.
        debugTextInput_->Hide(PromptSeconds, [this] { debugTextInput_->Owner().Destroy(); });
    };
    debugTextInput_->SetSortingOrder(PromptOrder);
    debugTextInput_->Show({"ENTER MAP ID", std::to_string(SaveData::current->mapID), LongestMapID, true}, answered,
                          PromptSeconds);
}

void MapTools::MapLoaded() {
    debugTeleport_ = 0;
    // The panel shows the number and grading of the map, and both may differ on the new one.
    if (UIDebugPostprocessing::instance) UIDebugPostprocessing::instance->Redraw();
}

bool MapTools::IsHoldingHero() const {
    return UIDebugPostprocessing::instance && UIDebugPostprocessing::instance->Owner().IsActive();
}

// Without a console this and AreEventsLoaded answer true, so the map then behaves as in normal
// play.
bool MapTools::AreCollisionsOn() const {
    return !DeveloperConsole::instance || DeveloperConsole::instance->mapDebugger->collisions->IsOn();
}

bool MapTools::AreEventsLoaded() const {
    return !DeveloperConsole::instance || DeveloperConsole::loadEvents;
}
