/*
 * Brings a chosen member to the front of the party by working the pause menu as a player would.
 * The choice is made once, from those able to fight; then a loop makes one move at a time, judged
 * by the menu's present state. The same moves also lead out again: once the wanted one stands
 * first, each level of the menu is answered by going back. The routine ends when the order is
 * right and the menu is closed.
 */
#include "game/showcase/steps/TeamPilot.h"

#include <algorithm>

#include "engine/app/ScreenReader.h"
#include "engine/app/Tour.h"
#include "engine/core/Time.h"
#include "game/core/GameStrings.h"
#include "game/menus/team/UIMenuTeam.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/PilotHands.h"
#include "game/ui/UIContextMenuMobile.h"
#include "game/ui/UIMenu.h"

namespace {

using namespace PilotHands;

constexpr size_t Raised = 3;
constexpr double LongestVisit = 30;
constexpr int MakeFirstLine = 5;

// Among equals the one who goes first already.
UnitPtr Choose(TeamPilot::Leader leader) {
    // A copy, so that sorting and cutting leave the real party's order alone.
    std::vector<UnitPtr> units = SaveData::current->party.units;
    std::erase_if(units, [](const UnitPtr& unit) { return unit->GetHP() <= 0; });
    std::ranges::stable_sort(units, std::greater(), &Unit::level);
    // With levels 12, 9, 15 and 7 the sorted list is cut to 15, 12 and 9 for a learner, who is
    // then the one at 9; the strongest is the one at 15. The smaller of the two sizes is used, so
    // a short party is never filled up with null entries.
    units.resize(std::min(units.size(), leader == TeamPilot::Leader::Learner ? Raised : 1));
    return units.empty() ? nullptr : *std::ranges::min_element(units, {}, &Unit::level);
}

Routine UseIfShown(const Object* button) {
    return button != nullptr ? Use(*button) : Pass();
}

Routine MoveOnPage(const UIMenuTeam& page, int32_t index) {
    using Mode = UIMenuTeam::Mode;
    switch (page.CURRENT_MODE) {
        case Mode::HOME:
            if (index == 0) return GoBack();
            // With buttons PickPartner moves the cursor and then confirms. By touch the first tap
            // selects the partner, and once the cursor is there the options have to be opened.
            if (!IsByTouch() || page.ui_team->GetCursorIndex() != index) return PickPartner(*page.ui_team, index);
            return UseIfShown(ScreenReader::FindShown("ui_button_mobile_options"));
        case Mode::CONTROLLING_INFO:
            // The cursor of the info panel goes right until it reaches the main entry, and only
            // then is it confirmed.
            return Press(page.ui_info->GetCursorIndex() == WidgetInfoUnit::Main ? ConfirmButton() : "DPAD-RIGHT");
        case Mode::MOBILE_CONTEXT_MENU:
            // The entry is found by its text, taken from the game's own strings rather than
            // written out here.
            return UseIfShown(ScreenReader::FindText(GameStrings::Get("ui-patch-114/context-menu", MakeFirstLine)));
        default:
            return Pass();
    }
}

// `index` is where the wanted one stands now.
Routine Move(int32_t index) {
    const UIMenu& menu = *UIMenu::instance;
    if (!menu.IsOpen()) return IsByTouch() ? UseIfShown(ScreenReader::FindShown("_buttonMenu")) : Press("MENU");
    // An index of 0 means that the work is done, so the menu is closed instead of the team's page
    // being opened again.
    if (menu.CURRENT_MODE == UIMenu::Home) return index == 0 ? GoBack() : Use(*menu.buttonsHomeMobile[UIMenu::Team]);
    const auto* page = Shown<UIMenuTeam>();
    return page != nullptr && menu.CURRENT_MODE == UIMenu::InTab ? MoveOnPage(*page, index) : Pass();
}

}  // namespace

Routine TeamPilot::PutFirst(Leader leader) {
    const UnitPtr wanted = Choose(leader);
    if (wanted == nullptr) co_return;
    // A reference to the live party, so the loop sees the new order as soon as the menu has
    // changed it.
    const std::vector<UnitPtr>& units = SaveData::current->party.units;
    for (const double end = Time::Now() + LongestVisit; units.front() != wanted || UIMenu::instance->IsOpen();) {
        if (Time::Now() > end) throw TourFailure("the party's order can't be changed; " + ScreenReader::Describe());
        Routine move = Move(static_cast<int32_t>(std::ranges::find(units, wanted) - units.begin()));
        co_await move;
        Routine waiting = Pass();
        co_await waiting;
    }
}
