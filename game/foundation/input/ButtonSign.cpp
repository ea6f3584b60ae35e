#include "game/foundation/input/ButtonSign.h"

#include "game/foundation/input/PlayerDevice.h"

void ButtonSign::Declare(Fields<ButtonSign>& fields) {
    fields("button", &ButtonSign::button_);
}

void ButtonSign::SetButton(std::string_view button) {
    if (button == button_) return;
    button_ = button;
    Refresh();
}

// Without a sign there is nothing to see, rather than a plain box.
void ButtonSign::Refresh() {
    Image* image = Owner().Get<Image>();
    if (image == nullptr) return;
    const SpritePtr picture = PlayerDevice::PictureOf(button_);
    image->SetEnabled(picture != nullptr);
    if (picture != nullptr) image->SetSprite(picture);
}
