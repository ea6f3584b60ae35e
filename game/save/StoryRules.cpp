/*
 * Answers questions about a save from its switches, party, inventory, equipment, quests and
 * records, and brings derived switches and key items back in line with what they rest on. Plain
 * queries only read, while the Refresh methods, EnsureKeyItemsFromSwitches and the report and
 * nonce methods write to the save. Some answers build on others: the early game check uses the
 * party's highest level, and the unlock code uses the reputation. Creatures at hand are walked
 * with ForEachUnit, whereas ownedMonsters is a kept record that ReportRelease and
 * RecalculateOwnedMonsters adjust.
 */
#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Digest.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/save/Amounts.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/save/tables/DatabaseTamers.h"
#include "game/save/tables/DatabaseWarpstones.h"

// The questions that the rest of the game asks a save, so that maps, encounters, screens and battles agree on the
// answers.

namespace {

// While it goes on, nobody can warp away from these maps.
struct Siege {
    // Both ends belong to the range: {96, 100, 81, 83} covers maps 96 to 100 while switch 81 is on
    // and switch 83 is off.
    int32_t firstMap;
    int32_t lastMap;
    int32_t begun;  // its switch; 0: it always has
    int32_t ended;  // 0: it never does
};
// A single map has the same first and last number. {193, 193, 0, 0} holds map 193 for good, and
// {68, 73, 0, 66} holds maps 68 to 73 until switch 66 goes on.
constexpr Siege Sieges[] = {
    {96, 100, 81, 83}, {117, 125, 108, 114}, {153, 153, 115, 116}, {166, 166, 172, 173}, {209, 217, 174, 186},
    {193, 193, 0, 0},  {264, 264, 0, 0},     {462, 468, 0, 0},     {68, 73, 0, 66},      {355, 358, 0, 66},
};

// Returns the number rather than a yes or no, so that callers can ask for at least one, for all of
// them, or for the amount itself.
int32_t CountOn(const SaveData& save, std::span<const int32_t> switches) {
    return static_cast<int32_t>(std::ranges::count_if(switches, [&](int32_t id) { return save.GetSwitch(id); }));
}

bool IsHeld(const SaveData& save, std::string_view item) {
    return save.inventory.GetQuantity(item) > 0;
}

// The null test has to come first, as the equipment is reached through the save.
bool IsWorn(const SaveData* save, std::string_view item) {
    return save != nullptr && save->equipment.IsItemEquipped(DatabaseItems::GetEntry(item), save);
}

}  // namespace

// An empty party gives 0, which the early game checks below count as a low level. Places in the
// party must hold a creature, since none is tested for null.
int32_t SaveData::GetHighestLevelInParty() const {
    int32_t highest = 0;
    for (const UnitPtr& unit : party.units) highest = std::max(highest, unit->level);
    return highest;
}

int32_t SaveData::GetAverageLevelInParty() const {
    return GetAverageOfSpecificTopLevelsInParty(static_cast<int32_t>(party.units.size()));
}

// Averages the strongest ones only, rounded down. Levels 30, 20 and 11 with a count of 2 give 50 /
// 2 = 25; with 3 they give 61 / 3 = 20. A count above the party's size is cut to it, and an empty
// party or a count of 0 or less gives 0 instead of a division by zero.
int32_t SaveData::GetAverageOfSpecificTopLevelsInParty(int32_t count) const {
    std::vector<int32_t> levels;
    for (const UnitPtr& unit : party.units) levels.push_back(unit->level);
    std::ranges::sort(levels, std::greater());
    count = std::min(count, static_cast<int32_t>(levels.size()));
    int32_t sum = 0;
    for (int32_t i = 0; i < count; ++i) sum += levels[i];
    return count > 0 ? sum / count : 0;
}

// Either the switch or a single creature above level 16 ends it. As long as the switch is off, the
// answer can turn back to true when that creature leaves the party.
bool SaveData::IsEarlyGame() const {
    constexpr int32_t LowLevel = 16;
    return !GetSwitch(Switches::EarlyGameOver) && GetHighestLevelInParty() <= LowLevel;
}

