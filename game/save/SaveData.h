#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <queue>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/core/StorySwitches.h"
#include "game/save/Achievements.h"
#include "game/save/Algorithms.h"
#include "game/save/BeatenMonsters.h"
#include "game/save/BeatenTamers.h"
#include "game/save/Custom.h"
#include "game/save/Equipment.h"
#include "game/save/Inventory.h"
#include "game/save/Luring.h"
#include "game/save/Mining.h"
#include "game/save/Party.h"
#include "game/save/PermanentlyDestroyedEntities.h"
#include "game/save/Rematcher.h"
#include "game/save/StorageSystem.h"
#include "game/save/Wallet.h"

// One game: who and where the hero is, how far the story has come, and everything that the player owns. The game that
// is being played is `current`; everyone reads and changes it in place. It reaches the disk only when its slot is
// written.
class SaveData final : public StorySwitches {
  public:
    using Species = DatabaseMonsters::Entry;
    enum class BinaryExtractionReport { NONE, SUCCESS, EXCEPTION_UNKNOWN, ABORTED_DATA_IS_FROM_NEWER_VERSION };

    static std::shared_ptr<SaveData> current;  // none between games
    // Both also answer without a game.
    static int32_t LevelCapOf(const SaveData* game) { return game ? game->GetLevelCap() : UsualLevelCap; }
    static const Custom* RulesOf(const SaveData* game) { return game ? &game->custom : nullptr; }

    // A new game.
    explicit SaveData(int32_t slotNumber);
    SaveData(const SaveData&) = delete;
    SaveData& operator=(const SaveData&) = delete;

    int32_t slotNumber;
    int32_t _forcedDifficultyWeight = -1;  // from 0 on in place of the computed one; not saved

    // Set when a slot could not be read. Such a game must not be played, and is never written.
    bool error_isFromNewerVersionOfTheGame = false;
    int32_t error_isFromNewerVersionOfTheGameVERSION = 0;
    bool error_hadStreamException = false;
    bool error_streamWasNullOrEmpty = false;
    bool HasErrors() const {
        return error_isFromNewerVersionOfTheGame || error_hadStreamException || error_streamWasNullOrEmpty;
    }

    std::string playerName = "Default";
    std::string playerBody = "male-default";
    std::string petBody;  // empty: none
    int32_t playerX = 10;
    int32_t playerY = 8;
    int32_t mapID = 1;
    std::string playerDirection = "down";
    std::string languageID = "english";
    int32_t checkpointX = 10;
    int32_t checkpointY = 8;
    int32_t checkpointMapID = 1;

    Party party;
    // The hero's own party while `party` is one that the story has lent him. It is the one that is saved.
    std::optional<Party> storedParty;
    StorageSystem storage;
    Wallet wallet;
    Inventory inventory;
    BeatenTamers beatenTamers;
    Mining mining;
    Rematcher rematcher;
    Achievements achievements;
    Equipment equipment;
    BeatenMonsters beatenMonsters;
    Custom custom;
    Luring luring;
    PermanentlyDestroyedEntities permanentlyKilledEntities;

    std::map<int32_t, bool> switches;  // change them through SetSwitch
    std::map<int32_t, std::vector<std::string>> permanentlyKilledFlags;
    std::map<std::string, int32_t, std::less<>> variables;
    int32_t playtimeSeconds = 0;
    int32_t volumeBGM = 5;  // 0 to 10
    int32_t volumeSFX = 5;
    bool autoSaveEnabled = true;
    SpeciesSet seenMonsters;
    SpeciesSet ownedMonsters;  // ever

    // Not saved
    std::queue<LumoboxOpening> temp_queuedLumoboxOpenings;
    bool temp_isAcceptingLumoBoxOpeningAnimationEnqueues = false;
    std::vector<int32_t> temp_abyssalMagicMazePathSoFar;

    static const std::vector<int32_t> cadiumMapsWithMiasmordMiasma;

    // For labels and sentences: see Markup.
    std::string GetPlayerName() const;

    // A second loan replaces the first; the own party waits until it is given back.
    void LendParty(Party lent);
    bool GiveOwnPartyBack();  // false when none was lent
    const Party& OwnParty() const { return storedParty ? *storedParty : party; }

