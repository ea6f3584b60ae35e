#pragma once

#include <string>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Scales its object, or its canvas, as the device's entry among the older profiles says (see ResolutionProfiles).
class UIAdapter : public Registered<UIAdapter> {
  public:
    static void Declare(Fields<UIAdapter>& fields);
    std::string elementName;
    void Started() override;
};
