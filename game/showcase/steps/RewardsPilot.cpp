/*
 * Finds the one object that a player on a phone should tap next among the rewards, the boxes and
 * the request for a rating. It keeps no state: every call looks at the screens afresh, in a fixed
 * order, and the first one found decides. A null result covers both having nothing to do and
 * having to wait, so the caller can't tell these apart.
 */
#include "game/showcase/steps/RewardsPilot.h"

#include "engine/app/ScreenReader.h"
#include "game/online/screens/UILumoboxes.h"
#include "game/online/screens/UIRating.h"
#include "game/online/screens/UIRewardsCollection.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"

namespace {

const Object* TargetAmongRewards(const UIRewardsCollection& screen) {
    // An open dialog comes before the state of the screen that owns it, as it has to be answered
    // first.
    for (const UIConfirmation* dialog : screen.Owner().Collect<UIConfirmation>(Object::Which::Active)) {
        if (dialog->CURRENT_MODE == UIConfirmation::Choosing) return dialog->positiveRT.Get();
        if (dialog->CURRENT_MODE == UIConfirmation::Message) return dialog->okRT.Get();
    }
    if (screen._currentState != UIRewardsCollection::State::BrowsingRewards) return nullptr;
    const auto* first = screen._osa_rewards->ViewsOf(0);
    // Only the first reward is ever taken. Once it can't be redeemed, or has no view, the way
    // leads out by the back button.
    if (first && DatabaseRewardsCollection::rewards[0].CanRedeem(SaveData::current.get()))
        return first->buttonBase.Get();
    return ScreenReader::FindShown("button-back");
}

}  // namespace

const Object* RewardsPilot::FindTarget() {
    const ManagerMap* map = ManagerMap::instance.Get();
    if (map == nullptr || !map->_mobileInterface) return nullptr;
    if (map->_mobileInterface->IsShowingTutorialOverlayRewardsCollection())
        return ScreenReader::FindShown("_buttonRewardsCollection");
    if (const auto* rewards = dynamic_cast<UIRewardsCollection*>(map->screens.Find(MapScreens::RewardsCollection)))
        return TargetAmongRewards(*rewards);
    if (const auto* boxes = dynamic_cast<UILumoboxes*>(map->screens.Find(MapScreens::Lumoboxes))) {
        const bool isDone = boxes->currentState == UILumoboxes::State::ShowingPurchaseButton;
        return isDone ? ScreenReader::FindShown("button-back") : nullptr;
    }
    const auto* rating = dynamic_cast<UIRating*>(map->screens.Find(MapScreens::Rating));
    // The request is declined, and not before it waits for input.
    return rating && rating->_currentState == UIRating::State::WaitingForInput ? rating->_buttonNo.Get() : nullptr;
}
