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

// A blade from its foot to its tip.
void TraceBlade(cairo_t* pen, Vec2 foot, Vec2 tip, float width) {
    const Vec2 bend{foot.x + (tip.x - foot.x) * 0.3f, foot.y + (tip.y - foot.y) * 0.62f};
    cairo_move_to(pen, foot.x - width, foot.y);
    cairo_curve_to(pen, foot.x - width, foot.y - 5, bend.x - width, bend.y, tip.x, tip.y);
    cairo_curve_to(pen, bend.x + width, bend.y, foot.x + width, foot.y - 5, foot.x + width, foot.y);
    cairo_curve_to(pen, foot.x + width, foot.y + 2.4f, foot.x - width, foot.y + 2.4f, foot.x - width, foot.y);
    cairo_close_path(pen);
}

// Blades that spread from one root: those at the sides first, so that the tallest lies before them.
void DrawTuft(Paper& paper, const Tones& tones, Vec2 root, const Wind& wind, float size, int seed) {
    struct Blade {
        float side, height;
    };
    constexpr Blade blades[] = {{-1, 0.62f}, {1, 0.66f}, {-0.5f, 0.86f}, {0.52f, 0.9f}, {0, 1.04f}};
    constexpr float Height = 41, Width = 3.7f, Spread = 13, Line = 1.3f;
    cairo_t* pen = paper.Pen();
    int number = 0;
    for (const Blade& blade : blades) {
        const float chance = Noise::At(++number, 0, seed) - 0.5f;
        const Vec2 foot{root.x + blade.side * 6.5f * size, root.y};
        const float gap = (foot.x - Tile / 2) / (Tile / 2);
        const float near = std::max(0.0f, 1 - std::abs(gap));
        const float away = wind.part * (gap < 0 ? -1.0f : 1.0f) * (0.35f + near);
        const float height = Height * size * (blade.height + chance * 0.16f) * (1 - wind.press * near);
        const float lean = blade.side * Spread * size + chance * 4 + wind.lean + away + wind.tremble * chance * 2;
        const Vec2 tip{std::clamp(root.x + lean, 1.5f, Tile - 1.5f), std::max(foot.y - height, 1.0f)};
        TraceBlade(pen, foot, tip, Width * size + Line);
        paper.SetColor(tones.blades.front());
        cairo_fill(pen);
        TraceBlade(pen, foot, tip, Width * size);
        const Rgb color = tones.blades[1 + static_cast<size_t>(number) % (tones.blades.size() - 1)];
        paper.SetColor(color);
        cairo_fill_preserve(pen);
        cairo_save(pen);  // light falls on the left side, most on the tip
        cairo_clip(pen);
        TraceBlade(pen, {foot.x - Width * size * 0.9f, foot.y - height * 0.3f}, tip, Width * size * 0.8f);
        paper.SetColor(Mix(color, tones.tips, blade.side == 0 ? 0.95f : 0.6f));
        cairo_fill(pen);
        cairo_restore(pen);
        if (tones.flowers && blade.side == 0 && Noise::At(1, 1, seed) > 0.5f) {
            paper.Ellipse({tip.x, tip.y + 2}, {2.8f, 2.8f});
            paper.SetColor(*tones.flowers);
            cairo_fill(pen);
        }
    }
}

void DrawFrame(Paper& paper, const Tones& tones, const Wind& wind, int seed) {
    constexpr Vec2 roots[] = {{21, 42}, {47, 44}, {9, 52}, {34, 53}, {56, 55}, {18, 62}, {43, 61.5f}};
    for (const Vec2 root : roots) {
        const int own = static_cast<int>(Noise::Hash(static_cast<int>(root.x), static_cast<int>(root.y), seed) % 1000);
        DrawTuft(paper, tones, root, wind, 0.94f + 0.14f * Noise::At(own, 0, seed), own);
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
    jobs.Add({.name = "tall grass", .sources = {File}, .make = [content = jobs.Content()](JobOutput& output) {
                  ContentSource source(content, output);
                  const Json file = source.ReadJson(File);
                  for (const auto& [number, text] : file.Members()) MakeGrass(std::string(number), text, output);
              }});
}
