#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Shows its object only on the kinds of devices that are named.
class PlatformSpecificActivation : public Registered<PlatformSpecificActivation> {
  public:
    static void Declare(Fields<PlatformSpecificActivation>& fields);

    bool activateOnSwitch = false;
    bool activateOnPS4 = false;
    bool activateOnXboxOne = false;
    bool activateOnMobile = false;
    bool activateOnStandalone = false;

    void Created() override;
};
