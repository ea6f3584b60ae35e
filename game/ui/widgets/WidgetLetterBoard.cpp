/*
 * Puts letters on the screen for a text field when no keyboard is at hand. Update watches the
 * focused field: it opens the board for a new one, then turns taps and buttons into key numbers,
 * which Press types, erases or uses to turn the page. A key number is an index into keys and
 * captions alike, with the letters first, row by row, and the wide keys after them. TurnTo fills
 * letters_, from which both the captions and the typed letters come, so what is shown is what is
 * typed.
 */
#include "game/ui/widgets/WidgetLetterBoard.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/scene/Image.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/HeldDirection.h"
#include "game/foundation/input/PlayerDevice.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenEdge.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UITextInputStandalone.h"

namespace {

constexpr int Columns = 12, Rows = 5, Letters = Columns * Rows;
enum WideKey : uint8_t { Shift, Turn, Blank, Erase, Done, WideKeys };
// Shift covers columns 0 and 1, Blank 4 to 7, Done 10 and 11. The last entry is an end mark, so
// that KeyAtCursor finds a larger number even for column 11.
constexpr int FirstColumns[WideKeys + 1] = {0, 2, 4, 8, 10, Columns};  // of the wide keys

constexpr std::u32string_view Kana =
    U"あかさたなはまやらわぁ゛"
    U"いきしちにひみゃりをぃ゜"
    U"うくすつぬふむゆるんぅー"
    U"えけせてねへめゅれっぇ！"
    U"おこそとのほもよろょぉ？";
constexpr std::u32string_view Latin =
    U"1234567890-_"
    U"qwertyuiopáé"
    U"asdfghjklñíó"
    U"zxcvbnm,.'úü"
    U"@!¡?¿&+#/:()";
constexpr std::u32string_view Signs =
    U"\"$%*;<=>[\\]^"
    U"`{|}~«»“”‘’„"
    U"àèìòùâêîôûçß"
    U"äëïöÿãõåæøœý"
    U"€£¥°ªº·…–—×÷";
static_assert(Kana.size() == Letters && Latin.size() == Letters && Signs.size() == Letters);

constexpr char32_t TwoDots = U'゛', Ring = U'゜';
// あ is U+3042 and ア is U+30A2; the other letters lie equally far apart.
constexpr char32_t FromHiraganaToKatakana = 0x60;

bool IsHiragana(char32_t letter) {
    // The two marks, the long stroke and the punctuation lie outside this range and stay the same
    // on the shifted page.
    return letter >= U'ぁ' && letter <= U'ん';
}

// Letters with a mark follow the plain ones. The same letter when it takes none.
char32_t Marked(char32_t letter, char32_t mark) {
    const bool isKatakana = letter >= U'ァ' && letter <= U'ン';
    const char32_t plain = isKatakana ? letter - FromHiraganaToKatakana : letter;
    // The marked form of this letter does not follow it directly, so adding 1 would give the wrong
    // one.
    if (plain == U'う' && mark == TwoDots) return isKatakana ? U'ヴ' : U'ゔ';
    constexpr std::u32string_view TakeBoth = U"はひふへほ", TakeDots = U"かきくけこさしすせそたちつてと";
    // The search uses hiragana, but the step is added to the letter itself: は gives ば with 1 and ぱ
    // with 2, ハ gives バ and パ.
    if (TakeBoth.find(plain) != TakeBoth.npos) return letter + (mark == TwoDots ? 1 : 2);
    return mark == TwoDots && TakeDots.find(plain) != TakeDots.npos ? letter + 1 : letter;
}

bool ReadsKana() {
    const GameStrings::Language* language = GameStrings::GetCurrentLanguage();
    return language != nullptr && language->id.starts_with("ja");
}

// While the letters are there, no button is anybody else's.
void TakeButtons() {
    for (const std::string& button : Input::ButtonNames()) Input::Consume(button);
}

// Desktops have a keyboard, until somebody takes up a controller.
bool HasKeyboard() {
    const bool isDesktop = Configuration::IsGameplayPlatformStandalone();
    return (isDesktop ? PlayerDevice::Shown() : PlayerDevice::LastUsed()) == PlayerDevice::Kind::Keyboard;
}

}  // namespace

void WidgetLetterBoard::Declare(Fields<WidgetLetterBoard>& fields) {
    fields("board", &WidgetLetterBoard::board);
    fields("keys", &WidgetLetterBoard::keys).Count(Letters + WideKeys, Letters + WideKeys);
    fields("captions", &WidgetLetterBoard::captions).Count(Letters + WideKeys, Letters + WideKeys);
    fields("keySprites", &WidgetLetterBoard::keySprites).Count(2, 2);
}