    // Story switches; false when never set.
    bool GetSwitch(int32_t id) const override;
    void SetSwitch(int32_t id, bool value);
    void SetSwitches(bool value, std::span<const int32_t> ids);
    void SetSwitches(bool value, std::initializer_list<int32_t> ids) { SetSwitches(value, std::span(ids)); }
    void SetSwitches(bool value, int32_t first, int32_t last);  // a whole range
    int32_t CountSwitches() const { return static_cast<int32_t>(switches.size()); }
    void ClearGlobalSwitchesRelatedToAbyssalExpansion1000to1900();
    void ClearGlobalSwitchesRelatedToAbyssalStoryExpansion1003to1900();

    // Story variables; 0 when never set.
    int32_t GetVariable(std::string_view key) const;
    void SetVariable(std::string_view key, int32_t value);

    // Each answers whether that was news.
    bool ReportSeenLumoran(const Species* species);
    bool ReportCapturedLumoran(const Species* species);
    bool ForgetSeenLumoran(const Species* species);
    bool HasSeenLumoran(const Species* species) const;
    bool HasEverOwnedLumoran(const Species* species) const;
    int32_t GetTotalLumoranEverOwned() const { return static_cast<int32_t>(ownedMonsters.size()); }

    // Marks that events leave on a map. They are kept in lower case.
    const std::vector<std::string>& GetPermanentlyKilledFlags(int32_t map) const;
    void AddPermanentlyKilledFlag(int32_t map, std::string_view flag);
    void RemovePermanentlyKilledFlag(int32_t map, std::string_view flag);
    void ClearPermanentlyKilledFlagsFromMap(int32_t map);

    // Levels and progress
    static constexpr int32_t UsualLevelCap = 99;
    int32_t GetLevelCap() const { return custom.GetLevelCap(); }  // higher only in the custom game mode
    int32_t GetHighestLevelInParty() const;
    int32_t GetAverageLevelInParty() const;
    int32_t GetAverageOfSpecificTopLevelsInParty(int32_t count) const;
    bool IsEarlyGame() const;
    bool IsBarelyStartingOutGame() const;
    bool IsLateGame() const;
    bool HasValidCheckpoint() const;

    // How far the story has come
    bool AreWildTyrantsEnabled() const;
    bool AreWildAbyssalTyrantsEnabled() const;
    bool AreWildExtinctsEnabled() const;
    bool AreWildWardensEnabled() const;
    bool AreWildAbyssalWardensEnabled() const;
    bool AreWildChaosSiblingsEnabled() const;
    bool ShouldDragonsSpawnInCadium() const;
    bool IsElizaSpawningLegendaryCopies() const;
    bool ShouldForcePlayerVezizevToLookLikeDurez() const;
    bool IsPlayerMale() const;
    bool IsCollectingFriendshipPoints() const;
    bool CanUseLureFeature() const;
    bool CanSynthesizeMaxCores() const;
    bool HasLostAgainstNihilune() const;
    bool HasLostAgainstScaldur() const;
    bool AreTier2WildEncountersAllowed() const;
    bool AreTier3WildEncountersAllowed() const;
    bool ShouldSpawnMiasmordMiasmaWeather(int32_t map) const;
    bool IsVoviAvailable() const;
    bool AreAbyssalPrerequisitesMet() const;

    // Switches that follow from others, and things that the story promised
    void RefreshPickaxe();
    void RefreshPlayerGender();
    void RefreshCompanionAvailability();
    void RefreshLaterianHunters();
    void RefreshAbyssalPrerequisitesSwitch();
    void EnsureKeyItemsFromSwitches();

    // What the player wears or holds
    bool HasMiningGoggles() const;
    bool IsRepellingWildEncounters() const;
    bool IsUsingChallengerBadge() const;
    bool IsUsingRarityCharm() const;
    bool IsUsingUniqueCharm() const;
    bool IsUsingCaptureCharm() const;
    bool IsUsingMultiplierEXP() const;
    bool IsUsingMultiplierCoins() const;
    bool IsUsingMultiplierShard() const;
    bool CanUsePortableWarpstone() const;