bool SaveData::IsBarelyStartingOutGame() const {
    // Both are needed, level 8 or more and at least four creatures. Three creatures at level 16
    // still count as barely starting, but one at level 17 doesn't, because IsEarlyGame then fails.
    const bool hasTeam = GetHighestLevelInParty() > 7 && party.units.size() > 3;
    return !GetSwitch(Switches::FirstStepsDone) && !hasTeam && IsEarlyGame();
}

// Coordinates start at 0, map IDs at 1, so a checkpoint with map 0 counts as none.
bool SaveData::HasValidCheckpoint() const {
    return checkpointMapID >= 1 && checkpointMapID <= Maps::Last && checkpointX >= 0 && checkpointY >= 0;
}

bool SaveData::IsLateGame() const {
    return GetSwitch(Switches::LateGame);
}

bool SaveData::AreWildTyrantsEnabled() const {
    return GetSwitch(Switches::WildTyrants);
}

bool SaveData::AreWildAbyssalTyrantsEnabled() const {
    return GetSwitch(Switches::WildAbyssalLegends);
}

bool SaveData::AreWildExtinctsEnabled() const {
    return GetSwitch(Switches::WildExtincts);
}

// The switch that lets the wardens out is the one that ends the dragons and the miasma in Cadium,
// so they don't overlap.
bool SaveData::AreWildWardensEnabled() const {
    return GetSwitch(Switches::CadiumSaved);
}

// Shares its switch with AreWildAbyssalTyrantsEnabled; turning it on or off affects both groups.
bool SaveData::AreWildAbyssalWardensEnabled() const {
    return GetSwitch(Switches::WildAbyssalLegends);
}

bool SaveData::AreWildChaosSiblingsEnabled() const {
    return GetSwitch(Switches::WildChaosSiblings);
}

bool SaveData::ShouldDragonsSpawnInCadium() const {
    return GetSwitch(Switches::DragonsInCadium) && !GetSwitch(Switches::CadiumSaved);
}

// Besides adding the copies, this lifts the rule in the wild encounters that a unique creature
// stops appearing once it has been owned.
bool SaveData::IsElizaSpawningLegendaryCopies() const {
    return GetSwitch(Switches::StoryWon) && GetSwitch(Switches::LegendaryCopies);
}

bool SaveData::ShouldForcePlayerVezizevToLookLikeDurez() const {
    return GetSwitch(Switches::StoryWon) && GetSwitch(Switches::VezizevLooksLikeDurez);
}

bool SaveData::IsPlayerMale() const {
    return GetSwitch(Switches::PlayerIsMale);
}

bool SaveData::IsCollectingFriendshipPoints() const {
    return GetSwitch(Switches::CollectingFriendship);
}

bool SaveData::CanUseLureFeature() const {
    return GetSwitch(Switches::LuresAllowed);
}

// Any one of the listed switches is enough.
bool SaveData::CanSynthesizeMaxCores() const {
    return CountOn(*this, Switches::MaxCoresAllowed) > 0;
}

bool SaveData::HasLostAgainstNihilune() const {
    return GetSwitch(Switches::LostAgainstNihilune);
}

bool SaveData::HasLostAgainstScaldur() const {
    return GetSwitch(Switches::LostAgainstScaldur);
}

bool SaveData::AreTier2WildEncountersAllowed() const {
    return custom.AllowHighTierEncounters() || GetSwitch(Switches::LateGame);
}

bool SaveData::AreTier3WildEncountersAllowed() const {
    return custom.AllowHighTierEncounters() || GetSwitch(Switches::LaterGame);
}

bool SaveData::ShouldSpawnMiasmordMiasmaWeather(int32_t map) const {
    return std::ranges::find(cadiumMapsWithMiasmordMiasma, map) != cadiumMapsWithMiasmordMiasma.end() &&
           GetSwitch(Switches::MiasmaInCadium) && !GetSwitch(Switches::CadiumSaved);
}

// At Vovi's home the switch doesn't matter. The debug setting outranks both.
bool SaveData::IsVoviAvailable() const {
    return !Configuration::DEBUG_FORCE_VOVI_UNAVAILABLE &&
           (GetSwitch(Switches::VoviAvailable) || mapID == Maps::VovisHome);
}

