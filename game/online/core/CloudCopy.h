#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "game/online/core/CloudBlob.h"
#include "game/online/core/GameCenter.h"

// The copy of the four save slots in the player's account. Nothing here changes a local slot (see SlotRestore), and
// nothing is kept between calls. A callback may be left out.
class CloudCopy {
  public:
    static constexpr std::string_view Key = "cloud_data_lumoran_sundermoor";
    // Beside it: the sum of that text, and when each of its stories was written. Copies of other programs have none, or
    // that of an earlier copy, and a backend that refuses a second key does without.
    static constexpr std::string_view TimesKey = "cloud_data_lumoran_sundermoor_times";

    using CloudSaveUploadResult = std::function<void(bool uploadRequestSuccessful, bool accountsMatched)>;
    using CloudSaveFetchResult = std::function<void(bool requestSuccessful, const CloudBlob::Content& content)>;

    // What the cloud held when the player agreed to replace it. When another device has sent its stories up since, they
    // stay, and `hasChanged` is told in place of the callback. The backend takes no condition with a write, so it is
    // asked right before.
    struct Agreement {
        uint64_t sum = 0;
        std::function<void()> hasChanged;
    };

    // Only to the linked account, and only when every local slot can be read: a damaged one must not replace its copy.
    static void UploadSaveDataToCloud(CloudSaveUploadResult callback, std::optional<Agreement> agreement = {});
    static bool CanReadLocalSlots();
    static void FetchCloudData(CloudSaveFetchResult callback);

    // For developers: they ask nothing about the account.
    static void DeleteCloudData();
    static void UploadCorruptedSaveData();
    static void UploadBytes(std::string_view bytes);

    // Of several copies that Game Center holds, the latest stays.
    static void ExecuteSaveGameConflictResolution(const std::vector<GameCenter::SavedGame>& fetchedGames,
                                                  std::function<void(bool resolved)> callback);
};
