/*
 * Describes the entries of the rewards list, the views of a row and the place where rows leave
 * their arrow for the screen. The model points to the reward and to that place without owning
 * them, so both have to outlive the entries in the list.
 */
#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/tables/DatabaseRewardsCollection.h"
#include "game/ui/lists/RecyclingList.h"

// Where the lesson's arrow points at the moment: the arrow of one of the rows. The screen keeps it, the rows tell.
class TutorialArrowTarget {
  public:
    // None until a row reports its arrow, and again once that row withdraws it.
    Ref<Object> tutorialArrowTarget;
    void ReportTutorialArrowTransform(Object& arrow) { tutorialArrowTarget = &arrow; }
    void UnreportTutorialArrowTransform(const Object& arrow) {
        // Only the arrow that is the target can clear it. If row 2 has reported and row 3 is then
        // filled without an arrow, the target stays with row 2.
        if (tutorialArrowTarget == &arrow) tutorialArrowTarget = nullptr;
    }
};

struct OSA_ItemModel_UIRewardsCollection {
    SpritePtr rewardIcon;
    int32_t requiredMonsters = 0;
    bool isRedeemed = false;
    bool canBeRedeemed = false;
    bool showArrow = false;
    // Must be set before the row is filled, which reads the title through it unchecked.
    const DatabaseRewardsCollection::Reward* rewardEntry = nullptr;
    // May be none; then the arrow is still shown or hidden, but nobody is told.
    TutorialArrowTarget* parentScene = nullptr;
};

struct OSA_ViewHolder_UIRewardsCollection : ViewsHolder {
    Ref<Object> buttonBase, counter, check, arrow;
    Ref<Label> labelTitle, labelCounter;
    Ref<Image> displayIcon;
    void CollectViews(ViewCollector& views) {
        views("button", buttonBase);
        views("button/label", labelTitle);
        views("button/icon", displayIcon);
        views("counter", counter);
        views("counter/label", labelCounter);
        views("check", check);
        views("arrow", arrow);
    }
};

// What there is for having owned so many species.
class OSAUIRewardsCollection
    : public Registered<OSAUIRewardsCollection,
                        RecyclingList<OSA_ItemModel_UIRewardsCollection, OSA_ViewHolder_UIRewardsCollection>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIRewardsCollection& views,
                           const OSA_ItemModel_UIRewardsCollection& model) override;
};
