/*
 * Fills a row of the rewards list: title, required number, icon and whether the reward is reached
 * or taken. A row also tells the screen whether its arrow is the one to point at, so filling rows
 * changes state outside the list.
 */
#include "game/ui/lists/OSAUIRewardsCollection.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"

namespace {

constexpr Color Reached{0, 1, 0, 1};
constexpr Color NotReached{1, 0, 0, 1};
constexpr Color Taken{0.35f, 0.35f, 0.35f, 1};

std::string TitleOf(const DatabaseRewardsCollection::Reward& reward) {
    const auto& [file, line] = reward.localization;
    // Titles mark their line breaks with a word: "A[newline]B" is shown on two lines.
    return Text::Replace(GameStrings::Get(file, line), "[newline]", "\n");
}

}  // namespace

void OSAUIRewardsCollection::UpdateViewsHolder(OSA_ViewHolder_UIRewardsCollection& views,
                                               const OSA_ItemModel_UIRewardsCollection& model) {
    views.check->SetActive(model.isRedeemed);
    views.counter->SetActive(true);
    views.labelTitle->SetText(TitleOf(*model.rewardEntry));
    views.labelCounter->SetText(std::to_string(model.requiredMonsters));
    // A redeemed reward counts as reached even if `canBeRedeemed` is no longer set.
    views.labelCounter->SetColor(model.isRedeemed || model.canBeRedeemed ? Reached : NotReached);
    views.displayIcon->SetSprite(model.rewardIcon);
    views.displayIcon->SetEnabled(model.rewardIcon != nullptr);
    if (model.rewardIcon != nullptr) views.displayIcon->UseNativeSize();
    // Written in both cases, or a reused row would stay grey.
    views.displayIcon->SetColor(model.isRedeemed ? Taken : Color{});
    views.arrow->SetActive(model.showArrow);
    if (model.parentScene != nullptr) {
        if (model.showArrow) {
            model.parentScene->ReportTutorialArrowTransform(*views.arrow);
        } else {
            // This can't take away the target that another row has reported, so the order in which
            // rows are filled doesn't matter.
            model.parentScene->UnreportTutorialArrowTransform(*views.arrow);
        }
    }
    SFX::PlayGenericCursorMove();
}
