#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/menus/EventScreen.h"
#include "game/save/tables/DatabaseQuests.h"

// Announces a quest that has begun, come further or ended: what it is about, what is to be done next, and its rewards.
// It can't be dismissed before there was time to read it.
class UIQuestPopup : public Registered<UIQuestPopup, EventScreen> {
  public:
    static void Declare(Fields<UIQuestPopup>& fields);

    void Open(const std::string& questID) override;
    void UpdateControl() override;

    enum class Step { Opening, Shown, Closing, Closed };
    Step step = Step::Opening;
    float timer = 0;  // seconds until it may be dismissed

    Ref<Image> background;
    Ref<Image> bodyDisplay;  // may be missing, like the two below
    Ref<Object> completedMark, dismissHint;
    Ref<Object> windowRT;
    Ref<Label> labelTitle, labelSummary, labelObjective;
    std::vector<Ref<Object>> rewardSlots;  // each with "label" and "icon"

  private:
    void Populate(const DatabaseQuests::Entry& quest);
    void Hide();
};
