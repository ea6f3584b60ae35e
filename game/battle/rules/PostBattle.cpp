/*
 * Pays out a victory and turns its results into prompts, which Next hands out one by one. Skills
 * are not touched while the prompts are queued; Next and Replace change them as the player goes
 * along. Level-up prompts point into the results of the rewards, so those must outlive them and
 * stay unchanged. Evolution is separate and meant for afterwards.
 */
#include "game/battle/rules/PostBattle.h"

#include <algorithm>

#include "game/core/Configuration.h"
#include "game/save/SaveData.h"

namespace {

constexpr int32_t RaisedToTheTop = 37;  // an achievement
constexpr int32_t TopLevel = 99;

}  // namespace

PostBattle::PostBattle(BattleRewards& rewards) : game_(rewards.game) {
    rewards.ApplyExperience();
    rewards.ApplyCoins();
    Party& party = *rewards.party;
    party.UpdateHarmoniesAfterBattle(Configuration::HARMONY_INCREASE_ON_VICTORY,
                                     Configuration::HARMONY_DECREASE_ON_DEFEAT);
    party.ExecutePostBattleCharms(game_.get());
    // Results belong to units by their place; with 6 units and 4 results only the first 4 are told
    // about.
    const size_t count = std::min(party.units.size(), rewards.experienceApplicationResults.size());
    for (size_t i = 0; i < count; ++i) {
        const Result& result = rewards.experienceApplicationResults[i];
        Queue(party.units[i], result);
        // Doesn't depend on the prompts, so a unit without a level up may stand here too.
        if (result.shouldEvolve) evolving_.push_back(party.units[i]);
    }
}

void PostBattle::Queue(const UnitPtr& unit, const Result& result) {
    using Kind = Prompt::Kind;
    if (result.levelUps < 1) return;
    QUEUE.push_back({.kind = Kind::LevelUp, .unit = unit, .progress = &result});
    // A copy that runs ahead of the real skills, to foresee when the room is used up. With one
    // free slot and two new skills, the first gets only LearnSkill, the second LearnSkill and then
    // ReplaceSkill.
    std::vector<int32_t> known = unit->skills;
    for (const DatabaseSkills::Entry* skill : result.newSkills) {
        // Another stage of its family may have taught it before.
        if (std::ranges::find(known, skill->id) != known.end()) continue;
        known.push_back(skill->id);
        QUEUE.push_back({.kind = Kind::LearnSkill, .unit = unit, .skill = skill});
        if (known.size() <= Unit::MostSkills) continue;
        QUEUE.push_back({.kind = Kind::ReplaceSkill, .unit = unit, .skill = skill});
    }
}

std::optional<PostBattle::Prompt> PostBattle::Next() {
    if (QUEUE.empty()) return std::nullopt;
    const Prompt prompt = QUEUE.front();
    QUEUE.pop_front();
    if (prompt.kind == Prompt::Kind::LevelUp && prompt.unit->level >= TopLevel) {
        game_->achievements.QueueUnlock(RaisedToTheTop, false);
    }
    std::vector<int32_t>& skills = prompt.unit->skills;
    // When there is no room, nothing is learnt here and the ReplaceSkill prompt that follows
    // decides.
    if (prompt.kind == Prompt::Kind::LearnSkill && skills.size() < Unit::MostSkills) skills.push_back(prompt.skill->id);
    return prompt;
}

void PostBattle::Replace(const Prompt& prompt, int32_t slot) {
    if (prompt.kind != Prompt::Kind::ReplaceSkill) return;
    std::vector<int32_t>& skills = prompt.unit->skills;
    // Any slot outside the list, such as -1, means no and leaves the skills alone.
    if (slot >= 0 && slot < static_cast<int32_t>(skills.size())) skills[static_cast<size_t>(slot)] = prompt.skill->id;
}

bool PostBattle::Evolve(Unit& unit, SaveData& game) {
    // Reported before the change, as GetData names the new species afterwards. This first report
    // also stands when the evolution fails.
    game.ReportCapturedLumoran(unit.GetData());
    if (!unit.ApplyEvolution()) return false;
    game.ReportCapturedLumoran(unit.GetData());
    return true;
}
