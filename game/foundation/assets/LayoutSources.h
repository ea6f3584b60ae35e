#pragma once

#include <string_view>

#include "game/foundation/assets/LayoutAsset.h"

// The layouts of a working copy, as they stand in content/ right now: what has just been saved shows the next time it
// is opened, without being packed. Elsewhere there are none.
class LayoutSources {
  public:
    // "screens" and "ui-title" for content/screens/ui-title.ui.json.
    static LayoutAsset Find(std::string_view folder, std::string_view name);
};
