/*
 * Tests the letter board of the text input: that it neither loses nor invents letters when players
 * change between controller, finger and keyboard, that kana take their marks, and that a name
 * begins with a capital. Open sets the platform, the input and the language before it spawns the
 * input, then finds the active text field and board and keeps them in the fixture. The helpers
 * read the board's captions and sprites to learn what a key will do and compare that with the text
 * in the field.
 */
#include <algorithm>

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/interface/Pointer.h"
#include "engine/scene/Image.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/UITextInput.h"
#include "game/ui/UITextInputStandalone.h"
#include "game/ui/widgets/WidgetLetterBoard.h"
#include "tests/game/FullPacks.h"

class LetterBoardTest : public FullPacks {
  protected:
    static constexpr size_t Letters = 60;
    // The wide keys follow the 60 letters in the board's list: Shift is 60 and Done is 64.
    enum Wide : size_t { Shift = Letters, Turn, Blank, Erase, Done };

    void Open(const char* platform, const char* language) {
        Configuration::PLATFORM = platform;
        ManagerInput::Initialize();
        ASSERT_TRUE(GameStrings::LoadNow(language));
        Input::ScriptDevice(Input::Device::Xbox);
        answers_.clear();
        Spawn<UITextInput>("ui-text-input")
            .Show(
                {.title = "Name"}, [this](bool, const std::string& text) { answers_.push_back(text); }, 0);
        Run(0.7);
        Press("RPAD-Y");  // a controller is at hand
        box_ = World::Collect<UITextInputStandalone>(Object::Which::Active).front();
        board_ = World::Collect<WidgetLetterBoard>(Object::Which::Active).front();
        ASSERT_TRUE(Panel::IsShown(*board_->board));
    }

    std::string Caption(size_t key) const { return board_->captions[key]->GetText(); }
    // The key that looks chosen; Letters for one of the wide ones.
    size_t KeyAtCursor() const {
        const auto isChosen = [this](const Ref<Button>& key) {
            // A key is known as chosen by its picture alone: it then shows the second of the
            // board's key sprites.
            return key->Owner().Get<Image>()->GetSprite() == board_->keySprites[1];
        };
        return static_cast<size_t>(std::ranges::find_if(board_->keys, isChosen) - board_->keys.begin());
    }
    void Tap(Vec2 point) {
        for (const bool isDown : {true, false}) {
            Input::ScriptTouch(1, point, isDown);
            Run(0.025);
        }
    }
    void TapKey(size_t key) { Tap(Pointer::ToScreen(board_->keys[key]->Owner(), {})); }
    const std::string& Typed() const { return box_->inputField->Text(); }

    // What is there, wherever the caret has put it.
    std::u32string LettersOf(const std::string& text) const {
        // Sorting needs whole letters. In UTF-8 the bytes of a kana would be torn apart.
        std::u32string letters = Text::ToUtf32(text);
        std::ranges::sort(letters);
        return letters;
    }
    // What that key adds.
    std::string Gives(size_t key) const { return key < Letters ? Caption(key) : key == Blank ? " " : ""; }

    std::vector<std::string> answers_;
    Ref<UITextInputStandalone> box_;
    Ref<WidgetLetterBoard> board_;
};

