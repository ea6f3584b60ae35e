#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

class SaveData;

// The way to the saved games of the Switch edition. This build is not linked with that console's storage, so there are
// none, and none can be written.
class SaveDataHandlerSwitch {
  public:
    static std::pair<bool, bool> CheckDataType(int32_t slot) {
        return {CheckExistsBINARY(slot), CheckExistsJSON(slot)};
    }
    static bool CheckExistsBINARY(int32_t) { return false; }
    static bool CheckExistsJSON(int32_t) { return false; }
    static bool ExecuteDeleteBINARY(int32_t) { return false; }
    static bool ExecuteDeleteJSON(int32_t) { return false; }
    static bool ExecuteSaveToBINARY(int32_t, const SaveData&) { return false; }
    static bool ExecuteSaveToJSON(int32_t, const SaveData&) { return false; }
    static std::optional<std::string> ExecuteLoadFromBINARY(int32_t) { return std::nullopt; }
    static std::optional<std::string> ExecuteLoadFromJSON(int32_t) { return std::nullopt; }
};
