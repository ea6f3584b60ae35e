/*
 * Paints the gallery's pictures in code, from simple shapes laid over each other on a Sketch. Find
 * looks in the map of painted sprites first, then paints a hop frame or the table's entry for the
 * name and remembers the result until Forget empties the map. Coordinates count from the middle of
 * a sketch, with y upwards, and later fills cover earlier ones, so the order of calls decides what
 * lies in front. Most shapes are filled twice, dark and then slightly smaller in a lighter colour,
 * which leaves a rim.
 */
#include "engine/gallery/GalleryArt.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/core/Numbers.h"
#include "engine/gallery/Sketch.h"

namespace {

// Splits 0xRRGGBB into parts from 0 to 1: 0x2c4a7c gives 44, 74 and 124, each divided by 255.
constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, alpha};
}

constexpr Color Rim = Hex(0x2c4a7c), Cream = Hex(0xfff6e0), Coat = Hex(0x49b8a5), Dark = Hex(0x2b7f78),
                Belly = Hex(0xe9fbe4), Ink = Hex(0x1e2f45), White = Hex(0xffffff), Cheek = Hex(0xff9c8a, 0.75f),
                Sun = Hex(0xffd166);

using namespace Shapes;

// ---- Panels and parts of controls

Sketch Box(int size, float radius, const Color& bottom, const Color& top) {
    // Leaves 4 pixels free on each side. A size of 96 gives a half of 44, and the box then reaches
    // from -40 to 44 in height, being moved up by 2 to make room for the shadow below.
    const float half = static_cast<float>(size) / 2 - 4;
    const Shape box = RoundBox({0, 2}, {half, half - 2}, radius);
    Sketch sketch(size, size);
    sketch.Glow(RoundBox({0, -2}, {half - 2, half - 4}, radius), 6, Hex(0x10203c, 0.35f));
    // Both the half size and the radius shrink by 4, so the rim is equally wide along edges and
    // corners. The radius has to be larger than 4.
    sketch.Fill(box, Rim).Fill(RoundBox({0, 2}, {half - 4, half - 6}, radius - 4), bottom, top);
    return sketch;
}

SpritePtr Panel(std::string name) {
    return Box(96, 26, Hex(0xf6e8c6), Cream).Take(std::move(name), 34);
}
SpritePtr ButtonBox(std::string name) {
    return Box(80, 30, Hex(0x3f83d6), Hex(0x6db0f2)).Take(std::move(name), 36);
}
SpritePtr ChosenButton(std::string name) {
    return Box(80, 30, Hex(0xef9a35), Hex(0xffc45e)).Take(std::move(name), 36);
}
SpritePtr Field(std::string name) {
    return Box(64, 16, White, Hex(0xeef3fa)).Take(std::move(name), 22);
}

SpritePtr Track(std::string name) {
    // The radius equals the half size, which makes this box a circle. The inner one is 4 smaller
    // all round.
    const Shape box = RoundBox({0, 0}, {15, 15}, 15);
    return Sketch(32, 32).Fill(box, Rim).Fill(RoundBox({0, 0}, {11, 11}, 11), White).Take(std::move(name), 15);
}

SpritePtr Knob(std::string name) {
    Sketch sketch(64, 64);
    sketch.Glow(Circle({0, -4}, 24), 7, Hex(0x10203c, 0.35f)).Fill(Circle({0, 0}, 27), Rim);
    return sketch.Fill(Circle({0, 0}, 22), Hex(0xf2b632), Sun).Take(std::move(name));
}

SpritePtr Check(std::string name) {
    Sketch sketch(64, 64);
    // Both strokes share the point {-5, -12}, so they join without a gap.
    return sketch.Fill(Line({-17, 2}, {-5, -12}, 6), Rim).Fill(Line({-5, -12}, {18, 16}, 6), Rim).Take(std::move(name));
}

SpritePtr Shadow(std::string name) {
    return Sketch(200, 60).Shadow({0, 0}, {76, 20}).Take(std::move(name));
}

// ---- Things

