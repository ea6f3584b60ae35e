/*
 * Lists the rewards for owned species, redeems the one tapped and, for the last, lets the player
 * pick one of two creatures. A tap scrolls the list to its row, then the reward is checked,
 * confirmed and redeemed, and list and messages follow. `_currentState` decides who gets the
 * input: the list, the final selection or, during a confirmation, the dialogs alone. The save is
 * read through `SaveData::current`, and rewards are passed around as pointers into the one
 * database table.
 */
#include "game/online/screens/UIRewardsCollection.h"

#include "engine/core/Text.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/AssetDepotArt.h"
#include "game/foundation/audio/SFX.h"
#include "game/online/core/GuestWords.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/UnitGift.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

// Line numbers within the rewards text file, read through RewardLine.
constexpr int NotYet = 5, AllMet = 13, WhichOne = 14, TakeAlong = 19, Unwrap = 24, Received = 25;
constexpr const char* Durez = "durez";
constexpr const char* Protozurov = "protozurov";
// The chosen creature never arrives below this level, however weak the party is.
constexpr int32_t LowestCosmicLevel = 70;

std::string RewardLine(int line) {
    return GameStrings::Get("ui-patch-114/rewards-collection", line);
}

void ShowBackButtonOfRewards() {
    using Overlay = UICancellationOverlayMobile;
    Overlay::Show(Overlay::ButtonPlacement::TOP_RIGHT, 0.2f, nullptr, Overlay::ButtonStyle::SMALL,
                  Overlay::ButtonSkin::SHOP);
}

// The body is made as large as its place allows.
void Present(const Object& button, std::string_view name) {
    const auto* species = DatabaseMonsters::GetEntry(name);
    // A species missing from the database leaves its button as it was.
    if (species == nullptr) return;
    button.Find("name")->Get<Label>()->SetText(species->GetLocalizedName());
    auto& body = *button.Find("body")->Get<SkeletonGraphic>();
    body.SetData(
        AssetDepot::RetrieveMonsterSkeleton(name, AssetDepot::MonsterSkeletonModelType::Scaled_Front, true, false));
    if (!body.GetData()) return;
    const Vec2 room = body.Rect().Size(), size = body.GetData()->Size() * SkeletonGraphic::UnitScale;
    // The smaller ratio fits both ways without distortion: a body of 400 by 250 in a room of 300
    // by 200 gives 0.75 and 0.8, so it is scaled by 0.75.
    body.Rect().SetScale(std::min(room.x / size.x, room.y / size.y));
    body.Play("idle", true);
}

}  // namespace

void UIRewardsCollection::Declare(Fields<UIRewardsCollection>& fields) {
    fields("_osa_rewards", &UIRewardsCollection::_osa_rewards);
    fields("_screenFinalSelection", &UIRewardsCollection::_screenFinalSelection);
    fields("_buttonDurez", &UIRewardsCollection::_buttonDurez);
    fields("_buttonProtozurov", &UIRewardsCollection::_buttonProtozurov);
    fields("_labelFinalSelectionWindow", &UIRewardsCollection::_labelFinalSelectionWindow);
    fields("_labelTotalCounter", &UIRewardsCollection::_labelTotalCounter);
    fields("_barBaseTotal", &UIRewardsCollection::_barBaseTotal);
    fields("_barTotal", &UIRewardsCollection::_barTotal);
    fields("_rewardIcons", &UIRewardsCollection::_rewardIcons);
    fields("_raycasterInterface", &UIRewardsCollection::_raycasterInterface);
    fields("_tutorialArrow", &UIRewardsCollection::_tutorialArrow);
}

// --- Opening and closing

void UIRewardsCollection::Show(ManagerMap& map, const std::string& subject) {
    // Closes plainly unless boxes are expected and really queued; only then is the opening scene
    // requested, as part of closing for it.
    const auto exit = [this, &map](bool expectingLumoBoxOpening) {
        if (!expectingLumoBoxOpening || SaveData::current->temp_queuedLumoboxOpenings.empty())
            return map.screens.Close(*this);
        map.screens.CloseFor(*this, [&map] { map.screens.RequestLumoboxesSceneOpen(); });
    };
    Show(exit, subject == MapScreens::RewardsTutorial ? Mode::Tutorial : Mode::Free);
}