// A quest missing from the table counts as completed, so that it can't block the way. With an
// empty table that would hold for all four, hence the early false.
bool SaveData::AreAbyssalPrerequisitesMet() const {
    if (!GetSwitch(Switches::StoryWon) || DatabaseQuests::data.empty()) return false;
    return std::ranges::all_of(std::initializer_list<int32_t>{511, 520, 535, 536}, [this](int32_t id) {
        const DatabaseQuests::Entry* quest = DatabaseQuests::GetEntry(id);
        return quest == nullptr || quest->IsCompleted(*this);
    });
}

void SaveData::RefreshPickaxe() {
    SetSwitch(Switches::HasPickaxe, IsHeld(*this, "pickaxe"));
}

// An unset body leaves the switch as it was. The test is for the beginning of the name, because
// "female" contains "male" too.
void SaveData::RefreshPlayerGender() {
    if (!playerBody.empty()) SetSwitch(Switches::PlayerIsMale, playerBody.starts_with("male"));
}

// Off only while Vovi is gone and not back yet.
void SaveData::RefreshCompanionAvailability() {
    SetSwitch(Switches::VoviAvailable, !GetSwitch(Switches::VoviGone) || GetSwitch(Switches::VoviBack));
}

void SaveData::RefreshLaterianHunters() {
    const bool areFound = CountOn(*this, Switches::LaterianHunters) == std::ssize(Switches::LaterianHunters);
    // This has to look at the old value of AllLaterianHuntersFound, before the next line
    // overwrites it. When the last hunter is found now, the note is set and the payment below
    // stays open. A save that already had them all but no note skips this and is marked as paid.
    if (areFound && !GetSwitch(Switches::AllLaterianHuntersFound)) SetSwitch(Switches::LaterianHuntersNoted, true);
    SetSwitch(Switches::AllLaterianHuntersFound, areFound);
    // In earlier versions she paid as well, but no switch told so.
    if (areFound && !GetSwitch(Switches::LaterianHuntersNoted)) SetSwitch(Switches::LaterianHuntersPaid, true);
}

// Works in one direction: once the switch is on, it is neither checked again nor taken back, even
// if the quests would later give another answer.
void SaveData::RefreshAbyssalPrerequisitesSwitch() {
    if (GetSwitch(Switches::AbyssHeardOf) && !GetSwitch(Switches::AbyssalPrerequisitesMet))
        SetSwitch(Switches::AbyssalPrerequisitesMet, AreAbyssalPrerequisitesMet());
}

void SaveData::EnsureKeyItemsFromSwitches() {
    if (!GetSwitch(Switches::AbyssEntered)) return;
    // After the delivery the meals must not be handed out again, though the switches for having
    // got them are still on.
    if (!GetSwitch(Switches::AbyssalMealsDelivered)) {
        // The first meal counts once, however many of its switches are on, and each of the others
        // counts for itself. Two switches of the first and three others give 1 + 3 = 4.
        const int32_t meals =
            std::min(CountOn(*this, Switches::FirstAbyssalMeal), 1) + CountOn(*this, Switches::OtherAbyssalMeals);
        inventory.EnsureItem("food-abyssal", meals);
    }
    // Pairs of a switch and the item that it stands for. They are looked at only once the abyss
    // has been entered, because of the return at the top.
    constexpr std::pair<int32_t, std::string_view> Promised[] = {{1055, "disc-voltessa"},
                                                                 {1056, "disc-maelora"},
                                                                 {1057, "disc-anima"},
                                                                 {1058, "disc-agita"},
                                                                 {1040, "key-abyssal"}};
    for (const auto& [id, item] : Promised) {
        if (GetSwitch(id)) inventory.EnsureItem(item, 1);
    }
}

bool SaveData::HasMiningGoggles() const {
    return IsHeld(*this, "special-mining-goggles");
}

// Repel, badge and charms work only while equipped, unlike the goggles and the multipliers, for
// which being in the inventory is enough.
bool SaveData::IsRepellingWildEncounters() const {
    return IsWorn(this, "special-repel");
}

