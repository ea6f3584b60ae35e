/*
 * Turns a key's place on an English keyboard into what is printed there, by pretended letters if
 * there are any, otherwise by SDL's present layout.
 */
#include "engine/input/PrintedKeys.h"

#include <SDL2/SDL.h>

namespace {

std::string pretendedLetters;
int number = 0;

}  // namespace

std::string PrintedKeys::On(std::string_view key) {
    const std::string name(key);
    if (!pretendedLetters.empty()) {
        // With "AZERTY" pretended, "W" is found at 1 and gives "Z"; "F5" gets npos, fails the
        // comparison and keeps its name.
        const size_t place = key.size() == 1 ? English.find(key) : English.npos;
        return place < pretendedLetters.size() ? pretendedLetters.substr(place, 1) : name;
    }
    const SDL_Keycode printed = SDL_GetKeyFromScancode(SDL_GetScancodeFromName(name.c_str()));
    return printed > SDLK_SPACE && printed < SDLK_DELETE ? SDL_GetKeyName(printed) : name;
}

int PrintedKeys::ChangeNumber() {
    return number;
}

void PrintedKeys::Pretend(std::string_view letters) {
    pretendedLetters = letters;
    Changed();
}

void PrintedKeys::Changed() {
    ++number;
}
