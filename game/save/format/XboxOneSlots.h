/*
 * Answers requests for saved games as if nobody were signed in: each of the four operations
 * returns NO_ENGAGEMENT_USER at once and touches no storage. NameOf turns a result into text by
 * using the enum value as an index. The class holds no state, so the calls can come in any order.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class SaveData;

// Saved games on the Xbox One, which belong to the user who is signed in. This edition never has one.
class XboxOneSlots {
  public:
    // The order counts, since NameOf indexes its array with these values; a new one has to go in
    // at the same place in both.
    enum class ExistenceResult { FOUND_DATA, NO_DATA_FOUND, INVALID_STORAGE, NO_ENGAGEMENT_USER };
    enum class WriteResult { WRITE_TO_LOCAL_SUCCESSFUL, INVALID_STORAGE, NO_ENGAGEMENT_USER };
    enum class ReadResultStatus { READ_SUCCESSFUL, INVALID_STORAGE, NO_DATA_FOUND, NO_ENGAGEMENT_USER };
    enum class DeletionResult { DELETE_FROM_LOCAL_SUCCESSFUL, INVALID_STORAGE, NO_ENGAGEMENT_USER };
    struct ReadResult {
        int32_t slotNumber = 0;
        std::optional<std::string> buffer;
        ReadResultStatus status = ReadResultStatus::NO_ENGAGEMENT_USER;
    };

    static ExistenceResult CheckSlotDataExistence(int32_t) { return ExistenceResult::NO_ENGAGEMENT_USER; }
    static WriteResult PerformDataSave(int32_t, const SaveData&) { return WriteResult::NO_ENGAGEMENT_USER; }
    // Status keeps its default and buffer stays empty: slot 3 gives back 3, NO_ENGAGEMENT_USER and
    // no text.
    static ReadResult PerformDataLoad(int32_t slotNumber) { return {.slotNumber = slotNumber}; }
    static DeletionResult PerformDataDeletion(int32_t) { return DeletionResult::NO_ENGAGEMENT_USER; }

    static std::string_view NameOf(ExistenceResult result) {
        constexpr std::string_view Names[] = {"FOUND_DATA", "NO_DATA_FOUND", "INVALID_STORAGE", "NO_ENGAGEMENT_USER"};
        return Names[static_cast<size_t>(result)];
    }
    static std::string_view NameOf(WriteResult result) {
        constexpr std::string_view Names[] = {"WRITE_TO_LOCAL_SUCCESSFUL", "INVALID_STORAGE", "NO_ENGAGEMENT_USER"};
        return Names[static_cast<size_t>(result)];
    }
    // Not the order of ExistenceResult: here INVALID_STORAGE is 1 and NO_DATA_FOUND is 2, so the
    // two can't share an array.
    static std::string_view NameOf(ReadResultStatus status) {
        constexpr std::string_view Names[] = {"READ_SUCCESSFUL", "INVALID_STORAGE", "NO_DATA_FOUND",
                                              "NO_ENGAGEMENT_USER"};
        return Names[static_cast<size_t>(status)];
    }
    static std::string_view NameOf(DeletionResult result) {
        constexpr std::string_view Names[] = {"DELETE_FROM_LOCAL_SUCCESSFUL", "INVALID_STORAGE", "NO_ENGAGEMENT_USER"};
        return Names[static_cast<size_t>(result)];
    }
};
