/*
 * Turns lines of text into clay pieces and markings on a figure. LoadParts fills a shelf of named
 * parts, each an anchor and its lines, and has to run before Put can find them. Put picks the part
 * for a trait, BuildAt repeats it at each place of its anchor, and Build reads the lines in turn:
 * Spread says where copies stand, Shape makes them and AddMarkings colours them. The order of
 * lines counts, since one may join or paint the clay before it. WhyUnknown checks a line against
 * the same tables without building it.
 */
#include "tools/art/Props.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/core/Color.h"
#include "engine/core/Log.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "tools/art/Face.h"
#include "tools/art/Markings.h"
#include "tools/art/Modelling.h"
#include "tools/art/PieceText.h"

namespace {

struct Part {
    std::string anchor;
    std::vector<std::string> lines;
};

// Made on first use and kept until the program ends. The transparent comparison lets a name be
// looked up without first making a string of it.
std::map<std::string, Part, std::less<>>& Shelf() {
    static std::map<std::string, Part, std::less<>> parts;
    return parts;
}

// Exactly six digits, so a word such as "facade" is read as a colour and never as a name.
bool IsHex(std::string_view text) {
    return text.size() == 6 && text.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
}

// "ff8800", the name of one of the recipe's colours, or "own"; "+" behind a name makes it lighter, "-" deeper.
Rgb ReadColor(std::string_view text, const Recipe& recipe, const Rgb* own) {
    if (IsHex(text)) {
        const auto color = Color::FromHex(text);
        return {color->r, color->g, color->b};
    }
    const char last = text.empty() ? ' ' : text.back();
    // Each sign is taken off the end and applied to what the rest gives, so "own--" is shaded
    // twice. "ff8800+" works too: with seven characters it is not hex yet, but becomes so once the
    // sign is gone.
    if (last == '+') return Lit(ReadColor(text.substr(0, text.size() - 1), recipe, own));
    if (last == '-') return Shaded(ReadColor(text.substr(0, text.size() - 1), recipe, own));
    // Without a colour of its own, a part takes the recipe's accent.
    if (text == "own") return own ? *own : recipe.Color("accent");
    return recipe.Color(text);
}

using NumberList = std::vector<float>;
using Marking = Sculpture::Marking;

// The markings by name, each with the numbers it takes and the colour that ends its text.
struct MarkingKind {
    std::string_view name;
    // The colour is not counted: "box" says 6 and takes seven words.
    size_t numbers;
    Marking (*make)(const NumberList& n, Rgb color, const Recipe& recipe);
};

// The squares lie in x and y and run straight through in z. Rounding down keeps the cells at zero
// apart: with size 0.5, x = -0.2 falls in cell -1, while cutting off the fraction would put it in
// cell 0 with its neighbour and make that one twice as wide.
Marking Checks(float size, Rgb color) {
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const int x = static_cast<int>(std::floor(place.at.x / size));
        const int y = static_cast<int>(std::floor(place.at.y / size));
        if ((x + y) & 1) ink.color = color;
    };
}

// The angle, as a part of a full turn, grows with the distance from the middle, which bends
// straight rays into a spiral; 1/turns further out it has wound round once. With turns 2 and share
// 0.5, at angle 0, radius 0.1 gives the fraction 0.2 and is coloured, and radius 0.3 gives 0.6 and
// is not.
Marking Spiral(float turns, float share, Rgb color) {
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const float radius = std::sqrt(place.at.x * place.at.x + place.at.y * place.at.y);
        const float part = std::atan2(place.at.y, place.at.x) / 6.2831853f + radius * turns + 10;
        if (part - std::floor(part) < share) ink.color = color;
    };
}

// Slices around the y axis: a count of 8 makes each 45 degrees wide, and a share of 0.5 colours
// 22.5 of them. The count should be whole, or the pattern does not close where the angle jumps
// from half a turn to minus half a turn.
Marking Gores(float count, float share, Rgb color) {
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const float part = (std::atan2(place.at.x, place.at.z) / 6.2831853f + 1) * count;
        if (part - std::floor(part) < share) ink.color = color;
    };
}

Marking Box(Vec3 center, Vec3 half, Rgb color) {
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const Vec3 gap = place.at - center;
        if (std::abs(gap.x) < half.x && std::abs(gap.y) < half.y && std::abs(gap.z) < half.z) ink.color = color;
    };
}

