#pragma once

#include "engine/scene/Fields.h"

// The trophies of the PS4 edition. This build is not linked with that console's service, so unlocking one has no
// effect.
class AchievementsHandlerPS4 : public Registered<AchievementsHandlerPS4> {
  public:
    static inline Ref<AchievementsHandlerPS4> instance;
    bool initialized = false;

    void UnlockTrophy(int32_t) {}
    void Created() override { instance = this; }
};
