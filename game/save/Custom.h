#pragma once

#include <cstdint>
#include <map>
#include <set>

#include "game/save/PartOfGame.h"

class BinaryReader;
class BinaryWriter;
class SaveData;

// The rules that the player has picked for a game of the custom mode. It only answers questions: each rule is carried
// out by whoever owns what it changes. Outside the custom mode every question gets the usual answer, so nobody needs to
// ask for the mode first.
class Custom : public PartOfGame {
  public:
    enum class SETTING_ID : uint8_t {
        locked = 1,
        seed,
        copy_party_from_another_file,
        copy_storage_from_another_file,
        copy_items_from_another_file,
        reset_player_lumoran_levels,
        randomize_starters_any_tier_including_legendaries,
        randomize_starters_any_tier,
        randomize_starters_to_tier1_only,
        randomize_wild_distributions,
        randomize_wild_encounters_completely,
        randomize_tamer_parties_completely,
        randomize_tamer_parties_keeping_original_tier,
        randomize_bosses,
        allow_capture_once_per_map_first_encounter,
        randomize_overworld_items,
        disable_level_cap,
        allow_high_tier_encounters,
        difficulty_extra_weight,
        permadeath,
        item_limit_per_battle,
        multiplier_income_wild,
        multiplier_income_tamers,
        multiplier_experience,
        randomize_skilltrees_completely,
        randomize_skilltrees_keeping_original_element,
        recorded_did_copy_any_data,
        recorded_count_monsters_copied_from_another_party,
        recorded_count_monsters_copied_from_another_storage,
        recorded_count_items_copied_from_another_inventory,
        disable_run_from_battles,
        mutate_tamer_teams_per_defeat,
        randomize_tamer_parties_with_equal_or_greater_tiers,
        disable_shops,
        randomize_ore_boulders,
        revert_evolution_stage_for_copied_lumoran,
        permadeath_and_lock_file_on_game_over,
        recorded_is_file_perma_locked,
    };

    // That of games whose build knew no seeds: not drawn, so that a game stays the same one however often it is read.
    static constexpr int32_t SeedOfOldGames = 1;