// With spacing 0.2 and share 0.3, a height of 0.05 gives the fraction 0.25 and is coloured, while
// 0.1 gives 0.5 and is not.
Marking Bands(float spacing, float share, Rgb color) {
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const float part = place.at.y / spacing + 100;
        if (part - std::floor(part) < share) ink.color = color;
    };
}

Marking Lamp(Rgb color) {
    return [=](const Sculpture::Place&, Sculpture::Ink& ink) {
        ink.color = color;
        ink.isFlat = true;
    };
}

constexpr std::string_view FaceMark = "face";  // the creature's own, all markings of it
const MarkingKind MarkingKinds[] = {
    {"cloud", 6,
     [](const NumberList& n, Rgb c, const Recipe&) {
         return Markings::Cloud({n[0], n[1], n[2]}, {n[3], n[4], n[5]}, c);
     }},
    {"box", 6,
     [](const NumberList& n, Rgb c, const Recipe&) {
         return Box({n[0], n[1], n[2]}, {n[3], n[4], n[5]}, c);
     }},
    {"beyond", 4,
     [](const NumberList& n, Rgb c, const Recipe&) {
         return Markings::Beyond({n[0], n[1], n[2]}, n[3], c);
     }},
    {"waves", 6,
     [](const NumberList& n, Rgb c, const Recipe&) {
         return Markings::Beyond({n[0], n[1], n[2]}, n[3], c, static_cast<int>(n[4]), n[5]);
     }},
    {"tip", 1, [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Tip(n[0], c); }},
    {"rings", 2,
     [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Rings(static_cast<int>(n[0]), n[1], c); }},
    {"bands", 2, [](const NumberList& n, Rgb c, const Recipe&) { return Bands(n[0], n[1], c); }},
    {"gores", 2, [](const NumberList& n, Rgb c, const Recipe&) { return Gores(n[0], n[1], c); }},
    {"stripes", 3, [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Stripes(n[0], n[1], n[2], c); }},
    {"dots", 3, [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Dots(n[0], n[1], n[2], c); }},
    {"inner", 1, [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Inner(n[0], c); }},
    {"rays", 2,
     [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Rays(static_cast<int>(n[0]), n[1], c); }},
    {"veins", 1, [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Veins(n[0], c); }},
    {"fade", 2, [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Fade(n[0], n[1], c); }},
    {"checks", 1, [](const NumberList& n, Rgb c, const Recipe&) { return Checks(n[0], c); }},
    {"spiral", 2, [](const NumberList& n, Rgb c, const Recipe&) { return Spiral(n[0], n[1], c); }},
    {"patch", 4, [](const NumberList& n, Rgb c, const Recipe&) { return Markings::Patch(n[0], n[1], n[2], n[3], c); }},
    {"lamp", 0, [](const NumberList&, Rgb c, const Recipe&) { return Lamp(c); }},
    {"eye", 4,
     [](const NumberList& n, Rgb c, const Recipe&) {
         Markings::Eye eye{Markings::Eye::Kind::Bean, n[0], n[1], n[2], n[3]};
         // The colour that ends the text goes to the iris; the dark is the same for every recipe.
         eye.iris = c;
         eye.dark = Rgb::Of(0x221a30);
         return Markings::Look(eye);
     }},
};

// Reads "name:numbers,colour" and adds the result at the end of the list. An unknown name or a
// wrong count of words is logged and adds nothing. The face is handled apart from the table,
// because it gives a whole list of markings and takes no colour.
void AddMarkings(const std::string& text, const Figure& figure, const Rgb* own, std::vector<Marking>& markings) {
    const Recipe& recipe = figure.recipe;
    const size_t colon = text.find(':');
    const std::string_view name = std::string_view(text).substr(0, colon);
    std::vector<std::string> words;
    if (colon != std::string::npos) words = Text::Split(std::string_view(text).substr(colon + 1), ',');
    if (name == FaceMark) {  // "face" or "face:x,y,z,size"
        Frame frame;
        if (words.size() == 4) {
            const NumberList n = PieceText::ReadNumbers(text.substr(colon + 1));
            frame = Frame::At({n[0], n[1], n[2]}) * Frame::Scaled({n[3], n[3], n[3]});
        }
        // Inverted, because a marking is asked about a point on the piece and has to know where
        // that lies on the face.
        const Frame toFace = (frame * figure.Glance(46)).Inverse();
        for (Marking& marking : PaintFace(recipe)) markings.push_back(Markings::Moved(std::move(marking), toFace));
        return;
    }
    for (const MarkingKind& kind : MarkingKinds) {
        if (kind.name != name) continue;
        // "dots" takes 3 numbers, so it must have 4 words here. Leaving the loop leads to the same
        // message as an unknown name.
        if (words.size() != kind.numbers + 1) break;
        const Rgb color = ReadColor(words.back(), recipe, own);
        // The colour has to be read before it is dropped, and dropped before the rest is read as
        // numbers.
        words.pop_back();
        markings.push_back(kind.make(PieceText::ReadNumbers(Text::Join(words, ",")), color, recipe));
        return;
    }
    Log::Error("[Art] {}: unknown marking \"{}\"", recipe.species, text);
}

