#pragma once

#include "game/core/UpwardLink.h"

// What menus ask of the map that they lie over.
struct MapBehindMenus {
    UpwardCall<void(float seconds, float target)> blur;
    UpwardCall<void(float seconds)> unblur;
    UpwardCall<void()> openWarpstoneMenu;
    UpwardCall<void()> openStorageMenu;
    static UpwardLink<MapBehindMenus> link;
};
inline UpwardLink<MapBehindMenus> MapBehindMenus::link{"MapBehindMenus"};
