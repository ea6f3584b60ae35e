/*
 * Declares a journal screen with a home view, a story view and a quest view, where view_ remembers
 * the one on show. Two home buttons lead to the lists, and a pressed slot passes its database
 * entry, not an index, to its handler.
 */
#pragma once

#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseJournal.h"
#include "game/menus/older/OlderScreen.h"
#include "game/save/tables/DatabaseQuests.h"

// The older journal: the pages of the story and the quests, each a list with a window beside it.
class ManagerAdventure : public Registered<ManagerAdventure, OlderScreen> {
  public:
    static void Declare(Fields<ManagerAdventure>& fields);

    void Open(const std::string& subject) override;
    void HomeMainStoryButtonPressed();
    void HomeQuestsButtonPressed();
    void CloseButtonPressed();
    void JournalSlotPressed(const DatabaseJournal::Entry& page);
    void QuestSlotPressed(const DatabaseQuests::Entry& quest);

    Ref<Object> viewHome, viewStory, viewQuests;
    Ref<FaderLayer> fader;

    Ref<ListView> storyList;
    SpritePtr ongoingStorySlotSkin, completedStorySlotSkin;
    Ref<Group> storyInfoWindowRT;
    Ref<Label> storyInfoObjectiveHeader, storyInfoObjectiveDescription;

    Ref<ListView> questList;
    SpritePtr completedQuestSlotSkin, startedQuestSlotSkin, unknownQuestSlotSkin;
    Ref<Group> questInfoWindowRT;
    Ref<Label> questSummaryHeader, questSummaryLabel, questObjectiveHeader, questObjectiveLabel;
    Ref<Label> questRewardsHeader, questRewardsLabel;

  private:
    // The map's screens are handed this journal itself, so that they know which screen wants to
    // close.
    void RequestClose(MapScreens& screens) override { screens.AdventureMenuRequestsClose(*this); }
    void ShowView(const Ref<Object>& view);
    void ShowStoryWindow(bool isFilled);
    void ShowQuestWindow(bool isFilled);
    // Works on the slot it is given; being const, it can't reassign the screen's own references.
    void FillQuestSlot(Object& slot, const DatabaseQuests::Entry& quest) const;

    Ref<Object> view_;  // the one that is shown
};
