/*
 * Decides who appears in the wild, whether a species can be lured, and whether the next one is
 * cosmic. Candidates gathers everyone possible for a block from the distribution tables and the
 * state of the story. WeightOf then turns charms, ownership and lures into a weight, and
 * PickByWeight draws among them. The weights of the latest computation stay in a static map that
 * each new computation clears first. CanBeLured uses the same gathering without drawing, so both
 * agree on who can come.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/save/Algorithms.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDistribution.h"

namespace {

using Species = DatabaseMonsters::Entry;
using List = DatabaseMonsters::List;
using Distribution = DatabaseDistribution;

bool IsLured(const SaveData& save, const Species* species) {
    return save.CanUseLureFeature() && save.luring.GetLureSeconds(species) >= 1;
}

// Whoever can be met in a block of grass, one after another. Someone can stand there twice and is met more often then.
class Candidates {
  public:
    Candidates(const SaveData& save, int32_t mapID) : save_(save), mapID_(mapID) {}

    List all;

    // The order matters. AddInhabitants replaces the list and has to come first; the dragons
    // replace it too and have to come last to drive out uniques and extincts as well. Extincts
    // don't depend on allowUnique.
    void AddEverybody(const List& inhabitants, bool allowUnique) {
        AddInhabitants(inhabitants);
        if (allowUnique) AddUnique();
        AddExtincts();
        LetDragonsTakeOver();
    }

  private:
    // Those who live there, with the earlier stages of their families, as far as the story has come. The custom game
    // mode can let their grown-ups out as well.
    void AddInhabitants(const List& inhabitants) {
        all = inhabitants;
        const bool areGrownUpsOut = save_.custom.AllowHighTierEncounters();
        for (const Species* species : inhabitants) {
            for (const Species* relative :
                 areGrownUpsOut ? species->GetEvolutionLine() : species->GetLowerTierEntries()) {
                // Relatives are added only once, whereas doubles in the inhabitants themselves are
                // kept, as they make a meeting more likely.
                if (std::ranges::find(all, relative) == all.end()) all.push_back(relative);
            }
        }
        // Runs before uniques and extincts are added, so the tier limit never removes those.
        std::erase_if(all, [limit = TierLimit()](const Species* species) { return species->GetTierNumber() > limit; });
    }

    // Tyrants, wardens and Mirawing, each until the player owns it.
    void AddUnique() {
        // Both border maps count as abyssal. The ordinary wardens below appear only on maps before
        // the first one.
        const bool isAbyssal = mapID_ >= Maps::FirstAbyssal && mapID_ <= Maps::LastAbyssal;
        if (save_.AreWildTyrantsEnabled()) AddUnlessOwned(InMap(Distribution::distributedTyrants));
        const std::vector<int32_t>& mirawingMaps = Distribution::mirawingLocations;
        if (Distribution::mirawing && std::ranges::find(mirawingMaps, mapID_) != mirawingMaps.end()) {
            AddUnlessOwned({Distribution::mirawing});
        }
        if (save_.AreWildWardensEnabled() && mapID_ < Maps::FirstAbyssal) AddUnlessOwned(Distribution::wardens);
        if (save_.AreWildAbyssalWardensEnabled() && isAbyssal) AddUnlessOwned(Distribution::abyssalWardens);
        if (save_.AreWildChaosSiblingsEnabled() && isAbyssal) AddUnlessOwned(Distribution::chaosSiblings);
        if (save_.IsElizaSpawningLegendaryCopies()) AddCopies();
    }

    void AddExtincts() {
        if (save_.AreWildExtinctsEnabled()) Add(InMap(Distribution::distributedExtincts));
    }

    // For a while dragons drive out everyone else.
    void LetDragonsTakeOver() {
        const List& dragons = Distribution::cadiumDragonsDuringLoganQuest;
        const std::vector<int32_t>& maps = Distribution::cadiumMapsWithDragonsDuringLoganQuest;
        const bool isThere = std::ranges::find(maps, mapID_) != maps.end();
        if (save_.ShouldDragonsSpawnInCadium() && isThere && !dragons.empty()) all = dragons;
    }

    // The highest permission is asked first, as its limit covers the lower ones as well.
    int32_t TierLimit() const {
        if (save_.AreTier3WildEncountersAllowed()) return 10;
        return save_.AreTier2WildEncountersAllowed() ? 2 : 1;
    }

    List InMap(const Distribution::SpeciesByMap& table) const {
        const List* species = table.Find(mapID_);
        return species ? *species : List();
    }

    void Add(const List& species) { all.insert(all.end(), species.begin(), species.end()); }

    void AddUnlessOwned(const List& species) {
        for (const Species* entry : species) {
            // While the legendary copies are about, having owned one doesn't keep it away.
            if (save_.IsElizaSpawningLegendaryCopies() || !save_.HasEverOwnedLumoran(entry)) all.push_back(entry);
        }
    }

    void AddCopies() {
        constexpr int32_t ManySpecies = 300;
        Add(InMap(Distribution::distributedPrimordialTyrants));
        Add(InMap(Distribution::distributedGreaterDrakes));
        if (save_.AreWildAbyssalTyrantsEnabled()) Add(InMap(Distribution::distributedAbyssals));
        // The two named below come on any map, but only from 300 species ever owned; the groups
        // above don't wait for that.
        if (save_.GetTotalLumoranEverOwned() < ManySpecies) return;
        for (const std::string_view name : {"durez", "protozurov"}) {
            if (const Species* species = DatabaseMonsters::GetEntry(name)) all.push_back(species);
        }
    }

    // Only a reference, so the save must outlive the candidates. The map is kept apart from the
    // save's own, because CanBeLured also looks at maps where the player isn't.
    const SaveData& save_;
    int32_t mapID_;
};

// Rarities that aren't listed keep their weight. The factors don't rise throughout: 7 gets less
// than 6.
float RarityCharmFactor(int32_t rarity) {
    constexpr std::pair<int32_t, float> Factors[] = {{3, 4.0f}, {4, 6.5f}, {5, 9.5f}, {6, 11.0f}, {7, 10.0f}};
    for (const auto& [index, factor] : Factors) {
        if (index == rarity) return factor;
    }
    return 1;
}

// The effects build on each other in this order. A weight of 20 at rarity 4 becomes 130 with the
// rarity charm, and 65 with the unique charm if the species has been owned; a lure multiplies
// that. The lower bound of 1 keeps halving from shutting out a species of weight 1.
int32_t WeightOf(const Species* species, const SaveData& save) {
    const auto times = [](int32_t weight, float factor) {
        return Numbers::Truncate(factor * static_cast<float>(weight));
    };
    int32_t weight = species->GetDistributionWeight();
    if (save.IsUsingRarityCharm()) weight = std::max(weight, times(weight, RarityCharmFactor(species->rarityIndex)));
    if (save.IsUsingUniqueCharm() && save.HasEverOwnedLumoran(species)) weight = std::max(1, times(weight, 0.5f));
    return IsLured(save, species) ? times(weight, Configuration::WEIGHT_MULTIPLIER_WHILE_LURING) : weight;
}

const Species* PickAny(const List& species) {
    return species.empty() ? nullptr : species[Random::Rules().Int(0, static_cast<int32_t>(species.size()))];
}

const Species* PickByWeight(const List& candidates, const SaveData& save) {
    std::vector<int32_t> ends;  // of the part that each covers; it begins where the one before ends
    int32_t sum = 0;
    for (const Species* species : candidates) {
        const int32_t weight = WeightOf(species, save);
        // Someone who stands there twice weighs the same each time, so one entry is enough here,
        // while both parts count in the sum.
        Algorithms::lastWildEncounterComputationWeights.emplace(species, weight);
        // Weights of 5, 3 and 2 give the ends 5, 8 and 10.
        ends.push_back(sum += weight);
    }
    const int32_t drawn = Random::Rules().Int(0, sum);
    const auto hit = std::ranges::lower_bound(ends, drawn);
    return hit == ends.end() ? PickAny(candidates) : candidates[hit - ends.begin()];
}

}  // namespace

RecordMap<DatabaseMonsters::Entry, int32_t> Algorithms::lastWildEncounterComputationWeights;

// Returns null when the map has no blocks in the fully random mode, when the block has no
// inhabitants' list, or when nobody is left as a candidate. The random mode ignores weights and
// leaves the weight map empty.
const Species* Algorithms::ComputeWildEncounter(const SaveData& save, int32_t block, bool allowUnique) {
    lastWildEncounterComputationWeights.clear();
    if (save.custom.ShouldRandomizeMonsterEncountersCompletely()) {
        return Distribution::GetEntry(save.mapID).blocks.empty() ? nullptr : PickAny(DatabaseMonsters::data);
    }
    const List* inhabitants = Distribution::GetInhabitants(save.mapID, block, save);
    if (inhabitants == nullptr) return nullptr;

    Candidates candidates(save, save.mapID);
    candidates.AddEverybody(*inhabitants, allowUnique);
    if (!candidates.all.empty()) return PickByWeight(candidates.all, save);
    Log::Info("Null or empty possible encounters!");
    return nullptr;
}

bool Algorithms::CanBeLured(const SaveData& save, const Species& species) {
    if (save.custom.ShouldRandomizeMonsterEncountersCompletely()) return false;  // nobody is more likely than others
    for (const auto& [mapID, map] : Distribution::data) {
        for (const auto& [block, ordinary] : map.blocks) {
            Candidates candidates(save, mapID);
            // Asks for uniques too. One that the player has owned is usually no candidate any more
            // and so can't be lured.
            candidates.AddEverybody(*Distribution::GetInhabitants(mapID, block, save), true);
            if (std::ranges::find(candidates.all, &species) != candidates.all.end()) return true;
        }
    }
    return false;
}

// Starts from a range of 4000 or 3500 and narrows it. Late game with 200 seen, 100 owned and seven
// charms gives 3500 - 500 - 400 - 350 = 2250; a hint beaten 607 times or more and lured brings it
// to 1443. Without a hint the last two steps are left out.
bool Algorithms::ShouldNextWildEncounterBeCosmic(const SaveData& save, const Species* hint) {
    constexpr int32_t BestChance = 700;
    int32_t oneIn = save.IsEarlyGame() ? 4000 : 3500;
    if (save.IsLateGame()) oneIn -= 500;
    oneIn -= static_cast<int32_t>(save.seenMonsters.size() + 2 * save.ownedMonsters.size());
    oneIn -= 50 * std::clamp(save.inventory.GetQuantity("special-charm-cosmic"), 0, 7);
    if (hint) {
        oneIn -= std::min<int32_t>(save.beatenMonsters.GetCount(hint), 607);
        if (IsLured(save, hint)) oneIn -= 200;
    }
    constexpr int32_t LuckyNumber = 5;
    // The range never shrinks below BestChance, so the lucky number has to stay under that to
    // remain within reach.
    return Random::Rules().Int(0, std::max(oneIn, BestChance)) == LuckyNumber;
}