// Where a line's pieces stand: one place, or many.
std::vector<Frame> Spread(const PieceText& text, const Figure& figure, const Frame& toClay, float size) {
    std::vector<Frame> places;
    if (const auto n = text.Numbers("row"); n.size() >= 4) {
        float shrink = 1;
        // The step stays the same while the pieces shrink: the numbers 3, 0.5, 0, 0, 0.8 give x =
        // 0, 0.5 and 1 with sizes 1, 0.8 and 0.64.
        for (int i = 0; i < static_cast<int>(n[0]); i++) {
            places.push_back(Frame::At(Vec3{n[1], n[2], n[3]} * static_cast<float>(i)) *
                             Frame::Scaled({shrink, shrink, shrink}));
            if (n.size() > 4) shrink *= n[4];
        }
    } else if (const auto f = text.Numbers("fan"); f.size() >= 2) {
        for (int i = 0; i < static_cast<int>(f[0]); i++) {
            // The ends of the fan lie half the angle to either side: 5 pieces over 80 degrees are
            // rolled by 40, 20, 0, -20 and -40. The lower limit of 1 keeps a fan of one from
            // dividing by zero.
            places.push_back(Frame::Roll(f[1] * (0.5f - static_cast<float>(i) / std::max(f[0] - 1, 1.0f))));
        }
    } else if (const auto w = text.Numbers("wreath"); !w.empty()) {
        const float from = w.size() > 1 ? w[1] : 0;
        const float span = w.size() > 2 ? w[2] : 360;
        // Divided by the count and not by one less, so that in a full circle the last piece does
        // not land on the first: 4 pieces stand at 0, 90, 180 and 270 degrees.
        for (int i = 0; i < static_cast<int>(w[0]); i++) places.push_back(Frame::Yaw(from + span * i / w[0]));
    } else if (const auto s = text.Numbers("spine"); s.size() >= 3 && !figure.spine.empty()) {
        // Number, from and to along the back (0 neck, 1 tail), largest in the middle.
        for (int i = 0; i < static_cast<int>(s[0]); i++) {
            const float part = s[0] > 1 ? i / (s[0] - 1) : 0.5f;
            // On a spine of 11 frames, 3 pieces from 0.2 to 0.8 come to the frames 2, 5 and 8. The
            // clamp below keeps a range that ends past the tail on the last frame.
            const float at = (s[1] + (s[2] - s[1]) * part) * static_cast<float>(figure.spine.size() - 1);
            const auto& frame =
                figure.spine[std::clamp<size_t>(static_cast<size_t>(at + 0.5f), 0, figure.spine.size() - 1)];
            // The sine makes the middle piece full size and those at the ends about 0.79 of it.
            // The size has to be put in here, because toClay takes out the scale that the clay's
            // frame carries.
            const float own = size * (0.62f + 0.38f * std::sin(3.1415927f * (0.15f + 0.7f * part)));
            places.push_back(toClay * frame * Frame::Scaled({own, own, own}));
        }
    } else {
        places.push_back({});
    }
    if (text.Has("hub")) {  // the middle of the fan or wreath
        for (Frame& place : places) place = Frame::At(text.Triple("hub", {})) * place;
    }
    if (text.Has("mirror")) {
        // The count is taken before the loop, since the list grows inside it and the copies would
        // otherwise be mirrored in turn without end.
        const size_t count = places.size();
        for (size_t i = 0; i < count; i++) places.push_back(Frame::Scaled({-1, 1, 1}) * places[i]);
    }
    return places;
}

// Each lobe holds the x and y of its middle, and in z its radius. Together they reach from 0.03 to
// 1.04 times "r" in height, so the puff sits on its origin.
void MakePuff(ClayMaker& maker, const PieceText& text) {
    const float size = text.Number("r", 1);
    for (const Vec3 lobe :
         {Vec3{0, 0.45f, 0.42f}, {-0.42f, 0.36f, 0.30f}, {0.42f, 0.38f, 0.32f}, {0.12f, 0.72f, 0.32f}}) {
        maker.Egg(Vec3{lobe.x, lobe.y, 0} * size, Vec3{lobe.z, lobe.z, lobe.z} * size);
    }
}

