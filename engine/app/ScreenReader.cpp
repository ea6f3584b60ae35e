/*
 * Reads from the tree of objects what a player could see at this moment. Almost everything rests
 * on two questions: which part of an object is left by the screen's edge and the masks above it,
 * and whether enough of its colour remains. On these build the list of texts in reading order, the
 * searches for an object by text or name, the checks for unfinished or illegible labels, and the
 * copy of a screen as lines. Places are worked out in pixels and turned into units of a 1920 by
 * 1080 layout where results must not depend on the window's size.
 */
#include "engine/app/ScreenReader.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/View.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"
#include "engine/text/RichText.h"
#include "engine/text/TextPictures.h"

namespace {

constexpr Vec2 Layout{1920, 1080};
constexpr float LeastAlpha = 0.05f;
constexpr size_t MostDescribed = 25;
constexpr float SmallestLine = 28;  // canvas units; on a phone that makes letters of a little more than a millimetre
// Of copies, in canvas units
constexpr float LeastPlainAlpha = 0.75f;
constexpr float LargestIcon = 160;
constexpr float HeightOfLine = 24;
constexpr float HeightOfCard = 190;

// Pixels for one unit of the layout, by the side that is tighter: a screen of 2400x1080 gives
// min(1.25, 1) = 1, one of 1280x720 gives 2/3.
float Factor() {
    return std::min(Screen::Size().x / Layout.x, Screen::Size().y / Layout.y);
}

// Where the two don't meet, min ends up greater than max. IsShown relies on that to tell that
// nothing is left.
Bounds Common(const Bounds& a, const Bounds& b) {
    return {{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)},
            {std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)}};
}

// Where an object's rectangle lies on the screen, in pixels.
Bounds PlaceOf(const Object& object) {
    const Canvas* canvas = object.GetCanvas();
    const Bounds own = object.Rect().LocalBounds();
    const Transform& toWorld = object.Rect().ToWorld();
    Bounds place{{INFINITY, INFINITY}, {-INFINITY, -INFINITY}};
    // All four corners are needed, since a turned rectangle may have its extremes at any of them.
    // The result is the upright box around it.
    for (const Vec2 corner : {own.min, own.max, Vec2{own.min.x, own.max.y}, Vec2{own.max.x, own.min.y}}) {
        const Vec2 world = toWorld.Apply(corner);
        const Vec2 pixel = canvas != nullptr ? canvas->ToScreen(world) : world;
        place = {{std::min(place.min.x, pixel.x), std::min(place.min.y, pixel.y)},
                 {std::max(place.max.x, pixel.x), std::max(place.max.y, pixel.y)}};
    }
    return place;
}

// What the screen's edge and the masks above leave of it.
Bounds VisiblePart(const Object& object) {
    Bounds part = Common(PlaceOf(object), {{0, 0}, Screen::Size()});
    // Begins at the parent, because a mask cuts what lies inside it and not its own object.
    for (const Object* at = object.Parent(); at != nullptr; at = at->Parent())
        if (const Mask* mask = at->Get<Mask>(); mask != nullptr && mask->IsEnabled()) part = Common(part, PlaceOf(*at));
    return part;
}

// What has not started yet is neither drawn nor touched.
bool HasStarted(const Object& object) {
    return std::ranges::all_of(object.Components(), [](const std::unique_ptr<Component>& component) {
        return component->HasStarted() || !component->IsEnabled();
    });
}

// How much the groups around it leave of its colours.
float AlphaOf(const Object& object) {
    float alpha = 1;
    for (const Object* at = &object; at != nullptr; at = at->Parent()) {
        if (const Group* group = at->Get<Group>(); group != nullptr && group->IsEnabled()) alpha *= group->GetAlpha();
        if (const Canvas* canvas = at->Get<Canvas>(); canvas != nullptr && !canvas->IsEnabled()) return 0;
    }
    return alpha;
}

bool IsShown(const Object& object) {
    if (!object.IsActiveInTree() || object.GetCanvas() == nullptr || !HasStarted(object)) return false;
    const Bounds part = VisiblePart(object);
    // The comparisons allow equality, so an object without any width or height still counts as
    // shown while its place is on the screen.
    return AlphaOf(object) >= LeastAlpha && part.min.x <= part.max.x && part.min.y <= part.max.y;
}

