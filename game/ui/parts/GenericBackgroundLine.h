#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// A decorative strip of equal parts that wanders to the right without an end.
class GenericBackgroundLine : public Registered<GenericBackgroundLine> {
  public:
    static void Declare(Fields<GenericBackgroundLine>& fields);

    std::vector<Ref<Object>> parts;  // in a row, from the left
    float partLength = 0;
    Vec2 movement{2.5f, 0};  // in each of the frames that the edition aims at

    void Started() override;
    void Update() override;

  private:
    void Step();
    Ref<Object> firstPart_;  // the leftmost one
    float deadLocationX_ = 0;
};
