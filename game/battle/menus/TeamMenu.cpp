/*
 * Lets the player pick the creature that goes onto the field and turns the pick into a summon
 * action. Both ways in pass through Open to OpenTeamView, which sets the wanted status only once
 * the window has arrived. From there UpdateControl finds the pressed card, and PartySlotPressed
 * either refuses it with a comment or closes the window and sends the summon. The status tells the
 * free choice from the forced one, and TRANSITIONING stands while the window leaves.
 */
#include "game/battle/menus/TeamMenu.h"

#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/scene/BattleAssets.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/TurnPlayer.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using enum BattleUIStatus;
using Side = SideWindow::Side;

constexpr float SlideSeconds = 0.4f;
constexpr float FadeSeconds = 0.35f;
constexpr float QuickSeconds = 0.2f;
constexpr double SecondsUntilSummon = 0.4;
constexpr int NoChangingLine = 39;                  // of "ui/battle-ui"
constexpr int FightingLine = 57, FaintedLine = 58;  // of "ui/battle"

}  // namespace

void TeamMenu::PartyButtonPressed() {
    if (!Rules().GetState().profile.canUseParty) {
        return Manager().menus->dialogs->Tell(GameStrings::Get("ui/battle-ui", NoChangingLine), {});
    }
    Manager().menus->SayWhatNow();
    Open(PARTY_MENU_OPTIONAL);
    SFX::PlayGenericMenuOpen();
}

// Nothing leads back from here, whatever was open before.
void TeamMenu::OpenForced() {
    ScreenInput::HideBackButton();
    Open(PARTY_MENU_FORCED);
}

void TeamMenu::Open(BattleUIStatus next) {
    BattleMenus& menus = *Manager().menus;
    menus.ShowUIFader(FadeSeconds, BattleMenus::Dimmed);
    menus.curtains->ShowTeam(BattleMenus::CurtainSeconds);
    OpenTeamView(Side::Left, next);
}

void TeamMenu::OpenTeamView(Side side, BattleUIStatus next) {
    BattleMenus& menus = *Manager().menus;
    const BattleState& state = Rules().GetState();
    const bool isForced = next == PARTY_MENU_FORCED;
    // Runs when the window is in place. A forced choice leaves early, so it gets its status but no
    // back button.
    const auto arrived = [this, next, isForced] {
        SetStatus(next);
        if (isForced) return;
        Panel::Show(*Manager().menus->backButton, true);
        ScreenInput::ShowBackButton(0.25f);
    };
    menus.LeaveActionMenu();
    menus.ViewTeam->Show(*state.profile.playerParty, side, 0, SlideSeconds, arrived, isForced ? FirstWhoCanFight() : 0);
    menus.ViewTeam->MarkFighting(isForced ? -1 : state.Of(BattleSide::Player).current);
}

// Skips the members whom the rules refuse: with 0 and 1 refused and 2 allowed it gives 2. If all
// are refused, it stops at the first place without a unit, an index that Show turns into 0.
int32_t TeamMenu::FirstWhoCanFight() const {
    int32_t index = 0;
    while (Rules().GetState().At(BattleSide::Player, index) && !Rules().Allows(BattleAction::Summon(index))) ++index;
    return index;
}

void TeamMenu::CloseTeamView(Side to, float seconds, Action done) {
    Manager().menus->ViewTeam->Hide(to, seconds, std::move(done));
}

void TeamMenu::Close() {
    BattleMenus& menus = *Manager().menus;
    SetStatus(TRANSITIONING);
    menus.HideUIFader(FadeSeconds);
    menus.ClearStage();
    menus.SayWhatNow();
    // The action menu comes back only from this callback, after the window has left.
    CloseTeamView(Side::Left, SlideSeconds, [&menus] { menus.ReturnToActionMenu(); });
    SFX::PlayGenericMenuClose();
}

int32_t TeamMenu::GetPressedSlot() const {
    const TeamControllerBattle& view = *Manager().menus->ViewTeam;
    const int32_t tapped = view.CheckMobileTappedSlotIndex();
    // A tap wins over the cursor: with the cursor on card 0 and a tap on card 2, the result is 2.
    return tapped >= 0 ? tapped : ScreenInput::Confirm() ? view.GetCursorIndex() : -1;
}

// The cards answer to action and back themselves, so they only hear of frames without either.
void TeamMenu::UpdateControl() {
    if (const int32_t slot = GetPressedSlot(); slot >= 0) return PartySlotPressed(slot);
    if (!ScreenInput::Back()) return Manager().menus->ViewTeam->UpdateControl();
    // In a forced choice, back ends here: it neither closes the window nor reaches the cards.
    if (Status() == PARTY_MENU_OPTIONAL) Close();
}

void TeamMenu::SayWhyNot(Unit& unit) {
    const int line = unit.hp > 0 ? FightingLine : FaintedLine;
    Manager().SetComment(Text::Replace(GameStrings::Get("ui/battle", line), "[LUMORAN_NAME]", unit.GetNickname()));
}

void TeamMenu::PartySlotPressed(int32_t index) {
    Unit* unit = Rules().GetState().At(BattleSide::Player, index);
    if (unit == nullptr) return;
    SFX::PlayGenericSelect();
    // A refusal changes neither status nor window, so the player can pick again at once.
    if (!Rules().Allows(BattleAction::Summon(index))) return SayWhyNot(*unit);

    // The creature's assets are asked for before the window moves, so the slide and the pause
    // after it can be used for loading.
    ReadAhead entrance;
    BattleAssets::FetchCreature(unit->GetData(), unit->cosmic, BattleSide::Player, entrance);
    Manager().turns->Hold(std::move(entrance));
    BattleMenus& menus = *Manager().menus;
    SetStatus(TRANSITIONING);
    // A tap may have hit another card than the one under the cursor, so the cursor follows it.
    menus.ViewTeam->GetWidget().SetCursorIndex(index);
    Manager().SetComment("");
    menus.HideUIFader(QuickSeconds);
    menus.ClearStage();
    // The summon goes out about 0.6 s after the press: 0.2 for the slide, then 0.4 with the status
    // boxes back in view.
    CloseTeamView(Side::Left, QuickSeconds, [this, index] {
        Manager().ShowStatusBoxes(true);
        Tween::After(*this, SecondsUntilSummon,
                     [this, index] { Manager().PlayerActionReady(BattleAction::Summon(index)); });
    });
}
