#pragma once

#include <vector>

#include "engine/scene/Fields.h"

// The cliffs that go by while the lift runs: two panels that take turns without end.
class SpecialElevatorScroll : public Registered<SpecialElevatorScroll> {
  public:
    static void Declare(Fields<SpecialElevatorScroll>& fields);
    void Update() override;

    Ref<Object> container;
    std::vector<Ref<Object>> rts;
    Vec2 move{0, 1.5f};  // each frame
};
