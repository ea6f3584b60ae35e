#pragma once

#include "engine/scene/Object.h"

// Gets a player on a phone through what the story opens of the store: the lesson about rewards with its first box, and
// the request for a rating.
struct RewardsPilot {
    // What to tap next; none when there is nothing of the kind, or only something to wait for.
    static const Object* FindTarget();
};
