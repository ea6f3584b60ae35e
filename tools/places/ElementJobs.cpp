/*
 * Paints several icons for each element from a single SVG text. Each variant restyles the classes
 * "main" and "light" of that text, and may put a disc behind the sign or cut holes into it. The
 * finished papers are packed and handed to the output of the job, which does its reading and
 * painting only when it runs.
 */
#include "tools/places/ElementJobs.h"

#include <fmt/format.h>

#include "engine/core/Color.h"
#include "engine/core/QuickPicture.h"
#include "tools/builder/Job.h"
#include "tools/places/Paper.h"
#include "tools/places/SvgPicture.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr float Density = 2;
constexpr int Size = 72;
constexpr uint32_t Ink = 0x29304d;

// `style` goes through fmt even where it has no {0}, so the braces of its CSS have to be doubled.
struct Variant {
    const char* end;    // of the icon's name
    const char* style;  // {0}: the element's colour
    float share;        // of the icon that the sign takes
    bool hasDisc = false;
    bool isCutOut = false;  // its light parts are holes
};
constexpr Variant Variants[] = {
    {"", "", 0.94f, false},
    {"-stroke", ".main{{stroke:#29304d;stroke-width:7px;stroke-linejoin:round;paint-order:stroke}}", 0.86f, false},
    {"-circular", ".main{{fill:#ffffff}} .light{{fill:#{0}}}", 0.60f, true},
    {"-minimal", ".main{{fill:#ffffff}} .light{{fill:#ffffff;fill-opacity:0}}", 0.94f, false, true},
};

void DrawDisc(Paper& paper, Rgb color) {
    const Vec2 middle{Size / 2.0f, Size / 2.0f};
    const auto disc = [&](Vec2 shift, float radius, Rgb tone) {
        paper.Ellipse(middle + shift, {radius, radius});
        paper.SetColor(tone);
        cairo_fill(paper.Pen());
    };
    // From back to front, with radii of 35, 31 and 29: a rim of ink 4 wide, then the shaded tone,
    // then the colour. The last disc is moved by 2, so it touches the edge of the second on one
    // side (36 - 2 - 29 = 36 - 31 = 5) and leaves 4 of shade on the opposite one.
    disc({}, Size / 2.0f - 1, Rgb::Of(Ink));
    disc({}, Size / 2.0f - 5, Shaded(color));
    disc({0, -2}, Size / 2.0f - 7, color);
}

// Draws the sign once more with its main parts invisible, into a group of its own, and uses that
// as an eraser. This style isn't formatted, so its braces are single.
void CutLights(Paper& paper, const std::string& text, Vec2 corner, float side) {
    const SvgPicture lights(text, "a sign", ".main{fill-opacity:0}");
    cairo_t* pen = paper.Pen();
    cairo_push_group(pen);
    lights.Draw(paper, corner, {side, side});
    cairo_pop_group_to_source(pen);
    // From here painting removes what is on the paper wherever the group is opaque. The pen has to
    // go back to OVER afterwards, or later drawing would erase too.
    cairo_set_operator(pen, CAIRO_OPERATOR_DEST_OUT);
    cairo_paint(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_OVER);
}

void MakeIcons(ContentSource& source) {
    const Json elements = source.ReadJson("elements/elements.json");
    for (const auto& [element, code] : elements.Members()) {
        const std::string file = fmt::format("elements/{}.svg", element);
        const std::string text = source.ReadText(file);
        const Color color = Color::FromHex(code.Text()).value_or(Color());
        for (const Variant& variant : Variants) {
            const SvgPicture sign(text, "content/" + file, fmt::format(fmt::runtime(variant.style), code.Text()));
            Paper paper(Size, Size, Density);
            if (variant.hasDisc) DrawDisc(paper, {color.r, color.g, color.b});
            // A share of 0.60 gives a side of 43.2 and a corner at 14.4, which centres the sign.
            const float side = Size * variant.share;
            const Vec2 corner{(Size - side) / 2, (Size - side) / 2};
            sign.Draw(paper, corner, {side, side});
            // Has to follow the drawing, at the same corner and size, for the holes to meet the
            // light parts. Making those transparent isn't enough where a main part lies beneath
            // them.
            if (variant.isCutOut) CutLights(paper, text, corner, side);
            source.Output().Add(
                fmt::format("migrated/icons-elements/{}{}.png", element, variant.end),
                QuickPicture::Pack(paper.Pixels().data(), paper.PixelWidth(), paper.PixelHeight(), Density));
        }
    }
}

}  // namespace

void AddElementJobs(JobList& jobs) {
    // The job keeps its own copy of the content path, since it may run after this function has
    // returned.
    jobs.Add({.name = "elements", .sources = {"elements"}, .make = [content = jobs.Content()](JobOutput& output) {
                  ContentSource source(content, output);
                  MakeIcons(source);
              }});
}
