/*
 * Keeps saves in slot files by handing each task to SlotFiles and turning its answer into a
 * result, in which the fields for remote storage stay false.
 */
#include "game/save/format/DesktopSlots.h"

#include "engine/core/Log.h"
#include "game/core/BinaryWriter.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/SaveData.h"

bool DesktopSlots::DoesSaveDataExistInFileSystem(int32_t slot) {
    return SlotFiles::Exists(slot);
}

DesktopSlots::SteamFileWriteResult DesktopSlots::PerformDataSave(int32_t slot, const SaveData& data) {
    BinaryWriter writer;
    data.ToBinary(writer);
    // An empty reason stands for success.
    const std::string reason = SlotFiles::Write(slot, writer.Bytes());
    if (!reason.empty()) Log::Error("SaveData: failed to write slot #{}: {}", slot, reason);
    return {.writtenToFileSystem = reason.empty()};
}

DesktopSlots::SteamFileReadResult DesktopSlots::RetrieveSaveData(int32_t slot) {
    SteamFileReadResult result;
    result.array = SlotFiles::Read(slot);
    // No value means that nothing could be read, and both flags follow from that.
    result.success = result.fromFileSystem = result.array.has_value();
    return result;
}

DesktopSlots::SteamFileDeletionResult DesktopSlots::DeleteSaveFile(int32_t slot) {
    return {.deletedFromFileSystem = SlotFiles::Remove(slot)};
}
