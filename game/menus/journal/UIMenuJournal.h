#pragma once

#include <vector>

#include "game/ui/lists/OSAUIMenuJournalMain.h"
#include "game/ui/lists/OSAUIMenuJournalSidequests.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIMenuTab.h"

// The pause menu's journal, with two pages: the story so far, and all quests. Each is a list, and beside it all about
// the entry under the cursor. It only reads the game.
class UIMenuJournal : public Registered<UIMenuJournal, UIMenuTab> {
  public:
    static void Declare(Fields<UIMenuJournal>& fields);

    void Initialize(UIMenu& parentMenu) override;
    void Prefetch(ReadAhead& into) const override;
    void Show() override;
    void Hide();

    enum Category { Story, Quests };
    // Fills that page's list and puts the cursor on its first row.
    void LoadCategory(Category category);
    // Of the page that was loaded last; kept inside its list.
    void RefreshCursor(int32_t index);

    enum class Mode { TRANSITIONING, HOME_MAIN, HOME_SIDEQUESTS };
    Mode CURRENT_MODE = Mode::TRANSITIONING;

    Ref<UIMenu> ui_menu;
    Ref<Object> ui_list_main, ui_details_main, ui_list_quests, ui_details_quest;
    Ref<Object> ui_L, ui_R;
    Ref<Image> ui_button_main, ui_button_quests;
    Ref<UITransformStateStorage> ui_state_visible, ui_state_invisible, ui_mobile_state_visible;
    std::vector<SpritePtr> sprites_buttons;     // of rows: plain; newest or completed
    std::vector<SpritePtr> sprites_categories;  // plain and chosen
    std::vector<SpritePtr> sprites_quest_type;  // ordinary and special
    Ref<OSAUIMenuJournalMain> ui_osa_main;
    Ref<OSAUIMenuJournalSidequests> ui_osa_sidequests;
    Ref<Label> ui_label_main_title, ui_label_main_description;
    Ref<Label> ui_label_quest_title, ui_label_quest_summary, ui_label_quest_objective;
    Ref<Image> ui_journal_picture_display, ui_quest_body_display;
    Ref<Object> rewardsContainer;
    std::vector<Ref<Object>> rewardSlots;  // each with a "label" and an "icon"

    void Update() override;

  private:
    const UITransformStateStorage& ShownButtonPose() const;
    void ShowHints(Category category);
    void LoadStory();
    void LoadQuests();
    void ShowPicture(const SpritePtr& picture);
    void ShowEntry(const DatabaseJournal::Entry* entry);
    void ShowQuest(const DatabaseQuests::Entry* quest);
    void TurnToQuests();
    void TurnToStory();
    int FindTappedRow() const;

    Category category_ = Story;
    int32_t cursorIndex_ = 0;
};
