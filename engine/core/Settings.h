#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// What this device remembers beside the saved games: a small store of texts, whole numbers and switches in one file of
// the persistent folder, readable by its owner alone. Changes reach the disk with Save(), and at the program's end.
class Settings {
  public:
    static bool Has(std::string_view key);
    static std::string GetText(std::string_view key, std::string_view otherwise = "");
    static int32_t GetInt(std::string_view key, int32_t otherwise = 0);
    static bool GetBool(std::string_view key, bool otherwise = false);

    static void SetText(std::string_view key, std::string_view value);
    static void SetInt(std::string_view key, int32_t value);
    static void SetBool(std::string_view key, bool value);
    static void Remove(std::string_view key);

    // False when the file could not be written; the old one is then unharmed.
    static bool Save();
    // Forgets what is in memory and reads the file again. Each damaged one is kept, and what can be read of it goes on.
    static void Reload();
    // Goes on with another file of the persistent folder, in place of "settings.json". What was not saved is forgotten.
    static void UseFile(std::string name);
};
