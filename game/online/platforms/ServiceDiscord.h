#pragma once

#include <cstdint>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// The adapter that would tell Discord what is being played. This edition isn't linked to it.
class ServiceDiscord : public Registered<ServiceDiscord> {
  public:
    static constexpr int64_t CLIENT_ID = 0;  // the game has none there
    static inline Ref<ServiceDiscord> instance;

    static void Initialize() {}
};
