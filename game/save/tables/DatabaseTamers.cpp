/*
 * Loads the table of opponents and makes replacement parties for the custom game mode. Initialize
 * waits for two text files, has the records built in the background, puts them in the table and
 * calls back. GenerateRandomizedParty computes a seed from the save, the tamer and the party, then
 * sends the members in order through one PartyRandomizer. The species depend on that order,
 * because the members share a single stream of random numbers.
 */
#include "game/save/tables/DatabaseTamers.h"

#include <algorithm>

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/core/AssetDepot.h"
#include "game/save/creature/Unit.h"
#include "game/save/Party.h"
#include "game/save/SaveData.h"
#include "game/save/tables/TamersLoader.h"

namespace {

using PartyPtr = DatabaseTamers::PartyPtr;

constexpr int32_t HighestTier = 4;
constexpr float LowestMultiplier = 1;
constexpr float HighestMultiplier = 10;

TamersLoader::Records tamers;

// What a load waits for.
struct TamersLoad {
    TextAsset tamersMetadataAsset;
    TextAsset tamerSeedsAsset;
    int files = 0;
    bool loopLoadCompleted = false;
};

// Parties with other creatures in them. The order of the draws is what makes a seed's world, so it never changes.
class PartyRandomizer {
  public:
    PartyRandomizer(const SaveData& save, const DatabaseTamers::Entry& tamer, int32_t seed)
        : save_(save), tamer_(tamer), random_(seed) {}

    // None for a member that can't be replaced.
    std::shared_ptr<Unit> Replace(const std::shared_ptr<Unit>& original, int32_t place) {
        if (original == nullptr) {
            Log::Error("[DatabaseTamers] [Custom] Invalid original unit! {}", tamer_.id);
            return nullptr;
        }
        // A story boss that stays is copied, since the prepared parties must not be changed. It
        // takes nothing from the random stream, so this setting also affects the draws of the
        // members after it.
        if (!save_.custom.ShouldRandomizeStoryBosses() && IsStoryBoss(place)) {
            std::shared_ptr<Unit> copy = Unit::Duplicate(*original, false, &save_);
            copy->Restore(false, &save_);
            return copy;
        }
        const DatabaseMonsters::List& pool = DrawPool(original->GetData()->GetTierNumber());
        if (pool.empty()) {
            Log::Error("[DatabaseTamers] [Custom] Failed to generate pool! {}", tamer_.id);
            return nullptr;
        }
        const auto* species = pool[static_cast<size_t>(random_.Int(0, static_cast<int32_t>(pool.size())))];
        std::shared_ptr<Unit> unit = Unit::Create(species->name, original->level, false, &save_);
        unit->cores = original->cores;
        // Who can't hurt anybody is no opponent.
        const auto isHarmless = [](int32_t id) {
            const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(id);
            return skill == nullptr || !skill->IsDamagingSkill();
        };
        // all_of is true for an empty list, so a unit without skills gets new ones too. An id
        // without an entry counts as harmless.
        if (std::ranges::all_of(unit->skills, isHarmless)) unit->SetupRandomSkills(1, &save_);
        return unit;
    }

  private:
    bool IsStoryBoss(int32_t place) const {
        const std::vector<int32_t>& bosses = tamer_.unitIndexesConsideredAsStoryBosses;
        return std::ranges::find(bosses, place) != bosses.end();
    }

    const DatabaseMonsters::List& DrawPool(int32_t tier) {
        if (!save_.custom.ShouldRandomizeTamerPartiesButKeepOriginalTierLevel()) {
            const bool isAtLeast = save_.custom.ShouldRandomizeTamerPartiesButUseEqualOrGreaterTierLevel();
            // The upper end isn't drawn, just as pool.size() isn't when Replace picks an index: an
            // original tier of 2 gives 2 or 3 with "equal or greater", and 1 to 3 without it.
            // Keeping the original tier takes no draw at all.
            tier = random_.Int(isAtLeast ? tier : 1, HighestTier);
        }
        if (tier <= 1) return DatabaseMonsters::cachedTier1Entries;
        return tier == 2 ? DatabaseMonsters::cachedTier2Entries : DatabaseMonsters::cachedTier3Entries;
    }

