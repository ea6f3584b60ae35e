#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/Input.h"

// Which named buttons are down, and what holds them down: keys, parts of controllers, or a script. A button counts as
// pressed when the first of its parts goes down, however many of them follow.
class ButtonMap {
  public:
    enum class Kind : uint8_t { Key, Pad, Script };

    struct Part {
        Kind kind;
        int device;  // several controllers may each have an "a"
        std::string name;
        bool held = false;
        bool pressed = false;
        bool released = false;
        bool muted = false;     // went down while someone typed: feeds no button until it is pressed anew
        bool consumed = false;  // this frame's press
        bool postponed = false;
    };

    void Bind(std::vector<Input::Binding> bindings);
    std::vector<std::string> Names() const;

    void BeginFrame();
    void Down(Kind kind, int device, std::string_view name, bool muted = false);
    void Up(Kind kind, int device, std::string_view name);
    void ReleaseDevice(Kind kind, int device);
    // Whatever keys are down now let go of their buttons.
    void MuteKeys();

    bool Pressed(std::string_view button) const;
    bool Held(std::string_view button) const;
    bool AnyPressed() const;
    void Consume(std::string_view button);
    void ConsumeKey(std::string_view key);
    // This frame's presses are those of the next one instead.
    void Postpone();

    const Part* FindKey(std::string_view key) const;
    // The first key, or part of a controller, that feeds a button; empty for none.
    std::string FirstPart(Kind kind, std::string_view button) const;
    const std::vector<Part>& Parts() const { return parts_; }

  private:
    struct Button {
        Input::Binding binding;
        std::vector<int> heldBy;     // indices of parts
        std::vector<int> pressedBy;  // in this frame
    };
    const Button* Find(std::string_view name) const;
    int IndexOf(Kind kind, int device, std::string_view name);
    static bool Feeds(const Part& part, const Input::Binding& binding);
    void Release(int part);

    std::vector<Button> buttons_;
    std::vector<Part> parts_;  // all that were ever down
};
