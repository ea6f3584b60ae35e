/*
 * Works out what is asked of a species record: tier, distribution weight, texts, names, foods and
 * skill tree. Much hangs on two fields: uniqueID selects the text file and groups such as dragons,
 * while evolutionLine, with its stages in order, gives the tier and the earlier stages. Foods come
 * from the base monster, and so does the skill tree of a species that has none. The weight is kept
 * in the record once it is calculated.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseMonsters.h"

// What a species derives from its own record. What it learns under which rules is decided where the rules are known
// (Skilltrees.cpp).

namespace {

// Species from this number on have their texts in files of their own.
constexpr int32_t FirstLaterNumber = 382;

bool IsWithin(int32_t number, int32_t first, int32_t last) {
    return number >= first && number <= last;
}

// Phones are played for shorter whiles, so that rare species are still rarer there.
float PhoneFactor(int32_t rarity) {
    switch (rarity) {
        case 3:
            return 1.3f;
        case 4:
            return 1.5f;
        case 5:
            return 1.7f;
        case 6:
        case 7:
            return 2;
        default:
            return 1;
    }
}

std::string TextOf(const DatabaseMonsters::Entry& species, std::string_view file) {
    if (species.uniqueID < FirstLaterNumber)
        return GameStrings::Get(fmt::format("monsters/{}", file), species.uniqueID);
    return GameStrings::Get(fmt::format("monsters-patch-200/{}", file), species.uniqueID - FirstLaterNumber + 1);
}

}  // namespace

// An override from 1 to 4 wins; SpeciesLoader stores 0 where the table gives no such number.
// Otherwise the place in the evolution line counts, starting at 1, and a species that isn't in its
// line has tier 1.
int32_t DatabaseMonsters::Entry::GetTierNumber() const {
    if (IsWithin(overridingTierNumber, 1, 4)) return overridingTierNumber;
    const auto place = std::ranges::find(evolutionLine, this);
    return place == evolutionLine.end() ? 1 : static_cast<int32_t>(place - evolutionLine.begin()) + 1;
}

bool DatabaseMonsters::Entry::IsUnique() const {
    return IsWithin(uniqueID, 352, 381) || IsWithin(uniqueID, 411, 427);
}

bool DatabaseMonsters::Entry::IsDragon() const {
    return IsWithin(uniqueID, 298, 324) || IsWithin(uniqueID, 352, 360);
}

// For tier 2 and rarity 3 the divisor is 1.5, and 700 / 1.5 is cut to 466; a unique species keeps
// 0.4 of that, 186. On a phone the divisor grows to 1.5 * 1.3 = 1.95, which gives 358 before the
// unique factor.
int32_t DatabaseMonsters::Entry::GetDistributionWeight(bool forceCalculation) const {
    // One weight a tier, so an evolution line may have four stages at most.
    constexpr float TierWeights[] = {1000, 700, 500, 300};
    constexpr float UniqueFactor = 0.4f;
    constexpr int32_t LastResort = 300;
    if (distributionWeight > 0 && !forceCalculation) return distributionWeight;
    // A rarity below 1 counts as 1, which keeps the divisor above 0.
    float divisor = static_cast<float>(std::max(rarityIndex, 1)) * 0.5f;
    if (Configuration::IsGameplayPlatformMobile()) {
        divisor = rarityIndex <= 2 ? 0.75f : divisor * PhoneFactor(rarityIndex);
    }
    // Cut to a whole number after each step.
    auto weight = static_cast<int32_t>(TierWeights[GetTierNumber() - 1] / divisor);
    if (IsUnique()) weight = static_cast<int32_t>(static_cast<float>(weight) * UniqueFactor);
    if (weight <= 0) {
        Log::Error("Failed to generate distribution weight for {}", name);
        weight = LastResort;
    }
    // What is stored is positive, since 0 or less means that there is no weight to reuse. A forced
    // calculation replaces the stored one.
    return distributionWeight = weight;
}

DatabaseMonsters::Entry::Line DatabaseMonsters::Entry::GetLowerTierEntries() const {
    const auto place = std::ranges::find(evolutionLine, this);
    return evolutionLine.first(static_cast<size_t>(place - evolutionLine.begin()));
}

std::string DatabaseMonsters::Entry::GetLocalizedName() const {
    return TextOf(*this, "names");
}

// The text has to come in capitals: SpeciesLoader stores foreign names that way, and the species'
// own name is raised here. Names of earlier stages count as well, those of later stages don't.
bool DatabaseMonsters::Entry::HasBeenCalled(std::string_view text) const {
    const auto isName = [text](const Entry* stage) {
        return text == Text::Upper(stage->name) ||
               std::ranges::find(stage->foreignNames, text) != stage->foreignNames.end();
    };
    return isName(this) || std::ranges::any_of(GetLowerTierEntries(), isName);
}

std::string DatabaseMonsters::Entry::GetLocalizedDescription() const {
    return TextOf(*this, "descriptions");
}

const DatabaseItems::List& DatabaseMonsters::Entry::GetFavoriteFoods() const {
    // Static, because the caller gets a reference to it.
    static const DatabaseItems::List none;
    if (const Entry* base = GetBaseMonster()) return base->favoriteFoods;
    Log::Error("Could not access base monster for {} to get food array!", name);
    return none;
}

// A tree of its own goes first; if it is null or empty, the base monster is asked. Callers have to
// expect null when neither has a skill.
const DatabaseMonsters::Entry* DatabaseMonsters::Entry::GetTeacher() const {
    const auto hasTree = [](const Entry* entry) { return entry->skilltree != nullptr && !entry->skilltree->empty(); };
    const Entry* teacher = hasTree(this) ? this : GetBaseMonster();
    if (teacher != nullptr && hasTree(teacher)) return teacher;
    Log::Error("Can't get skilltree for {}", teacher == nullptr ? name : teacher->name);
    return nullptr;
}

bool DatabaseMonsters::Entry::LikesFood(const DatabaseItems::Entry* item) const {
    if (item == nullptr) return false;
    const DatabaseItems::List& foods = GetFavoriteFoods();
    // Foods are compared by address, which works because the loader stores the pointers that
    // DatabaseItems hands out. "food-perfect" is liked whatever the list says.
    return item->id == "food-perfect" || std::ranges::find(foods, item) != foods.end();
}