    // The mode is off, and the seed is drawn.
    Custom();
    explicit Custom(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    bool active = false;
    bool hasAnyDataBeenCopiedOnce = false;  // not saved
    int32_t seed = 0;
    std::map<SETTING_ID, bool> toggles;
    std::map<SETTING_ID, int32_t> variables;
    std::set<int32_t> mapsDisabledFromCapturing;

    bool IsActive() const { return active; }
    void SetActive(bool value) { active = value; }
    int32_t GetSeed() const { return seed; }
    void SetSeed(int32_t value) { seed = value; }
    bool GetToggleIfExistsAndCustomModeIsActive(SETTING_ID setting, bool otherwise) const;
    int32_t GetVariableIfExistsAndCustomModeIsActive(SETTING_ID setting, int32_t otherwise) const;

    bool IsLocked() const { return Has(SETTING_ID::locked); }

    // What a new game brings along from other slots; 0: nothing.
    int32_t GetSlotNumberToCopyPartyFrom() const { return Value(SETTING_ID::copy_party_from_another_file); }
    int32_t GetSlotNumberToCopyStorageFrom() const { return Value(SETTING_ID::copy_storage_from_another_file); }
    int32_t GetSlotNumberToCopyInventoryFrom() const { return Value(SETTING_ID::copy_items_from_another_file); }
    int32_t GetStartingLevelForPlayerUnits() const { return Value(SETTING_ID::reset_player_lumoran_levels); }
    bool ShouldRevertEvolutionStagesAfterCopying() const {
        return Has(SETTING_ID::revert_evolution_stage_for_copied_lumoran);
    }
    bool DidCopyAnyData() const { return Has(SETTING_ID::recorded_did_copy_any_data); }
    int32_t GetNumberOfCopiedTeamUnits() const {
        return Value(SETTING_ID::recorded_count_monsters_copied_from_another_party);
    }
    int32_t GetNumberOfCopiedStorageUnits() const {
        return Value(SETTING_ID::recorded_count_monsters_copied_from_another_storage);
    }
    int32_t GetNumberOfCopiedItems() const {
        return Value(SETTING_ID::recorded_count_items_copied_from_another_inventory);
    }

    // Who is met
    bool ShouldRandomizeStarterOptionsAnyTierIncludingLegendaries() const {
        return Has(SETTING_ID::randomize_starters_any_tier_including_legendaries);
    }
    bool ShouldRandomizeStarterOptionsAnyTierExcludingLegendaries() const {
        return Has(SETTING_ID::randomize_starters_any_tier);
    }
    bool ShouldRandomizeStarterOptionsToTierOneOnly() const {
        return Has(SETTING_ID::randomize_starters_to_tier1_only);
    }
    bool IsRandomizingStartersInAnyWay() const {
        return ShouldRandomizeStarterOptionsAnyTierIncludingLegendaries() ||
               ShouldRandomizeStarterOptionsAnyTierExcludingLegendaries() ||
               ShouldRandomizeStarterOptionsToTierOneOnly();
    }
    bool ShouldRandomizeMonsterDistributions() const { return Has(SETTING_ID::randomize_wild_distributions); }
    bool ShouldRandomizeMonsterEncountersCompletely() const {
        return Has(SETTING_ID::randomize_wild_encounters_completely);
    }
    bool AllowHighTierEncounters() const { return Has(SETTING_ID::allow_high_tier_encounters); }
    int32_t GetExtraDifficultyWeight() const { return Value(SETTING_ID::difficulty_extra_weight); }
    bool ShouldRandomizeTamerPartiesCompletely() const { return Has(SETTING_ID::randomize_tamer_parties_completely); }
    bool ShouldRandomizeTamerPartiesButKeepOriginalTierLevel() const {
        return Has(SETTING_ID::randomize_tamer_parties_keeping_original_tier);
    }
    bool ShouldRandomizeTamerPartiesButUseEqualOrGreaterTierLevel() const {
        return Has(SETTING_ID::randomize_tamer_parties_with_equal_or_greater_tiers);
    }
    bool IsRandomizingTamerPartiesInAnyWay() const {
        return ShouldRandomizeTamerPartiesCompletely() || ShouldRandomizeTamerPartiesButKeepOriginalTierLevel() ||
               ShouldRandomizeTamerPartiesButUseEqualOrGreaterTierLevel();
    }
    bool ShouldMutateTamerPartiesPerDefeat() const { return Has(SETTING_ID::mutate_tamer_teams_per_defeat); }
    bool ShouldRandomizeStoryBosses() const { return Has(SETTING_ID::randomize_bosses); }

    // What is learned, found and sold
    bool ShouldRandomizeSkilltreesCompletely() const { return Has(SETTING_ID::randomize_skilltrees_completely); }
    bool ShouldRandomizeSkilltreesButKeepOriginalElement() const {
        return Has(SETTING_ID::randomize_skilltrees_keeping_original_element);
    }
    bool IsRandomizingSkilltreesInAnyWay() const {
        return ShouldRandomizeSkilltreesCompletely() || ShouldRandomizeSkilltreesButKeepOriginalElement();
    }
    bool ShouldRandomizeOverworldItems() const { return Has(SETTING_ID::randomize_overworld_items); }
    bool ShouldRandomizeOreBoulders() const { return Has(SETTING_ID::randomize_ore_boulders); }
    bool ShouldDisableShops() const { return Has(SETTING_ID::disable_shops); }

    // Battles and what they bring. The multipliers are percent on top.
    int32_t GetLevelCap() const { return Has(SETTING_ID::disable_level_cap) ? 999 : 99; }
    int32_t GetHowManyItemsCanBeUsedPerBattle() const { return Value(SETTING_ID::item_limit_per_battle, -1); }
    bool ShouldDisableFlee() const { return Has(SETTING_ID::disable_run_from_battles); }
    int32_t GetExtraWildIncomeMultiplier() const { return Value(SETTING_ID::multiplier_income_wild); }
    int32_t GetExtraTamerIncomeMultiplier() const { return Value(SETTING_ID::multiplier_income_tamers); }
    int32_t GetEXPGainMultiplier() const { return Value(SETTING_ID::multiplier_experience); }

    // Permadeath: who faints stays so. With the lock, losing everyone ends the game for good.
    bool ShouldPermanentlyFaintLumoran() const { return Has(SETTING_ID::permadeath) || ShouldLockFileOnGameOver(); }
    bool ShouldLockFileOnGameOver() const { return Has(SETTING_ID::permadeath_and_lock_file_on_game_over); }
    bool IsThisSaveFileLockedDueToPermadeath() const { return Has(SETTING_ID::recorded_is_file_perma_locked); }
    void RemovePermadeathLock();
    // What follows when nobody of the current party lives any more.
    void ConsiderPermadeadParty();

    // One capture a map, at the first encounter
    bool ShouldAllowCaptureOnlyOnFirstMapEncounter() const {
        return Has(SETTING_ID::allow_capture_once_per_map_first_encounter);
    }
    bool CanUseCapture(int32_t mapID) const;
    void DisableMapFromCapturing(int32_t mapID);

    // Brings the chosen things into a new game, once. True when the step was taken, even if there was nothing to copy.
    bool ExecuteDataCopies(SaveData* destination);

  private:
    bool Has(SETTING_ID setting) const { return GetToggleIfExistsAndCustomModeIsActive(setting, false); }
    int32_t Value(SETTING_ID setting, int32_t otherwise = 0) const {
        return GetVariableIfExistsAndCustomModeIsActive(setting, otherwise);
    }
};
