/*
 * Builds the list of rewards for owning more and more species, and pays a reward out to a save.
 * Initialize needs the items and monsters to be loaded: it adds the fixed milestones, then a last
 * reward that asks for as many species as there are, and then logs what is wrong with the list.
 * Switches are numbered by position in the list, so the order of building matters. Redeeming opens
 * the boxes, adds the items and finally turns on the reward's switch in the save, which is the
 * record of the claim.
 */
#include "game/save/tables/DatabaseRewardsCollection.h"

#include <set>

#include "engine/core/Log.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/Algorithms.h"
#include "game/save/creature/Unit.h"
#include "game/save/SaveData.h"
#include "game/save/UnitGift.h"

namespace {

using Reward = DatabaseRewardsCollection::Reward;

constexpr std::string_view Titles = "ui-patch-114/rewards-collection-titles";
constexpr int32_t LowestSwitch = 1901;
constexpr int32_t HighestSwitch = 2000;
constexpr int32_t LeastSpecies = 427;

struct Gift {
    std::string_view item;
    int32_t count;
};
struct Boxes {
    int32_t silver = 0;
    int32_t golden = 0;
    int32_t cosmic = 0;
};
struct Milestone {
    int32_t required;
    Boxes boxes;
    std::vector<Gift> gifts;
};

std::vector<Reward> all;

// The first thirteen. Their switches and the lines of their titles follow one another.
const std::vector<Milestone>& Milestones() {
    // The order is part of the saves: a milestone put in the middle would shift the switches of
    // those after it, and a claimed reward would pass for another one. Boxes that aren't named
    // stay at 0.
    static const std::vector<Milestone> milestones = {
        {1, {.silver = 1}, {}},
        {30, {}, {{"food-perfect", 10}}},
        {60, {}, {{"core-greed-max", 3}}},
        {90, {}, {{"lumotrap-golden", 1}}},
        {120, {.golden = 1}, {}},
        {150, {}, {{"special-berry-growth", 5}}},
        {180, {}, {{"core-immunity-max", 3}}},
        {210, {}, {{"lumotrap-golden", 3}}},
        {240, {.cosmic = 1}, {}},
        {270, {}, {{"food-perfect", 15}, {"special-berry-growth", 8}}},
        {300, {}, {{"core-stamina-max", 3}}},
        {330, {}, {{"lumotrap-golden", 5}}},
        {360, {.silver = 1, .golden = 1, .cosmic = 1}, {}},
    };
    return milestones;
}

void AddMilestones() {
    constexpr int32_t FirstTitle = 3;
    for (const Milestone& milestone : Milestones()) {
        const auto number = static_cast<int32_t>(all.size());
        Reward reward;
        reward.switchID = LowestSwitch + number;
        reward.requiredOwnedMonsters = milestone.required;
        reward.silverBoxesToReceive = milestone.boxes.silver;
        reward.goldenBoxesToReceive = milestone.boxes.golden;
        reward.cosmicBoxesToReceive = milestone.boxes.cosmic;
        // An unknown item goes in as null, so that CheckItems can report its place;
        // ExecuteRedemption passes over it.
        for (const Gift& gift : milestone.gifts)
            reward.items.emplace_back(DatabaseItems::GetEntry(gift.item), gift.count);
        reward.localization = {std::string(Titles), FirstTitle + number};
        all.push_back(std::move(reward));
    }
}

// For those who have owned every species.
void AddLast(int32_t countOfSpecies) {
    constexpr int32_t LastTitle = 18;
    Reward reward;
    // With the thirteen milestones in front this is 1901 + 13 = 1914. The title line is set apart,
    // as theirs end at 15.
    reward.switchID = LowestSwitch + static_cast<int32_t>(all.size());
    reward.requiredOwnedMonsters = countOfSpecies;
    reward.isChoiceBetweenCosmicDurezAndCosmicProtozurov = true;
    reward.localization = {std::string(Titles), LastTitle};
    all.push_back(std::move(reward));
}

void CheckItems(const Reward& reward, size_t index) {
    for (size_t i = 0; i < reward.items.size(); ++i) {
        const auto& [item, count] = reward.items[i];
        if (item == nullptr) {
            Log::Error("[DatabaseRewardsCollection] Reward at index {} has a null item entry at index {}.", index, i);
        } else if (count < 1) {
            Log::Error(
                "[DatabaseRewardsCollection] Reward at index {} has an invalid item amount ({}) for item at index {}.",
                index, count, i);
        }
    }
}

void Check(int32_t countOfSpecies) {
    std::set<int32_t> switches;
    std::set<int32_t> requirements;
    const auto report = [](size_t index, std::string_view fault, int32_t value) {
        Log::Error("[DatabaseRewardsCollection] Reward at index {} has {}: {}", index, fault, value);
    };
    for (size_t i = 0; i < all.size(); ++i) {
        const int32_t id = all[i].switchID;
        const int32_t required = all[i].requiredOwnedMonsters;
        // One chain, so a reward has at most one of these faults reported, and its items are
        // looked at when none applies. A fault is logged and the reward stays in the list. The
        // `second` of an insert is false for a value that was there before.
        if (id < LowestSwitch || id > HighestSwitch) {
            report(i, "an invalid Switch ID", id);
        } else if (!switches.insert(id).second) {
            report(i, "a duplicate Switch ID", id);
        } else if (!requirements.insert(required).second) {
            report(i, "a duplicate Monster Count requirement", required);
        } else if (required < 1 || required > countOfSpecies) {
            report(i, "an invalid Monster Count requirement", required);
        } else {
            CheckItems(all[i], i);
        }
    }
}

void OpenLumoBox(SaveData& save, Algorithms::LumoboxType type) {
    const auto reward = Algorithms::ComputeLumoboxReward(type, &save, false, nullptr);
    if (!reward) return;
    const std::shared_ptr<Unit> unit = Unit::Create(reward->monster->name, reward->level, reward->cosmic, &save);
    save.ReportCapturedLumoran(reward->monster);
    // The unit is handed over before the queue is considered, so a save that takes no animations
    // still gets it.
    const bool joinsParty = UnitGift::Give(save, unit) == UnitGift::Home::Party;
    if (save.temp_isAcceptingLumoBoxOpeningAnimationEnqueues)
        save.temp_queuedLumoboxOpenings.push({type, *reward, joinsParty});
}

void OpenLumoBoxes(SaveData& save, Algorithms::LumoboxType type, int32_t count) {
    for (int32_t i = 0; i < count; ++i) OpenLumoBox(save, type);
}

}  // namespace