SpritePtr Star(std::string name) {
    std::vector<Vec2> corners;
    for (int i = 0; i < 10; ++i) {
        // Ten corners, 36 degrees apart, start straight up and alternate between tip and notch:
        // the first is {0, 50}, the second about {-14, 19}.
        const float angle = 1.5707963f + static_cast<float>(i) * 0.62831853f, radius = i % 2 == 0 ? 50.0f : 24.0f;
        corners.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    Sketch sketch(128, 128);
    // The corners are the same in both fills. Only the second number, 11 against 5, makes the rim.
    sketch.Fill(Polygon(corners, 11), Hex(0xb9791d)).Fill(Polygon(corners, 5), Hex(0xffb938), Hex(0xffe27a));
    return sketch.Take(std::move(name));
}

SpritePtr Leaf(std::string name) {
    // Where two circles overlap is a leaf: 62 - 34 = 28 to each side and about 52 up and down. The
    // stem begins at -60, so it sticks out below the tip.
    const Shape leaf = Common(Circle({-34, 0}, 62), Circle({34, 0}, 62));
    Sketch sketch(96, 128);
    sketch.Fill(leaf, Hex(0x3f7f35))
        .Fill(Common(Circle({-34, 0}, 57), Circle({34, 0}, 57)), Hex(0x66b64d), Hex(0x9bdc6c));
    return sketch.Fill(Line({0, -60}, {0, 30}, 2.5f), Hex(0x3f7f35)).Take(std::move(name));
}

// Drawn in white, to be tinted.
SpritePtr Gem(std::string name) {
    Sketch sketch(96, 96);
    // Plain greys keep the rim darker than the face whatever the tint.
    sketch.Fill(Polygon({{-26, 18}, {-14, 32}, {14, 32}, {26, 18}, {0, -32}}, 8), Hex(0xc8c8c8));
    sketch.Fill(Polygon({{-22, 17}, {-12, 28}, {12, 28}, {22, 17}, {0, -26}}, 4), Hex(0xd8d8d8), White);
    return sketch.Fill(Polygon({{-8, 16}, {8, 16}, {0, -22}}, 1), Hex(0xffffff, 0.8f)).Take(std::move(name));
}

// ---- Lumo, the gallery's creature, whole and in parts. `squash` presses it down for a jump.

void PaintFace(Sketch& sketch, Vec2 at) {
    for (const float side : {-1.0f, 1.0f}) {
        const Vec2 eye = at + Vec2{side * 27, 6};
        // The white spot isn't mirrored with the side, so the light falls on both eyes from the
        // same direction.
        sketch.Fill(Ellipse(eye, {10, 14}), Ink).Fill(Circle(eye + Vec2{-3, 6}, 4), White);
        sketch.Fill(Ellipse(at + Vec2{side * 46, -13}, {10, 6}), Cheek);
    }
    sketch.Fill(Ellipse(at + Vec2{0, -8}, {6, 4}), Ink);
    // The two strokes meet at the lowest point, {0, -22}, and rise to both sides, which makes a
    // smile.
    sketch.Fill(Line(at + Vec2{-8, -19}, at + Vec2{0, -22}, 1.8f), Ink);
    sketch.Fill(Line(at + Vec2{8, -19}, at + Vec2{0, -22}, 1.8f), Ink);
}

void PaintHead(Sketch& sketch, Vec2 at) {
    // The ears come before the head, which covers their lower ends. The sign of side mirrors their
    // tilt as well as their place.
    for (const float side : {-1.0f, 1.0f}) {
        sketch.Fill(Ellipse(at + Vec2{side * 44, 50}, {20, 36}, side * 24), Dark);
        sketch.Fill(Ellipse(at + Vec2{side * 43, 48}, {10, 24}, side * 24), Hex(0xffc9b0));
    }
    sketch.Fill(Ellipse(at, {70, 56}), Dark).Fill(Ellipse(at + Vec2{0, 1.5f}, {66, 52}), Hex(0x3fab99), Hex(0x63cfba));
    sketch.Fill(Ellipse(at + Vec2{0, -22}, {34, 24}), Belly);
    PaintFace(sketch, at);
}

void PaintBody(Sketch& sketch, Vec2 at) {
    sketch.Fill(Ellipse(at, {50, 46}), Dark).Fill(Ellipse(at + Vec2{0, 1}, {46, 42}), Coat);
    sketch.Fill(Ellipse(at + Vec2{0, -6}, {30, 30}), Belly);
}

void PaintTail(Sketch& sketch, Vec2 from, Vec2 to) {
    sketch.Fill(Line(from, to, 9), Dark);
    // Drawn after the line to cover its end, in the colours of the star.
    sketch.Fill(Circle(to, 18), Hex(0xb9791d)).Fill(Circle(to, 14), Hex(0xffb938), Hex(0xffe27a));
}

void PaintFoot(Sketch& sketch, Vec2 at) {
    sketch.Fill(Ellipse(at, {20, 13}), Dark).Fill(Ellipse(at + Vec2{0, 2}, {16, 9}), Coat);
}

SpritePtr Lumo(std::string name) {
    Sketch sketch(200, 220);
    // From back to front: the body hides the tail's root and the tops of the feet, and the head
    // overlaps the body by 30 pixels.
    PaintTail(sketch, {40, -70}, {78, -38});
    PaintFoot(sketch, {-24, -94});
    PaintFoot(sketch, {24, -94});
    PaintBody(sketch, {0, -56});
    PaintHead(sketch, {0, 16});
    // {0.5, 0} is the middle of the lower edge, just below the feet, so the creature stands on its
    // position.
    return sketch.Take(std::move(name), 0, {0.5f, 0});
}

SpritePtr HopFrame(std::string name, int frame) {
    // Eight frames make one full turn, counted from 1. Frame 3 is the top of the jump, 34 pixels
    // up, frame 7 the deepest squash, and frame 9 equals frame 1.
    const float turn = static_cast<float>(frame - 1) / 8 * 6.2831853f;
    // The sine's positive half lifts, its negative half squashes, so the two never act together.
    const float height = std::max(0.0f, std::sin(turn)) * 34, squash = std::max(0.0f, -std::sin(turn)) * 0.16f;
    Sketch sketch(160, 160);
    // Sinking with the squash keeps the underside on the ground: it lies at -72 at rest and at
    // about -71.4 in frame 7, where the body is flatter.
    const Vec2 at{0, -38 + height - squash * 30};
    // The shadow narrows as the body rises, from 46 to 32.4 at the top.
    sketch.Shadow({0, -68}, {46 - height * 0.4f, 8});
    sketch.Fill(Ellipse(at, {46 * (1 + squash), 34 * (1 - squash)}), Hex(0x8c3f6d));
    sketch.Fill(Ellipse(at + Vec2{0, 1}, {42 * (1 + squash), 30 * (1 - squash)}), Hex(0xe06c9f), Hex(0xff9ec4));
    for (const float side : {-1.0f, 1.0f})
        sketch.Fill(Ellipse(at + Vec2{side * 15, 6}, {5, 7}), Ink).Fill(Circle(at + Vec2{side * 15 - 2, 9}, 2), White);
    return sketch.Fill(Line(at + Vec2{-5, -6}, at + Vec2{5, -6}, 1.8f), Ink).Take(std::move(name), 0, {0.5f, 0});
}

// The painter is a template argument, so each part becomes a plain function that fits the table's
// pointer.
template <void (*Paint)(Sketch&, Vec2)>
SpritePtr Part(std::string name) {
    Sketch sketch(200, 200);
    Paint(sketch, {0, 0});
    return sketch.Take(std::move(name));
}

SpritePtr TailPart(std::string name) {
    Sketch sketch(120, 60);
    PaintTail(sketch, {-48, 0}, {38, 0});
    // The point lies about 10 pixels from the left edge at half height, close to the tail's root,
    // so a turn swings the tip.
    return sketch.Take(std::move(name), 0, {0.08f, 0.5f});
}

// ---- A place to look at

void PaintTree(Sketch& sketch, Vec2 foot, float size) {
    sketch.Shadow(foot, {size * 0.5f, size * 0.12f});
    sketch.Fill(RoundBox(foot + Vec2{0, size * 0.25f}, {size * 0.07f, size * 0.28f}, 4), Hex(0x8a5a33));
    // The crown covers the trunk's top: for a size of 100 the trunk ends at 53 and the crown
    // begins at 38.
    sketch.Fill(Circle(foot + Vec2{0, size * 0.8f}, size * 0.42f), Hex(0x2f7a45));
    sketch.Fill(Circle(foot + Vec2{-size * 0.06f, size * 0.86f}, size * 0.33f), Hex(0x4aa055), Hex(0x7fd070));
}

SpritePtr Meadow(std::string name) {
    Sketch sketch(960, 540);
    // Half sizes of 480 and 270 without rounding fill the whole sketch. All that follows is
    // painted from far to near.
    sketch.Fill(RoundBox({0, 0}, {480, 270}, 0), Hex(0xbfe9ff), Hex(0x5bb4ef));
    sketch.Glow(Circle({-290, 150}, 44), 60, Hex(0xfff4c2, 0.8f)).Fill(Circle({-290, 150}, 44), Hex(0xfff2b0));
    for (const Vec2 cloud : {Vec2{60, 170}, Vec2{330, 120}})
        for (const float at : {-46.0f, 0.0f, 42.0f})
            sketch.Fill(Circle(cloud + Vec2{at, std::abs(at) * -0.25f}, 34 - std::abs(at) * 0.2f),
                        Hex(0xffffff, 0.92f));
    sketch.Fill(Ellipse({-230, -210}, {420, 230}), Hex(0x7cc66a)).Fill(Ellipse({300, -260}, {440, 260}), Hex(0x6bb75c));
    sketch.Fill(Ellipse({0, -330}, {760, 210}), Hex(0x8fd673));
    sketch.Fill(Ellipse({90, -190}, {150, 34}), Hex(0xc9a56b)).Fill(Ellipse({90, -188}, {140, 28}), Hex(0x4fb3e8));
    for (const Vec2 tree : {Vec2{-360, -60}, Vec2{-210, -90}, Vec2{330, -50}, Vec2{410, -130}})
        PaintTree(sketch, tree, 130 - tree.y * 0.3f);
    return sketch.Take(std::move(name));
}

SpritePtr Sky(std::string name) {
    return Sketch(16, 256).Fill(RoundBox({0, 0}, {8, 128}, 0), Hex(0x4a86c5), Hex(0x8fd0e8)).Take(std::move(name));
}

// Names stand here without the folder. A new picture needs its function and one row in the table.
struct Picture {
    std::string_view name;
    SpritePtr (*paint)(std::string name);
};
constexpr Picture Pictures[] = {
    {"panel", Panel},
    {"button", ButtonBox},
    {"button-chosen", ChosenButton},
    {"field", Field},
    {"track", Track},
    {"knob", Knob},
    {"check", Check},
    {"shadow", Shadow},
    {"star", Star},
    {"leaf", Leaf},
    {"gem", Gem},
    {"lumo", Lumo},
    {"meadow", Meadow},
    {"sky", Sky},
    {"lumo-head", Part<PaintHead>},
    {"lumo-body", Part<PaintBody>},
    {"lumo-foot", Part<PaintFoot>},
    {"lumo-tail", TailPart},
};

// Keyed by the full name as asked for. std::less<> allows a search by string_view without building
// a string.
std::map<std::string, SpritePtr, std::less<>> painted;

}  // namespace

SpritePtr GalleryArt::Find(std::string_view name) {
    if (const auto known = painted.find(name); known != painted.end()) return known->second;
    // "gallery/knob" becomes "knob". Without a slash, npos + 1 wraps to 0 and the whole name
    // stays.
    const std::string_view own = name.substr(name.find('/') + 1);
    SpritePtr sprite;
    // Frames aren't in the table, their number is read from the name: "hop-3" gives 3, and what
    // isn't a number gives 1.
    if (own.starts_with("hop-"))
        sprite = HopFrame(std::string(name), Numbers::IntOr(own.substr(4), 1));
    else if (const auto* known = std::ranges::find(Pictures, own, &Picture::name); known != std::end(Pictures))
        sprite = known->paint(std::string(name));
    // Unknown names aren't remembered, so each request searches the table again.
    if (sprite != nullptr) painted.emplace(name, sprite);
    return sprite;
}

void GalleryArt::Forget() {
    painted.clear();
}
