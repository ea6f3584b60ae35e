/*
 * Holds what a lesson has to remember between frames: the stage in currentState, the creature, and
 * one cursor each for its cards and its tree. UpdateControl hands a frame to the handler of the
 * current stage, and the private methods are grouped by stage, with those that refresh the view
 * first. The stages share these fields instead of passing arguments, so a later stage relies on an
 * earlier one having set them.
 */
#pragma once

#include "game/menus/EventScreen.h"
#include "game/menus/shops/SkillMaster.h"
#include "game/ui/lists/OSAUILearning.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIVisor.h"
#include "game/ui/widgets/WidgetContainerSkills.h"
#include "game/ui/widgets/WidgetContainerTeam.h"

// The skill master's lesson: the player picks a creature, one of its four cards, and a skill of its tree to go there.
class UILearning : public Registered<UILearning, EventScreen> {
  public:
    static void Declare(Fields<UILearning>& fields);

    void Open(const std::string& subject) override;
    void UpdateControl() override;

    enum class State { TRANSITIONING, BROWSING_PARTY, BROWSING_SKILLS, BROWSING_TREE, CONFIRMATION };
    State currentState = State::BROWSING_PARTY;
    // Null until PickMember finds a member; the card and tree stages dereference it without a
    // check.
    UnitPtr currentUnit;
    // May be equal to or above the number of known skills, which means a free card.
    int32_t currentSkillIndex = 0;
    int32_t currentBrowseIndex = 0;

    Ref<Image> background;
    Ref<WidgetContainerTeam> ui_team;
    Ref<WidgetContainerSkills> ui_skills;
    Ref<Object> ui_item_list_rt, ui_coins_rt;
    Ref<OSAUILearning> osa_learning;
    Ref<Group> osa_group;
    Ref<Label> labelCoins;
    Ref<UITransformStateStorage> state_showing, state_hiding;

  private:
    Vec2 CoinsPlace() const;
    void SetTitle(int line);
    void RefreshCoins();
    void RefreshTreeWindow();
    void RefreshBrowseCursor();
    UnitPtr MemberUnderCursor() const;
    void Hide();

    void UpdateParty();
    void PickMember();
    void OfferCards();
    void BrowseCards();
    void UpdateCards();
    void PickCard();

    void UpdateTree();
    void AskForLesson();
    void Refuse(int line, const SkillMaster::Lesson& lesson);
    void Learn(const SkillMaster::Lesson& lesson);
    std::string Words(int line, const SkillMaster::Lesson& lesson) const;

    Ref<UIVisor> visor;
    ScreenDialogs confirmation{*this};
};
