#pragma once

#include <cstdint>

class SaveData;

// What older builds did not save yet, and what has to change in their games. `build` is always the one that wrote the
// save.
class SaveDataMigration {
  public:
    static constexpr bool DOES_SETTING_AUTOSAVE_EXIST(int32_t build) { return build > 1; }
    static constexpr bool DOES_SETTING_LANGUAGE_EXIST(int32_t build) { return build > 3; }
    static constexpr bool DOES_SYSTEM_ACHIEVEMENTS_EXIST(int32_t build) { return build > 5; }
    static constexpr bool DOES_SYSTEM_EQUIPMENT_EXIST(int32_t build) { return build > 23; }
    static constexpr bool DOES_SYSTEM_BEATENMONSTERS_EXIST(int32_t build) { return build > 30; }
    static constexpr bool DOES_SYSTEM_CUSTOM_EXIST(int32_t build) { return build >= 32; }
    static constexpr bool DOES_SYSTEM_LURING_EXIST(int32_t build) { return build >= 40; }
    static constexpr bool DOES_UNIT_PROPERTY_COSMIC_EXIST(int32_t build) { return build > 12; }
    static constexpr bool DOES_UNIT_PROPERTY_HARMONY_EXIST(int32_t build) { return build > 15; }

    // All corrections in their order.
    static void Apply(int32_t build, SaveData& save);

    // The first two answer whether they changed anything.
    static bool REPOSITION_PLAYER_FOR_NEW_SHOPS(int32_t build, SaveData& save);
    static bool AWARD_MISISNG_VAULT_KEY_FOR_COMPLETING_TREE_OF_GIFTS_QUEST_BEFORE_B17(int32_t build, SaveData& save);
    static bool COMPENSATE_ORE_BOULDERS_BEFORE_B19(int32_t build, SaveData& save);
    static bool TURN_VEZIZEV_DUREZ_MIRROR_SWITCH_680_AND_681_OFF_BEFORE_B33(int32_t build, SaveData& save);
    static void TURN_OFF_ABYSSAL_SWITCHES_IF_INCOMING_BUILD_IS_LESS_THAN_60(int32_t build, SaveData& save);
    static void TURN_ABYSSAL_CONTENT_SWITCH_AT_BUILD_60_OR_GREATER(int32_t build, SaveData& save);
};
