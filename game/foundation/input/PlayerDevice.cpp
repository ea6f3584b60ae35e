/*
 * Keeps a table of signs, a picture and a word for each button on the device whose buttons are
 * shown. Update compares the last device and the keyboard's change number with what it noted
 * before. Where the shown device changes or the table is stale, ShowSigns makes the table anew,
 * hands the pictures to the texts and refreshes the ButtonSigns. PictureOf and WordOf look a
 * button up in the table, and have it made if it is empty.
 */
#include "game/foundation/input/PlayerDevice.h"

#include <algorithm>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/core/Text.h"
#include "engine/input/PrintedKeys.h"
#include "engine/scene/World.h"
#include "engine/text/TextPictures.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/input/ButtonSign.h"
#include "game/foundation/input/Controls.h"
#include "game/foundation/PlatformGroup.h"

namespace {

using Kind = PlayerDevice::Kind;

struct Face {
    std::string_view picture, word;
};
// How the parts of a controller look, by the names that SDL has for their places.
struct Part {
    std::string_view name;
    Face xbox, playStation, switchConsole;
};
// Found by name, so the order is free. An empty face gives no sign. On the Switch MINUS comes to
// back and its minus, elsewhere to leftstick, since Controls lists that first there.
constexpr Part Parts[] = {
    {"a", {"pad-xbox-a", "A"}, {"pad-cross", "×"}, {"pad-switch-b", "B"}},
    {"b", {"pad-xbox-b", "B"}, {"pad-circle", "○"}, {"pad-switch-a", "A"}},
    {"x", {"pad-xbox-x", "X"}, {"pad-square", "□"}, {"pad-switch-y", "Y"}},
    {"y", {"pad-xbox-y", "Y"}, {"pad-triangle", "△"}, {"pad-switch-x", "X"}},
    {"leftshoulder", {"pad-lb", "LB"}, {"pad-l1", "L1"}, {"pad-l", "L"}},
    {"rightshoulder", {"pad-rb", "RB"}, {"pad-r1", "R1"}, {"pad-r", "R"}},
    {"leftstick", {"pad-stick-l", "LS"}, {"pad-stick-l", "L3"}, {"pad-stick-l", "LS"}},
    {"rightstick", {"pad-stick-r", "RS"}, {"pad-stick-r", "R3"}, {"pad-stick-r", "RS"}},
    {"back", {}, {}, {"pad-minus", "-"}},
    {"start", {}, {}, {"pad-plus", "+"}},
    {"dpup", {"pad-up", "↑"}, {"pad-up", "↑"}, {"pad-up", "↑"}},
    {"dpdown", {"pad-down", "↓"}, {"pad-down", "↓"}, {"pad-down", "↓"}},
    {"dpleft", {"pad-left", "←"}, {"pad-left", "←"}, {"pad-left", "←"}},
    {"dpright", {"pad-right", "→"}, {"pad-right", "→"}, {"pad-right", "→"}},
};

// Keys that have a word in the names of their pictures.
constexpr std::pair<std::string_view, std::string_view> Marks[] = {
    {",", "comma"}, {".", "period"}, {"'", "apostrophe"}};

struct Sign {
    std::string button;  // of the game
    std::string picture, word;
};
std::vector<Sign> signs;  // of the device that is shown; made when somebody asks

Kind known = Kind::None;  // at the last update
Kind inHand = Kind::Keyboard;
int keyboard = 0;
// Set from the start, so that the first update shows the signs even if no device has changed.
bool isStale = true;

// A key's picture is named by what is printed on it: a K gives key-k and a comma key-comma, while
// the word stays as printed.
Sign Name(std::string_view button, std::string_view part) {
    const Kind shown = PlayerDevice::Shown();
    if (shown == Kind::Keyboard) {
        const std::string printed = PrintedKeys::On(part);
        const auto mark = std::ranges::find(Marks, printed, &std::pair<std::string_view, std::string_view>::first);
        const std::string picture(mark != std::end(Marks) ? mark->second : printed);
        return {std::string(button), "key-" + Text::LowerAscii(picture), printed};
    }
    const auto found = std::ranges::find(Parts, part, &Part::name);
    // Such as lefttrigger, the first part of TRIGGER: its sign stays without a picture, and Find
    // then answers nothing.
    if (found == std::end(Parts)) return {std::string(button), "", ""};
    const Face& face = shown == Kind::PlayStation ? found->playStation
                       : shown == Kind::Switch    ? found->switchConsole
                                                  : found->xbox;
    return {std::string(button), std::string(face.picture), std::string(face.word)};
}

// While a text is typed, letters are letters. A controller chooses them from a board with the button that confirms
// elsewhere, so another one ends it.
constexpr std::tuple<std::string_view, std::string_view, std::string_view> TypingButtons[] = {
    {"SUBMIT", "Return", "MENU"}, {"CANCEL", "Escape", "BACK"}};

// Of several keys or buttons that do the same, the first one gives its name.
void MakeSigns() {
    signs.clear();
    if (PlayerDevice::Shown() == Kind::None) return;
    const bool hasKeys = PlayerDevice::Shown() == Kind::Keyboard;
    for (const Input::Binding& control : Controls()) {
        const std::vector<std::string>& parts = hasKeys ? control.keys : control.pads;
        if (parts.empty()) continue;
        signs.push_back(Name(control.button, parts.front()));
        // With keys SUBMIT is named by Return; on a controller it takes the first part of MENU,
        // which is y, and CANCEL that of BACK.
        for (const auto& [button, key, meaning] : TypingButtons)
            if (meaning == control.button) signs.push_back(Name(button, hasKeys ? key : parts.front()));
    }
}

void ShowSigns() {
    // Comes first, because PictureOf and the refreshed ButtonSigns read the new table.
    MakeSigns();
    std::vector<TextPictures::Picture> pictures;
    for (const Sign& sign : signs)
        pictures.push_back(
            {"button-" + Text::LowerAscii(sign.button), PlayerDevice::PictureOf(sign.button), sign.word});
    TextPictures::Set(std::move(pictures));
    for (ButtonSign* sign : World::Collect<ButtonSign>(Object::Which::All)) sign->Refresh();
}

// The pointer leads into signs and holds only until they are made again. On phones the table stays
// empty, so each question tries to make it and finds nothing.
const Sign* Find(std::string_view button) {
    if (signs.empty()) MakeSigns();
    const auto found = std::ranges::find(signs, button, &Sign::button);
    return found == signs.end() || found->picture.empty() ? nullptr : &*found;
}

}  // namespace

