#pragma once

#include <string>

#include "engine/scene/Image.h"

// Keeps its object's image at the sign of a button, as it is called on the device that the player used last.
class ButtonSign : public Registered<ButtonSign> {
  public:
    static void Declare(Fields<ButtonSign>& fields);

    const std::string& GetButton() const { return button_; }
    void SetButton(std::string_view button);
    void Refresh();

    void Created() override { Refresh(); }

  private:
    std::string button_ = "ACTION";  // as PlayerDevice knows it
};
