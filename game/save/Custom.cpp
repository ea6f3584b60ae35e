/*
 * Stores the rules of a custom game and carries out those that take more than a lookup: what
 * follows a lost party under permadeath, which maps still allow a capture, and the copying of bag,
 * boxes and party from other slots. The rule questions in the class go through the two getters
 * here, which fall back to the caller's value while the mode is off. Outcomes go into the same
 * maps as the player's choices, under the recorded ids, so they are saved with them. The reading
 * constructor and ToBinary must keep the same order of fields.
 */
#include "game/save/Custom.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/save/SaveData.h"
#include "game/save/VariableKeys.h"

namespace {

using SETTING_ID = Custom::SETTING_ID;

constexpr int32_t HighestDrawnSeed = 999'999;
constexpr int32_t FirstSlot = 1;
constexpr int32_t LastSlot = 4;

// For lists of settings. A setting that stands there twice keeps its first value.
template <class Values, class Read>
void ReadSettings(BinaryReader& reader, Values& values, std::string_view kind, Read read) {
    const int32_t count = reader.Count();
    for (int32_t i = 0; i < count; ++i) {
        // A byte that matches no enumerator is still kept under its number, and ToBinary writes it
        // back.
        const auto setting = static_cast<SETTING_ID>(reader.Byte());
        // The value is read before emplace decides, so a duplicate's value still leaves the stream
        // and the next entry starts at the right byte. Entries (20, true) and (20, false) leave 20
        // at true.
        if (!values.emplace(setting, read()).second) {
            Log::Warning("[CUSTOM] Trying to deserialize duplicate {} ID: {}", kind, static_cast<int>(setting));
        }
    }
}

// The games that a new one copies from, each read once.
class Sources {
  public:
    explicit Sources(int32_t ownSlot) : ownSlot_(ownSlot) {}

    // None for an empty slot, for the new game's own one, and for one that can't be read.
    const SaveData* Get(int32_t slot) {
        // A setting of 0, which means nothing to copy, falls out here like any other slot outside
        // 1 to 4.
        if (slot < FirstSlot || slot > LastSlot || slot == ownSlot_) return nullptr;
        // The row is made before the slot is read, so a failed read stays there as null and the
        // slot isn't read again.
        const auto [row, isNew] = saves_.try_emplace(slot);
        if (isNew) row->second = SaveData::RetrieveSaveData(slot);
        const SaveData* save = row->second.get();
        return save != nullptr && !save->HasErrors() ? save : nullptr;
    }

  private:
    int32_t ownSlot_;
    // Owns what Get hands out: its raw pointers hold only as long as this object lives.
    std::map<int32_t, std::shared_ptr<SaveData>> saves_;
};

}  // namespace

Custom::Custom() : seed(Random::Fresh().Int(1, HighestDrawnSeed + 1)) {}

Custom::Custom(BinaryReader& reader) {
    active = reader.Bool();
    seed = reader.Int();
    ReadSettings(reader, toggles, "toggle", [&reader] { return reader.Bool(); });
    ReadSettings(reader, variables, "variable", [&reader] { return reader.Int(); });
    const int32_t count = reader.Count(sizeof(int16_t));
    for (int32_t i = 0; i < count; ++i) {
        const int16_t map = reader.Short();
        if (!mapsDisabledFromCapturing.insert(map).second) {
            Log::Warning("[CUSTOM] Trying to deserialize duplicate capture-disabled map ID: {}", map);
        }
    }
}

void Custom::ToBinary(BinaryWriter& writer) const {
    writer.Bool(active);
    writer.Int(seed);
    writer.Count(toggles.size());
    for (const auto& [setting, value] : toggles) {
        writer.Byte(static_cast<uint8_t>(setting));
        writer.Bool(value);
    }
    writer.Count(variables.size());
    for (const auto& [setting, value] : variables) {
        writer.Byte(static_cast<uint8_t>(setting));
        writer.Int(value);
    }
    // Ids that don't fit a short are skipped below, so the count must leave them out too, or a
    // reader would take later bytes for map ids. With 12 and 40000 in the set, the count is 1 and
    // only 12 follows.
    writer.Count(std::ranges::count_if(mapsDisabledFromCapturing, BinaryWriter::FitsShort));
    for (const int32_t map : mapsDisabledFromCapturing) {
        if (BinaryWriter::FitsShort(map)) writer.Short(map);
    }
}

bool Custom::GetToggleIfExistsAndCustomModeIsActive(SETTING_ID setting, bool otherwise) const {
    if (!active) return otherwise;
    const auto found = toggles.find(setting);
    // A stored false wins over a fallback of true; only a missing setting gives the fallback.
    return found == toggles.end() ? otherwise : found->second;
}

int32_t Custom::GetVariableIfExistsAndCustomModeIsActive(SETTING_ID setting, int32_t otherwise) const {
    if (!active) return otherwise;
    const auto found = variables.find(setting);
    // A stored 0 is an answer too: an item limit of 0 stays 0, while a missing one gives the -1
    // that its caller passes.
    return found == variables.end() ? otherwise : found->second;
}