void UIRewardsCollection::Show(OnExit onExit, Mode mode) {
    _currentState = State::LoadingShow;
    onExit_ = std::move(onExit);
    _raycasterInterface->SetTouchable(true);
    const auto& rewards = DatabaseRewardsCollection::rewards;
    // The tutorial holds the player only if the first reward can be redeemed now. Otherwise the
    // screen opens as in free mode, with its back button, since nobody could fulfil the condition
    // for leaving.
    isForcingTutorialRedemption_ =
        mode == Mode::Tutorial && !rewards.empty() && rewards[0].CanRedeem(SaveData::current.get());
    SFX::PlayGenericMenuOpen();
    ShowProgress();
    Start(Open(), "open");
}

// The rows can be filled only once the list is initialized. Until the last line sets
// BrowsingRewards, UpdateControl ignores taps on the list.
Routine UIRewardsCollection::Open() {
    co_await Until([this] { return _osa_rewards->IsInitialized(); });
    FillRewards();
    isForcingTutorialRedemption_ ? BlinkArrow() : ShowBackButtonOfRewards();
    _currentState = State::BrowsingRewards;
}

void UIRewardsCollection::ShowProgress() {
    const size_t owned = SaveData::current->ownedMonsters.size(), total = DatabaseMonsters::data.size();
    _labelTotalCounter->SetText(fmt::format("{}/{}", owned, total));
    const float width = _barBaseTotal->Rect().Size().x;
    // The bar is shortened by moving its right edge: at a width of 400, with 50 of 200 species,
    // `filled` is 100 and the offset -300. A full collection gives 0. The test for an empty
    // database avoids dividing by zero.
    const float filled = total == 0 ? 0 : width / static_cast<float>(total) * static_cast<float>(owned);
    _barTotal->Rect().SetOffsetMax({filled - width, _barTotal->Rect().OffsetMax().y});
}

// Builds all rows anew from the save, so it must run again after each redemption for the list to
// show it.
void UIRewardsCollection::FillRewards() {
    const SaveData& save = *SaveData::current;
    std::vector<OSA_ItemModel_UIRewardsCollection> rows;
    for (const Reward& reward : DatabaseRewardsCollection::rewards) {
        // `rows` is still empty while the first row is built, so only the first reward can get the
        // tutorial's arrow.
        rows.push_back({.rewardIcon = GetRewardIcon(&reward),
                        .requiredMonsters = reward.requiredOwnedMonsters,
                        .isRedeemed = reward.IsRedeemed(&save),
                        .canBeRedeemed = save.GetTotalLumoranEverOwned() >= reward.requiredOwnedMonsters,
                        .showArrow = rows.empty() && isForcingTutorialRedemption_,
                        .rewardEntry = &reward,
                        .parentScene = this});
    }
    _osa_rewards->SetItems(std::move(rows));
}

// Gives null for a null reward and for one without an icon of its name.
SpritePtr UIRewardsCollection::GetRewardIcon(const Reward* reward) const {
    for (const SpritePtr& icon : _rewardIcons) {
        if (reward && icon && icon->name == std::to_string(reward->switchID)) return icon;
    }
    return nullptr;
}

// Leaves the screen by the player's way. The state is set before the callback, so no further tap
// is taken while the owner closes the screen.
void UIRewardsCollection::TriggerExit(bool expectingLumoBoxOpening) {
    dt_arrowBlink.Kill();
    ScreenInput::HideBackButton();
    _currentState = State::Exiting;
    if (onExit_) onExit_(expectingLumoBoxOpening);
    SFX::PlayGenericMenuClose();
}

