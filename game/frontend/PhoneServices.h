#pragma once

#include <functional>

#include "engine/scene/Object.h"
#include "game/core/UpwardLink.h"
#include "game/overworld/MapScreen.h"

// What phones offer beside the saved games: the way to their copies in the cloud, and now and then the wish for a
// rating in the store.
struct PhoneServices {
    // Makes the button of the cloud on a screen.
    UpwardCall<Object*(Object& screen, std::function<void()> pressed)> createCloudShortcut;

    // Told at every opening of the saved games. Gives the open prompt when it is time to ask, or none.
    UpwardCall<MapScreen*(Object& screen, std::function<void()> closed)> considerRating;
    static UpwardLink<PhoneServices> link;
};
inline UpwardLink<PhoneServices> PhoneServices::link{"PhoneServices"};
