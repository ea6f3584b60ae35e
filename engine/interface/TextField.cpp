/*
 * Edits one line of UTF-8 text between two byte offsets, the caret and the other end of the
 * selection. Update first lets a touch elsewhere end the focus, then feeds what was typed to
 * Insert or Press, then takes over the composition. Edits and key moves end in MoveTo, which
 * restarts the blinking and redraws through Show. A single reference shared by all fields says who
 * has the focus, so TakeFocus releases the former field first.
 */
#include "engine/interface/TextField.h"

#include <unicode/ubrk.h>

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/Object.h"

namespace {

constexpr double BlinkSeconds = 1;
constexpr std::string_view MaskLetter = "•";

Ref<TextField> focused;
Ref<Object> letterBoard;

bool Contains(const Object& object, Vec2 screenPoint) {
    return object.Rect().LocalBounds().Contains(Pointer::ToLocal(object, screenPoint));
}

// Letters as a reader counts them: a base with all its marks, an emoji with all its parts.
class LetterBreaks {
  public:
    // The library reads the text where it lies, without a copy, so the text must neither change
    // nor go away while breaks are still asked for.
    explicit LetterBreaks(std::string_view text) {
        UErrorCode status = U_ZERO_ERROR;
        utext_openUTF8(&text_, text.data(), static_cast<int64_t>(text.size()), &status);
        breaks_ = ubrk_open(UBRK_CHARACTER, "", nullptr, 0, &status);
        ubrk_setUText(breaks_, &text_, &status);
    }
    ~LetterBreaks() {
        ubrk_close(breaks_);
        utext_close(&text_);
    }
    LetterBreaks(const LetterBreaks&) = delete;
    LetterBreaks& operator=(const LetterBreaks&) = delete;

    size_t After(size_t place) { return Known(ubrk_following(breaks_, static_cast<int32_t>(place)), place); }
    size_t Before(size_t place) { return Known(ubrk_preceding(breaks_, static_cast<int32_t>(place)), place); }

  private:
    // At either end of the text there is no further break and the place stays as it is. Backspace
    // at 0 thus removes the empty range from 0 to 0.
    static size_t Known(int32_t found, size_t otherwise) {
        return found == UBRK_DONE ? otherwise : static_cast<size_t>(found);
    }
    UText text_ = UTEXT_INITIALIZER;
    UBreakIterator* breaks_ = nullptr;
};

// How many letters a label counts in a text.
int CountLetters(std::string_view text) {
    // Counts the bytes that start a code point: "é" as 0xc3 0xa9 is one. An "e" with a separate
    // accent is two here, though LetterBreaks steps over it at once.
    return static_cast<int>(std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; }));
}

// How much of a text fits into so many 16-bit units, whole letters only. A pasted book is read no further than needed.
size_t FittingPart(std::string_view text, int room) {
    LetterBreaks letters(text);
    size_t end = 0;
    while (end < text.size()) {
        const size_t next = letters.After(end);
        // With room for 3, "a", an emoji of two units and "b" leave 2, 0 and -1, so the part ends
        // before the "b". Room that is negative from the start gives 0.
        room -= Text::Utf16Length(text.substr(end, next - end));
        if (room < 0) break;
        end = next;
    }
    return end;
}

// One line: what breaks lines becomes a blank, what can't be seen is dropped.
std::string InOneLine(std::string_view text) {
    std::string line;
    for (const char letter : Text::MakeValid(text)) {
        if (letter == '\n' || letter == '\t')
            line += ' ';
        else if (static_cast<uint8_t>(letter) >= ' ' && letter != 0x7f)
            line += letter;
    }
    return line;
}

}  // namespace

void TextField::Declare(Fields<TextField>& fields) {
    fields("label", &TextField::label);
    fields("placeholder", &TextField::placeholder).Optional();
    fields("caret", &TextField::caret).Optional();
    fields("selection", &TextField::selection).Optional();
    fields("maxLength", &TextField::maxLength);
    fields("isMasked", &TextField::isMasked);
    fields("selectsAllOnFocus", &TextField::selectsAllOnFocus);
    fields("isCode", &TextField::isCode);
    fields("text", &TextField::text_);
}

void TextField::SetText(std::string_view text) {
    text_.clear();
    // Insert first removes the selection, and offsets of the old text would lie past the end of
    // the empty one.
    caretAt_ = selectedFrom_ = 0;
    Insert(text);
}

void TextField::Focus() {
    TakeFocus();
    MoveTo(text_.size(), false);
    // The caret stays at the end and the selection reaches back to 0. MoveTo has drawn it without
    // a selection, hence the second Show.
    if (selectsAllOnFocus) selectedFrom_ = 0;
    Show();
}