    // How many free loot boxes of a kind were opened
    static std::string_view GetFreeLumoBoxRNGNonceVariableKey(Algorithms::LumoboxType type);
    int32_t GetFreeLumoBoxRNGNonce(Algorithms::LumoboxType type) const;
    void IncreaseFreeLumoBoxRNGNonce(Algorithms::LumoboxType type);
    void ClearFreeLumoBoxNonces();

    // Friendship and defeats
    int32_t GetFriendshipPoints() const { return GetVariable("friendship"); }
    void SetFriendshipPoints(int32_t value) { SetVariable("friendship", value); }
    void ChangeFriendshipPoints(int32_t amount);
    int32_t GetTimesLost() const { return GetVariable("times_lost"); }
    void SetTimesLost(int32_t value) { SetVariable("times_lost", value); }
    void ReportDefeat();
    // While the creature is still there.
    void ReportRelease(const Species* species, bool cosmic);

    // Who is in the party or a box now
    SpeciesSet ComputeCurrentlyOwnedLumoran(bool cosmicOnly) const;
    bool IsCurrentlyOwningLumoran(const Species* species, bool asCosmic) const;
    bool DeepCheckIfLumoranOwnedMoreThanOnce(const Species* species) const;
    void DeepPollIfCurrentlyOwnsLumoran(RecordMap<Species, bool>& poll) const;
    int32_t ComputeOwnedLumoranByElement(std::string_view element) const;
    void RecalculateOwnedMonsters(bool preserveExisting);
    // Every creature of the party, then of the boxes.
    void ForEachUnit(const std::function<void(Unit&)>& visit) const;

    int32_t ComputeReputation() const;
    std::string ComputePlaytimeString() const;  // "01:23:45"
    // What the support tells a player to unlock a game that permadeath has ended.
    int32_t GeneratePermaUnlockCode() const;

    // The maze of map 520: where an exit leads, after those that were taken before it.
    struct MazeDestination {
        int32_t mapID = 0;
        int32_t x = 0;
        int32_t y = 0;
        std::string_view facing;
        bool operator==(const MazeDestination&) const = default;
    };
    MazeDestination TakeAbyssalMagicMazeExit(int32_t exit);
    void ClearAbyssalMagicMazeVisits() { temp_abyssalMagicMazePathSoFar.clear(); }

    static constexpr int32_t HighestSlot = 4;  // from 0 on

    // Slots. A write either replaces the whole slot or leaves it as it was; only then it answers true, and the save
    // belongs to the slot from then on.
    static bool PerformSaveData(int32_t slot, SaveData& save, bool performAsBinary = true);
    // The running game, to its own slot or to another one. False without a game.
    static bool SaveCurrent(std::optional<int32_t> slot = std::nullopt);
    // None for an empty slot. Test HasErrors() before playing it.
    static std::shared_ptr<SaveData> RetrieveSaveData(int32_t slot);
    static bool DeleteSaveData(int32_t slot);  // false when it is still there
    static bool DoesSaveDataExist(int32_t slot);
    static std::pair<bool, bool> CheckSaveDataType(int32_t slot);  // binary, JSON
    static std::filesystem::path ComputeDataSavePathForDesktopAndMobile(int32_t slot);

    static std::string GetStringFromBytes(std::string_view bytes);
    static std::optional<std::string> GetBytesFromString(std::string_view text);
    static bool MustShowDataCompatibilityDisclaimer();
    static void RegisterDataCompatibilityDisclaimerFlag();

    // The whole game as bytes, and back into a new one. Reading never throws, and leaves what follows the game unread.
    void ToBinary(BinaryWriter& writer) const;
    static BinaryExtractionReport ExtractDataAsBINARY(int32_t slot, SaveData& save, BinaryReader& reader);
    // What those bytes hold beside who wrote them, and when: all copies of one game agree in it.
    static std::string ContentOf(std::string_view bytes);
    static std::string_view NameOf(BinaryExtractionReport report);

    // The form of the first builds. False when the text can't be read.
    std::string ToJSON() const;
    static bool ExtractDataAsJSON(int32_t slot, SaveData& save, std::string_view text);

    // A summary with sums over everything, by which two games can be compared.
    std::string ComputeInformation() const;
    void DumpInformation() const;
    // In which of hero, place, language, checkpoint and party two games differ.
    static std::vector<std::string> CompareDataFiles(const SaveData& first, const SaveData& second);
};
