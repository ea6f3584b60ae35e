#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/data/BattleStatus.h"
#include "game/data/DatabaseItems.h"
#include "game/data/DatabaseMonsters.h"
#include "game/data/DatabaseSkills.h"
#include "game/save/creature/CoreUsage.h"
#include "game/save/PlayedGame.h"

class Inventory;
class Json;
class JsonWriter;
class Unit;

// Creatures are shared: the party, a battle and a screen may hold the same one, and all see what happens to it.
using UnitPtr = std::shared_ptr<Unit>;

// One creature. Its stats follow from species and level; cores and effects come on top of them, which is why current
// and total values are asked for and never read from the fields.
class Unit {
  public:
    using BattleStatus = ::BattleStatus;
    struct ExperienceApplicationResult;
    static constexpr int32_t MostSkills = 4;
    static constexpr int32_t MostCores = 4;

    std::string name;      // of the species
    std::string nickname;  // as it was typed, or that of the species; GetNickname is up to date
    int32_t level = 0;
    int32_t hp = 0;
    int32_t maxHP = 0;  // the maxima and the stats without cores
    int32_t sta = 0;
    int32_t maxSTA = 0;
    int32_t attack = 0;
    int32_t defense = 0;
    float speed = 0;
    int32_t exp = 0;  // since the last level
    int32_t nextEXP = 0;
    bool cosmic = false;
    uint8_t harmony = 0;
    std::vector<int32_t> skills;
    std::vector<const DatabaseItems::Entry*> cores;  // by slot; an empty one holds none
    BattleStatus battleStatus;
    float _hpPercentageModifier = -1;
    float _staminaPercentageModifier = -1;

    Unit() = default;
    // For a game, at whose cap levels end. An unknown species becomes a zirezu. From any thread.
    static UnitPtr Create(std::string_view species, int32_t level, bool cosmic, const SaveData* game = PlayedGame());
    static UnitPtr Duplicate(const Unit& source, bool includeBattleStatus, const SaveData* game = PlayedGame());

    explicit Unit(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer);
    explicit Unit(const Json& json);
    void ToJSON(JsonWriter& json);

    // Species and names
    const DatabaseMonsters::Entry* GetData() const { return DatabaseMonsters::GetEntry(name); }
    const std::string& GetSystemName() const { return name; }
    std::string GetLocalizedDisplayNameFromBaseData() const;
    void ResetNickname();
    // For labels and sentences: see Markup. Who has no name of its own is called like its species, in the language of
    // the moment.
    std::string GetNickname();              // for labels and sentences: see Markup
    const std::string& GetPlainNickname();  // as it was typed
    // False for a name that is empty or longer than 14 letters.
    bool SetNickname(std::string_view text);
    bool HasCustomNickname() const { return true; }

    // Stats
    void RecalculateInternalStats();
    int32_t GetRawMaxHP() const { return maxHP; }
    int32_t GetRawMaxSTA() const { return maxSTA; }
    int32_t GetRawATK() const { return attack; }
    int32_t GetRawDEF() const { return defense; }
    float GetRawSPD() const { return speed; }
    CoreUsage::StatChanges GetCoreStatChanges() const;
    int32_t GetHPBonusFromCores() const { return GetCoreStatChanges().HP; }
    int32_t GetSTABonusFromCores() const { return GetCoreStatChanges().STA; }
    int32_t GetATKBonusFromCores() const { return GetCoreStatChanges().ATK; }
    int32_t GetDEFBonusFromCores() const { return GetCoreStatChanges().DEF; }
    float GetSPDBonusFromCores() const { return GetCoreStatChanges().SPD; }
    int32_t GetMaxHP() const;
    int32_t GetMaxSTA() const;
    // These two also cut the fields to what is possible now: who takes off a core and puts it on again has lost what it
    // had carried.
    int32_t GetHP();
    int32_t GetSTA();
    int32_t GetATK();
    int32_t GetDEF();
    float GetSPD();
    float GetSuperChargeMultiplier();

    // Cores. The bag is the caller's business, unless it is asked for.
    const DatabaseItems::Entry* GetCore(int32_t index) const;
    void EquipCore(const DatabaseItems::Entry* core, int32_t index);
    void RemoveAllCores(Inventory* bag);  // into which they go; without one they are lost

    // Life. The custom game mode can make fainting final; each of these can be told to ignore that.
    bool IsPermanentlyFainted(const SaveData* owner);
    void Restore(bool ignoreCustomMode, const SaveData* game = PlayedGame());
    // To a part of its maxima, and by a part of them. Beware: 0 or less restores fully.
    void PartiallyRestore(float fraction, bool ignoreCustomMode, const SaveData* game = PlayedGame());
    void PartiallyHeal(float fraction, bool ignoreCustomMode, const SaveData* game = PlayedGame());
    BattleStatus& GetBattleStatus() { return battleStatus; }
    void ClearBattleStatus() { battleStatus.Clear(); }

    int32_t GetHarmony();
    void SetHarmony(int32_t value);
    bool IsCosmic() const { return cosmic; }
    void SetCosmic(bool value) { cosmic = value; }

    // New skills, of those that it can know at its level.
    void SetupRandomSkills(int32_t minimumDamagingSkills, const SaveData* game = PlayedGame());

    // Experience and levels
    static int32_t ComputeExperienceNeededAtLevel(int32_t level);
    int32_t GetEXP() const { return exp; }
    int32_t GetNextEXP() const { return nextEXP; }
    ExperienceApplicationResult ApplyEXP(int32_t amount, const SaveData* game = PlayedGame());
    void ChangeLevel(int32_t newLevel, const SaveData* game, bool forceNewSkills, bool revertEvolution);
    // False when the species doesn't evolve.
    bool ApplyEvolution();
    void RevertEvolutionStageToMatchCurrentLevel();

    // Whether two look the same to a player, and what differs.
    static std::pair<bool, std::vector<std::string>> Equivalent(const Unit& first, const Unit& second);

  private:
    void Refill(bool ignoreCustomMode, const SaveData* game, int32_t newHP, int32_t newSTA);

    int32_t namedIn_ = -1;  // the texts in which the nickname was last looked at; see GameStrings::updateFlag
};

// What came of the experience of a battle.
struct Unit::ExperienceApplicationResult {
    bool interruptedDueToFaintedState = false;
    UnitPtr originalUnitBeforeLevelUp;
    int32_t levelUps = 0;
    DatabaseSkills::List newSkills;  // that the new levels offer
    bool shouldEvolve = false;
};