float PixelsPerUnit(const Object& object) {
    const Canvas* canvas = object.GetCanvas();
    // Two points one unit apart are sent through the same transforms. Their distance keeps the
    // scale, while position and rotation drop out.
    const Vec2 from = object.Rect().ToWorld().Apply({0, 0}), to = object.Rect().ToWorld().Apply({0, 1});
    return canvas != nullptr ? (canvas->ToScreen(to) - canvas->ToScreen(from)).Length() : (to - from).Length();
}

// The height of one of its lines, in the label's own units.
float HeightOfLines(const Label& label) {
    std::set<float> lines;
    // Letters of one line share the same height, so the number of different heights is the number
    // of lines: a text 90 high with three of them has lines of 30. The max avoids a division by 0
    // for a label without letters.
    for (int letter = 0; letter < label.LetterCount(); ++letter) lines.insert(label.PlaceOf(letter).y);
    return label.TextSize().y / static_cast<float>(std::max<size_t>(lines.size(), 1));
}

// Letters without tags. Named pictures become their words, other pictures and line breaks blanks.
std::string Plain(std::string_view text) {
    const RichText read = RichText::Read(text);
    std::string plain;
    int begin = 0;
    // A span ends where the next begins, so `begin` has to move on even when the letters are
    // replaced by a picture's word.
    for (const RichText::Span& span : read.Spans()) {
        std::u32string letters = read.Letters().substr(begin, span.end - begin);
        for (char32_t& letter : letters)
            if (letter < ' ' || letter == RichText::SpriteLetter) letter = ' ';
        plain += TextPictures::IsNamed(span.sprite) ? TextPictures::WordOf(span.sprite) : Text::ToUtf8(letters);
        begin = span.end;
    }
    return std::string(Text::Trim(plain));
}

// "<sprite=button-menu>" on a device that has no such button leaves a gap.
bool HasMissingPicture(std::string_view text) {
    constexpr std::string_view Begin = "<sprite=";
    for (size_t at = text.find(Begin); at != text.npos; at = text.find(Begin, at + 1)) {
        // If the tag is never closed, the length is huge and substr stops at the text's end.
        // Pictures given by number are passed over, as only names are looked up.
        const std::string_view name = text.substr(at + Begin.size(), text.find('>', at) - at - Begin.size());
        if (!Numbers::ParseInt(name) && TextPictures::NumberOf(name) < 0) return true;
    }
    return false;
}

// Finds placeholders that were never filled in: "[gold]" counts, while "[]" and "[two words]"
// don't. It needs the raw text with its tags, because Plain takes out the sprite tags that
// HasMissingPicture looks for.
bool IsUnfinished(std::string_view text) {
    if (text.find("<?>") != text.npos || HasMissingPicture(text)) return true;
    // Takes the letter as unsigned, because isalnum is undefined for negative values, which the
    // bytes of UTF-8 would be where char is signed.
    const auto isOfName = [](unsigned char letter) {
        return std::isalnum(letter) != 0 || letter == '_' || letter == '-' || letter == '?';
    };
    for (size_t open = text.find('['); open != text.npos; open = text.find('[', open + 1)) {
        const auto end = std::find_if_not(text.begin() + open + 1, text.end(), isOfName);
        if (end != text.end() && *end == ']' && end[-1] != '[') return true;
    }
    return false;
}

bool IsShown(const Graphic& graphic) {
    return graphic.IsEnabled() && graphic.GetColor().a >= LeastAlpha && IsShown(graphic.Owner());
}

// ---- Copies

// A piece of the screen with all that lies in it.
struct Part {
    float top, bottom;  // the middles of the first and the last text or picture
    float left;
    std::vector<std::string> lines;
};

// Turns the tree into lines from the inside out: Read makes parts of an object and its children,
// and Join merges them into one part for the parent. The marks of choice are gathered once in the
// constructor, so a Copyist is good only for the moment in which it was made.
class Copyist {
  public:
    Copyist() {
        for (const Image* image : World::Collect<Image>())
            if (IsMarkOfChoice(*image) && IsShown(*image)) marks_.push_back(PlaceOf(image->Owner()));
    }

