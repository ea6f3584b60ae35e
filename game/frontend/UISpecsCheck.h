#pragma once

#include "engine/scene/Fields.h"
#include "game/core/Configuration.h"

// Tells whether a device is as strong as the game wishes. What a device doesn't report, or the game doesn't ask for,
// never counts against it.
class UISpecsCheck : public Registered<UISpecsCheck> {
  public:
    static bool DoesPlatformHaveRecommendedRAM() {
        return IsEnough(Configuration::GetTotalSystemRAM(), Configuration::GetRecommendedRAM());
    }
    static bool DoesPlatformHaveRecommendedOSVersion() {
        return IsEnough(Configuration::GetSystemOSVersion(), AnyOSVersion);
    }

  private:
    static constexpr int32_t AnyOSVersion = 0;
    static bool IsEnough(int32_t found, int32_t recommended) {
        return recommended <= 0 || found <= 0 || found >= recommended;
    }
};
