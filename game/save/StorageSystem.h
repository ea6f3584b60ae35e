#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/save/creature/Unit.h"
#include "game/save/PartOfGame.h"

// All creatures that the player owns beside the party, in boxes of fixed places.
class StorageSystem : public PartOfGame {
  public:
    class Box;
    using BoxPtr = std::shared_ptr<Box>;

    // How boxes are copied into a new game of the custom mode.
    struct CustomModeCopyInfo {
        int32_t forcedLevelReset = -1;  // above 0: everyone's level
        bool shouldRevertEvolutions = false;
        const SaveData* destinationSaveData = nullptr;
        bool shouldResetSkills = false;
    };

    StorageSystem() = default;
    StorageSystem(const StorageSystem& source, const CustomModeCopyInfo& info);
    StorageSystem(const StorageSystem&) = delete;
    StorageSystem& operator=(const StorageSystem&) = delete;
    StorageSystem(StorageSystem&&) = default;
    StorageSystem& operator=(StorageSystem&&) = default;

    explicit StorageSystem(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit StorageSystem(const Json& array);
    void ToJSON(JsonWriter& json) const;

    // One creature's copy by these rules, healthy.
    static UnitPtr CopyForCustomMode(const Unit& source, const CustomModeCopyInfo* info);

    std::vector<BoxPtr> boxes;

    // What the game itself calls the first box and any other one, in the present language.
    using UsualNames = std::array<std::string, 2>;
    static UsualNames NamesOfBoxes();
    // Boxes that still have one of the former names are called as in the present language.
    void TranslateBoxes(const UsualNames& former);

    // Into the first free place there is. The box that took it; none when all are full and no box may be added, and
    // then the creature stays with the caller.
    BoxPtr DepositAnywhere(const UnitPtr& unit, bool createBoxIfNecessary);
    // The same for a creature that stays as it is, cores and all; there is always room.
    void Keep(const UnitPtr& unit);
    int32_t CountUnits() const;

  private:
    BoxPtr FindRoom(bool createBoxIfNecessary);
};

class StorageSystem::Box {
  public:
    Box(int32_t capacity, std::string_view name);
    Box(const Box& source, const CustomModeCopyInfo* info);
    explicit Box(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit Box(const Json& json);
    void ToJSON(JsonWriter& json) const;

    std::string name;
    std::vector<UnitPtr> units;  // always `capacity` of them; an empty place holds none
    int32_t capacity = 0;

    int32_t GetFirstAvailableIndex() const;  // -1: full
    int32_t CountUnits() const;
    // Restores the creature and returns its cores to the game's bag. Replaces whoever was there.
    void DepositUnit(int32_t index, const UnitPtr& unit, SaveData& game);
    // False when the place is empty or the party full.
    bool WithdrawUnitToParty(int32_t index, SaveData& game);
    bool ReleaseUnit(int32_t index, SaveData& game);
    void ReleaseAllUnits(SaveData& game);

    void SetName(std::string_view text) { name = text; }
    std::string GetName() const;

  private:
    bool IsOccupied(int32_t index) const;
};
