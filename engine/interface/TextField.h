#pragma once

#include <algorithm>
#include <string>

#include "engine/input/Input.h"
#include "engine/interface/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/text/Label.h"

// One line of text that the player types, with the composition of input methods. While it has the focus, keys reach
// nobody else (Return and Escape can still be asked for as raw keys); a touch elsewhere takes the focus away. A text
// that is longer than its label moves along under the caret, so the field wants a mask.
class TextField : public Registered<TextField>, public TouchReceiver {
  public:
    static void Declare(Fields<TextField>& fields);

    Ref<Label> label;
    Ref<Label> placeholder;  // shown while it is empty
    Ref<Object> caret;
    Ref<Object> selection;  // a box behind what is selected
    int maxLength = 0;      // 16-bit units; 0 for no limit
    bool isMasked = false;
    bool selectsAllOnFocus = true;
    bool isCode = false;  // an address, a number or a password, which is written in Latin letters everywhere

    const std::string& Text() const { return text_; }
    void SetText(std::string_view text);
    void Focus();
    void FocusWithoutSelecting();
    void Release();
    bool HasFocus() const;
    static TextField* Focused();

    // For boards of letters on the screen: what they do is as good as typed, and touches on them leave the focus alone.
    void Type(std::string_view text) { Insert(text); }
    void Erase() { Press({.key = "Backspace"}); }
    std::string LetterBeforeCaret() const;  // none while something is selected
    static void SetLetterBoard(Object* board);

    // What was typed is there when others read the text.
    static constexpr int UpdateOrder = -100;
    void Created() override;
    void Update() override;
    void Disabled() override;
    void TouchEnded(const Event& event, bool clicked) override;

  private:
    void TakeFocus();
    void Insert(std::string_view typed);
    void Press(const Input::Typed& key);
    void MoveTo(size_t place, bool selects);
    void Remove(size_t from, size_t to);
    void CopySelection() const;
    size_t SelectionBegin() const { return std::min(caretAt_, selectedFrom_); }
    size_t SelectionEnd() const { return std::max(caretAt_, selectedFrom_); }
    size_t PlaceAt(Vec2 screenPoint) const;

    std::string Shown(std::string_view part) const;
    void Show();
    void ShowPlace(int caretLetter, int selectedLetter);
    void ShowCaret();

    std::string text_;
    std::string composition_;
    size_t caretAt_ = 0;       // bytes
    size_t selectedFrom_ = 0;  // the other end of the selection
    float labelX_ = 0;         // where the label stands while its text fits
    double caretSince_ = 0;
};