void Custom::ConsiderPermadeadParty() {
    if (!ShouldPermanentlyFaintLumoran() || game_ == nullptr) return;
    // An empty party doesn't count as a lost one.
    if (game_->party.units.empty() || game_->party.FirstLivingUnitIndex() != -1) return;
    if (ShouldLockFileOnGameOver()) {
        // The permadeath toggles stay set and nobody is restored on this path; only the lock is
        // recorded.
        toggles[SETTING_ID::recorded_is_file_perma_locked] = true;
        Log::Info("[CUSTOM] [PERMA-LOCK] Game Over triggered Perma-Lock toggle...");
        return;
    }
    // The challenge is lost. The game goes on without it, and those who were left at home wake up. The map will tell
    // it.
    game_->SetVariable(VariableKeys::LostChallenge, 1);
    // Either toggle alone keeps permadeath on, so both go. Later calls then return at the first
    // check.
    toggles.erase(SETTING_ID::permadeath);
    toggles.erase(SETTING_ID::permadeath_and_lock_file_on_game_over);
    for (const StorageSystem::BoxPtr& box : game_->storage.boxes) {
        for (const UnitPtr& unit : box->units) {
            if (unit) unit->Restore(true);
        }
    }
}

bool Custom::CanUseCapture(int32_t mapID) const {
    // With the rule or the whole mode off, maps noted earlier no longer matter.
    return !ShouldAllowCaptureOnlyOnFirstMapEncounter() || !mapsDisabledFromCapturing.contains(mapID);
}

void Custom::DisableMapFromCapturing(int32_t mapID) {
    // Maps are noted only while the rule is on, and noting one again changes nothing.
    if (ShouldAllowCaptureOnlyOnFirstMapEncounter()) mapsDisabledFromCapturing.insert(mapID);
}

bool Custom::ExecuteDataCopies(SaveData* destination) {
    if (!active || destination == nullptr || hasAnyDataBeenCopiedOnce) return false;
    if (destination->slotNumber < FirstSlot || destination->slotNumber > LastSlot) return false;
    // Must outlive the three pointers below. When they name the same slot, it is loaded once.
    Sources sources(destination->slotNumber);
    const SaveData* storage = sources.Get(GetSlotNumberToCopyStorageFrom());
    const SaveData* party = sources.Get(GetSlotNumberToCopyPartyFrom());
    const SaveData* items = sources.Get(GetSlotNumberToCopyInventoryFrom());
    const int32_t level = GetStartingLevelForPlayerUnits();
    // A level of 0 means no reset, which the copy is told as -1; a level of 5 is passed on as 5.
    const StorageSystem::CustomModeCopyInfo info{.forcedLevelReset = level > 0 ? level : -1,
                                                 .shouldRevertEvolutions = ShouldRevertEvolutionStagesAfterCopying(),
                                                 .destinationSaveData = destination,
                                                 .shouldResetSkills = true};
    // The bag first: cores that don't stay with a copy go into it.
    if (items) {
        destination->inventory = items->inventory;
        destination->inventory.RemoveItemsThatCannotBeCopiedByCustomMode();
        destination->wallet = items->wallet;
        // Counted after the filter and before any unit is copied, so cores that the copies put
        // into the bag are left out.
        variables[SETTING_ID::recorded_count_items_copied_from_another_inventory] = destination->inventory.CountItems();
    }
    // Then the boxes: the party's copies take the free places in them.
    if (storage) {
        destination->storage = StorageSystem(storage->storage, info);
        // Counted before the party moves in, so the two records don't overlap: 30 in the boxes and
        // 6 in the party are recorded as 30 and 6, not 36 and 6.
        variables[SETTING_ID::recorded_count_monsters_copied_from_another_storage] = destination->storage.CountUnits();
    }
    int32_t copied = 0;
    if (party) {
        for (const UnitPtr& unit : party->party.units) {
            destination->storage.DepositAnywhere(StorageSystem::CopyForCustomMode(*unit, &info), true);
            ++copied;
        }
        variables[SETTING_ID::recorded_count_monsters_copied_from_another_party] = copied;
    }
    // An empty party counts as nothing copied. If nothing was copied at all, the flag stays false
    // and a later call goes through these steps again.
    hasAnyDataBeenCopiedOnce = storage || items || copied > 0;
    if (hasAnyDataBeenCopiedOnce) {
        toggles[SETTING_ID::recorded_did_copy_any_data] = true;
    } else {
        toggles.erase(SETTING_ID::recorded_did_copy_any_data);
    }
    return true;
}

void Custom::RemovePermadeathLock() {
    // The rule itself stays on, so the next lost party locks the file again.
    toggles.erase(SETTING_ID::recorded_is_file_perma_locked);
}
