/*
 * Lets single creatures fight each boss with many choices of skills, and ranks their families by
 * the shares of battles won, summed over the bosses. The constructor collects the families,
 * AddJourney the bosses with a game and the party's levels, and Search comes last, when all
 * journeys are in. Entries of bosses_ and stages_ belong together by index, and the shares and
 * skills of a loner follow the same order. The battles run on SaveData::current, which is replaced
 * on the way.
 */
#include "tools/battle/Loners.h"

#include <algorithm>
#include <bit>

#include "game/core/Switches.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "tools/battle/Duel.h"

namespace {

using Species = DatabaseMonsters::Entry;
using Skill = DatabaseSkills::Entry;

// The rounds have 6, 9, 13 and 19 battles, and so on, as the half is rounded down.
constexpr int32_t FirstRound = 6;  // battles with every choice of skills; half as many again in each later round
constexpr size_t Survivors = 4;    // one in so many goes on to the next round

// Battles that the story wants to be lost, or that are fought with others' creatures, tell nothing.
bool IsBoss(const DatabaseTamers::Entry& tamer) {
    return tamer.id.starts_with("boss-") && !tamer.allowedDefeat && !tamer.scene.starts_with("zurov");
}

int32_t LevelOfBest(const Party& party) {
    int32_t level = 1;
    for (const UnitPtr& unit : party.units) level = std::max(level, unit->level);
    return level;
}

UnitPtr MakeLoner(const Species& family, int32_t level, const DatabaseSkills::List& skills) {
    const UnitPtr unit = Unit::Create(family.name, level, false);
    unit->RevertEvolutionStageToMatchCurrentLevel();
    unit->skills.clear();
    for (const Skill* skill : skills) unit->skills.push_back(skill->id);
    unit->Restore(true);
    return unit;
}

}  // namespace

Loners::Loners(int32_t battles, int32_t lastMap) : battles_(battles) {
    for (const auto& [map, entry] : DatabaseDistribution::data) {
        if (map > lastMap) continue;
        for (const auto& [block, residents] : entry.blocks) {
            for (const Species* species : residents) {
                const Species* family = species->GetBaseMonster();
                // Several residents can share one base monster, which must be listed once.
                if (std::ranges::count(loners_, family, &Loner::family) == 0) loners_.push_back({.family = family});
            }
        }
    }
}

std::string Loners::AddJourney(const std::filesystem::path& folder) {
    Journey journey;
    if (std::string problem = journey.Read(folder); !problem.empty()) return problem;
    std::vector<const DatabaseTamers::Entry*> met;
    for (const auto& [tamer, game] : journey.meetings) {
        // The switch and the party below are read from this game. The result needs no look, since
        // Read has already resumed the same bytes.
        Journey::Resume(game);
        if (!IsBoss(*tamer) || SaveData::current->GetSwitch(Switches::StoryWon)) continue;
        // Within a journey the first meeting counts. Another journey adds its own level to the
        // same boss: bests of 18 and 21 give the levels {18, 21}, while the game stays that of the
        // first journey.
        if (std::ranges::count(met, tamer) > 0) continue;
        met.push_back(tamer);
        // For a new boss this is the size of the list, which is just the index that both lists get
        // by growing together.
        const auto place = static_cast<size_t>(std::ranges::find(bosses_, tamer) - bosses_.begin());
        if (place == bosses_.size()) {
            bosses_.push_back(tamer);
            stages_.push_back({.game = game});
        }
        stages_[place].levels.push_back(LevelOfBest(SaveData::current->party));
    }
    return "";
}

// Adds to the shares and sums of the loners without clearing them, so it is meant to run once.
void Loners::Search() {
    for (size_t boss = 0; boss < bosses_.size(); ++boss) {
        Journey::Resume(stages_[boss].game);
        // Done once for each boss, because the setup of the battles replaces the party but doesn't
        // load the game again.
        SaveData::current->inventory.content.clear();
        for (Loner& loner : loners_) Search(*bosses_[boss], stages_[boss], loner);
    }
    std::ranges::sort(loners_, std::greater(), &Loner::sum);
}

