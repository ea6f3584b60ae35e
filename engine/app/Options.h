#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/graphics/Screen.h"

// What the command line asks for. Empty texts leave the choice to the game.
struct Options {
    std::string edition;   // the platform string, "mobile-android"
    std::string language;  // "en", "es", "ja" ...
    int width = 0;         // of the window; 0 for one that suits the display
    int height = 0;
    Screen::Insets safeArea;
    std::optional<int64_t> seed;
    std::string saves;
    bool newGame = false;
    int loadSlot = 0;
    std::string show;
    std::string tour;
    std::string pictures = "pictures";
    std::string sound;
    enum class Delivery { Ready, Slow, Wifi, Fail } delivery = Delivery::Ready;
    std::string store;               // how the local store answers
    std::string service;             // the address of accounts and vouchers
    std::vector<std::string> flags;  // the game knows what they mean
    bool fast = false;
    bool noDraw = false;
    bool verbose = false;
    bool acceptScreens = false;

    // Nobody plays: time goes in fixed steps, devices are not heard, and two runs are the same to the last pixel.
    bool IsScripted() const { return fast || !tour.empty(); }

    // Reads the words of the command line, after those that its tour wants. Gives the exit status when the program has
    // nothing more to do: after --help, and after a word that it does not know.
    std::optional<int> Read(int count, char** words);
    static std::string Help();

  private:
    std::optional<int> ReadWords(const std::vector<std::string>& words);
};
