#pragma once

#include <functional>

#include "MapScreen.h"
#include "Object.h"

// What phones offer beside the saved games: the way to their copies in the cloud, and now and then the wish for a
// rating in the store. The online library fills these in.
struct PhoneServices {
    // Makes the button of the cloud on a screen.
    static inline Object* (*createCloudShortcut)(Object& screen, std::function<void()> pressed) = nullptr;

    // Told at every opening of the saved games. Gives the open prompt when it is time to ask, or none.
    static inline MapScreen* (*considerRating)(Object& screen, std::function<void()> closed) = nullptr;
};
