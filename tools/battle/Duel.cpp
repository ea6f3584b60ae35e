#include "Duel.h"

#include "AutoPlayer.h"

Duel::Duel(std::shared_ptr<Party> first, std::shared_ptr<Party> second)
    : parties_{std::move(first), std::move(second)} {}

void Duel::Fight(int32_t times) {
    for (int32_t i = 0; i < times; ++i) FightOnce(i % 2 == 0);
}

void Duel::FightOnce(bool isFirstThePlayer) {
    const size_t player = isFirstThePlayer ? 0 : 1;
    Battle battle({.playerParty = std::make_shared<Party>(*parties_[player]),
                   .enemyParty = std::make_shared<Party>(*parties_[1 - player])});
    for (const auto& side : battle.GetState().sides) side.party->RestoreAllUnits(true);
    AutoPlayer autoPlayer(battle);
    battle.Begin();
    int32_t turns = 0;
    while (!battle.GetEnd() && turns < MostTurns) {
        Record(autoPlayer.Continue());
        ++turns;
    }
    turns_.push_back(turns);
    if (!battle.GetEnd()) {
        ++draws_;
    } else {
        ++wins_[battle.GetEnd()->kind == BattleEnd::Kind::Victory ? player : 1 - player];
    }
}

void Duel::Record(const BattleEvents& events) {
    for (const BattleEvent& event : events) {
        if (event.kind != BattleEvent::Kind::SkillUsed) continue;
        SkillRecord& record = skills_[event.skill];
        ++record.uses;
        record.damage += std::max(-event.outcome->oppositeHPChange, 0);
        record.knockouts += event.outcome->isOppositeFainting ? 1 : 0;
    }
}