void MakeLimb(ClayMaker& maker, const PieceText& text) {
    std::vector<ClayMaker::Knot> knots;
    for (const auto& k : text.Groups("k")) {
        // A knot is a point and a thickness; shorter groups are passed over. Fewer than two good
        // knots make no limb, and nothing is logged.
        if (k.size() >= 4) knots.push_back({{k[0], k[1], k[2]}, k[3]});
    }
    if (knots.size() > 1) maker.Limb(knots);
}

void MakeLathe(ClayMaker& maker, const PieceText& text) {
    std::vector<Lathe::Turn> profile;
    for (const auto& k : text.Groups("p")) {
        // The mere presence of a third number sets the flag, so a 0 there sets it too.
        if (k.size() >= 2) profile.push_back({k[0], k[1], k.size() > 2});
    }
    if (profile.size() > 1) maker.Turned(profile);
}

// The outline starts and ends on the axis, which closes the bottom and the lid. A disc passes the
// same radius twice, and a cone passes 0 for the top unless told otherwise, which gives a point.
void MakeDrum(ClayMaker& maker, const PieceText& text, float radius, float top) {
    const float height = text.Number("h", 0.2f);
    maker.Turned({{0, 0, true}, {radius, 0, true}, {top, height, true}, {0, height, true}});
}

void MakeRing(ClayMaker& maker, const PieceText& text) {
    const NumberList n = text.Numbers("r");
    if (n.size() == 2) maker.Ring(n[0], n[1]);
}

// Kept in one place so that the piece and the check in IsCutAway use the same default.
float BevelOf(const PieceText& box) {
    return box.Number("bevel", 0.12f);
}

// The pieces by name.
struct PieceKind {
    std::string_view name;
    void (*make)(ClayMaker& maker, const PieceText& text);
};
constexpr std::string_view PaintOnly = "paint";  // is none, but colours what is there
const PieceKind PieceKinds[] = {
    {"egg",
     [](ClayMaker& maker, const PieceText& text) {
         maker.Egg({}, text.Triple("r", {1, 1, 1}));
     }},
    {"puff", MakePuff},
    {"limb", MakeLimb},
    {"lathe", MakeLathe},
    {"disc",
     [](ClayMaker& maker, const PieceText& text) {
         const float radius = text.Number("r", 1);
         MakeDrum(maker, text, radius, radius);
     }},
    {"cone", [](ClayMaker& maker,
                const PieceText& text) { MakeDrum(maker, text, text.Number("r", 1), text.Number("top", 0)); }},
    {"ring", MakeRing},
    {"box",
     [](ClayMaker& maker, const PieceText& text) {
         maker.Block(text.Triple("r", {1, 1, 1}), BevelOf(text));
     }},
    {"crystal",
     [](ClayMaker& maker, const PieceText& text) {
         maker.Crystal({}, text.Number("h", 1), text.Number("r", 0.3f), static_cast<int>(text.Number("n", 6)),
                       text.Number("shoulder", 0.65f));
     }},
    {"stone",
     [](ClayMaker& maker, const PieceText& text) {
         maker.Stone({}, text.Triple("r", {1, 1, 1}), static_cast<int>(text.Number("seed", 1)),
                     static_cast<int>(text.Number("n", 18)));
     }},
    {"cut",
     [](ClayMaker& maker, const PieceText& text) {
         maker.Cut(text.Word("o"), {}, 1, text.Number("t", 0.1f), text.Number("bend", 0), text.Number("face", 0.5f));
     }},
};

// Edges that are cut off too far meet, and nothing is left between them.
bool IsCutAway(const PieceText& box) {
    const Vec3 half = box.Triple("r", {1, 1, 1});
    // The sum without the largest is that of the two smaller half sizes. With the default bevel of
    // 0.12, r = 0.05, 0.06, 1 leaves 0.11 and is cut away, while 0.1, 0.2, 1 leaves 0.3 and holds.
    return half.x + half.y + half.z - std::max({half.x, half.y, half.z}) <= BevelOf(box);
}

