/*
 * Plays battles and the screens after them through the same input a player has, by touch or by
 * buttons. Move looks at what is on screen, picks the handler for it and returns a single routine;
 * nothing is remembered, so the next call judges the new situation afresh. In a battle the
 * Tactician decides on a plan from the rules' current state, and FollowPlan goes one menu further
 * towards it or one back. Pass is the answer whenever the game is busy or has nothing to ask.
 */
#include "game/showcase/steps/BattlePilot.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "engine/app/Gestures.h"
#include "engine/app/ScreenReader.h"
#include "engine/input/Input.h"
#include "game/battle/menus/ActionMenu.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/menus/CaptureControllerBattle.h"
#include "game/battle/menus/ItemsControllerBattle.h"
#include "game/battle/menus/SkillsMenu.h"
#include "game/battle/menus/TeamControllerBattle.h"
#include "game/battle/results/UIHand.h"
#include "game/battle/results/UIPostBattle.h"
#include "game/battle/results/UIPostBattleCapture.h"
#include "game/battle/results/UIPostBattleEvolution.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Configuration.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/Mishaps.h"
#include "game/showcase/steps/PilotHands.h"

namespace {

using Kind = BattleAction::Kind;
using Plan = Tactician::Plan;
using Status = ManagerBattle::UIStatus;

// How many cells a line has, which the cursor needs to find its way. The battle's own skill menu
// has one column; the two here are for replacing a skill after the battle.
constexpr int32_t SkillColumns = 2, ItemColumns = 3;

using namespace PilotHands;

Routine GoOn() {
    return IsByTouch() ? Gestures::Tap(ScreenReader::ToPixels(EmptyPoint)) : Press(ConfirmButton());
}

Routine PressShoulders() {
    // The left one is held while the right one is pressed, so the game sees both down together. It
    // has to be let go afterwards, or it would stay down for all later moves.
    Input::ScriptButton("SHOULDER-LEFT", true);
    Routine other = Press("SHOULDER-RIGHT");
    co_await other;
    Input::ScriptButton("SHOULDER-LEFT", false);
}

// --- The battle's menus. One that the plan doesn't lead through is left.

Routine OpenMenu(const ActionMenu& menu, const Plan& plan) {
    // A trap goes before the kind of action: a plan that has one leads to the capture menu
    // whatever its action says.
    if (plan.trap != nullptr) return IsByTouch() ? Use(menu.captureBoxMiddle->Owner()) : PressShoulders();
    switch (plan.action.kind) {
        case Kind::Skill:
            return Use(menu.GetPlatformSpecificSkillsButton());
        case Kind::Summon:
            return Use(*menu.actionButtonTEAM, "RPAD-Y");
        case Kind::Item:
            return Use(*menu.actionButtonINVENTORY, "RPAD-X");
        case Kind::Escape:
            return Use(menu.GetPlatformSpecificRunButton(), BackButton());
        default:
            return Use(*menu.restButton,
                       Configuration::PLATFORM.starts_with("console-") && ConfirmsFromBelow() ? "R3" : "PLUS");
    }
}

Routine PickSkill(const SkillsMenu& menu, const Unit& unit, int32_t skill) {
    // Buttons are in the order of the unit's skills, so the place in that list is the button. The
    // planned skill has to be one of them.
    const auto slot = static_cast<int32_t>(std::ranges::find(unit.skills, skill) - unit.skills.begin());
    return Pick(*menu.skillButtons[static_cast<size_t>(slot)], menu.GetCursorIndex(), slot, 1);
}

// Cells that are scrolled out of sight are reached line by line, also by touch.
Routine PickItem(const WidgetContainerItemsOSA& grid, const DatabaseItems::Entry* item) {
    const OSAUIMenuInventory& list = grid.GetOSA();
    // Compares pointers to the entries. An item that isn't in the list gives the list's size.
    const auto indexOf = [&list](const DatabaseItems::Entry* wanted) {
        const auto found = std::ranges::find(list.Data, wanted, &OSA_ItemModel_UIMenuInventory::item);
        return static_cast<int32_t>(found - list.Data.begin());
    };
    const int32_t cursor = indexOf(grid.GetCurrentItem()), index = indexOf(item);
    // Without touch the cursor is moved towards the item, and confirming waits for a later call,
    // when it has arrived.
    if (!IsByTouch()) return cursor == index ? Press(ConfirmButton()) : MoveCursor(cursor, index, ItemColumns);
    // At most one line away from the cursor. With the cursor at 4 and the item at 13, the range is
    // 1 to 7 and the next cell is 7.
    const int32_t next = std::clamp(index, cursor - ItemColumns, cursor + ItemColumns);
    // Somebody may have dragged the list away from the cursor: then he goes on from what he sees.
    const Object* nearest = nullptr;
    int32_t distance = std::numeric_limits<int32_t>::max();
    // While the list is still moving the loop doesn't start, so nothing is found and the pilot
    // waits.
    for (int i = 0; i < list.VisibleCount() && !Tween::IsRunning(list); ++i) {
        const auto* views = list.VisibleViews(i);
        // The cell under the cursor only counts when it is the wanted one. Otherwise it could be
        // the nearest and the list would get no further.
        if (views == nullptr || (views->ItemIndex == cursor && cursor != index)) continue;
        if (const int32_t away = std::abs(views->ItemIndex - next); away < distance) {
            nearest = views->backgroundRT.Get();
            distance = away;
        }
    }
    return nearest != nullptr ? Use(*nearest) : Pass();
}

Routine FollowPlan(const ManagerBattle& battle, const Plan& plan) {
    const BattleMenus& menus = *battle.menus;
    const Kind kind = plan.action.kind;
    // The status tells which menu is open. Going back leads in the end to NONE, where the right
    // menu is opened.
    switch (battle.currentUIStatus) {
        case Status::NONE:
            return OpenMenu(*menus.actions, plan);
        case Status::SKILLS_MENU:
            if (kind != Kind::Skill) return GoBack();
            return PickSkill(*menus.skills, battle.GetBattle()->GetState().Fielded(BattleSide::Player),
                             plan.action.skill);
        case Status::PARTY_MENU_OPTIONAL:
        // Both team menus are handled alike; for the forced one the plan has to be a summon.
        case Status::PARTY_MENU_FORCED:
            return kind == Kind::Summon ? PickPartner(menus.ViewTeam->GetWidget(), plan.action.index) : GoBack();
        case Status::INVENTORY_MENU:
            return kind == Kind::Item ? PickItem(*menus.ViewItems->osa_inventory, plan.action.item) : GoBack();
        case Status::INVENTORY_APPLY_MENU:
            // The item may have been picked for an earlier plan, so it has to be the very one that
            // is wanted now.
            if (kind != Kind::Item || battle.GetCurrentItem() != plan.action.item) return GoBack();
            return PickPartner(menus.ViewTeam->GetWidget(), plan.action.index);
        case Status::CAPTURE_MENU:
            if (plan.trap == nullptr) return GoBack();
            return Pick(menus.ViewCapture->GetButtonTraps(), battle.GetCursorIndex(), CaptureControllerBattle::Trap, 2);
        case Status::CAPTURE_BROWSING_TRAPS:
            return plan.trap != nullptr ? PickItem(*menus.ViewItems->osa_inventory, plan.trap) : GoBack();
        case Status::CAPTURE_BROWSING_FOOD:
            // No plan uses food, so this list is left at once.
            return GoBack();
        default:
            return Pass();
    }
}

Routine Play(const ManagerBattle& battle, Tactician::Aim aim) {
    // A waiting line comes before all else, as the battle doesn't go on until it is confirmed.
    if (battle.IsLineWaiting()) return GoOn();
    const Battle* rules = battle.GetBattle();
    // Without rules nothing is waited for, and the pilot passes below.
    const Battle::Waiting waiting = rules != nullptr ? rules->WaitingFor() : Battle::Waiting::Nothing;
    const bool isAsked = waiting == Battle::Waiting::Action || waiting == Battle::Waiting::Replacement;
    // The rules may already ask while the screen is still changing. Input is only given when both
    // are ready.
    const bool isBusy = battle.currentUIStatus == Status::TRANSITIONING || battle.currentUIStatus == Status::SHOWDOWN;
    if (!isAsked || isBusy) return Pass();
    // The plan is made anew on every call. If it changes halfway, the menus opened for the old one
    // are left. An aim set by Mishaps goes before the caller's.
    return FollowPlan(battle, Tactician(*rules).Decide(Mishaps::PresentAim().value_or(aim)));
}

// --- What follows

Routine Play(const UIPostBattle& screen) {
    // This depends on the order of the modes: everything after ReplaceSkill is waited out, so a
    // new mode that needs an answer has to come before it.
    if (screen.CURRENT_MODE == UIPostBattle::Animating || screen.CURRENT_MODE > UIPostBattle::ReplaceSkill)
        return Pass();
    if (screen.CURRENT_MODE != UIPostBattle::ReplaceSkill) return GoOn();
    const auto slot = Tactician::ChooseSkillToForget(*screen.GetPrompt()->unit, *screen.GetPrompt()->skill);
    // No slot means that the old skills are worth more, and the new one is turned down.
    if (!slot) return GoBack();
    return Pick(*screen.replaceSkillSlots[static_cast<size_t>(*slot)], screen.replaceCursorIndex, *slot, SkillColumns);
}

Routine ReplaceWeakest(const WidgetContainerTeam& team) {
    const std::vector<UnitPtr>& units = SaveData::current->party.units;
    // Of several with the lowest level the first is taken: levels 12, 9 and 9 give index 1.
    return PickPartner(team, static_cast<int32_t>(std::ranges::min_element(units, {}, &Unit::level) - units.begin()));
}

Routine Play(const UIPostBattleCapture& screen, BattlePilot::Newcomer newcomer) {
    const bool replaces = newcomer == BattlePilot::Newcomer::ReplacesWeakest;
    using Screen = UIPostBattleCapture;
    if (screen.CURRENT_MODE == Screen::Presented) return GoOn();
    if (screen.CURRENT_MODE == Screen::Replacing)
        return replaces ? ReplaceWeakest(*screen.replaceTeamWindow) : GoBack();
    if (screen.CURRENT_MODE == Screen::Naming) return Gestures::Press(Input::ScriptKey, "Return");
    if (screen.CURRENT_MODE != Screen::Choosing) return Pass();
    // From the nickname the way first leads left to the party button. Party or storage is settled
    // on a later call.
    if (screen.optionsCursorIndex == Screen::Nickname) return Use(screen.buttonParty->Owner(), "DPAD-LEFT");
    // With a full party the newcomer goes to storage, unless it is to replace somebody. Then the
    // party is chosen all the same, and the weakest is picked in the Replacing mode.
    const bool joins = replaces || SaveData::current->party.units.size() < Party::MostUnits;
    const Image& button = joins ? *screen.buttonParty : *screen.buttonStorage;
    return Pick(button.Owner(), screen.optionsCursorIndex, joins ? Screen::ToParty : Screen::ToStorage, 1);
}

}  // namespace

