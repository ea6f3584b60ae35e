#pragma once

#include <string_view>

#include "engine/scene/Object.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"

// A line of text that slides in from the side and out at the top, or stays. It outlives its scene.
class UINotificationGeneric : public Registered<UINotificationGeneric> {
  public:
    static void Declare(Fields<UINotificationGeneric>& fields);
    enum class Stays { ForAWhile, ForGood };
    void Show(std::string_view message, float duration, Stays stays);

    Ref<Object> window;
    Ref<Label> label;

    void Created() override { Owner().Keep(); }
};