bool SaveData::IsUsingChallengerBadge() const {
    return IsWorn(this, "special-challenge-badge");
}

bool SaveData::IsUsingRarityCharm() const {
    return IsWorn(this, "special-charm-rarity");
}

bool SaveData::IsUsingUniqueCharm() const {
    return IsWorn(this, "special-charm-unique");
}

bool SaveData::IsUsingCaptureCharm() const {
    return IsWorn(this, "special-charm-capture");
}

bool SaveData::IsUsingMultiplierEXP() const {
    return IsHeld(*this, "special-double-exp");
}

bool SaveData::IsUsingMultiplierCoins() const {
    return IsHeld(*this, "special-double-coins");
}

bool SaveData::IsUsingMultiplierShard() const {
    return IsHeld(*this, "special-double-shards");
}

// Needs the item, at least one unlocked warpstone as a destination, and no siege going on around
// the player. Map 98 is closed with switch 81 on and 83 off; as soon as 83 goes on, it is open
// again.
bool SaveData::CanUsePortableWarpstone() const {
    if (!IsHeld(*this, "special-portable-warpstone")) return false;
    const auto& stones = DatabaseWarpstones::data;
    if (std::none_of(stones.begin(), stones.end(), [this](const auto& row) { return row.second.IsUnlocked(*this); }))
        return false;
    return std::ranges::none_of(Sieges, [this](const Siege& siege) {
        return mapID >= siege.firstMap && mapID <= siege.lastMap && (siege.begun == 0 || GetSwitch(siege.begun)) &&
               (siege.ended == 0 || !GetSwitch(siege.ended));
    });
}

// All keys begin with the same text, which ClearFreeLumoBoxNonces relies on to find them. A new
// type needs a key with that beginning, or its nonce would outlive the clearing.
std::string_view SaveData::GetFreeLumoBoxRNGNonceVariableKey(Algorithms::LumoboxType type) {
    switch (type) {
        case Algorithms::LumoboxType::SILVER:
            return "free_lumobox_nonce_silver";
        case Algorithms::LumoboxType::GOLD:
            return "free_lumobox_nonce_gold";
        case Algorithms::LumoboxType::COSMIC:
            return "free_lumobox_nonce_cosmic";
    }
    // Reached only by a value outside the three named types.
    return "free_lumobox_nonce";
}

int32_t SaveData::GetFreeLumoBoxRNGNonce(Algorithms::LumoboxType type) const {
    return GetVariable(GetFreeLumoBoxRNGNonceVariableKey(type));
}

void SaveData::IncreaseFreeLumoBoxRNGNonce(Algorithms::LumoboxType type) {
    SetVariable(GetFreeLumoBoxRNGNonceVariableKey(type), Amounts::Add(GetFreeLumoBoxRNGNonce(type), 1));
}

// Removes the rows themselves instead of setting them to 0, for all types at once.
void SaveData::ClearFreeLumoBoxNonces() {
    std::erase_if(variables, [](const auto& row) { return row.first.starts_with("free_lumobox_nonce"); });
}

// Never ends below zero: 10 points and a change of -25 leave 0.
void SaveData::ChangeFriendshipPoints(int32_t amount) {
    SetFriendshipPoints(std::max(0, Amounts::Add(GetFriendshipPoints(), amount)));
}

void SaveData::ReportDefeat() {
    // At least 1 after a defeat, even if the stored count was negative: -5 becomes -4 and is then
    // raised to 1.
    SetTimesLost(std::max(1, Amounts::Add(GetTimesLost(), 1)));
}

void SaveData::ReportRelease(const Species* species, bool cosmic) {
    // A unique creature counts as owned only while one of its kind is there.
    if (species && species->IsUnique() && !DeepCheckIfLumoranOwnedMoreThanOnce(species)) ownedMonsters.erase(species);
    if (!IsCollectingFriendshipPoints()) return;
    ChangeFriendshipPoints(cosmic ? Configuration::FRIENDSHIP_POINTS_FOR_COSMIC_RELEASE
                                  : Configuration::FRIENDSHIP_POINTS_FOR_NORMAL_RELEASE);
}