void Shape(ClayMaker& maker, const PieceText& text, const Recipe& recipe) {
    const auto* kind = std::ranges::find(PieceKinds, std::string_view(text.Shape()), &PieceKind::name);
    if (kind == std::end(PieceKinds)) {
        Log::Error("[Art] {}: unknown shape \"{}\"", recipe.species, text.Shape());
    } else {
        // This only warns; the box is still handed to the maker.
        if (text.Shape() == "box" && IsCutAway(text))
            Log::Error("[Art] {}: a box with r={} needs a smaller bevel", recipe.species, text.Word("r"));
        kind->make(maker, text);
    }
}

// Gives the clay a copy of the markings for each place, moved so that a point of the clay is
// looked up in the line's own coordinates. A negative index means there is no clay to paint.
void PaintOver(Sculpture& sculpture, int index, const Frame& base, const std::vector<Frame>& places, const Frame& own,
               const std::vector<Marking>& markings) {
    if (index < 0) return;
    auto& old = sculpture.clays[index].markings;
    std::vector<Marking> added;
    for (const Frame& place : places) {
        for (const Marking& marking : markings)
            added.push_back(Markings::Moved(marking, (base * place * own).Inverse()));
    }
    // Later markings lie over earlier ones, so putting the new ones in front leaves all that was
    // there on top. They go in as one block, which keeps their own order.
    old.insert(old.begin(), added.begin(), added.end());
}

// The frame of a line's own coordinates within its place.
Frame OwnFrame(const PieceText& text) {
    const Vec3 turn = text.Triple("turn", {});
    return Frame::At(text.Triple("at", {})) * Frame::Yaw(turn.x) * Frame::Pitch(turn.y) * Frame::Roll(turn.z) *
           Frame::Scaled(text.Triple("s", {1, 1, 1}));
}

}  // namespace

// Gives the first problem found, or an empty text when there is none. A row added to either table
// is accepted here at once. The numbers of a shape are not looked at.
std::string Props::WhyUnknown(const PieceText& piece) {
    if (piece.Shape() != PaintOnly &&
        !std::ranges::count(PieceKinds, std::string_view(piece.Shape()), &PieceKind::name)) {
        // Paint is not in the table, so it is added by hand to be among the spellings offered.
        std::vector<std::string_view> known{PaintOnly};
        for (const PieceKind& kind : PieceKinds) known.push_back(kind.name);
        return fmt::format("there is no piece \"{}\"{}", piece.Shape(), Spelling::Hint(piece.Shape(), known));
    }
    for (const std::string& marking : piece.Markings()) {
        const std::string_view name = std::string_view(marking).substr(0, marking.find(':'));
        if (name == FaceMark) continue;
        const auto* kind = std::ranges::find(MarkingKinds, name, &MarkingKind::name);
        if (kind == std::end(MarkingKinds)) {
            std::vector<std::string_view> known{FaceMark};
            for (const MarkingKind& one : MarkingKinds) known.push_back(one.name);
            return fmt::format("there is no marking \"{}\"{}", name, Spelling::Hint(name, known));
        }
        // The colour is the last word, so the commas are as many as the numbers: six numbers and a
        // colour have six.
        if (static_cast<size_t>(std::ranges::count(marking, ',')) != kind->numbers)
            return fmt::format("\"{}\" wants {} numbers and a colour", marking, kind->numbers);
    }
    return "";
}

void Props::LoadOutlines(std::string_view json, std::string_view source) {
    Outlines::Load(json, source);
}

void Props::LoadParts(std::string_view json, std::string_view source) {
    for (const auto& [name, part] : Json::Parse(json, source).Members()) {
        Part& own = Shelf()[std::string(name)];
        // Assigning an empty list first means that a name loaded again replaces the earlier part
        // instead of adding to it. The lines stay text until Build reads them.
        own = {part["on"].String(), {}};
        for (const Json& line : part["pieces"]) own.lines.push_back(line.String());
    }
}

// A trait "hat:ff8800" looks for the part "hat-ff8800" first and, failing that, builds "hat" with
// ff8800 as its own colour. False means that no part has the name; a missing anchor is logged by
// BuildAt and still gives true.
bool Props::Put(Figure& figure, const Recipe::Trait& trait) {
    auto found = Shelf().find(trait.kind.empty() ? trait.name : trait.name + "-" + trait.kind);
    const bool isColored = found == Shelf().end() && IsHex(trait.kind);
    if (isColored) found = Shelf().find(trait.name);
    if (found == Shelf().end()) return false;
    const Rgb own = isColored ? ReadColor(trait.kind, figure.recipe, nullptr) : Rgb();
    BuildAt(figure, found->second.anchor, found->second.lines, trait.size, isColored ? &own : nullptr);
    return true;
}