    const SaveData& save_;
    const DatabaseTamers::Entry& tamer_;
    Random random_;
};

int32_t SeedFor(const Party& party, const SaveData& save, const DatabaseTamers::Entry& tamer, int32_t extraSeed) {
    const auto wide = [](auto value) { return static_cast<uint32_t>(value); };
    // Unsigned, so that a large sum wraps around instead of overflowing. Custom seed 5, extra seed
    // 2, switch 300, three units and tamer seed 7 make 5 + 20 + 300000 + 300 + 7 = 300332. Other
    // factors would change the parties of games already begun.
    uint32_t seed = wide(save.custom.GetSeed()) + wide(extraSeed) * 10 + wide(tamer.switchID) * 1000 +
                    wide(party.units.size()) * 100 + wide(tamer.randomizationSeed);
    // Each further defeat moves the seed by one, which gives a common tamer new draws; the seed of
    // other opponents ignores defeats.
    if (save.custom.ShouldMutateTamerPartiesPerDefeat() && tamer.IsCommonTamer()) {
        seed += wide(save.beatenTamers.CheckDefeats(tamer.id));
    }
    return static_cast<int32_t>(seed);
}

}  // namespace

const Table<std::string, DatabaseTamers::Entry>& DatabaseTamers::data = tamers;

const std::vector<std::string_view> DatabaseTamers::thiefIDs = {"tamer-149-7",  "tamer-154-22", "tamer-157-8",
                                                                "tamer-168-10", "tamer-171-7",  "tamer-172-7"};

Routine DatabaseTamers::Initialize(std::function<void()> callback) {
    tamers = {};
    const auto load = std::make_shared<TamersLoad>();
    // Makes a function that stores a file in the given field and then counts it. These functions
    // share the load, so it lives until the last holder is gone.
    const auto keepIn = [load](TextAsset TamersLoad::*place) {
        return [load, place](TextAsset file) {
            (*load).*place = std::move(file);
            ++load->files;
        };
    };
    AssetDepot::RetrieveMetadataFileAsync("tamers", keepIn(&TamersLoad::tamersMetadataAsset));
    AssetDepot::RetrieveMetadataFileAsync("tamers-seeds", keepIn(&TamersLoad::tamerSeedsAsset));
    // 2 is the number of requests above, so another file needs a higher count.
    co_await Until([&load] { return load->files == 2; });

    // The build returns its records and leaves the table alone; the second function then replaces
    // the contents in one step.
    Background::Run([load] { return TamersLoader::Build(load->tamersMetadataAsset, load->tamerSeedsAsset); },
                    [load](TamersLoader::Records records) {
                        tamers = std::move(records);
                        load->loopLoadCompleted = true;
                    });
    co_await Until([&load] { return load->loopLoadCompleted; });
    co_await NextFrame();
    if (callback) callback();
}

const DatabaseTamers::Entry* DatabaseTamers::GetEntry(std::string_view tamer) {
    return FindId(tamers, tamer);
}

std::vector<const DatabaseTamers::Entry*> DatabaseTamers::GetAllCommonTamers(bool includingThieves) {
    std::vector<const Entry*> common;
    for (const auto& [id, tamer] : tamers) {
        if (tamer.IsCommonTamer() && (includingThieves || !tamer.IsThief())) common.push_back(&tamer);
    }
    return common;
}

PartyPtr DatabaseTamers::GenerateRandomizedParty(const PartyPtr& originalParty, const SaveData* saveData,
                                                 const Entry* tamerData, int32_t extraSeed) {
    if (originalParty == nullptr || saveData == nullptr || tamerData == nullptr || !saveData->custom.IsActive()) {
        return originalParty;
    }
    // One randomizer serves the whole party. A new one for each member would start the same stream
    // over again.
    PartyRandomizer randomizer(*saveData, *tamerData, SeedFor(*originalParty, *saveData, *tamerData, extraSeed));
    auto party = std::make_shared<Party>();
    for (size_t i = 0; i < originalParty->units.size(); ++i) {
        if (auto unit = randomizer.Replace(originalParty->units[i], static_cast<int32_t>(i)))
            party->units.push_back(unit);
    }
    // A member that failed was left out, which shifts the places after it, so such a party is
    // given up for a copy of the original.
    if (party->units.size() == originalParty->units.size()) return party;
    Log::Error("[DatabaseTamers] [Custom] Randomized party has different unit count! {}", tamerData->id);
    return std::make_shared<const Party>(*originalParty);
}

bool DatabaseTamers::Entry::IsThief() const {
    return IsCommonTamer() && std::ranges::find(thiefIDs, id) != thiefIDs.end();
}

float DatabaseTamers::Entry::GetExperienceMultiplier() const {
    // 0.5 becomes 1 and 12 becomes 10, while 3 stays as it is.
    return std::clamp(experienceMultiplier, LowestMultiplier, HighestMultiplier);
}

float DatabaseTamers::Entry::GetCoinsMultiplier() const {
    return std::clamp(coinsMultiplier, LowestMultiplier, HighestMultiplier);
}
