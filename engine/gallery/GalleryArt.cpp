#include "GalleryArt.h"

#include <cmath>
#include <map>

#include "Drawing.h"
#include "Numbers.h"

namespace {

constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255,
            static_cast<float>(rgb & 255) / 255, alpha};
}

constexpr Color Rim = Hex(0x2c4a7c), Cream = Hex(0xfff6e0), Coat = Hex(0x49b8a5), Dark = Hex(0x2b7f78),
                Belly = Hex(0xe9fbe4), Ink = Hex(0x1e2f45), White = Hex(0xffffff), Cheek = Hex(0xff9c8a, 0.75f),
                Sun = Hex(0xffd166);

using namespace Shapes;

// ---- Panels and parts of controls

Drawing Box(int size, float radius, const Color& bottom, const Color& top) {
    const float half = static_cast<float>(size) / 2 - 4;
    const Shape box = RoundBox({0, 2}, {half, half - 2}, radius);
    Drawing drawing(size, size);
    drawing.Glow(RoundBox({0, -2}, {half - 2, half - 4}, radius), 6, Hex(0x10203c, 0.35f));
    drawing.Fill(box, Rim).Fill(RoundBox({0, 2}, {half - 4, half - 6}, radius - 4), bottom, top);
    return drawing;
}

SpritePtr Panel(std::string name) {
    return Box(96, 26, Hex(0xf6e8c6), Cream).Take(std::move(name), 34);
}
SpritePtr ButtonBox(std::string name) {
    return Box(80, 30, Hex(0x3f83d6), Hex(0x6db0f2)).Take(std::move(name), 36);
}
SpritePtr Field(std::string name) {
    return Box(64, 16, White, Hex(0xeef3fa)).Take(std::move(name), 22);
}

SpritePtr Track(std::string name) {
    const Shape box = RoundBox({0, 0}, {15, 15}, 15);
    return Drawing(32, 32).Fill(box, Rim).Fill(RoundBox({0, 0}, {11, 11}, 11), White).Take(std::move(name), 15);
}

SpritePtr Knob(std::string name) {
    Drawing drawing(64, 64);
    drawing.Glow(Circle({0, -4}, 24), 7, Hex(0x10203c, 0.35f)).Fill(Circle({0, 0}, 27), Rim);
    return drawing.Fill(Circle({0, 0}, 22), Hex(0xf2b632), Sun).Take(std::move(name));
}

SpritePtr Check(std::string name) {
    Drawing drawing(64, 64);
    return drawing.Fill(Line({-17, 2}, {-5, -12}, 6), Rim)
        .Fill(Line({-5, -12}, {18, 16}, 6), Rim)
        .Take(std::move(name));
}

SpritePtr Shadow(std::string name) {
    return Drawing(200, 60).Shadow({0, 0}, {76, 20}).Take(std::move(name));
}

// ---- Things

