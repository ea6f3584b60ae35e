#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/text/Label.h"

// Shows the colour grading of the present map and changes it with the direction keys. Nothing is stored: what looks
// good is copied into content/data/postprocessing.json by hand. Without a map, or with post-processing off, it is
// blank.
class UIDebugPostprocessing : public Registered<UIDebugPostprocessing> {
  public:
    static void Declare(Fields<UIDebugPostprocessing>& fields);
    static inline Ref<UIDebugPostprocessing> instance;

    void Redraw();

    std::vector<Ref<Label>> labels;
    Ref<Label> mapLabel;

    void Started() override;
    void Update() override;

  private:
    int32_t index_ = 0;
};
