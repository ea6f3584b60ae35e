/*
 * Declares the results screen as a small state machine fed by a queue. Execute hands it the
 * rewards and a callback, and Update or the next button then moves it along. The private methods
 * each open, fill or close one part of it.
 */
#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/battle/rules/BattleRewards.h"
#include "game/ui/parts/ScreenDialogs.h"

// The older results of a won battle: pays out the experience, counts up the coins without paying them, and then goes
// through one window for each level and each new skill.
class ManagerPostBattle : public Registered<ManagerPostBattle> {
  public:
    static void Declare(Fields<ManagerPostBattle>& fields);

    using PostBattleCompletionAction = std::function<void()>;
    // The ledger is shared and kept, since later windows read the units and results from it.
    void Execute(std::shared_ptr<BattleRewards> ledger, PostBattleCompletionAction done);
    void NextButtonPressed();
    void Kill();
    void Update() override;

    enum class State {
        // Lets NextButtonPressed through once a replacement has been settled.
        IDLE,
        EXPERIENCE_WINDOW,
        LEVEL_UP_WINDOW,
        NEW_SKILL_WINDOW,
        REPLACE_SKILL_WINDOW,
        TRANSITIONING,
        CONFIRMATION,
        CLOSING
    };
    State currentState = State::EXPERIENCE_WINDOW;
    int32_t replaceCursorIndex = 0;

    Ref<Image> background;
    Ref<Object> expWindow, levelUpWindow, newSkillWindow, replaceSkillWindow, nextButton, replaceCursor;
    std::vector<Ref<Object>> slots, replaceSkillSlots;
    Ref<Label> earnedCoinsLabel, totalCoinsLabel;

  private:
    // A window still to be shown, for the party member at partyIndex.
    struct FollowUp {
        enum class Kind { LevelUp, Skill, Replace } kind;
        size_t partyIndex;
        // Stays null for LevelUp. Skill and Replace entries must have it, as it is dereferenced
        // without a check.
        const DatabaseSkills::Entry* skill = nullptr;
    };
    void ShowCard(size_t index, Sequence& counting);
    void CountCoins(Sequence& counting);
    void ShowLevelUp(size_t index);
    void ShowNewSkill(const DatabaseSkills::Entry& skill);
    void ShowReplacement(const FollowUp& replacement);
    void UpdateReplacement();
    void MoveReplaceCursor(int32_t to);
    void AskToLeaveReplacement(std::string_view question, std::function<void()> agreed);
    void CloseScreen();

    std::shared_ptr<BattleRewards> rewards;
    PostBattleCompletionAction CompletionAction;
    std::deque<FollowUp> actionQueue;
    // Set together with the skill id below by ShowReplacement, and used when the player agrees to
    // the swap.
    UnitPtr incomingReplacingSkillUnit;
    int32_t incomingReplacingSkill = -1;
    ScreenDialogs ui_confirmation{*this};
};
