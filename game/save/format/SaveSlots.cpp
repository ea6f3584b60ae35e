/*
 * Leads games between memory and the slot storage of the platform. PerformSaveData turns away a
 * game that must not be kept before the storage is touched, and afterwards informs the witness and
 * the report. RetrieveSaveData prefers a binary game to a JSON one. It returns a save even when
 * reading failed, so the caller has to look at its errors, while null means that there was nothing
 * to read.
 */
#include <algorithm>

#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "game/core/BinaryReader.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveData.h"
#include "game/save/SaveReport.h"
#include "game/save/SlotWitness.h"

// How a game gets into its slot and out again.

namespace {

constexpr std::string_view Disclaimer = "flag-warning-data-compatibility";

void ReadBinary(SaveData& save, SlotStorage& storage) {
    using Report = SaveData::BinaryExtractionReport;
    const int32_t slot = save.slotNumber;
    // No bytes at all and an empty text both end as an error here, because HasBinary had already
    // promised a game.
    const std::optional<std::string> bytes = storage.Read(slot);
    if (!bytes || bytes->empty()) {
        Log::Error("[SaveData] Extraction for slot {} failed. Extracted bytes: {} / Length: 0", slot,
                   bytes ? "none" : "null");
        save.error_hadStreamException = true;
        save.error_streamWasNullOrEmpty = true;
        return;
    }
    BinaryReader reader(*bytes);
    // Success does not mean that all bytes were used. What is left over is judged afterwards and
    // let pass only where the storage is padded.
    const Report report = SaveData::ExtractDataAsBINARY(slot, save, reader);
    if (report != Report::SUCCESS) {
        Log::Error("[SaveData] Extraction for slot {} unsuccessful: {}", slot, SaveData::NameOf(report));
    } else if (reader.Left() > 0 && !storage.IsPadded()) {
        // Only damage makes a game shorter than its file, and what is missing would be missing for good.
        Log::Error("[SaveData] Extraction for slot {} unsuccessful: {} bytes too many", slot, reader.Left());
        save.error_hadStreamException = true;
    } else {
        // Reached only when the whole game was read.
        save.RefreshPlayerGender();
    }
}

// A slot with such a creature could never be read again.
bool AreAllSpeciesKnown(const SaveData& save) {
    // GetData is called through each pointer, and null counts as false. OwnParty is asked besides
    // ForEachUnit, since it is what ToJSON writes as the party.
    bool areKnown = std::ranges::all_of(save.OwnParty().units, &Unit::GetData);
    save.ForEachUnit([&](const Unit& unit) { areKnown = areKnown && unit.GetData() != nullptr; });
    return areKnown;
}

}  // namespace

bool SaveData::PerformSaveData(int32_t slot, SaveData& save, bool performAsBinary) {
    bool isWritten = false;
    // A game that was read in part would otherwise replace the fuller one in the slot.
    if (save.HasErrors()) {
        Log::Error("SaveData: slot #{} is not written, since this game could not be read completely", slot);
    } else if (!AreAllSpeciesKnown(save)) {
        Log::Error("SaveData: slot #{} is not written, since a creature is of no known species", slot);
    } else {
        isWritten = SlotStorage::Current().Write(slot, save, performAsBinary);
    }
    if (isWritten) {
        // The number changes only after success, and before the witness sees the save. A game from
        // slot 1 that could not be written to slot 3 still belongs to slot 1.
        save.slotNumber = slot;
        SlotWitness::link->isWritten(save);
    }
    // Shown for a refused game as well as for a failed or a successful one.
    SaveReport::link->show(isWritten);
    return isWritten;
}

bool SaveData::SaveCurrent(std::optional<int32_t> slot) {
    // Without a running game this is false and no report is shown. Without a given slot the game
    // goes back into its own.
    return current && PerformSaveData(slot.value_or(current->slotNumber), *current);
}

std::shared_ptr<SaveData> SaveData::RetrieveSaveData(int32_t slot) {
    SlotStorage& storage = SlotStorage::Current();
    Log::Info("[RETRIEVE SAVEDATA] - CHECK DATA TYPE... {}", slot);
    if (storage.HasBinary(slot)) {
        Log::Info("[RETRIEVE SAVEDATA] is binary... {}", slot);
        auto save = std::make_shared<SaveData>(slot);
        ReadBinary(*save, storage);
        return save;
    }
    // Reached only when the slot has no binary game.
    const std::string text = storage.HasJSON(slot) ? storage.ReadJSON(slot) : "";
    // A blank text counts as an empty slot and not as a damaged one.
    if (Text::IsBlank(text)) return nullptr;
    Log::Info("[RETRIEVE SAVEDATA] is JSON... {}", slot);
    auto save = std::make_shared<SaveData>(slot);
    if (ExtractDataAsJSON(slot, *save, text)) save->RefreshPlayerGender();
    return save;
}

bool SaveData::DeleteSaveData(int32_t slot) {
    // A slot that is already empty counts as deleted, and the storage isn't asked to remove
    // anything.
    return !DoesSaveDataExist(slot) || SlotStorage::Current().Remove(slot);
}

bool SaveData::DoesSaveDataExist(int32_t slot) {
    const auto [isBinary, isJSON] = CheckSaveDataType(slot);
    return isBinary || isJSON;
}

// Both can be true at once; RetrieveSaveData then takes the binary game.
std::pair<bool, bool> SaveData::CheckSaveDataType(int32_t slot) {
    const SlotStorage& storage = SlotStorage::Current();
    return {storage.HasBinary(slot), storage.HasJSON(slot)};
}

std::filesystem::path SaveData::ComputeDataSavePathForDesktopAndMobile(int32_t slot) {
    return SlotFiles::PathOf(slot);
}

std::string SaveData::GetStringFromBytes(std::string_view bytes) {
    return Digest::ToBase64(bytes);
}

std::optional<std::string> SaveData::GetBytesFromString(std::string_view text) {
    return Digest::FromBase64(text);
}

bool SaveData::MustShowDataCompatibilityDisclaimer() {
    return Settings::GetInt(Disclaimer) == 1;
}

void SaveData::RegisterDataCompatibilityDisclaimerFlag() {
    Settings::SetInt(Disclaimer, 1);
}
