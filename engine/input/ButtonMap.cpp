/*
 * Turns the ups and downs of keys, pad parts and scripted presses into the state of named buttons.
 * Down and Up find or add the part in parts_, then enter its index into the lists of the buttons
 * it feeds or take it out. Parts are never removed, so those indices stay good. BeginFrame has to
 * run before a frame's first Down, because it drops the last frame's presses. Consuming marks the
 * part and not the button, so one key that feeds two buttons is used up for both.
 */
#include "engine/input/ButtonMap.h"

#include <algorithm>
#include <utility>

#include "engine/core/Text.h"

namespace {

bool Contains(const std::vector<std::string>& names, std::string_view name) {
    return std::ranges::any_of(names, [&](const std::string& one) { return Text::EqualsIgnoringCase(one, name); });
}

}  // namespace

// Parts keep their state here: a key that is held during the change feeds no new button until it
// is let go and pressed again, as Down ignores held parts.
void ButtonMap::Bind(std::vector<Input::Binding> bindings) {
    buttons_.clear();
    for (Input::Binding& binding : bindings) buttons_.push_back({std::move(binding), {}, {}});
}

std::vector<std::string> ButtonMap::Names() const {
    std::vector<std::string> names;
    for (const Button& button : buttons_) names.push_back(button.binding.button);
    return names;
}

// Lists first, flags second: the first loop still needs `postponed`, which the second one turns
// into this frame's press.
void ButtonMap::BeginFrame() {
    for (Button& button : buttons_)
        std::erase_if(button.pressedBy, [this](int part) { return !parts_[part].postponed; });
    for (Part& part : parts_) {
        part.released = part.consumed = false;
        part.pressed = std::exchange(part.postponed, false);
    }
}

void ButtonMap::Down(Kind kind, int device, std::string_view name, bool muted) {
    const int index = IndexOf(kind, device, name);
    // Taken after IndexOf, which may grow parts_ and move it.
    Part& part = parts_[index];
    if (part.held) return;
    part.held = part.pressed = true;
    part.muted = muted;
    if (muted) return;
    if (kind == Kind::Script && Find(name) == nullptr) buttons_.push_back({{std::string(name), {}, {}}, {}, {}});
    for (Button& button : buttons_) {
        if (!Feeds(part, button.binding)) continue;
        // With Return down and then a pad's "a", heldBy is {0, 1} but pressedBy only {0}; the
        // button is held until both are up.
        if (button.heldBy.empty()) button.pressedBy.push_back(index);
        button.heldBy.push_back(index);
    }
}

// Leaves pressedBy alone, so that a tap within one frame isn't lost.
void ButtonMap::Up(Kind kind, int device, std::string_view name) {
    const int index = IndexOf(kind, device, name);
    if (!parts_[index].held) return;
    parts_[index].held = false;
    parts_[index].released = true;
    Release(index);
}

void ButtonMap::ReleaseDevice(Kind kind, int device) {
    for (const Part& part : std::vector(parts_))
        if (part.kind == kind && part.device == device) Up(kind, device, part.name);
}

// `held` stays true, so Down goes on ignoring these keys until a real Up; the Down after that sets
// `muted` anew.
void ButtonMap::MuteKeys() {
    for (int i = 0; i < static_cast<int>(parts_.size()); ++i) {
        if (parts_[i].kind != Kind::Key || !parts_[i].held) continue;
        parts_[i].muted = true;
        Release(i);
        for (Button& button : buttons_) std::erase(button.pressedBy, i);
    }
}

void ButtonMap::Release(int part) {
    for (Button& button : buttons_) std::erase(button.heldBy, part);
}

bool ButtonMap::Pressed(std::string_view name) const {
    const Button* button = Find(name);
    return button != nullptr &&
           std::ranges::any_of(button->pressedBy, [&](int part) { return !parts_[part].consumed; });
}

// A press that was let go within one frame still counts as held in it.
bool ButtonMap::Held(std::string_view name) const {
    const Button* button = Find(name);
    return button != nullptr && (!button->heldBy.empty() || !button->pressedBy.empty());
}

bool ButtonMap::AnyPressed() const {
    return std::ranges::any_of(buttons_, [&](const Button& button) { return Pressed(button.binding.button); });
}

void ButtonMap::Consume(std::string_view name) {
    if (const Button* button = Find(name))
        for (const int part : button->pressedBy) parts_[part].consumed = true;
}

void ButtonMap::ConsumeKey(std::string_view key) {
    for (Part& part : parts_)
        if (part.kind == Kind::Key && Text::EqualsIgnoringCase(part.name, key)) part.consumed = true;
}

// Hides the presses from the rest of this frame by consuming them. What was consumed before isn't
// carried over, and a second call in the same frame changes nothing.
void ButtonMap::Postpone() {
    for (Part& part : parts_) {
        part.postponed |= part.pressed && !part.consumed;
        part.consumed |= part.postponed;
    }
}

// The pointer is good until a new part is added.
const ButtonMap::Part* ButtonMap::FindKey(std::string_view key) const {
    for (const Part& part : parts_)
        if (part.kind == Kind::Key && Text::EqualsIgnoringCase(part.name, key)) return &part;
    return nullptr;
}

std::string ButtonMap::FirstPart(Kind kind, std::string_view name) const {
    const Button* button = Find(name);
    if (button == nullptr) return "";
    const std::vector<std::string>& parts = kind == Kind::Key ? button->binding.keys : button->binding.pads;
    return parts.empty() ? "" : parts.front();
}

const ButtonMap::Button* ButtonMap::Find(std::string_view name) const {
    const auto found =
        std::ranges::find(buttons_, name, [](const Button& one) -> const std::string& { return one.binding.button; });
    return found == buttons_.end() ? nullptr : &*found;
}

int ButtonMap::IndexOf(Kind kind, int device, std::string_view name) {
    for (size_t i = 0; i < parts_.size(); ++i)
        if (parts_[i].kind == kind && parts_[i].device == device && Text::EqualsIgnoringCase(parts_[i].name, name))
            return static_cast<int>(i);
    parts_.push_back({kind, device, std::string(name)});
    return static_cast<int>(parts_.size()) - 1;
}

bool ButtonMap::Feeds(const Part& part, const Input::Binding& binding) {
    switch (part.kind) {
        case Kind::Key:
            return Contains(binding.keys, part.name);
        case Kind::Pad:
            return Contains(binding.pads, part.name);
        case Kind::Script:
            return binding.button == part.name;
    }
    return false;
}
