#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Routine.h"
#include "game/core/Table.h"
#include "game/data/DatabaseMonsters.h"

class Party;
class SaveData;

// Everyone who can be fought by name: the tamers on the road, and the other opponents whom the story puts in the way.
class DatabaseTamers {
  public:
    class Entry;
    using PartyPtr = std::shared_ptr<const Party>;

    static const Table<std::string, Entry>& data;
    static const std::vector<std::string_view> thiefIDs;

    // Loads the table over the next frames, and then calls back once, whatever has happened.
    static Routine Initialize(std::function<void()> callback);

    static const Entry* GetEntry(std::string_view tamer);  // capitals don't matter
    static std::vector<const Entry*> GetAllCommonTamers(bool includingThieves);
    // The party that a tamer has instead of `originalParty` in the custom game mode; the same one outside of it.
    // `extraSeed` tells the tamer's parties apart.
    static PartyPtr GenerateRandomizedParty(const PartyPtr& originalParty, const SaveData* saveData,
                                            const Entry* tamerData, int32_t extraSeed);
};

// One opponent. The parties are prepared: copy one before anything is done to it.
class DatabaseTamers::Entry {
  public:
    // Where the player wakes up after losing to this one.
    struct Checkpoint {
        int32_t mapID = 0;
        int32_t x = 0;
        int32_t y = 0;
        std::vector<int32_t> turn_switches_on;
        std::vector<int32_t> turn_switches_off;
    };

    std::string id;
    PartyPtr partyMAIN;  // each may be none
    PartyPtr partyEARLY;
    PartyPtr partyREGULAR;
    PartyPtr partyLATE;
    int32_t switchID = 0;   // turned on when beaten; 0: none
    float extraWeight = 0;  // added to the map's difficulty
    std::string bgm;        // empty: the usual one
    bool allowedEscape = false;
    bool allowedItems = true;
    bool allowedParty = true;
    bool allowedCapture = false;
    bool allowedDefeat = false;  // the story goes on after a defeat
    bool isWild = false;         // shown as a wild creature
    bool instantEnemySpawn = true;
    bool useMapDifficulty = true;
    bool recalculateSkillsWhenMapDifficultyIsUsed = true;
    bool hideEnemyLevels = false;
    std::string scene;  // of a scripted battle; may be empty
    std::optional<Checkpoint> checkpoint;
    std::string comment;
    float hp_percentage_modifier = 0;
    float sta_percentage_modifier = 0;
    DatabaseMonsters::List doNotSkillPopulateList;  // these keep their prepared skills
    std::string stringFolderOverride;               // of the tamer's words; empty: "tamers"
    std::vector<int32_t> unitIndexesConsideredAsStoryBosses;
    float experienceMultiplier = 1;
    float coinsMultiplier = 1;
    bool autoHealOnExitIfInitiallyAlive = false;
    int32_t randomizationSeed = 0;

    bool IsCommonTamer() const { return id.starts_with("tamer-"); }
    bool IsThief() const;
    float GetExperienceMultiplier() const;  // 1 to 10
    float GetCoinsMultiplier() const;
};