const std::vector<Reward>& DatabaseRewardsCollection::rewards = all;

void DatabaseRewardsCollection::Initialize() {
    all.clear();
    AddMilestones();
    auto countOfSpecies = static_cast<int32_t>(DatabaseMonsters::data.size());
    if (countOfSpecies < LeastSpecies) {
        Log::Error("[DatabaseRewardsCollection] It seems there are fewer than 427 Lumoran entries.");
        // With at least 427, the last requirement stays above the highest milestone, 360, and
        // can't clash with it.
        countOfSpecies = LeastSpecies;
    }
    AddLast(countOfSpecies);
    Check(countOfSpecies);
    knownTotalLumoran = countOfSpecies;
    Log::Info("DatabaseRewardsCollection: Loaded {} rewards. Max monster count: {}.", all.size(), countOfSpecies);
}

bool Reward::IsRedeemed(const SaveData* save) const {
    return save != nullptr && save->GetSwitch(switchID);
}

bool Reward::CanRedeem(const SaveData* save) const {
    // The null test has to stay in front of the size. Owning exactly the required number is
    // enough: 30 of 30 passes, 29 doesn't.
    return save != nullptr && !IsRedeemed(save) &&
           static_cast<int32_t>(save->ownedMonsters.size()) >= requiredOwnedMonsters;
}

bool Reward::ExecuteRedemption(SaveData* save) const {
    // This turns away a null save as well, which is why the lines below use it without a test.
    if (!CanRedeem(save)) return false;
    if (coins > 0) save->wallet.ReceiveCoins(coins, false);
    OpenLumoBoxes(*save, Algorithms::LumoboxType::SILVER, silverBoxesToReceive);
    OpenLumoBoxes(*save, Algorithms::LumoboxType::GOLD, goldenBoxesToReceive);
    OpenLumoBoxes(*save, Algorithms::LumoboxType::COSMIC, cosmicBoxesToReceive);
    for (const auto& [item, count] : items) {
        if (item != nullptr && count > 0) save->inventory.AddItem(item->id, count);
    }
    // Once this is on, CanRedeem is false, so a second call gives nothing.
    save->SetSwitch(switchID, true);
    return true;
}

bool Reward::ShouldOpenLumoBoxesAfterRedemption() const {
    return silverBoxesToReceive > 0 || goldenBoxesToReceive > 0 || cosmicBoxesToReceive > 0;
}
