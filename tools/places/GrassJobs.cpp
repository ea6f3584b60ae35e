/*
 * Draws the short animations that lie over a tile of tall grass while somebody moves in it. For
 * each kind in the JSON file the job recolours three tuft drawings once, then paints the frames of
 * each movement on a fresh tile: first what shows between the blades, a dark ellipse or a pair of
 * eyes, then the tufts, bent by that frame's Wind. Each finished Paper is packed and goes to the
 * job's output under its kind, movement and frame.
 */
#include "tools/places/GrassJobs.h"

#include <fmt/format.h>

#include "engine/core/Color.h"
#include "engine/core/QuickPicture.h"
#include "tools/art/MapScale.h"
#include "tools/builder/Job.h"
#include "tools/places/Paper.h"
#include "tools/places/Recolor.h"
#include "tools/places/SvgPicture.h"
#include "tools/world/ContentSource.h"

// A map's picture shows its tall grass at rest. These pictures lie over a tile of it while somebody moves in there.

namespace {

constexpr std::string_view File = "places/grasses.json";

// How the tufts of one frame stand.
struct Wind {
    float lean = 0;    // of all, in units at their tips
    float part = 0;    // away from the middle, where somebody stands
    float height = 1;  // of what they measure upright
};

struct Movement {
    const char* name;
    bool isPeeping;  // somebody looks out
    std::vector<Wind> frames;
};

// A frame's place in its list, counted from 1, becomes its file name, so adding or reordering rows
// changes what is written: "step" gives 1 to 4.
const Movement Movements[] = {
    {"step", false, {{0, 8, 0.95f}, {0, 16, 0.7f}, {0, 13, 0.75f}, {0, 10, 0.8f}}},
    {"splash", false, {{0, 6, 0.95f}, {0, 10, 0.8f}, {0, 5, 0.9f}}},
    {"shake", true, {{-10, 3, 0.92f}, {-5, 4, 0.97f}, {0, 5, 1}, {5, 4, 0.97f}, {10, 3, 0.92f}}},
};

void DrawTuft(Paper& paper, const SvgPicture& tuft, Vec2 root, const Wind& wind) {
    constexpr float Scale = 0.7f;
    // From -1 at the left edge over 0 in the middle to 1 at the right, so `part` drives the tufts
    // to both sides. On a tile 64 units wide a root at 47 gives about 0.47, and a part of 16 then
    // leans it by 15 units.
    const float side = (root.x - MapScale::Tile / 2) / (MapScale::Tile / 2);
    const float lean = (wind.lean + wind.part * side * 2) / tuft.Size().y;
    // Cairo's y grows downwards, so blades reach into negative y. The minus makes a positive lean
    // go right, more with height and not at all at the root.
    const cairo_matrix_t bend{1, 0, -lean, wind.height, root.x, root.y};
    // Without this the bend would add up from one tuft to the next.
    cairo_save(paper.Pen());
    cairo_transform(paper.Pen(), &bend);
    tuft.Stand(paper, {}, Scale, side > 0);
    cairo_restore(paper.Pen());
}

void FillEllipse(Paper& paper, Vec2 center, Vec2 radius, Rgb color) {
    paper.Ellipse(center, radius);
    paper.SetColor(color);
    cairo_fill(paper.Pen());
}

// Eyes in the dark between the blades.
void DrawPeeper(Paper& paper, Rgb dark, float sway) {
    const Vec2 middle{MapScale::Tile / 2 + sway, 23};
    FillEllipse(paper, middle + Vec2{0, 9}, {24, 19}, dark);
    for (const float side : {-1.0f, 1.0f}) {
        FillEllipse(paper, middle + Vec2{side * 8.5f, 1}, {4.6f, 5.2f}, {1, 0.98f, 0.86f});
        FillEllipse(paper, middle + Vec2{side * 8, 2}, {2, 3.2f}, {0.1f, 0.1f, 0.2f});
    }
}

void DrawFrame(Paper& paper, const std::vector<SvgPicture>& tufts, const Wind& wind) {
    // The two at the back come first, so that the front one is painted over them.
    constexpr Vec2 Roots[] = {{17, 57}, {47, 57}, {32, 63}};
    size_t number = 0;
    for (const Vec2 root : Roots) DrawTuft(paper, tufts[number++ % tufts.size()], root, wind);
}

void MakeGrass(const std::string& number, const Json& kind, ContentSource& source) {
    const std::string color = kind["color"].String();
    // A colour that can't be read gives the default one for the shade; the tufts get its text as
    // it stands.
    const Color base = Color::FromHex(color).value_or(Color());
    const Rgb shade{base.r, base.g, base.b};
    std::vector<SvgPicture> tufts;
    for (const int tuft : {1, 3, 2}) {
        const std::string file = fmt::format("places/details/{}-{}.svg", kind["tufts"].Text(), tuft);
        const std::string text = source.ReadText(file);
        tufts.emplace_back(Recolor::Apply(text, Recolor::FirstColor(text), color), "content/" + file);
    }
    const auto add = [&](const char* name, size_t frame, const Paper& paper) {
        source.Output().Add(
            fmt::format("grasses/{}/{}/{}.bytes", number, name, frame),
            QuickPicture::Pack(paper.Pixels().data(), paper.PixelWidth(), paper.PixelHeight(), MapScale::Density));
    };
    add("regular", 1, Paper(1, 1, 1));
    for (const Movement& movement : Movements) {
        for (size_t i = 0; i < movement.frames.size(); i++) {
            Paper paper(MapScale::Tile, MapScale::Tile, MapScale::Density);
            const Wind& wind = movement.frames[i];
            // Painted before the tufts, which have to cover it. The eyes follow a fifth of the
            // lean: -10 moves them 2 units to the left.
            if (movement.isPeeping)
                DrawPeeper(paper, Mix(Contour(shade), shade, 0.4f), wind.lean * 0.2f);
            else
                FillEllipse(paper, {MapScale::Tile / 2, 46}, {23, 14}, Mix(Contour(shade), shade, 0.8f));
            DrawFrame(paper, tufts, wind);
            add(movement.name, i + 1, paper);
        }
    }
}

}  // namespace

void AddGrassJobs(JobList& jobs) {
    // The tufts' file names are known only from the JSON, so their whole folder stands among the
    // sources.
    jobs.Add({.name = "tall grass",
              .sources = {File, "places/details"},
              .make = [content = jobs.Content()](JobOutput& output) {
                  ContentSource source(content, output);
                  const Json file = source.ReadJson(File);
                  for (const auto& [number, kind] : file.Members()) MakeGrass(std::string(number), kind, source);
              }});
}
