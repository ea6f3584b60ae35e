/*
 * Plays battles to their end or to the turn limit and tallies wins, draws, turns and the use of
 * skills. Each battle gets its parties from the setup, and the style, if there is one, decides for
 * the player's side before the AutoPlayer is asked.
 */
#include "tools/battle/Duel.h"

#include <algorithm>

#include "game/save/SaveData.h"
#include "tools/battle/AutoPlayer.h"

namespace {

bool IsBreathless(Unit& unit) {
    return unit.GetHP() > 0 && std::ranges::any_of(unit.skills, [&unit](int32_t id) {
               const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(id);
               return skill != nullptr && skill->IsDamagingSkill() && skill->cost > unit.GetSTA();
           });
}

}  // namespace

void Duel::Fight(int32_t times) {
    // Without a style the first side sits in the player's seat in battles 0, 2, 4 and in the
    // enemy's in between, so an even count is balanced.
    for (int32_t i = 0; i < times; ++i) FightOnce(style_ == nullptr ? static_cast<size_t>(i % 2) : 0);
}

void Duel::FightOnce(size_t player) {
    InitializationProfile profile = setup_();
    if (player != 0) std::swap(profile.playerParty, profile.enemyParty);
    Battle battle(SaveData::current, std::move(profile));
    AutoPlayer autoPlayer(battle);
    battle.Begin();
    int32_t turns = 0;
    bool isBreathless = false;
    while (!battle.GetEnd() && turns < MostTurns) {
        for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
            isBreathless = isBreathless || IsBreathless(battle.GetState().Fielded(side));
        }
        const bool isAsked = battle.WaitingFor() != Battle::Waiting::Line && style_ != nullptr && style_->decide;
        const BattleEvents events = isAsked ? battle.PlayerActionReady(style_->decide(battle)) : BattleEvents();
        // When the style wasn't asked or its action brought no events, the AutoPlayer takes the
        // step.
        Record(events.empty() ? autoPlayer.Continue() : events);
        ++turns;
    }
    turns_.push_back(turns);
    breathless_ += isBreathless ? 1 : 0;
    if (!battle.GetEnd()) {
        ++draws_;
    } else {
        const BattleEnd::Kind end = battle.GetEnd()->kind;
        // Any end but a defeat counts for whoever sits in the player's seat. With `player` 1, a
        // defeat goes to side 0.
        ++wins_[end == BattleEnd::Kind::Defeat ? 1 - player : player];
    }
}

int32_t Duel::GetUsualTurns() const {
    std::vector<int32_t> turns = turns_;
    // Needs at least one battle. For an even count this is the upper middle: 10, 20, 30, 40 give
    // 30.
    const auto middle = turns.begin() + static_cast<ptrdiff_t>(turns.size() / 2);
    std::ranges::nth_element(turns, middle);
    return *middle;
}

void Duel::Record(const BattleEvents& events) {
    for (const BattleEvent& event : events) {
        if (event.kind != BattleEvent::Kind::SkillUsed) continue;
        SkillRecord& record = skills_[event.skill];
        ++record.uses;
        // A loss of 30 arrives as -30 and adds 30; a gain adds nothing.
        record.damage += std::max(-event.outcome->oppositeHPChange, 0);
        record.knockouts += event.outcome->isOppositeFainting ? 1 : 0;
    }
}
