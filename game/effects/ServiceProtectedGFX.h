#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/scene/Object.h"

// Remembers for a while which folders of effect frames have just been shown, so that a careful clearing of the frames
// leaves them alone. There is one, and it outlives every scene.
class ServiceProtectedGFX : public Component {
  public:
    // Makes it, unless it is there.
    static void Initialize();

    // Adds seconds to a folder's protection; nothing as long as there is no service.
    static void RegisterGFX(std::string_view id, float addedLifespan);
    static bool IsGFXCurrentlyProtected(std::string_view id);

    void Update() override;

  private:
    static Ref<ServiceProtectedGFX> instance;
    std::map<std::string, float, std::less<>> gfxLifespans_;
    float timer_ = 0;
};