void WidgetLetterBoard::Update() {
    TextField* field = TextField::Focused();
    const bool isNeeded = field != nullptr && field->Owner().IsWithin(*Owner().Parent()) && !HasKeyboard();
    if (!isNeeded) return Close();
    if (field != field_.Get()) {
        Open(*field);
        TakeButtons();  // the press that has called the letters is no letter yet
    } else {
        ReadTaps();
        // A tap may have left the field, and then there is nothing to type into.
        if (field_) ReadButtons();
    }
    ShowCursor();
}

void WidgetLetterBoard::Disabled() {
    Close();
}

// A name begins with a large letter, and a text that is there already may only want a nod.
void WidgetLetterBoard::Open(TextField& field) {
    field_ = &field;
    TextField::SetLetterBoard(board.Get());
    Panel::Appear(*board);
    board->Rect().SetPosition(ScreenEdge::Within(*board));
    const bool isName = !field.isCode;
    // With text in the field the cursor begins on Done, at column 10 of the row below the letters;
    // without, on the first letter.
    column_ = !field.Text().empty() ? FirstColumns[Done] : 0;
    row_ = column_ > 0 ? Rows : 0;
    const bool isKana = isName && ReadsKana();
    TurnTo({isKana ? Page::Kana : Page::Latin, isName && !isKana});
}

void WidgetLetterBoard::Close() {
    // Update comes here in every frame without need for letters, so a board that is already gone
    // must end it at once.
    if (!Panel::IsShown(*board)) return;
    // In a form, a phone's back key puts away the letters before it leaves the form.
    if (field_ && Input::KeyPressed("Escape") && Box() == nullptr) {
        Input::ConsumeKey("Escape");
        field_->Release();
    }
    field_ = nullptr;
    TextField::SetLetterBoard(nullptr);  // while it fades, a finger reaches what lies below
    Panel::Leave(*board);
}

// --- Input

void WidgetLetterBoard::ReadTaps() {
    for (size_t key = 0; key < keys.size() && field_; ++key)
        if (keys[key]->WasTapped()) Press(key);
}

void WidgetLetterBoard::ReadButtons() {
    // The cursor moves first, so a confirmation in the same frame presses the key that it has just
    // reached.
    MoveCursor();
    const bool confirms = ScreenInput::Confirm(), leaves = ManagerInput::BACK_JUST_PRESSED();
    const std::pair<bool, size_t> shortcuts[] = {{ManagerInput::SHOULDER_LEFT_JUST_PRESSED(), Shift},
                                                 {ManagerInput::SHOULDER_RIGHT_JUST_PRESSED(), Turn},
                                                 {ManagerInput::RPAD_JUST_PRESSED_Y(), Erase},
                                                 {ManagerInput::MENU_JUST_PRESSED(), Done}};
    // Everything is read before TakeButtons uses it up. One action is carried out per frame: back
    // before confirm, confirm before the shortcuts, and of these the first in the list.
    const auto* shortcut = std::ranges::find(shortcuts, true, &std::pair<bool, size_t>::first);
    TakeButtons();
    if (leaves) return Leave(false);
    if (confirms) return Press(KeyAtCursor());
    if (shortcut != std::end(shortcuts)) Press(Letters + shortcut->second);
}

// The cursor goes round at the edges.
void WidgetLetterBoard::MoveCursor() {
    using enum ManagerInput::Direction;
    struct Step {
        ManagerInput::Direction direction;
        int x, y;
    };
    for (const Step& step : {Step{Left, -1, 0}, Step{Right, 1, 0}, Step{Up, 0, -1}, Step{Down, 0, 1}}) {
        if (!HeldDirection::Counts(step.direction)) continue;
        const size_t before = KeyAtCursor();
        // A wide key covers several columns, so the steps go on until the key changes: right from
        // column 4 passes 5, 6 and 7 and stops at 8, on Erase. Below the five rows of letters the
        // wide keys count as a sixth, so down from row 5 gives 0.
        do {
            column_ = (column_ + step.x + Columns) % Columns;
            row_ = (row_ + step.y + Rows + 1) % (Rows + 1);
        } while (KeyAtCursor() == before);
        return SFX::PlayGenericCursorMove();
    }
}

size_t WidgetLetterBoard::KeyAtCursor() const {
    if (row_ < Rows) return static_cast<size_t>(row_ * Columns + column_);
    const auto* next = std::ranges::upper_bound(FirstColumns, column_);
    // For column 5 the first larger entry is 8, at index 3; one less is 2, which is Blank.
    return Letters + static_cast<size_t>(next - FirstColumns) - 1;
}