    std::optional<Part> Read(const Object& object) const {
        // Leaves out everything below as well. An object that is merely not shown itself still has
        // its children read, since they may be visible.
        if (!object.IsActiveInTree() || IsBlurred(object)) return std::nullopt;
        std::vector<Part> parts;
        if (const std::string own = Describe(object); !own.empty()) {
            const Vec2 place = ScreenReader::FromPixels(ScreenReader::MiddleOf(object));
            parts.push_back({place.y, place.y, place.x, {own}});
        }
        for (const Object* child : object.Children())
            if (std::optional<Part> part = Read(*child)) parts.push_back(std::move(*part));
        if (parts.empty()) return std::nullopt;
        return Join(std::move(parts));
    }

    // From top to bottom, and from left to right what begins at the same height. What is no higher than a card stands
    // in one line, and so do cards side by side.
    static Part Join(std::vector<Part> parts) {
        // The parts must not be empty, or these infinities would remain as the place.
        Part whole{-INFINITY, INFINITY, INFINITY, {}};
        for (const Part& part : parts) {
            whole.top = std::max(whole.top, part.top);
            whole.bottom = std::min(whole.bottom, part.bottom);
            whole.left = std::min(whole.left, part.left);
        }
        // A part within a card is no higher than the card, so it has been joined into a single
        // line already. That is why taking only its first line below loses nothing.
        const bool isCard = whole.top - whole.bottom <= HeightOfCard;
        std::ranges::stable_sort(parts, std::greater(), &Part::top);
        // A row is measured from its highest part and not from neighbour to neighbour. With tops
        // of 500, 490 and 470, the first two make a row, and the third begins a new one, as it is
        // 30 below 500.
        for (size_t begin = 0, end = 0; begin < parts.size(); begin = end) {
            while (end < parts.size() && parts[begin].top - parts[end].top <= HeightOfLine) ++end;
            const std::span row = std::span(parts).subspan(begin, end - begin);
            std::ranges::stable_sort(row, {}, &Part::left);
            bool wasOneLine = false;
            for (Part& part : row) {
                const bool isOneLine = part.lines.size() == 1;
                // In a card everything goes on in the same line, over its rows too. Otherwise only
                // neighbours of one line each are joined, with " | ", and since wasOneLine starts
                // anew with each row, rows stay apart.
                if (!whole.lines.empty() && (isCard || (wasOneLine && isOneLine)))
                    whole.lines.back() += (isCard ? "  " : " | ") + part.lines.front();
                else
                    std::ranges::move(part.lines, std::back_inserter(whole.lines));
                wasOneLine = isOneLine;
            }
        }
        return whole;
    }

    // Backdrops, portraits and the like, from the hindmost one. They lie behind so much that they have no place among
    // the texts.
    void CollectLarge(const Object& object, std::vector<std::string>& names) const {
        if (!object.IsActiveInTree() || IsBlurred(object)) return;
        if (const Image* image = object.Get<Image>(); image != nullptr && IsTelling(*image) && !IsSmall(*image)) {
            const std::string name = fmt::format("<{}>", NameOf(*image));
            // A picture that is shown several times is named once, at its first place in the tree.
            if (std::ranges::find(names, name) == names.end()) names.push_back(name);
        }
        for (const Object* child : object.Children()) CollectLarge(*child, names);
    }

  private:
    // Pictures and objects that show what is chosen hold one of these words in their names.
    static bool IsMarkOfChoice(const Image& image) {
        const std::string object = Text::LowerAscii(image.Owner().Name());
        const std::string_view sprite = image.GetSprite() != nullptr ? std::string_view(image.GetSprite()->name) : "";
        return object.find("cursor") != object.npos || sprite.find("select") != sprite.npos ||
               sprite.ends_with("button-dark");
    }

    static bool IsBlurred(const Object& object) {
        const Canvas* canvas = object.Get<Canvas>();
        return canvas != nullptr && canvas->GetView() != nullptr && canvas->GetView()->blur > 0;
    }

