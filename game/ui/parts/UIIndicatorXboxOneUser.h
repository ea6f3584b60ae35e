#pragma once

#include "engine/text/Label.h"

// The little window that names the signed-in player of the Xbox One edition.
class UIIndicatorXboxOneUser : public Registered<UIIndicatorXboxOneUser> {
  public:
    static void Declare(Fields<UIIndicatorXboxOneUser>& fields);
    static Ref<UIIndicatorXboxOneUser> instance;
    static void SetVisible(bool visible);

    Ref<Object> window;
    Ref<Label> label;
};
