/*
 * Renders SVG drawings to pixels and gives them light, outline and shadow. Things and stickers go
 * through LayOutlined, which builds them on a paper of their own before laying them on the
 * caller's; badges get the light alone.
 */
#include "tools/icons/IconBrush.h"

#include <fmt/format.h>

#include <cmath>
#include <numbers>

#include "tools/icons/IconLight.h"
#include "tools/places/SvgPicture.h"

namespace {

constexpr Rgb DarkOutline = Rgb::Of(0x2f2a44), PaleOutline = Rgb::Of(0xfffdf4);

// Only the shape's alpha counts; the colour is the one last set on the paper, so SetColor has to
// come first.
void StampShape(Paper& paper, const Paper& shape, double x, double y) {
    cairo_mask_surface(paper.Pen(), cairo_get_target(shape.Pen()), x, y);
}

}  // namespace

void IconBrush::PaintThing(Paper& paper, const std::string& drawing) const {
    // The 32 units shrink to 29.28, from 1.25 to 30.53 across and 1 to 30.28 down, which leaves
    // more room below for the shadow.
    LayOutlined(paper, fmt::format("<g transform=\"translate(1.25 1) scale(0.915)\">{}</g>", drawing), DarkOutline);
}

void IconBrush::PaintSticker(Paper& paper, const std::string& drawing) const {
    LayOutlined(paper, drawing, PaleOutline);
}

void IconBrush::PaintBadge(Paper& paper, const std::string& drawing) const {
    Paper flat(pixels_, pixels_, 1);
    Draw(flat, drawing);
    LayLit(paper, flat);
}

void IconBrush::Draw(Paper& paper, const std::string& drawing) const {
    const std::string svg = fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32" viewBox="0 0 32 32">{}</svg>)", drawing);
    SvgPicture(svg, file_).Draw(paper, {}, {static_cast<float>(pixels_), static_cast<float>(pixels_)});
}

void IconBrush::LayOutlined(Paper& paper, const std::string& drawing, Rgb outline) const {
    constexpr int Steps = 16;
    // At 128 pixels this is about 3.2 pixels.
    const double away = 1.2 + 0.0156 * pixels_;  // small pictures need more
    Paper flat(pixels_, pixels_, 1), thing(pixels_, pixels_, 1);
    Draw(flat, drawing);
    thing.SetColor(outline);
    // Copies in a ring, 22.5 degrees apart, merge into the outline; the lit drawing then covers
    // all but their rim.
    for (int i = 0; i < Steps; i++) {
        const double angle = 2 * std::numbers::pi * i / Steps;
        StampShape(thing, flat, std::cos(angle) * away, std::sin(angle) * away);
    }
    LayLit(thing, flat);
    LayShadow(paper, thing);
    paper.Lay(thing);
}

void IconBrush::LayLit(Paper& paper, const Paper& flat) const {
    std::vector<uint32_t> lit = flat.Pixels();
    IconLight::Fall(lit, pixels_);
    paper.Lay(lit, pixels_, pixels_, {});
}

// It falls away from the lamp, and is soft at its edge.
void IconBrush::LayShadow(Paper& paper, const Paper& thing) const {
    constexpr int Steps = 5;
    constexpr float Strength = 0.11f;
    constexpr double Length = 0.04;  // parts of the picture
    paper.SetColor(DarkOutline, Strength);
    for (int i = 1; i <= Steps; i++) {
        // At 128 pixels the last copy lies 5.12 pixels down and 2.56 to the right; the edge
        // softens where fewer copies overlap.
        const double down = Length * pixels_ * i / Steps;
        StampShape(paper, thing, down / 2, down);
    }
}