void UIRewardsCollection::Closed(CloseReason reason) {
    // Cleared whatever the reason for closing; the save itself may already be gone.
    if (SaveData::current) SaveData::current->temp_isAcceptingLumoBoxOpeningAnimationEnqueues = false;
    // TriggerExit has hidden the button when the player leaves that way; on a map load it is
    // hidden here.
    if (reason == CloseReason::MapLoad) ScreenInput::HideBackButton();
}

// --- The tutorial

void UIRewardsCollection::BlinkArrow() {
    // One blink lasts 1.1 seconds, and it repeats until EndTutorial or TriggerExit kills it.
    dt_arrowBlink = Sequence(*this)
                        .SetEase(Ease::Linear)
                        .Append(Tween::Fade(*_tutorialArrow, 0.3f, 0.3))
                        .Wait(0.15)
                        .Append(Tween::Fade(*_tutorialArrow, 1, 0.3))
                        .Wait(0.35)
                        .SetLoops(-1);
}

void UIRewardsCollection::Update() {
    const bool isPointing =
        isForcingTutorialRedemption_ && tutorialArrowTarget && tutorialArrowTarget->IsActiveInTree();
    // The arrow is placed anew at each update, so it follows its target while the list scrolls,
    // and it vanishes when the target is inactive.
    _tutorialArrow->Owner().SetActive(isPointing);
    if (isPointing) _tutorialArrow->Rect().SetWorldPosition(tutorialArrowTarget->Rect().WorldPosition());
}

// Also when the box gave nobody, so that the player is never locked in.
void UIRewardsCollection::EndTutorial() {
    // The exchange makes this work once: later calls find the flag cleared and don't show the back
    // button a second time.
    if (!std::exchange(isForcingTutorialRedemption_, false)) return;
    dt_arrowBlink.Kill();
    ShowBackButtonOfRewards();
}

// --- Redeeming

void UIRewardsCollection::UpdateControl() {
    // An open dialog takes the input first, so one tap can't both answer it and press something
    // behind it.
    if (dialogs_.UpdateControl()) return;
    if (_currentState == State::BrowsingRewards) return Browse();
    if (_currentState == State::ChoosingCosmicDurezOrCosmicProtozurov) UpdateFinalSelection();
}

void UIRewardsCollection::Browse() {
    const int row = ScreenInput::TappedRow(*_osa_rewards, &OSA_ViewHolder_UIRewardsCollection::buttonBase);
    if (row < 0) {
        // During the forced tutorial the back request isn't even asked for.
        if (!isForcingTutorialRedemption_ && UICancellationOverlayMobile::CheckForTrigger()) TriggerExit(false);
        return;
    }
    SFX::PlayGenericSelect();
    // From here until Choose runs at the end of the scroll, neither a second tap nor a drag can
    // disturb the list.
    _currentState = State::ScrollingOSA;
    _raycasterInterface->SetTouchable(false);
    const Reward* reward = _osa_rewards->Data[static_cast<size_t>(row)].rewardEntry;
    _osa_rewards->ScrollTo(row, {.done = [this, reward] { Choose(*reward); }});
}

// Decides what a tapped reward leads to: nothing if already redeemed, a message with the numbers
// if too few species are owned, the final selection, or a plain question. The reference must point
// into the database table, since the callbacks use it long after this call has returned.
void UIRewardsCollection::Choose(const Reward& reward) {
    const SaveData& save = *SaveData::current;
    const auto browse = [this] { _currentState = State::BrowsingRewards; };
    // Comes before the branches because each of them needs the interface to react again.
    _raycasterInterface->SetTouchable(true);
    if (reward.IsRedeemed(&save)) return browse();
    _currentState = State::Confirmation;
    if (!reward.CanRedeem(&save)) {
        const std::string text =
            Text::Replace(RewardLine(NotYet), "[required_number]", std::to_string(reward.requiredOwnedMonsters));
        return dialogs_.Tell(Text::Replace(text, "[owned_number]", std::to_string(save.ownedMonsters.size())),
                             {.then = browse});
    }
    if (reward.isChoiceBetweenCosmicDurezAndCosmicProtozurov) return OpenFinalSelection(reward);
    dialogs_.Ask(RewardLine(Unwrap), {.leadsTo = [this, &reward] { Redeem(reward); }}, {.then = browse},
                 ScreenDialogs::Choice::No);
}