// A set, so several of one species count once. Creatures whose species can't be found are left
// out.
SpeciesSet SaveData::ComputeCurrentlyOwnedLumoran(bool cosmicOnly) const {
    SpeciesSet owned;
    ForEachUnit([&](const Unit& unit) {
        const Species* species = unit.GetData();
        if (species && (unit.cosmic || !cosmicOnly)) owned.insert(species);
    });
    return owned;
}

bool SaveData::IsCurrentlyOwningLumoran(const Species* species, bool asCosmic) const {
    return species != nullptr && ComputeCurrentlyOwnedLumoran(asCosmic).contains(species);
}

// Without the null test at the end, creatures without species data would be counted as equals of a
// null species.
bool SaveData::DeepCheckIfLumoranOwnedMoreThanOnce(const Species* species) const {
    int32_t count = 0;
    ForEachUnit([&](const Unit& unit) { count += unit.GetData() == species ? 1 : 0; });
    return species != nullptr && count > 1;
}

// The caller fills the poll with the species it asks about, set to false. Only entries already
// there are turned to true; none is added and none is set back.
void SaveData::DeepPollIfCurrentlyOwnsLumoran(RecordMap<Species, bool>& poll) const {
    for (const Species* species : ComputeCurrentlyOwnedLumoran(false)) {
        if (const auto asked = poll.find(species); asked != poll.end()) asked->second = true;
    }
}

// Counts creatures, not species: three of one kind add 3. The argument may be in any case, but the
// species' element is compared as it stands.
int32_t SaveData::ComputeOwnedLumoranByElement(std::string_view element) const {
    const std::string id = Text::LowerAscii(element);
    int32_t count = 0;
    ForEachUnit([&](const Unit& unit) {
        const Species* species = unit.GetData();
        count += species && species->element == id ? 1 : 0;
    });
    return count;
}

void SaveData::RecalculateOwnedMonsters(bool preserveExisting) {
    // Without preserving, species that were owned once and have left are forgotten. Otherwise the
    // record can only grow.
    if (!preserveExisting) ownedMonsters.clear();
    ownedMonsters.merge(ComputeCurrentlyOwnedLumoran(false));
}

// The sum of one point per species seen, the rarity index of each one in the owned record, the
// reputation of completed quests and 3 per beaten common tamer. 40 seen, two owned with indexes 2
// and 5, a quest worth 10 and four tamers give 40 + 7 + 10 + 12 = 69.
int32_t SaveData::ComputeReputation() const {
    constexpr int32_t ForTamer = 3;
    auto reputation = static_cast<int32_t>(seenMonsters.size());
    for (const Species* species : ownedMonsters) reputation += species->rarityIndex;
    for (const auto& [id, quest] : DatabaseQuests::data) {
        if (quest.IsCompleted(*this)) reputation += quest.reputation;
    }
    for (const DatabaseTamers::Entry* tamer : DatabaseTamers::GetAllCommonTamers(true)) {
        if (beatenTamers.CheckDefeat(*tamer)) reputation += ForTamer;
    }
    return reputation;
}

// 3725 seconds become 01:02:05. Hours aren't wrapped into days and take more digits from 100 on.
std::string SaveData::ComputePlaytimeString() const {
    return fmt::format("{:02}:{:02}:{:02}", playtimeSeconds / 3600, playtimeSeconds % 3600 / 60, playtimeSeconds % 60);
}

// The same state gives the same code, so nothing has to be stored. Playtime, species owned and
// reputation go into it, so a code belongs to the moment it was made. Case and outer spaces of the
// name make no difference.
int32_t SaveData::GeneratePermaUnlockCode() const {
    const std::string name = Text::Lower(Text::Trim(playerName));
    const std::string text = fmt::format("{}/{}/{}/{}/{}", slotNumber, name.empty() ? "default" : name, playtimeSeconds,
                                         GetTotalLumoranEverOwned(), ComputeReputation());
    // Six digits: someone has to read them out and type them.
    constexpr int32_t Codes = 900'000;
    // The remainder runs from 0 to 899,999, so the code runs from 100,000 to 999,999 and never has
    // a leading zero.
    return 100'000 + static_cast<int32_t>(Digest::Fast(text) % Codes);
}
