#pragma once

#include <cstdint>
#include <optional>
#include <string>

class SaveData;

// Saved games on desktops, as the platform's own service keeps them: in its remote storage, which this edition can't
// reach, and in the same files that phones write.
class DesktopSlots {
  public:
    enum class SteamRemoteStorageExistenceResult {
        FOUND,
        NOT_FOUND,
        CANNOT_CONNECT_TO_STEAM,
        STEAM_MANAGER_NOT_INITIALIZED
    };
    struct SteamFileWriteResult {
        bool writtenToRemoteStorage = false;
        bool writtenToFileSystem = false;
    };
    struct SteamFileReadResult {
        std::optional<std::string> array;
        bool success = false;
        bool fromRemoteStorage = false;
        bool fromFileSystem = false;
    };
    struct SteamFileDeletionResult {
        bool deletedFromRemoteStorage = false;
        bool deletedFromFileSystem = false;
        bool deletedFromPlayerPrefs = false;
    };

    static SteamRemoteStorageExistenceResult DoesSaveDataExistInSteamRemoteStorage(int32_t) {
        return SteamRemoteStorageExistenceResult::STEAM_MANAGER_NOT_INITIALIZED;
    }
    static bool DoesSaveDataExistInFileSystem(int32_t slot);
    static SteamFileWriteResult PerformDataSave(int32_t slot, const SaveData& data);
    static SteamFileReadResult RetrieveSaveData(int32_t slot);
    static SteamFileDeletionResult DeleteSaveFile(int32_t slot);
};
