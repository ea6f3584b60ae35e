#pragma once

#include <memory>
#include <string>

#include "game/battle/rules/Battle.h"
#include "game/battle/rules/SkillOutcome.h"
#include "game/save/SaveData.h"
#include "tests/world/SmallWorld.h"

// A small world with a battle in it, for tests of one rule after another. Nobody in it has effects, hits critically or
// evades unless a test says so, and the game is past its first hours.
class Arena {
  public:
    Arena();

    // Skills of the arena by what they are for. Special ones go by their own numbers.
    static constexpr int32_t Hit = 45;    // normal
    static constexpr int32_t Flame = 1;   // fire
    static constexpr int32_t Splash = 3;  // water
    static constexpr int32_t Gust = 5;    // wind
    static constexpr int32_t Stare = 2;   // nothing happens
    static constexpr int32_t Poison = 6;  // always lands
    static constexpr int32_t Costly = 7;  // 90 stamina
    static constexpr int32_t BadDream = 8;

    // The record of a skill, for tests that need another one.
    static DatabaseSkills::Entry& Edit(int32_t skill) {
        return const_cast<DatabaseSkills::Entry&>(*DatabaseSkills::GetEntry(skill));
    }
    static UnitPtr Make(const char* species = "zirezu", int32_t level = 30, std::vector<int32_t> skills = {Hit});

    // A battle between these; begun.
    Battle& Start(std::vector<UnitPtr> player, std::vector<UnitPtr> enemy, InitializationProfile profile = {});
    Battle& Start() { return Start({Make()}, {Make()}); }

    Unit& Mine() { return battle->GetState().Fielded(BattleSide::Player); }
    Unit& Theirs() { return battle->GetState().Fielded(BattleSide::Enemy); }

    static void Apply(Unit& unit, EffectType effect, int32_t duration = 5, int32_t value = 0);

    // One turn with both actions written as texts.
    BattleEvents Turn(std::string_view player, std::string_view enemy);
    SkillExecutionOutcome Compute(int32_t skill, BattleSide side = BattleSide::Player);

    static const BattleEvent* Find(const BattleEvents& events, BattleEvent::Kind kind);
    static int Count(const BattleEvents& events, BattleEvent::Kind kind);

    SmallWorld world;
    std::unique_ptr<Battle> battle;
};