    std::string Describe(const Object& object) const {
        std::string text;
        if (const Label* label = object.Get<Label>(); label != nullptr && IsShown(*label)) {
            text = Plain(label->GetText());
            // Multiplies the groups' alpha with the label's own: a white text in a group of 0.5
            // falls below 0.75 and stands in round brackets.
            const bool isDim = AlphaOf(object) * label->GetColor().a < LeastPlainAlpha;
            if (isDim && !text.empty()) text = fmt::format("({})", text);
        } else if (const Image* image = object.Get<Image>(); image != nullptr && IsTelling(*image) && IsSmall(*image)) {
            text = fmt::format("<{}>", NameOf(*image));
        }
        // The middle decides, in pixels like the marks, so a mark that only touches a text's edge
        // doesn't choose it. A text that is both dim and chosen becomes "[(text)]".
        const Vec2 middle = PlaceOf(object).Center();
        const bool isChosen = std::ranges::any_of(marks_, [&](const Bounds& mark) { return mark.Contains(middle); });
        return isChosen && !text.empty() ? fmt::format("[{}]", text) : text;
    }

    // The frames of a moving picture have numbers only.
    static std::string NameOf(const Image& image) {
        if (image.Owner().Get<AnimatedImage>() != nullptr) return Text::LowerAscii(image.Owner().Name());
        const std::string& name = image.GetSprite()->name;
        // Keeps what follows the last slash. Without one, npos + 1 wraps round to 0 and the whole
        // name stays.
        return name.substr(name.rfind('/') + 1);
    }

    // Measures what is visible, so a large picture of which a mask leaves only a little counts as
    // small.
    static bool IsSmall(const Image& image) {
        const Vec2 size = VisiblePart(image.Owner()).Size() / Factor();
        return std::max(size.x, size.y) <= LargestIcon;
    }

    // A picture that means something; boxes are stretched, and the map tells itself by its number.
    static bool IsTelling(const Image& image) {
        constexpr std::string_view Ornaments[] = {
            "bottom",     "top",  "rt",   "paw",   "disk-white", "aura",          "sunburst",
            "twinkle",    "glow", "body", "grass", "effect",     "battle-shadow", "battle-bar-fill",
            "shade-right"};
        // The test for a sprite has to come first, because NameOf reads the sprite's name without
        // asking.
        if (image.GetSprite() == nullptr || image.IsSliced() || IsMarkOfChoice(image) || !IsShown(image)) return false;
        const std::string name = NameOf(image);
        return !name.empty() && !name.ends_with(".bytes") && std::ranges::find(Ornaments, name) == std::end(Ornaments);
    }

    std::vector<Bounds> marks_;  // in pixels
};

}  // namespace

void ScreenReader::ReportUnfinishedTexts() {
    for (const Label* label : World::Collect<Label>()) {
        if (IsUnfinished(label->GetText()) && IsShown(*label))
            Log::Error("[Tour] The label {} shows the unfinished text {}", label->Owner().Name(), label->GetText());
    }
}

std::vector<std::string> ScreenReader::FindIllegible() {
    std::vector<std::string> found;
    for (const Label* label : World::Collect<Label>()) {
        const std::string text = Plain(label->GetText());
        if (text.empty() || !IsShown(*label)) continue;
        const Object& owner = label->Owner();
        // From the label's units to pixels and on to layout units, so the limit means the same in
        // every window. On a screen of 1920x1080, lines of 30 in a label at half size come to 15
        // and are reported.
        const float line = HeightOfLines(*label) * PixelsPerUnit(owner) / Factor();
        const std::string name = owner.Parent() != nullptr ? owner.Parent()->Name() + "/" + owner.Name() : owner.Name();
        if (!label->Fits()) found.push_back(fmt::format("{}: there is no room for \"{}\"", name, text));
        // A name may be longer than any line.
        const bool isName = text.find(' ') == std::string::npos;
        if (label->BreaksWords() && !isName) found.push_back(fmt::format("{}: a word is broken in \"{}\"", name, text));
        // Lines of no more than one unit are passed over, as in a label that is scaled down to
        // almost nothing.
        if (line > 1 && line < SmallestLine)
            found.push_back(fmt::format("{}: lines of {:.0f} for \"{}\"", name, line, text));
    }
    return found;
}

std::vector<ScreenReader::ShownText> ScreenReader::Texts() {
    std::vector<ShownText> texts;
    for (const Label* label : World::Collect<Label>()) {
        if (!IsShown(*label)) continue;
        std::string text = Plain(label->GetText());
        if (!text.empty()) texts.push_back({std::move(text), FromPixels(MiddleOf(label->Owner())), &label->Owner()});
    }
    // Heights are rounded so that tiny differences don't spoil the order from left to right: 500.4
    // and 499.6 count as the same height.
    std::ranges::stable_sort(texts, [](const ShownText& a, const ShownText& b) {
        return std::round(a.place.y) != std::round(b.place.y) ? a.place.y > b.place.y : a.place.x < b.place.x;
    });
    return texts;
}

