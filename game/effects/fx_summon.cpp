/*
 * Plays the light and sound of a summoning. The edition chooses the picture series, its place and
 * its size, while the sound is the same everywhere.
 */
#include "game/effects/fx_summon.h"

#include "game/core/Configuration.h"

const char* fx_summon::Folder() {
    return Configuration::IsGameplayPlatformMobile() ? "_normal_summon" : "_normal_summon_lightning";
}

void fx_summon::Execute() {
    if (Configuration::IsGameplayPlatformMobile()) {
        Spawn({.name = Folder(), .y = -290, .scaleX = 1.25f, .scaleY = 1.25f, .speed = 0.027f, .pivotY = 0});
    } else {
        Spawn({.name = Folder(), .y = -380, .scaleX = 1.65f, .scaleY = 1.65f, .pivotY = 0});
    }
    Sound(0.1f, "spawn", false);
}
