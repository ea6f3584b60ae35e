#pragma once

#include <functional>

#include "Object.h"

// What phones offer beside the saved games: the way to their copies in the cloud, and now and then the wish for a
// rating in the store. The room that talks to accounts and stores fills these in; until then neither shows.
struct PhoneServices {
    // Makes the button of the cloud on a screen.
    static inline Object* (*createCloudShortcut)(Object& screen, std::function<void()> pressed) = nullptr;

    class Prompt : public Component {
      public:
        virtual void UpdateControl() = 0;
    };
    // Told at every opening of the saved games. Gives the open prompt when it is time to ask, or none.
    static inline Prompt* (*considerRating)(Object& screen, std::function<void()> closed) = nullptr;
};
