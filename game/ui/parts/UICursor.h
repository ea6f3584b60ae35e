#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

// The arrow beside the chosen entry of a menu, which nudges towards it again and again.
class UICursor : public Registered<UICursor> {
  public:
    static void Declare(Fields<UICursor>& fields) { fields("arrow", &UICursor::arrow); }
    Ref<Object> arrow;

    void Reset(float x, float y);
    void Disable();

  private:
    Tween sequence_;
};