void Props::BuildAt(Figure& figure, std::string_view anchor, const std::vector<std::string>& lines, float size,
                    const Rgb* own) {
    const auto found = figure.anchors.find(anchor);
    if (found == figure.anchors.end()) {
        Log::Error("[Art] {}: a \"{}\" has no \"{}\"", figure.recipe.species, figure.recipe.body, anchor);
        return;
    }
    const std::vector<Figure::Anchor> places = found->second;  // building may add to the list
    for (const auto& place : places) Build(figure, place, lines, size, own);
}

// Builds all lines at one place of the anchor. New pieces become a clay of their own, or go into
// the last one if the line joins it.
void Props::Build(Figure& figure, const Figure::Anchor& anchor, const std::vector<std::string>& lines, float size,
                  const Rgb* own) {
    const Recipe& recipe = figure.recipe;
    Sculpture& sculpture = figure.sculpture;
    int joint = anchor.joint;
    if (anchor.moves) {
        // One joint serves the whole part. The fraction spreads out neighbours: with 10 joints so
        // far it is 0.70, with 11 it is 0.07, and it repeats only after 100.
        joint = sculpture.AddJoint({"part", anchor.joint, anchor.frame.origin, anchor.role,
                                    static_cast<float>(sculpture.joints.size() * 37 % 100) / 100, anchor.side});
    }
    const Frame base = anchor.frame * Frame::Scaled({size, size, size});
    // Until a line adds a clay, joining and painting work on the clay the anchor sits on. It may
    // be negative, and then a line that wants to join makes a clay of its own.
    int last = anchor.clay;
    for (const std::string& line : lines) {
        const PieceText text(line);
        const bool joins = text.Joins() && last >= 0;
        // Joined pieces are kept in the coordinates of the older clay, not in those of the anchor.
        const Frame clayFrame = joins ? sculpture.clays[last].frame : base;
        const Frame toClay = clayFrame.Inverse();
        const Frame ownFrame = OwnFrame(text);
        const auto places = Spread(text, figure, toClay, size);

        ClayMaker maker(clayFrame, ReadColor(text.Word("c", joins ? "coat" : "own"), recipe, own));
        std::vector<Marking> markings;
        for (const bool isFace : {false, true}) {  // eyes lie over all other markings
            for (const std::string& marking : text.Markings()) {
                if (marking.starts_with(FaceMark) == isFace) AddMarkings(marking, figure, own, markings);
            }
        }
        if (text.Shape() == PaintOnly) {  // below the eyes of what is there
            PaintOver(sculpture, last, toClay * base, places, ownFrame, markings);
            continue;
        }
        const bool isOnSpine = text.Has("spine");
        for (const Frame& place : places) {
            // A joined piece is brought from the anchor into the older clay's coordinates. Places
            // on the spine have been through toClay in Spread, and doing it again would misplace
            // them; a new clay has base as its frame and needs no change.
            const Frame full = (joins && !isOnSpine ? toClay * base : Frame()) * place * ownFrame;
            maker.Place(full);
            Shape(maker, text, recipe);
            // Bound to each copy's own coordinates, so that every piece of a fan or row bears the
            // same pattern.
            for (const Marking& marking : markings) maker.Paint(Markings::Moved(marking, full.Inverse()));
        }
        Sculpture::Clay clay = maker.Take(joint, anchor.clay);
        if (joins) {
            auto& old = sculpture.clays[last];
            // New groups are numbered on from the last piece, so they stay apart from the old
            // ones: after a last group of 2, the new 0 and 1 become 3 and 4. This relies on the
            // last piece having the highest number.
            const int group = old.pieces.empty() ? 0 : old.pieces.back().group + 1;
            for (auto& piece : clay.pieces) {
                piece.group += group;
                old.pieces.push_back(std::move(piece));
            }
            // The settings below are not read for a joining line: the clay keeps those of the line
            // that made it.
            continue;
        }
        // Only a piece that stands alone melts by default. A mirrored one counts as two places and
        // starts from 0.
        clay.melt = text.Number("melt", places.size() > 1 ? 0.0f : 1.5f);
        clay.line = text.Number("w", 1);
        clay.opacity = text.Number("a", 1);
        clay.forward = text.Number("fwd", 0);
        clay.glows = text.Has("glow");
        clay.isFused = text.Has("fuse");
        clay.hasHem = text.Has("hem");
        if (text.Has("free")) clay.root = -1;
        // From here on, lines that join or paint work on this clay.
        last = sculpture.AddClay(std::move(clay));
    }
}
