#pragma once

#include <string>
#include <string_view>

// What is printed on the player's keyboard. Keys that print something go by their place on an English one, so that
// those which belong together lie so on every other one: its W walks up wherever it is called Z.
struct PrintedKeys {
    // "Z" for "W" on a French one. Other alphabets have English letters beside theirs.
    static std::string On(std::string_view key);
    // Grows whenever the player changes it.
    static int ChangeNumber();

    // For scripted runs: what is printed in place of these. Nothing for the real keyboard.
    static constexpr std::string_view English = "QWERTYUIOPASDFGHJKLZXCVBNM";
    static void Pretend(std::string_view letters);

    // Called by Input when the system reports a change.
    static void Changed();
};
