/*
 * Turns frame times into whole seconds of playtime on the current game.
 */
#include "game/foundation/PlaytimeClock.h"

#include "engine/core/Time.h"
#include "engine/graphics/Window.h"
#include "game/save/Amounts.h"
#include "game/save/SaveData.h"

bool PlaytimeClock::Tick() {
    SaveData* game = SaveData::current.get();
    if (game == nullptr || Window::IsMinimized()) return false;
    timer_ += Time::Delta();
    if (timer_ < 1) return false;
    // Subtracting keeps the rest: 2.5 leaves 1.5, so the next frame counts a second too.
    timer_ -= 1;
    game->playtimeSeconds = Amounts::Add(game->playtimeSeconds, 1);
    return true;
}
