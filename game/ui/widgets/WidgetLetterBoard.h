#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/interface/Button.h"
#include "engine/interface/TextField.h"
#include "engine/text/Label.h"

class UITextInputStandalone;

// Letters to choose from, for whoever has no keyboard at hand: a controller's cursor walks over them, and fingers tap
// them. It types into the text field beside it that has the focus, comes only when the player used something else than
// a keyboard last, and goes as soon as a key is pressed.
class WidgetLetterBoard : public Registered<WidgetLetterBoard> {
  public:
    static void Declare(Fields<WidgetLetterBoard>& fields);

    Ref<Object> board;
    std::vector<Ref<Button>> keys;  // the letters row by row, then the five wide ones below them
    std::vector<Ref<Label>> captions;
    std::vector<SpritePtr> keySprites;  // plain, chosen

    void Update() override;
    void Disabled() override;
    static constexpr int UpdateOrder = -50;  // its presses are nobody else's

  private:
    enum class Page { Kana, Latin, Signs };
    struct View {
        Page page;
        bool isShifted;  // large letters, or katakana
    };
    void Open(TextField& field);
    void Close();
    void ReadTaps();
    void ReadButtons();
    void MoveCursor();
    void Press(size_t key);
    void TypeLetter(char32_t letter);
    void EraseLetter();
    bool BeginsName() const;
    void Leave(bool submits);
    UITextInputStandalone* Box() const;  // none in a form

    Page NextPage() const;
    View AfterShift() const;
    void TurnTo(View view);
    static const char* CaptionOf(View view);
    void ShowCursor();
    size_t KeyAtCursor() const;

    Ref<TextField> field_;
    View view_{Page::Latin, false};
    std::u32string letters_;
    int column_ = 0, row_ = 0;
    size_t chosen_ = SIZE_MAX;  // the key that looks so
};