// Runs only after the player has agreed. The reward is booked first, so the list and the counter
// rebuilt below already show it.
void UIRewardsCollection::Redeem(const Reward& reward) {
    reward.ExecuteRedemption(SaveData::current.get());
    SFX::PlayGenericItemFound();
    // Compared by address, so a copy of the reward would not be recognized. It has to precede
    // FillRewards, which reads the tutorial flag for the arrow.
    if (&reward == &DatabaseRewardsCollection::rewards[0]) EndTutorial();
    FillRewards();
    ShowProgress();
    // Waits until the message is dismissed. With boxes queued it leaves for their opening;
    // otherwise the player goes on browsing.
    const auto goOn = [this, &reward] {
        if (reward.ShouldOpenLumoBoxesAfterRedemption() && !SaveData::current->temp_queuedLumoboxOpenings.empty())
            return TriggerExit(true);
        _currentState = State::BrowsingRewards;
    };
    dialogs_.Tell(RewardLine(Received), {.then = goOn});
}

// --- The last reward

void UIRewardsCollection::OpenFinalSelection(const Reward& reward) {
    // Kept until CloseFinalSelection, because the reward is redeemed only after a creature has
    // been picked and confirmed.
    choiceReward_ = &reward;
    _currentState = State::ChoosingCosmicDurezOrCosmicProtozurov;
    _labelFinalSelectionWindow->SetText(RewardLine(AllMet) + "\n" + RewardLine(WhichOne));
    Present(*_buttonDurez, Durez);
    Present(*_buttonProtozurov, Protozurov);
    Panel::Appear(*_screenFinalSelection);
}

void UIRewardsCollection::UpdateFinalSelection() {
    if (UICancellationOverlayMobile::CheckForTrigger()) return CloseFinalSelection();
    const char* species = ScreenInput::Tapped(_buttonDurez)        ? Durez
                          : ScreenInput::Tapped(_buttonProtozurov) ? Protozurov
                                                                   : nullptr;
    if (species == nullptr) return;
    // Stops the two buttons from being read while the warning is open. Declining it closes the
    // whole selection, and the reward stays open for another try.
    _currentState = State::Confirmation;
    const std::string name = DatabaseMonsters::GetEntry(species)->GetLocalizedName();
    dialogs_.Warn(Text::Replace(RewardLine(TakeAlong), "[name]", name),
                  {.leadsTo = [this, species] { ReceiveCosmic(species); }},
                  {.then = [this] { CloseFinalSelection(); }});
}

void UIRewardsCollection::ReceiveCosmic(std::string_view species) {
    SaveData& save = *SaveData::current;
    // The party's average is held to the level cap, then raised to at least 70. An average of 85
    // under a cap of 80 gives 80; an average of 40 under a cap of 60 gives 70, so the minimum wins
    // over the cap.
    const int32_t level = std::max(LowestCosmicLevel, std::min(save.GetAverageLevelInParty(), save.GetLevelCap()));
    const UnitPtr unit = Unit::Create(species, level, true);
    // The creature is made before the redemption, so a failure here doesn't use up the reward.
    if (unit == nullptr) return CloseFinalSelection();
    choiceReward_->ExecuteRedemption(&save);
    FillRewards();
    const bool joinsParty = UnitGift::Give(save, unit) == UnitGift::Home::Party;
    dialogs_.Tell(GuestWords::WhereTo(joinsParty), {.then = [this] { CloseFinalSelection(); }});
}

// The common end of backing out, declining, failing and receiving. The pointer is dropped here, so
// ReceiveCosmic must have used it before.
void UIRewardsCollection::CloseFinalSelection() {
    choiceReward_ = nullptr;
    Panel::Leave(*_screenFinalSelection);
    _currentState = State::BrowsingRewards;
}
