#pragma once

#include "engine/core/Time.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Turns its object for ever.
class Spinner : public Registered<Spinner> {
  public:
    static void Declare(Fields<Spinner>& fields) { fields("rate", &Spinner::rate); }
    float rate = 0;  // degrees a second

    void Update() override { Rect().SetRotation(Rect().Rotation() + rate * Time::Delta()); }
};
