/*
 * Adds steps that work the developer's menu as a player would, and two that try out the maps. Take
 * opens the menu with both shoulder buttons, moves to a row and confirms it. "debug" does this for
 * one row found by its label, "debug-all" for the whole list, closing the dialogs in between.
 * "all-maps" jumps from map to map by id, and "stroll" tests that the hero can move from where he
 * stands.
 */
#include "engine/app/Gestures.h"
#include "engine/app/Tour.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/devtools/menu/DebugRows.h"
#include "game/devtools/menu/UIDebugger.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/GameSteps.h"
#include "game/showcase/steps/MapPilot.h"

namespace {

// In seconds, for what a single row has opened.
constexpr double LongestDialog = 20;

UIDebugger& Menu() {
    if (!UIDebugger::instance) throw TourFailure("this step needs --flag AUTO_ENABLE_DEBUGGER_ALWAYS");
    return *UIDebugger::instance;
}

Routine Press(const char* button) {
    return Gestures::Press(Input::ScriptButton, button);
}

// Opens the menu with its chord and takes the row with the confirm button.
Routine Take(int32_t row) {
    while (Menu().osaList->Data.empty()) co_await NextFrame();
    // An open menu is left as it is, so a row can be taken right after another without the chord.
    if (!Menu().IsOpen()) {
        for (const char* shoulder : {"SHOULDER-LEFT", "SHOULDER-RIGHT"}) {
            Routine pressing = Press(shoulder);
            co_await pressing;
        }
    }
    if (!Menu().IsOpen()) throw TourFailure("the developer's menu doesn't open");
    // Row is the position in DebugRows::All(). Select turns it into the index that the menu uses,
    // and this must be set before the button is pressed, since the press acts on the chosen row.
    Menu().menuIndex = Menu().osaList->Select(row);
    Routine taking = Press("ACTION");
    co_await taking;
}

Routine TakeNamed(TourLine line) {
    const auto& rows = DebugRows::All();
    // The first row whose label ends this way is taken, so the ending must be long enough to tell
    // it from the rows before it.
    const auto found = std::ranges::find_if(rows, [&](const auto& row) { return row.label.ends_with(line.Text(0)); });
    if (found == rows.end()) throw TourFailure("there is no such row");
    return Take(static_cast<int32_t>(found - rows.begin()));
}

bool LeadsToTitle(std::string_view label) {
    return label.starts_with("Set Story Progress") || label.starts_with("Load & Save") || label.starts_with("Teleport");
}

Routine TakeAll(TourLine line) {
    // Any word after the step's name has this effect. The rows that LeadsToTitle picks out by the
    // beginning of their labels are then left out.
    const bool stays = line.Count() > 0;
    for (int32_t row = 0; row < std::ssize(DebugRows::All()); ++row) {
        if (stays && LeadsToTitle(DebugRows::All()[row].label)) continue;
        Routine taking = Take(row);
        co_await taking;
        // The time limit starts anew for each row. BACK is pressed until no dialog is left,
        // because the next row can't be taken from inside one.
        for (const double end = Time::Now() + LongestDialog; Menu().IsInDialog();) {
            if (Time::Now() > end)
                throw TourFailure(fmt::format("the dialog of \"{}\" doesn't close", DebugRows::All()[row].label));
            Routine leaving = Press("BACK");
            co_await leaving;
        }
    }
    Menu().Close();
}

Routine VisitAllMaps(TourLine) {
    MapPilot::Hero();
    for (int32_t id = 1; id <= Maps::Last; ++id) {
        // Ids to which the jump is refused are passed over. For the others the loading must end
        // before the map's id is compared.
        if (!ManagerMap::instance->automata.JumpTo({id, 8, 8})) continue;
        while (ManagerMap::IsBusyLoadingMap) co_await NextFrame();
        if (SaveData::current->mapID != id) throw TourFailure(fmt::format("map {} was not entered", id));
    }
}

// One step, wherever there is room.
Routine Stroll(TourLine) {
    // A reference, so that the id read from it below is the present one, while start keeps the old
    // values.
    const SaveData& save = *SaveData::current;
    const Maps::Place start{save.mapID, MapPilot::Hero().x, MapPilot::Hero().y};
    for (const char* button : {"DPAD-DOWN", "DPAD-UP", "DPAD-LEFT", "DPAD-RIGHT"}) {
        Routine walking = Gestures::Hold(Input::ScriptButton, button, 0.15);
        co_await walking;
        // The first direction that changes the place ends the step. A map that is loading counts
        // as a step taken, for then the hero has walked through an exit, and it is tested first so
        // that his position isn't read meanwhile.
        if (ManagerMap::IsBusyLoadingMap || Maps::Place{save.mapID, MapPilot::Hero().x, MapPilot::Hero().y} != start)
            co_return;
    }
    throw TourFailure("the hero can't walk at " + MapPilot::Place());
}

}  // namespace

void GameSteps::AddDeveloper() {
    Tour::AddStep("debug", "debug \"end of a label\"", TakeNamed);
    Tour::AddStep("debug-all", "debug-all [staying]", TakeAll);
    Tour::AddStep("all-maps", "all-maps", VisitAllMaps);
    Tour::AddStep("stroll", "stroll", Stroll);
}
