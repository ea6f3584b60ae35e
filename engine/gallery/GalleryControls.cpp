/*
 * Reports the latest thing done to the controls in one label. Button, slider and toggle do so
 * through callbacks, while the text fields are compared on each update.
 */
#include "engine/gallery/GalleryControls.h"

#include <fmt/format.h>

void GalleryControls::Declare(Fields<GalleryControls>& fields) {
    fields("said", &GalleryControls::said_);
    fields("button", &GalleryControls::button_);
    fields("locked", &GalleryControls::locked_);
    fields("slider", &GalleryControls::slider_);
    fields("toggle", &GalleryControls::toggle_);
    fields("field", &GalleryControls::field_);
    fields("secret", &GalleryControls::secret_);
}

void GalleryControls::Created() {
    button_->OnClick([this] { said_->SetText(fmt::format("Pressed {} times", ++presses_)); });
    locked_->SetInteractable(false);
    slider_->SetValueSilently(3);
    slider_->OnChange([this](float value) { said_->SetText(fmt::format("The slider says {}", value)); });
    toggle_->OnChange([this](bool on) { said_->SetText(on ? "The toggle is on" : "The toggle is off"); });
}

void GalleryControls::Update() {
    // The secret field counts only while it has the focus.
    const std::string& typed = secret_->HasFocus() ? secret_->Text() : field_->Text();
    // Without this check the typed text would overwrite the other controls' reports on each
    // update.
    if (typed == typed_) return;
    typed_ = typed;
    said_->SetText(fmt::format("You wrote {}", typed));
}
