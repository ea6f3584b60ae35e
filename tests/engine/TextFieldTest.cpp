/*
 * Drives a text field as a user would, with scripted keys, touches and typed text, and reads back
 * its text, caret and focus. Scripted input takes effect when a frame runs, so the helpers Type,
 * Press and Tap each end with one. The box is 300 by 60 around its middle, which makes {0, 0} a
 * point inside it and {0, 200} one beside it.
 */
#include <gtest/gtest.h>

#include <chrono>

#include "engine/app/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/interface/TextField.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"

class TextFieldTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        Input::Reset();
        Input::IgnoreDevices(true);
        // Built while inactive, so the field has its label, caret and placeholder before it first
        // wakes. The frame after the activation lets it set itself up.
        Object& canvas = Object::CreateInactive("canvas");
        canvas.Add<Canvas>();
        box_ = &Object::Create("field", &canvas);
        box_->Rect().SetSize({300, 60});
        Object& text = Object::Create("text", box_);
        text.Rect().Fill();
        field_ = &box_->Add<TextField>();
        field_->label = &text.Add<Label>();
        field_->label->SetAlign(TextAlign::Left);
        field_->caret = &Object::Create("caret", box_);
        Object& hint = Object::Create("hint", box_);
        field_->placeholder = &hint.Add<Label>();
        canvas.SetActive(true);
        FrameLoop::RunFrame(0.02);
    }
    void TearDown() override {
        World::Clear();
        Pointer::Reset();
        Input::Reset();
    }

    void Type(std::string_view text) {
        Input::ScriptText(text);
        FrameLoop::RunFrame(0.02);
    }
    // Pressing and releasing get a frame each; within one frame the field might not see both.
    void Press(std::string_view key, int times = 1) {
        for (int i = 0; i < times; ++i) {
            Input::ScriptKey(key, true);
            FrameLoop::RunFrame(0.02);
            Input::ScriptKey(key, false);
            FrameLoop::RunFrame(0.02);
        }
    }
    // Takes a point in the box's own coordinates, as the script wants screen ones.
    void Tap(Vec2 point) {
        Input::ScriptTouch(1, Pointer::ToScreen(*box_, point), true);
        FrameLoop::RunFrame(0.02);
        Input::ScriptTouch(1, Pointer::ToScreen(*box_, point), false);
        FrameLoop::RunFrame(0.02);
    }
    const std::string& Shown() const { return field_->label->GetText(); }

    Object* box_ = nullptr;
    TextField* field_ = nullptr;
};

TEST_F(TextFieldTest, TypesWhereTheCaretIs) {
    Type("lost");
    EXPECT_EQ(field_->Text(), "") << "without the focus";
    Tap({0, 0});
    EXPECT_TRUE(field_->HasFocus());
    EXPECT_TRUE(Input::IsTyping());
    Type("Adé");
    Press("Left");
    Type("i");
    EXPECT_EQ(field_->Text(), "Adié");
    // Takes the "i" and the "d" before the caret. Delete then takes the "é" behind it, and its
    // second press finds nothing left. The "é" goes as one letter although it has two bytes.
    Press("Backspace", 2);
    Press("Delete", 2);
    EXPECT_EQ(field_->Text(), "A");
    Press("Home");
    Type("<b>\n");
    // The line break became a blank, and the tag is shown as text rather than obeyed, which gives
    // five letters.
    EXPECT_EQ(Shown(), "<b> A");
    EXPECT_EQ(field_->label->LetterCount(), 5) << "tags show as typed";

    Tap({0, 200});
    EXPECT_FALSE(field_->HasFocus());
    EXPECT_FALSE(Input::IsTyping());
}

TEST_F(TextFieldTest, SelectsAllOnFocusUnlessTold) {
    field_->SetText("Ada");
    field_->Focus();
    Type("B");
    // Focus selected "Ada", so the first letter typed replaced it. Without selecting, the caret
    // stands at the end and "ob" is added.
    EXPECT_EQ(field_->Text(), "B");
    field_->Release();
    field_->FocusWithoutSelecting();
    Type("ob");
    EXPECT_EQ(field_->Text(), "Bob");
    EXPECT_EQ(TextField::Focused(), field_);
    box_->SetActive(false);
    EXPECT_EQ(TextField::Focused(), nullptr);
}

TEST_F(TextFieldTest, ATapMovesTheCaretAndLosesNothing) {
    field_->SetText("lantern");
    // The label's coordinates differ from those of the box, so the letter's place goes by way of
    // the screen into what Tap expects.
    const auto tapBefore = [this](int letter) {
        Tap(Pointer::ToLocal(*box_, Pointer::ToScreen(field_->label->Owner(), field_->label->PlaceOf(letter))));
    };
    tapBefore(3);
    Type("-");
    tapBefore(0);
    Type("A ");
    Tap({0, 200});  // beside it
    // "A lan-tern" has ten letters, so this is the place behind the last one. The tap brings the
    // focus back without selecting, or the "!" would replace everything.
    tapBefore(10);
    Type("!");
    EXPECT_EQ(field_->Text(), "A lan-tern!");
}

TEST_F(TextFieldTest, OfAPastedBookOnlyTheBeginningIsRead) {
    field_->maxLength = 14;
    field_->FocusWithoutSelecting();
    std::string book;
    for (int i = 0; i < 100'000; ++i) book += "é";
    // The bound is generous for reading a beginning but would catch work that grows with the
    // square of the pasted length.
    const auto began = std::chrono::steady_clock::now();
    Type(book);
    EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::seconds(2));
    // 14 letters of two bytes each.
    EXPECT_EQ(field_->Text(), book.substr(0, 28));
}

TEST_F(TextFieldTest, CountsAndErasesWholeLetters) {
    field_->maxLength = 4;
    field_->FocusWithoutSelecting();
    Type("ab");
    // "abc" makes three of the four units, and half a fox would be broken text.
    Type("c\U0001F98A");  // the fox takes two units and is left out whole
    EXPECT_EQ(field_->Text(), "abc");
    field_->SetText("a\U0001F98A");
    Press("Backspace");
    EXPECT_EQ(field_->Text(), "a");
    field_->SetText("e\u0301");  // one letter of two parts
    Press("Backspace");
    EXPECT_EQ(field_->Text(), "");
    EXPECT_TRUE(field_->placeholder->Owner().IsActive());
}

TEST_F(TextFieldTest, HidesSecretsAndMovesLongTexts) {
    // The mask changes what the label shows, one dot for a letter; the text itself stays.
    field_->isMasked = true;
    field_->SetText("pass");
    EXPECT_EQ(Shown(), "••••");
    field_->isMasked = false;
    field_->FocusWithoutSelecting();
    const float home = field_->label->Rect().Position().x;
    // Sixty letters are wider than the box, so the label slides left until the caret stands at the
    // right edge, 150 from the middle. Home brings the label back and the caret to -150.
    Type(std::string(60, 'm'));
    const auto caretX = [this] { return Pointer::ToLocal(*box_, Pointer::ToScreen(*field_->caret, {})).x; };
    EXPECT_LT(field_->label->Rect().Position().x, home);
    EXPECT_NEAR(caretX(), 150, 1);
    Press("Home");
    EXPECT_EQ(field_->label->Rect().Position().x, home);
    EXPECT_NEAR(caretX(), -150, 1);
    // Moves the label away once more, so that the check after Release proves its return.
    Press("End");
    field_->Release();
    EXPECT_EQ(field_->label->Rect().Position().x, home) << "readers begin at the beginning";
}