PlayerDevice::Kind PlayerDevice::Shown() {
    return PlatformGroup::Choose<Kind>(inHand, {.standalone = inHand,
                                                .mobile = Kind::None,
                                                .ps4 = Kind::PlayStation,
                                                .xboxOne = Kind::Xbox,
                                                .switchConsole = Kind::Switch});
}

SpritePtr PlayerDevice::PictureOf(std::string_view button) {
    const Sign* sign = Find(button);
    return sign != nullptr ? GameLayouts::Picture(sign->picture) : nullptr;
}

// The view leads into signs too: whoever keeps the word past the next change must copy it.
std::string_view PlayerDevice::WordOf(std::string_view button) {
    const Sign* sign = Find(button);
    return sign != nullptr ? std::string_view(sign->word) : "";
}

void PlayerDevice::Update() {
    isStale = isStale || keyboard != PrintedKeys::ChangeNumber();
    if (LastUsed() == known && !isStale) return;
    known = LastUsed();
    keyboard = PrintedKeys::ChangeNumber();
    // Taken before inHand changes, to compare below: from a controller to the mouse and back to
    // the same controller, the signs stay.
    const Kind shown = Shown();
    // The mouse turns pages beside the keyboard and beside a controller.
    if (known != Kind::Pointer) inHand = known == Kind::None ? Kind::Keyboard : known;
    if (Shown() != shown || std::exchange(isStale, false)) ShowSigns();
}

// Whoever asks before the next update gets a table made on demand; isStale still has that update
// show the signs everywhere.
void PlayerDevice::Reset() {
    signs.clear();
    isStale = true;
}
