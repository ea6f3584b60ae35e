/*
 * Switches its object on or off once, when it is created, by the flag for the present edition.
 * PlatformGroup::Choose picks that flag from the five declared fields.
 */
#include "game/foundation/PlatformSpecificActivation.h"

#include "game/foundation/PlatformGroup.h"

void PlatformSpecificActivation::Declare(Fields<PlatformSpecificActivation>& fields) {
    fields("activateOnSwitch", &PlatformSpecificActivation::activateOnSwitch);
    fields("activateOnPS4", &PlatformSpecificActivation::activateOnPS4);
    fields("activateOnXboxOne", &PlatformSpecificActivation::activateOnXboxOne);
    fields("activateOnMobile", &PlatformSpecificActivation::activateOnMobile);
    fields("activateOnStandalone", &PlatformSpecificActivation::activateOnStandalone);
}

void PlatformSpecificActivation::Created() {
    // An edition that Choose does not know gets false, so the object is off there whatever the
    // flags say. With just activateOnMobile set, phones show the object and a PS4 hides it.
    Owner().SetActive(PlatformGroup::Choose<bool>(false, {.standalone = activateOnStandalone,
                                                          .mobile = activateOnMobile,
                                                          .ps4 = activateOnPS4,
                                                          .xboxOne = activateOnXboxOne,
                                                          .switchConsole = activateOnSwitch}));
}
