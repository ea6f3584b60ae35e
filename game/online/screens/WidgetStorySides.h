#pragma once

#include <vector>

#include "engine/text/Label.h"
#include "game/online/core/StorySide.h"

// Both sides' stories, page by page, in the question whether one side may replace the other. What would be lost has a
// blot.
class WidgetStorySides : public Registered<WidgetStorySides> {
  public:
    static void Declare(Fields<WidgetStorySides>& fields);

    enum class Goes { Here, Cloud };
    void Show(const StorySide& here, const StorySide& cloud, Goes goes);

    std::vector<Ref<Label>> here, cloud;
    std::vector<Ref<Object>> hereBlots, cloudBlots;
};
