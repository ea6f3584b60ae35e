#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Routine.h"
#include "game/data/DatabaseElements.h"
#include "game/data/DatabaseItems.h"
#include "game/data/DatabaseRarity.h"
#include "game/data/DatabaseSkills.h"
#include "game/data/ShortMap.h"

class Custom;

// Every species of creature. Saved games know a species by its number, which is its place in the file.
class DatabaseMonsters {
  public:
    class Entry;
    using List = std::vector<const Entry*>;

    // All species, in the order of their numbers 1, 2, 3 ...
    static const List& data;
    // Those of the first three tiers, in the same order.
    static const List& cachedTier1Entries;
    static const List& cachedTier2Entries;
    static const List& cachedTier3Entries;
    // Groups that the story knows by name.
    static const List& specifiedModernTyrants;
    static const List& specifiedPrimordialTyrants;
    static const List& specifiedGreaterDrakes;

    // Loads the table over the next frames, and then calls back once, whatever has happened.
    static Routine Initialize(std::function<void()> callback);

    static const Entry* GetEntry(std::string_view name);  // capitals don't matter
    static const Entry* GetEntry(int32_t uniqueID);
    static bool Exists(std::string_view name) { return GetEntry(name) != nullptr; }
    static bool Exists(int32_t uniqueID) { return GetEntry(uniqueID) != nullptr; }
    static const List& GetAllEntries() { return data; }
    static const List& GetSpecifiedModernTyrants() { return specifiedModernTyrants; }
    static const List& GetSpecifiedPrimordialTyrants() { return specifiedPrimordialTyrants; }
    static const List& GetSpecifiedGreaterDrakes() { return specifiedGreaterDrakes; }
};

// One species. Two are the same when their addresses are.
class DatabaseMonsters::Entry {
  public:
    // Where its picture stands, seen from behind and from the front.
    struct BodyInfo {
        int32_t backX = 0, backY = 0, frontX = 0, frontY = 0;
        float backScale = 0, frontScale = 0;
    };
    struct ShadowInfo {
        int32_t backX = 0, backY = 0, frontX = 0, frontY = 0;
        float backScaleX = 0, backScaleY = 0, frontScaleX = 0, frontScaleY = 0;
    };
    struct Evolution {
        int32_t level = 0;  // below 1: it doesn't evolve
        const Entry* target = nullptr;
        int32_t targetID = 0;
    };
    using Line = std::span<const Entry* const>;
    // The skill that is learned at each level.
    using Skilltree = ShortMap<int32_t, const DatabaseSkills::Entry*>;

    int32_t uniqueID = 0;
    std::string name;
    std::vector<std::string> foreignNames;  // in languages that call it differently; in capitals
    std::string element;
    int32_t rarityIndex = 0;
    int32_t baseHP = 0, baseSTA = 0, baseATK = 0, baseDEF = 0, baseSPD = 0;
    int32_t overridingTierNumber = 0;  // 0: its place in the line
    BodyInfo bodyInfo;
    ShadowInfo shadowInfo;
    Evolution evolution;
    DatabaseItems::List favoriteFoods;           // as written for this stage; GetFavoriteFoods is what it likes
    Line evolutionLine;                          // up to four stages, the first one first
    std::shared_ptr<const Skilltree> skilltree;  // its own; none when it has that of its first stage
    std::string gruntFile;                       // the sound of its cry; may be empty

    int32_t GetTierNumber() const;  // 1 to 4
    bool IsUnique() const;
    bool IsDragon() const;
    // How often it is met in the wild, compared with others; at least 1.
    int32_t GetDistributionWeight(bool forceCalculation = false) const;

    const Entry* GetBaseMonster() const { return evolutionLine.empty() ? nullptr : evolutionLine.front(); }
    Line GetEvolutionLine() const { return evolutionLine; }
    Line GetLowerTierEntries() const;  // the stages before this one
    int32_t GetRarityIndex() const { return rarityIndex; }
    const DatabaseRarity::Entry* GetRarityData() const { return DatabaseRarity::GetEntry(rarityIndex); }
    const std::string& GetElement() const { return element; }
    const DatabaseElements::Entry* GetElementData() const { return DatabaseElements::GetEntry(element); }
    const std::string& GetGruntFilename() const { return gruntFile; }
    std::string GetLocalizedName() const;
    // Whether it, or a stage before it, is called so, in capitals, in any language.
    bool HasBeenCalled(std::string_view text) const;
    std::string GetLocalizedDescription() const;
    const DatabaseItems::List& GetFavoriteFoods() const;
    bool LikesFood(const DatabaseItems::Entry* item) const;

    // Whose skill tree it learns from: its own or its first stage's. None, with an error line, when neither has one.
    const Entry* GetTeacher() const;
    // `custom` may be none in all of these: then the rules of the custom game mode don't apply.
    // None when neither the species nor its first stage has a tree.
    std::shared_ptr<const Skilltree> GetSkilltree(const Custom* custom) const;
    // What it can know at a level, by the level at which it is learned.
    DatabaseSkills::List GetAllPossibleSkills(int32_t level, const Custom* custom) const;
    // Up to `max` different ones of these.
    std::vector<int32_t> GetRandomSkills(int32_t level, int32_t max, const Custom* custom) const;

    // All skills of the tree in a row, and the next one for a creature that learns by a fixed rhythm.
    const DatabaseSkills::List& GetFlattenedSkillTree(const Custom* custom) const;
    const DatabaseSkills::Entry* GetNextPossibleFlatSkill(int32_t level, const Custom* custom,
                                                          const DatabaseSkills::List* excluded) const;

    // The tree with other skills in it, the same ones for the same seed.
    std::shared_ptr<const Skilltree> RandomizeSkilltree(const std::shared_ptr<const Skilltree>& original,
                                                        bool keepOriginalElement, int32_t baseSeed) const;

  private:
    mutable int32_t distributionWeight = 0;  // 0: not computed yet
    mutable std::unique_ptr<DatabaseSkills::List> flattenedSkillTree;
};