std::vector<std::string> ScreenReader::Copy() {
    const Copyist copyist;
    std::vector<Part> parts;
    for (const Object* root : World::Roots())
        if (std::optional<Part> part = copyist.Read(*root)) parts.push_back(std::move(*part));
    if (parts.empty()) return {};
    // The roots are joined like the children of one object, so texts of different canvases mix by
    // their place on the screen.
    std::vector<std::string> lines = Copyist::Join(std::move(parts)).lines;
    // In a chosen card each text has its own brackets. This makes one pair around them all: "[Ada]
    // [7]" becomes "[Ada  7]".
    for (std::string& line : lines) line = Text::Replace(line, "]  [", "  ");
    std::vector<std::string> large;
    for (const Object* root : World::Roots()) copyist.CollectLarge(*root, large);
    if (!large.empty()) lines.insert(lines.begin(), fmt::format("pictures: {}", Text::Join(large, "  ")));
    return lines;
}

// A text that matches entirely wins over one that only contains the words, wherever they stand:
// "New" finds the button "New" even with "New game" above it. Among equals, the first in reading
// order is taken.
Object* ScreenReader::FindText(std::string_view text) {
    const std::vector<ShownText> texts = Texts();
    for (const ShownText& one : texts)
        if (one.text == text) return one.object;
    for (const ShownText& one : texts)
        if (one.text.find(text) != std::string::npos) return one.object;
    return nullptr;
}

Object* ScreenReader::FindShown(std::string_view name) {
    // A stack, filled in reverse so that the first root and the first child are looked at first.
    // The result is the first match in the order of the tree.
    std::vector<Object*> left(World::Roots().rbegin(), World::Roots().rend());
    while (!left.empty()) {
        Object* object = left.back();
        left.pop_back();
        // Nothing below an inactive object can be shown, so its children are never put on the
        // stack.
        if (!object->IsActiveInTree()) continue;
        if (object->Name() == name && IsShown(*object)) return object;
        left.insert(left.end(), object->Children().rbegin(), object->Children().rend());
    }
    return nullptr;
}

// The name may be that of the scene, of a shown object or of a component's class. For a class it
// is enough that the component has started, whether or not its object can be seen.
bool ScreenReader::IsThere(std::string_view name) {
    if (World::SceneName() == name || FindShown(name) != nullptr) return true;
    // Objects made from a template are called after it.
    if (FindShown(std::string(name) + " (instanced)") != nullptr) return true;
    return std::ranges::any_of(World::Collect<Component>(), [&](const Component* component) {
        return component->HasStarted() && component->GetClass() != nullptr && component->GetClass()->name == name;
    });
}

std::string ScreenReader::Describe() {
    std::string description = "the scene is " + (World::SceneName().empty() ? "none" : World::SceneName());
    const std::vector<ShownText> texts = Texts();
    description += texts.empty() ? ", no text is shown" : ", shown are";
    for (size_t i = 0; i < texts.size() && i < MostDescribed; ++i) description += " \"" + texts[i].text + "\"";
    return description + (texts.size() > MostDescribed ? " ..." : "");
}

// The middle of what is left after masks and edges, so that a tap there meets the visible piece of
// a row that is half scrolled away.
Vec2 ScreenReader::MiddleOf(const Object& object) {
    return VisiblePart(object).Center();
}

bool ScreenReader::Covers(const Object& object, Vec2 pixel) {
    return object.IsActiveInTree() && VisiblePart(object).Contains(pixel);
}

// Both middles lie on each other, and what the screen has beyond the layout's shape is split
// between two sides. At 2400x1080 the layout's point 0, 0 lands on pixel 240, 0. FromPixels undoes
// exactly this, so the two have to change together.
Vec2 ScreenReader::ToPixels(Vec2 canvasPoint) {
    return Screen::Size() / 2 + (canvasPoint - Layout / 2) * Factor();
}

Vec2 ScreenReader::FromPixels(Vec2 pixel) {
    return (pixel - Screen::Size() / 2) / Factor() + Layout / 2;
}
