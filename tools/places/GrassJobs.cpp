#include "GrassJobs.h"

#include <fmt/format.h>

#include <cmath>

#include "Color.h"
#include "ContentSource.h"
#include "Job.h"
#include "Noise.h"
#include "Paper.h"
#include "QuickPicture.h"

namespace {

constexpr int Version = 1;
constexpr float Density = 1.5f;
constexpr float Tile = 64;
constexpr std::string_view File = "places/grasses.json";

struct Tones {
    std::vector<Rgb> blades;
    Rgb tips;
    std::optional<Rgb> flowers;
};

// How the blades of one frame stand.
struct Wind {
    float lean = 0;     // of all, in units at their tips
    float tremble = 0;  // of each for itself
    float part = 0;     // away from the middle, where somebody stands
    float press = 0;    // 0..1: how far the middle is trodden down
    float spray = 0;    // drops or bits that fly up
};

struct Movement {
    const char* name;
    std::vector<Wind> frames;
};

const Movement movements[] = {
    {"regular", {{}}},
    {"step", {{2, 0, 9, 0.35f, 0.5f}, {0, 0, 13, 0.5f, 1}, {0, 0, 11, 0.42f, 0.6f}, {0, 0, 8, 0.3f}}},
    {"splash", {{0, 1, 7, 0.3f, 0.6f}, {0, 2, 9, 0.4f, 1}, {0, 1, 5, 0.2f, 0.4f}}},
    {"shake", {{-7, 2, 0}, {-3.5f, 3, 1, 0.03f}, {0, 3.5f, 2, 0.06f}, {3.5f, 3, 1, 0.03f}, {7, 2, 0}}},
};

Rgb ReadColor(std::string_view text) {
    const Color color = Color::FromHex(text).value_or(Color());
    return {color.r, color.g, color.b};
}

// A blade from its foot to its tip, one side in the light.
void DrawBlade(Paper& paper, Vec2 foot, Vec2 tip, float width, Rgb color, Rgb light) {
    cairo_t* pen = paper.Pen();
    const Vec2 bend{foot.x + (tip.x - foot.x) * 0.25f, foot.y + (tip.y - foot.y) * 0.6f};
    const auto half = [&](float side, Rgb tone) {
        cairo_move_to(pen, foot.x + side * width, foot.y);
        cairo_curve_to(pen, foot.x + side * width, foot.y - 4, bend.x + side * width * 0.9f, bend.y, tip.x, tip.y);
        cairo_curve_to(pen, bend.x, bend.y, foot.x, foot.y - 4, foot.x, foot.y);
        cairo_close_path(pen);
        paper.SetColor(tone);
        cairo_fill(pen);
    };
    half(1, color);
    half(-1, light);
}

void DrawFrame(Paper& paper, const Tones& tones, const Wind& wind, int seed) {
    constexpr int Rows = 3;
    constexpr int Blades = 8;
    for (int row = 0; row < Rows; row++) {
        const float foot = 24 + 20.0f * static_cast<float>(row);
        for (int i = 0; i < Blades; i++) {
            const auto chance = [&](int what) { return Noise::At(i, row, seed + what) - 0.5f; };
            const float x =
                (static_cast<float>(i) + 0.5f + (row % 2 ? 0.25f : -0.25f) + chance(1) * 0.5f) * Tile / Blades;
            const float gap = (x - Tile / 2) / (Tile / 2);
            const float near = std::max(0.0f, 1 - std::abs(gap));
            const float height = (23 + chance(2) * (row == 0 ? 3 : 9)) * (1 - wind.press * near);
            const float away = wind.part * (gap < 0 ? -1.0f : 1.0f) * (0.35f + near);
            const float lean = chance(3) * 8 + wind.lean + away + wind.tremble * chance(4) * 2;
            const Vec2 tip{std::clamp(x + lean, 1.5f, Tile - 1.5f), foot - height};
            const Rgb color = tones.blades[Noise::Hash(i, row, seed + 6) % tones.blades.size()];
            const Rgb light = Mix(color, tones.tips, 0.42f);
            DrawBlade(paper, {std::clamp(x, 3.0f, Tile - 3), foot}, tip, 3.5f, color, light);
            if (tones.flowers && chance(5) > 0.36f) {
                paper.Ellipse(tip, {2.6f, 2.6f});
                paper.SetColor(*tones.flowers);
                cairo_fill(paper.Pen());
            }
        }
    }
    for (int i = 0; i < 7 && wind.spray > 0; i++) {
        const float side = Noise::At(i, 1, seed + 7) - 0.5f;
        const Vec2 place{Tile / 2 + side * 46, 34 - wind.spray * (10 + 16 * Noise::At(i, 2, seed + 7))};
        paper.Ellipse(place, {2.4f, 1.5f});
        paper.SetColor(tones.tips);
        cairo_fill(paper.Pen());
    }
}

Tones ReadTones(const Json& text) {
    Tones tones;
    for (const Json& color : text["blades"]) tones.blades.push_back(ReadColor(color.Text()));
    tones.tips = ReadColor(text["tips"].Text());
    if (!text["flowers"].Text().empty()) tones.flowers = ReadColor(text["flowers"].Text());
    return tones;
}

void MakeGrass(const std::string& number, const Json& text, JobOutput& output) {
    const Tones tones = ReadTones(text);
    for (const Movement& movement : movements) {
        for (size_t i = 0; i < movement.frames.size(); i++) {
            Paper paper(static_cast<int>(Tile), static_cast<int>(Tile), Density);
            DrawFrame(paper, tones, movement.frames[i], 40);
            output.Add(fmt::format("grasses/{}/{}/{}.bytes", number, movement.name, i + 1),
                       QuickPicture::Pack(paper.Pixels().data(), paper.PixelWidth(), paper.PixelHeight(), Density));
        }
    }
}

}  // namespace

void DrawGrassAtRest(Paper& paper, const Json& kind, Vec2 corner) {
    cairo_save(paper.Pen());
    cairo_translate(paper.Pen(), corner.x, corner.y);
    DrawFrame(paper, ReadTones(kind), {}, 40);
    cairo_restore(paper.Pen());
}

void AddGrassJobs(JobList& jobs) {
    jobs.Add({.name = "tall grass",
              .sources = {File},
              .version = Version,
              .make = [content = jobs.Content()](JobOutput& output) {
                  ContentSource source(content, output);
                  const Json file = source.ReadJson(File);
                  for (const auto& [number, text] : file.Members()) MakeGrass(std::string(number), text, output);
              }});
}
