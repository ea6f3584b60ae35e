#pragma once

#include <memory>

#include "engine/tween/Tween.h"
#include "game/battle/rules/BattleEvent.h"
#include "game/battle/scene/FloatingLabels.h"

class Fighter;
class ManagerBattle;

// One use of a skill as it is seen and heard: the attack, its effects, the hit with its number, the words that follow
// and who lies down. It writes all of it on one time line, which then runs by itself.
class SkillShow {
  public:
    SkillShow(ManagerBattle& manager, const BattleEvent& event);
    // Answers how many seconds it takes.
    double ExecuteSkill();

  private:
    void AddFieldEffect();
    void AddEffect(const std::string& name, BattleSide on);
    void AddHit();
    void AddRemarks();
    void AddHealth();
    void AddHeal(BattleSide side);
    void AddSickness(BattleSide side);
    void AddEnd();

    void WaitForTheHit();
    void AddComment(int line, BattleSide subject);
    void AddWord(BattleSide side, int line, const FloatingLabels::Style& style);
    void AddBox(BattleSide side);
    void AddFaint(BattleSide side);
    const UnitSnapshot& Conclusion(BattleSide side) const;
    int32_t Gain(BattleSide side) const;  // of hit points; below 0 it has lost some

    ManagerBattle& manager_;
    const BattleEvent& event_;
    const DatabaseSkills::Entry& skill_;
    const SkillExecutionOutcome& outcome_;
    const BattleSide user_, target_;
    Sequence line_;
    bool hasWaitedForTheHit_ = false;
};