bool BattlePilot::IsNeeded() {
    // On a map its battles alone decide. Without one, a battle or capture screen on show is
    // enough.
    if (ManagerMap::instance) return ManagerMap::instance->battles.IsInProgress();
    return Shown<ManagerBattle>() || Shown<UIPostBattleCapture>();
}

Routine BattlePilot::Move(Aim aim, Newcomer newcomer) {
    const ManagerBattle* battle = ManagerBattle::Test_Instance.Live();
    // Nothing is touched during a showdown, not even a dialog, unless a line waits to be
    // confirmed.
    if (battle != nullptr && battle->currentUIStatus == Status::SHOWDOWN && !battle->IsLineWaiting()) return Pass();
    // The order matters from here on: several of these can be there at once, and a confirmation
    // has to be answered before what lies beneath it.
    if (const auto* dialog = Shown<UIConfirmation>()) return Agree(*dialog);
    if (const auto* screen = Shown<UIPostBattleCapture>()) return Play(*screen, newcomer);
    if (const auto* screen = Shown<UIPostBattle>()) return Play(*screen);
    if (const auto* scene = Shown<UIPostBattleEvolution>()) {
        return scene->CURRENT_MODE == UIPostBattleEvolution::Revealed ? GoOn() : Pass();
    }
    // The hand names the button it wants, so "X" becomes "RPAD-X". While it wants none, the battle
    // below gets its turn.
    if (const auto* hand = Shown<UIHand>(); hand != nullptr && !hand->GetWantedButton().empty()) {
        return Press(fmt::format("RPAD-{}", hand->GetWantedButton()));
    }
    return battle != nullptr ? Play(*battle, aim) : Pass();
}