void WidgetLetterBoard::Press(size_t key) {
    if (key < Letters) return TypeLetter(letters_[key]);
    SFX::PlayGenericSelect();
    switch (key - Letters) {
        case Shift:
            return TurnTo(AfterShift());
        case Turn:
            return TurnTo({NextPage(), NextPage() == Page::Latin && BeginsName()});
        case Blank:
            // A space does not go through TypeLetter, so the large letters stay for the one that
            // follows.
            return field_->Type(" ");
        case Erase:
            return EraseLetter();
        default:
            return Leave(true);
    }
}

void WidgetLetterBoard::TypeLetter(char32_t letter) {
    SFX::PlayGenericSelect();
    if (letter == TwoDots || letter == Ring) {
        const std::u32string before = Text::ToUtf32(field_->LetterBeforeCaret());
        // A mark needs a single letter before the caret that can take it; か becomes が, while が or
        // an empty field leaves the text alone. The letter is replaced by erasing it and typing
        // the marked one.
        if (before.size() != 1 || Marked(before[0], letter) == before[0]) return;
        field_->Erase();
        letter = Marked(before[0], letter);
    }
    field_->Type(Text::ToUtf8({&letter, 1}));
    // One large letter at a time.
    if (view_.page == Page::Latin && view_.isShifted) TurnTo({Page::Latin, false});
}

// Whoever begins anew finds the letters as they were at first.
void WidgetLetterBoard::EraseLetter() {
    field_->Erase();
    if (view_.page == Page::Latin && BeginsName()) TurnTo({Page::Latin, true});
}

bool WidgetLetterBoard::BeginsName() const {
    return field_->Text().empty() && !field_->isCode;
}

// A box with a single field is done with it. In a form the next one may follow.
void WidgetLetterBoard::Leave(bool submits) {
    if (UITextInputStandalone* box = Box())
        submits ? box->Submit() : box->Cancel();
    else
        field_->Release();
    Close();
}

UITextInputStandalone* WidgetLetterBoard::Box() const {
    return Owner().GetInParents<UITextInputStandalone>();
}

// --- What it shows

WidgetLetterBoard::Page WidgetLetterBoard::NextPage() const {
    if (ReadsKana()) return view_.page == Page::Kana ? Page::Latin : Page::Kana;
    return view_.page == Page::Latin ? Page::Signs : Page::Latin;
}

// Where the other key leads to kana, the signs follow the large letters.
WidgetLetterBoard::View WidgetLetterBoard::AfterShift() const {
    if (view_.page == Page::Signs) return {Page::Latin, !ReadsKana()};
    // With kana the key goes from abc to ABC, to the signs and back to abc. Without, it changes
    // between abc and ABC, and leads from the signs to ABC.
    if (view_.page == Page::Latin && view_.isShifted && ReadsKana()) return {Page::Signs, false};
    return {view_.page, !view_.isShifted};
}

void WidgetLetterBoard::TurnTo(View view) {
    view_ = view;
    letters_ = view.page == Page::Kana ? Kana : view.page == Page::Latin ? Latin : Signs;
    if (view.isShifted && view.page == Page::Latin) letters_ = Text::ToUtf32(Text::Upper(Text::ToUtf8(letters_)));
    if (view.isShifted && view.page == Page::Kana)
        for (char32_t& letter : letters_)
            if (IsHiragana(letter)) letter += FromHiraganaToKatakana;

    for (size_t i = 0; i < letters_.size(); ++i) captions[i]->SetText(Text::ToUtf8({&letters_[i], 1}));
    // These two captions tell where the key leads, not what is on show, so they must be written
    // after view_ has changed.
    captions[Letters + Shift]->SetText(CaptionOf(AfterShift()));
    captions[Letters + Turn]->SetText(CaptionOf({NextPage(), false}));
}

const char* WidgetLetterBoard::CaptionOf(View view) {
    if (view.page == Page::Signs) return "$%~";
    if (view.page == Page::Kana) return view.isShifted ? "アイウ" : "あいう";
    return view.isShifted ? "ABC" : "abc";
}

void WidgetLetterBoard::ShowCursor() {
    const size_t none = keys.size();
    // The number of keys stands for no key at all, as when the cursor is not wanted. This needs no
    // field, so it may run after the board has closed.
    const size_t now = ManagerInput::IsCursorWanted() ? KeyAtCursor() : none;
    if (now == chosen_) return;
    if (chosen_ < none) keys[chosen_]->Owner().Get<Image>()->SetSprite(keySprites[0]);
    if (now < none) keys[now]->Owner().Get<Image>()->SetSprite(keySprites[1]);
    chosen_ = now;
}
