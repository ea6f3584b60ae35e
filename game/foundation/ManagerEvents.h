#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/core/Configuration.h"

// Stands for the touches of phones. The engine hands them out itself, so all that is left to do is to be there.
class ManagerEvents : public Registered<ManagerEvents> {
  public:
    static inline Ref<ManagerEvents> instance;
    void Created() override {
        if (!Configuration::IsGameplayPlatformMobile()) return;
        instance = this;
        Owner().Keep();
    }
};
