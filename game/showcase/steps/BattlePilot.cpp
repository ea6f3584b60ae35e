#include "BattlePilot.h"

#include <algorithm>

#include "ActionMenu.h"
#include "BattleMenus.h"
#include "CaptureControllerBattle.h"
#include "Configuration.h"
#include "Gestures.h"
#include "Input.h"
#include "ItemsControllerBattle.h"
#include "ManagerBattle.h"
#include "ManagerMap.h"
#include "SaveData.h"
#include "ScreenReader.h"
#include "SkillsMenu.h"
#include "TeamControllerBattle.h"
#include "UIHand.h"
#include "UIPostBattle.h"
#include "UIPostBattleCapture.h"
#include "UIPostBattleEvolution.h"
#include "World.h"

namespace {

using Kind = BattleAction::Kind;
using Plan = Tactician::Plan;
using Status = ManagerBattle::UIStatus;

constexpr Vec2 EmptyPoint{960, 900};
constexpr int32_t PartyColumns = 2, SkillColumns = 2, ItemColumns = 3;

template <class T>
T* Shown() {
    const std::vector<T*> all = World::Collect<T>();
    return all.empty() ? nullptr : all.back();
}

// --- Hands

bool IsByTouch() {
    return Configuration::IsGameplayPlatformMobile();
}

// Desktops and two of the consoles confirm with the lower button and go back with the right one; others the other way.
bool ConfirmsFromBelow() {
    const std::string& platform = Configuration::PLATFORM;
    return Configuration::IsGameplayPlatformStandalone() || platform == "console-ps4" || platform == "console-xbox-one";
}
const char* ConfirmButton() {
    return ConfirmsFromBelow() ? "RPAD-B" : "RPAD-A";
}
const char* BackButton() {
    return ConfirmsFromBelow() ? "RPAD-A" : "RPAD-B";
}

// Searching the screen in every frame would cost more than the battle itself.
Routine Pass() {
    co_await Seconds(0.1);
}

Routine Press(std::string button) {
    return Gestures::Press(Input::ScriptButton, std::move(button));
}

Routine Use(const Object& button, const char* key = ConfirmButton()) {
    if (!IsByTouch()) return Press(key);
    return button.IsActiveInTree() ? Gestures::Tap(ScreenReader::MiddleOf(button)) : Pass();
}

Routine GoOn() {
    return IsByTouch() ? Gestures::Tap(ScreenReader::ToPixels(EmptyPoint)) : Press(ConfirmButton());
}

Routine GoBack() {
    const Object* button = IsByTouch() ? ScreenReader::FindShown("button-back") : nullptr;
    return button != nullptr ? Use(*button) : Press(BackButton());
}

Routine MoveCursor(int32_t from, int32_t to, int32_t columns) {
    if (from / columns != to / columns) return Press(from < to ? "DPAD-DOWN" : "DPAD-UP");
    return Press(from < to ? "DPAD-RIGHT" : "DPAD-LEFT");
}

// One of a grid of buttons: a finger takes it at once, a cursor has to get there first.
Routine Pick(const Object& button, int32_t cursor, int32_t index, int32_t columns) {
    return IsByTouch() || cursor == index ? Use(button) : MoveCursor(cursor, index, columns);
}

Routine PressShoulders() {
    Input::ScriptButton("SHOULDER-LEFT", true);
    Routine other = Press("SHOULDER-RIGHT");
    co_await other;
    Input::ScriptButton("SHOULDER-LEFT", false);
}

// Every question that it brings about itself is one that it means to answer with yes.
Routine Agree(const UIConfirmation& dialog) {
    if (dialog.CURRENT_MODE == UIConfirmation::Message) return Use(*dialog.okRT);
    if (dialog.CURRENT_MODE != UIConfirmation::Choosing) return Pass();
    const bool isOnYes =
        dialog.cursor->Rect().Position() == dialog.positiveRT->Rect().Position() + dialog.cursorDisplacement;
    return Pick(*dialog.positiveRT, isOnYes ? 1 : 0, 1, 2);
}

// --- The battle's menus. One that the plan doesn't lead through is left.

Routine OpenMenu(const ActionMenu& menu, const Plan& plan) {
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
    const auto slot = static_cast<int32_t>(std::ranges::find(unit.skills, skill) - unit.skills.begin());
    return Pick(*menu.skillButtons[static_cast<size_t>(slot)], menu.GetCursorIndex(), slot, 1);
}

Routine PickPartner(const WidgetContainerTeam& team, int32_t index) {
    if (index < 0) return Pass();
    return Pick(team.slots[static_cast<size_t>(index)]->Owner(), team.GetCursorIndex(), index, PartyColumns);
}

// Cells that are scrolled out of sight are reached line by line, also by touch.
Routine PickItem(const WidgetContainerItemsOSA& grid, const DatabaseItems::Entry* item) {
    const OSAUIMenuInventory& list = grid.GetOSA();
    const auto indexOf = [&list](const DatabaseItems::Entry* wanted) {
        const auto found = std::ranges::find(list.Data, wanted, &OSA_ItemModel_UIMenuInventory::item);
        return static_cast<int32_t>(found - list.Data.begin());
    };
    const int32_t cursor = indexOf(grid.GetCurrentItem()), index = indexOf(item);
    if (!IsByTouch()) return cursor == index ? Press(ConfirmButton()) : MoveCursor(cursor, index, ItemColumns);
    const int32_t next = std::clamp(index, cursor - ItemColumns, cursor + ItemColumns);
    for (int i = 0; i < list.VisibleCount() && !Tween::IsRunning(list); ++i) {
        const auto* views = list.VisibleViews(i);
        if (views != nullptr && views->ItemIndex == next) return Use(*views->backgroundRT);
    }
    return Pass();
}

Routine FollowPlan(const ManagerBattle& battle, const Plan& plan) {
    const BattleMenus& menus = *battle.menus;
    const Kind kind = plan.action.kind;
    switch (battle.currentUIStatus) {
        case Status::NONE:
            return OpenMenu(*menus.actions, plan);
        case Status::SKILLS_MENU:
            if (kind != Kind::Skill) return GoBack();
            return PickSkill(*menus.skills, battle.GetBattle()->GetState().Fielded(BattleSide::Player),
                             plan.action.skill);
        case Status::PARTY_MENU_OPTIONAL:
        case Status::PARTY_MENU_FORCED:
            return kind == Kind::Summon ? PickPartner(menus.ViewTeam->GetWidget(), plan.action.index) : GoBack();
        case Status::INVENTORY_MENU:
            return kind == Kind::Item ? PickItem(*menus.ViewItems->osa_inventory, plan.action.item) : GoBack();
        case Status::INVENTORY_APPLY_MENU:
            if (kind != Kind::Item || battle.GetCurrentItem() != plan.action.item) return GoBack();
            return PickPartner(menus.ViewTeam->GetWidget(), plan.action.index);
        case Status::CAPTURE_MENU:
            if (plan.trap == nullptr) return GoBack();
            return Pick(menus.ViewCapture->GetButtonTraps(), battle.GetCursorIndex(), CaptureControllerBattle::Trap, 2);
        case Status::CAPTURE_BROWSING_TRAPS:
            return plan.trap != nullptr ? PickItem(*menus.ViewItems->osa_inventory, plan.trap) : GoBack();
        case Status::CAPTURE_BROWSING_FOOD:
            return GoBack();
        default:
            return Pass();
    }
}

Routine Play(const ManagerBattle& battle, Tactician::Aim aim) {
    if (battle.IsLineWaiting()) return GoOn();
    const Battle* rules = battle.GetBattle();
    const Battle::Waiting waiting = rules != nullptr ? rules->WaitingFor() : Battle::Waiting::Nothing;
    const bool isAsked = waiting == Battle::Waiting::Action || waiting == Battle::Waiting::Replacement;
    const bool isBusy = battle.currentUIStatus == Status::TRANSITIONING || battle.currentUIStatus == Status::SHOWDOWN;
    return isAsked && !isBusy ? FollowPlan(battle, Tactician(*rules).Decide(aim)) : Pass();
}

// --- What follows

Routine Play(const UIPostBattle& screen) {
    if (screen.CURRENT_MODE == UIPostBattle::Animating || screen.CURRENT_MODE > UIPostBattle::ReplaceSkill)
        return Pass();
    if (screen.CURRENT_MODE != UIPostBattle::ReplaceSkill) return GoOn();
    const auto slot = Tactician::ChooseSkillToForget(*screen.GetPrompt()->unit, *screen.GetPrompt()->skill);
    if (!slot) return GoBack();
    return Pick(*screen.replaceSkillSlots[static_cast<size_t>(*slot)], screen.replaceCursorIndex, *slot, SkillColumns);
}

// Into the party while there is room, else into the boxes.
Routine Play(const UIPostBattleCapture& screen) {
    using Screen = UIPostBattleCapture;
    if (screen.CURRENT_MODE == Screen::Presented) return GoOn();
    if (screen.CURRENT_MODE == Screen::Replacing) return GoBack();
    if (screen.CURRENT_MODE == Screen::Naming) return Gestures::Press(Input::ScriptKey, "Return");
    if (screen.CURRENT_MODE != Screen::Choosing) return Pass();
    if (screen.optionsCursorIndex == Screen::Nickname) return Use(screen.buttonParty->Owner(), "DPAD-LEFT");
    const bool hasRoom = SaveData::current->party.units.size() < Party::MostUnits;
    const Image& button = hasRoom ? *screen.buttonParty : *screen.buttonStorage;
    return Pick(button.Owner(), screen.optionsCursorIndex, hasRoom ? Screen::ToParty : Screen::ToStorage, 1);
}

}  // namespace

bool BattlePilot::IsNeeded() {
    if (ManagerMap::instance) return ManagerMap::instance->BATTLE_IN_PROGRESS;
    return Shown<ManagerBattle>() || Shown<UIPostBattleCapture>();
}

Routine BattlePilot::Move(Aim aim) {
    const ManagerBattle* battle = ManagerBattle::Test_Instance.Live();
    if (battle != nullptr && battle->currentUIStatus == Status::SHOWDOWN && !battle->IsLineWaiting()) return Pass();
    if (const auto* dialog = Shown<UIConfirmation>()) return Agree(*dialog);
    if (const auto* screen = Shown<UIPostBattleCapture>()) return Play(*screen);
    if (const auto* screen = Shown<UIPostBattle>()) return Play(*screen);
    if (const auto* scene = Shown<UIPostBattleEvolution>()) {
        return scene->CURRENT_MODE == UIPostBattleEvolution::Revealed ? GoOn() : Pass();
    }
    if (const auto* hand = Shown<UIHand>(); hand != nullptr && !hand->GetWantedButton().empty()) {
        return Press(fmt::format("RPAD-{}", hand->GetWantedButton()));
    }
    return battle != nullptr ? Play(*battle, aim) : Pass();
}
