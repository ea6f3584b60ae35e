#pragma once

#include <string>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// A stick on the map itself. A direction that is set here moves the hero like a button, until the map resets it. It
// reads no touches: phones have the touch interface for that.
class JoystickLayer : public Registered<JoystickLayer> {
  public:
    static void Declare(Fields<JoystickLayer>& fields) {
        fields("joystickBase", &JoystickLayer::joystickBase);
        fields("joystickThumb", &JoystickLayer::joystickThumb);
    }

    void Reset() {
        isPressing = false;
        joystickBase->SetActive(false);
        originPosition = {};
        Rect().SetWorldPosition({});
        joystickThumb->Rect().SetPosition({});
        directionString.clear();
    }

    bool isPressing = false;
    Vec2 originPosition;
    Ref<Object> joystickBase, joystickThumb;
    Ref<Object> playerTransform;
    std::string directionString;  // "up", "down", "left", "right", or empty
};