void TextField::FocusWithoutSelecting() {
    TakeFocus();
    MoveTo(text_.size(), false);
}

void TextField::TakeFocus() {
    if (HasFocus()) return;
    // Before `focused` changes: Release does nothing for a field that no longer has the focus, and
    // its StopTyping must not follow our StartTyping.
    if (TextField* other = Focused()) other->Release();
    focused = this;
    const Bounds box = Owner().Rect().LocalBounds();
    Input::StartTyping({Pointer::ToScreen(Owner(), box.min), Pointer::ToScreen(Owner(), box.max)});
}

void TextField::Release() {
    if (!HasFocus()) return;
    // Cleared before MoveTo redraws, so that the caret and selection are hidden and the label
    // returns to its resting place.
    focused = nullptr;
    composition_.clear();
    Input::StopTyping();
    MoveTo(caretAt_, false);
}

bool TextField::HasFocus() const {
    return focused == this;
}

TextField* TextField::Focused() {
    return focused.Get();
}

std::string TextField::LetterBeforeCaret() const {
    if (caretAt_ != selectedFrom_) return "";
    const size_t from = LetterBreaks(text_).Before(caretAt_);
    return text_.substr(from, caretAt_ - from);
}

void TextField::SetLetterBoard(Object* board) {
    letterBoard = board;
}

void TextField::Created() {
    Pointer::MakeTarget(Owner());
    if (label) {
        label->SetTags(false);
        label->SetWrapping(false);
        // Must be read before SetText, whose redraw places the label relative to it.
        labelX_ = label->Rect().Position().x;
    }
    // A copy, since SetText empties text_ before it reads its argument. The loaded text gets
    // cleaned and shortened like a typed one.
    SetText(std::string(text_));
}

void TextField::Update() {
    if (!HasFocus()) return;
    for (const Touch& touch : Input::Touches()) {
        const bool isOnBoard = letterBoard && letterBoard->IsActiveInTree() && Contains(*letterBoard, touch.position);
        if (touch.began && !isOnBoard && !Contains(Owner(), touch.position)) return Release();
    }
    for (const Input::Typed& typed : Input::TypedNow()) {
        if (!typed.text.empty())
            Insert(typed.text);
        else
            Press(typed);
    }
    if (composition_ != Input::Composition()) {
        composition_ = Input::Composition();
        Show();
    }
    ShowCaret();
}

void TextField::Disabled() {
    Release();
}

void TextField::TouchEnded(const Event& event, bool clicked) {
    if (!clicked || !Pointer::IsUsable(Owner())) return;
    // Not Focus, which might select everything: a click only puts the caret where the finger was
    // lifted.
    TakeFocus();
    MoveTo(PlaceAt(event.screen), false);
}

void TextField::Insert(std::string_view typed) {
    // The selection goes first, so that its units count as room: with maxLength 10 and 4 of 10
    // units selected, 4 new ones fit.
    Remove(SelectionBegin(), SelectionEnd());
    std::string line = InOneLine(typed);
    if (maxLength > 0) line.resize(FittingPart(line, maxLength - Text::Utf16Length(text_)));
    text_.insert(caretAt_, line);
    MoveTo(caretAt_ + line.size(), false);
}

void TextField::Press(const Input::Typed& typed) {
    const std::string& key = typed.key;
    const bool hasSelection = caretAt_ != selectedFrom_;
    LetterBreaks letters(text_);
    if (typed.control) {
        if (key == "C" || key == "X") CopySelection();
        if (key == "X") Remove(SelectionBegin(), SelectionEnd());
        if (key == "A") {
            selectedFrom_ = 0;
            MoveTo(text_.size(), true);
        }
    } else if (key == "Backspace") {
        hasSelection ? Remove(SelectionBegin(), SelectionEnd()) : Remove(letters.Before(caretAt_), caretAt_);
    } else if (key == "Delete") {
        hasSelection ? Remove(SelectionBegin(), SelectionEnd()) : Remove(caretAt_, letters.After(caretAt_));
    } else if (key == "Left") {
        // Without shift a selection collapses to its near edge, and the caret goes no letter
        // further.
        MoveTo(hasSelection && !typed.shift ? SelectionBegin() : letters.Before(caretAt_), typed.shift);
    } else if (key == "Right") {
        MoveTo(hasSelection && !typed.shift ? SelectionEnd() : letters.After(caretAt_), typed.shift);
    } else if (key == "Home") {
        MoveTo(0, typed.shift);
    } else if (key == "End") {
        MoveTo(text_.size(), typed.shift);
    }
}

