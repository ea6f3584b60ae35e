#pragma once

#include <string>

#include "Component.h"
#include "Fields.h"
#include "Label.h"
#include "Pointer.h"

// One line of text that the player types, with the composition of input methods. While it has the focus, keys reach
// nobody else (Return and Escape can still be asked for as raw keys).
class TextField : public Registered<TextField>, public TouchReceiver {
  public:
    static void Declare(Fields<TextField>& fields);

    Ref<Label> label;
    Ref<Label> placeholder;  // shown while it is empty
    Ref<Object> caret;
    int maxLength = 0;  // 16-bit units; 0 for no limit
    bool isMasked = false;
    bool selectsAllOnFocus = true;

    const std::string& Text() const { return text_; }
    void SetText(std::string_view text);
    void Focus();
    void FocusWithoutSelecting();
    void Release();
    bool HasFocus() const;
    static TextField* Focused();

    void Started() override;
    void Update() override;
    void Disabled() override;
    void TouchEnded(const Event& event, bool clicked) override;

  private:
    friend class Input;
    void Show();
    std::string text_;
    std::string composition_;
    size_t caretAt_ = 0;
    size_t selectedFrom_ = 0;
};