// Most choices are hopeless, which a few battles tell. Who is left at the end fights anew, since it may owe its place
// to luck.
void Loners::Search(const DatabaseTamers::Entry& boss, const Stage& stage, Loner& loner) const {
    // Skills are chosen for the lowest of the levels, so that no battle is fought with one that
    // the loner would learn later.
    std::vector<Way> ways = WaysOf(*loner.family, std::ranges::min(stage.levels));
    for (int32_t round = FirstRound; ways.size() > 1; round += round / 2) {
        for (Way& way : ways) way.wins = CountWins(boss, stage, *loner.family, way, round);
        std::ranges::stable_sort(ways, std::greater(), &Way::wins);
        // Of 140 ways 35 go on, then 8, then 2, then 1. If even the best has won nothing, the
        // order means nothing, and one is kept to end the loop.
        ways.resize(ways.front().wins == 0 ? 1 : std::max(ways.size() / Survivors, size_t{1}));
    }
    const double share = static_cast<double>(CountWins(boss, stage, *loner.family, ways.front(), battles_)) / battles_;
    loner.shares.push_back(share);
    loner.skills.push_back(ways.front().skills);
    loner.sum += share;
}

// Lists every choice of skills as a bit mask with one bit for each known skill, so there have to
// be fewer than 32. With six known and room for four, 15 of the masks from 1 to 63 have four bits.
std::vector<Loners::Way> Loners::WaysOf(const Species& family, int32_t level) {
    const DatabaseSkills::List known = family.GetAllPossibleSkills(level, nullptr);
    std::vector<Way> ways;
    // Whoever knows fewer skills than fit takes them all.
    const size_t count = std::min(known.size(), size_t{Unit::MostSkills});
    for (uint32_t choice = 1; choice < 1u << known.size(); ++choice) {
        if (static_cast<size_t>(std::popcount(choice)) != count) continue;
        DatabaseSkills::List skills;
        for (size_t i = 0; i < known.size(); ++i) {
            if ((choice >> i & 1) != 0) skills.push_back(known[i]);
        }
        const auto attacks = std::ranges::count_if(skills, &Skill::IsDamagingSkill);
        // A choice that can't hurt is left out. One that mixes attacks with other skills is tried
        // in both orders; with attacks alone there is no upkeep to put first.
        if (attacks > 0) ways.push_back({skills, Upkeep::Thrift::AttackFirst});
        if (attacks > 0 && attacks < std::ssize(skills)) ways.push_back({skills, Upkeep::Thrift::UpkeepFirst});
    }
    return ways;
}

int32_t Loners::CountWins(const DatabaseTamers::Entry& boss, const Stage& stage, const Species& family, const Way& way,
                          int32_t battles) {
    Upkeep::Skills helpers;
    std::ranges::copy_if(way.skills, std::back_inserter(helpers),
                         [](const Skill* skill) { return !skill->IsDamagingSkill(); });
    const Upkeep upkeep(helpers, way.thrift);
    // The style refers to the local upkeep, which has to outlive the duel below.
    const PlayStyle style{.name = "alone", .decide = [&upkeep](const Battle& battle) { return upkeep.Decide(battle); }};
    size_t journey = 0;
    const auto setup = [&] {
        // Takes the levels in turn: with {18, 21} the calls get 18, 21, 18 and so on, so each
        // journey weighs about the same.
        const int32_t level = stage.levels[journey++ % stage.levels.size()];
        // A new creature for each call, so that no wounds or effects come along from the battle
        // before.
        SaveData::current->party.units = {MakeLoner(family, level, way.skills)};
        return Journey::Meet(boss);
    };
    Duel duel(setup, style);
    duel.Fight(battles);
    return duel.GetWins()[0];
}
