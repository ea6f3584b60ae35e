/*
 * Opens a notice or a question over the battle and runs the given action once it has closed. Open
 * keeps the current status and puts the dialog's own in its place; Closing makes the callback that
 * undoes this. In between, UpdateControl hands the input to the dialog.
 */
#include "game/battle/menus/BattleDialogs.h"

#include "engine/tween/Tween.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/GameStrings.h"
#include "game/ui/UIPrefabLoader.h"

// Without its template a notice counts as read and a question as affirmed, so that the battle goes on.

void BattleDialogs::Tell(std::string_view text, const Look& look, Action then) {
    if (Open(look, BattleUIStatus::CONFIRMATION)) {
        ui_confirmation->ShowOK(text, GameStrings::GenericOK(), Closing(std::move(then)));
    } else if (then) {
        Tween::After(*this, 0, std::move(then));
    }
}

void BattleDialogs::AskToRun(std::string_view question, bool isForGood, Action yes) {
    if (!Open({}, BattleUIStatus::RUN_CONFIRMATION)) return yes();
    // The menu would light up once more from under the shade that leaves.
    const auto go = [this, close = Closing(std::move(yes))] {
        Manager().menus->actions->Hide();
        close();
    };
    const UIConfirmation::Answer run{GameStrings::GenericYES(), go};
    const UIConfirmation::Answer stay{GameStrings::GenericNO(), Closing(nullptr)};
    isForGood ? ui_confirmation->ShowWarning(question, run, stay) : ui_confirmation->ShowChoices(question, run, stay);
}

bool BattleDialogs::Open(const Look& look, BattleUIStatus status) {
    ui_confirmation = UIPrefabLoader::Spawn<UIConfirmation>(look.prefab, &Manager().Owner());
    if (!ui_confirmation) return false;
    ui_confirmation->SetSortingOrder(look.order);
    // Has to be read before SetStatus replaces it, as Closing restores this value.
    statusBefore_ = Status();
    SetStatus(status);
    return true;
}

BattleDialogs::Action BattleDialogs::Closing(Action then) {
    return [this, then = std::move(then)] {
        SetStatus(BattleUIStatus::TRANSITIONING);
        ui_confirmation->Close([this, then] {
            // The reference and status are cleared up before the action runs, so that the action
            // can open another dialog or set a status without having it overwritten afterwards.
            ui_confirmation = nullptr;
            SetStatus(statusBefore_);
            if (then) then();
        });
    };
}

void BattleDialogs::UpdateControl() {
    if (ui_confirmation) ui_confirmation->UpdateControl();
}
