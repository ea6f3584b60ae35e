/*
 * Holds three names as registered fields, with defaults that stand until something sets them.
 */
#pragma once

#include <string>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Names the controller maps that the Switch edition chooses between.
class RewiredNintendoSwitchAdapter : public Registered<RewiredNintendoSwitchAdapter> {
  public:
    // Ties each name to its member; a member that is renamed here needs its pointer changed, while
    // the quoted name can stay.
    static void Declare(Fields<RewiredNintendoSwitchAdapter>& fields) {
        fields("mapCategory", &RewiredNintendoSwitchAdapter::mapCategory);
        fields("normalLayout", &RewiredNintendoSwitchAdapter::normalLayout);
        fields("switchLayout", &RewiredNintendoSwitchAdapter::switchLayout);
    }

    std::string mapCategory = "Default";
    std::string normalLayout = "Default";
    std::string switchLayout = "nintendo-switch";
};
