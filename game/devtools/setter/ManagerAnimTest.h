#pragma once

#include <string>
#include <string_view>

#include "engine/interface/TextField.h"
#include "engine/scene/Fields.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/BattleSide.h"
#include "game/battle/scene/BattleBackground.h"

// A bench for those who make the effects of skills: two creatures, and a box that plays the skill of any number as
// either of them would use it. `--show skill-bench` opens it.
class ManagerAnimTest : public Registered<ManagerAnimTest> {
  public:
    static void Declare(Fields<ManagerAnimTest>& fields);

    void Initialize();
    void LoadBackground(std::string_view id);
    void SummonLumoran(BattleSide side);
    // "idle", "attack" or "hit"; any other name only shows the body.
    void SetMonsterAnimation(BattleSide side, std::string_view name);
    void ExecuteSkill(BattleSide side, int32_t skillID);
    // Both do nothing unless the field holds the number of a skill.
    void UsedByPlayer() { Use(BattleSide::Player); }
    void UsedByEnemy() { Use(BattleSide::Enemy); }

    Ref<SkeletonGraphic> playerBody, enemyBody;
    Ref<Object> skillsBox;
    Ref<BattleBackground> backgroundFloor;
    Ref<TextField> field;
    float _summonDuration = 1;

    void Started() override;

  private:
    SkeletonGraphic& BodyOf(BattleSide side) const { return side == BattleSide::Player ? *playerBody : *enemyBody; }
    void Use(BattleSide side);
    void PlayEffect(const std::string& name, BattleSide on, float scaleX, double lifetime);
};
