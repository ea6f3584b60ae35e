#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Grows, with all that lies in it, where the screen is larger than what was painted, so that no window sees past it.
class ScreenCover : public Registered<ScreenCover> {
  public:
    static void Declare(Fields<ScreenCover>& fields);

    Vec2 painted;  // how far it reaches around its middle; none: as far as its object

    void Created() override;
    void Update() override;

  private:
    Vec2 usualScale_;
    Vec2 knownScreen_;
};
