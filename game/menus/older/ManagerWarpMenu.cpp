/*
 * Lists the warpstones that the save has unlocked and asks before travelling to one. A pressed row
 * sets selectedDestination and opens the prompt; yes closes the screen and hands the destination
 * to the map, no forgets it and leaves the list open.
 */
#include "game/menus/older/ManagerWarpMenu.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/menus/ChildViews.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

namespace {

std::string LoudTitle(const DatabaseWarpstones::Location& location) {
    return Text::Upper(Text::Trim(location.GetLocalizedTitle()));
}

}  // namespace

void ManagerWarpMenu::Declare(Fields<ManagerWarpMenu>& fields) {
    fields("locationsContainerRT", &ManagerWarpMenu::locationsContainerRT);
    fields("promptRT", &ManagerWarpMenu::promptRT);
    fields("promptLabel", &ManagerWarpMenu::promptLabel);
    fields.Action("YesButtonPressed", &ManagerWarpMenu::YesButtonPressed);
    fields.Action("NoButtonPressed", &ManagerWarpMenu::NoButtonPressed);
    fields.Action("ExitButtonPressed", &ManagerWarpMenu::ExitButtonPressed);
}

void ManagerWarpMenu::Open(const std::string&) {
    std::vector<std::pair<std::string, const DatabaseWarpstones::Location*>> known;
    for (const auto& [id, location] : DatabaseWarpstones::data) {
        // Without a save every location is listed.
        if (!SaveData::current || location.IsUnlocked(*SaveData::current)) known.emplace_back(id, &location);
    }
    // Holds its own copy of the list, since rows may be filled after Open has returned. The
    // pointers in it lead into the database table, whose entries must stay in place meanwhile.
    const auto fill = [known](Object& button, size_t i) {
        button.SetName(known[i].first);
        ChildViews::SetText(button, "LABEL", LoudTitle(*known[i].second));
    };
    FillList(*locationsContainerRT, known.size(), fill,
             [this, known](size_t i) { LocationButtonPressed(*known[i].second); });
}

void ManagerWarpMenu::LocationButtonPressed(const DatabaseWarpstones::Location& location) {
    selectedDestination = &location;
    promptLabel->SetText(Text::Replace(GameStrings::Get("ui/warpstones", 1), "[AAA]", LoudTitle(location)));
    Panel::Show(*promptRT, true);
}

void ManagerWarpMenu::YesButtonPressed() {
    // Without a map or a chosen destination, yes merely hides the prompt.
    if (!mapManager || selectedDestination == nullptr) return Panel::Show(*promptRT, false);
    Close();
    mapManager->WarpTriggered(*selectedDestination);
}

void ManagerWarpMenu::NoButtonPressed() {
    selectedDestination = nullptr;
    Panel::Show(*promptRT, false);
}
