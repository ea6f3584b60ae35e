/*
 * Shows the state of the input devices. Created makes one object for each button the input knows,
 * and Update colours these by whether they are held and rewrites the report below. The object's
 * name is the link between the two: it is also the name that Input is asked for.
 */
#include "engine/gallery/GalleryDevices.h"

#include <fmt/format.h>

#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Image.h"

namespace {

constexpr Color Held{1, 0.78f, 0.35f};

}  // namespace

void GalleryDevices::Declare(Fields<GalleryDevices>& fields) {
    fields("buttons", &GalleryDevices::buttons_);
    fields("button", &GalleryDevices::button_);
    fields("report", &GalleryDevices::report_);
}

void GalleryDevices::Created() {
    for (const std::string& name : Input::ButtonNames()) {
        // The pattern is copied, named and labelled first, and only the copy is switched on.
        Object& button = button_->Clone(buttons_.Get());
        button.SetName(name);
        button.Find("label")->Get<Label>()->SetText(name);
        button.SetActive(true);
    }
}

void GalleryDevices::Update() {
    for (const Object* button : buttons_->Children()) {
        // The default colour takes the highlight off once the button is released.
        button->Get<Image>()->SetColor(Input::Held(button->Name()) ? Held : Color());
        if (Input::Pressed(button->Name())) lastPressed_ = button->Name();
    }
    const std::string report = Report();
    // The report is composed on each update, but the label is touched only when the words differ.
    if (report_->GetText() != report) report_->SetText(report);
}

std::string GalleryDevices::Report() const {
    std::string report = fmt::format("Last pressed: {}\nLeft stick: {:.2f}, {:.2f}\nFingers:", lastPressed_,
                                     Input::Axis("JOYSTICK-LEFT-X"), Input::Axis("JOYSTICK-LEFT-Y"));
    for (const Touch& touch : Input::Touches())
        report += fmt::format(" {} at {:.0f}, {:.0f}", touch.finger, touch.position.x, touch.position.y);
    report += "\nControllers:";
    for (const Input::Controller& controller : Input::Controllers()) report += " " + controller.name;
    return report + fmt::format("\nScreen: {:.0f} x {:.0f}, {}, {}", Screen::Size().x, Screen::Size().y,
                                Screen::SystemLanguage(), Screen::OperatingSystem());
}