void TextField::MoveTo(size_t place, bool selects) {
    // The text must already have its new content, since Show cuts it at this offset. A restarted
    // blink keeps the caret visible while it moves.
    caretAt_ = place;
    if (!selects) selectedFrom_ = place;
    caretSince_ = Time::Now();
    Show();
}

void TextField::Remove(size_t from, size_t to) {
    text_.erase(from, to - from);
    MoveTo(from, false);
}

void TextField::CopySelection() const {
    // Masked text never gets to the clipboard, and without a selection the clipboard keeps what it
    // has.
    if (isMasked || caretAt_ == selectedFrom_) return;
    Input::SetClipboard(text_.substr(SelectionBegin(), SelectionEnd() - SelectionBegin()));
}

size_t TextField::PlaceAt(Vec2 screenPoint) const {
    if (!label) return text_.size();
    const float x = Pointer::ToLocal(label->Owner(), screenPoint).x;
    LetterBreaks letters(text_);
    size_t nearest = 0;
    float distance = std::abs(label->PlaceOf(0).x - x);
    for (size_t place = 0; place < text_.size();) {
        place = letters.After(place);
        // Offsets are bytes, but the label counts letters, so each prefix is counted anew. With
        // edges at 0, 10 and 20, a touch at 14 is 14, 4 and 6 away and takes the second edge.
        const float next = std::abs(label->PlaceOf(CountLetters(std::string_view(text_).substr(0, place))).x - x);
        if (next >= distance) continue;
        nearest = place;
        distance = next;
    }
    return nearest;
}

std::string TextField::Shown(std::string_view part) const {
    if (!isMasked) return std::string(part);
    std::string mask;
    // One mark for each letter that CountLetters finds, so that a letter's index is the same in
    // the masked label and in the text.
    for (int i = CountLetters(part); i > 0; --i) mask += MaskLetter;
    return mask;
}

void TextField::Show() {
    if (placeholder) placeholder->Owner().SetActive(text_.empty() && composition_.empty());
    if (!label) return;
    const std::string_view text = text_;
    label->SetText(Shown(text.substr(0, caretAt_)) + composition_ + Shown(text.substr(caretAt_)));
    const int composed = CountLetters(composition_);
    const int caretLetter = CountLetters(text.substr(0, caretAt_)) + composed;
    const int selected = CountLetters(text.substr(0, selectedFrom_));
    // The composition stands in the label but not in text_. With "abcd", the caret after "b" and
    // "xy" composed, the label reads "abxycd" and the caret is at letter 4. Both ends are then
    // given as the same place, which hides the selection.
    ShowPlace(caretLetter, composed > 0 ? caretLetter : selected);
    ShowCaret();
}

void TextField::ShowPlace(int caretLetter, int selectedLetter) {
    const Label& shown = *label;
    const Bounds box = shown.Rect().LocalBounds();
    const float caretX = shown.PlaceOf(caretLetter).x;
    const float first = shown.PlaceOf(0).x, last = shown.PlaceOf(shown.LetterCount()).x;
    // As far as the caret needs it, yet never so far that room is left at an end.
    float shift = 0;
    if (HasFocus()) {
        // In a box from 0 to 100, text 250 wide with its caret at 180 shifts by 80. Back at 120
        // the caret is still inside, so 80 stays. Once the text is only 90 wide, the second clamp
        // returns the shift to 0.
        shift = std::clamp(labelX_ - shown.Rect().Position().x, caretX - box.max.x, caretX - box.min.x);
        shift = std::clamp(shift, std::min(0.0f, first - box.min.x), std::max(0.0f, last - box.max.x));
    }
    label->Rect().SetX(labelX_ - shift);

    // Used after the label has moved, so that ToWorld already contains the shift.
    const auto place = [&](Object& marker, float x) {
        marker.Rect().SetWorldPosition(shown.Rect().ToWorld().Apply({x, box.Center().y}));
    };
    if (caret) place(*caret, caretX);
    if (!selection) return;
    const float otherX = shown.PlaceOf(selectedLetter).x;
    selection->SetActive(HasFocus() && caretLetter != selectedLetter);
    // The box is placed by the middle between both ends, so its pivot has to be its centre.
    selection->Rect().SetPivot({0.5f, 0.5f});
    selection->Rect().SetWidth(std::abs(otherX - caretX));
    place(*selection, (otherX + caretX) / 2);
}

void TextField::ShowCaret() {
    if (!caret) return;
    // Seen for the first half of each second since the last move: at 1.7 seconds the phase is 0.7
    // and the caret is hidden.
    const double phase = std::fmod(Time::Now() - caretSince_, BlinkSeconds);
    caret->SetActive(HasFocus() && phase < BlinkSeconds / 2);
}