SpritePtr Star(std::string name) {
    std::vector<Vec2> corners;
    for (int i = 0; i < 10; ++i) {
        const float angle = 1.5707963f + static_cast<float>(i) * 0.62831853f, radius = i % 2 == 0 ? 50.0f : 24.0f;
        corners.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    Drawing drawing(128, 128);
    drawing.Fill(Polygon(corners, 11), Hex(0xb9791d)).Fill(Polygon(corners, 5), Hex(0xffb938), Hex(0xffe27a));
    return drawing.Take(std::move(name));
}

SpritePtr Leaf(std::string name) {
    const Shape leaf = Common(Circle({-34, 0}, 62), Circle({34, 0}, 62));
    Drawing drawing(96, 128);
    drawing.Fill(leaf, Hex(0x3f7f35))
        .Fill(Common(Circle({-34, 0}, 57), Circle({34, 0}, 57)), Hex(0x66b64d), Hex(0x9bdc6c));
    return drawing.Fill(Line({0, -60}, {0, 30}, 2.5f), Hex(0x3f7f35)).Take(std::move(name));
}

// Drawn in white, to be tinted.
SpritePtr Gem(std::string name) {
    Drawing drawing(96, 96);
    drawing.Fill(Polygon({{-26, 18}, {-14, 32}, {14, 32}, {26, 18}, {0, -32}}, 8), Hex(0xc8c8c8));
    drawing.Fill(Polygon({{-22, 17}, {-12, 28}, {12, 28}, {22, 17}, {0, -26}}, 4), Hex(0xd8d8d8), White);
    return drawing.Fill(Polygon({{-8, 16}, {8, 16}, {0, -22}}, 1), Hex(0xffffff, 0.8f)).Take(std::move(name));
}

// ---- Lumo, the gallery's creature, whole and in parts. `squash` presses it down for a jump.

void PaintFace(Drawing& drawing, Vec2 at) {
    for (const float side : {-1.0f, 1.0f}) {
        const Vec2 eye = at + Vec2{side * 27, 6};
        drawing.Fill(Ellipse(eye, {10, 14}), Ink).Fill(Circle(eye + Vec2{-3, 6}, 4), White);
        drawing.Fill(Ellipse(at + Vec2{side * 46, -13}, {10, 6}), Cheek);
    }
    drawing.Fill(Ellipse(at + Vec2{0, -8}, {6, 4}), Ink);
    drawing.Fill(Line(at + Vec2{-8, -19}, at + Vec2{0, -22}, 1.8f), Ink);
    drawing.Fill(Line(at + Vec2{8, -19}, at + Vec2{0, -22}, 1.8f), Ink);
}

void PaintHead(Drawing& drawing, Vec2 at) {
    for (const float side : {-1.0f, 1.0f}) {
        drawing.Fill(Ellipse(at + Vec2{side * 44, 50}, {20, 36}, side * 24), Dark);
        drawing.Fill(Ellipse(at + Vec2{side * 43, 48}, {10, 24}, side * 24), Hex(0xffc9b0));
    }
    drawing.Fill(Ellipse(at, {70, 56}), Dark).Fill(Ellipse(at + Vec2{0, 1.5f}, {66, 52}), Hex(0x3fab99), Hex(0x63cfba));
    drawing.Fill(Ellipse(at + Vec2{0, -22}, {34, 24}), Belly);
    PaintFace(drawing, at);
}

void PaintBody(Drawing& drawing, Vec2 at) {
    drawing.Fill(Ellipse(at, {50, 46}), Dark).Fill(Ellipse(at + Vec2{0, 1}, {46, 42}), Coat);
    drawing.Fill(Ellipse(at + Vec2{0, -6}, {30, 30}), Belly);
}

void PaintTail(Drawing& drawing, Vec2 from, Vec2 to) {
    drawing.Fill(Line(from, to, 9), Dark);
    drawing.Fill(Circle(to, 18), Hex(0xb9791d)).Fill(Circle(to, 14), Hex(0xffb938), Hex(0xffe27a));
}

void PaintFoot(Drawing& drawing, Vec2 at) {
    drawing.Fill(Ellipse(at, {20, 13}), Dark).Fill(Ellipse(at + Vec2{0, 2}, {16, 9}), Coat);
}

SpritePtr Lumo(std::string name) {
    Drawing drawing(200, 220);
    PaintTail(drawing, {40, -70}, {78, -38});
    PaintFoot(drawing, {-24, -94});
    PaintFoot(drawing, {24, -94});
    PaintBody(drawing, {0, -56});
    PaintHead(drawing, {0, 16});
    return drawing.Take(std::move(name), 0, {0.5f, 0});
}

SpritePtr HopFrame(std::string name, int frame) {
    const float turn = static_cast<float>(frame - 1) / 8 * 6.2831853f;
    const float height = std::max(0.0f, std::sin(turn)) * 34, squash = std::max(0.0f, -std::sin(turn)) * 0.16f;
    Drawing drawing(160, 160);
    const Vec2 at{0, -38 + height - squash * 30};
    drawing.Shadow({0, -68}, {46 - height * 0.4f, 8});
    drawing.Fill(Ellipse(at, {46 * (1 + squash), 34 * (1 - squash)}), Hex(0x8c3f6d));
    drawing.Fill(Ellipse(at + Vec2{0, 1}, {42 * (1 + squash), 30 * (1 - squash)}), Hex(0xe06c9f), Hex(0xff9ec4));
    for (const float side : {-1.0f, 1.0f})
        drawing.Fill(Ellipse(at + Vec2{side * 15, 6}, {5, 7}), Ink).Fill(Circle(at + Vec2{side * 15 - 2, 9}, 2), White);
    return drawing.Fill(Line(at + Vec2{-5, -6}, at + Vec2{5, -6}, 1.8f), Ink).Take(std::move(name), 0, {0.5f, 0});
}

template <void (*Paint)(Drawing&, Vec2)>
SpritePtr Part(std::string name) {
    Drawing drawing(200, 200);
    Paint(drawing, {0, 0});
    return drawing.Take(std::move(name));
}

SpritePtr TailPart(std::string name) {
    Drawing drawing(120, 60);
    PaintTail(drawing, {-48, 0}, {38, 0});
    return drawing.Take(std::move(name), 0, {0.08f, 0.5f});
}

// ---- A place to look at

void PaintTree(Drawing& drawing, Vec2 foot, float size) {
    drawing.Shadow(foot, {size * 0.5f, size * 0.12f});
    drawing.Fill(RoundBox(foot + Vec2{0, size * 0.25f}, {size * 0.07f, size * 0.28f}, 4), Hex(0x8a5a33));
    drawing.Fill(Circle(foot + Vec2{0, size * 0.8f}, size * 0.42f), Hex(0x2f7a45));
    drawing.Fill(Circle(foot + Vec2{-size * 0.06f, size * 0.86f}, size * 0.33f), Hex(0x4aa055), Hex(0x7fd070));
}

SpritePtr Meadow(std::string name) {
    Drawing drawing(960, 540);
    drawing.Fill(RoundBox({0, 0}, {480, 270}, 0), Hex(0xbfe9ff), Hex(0x5bb4ef));
    drawing.Glow(Circle({-290, 150}, 44), 60, Hex(0xfff4c2, 0.8f)).Fill(Circle({-290, 150}, 44), Hex(0xfff2b0));
    for (const Vec2 cloud : {Vec2{60, 170}, Vec2{330, 120}})
        for (const float at : {-46.0f, 0.0f, 42.0f})
            drawing.Fill(Circle(cloud + Vec2{at, std::abs(at) * -0.25f}, 34 - std::abs(at) * 0.2f),
                         Hex(0xffffff, 0.92f));
    drawing.Fill(Ellipse({-230, -210}, {420, 230}), Hex(0x7cc66a))
        .Fill(Ellipse({300, -260}, {440, 260}), Hex(0x6bb75c));
    drawing.Fill(Ellipse({0, -330}, {760, 210}), Hex(0x8fd673));
    drawing.Fill(Ellipse({90, -190}, {150, 34}), Hex(0xc9a56b)).Fill(Ellipse({90, -188}, {140, 28}), Hex(0x4fb3e8));
    for (const Vec2 tree : {Vec2{-360, -60}, Vec2{-210, -90}, Vec2{330, -50}, Vec2{410, -130}})
        PaintTree(drawing, tree, 130 - tree.y * 0.3f);
    return drawing.Take(std::move(name));
}

SpritePtr Sky(std::string name) {
    return Drawing(16, 256).Fill(RoundBox({0, 0}, {8, 128}, 0), Hex(0x4a86c5), Hex(0x8fd0e8)).Take(std::move(name));
}

using Painter = SpritePtr (*)(std::string name);
const std::map<std::string_view, Painter> painters = {
    {"panel", Panel},
    {"button", ButtonBox},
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

}  // namespace

SpritePtr GalleryArt::Find(std::string_view name) {
    static std::map<std::string, SpritePtr, std::less<>> painted;
    if (const auto known = painted.find(name); known != painted.end()) return known->second;
    const std::string_view own = name.substr(name.find('/') + 1);
    SpritePtr sprite;
    if (own.starts_with("hop-"))
        sprite = HopFrame(std::string(name), Numbers::IntOr(own.substr(4), 1));
    else if (const auto painter = painters.find(own); painter != painters.end())
        sprite = painter->second(std::string(name));
    if (sprite != nullptr) painted.emplace(name, sprite);
    return sprite;
}
