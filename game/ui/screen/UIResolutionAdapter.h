#pragma once

#include <string>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Changes its object as the table of screen shapes says for its element: sizes, places, grid cells, the canvas's scale.
class UIResolutionAdapter : public Registered<UIResolutionAdapter> {
  public:
    static void Declare(Fields<UIResolutionAdapter>& fields);
    std::string elementName;
    void Created() override;
};
