#pragma once

#include "engine/scene/Fields.h"
#include "engine/text/Label.h"

// The button that skips a scene, on phones and consoles. The scene shows it and polls it.
class UIShortcutSkip : public Registered<UIShortcutSkip> {
  public:
    static void Declare(Fields<UIShortcutSkip>& fields) {
        fields("label", &UIShortcutSkip::label);
        fields("buttonBase", &UIShortcutSkip::buttonBase);
    }

    Ref<Label> label;
    Ref<Object> buttonBase;
};