TEST_F(LetterBoardTest, NoLetterIsLostWhateverThePlayerHolds) {
    constexpr const char* Directions[] = {"DPAD-UP", "DPAD-DOWN", "DPAD-LEFT", "DPAD-RIGHT"};
    for (const char* platform : {"mobile-android", "console-ps4", "standalone-win"}) {
        for (const char* language : {"english", "spanish", "japanese"}) {
            SCOPED_TRACE(fmt::format("{} {}", platform, language));
            Open(platform, language);
            const bool isPhone = Configuration::IsGameplayPlatformMobile();
            // The fixed seed repeats the same 400 steps in each run, so a failure can be found
            // again by its step number.
            Random dice(7);
            for (int step = 0; step < 400; ++step) {
                std::string expected = Typed();
                // The upper bound is left out, as the index into the four directions below shows,
                // so this gives 0 to 11.
                const int32_t act = dice.Int(0, 12);
                const size_t key = KeyAtCursor();
                // A mark changes the letter before it instead of adding one, so the simple count
                // of letters would not hold for it.
                const bool takesMarks = key < Letters && (Caption(key) == "゛" || Caption(key) == "゜");
                if (act < 6) {
                    Press(Directions[dice.Int(0, 4)]);
                } else if (act < 9 && Panel::IsShown(*board_->board) && key < Erase && !takesMarks) {
                    // The limit at Erase keeps out the keys that would take a letter away or end
                    // the input.
                    expected += Gives(key);
                    Press("ACTION");
                } else if (act == 9 && isPhone) {
                    Tap({3, 1077});  // beside everything
                } else if (act == 10) {
                    // The controller vanishes for a moment and another kind takes its place. The
                    // text must survive both changes.
                    Input::ScriptDevice(Input::Device::None);
                    Run(0.05);
                    Input::ScriptDevice(dice.Int(0, 2) == 0 ? Input::Device::Switch : Input::Device::PlayStation);
                } else if (box_->inputField->HasFocus()) {
                    // Act 11 comes here, and so do the board presses that weren't possible.
                    // Without focus the letter would reach no field, so nothing is expected then.
                    expected += "z";
                    Input::ScriptText("z");
                    Run(0.05);
                }
                // The directions may have moved the caret, so it is the letters that are compared
                // and not their order.
                ASSERT_EQ(LettersOf(Typed()), LettersOf(expected)) << "in step " << step << ", " << act;
                // A tap beside everything can take the focus away. Tapping the field brings it
                // back, and that must not change the text.
                if (isPhone && !box_->inputField->HasFocus())
                    Tap(Pointer::ToScreen(box_->inputField->Owner(), {140, 0}));
                ASSERT_EQ(LettersOf(Typed()), LettersOf(expected)) << "after a tap on the field in step " << step;
            }
            const std::string typed = Typed();
            box_->Submit();
            EXPECT_EQ(answers_, std::vector{typed});
            // Open takes the first active field and board it finds, so the old ones need time to
            // go before the next round.
            Run(0.1);
        }
    }
}

TEST_F(LetterBoardTest, KanaTakeTheirMarks) {
    Open("console-ps4", "japanese");
    const auto tap = [this](std::string_view letter) {
        for (size_t key = 0; key < Letters; ++key)
            if (Caption(key) == letter) return board_->keys[key]->Click(), Run(0.025);
        ADD_FAILURE() << letter;
    };
    // う, は and か join with their marks to ゔ, ぱ and が. な has no such form, so it stays and the mark
    // is dropped.
    for (const char* letter : {"う", "゛", "は", "゜", "か", "゛", "な", "゛"}) tap(letter);
    board_->keys[Shift]->Click();
    Run(0.025);
    for (const char* letter : {"ウ", "゛", "ホ", "゛"}) tap(letter);
    EXPECT_EQ(Typed(), "ゔぱがなヴボ");
}

TEST_F(LetterBoardTest, ANameThatIsWrittenAnewBeginsWithALargeLetterToo) {
    Open("mobile-android", "english");
    constexpr size_t Q = 12, W = 13;
    // Q and W give "Qw", two erasures empty the field, and W, Q, Q give "Wqq": the capital returns
    // because the text is empty again.
    for (const size_t key : std::initializer_list<size_t>{Q, W, Erase, Erase, W, Q, Q}) TapKey(key);
    EXPECT_EQ(Typed(), "Wqq");
    // Two erasures leave "W". The third happens while the signs are shown, so the board must
    // remember the capital until Turn brings the letters back.
    for (const size_t key : std::initializer_list<size_t>{Erase, Erase, Turn, Erase, Turn, Q, W}) TapKey(key);
    EXPECT_EQ(Typed(), "Qw") << "also after a look at the signs";
}
