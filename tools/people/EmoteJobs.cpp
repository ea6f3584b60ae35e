/*
 * Draws two kinds of pictures for above the head from SVG files. An emote becomes twelve frames: a
 * bubble that stands still, and in it a picture that is moved, turned or scaled by a movement
 * chosen by name. A head icon becomes a single picture without a bubble. Both keep an empty strip
 * below, and both run as jobs that differ only in their sources and the function that they call.
 */
#include "tools/people/EmoteJobs.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/QuickPicture.h"
#include "engine/core/Vec2.h"
#include "tools/builder/Job.h"
#include "tools/places/Paper.h"
#include "tools/places/SvgPicture.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr float Density = 2;
constexpr int Frames = 12;
constexpr Vec2 Size{76, 92};
constexpr float Gap = 26;  // below the bubble, so that it floats above the hair

// The defaults leave the picture as it is, so a movement names only what it changes. `turn` is in
// radians.
struct Shift {
    Vec2 move;
    float scale = 1;
    float turn = 0;
};

struct Movement {
    std::string_view name;
    Shift (*at)(float part);  // 0..1, ends as it begins
};

const Movement Movements[] = {
    {"grow",
     [](float part) {
         // A quarter of the way through, the picture is largest at 1.13; at three quarters it is
         // smallest at 0.87.
         return Shift{{}, 1 + 0.13f * std::sin(part * 2 * Pi)};
     }},
    {"swing",
     [](float part) {
         return Shift{{}, 1, 0.20f * std::sin(part * 2 * Pi)};
     }},
    {"shake",
     [](float part) {
         // Three full swings in twelve frames, so four frames for each: 0, 2.2, 0 and -2.2 units
         // aside.
         return Shift{{2.2f * std::sin(part * 6 * Pi), 0}};
     }},
    {"rise",
     [](float part) {
         // On the paper y leads downwards, hence the minus: the picture first goes up by 2.6
         // units, then as far below its middle.
         return Shift{{0, -2.6f * std::sin(part * 2 * Pi)}};
     }},
    {"fall",
     [](float part) {
         return Shift{{0, 3.0f * std::sin(part * 2 * Pi)}, 1 + 0.05f * std::sin(part * 2 * Pi)};
     }},
};

void DrawBubble(Paper& paper) {
    cairo_t* pen = paper.Pen();
    const float low = Size.y - Gap;
    // Traces the outline, moved inwards by `inset`. The round corners keep their centers, since
    // edge and radius shrink together: 72 - 17 and 68.5 - 13.5 are both 55. Cairo joins the arcs
    // with straight lines by itself.
    const auto trace = [&](float inset) {
        const float left = 4 + inset, right = Size.x - 4 - inset, top = 3 + inset, bottom = low - 12 - inset,
                    round = 17 - inset;
        cairo_new_path(pen);
        cairo_arc(pen, right - round, top + round, round, -Pi / 2, 0);
        cairo_arc(pen, right - round, bottom - round, round, 0, Pi / 2);
        cairo_line_to(pen, Size.x / 2 + 8 - inset * 0.6f, bottom);
        cairo_line_to(pen, Size.x / 2, low - 1 - inset * 1.7f);
        cairo_line_to(pen, Size.x / 2 - 8 + inset * 0.6f, bottom);
        cairo_arc(pen, left + round, bottom - round, round, Pi / 2, Pi);
        cairo_arc(pen, left + round, top + round, round, Pi, -Pi / 2);
        cairo_close_path(pen);
    };
    // The dark shape is filled first and the light one over it, 3.5 units further in, which leaves
    // a dark rim.
    trace(0);
    paper.SetColor(Rgb::Of(0x3c4866));
    cairo_fill(pen);
    trace(3.5f);
    paper.SetColor(Rgb::Of(0xfffcf2));
    cairo_fill(pen);
}

void MakeEmote(ContentSource& source, const std::string& name, std::string_view movementName) {
    const std::string file = fmt::format("people/emotes/{}.svg", name);
    const SvgPicture picture(source.ReadText(file), "content/" + file);
    // The name must match one of the movements exactly; otherwise the emote is reported and gets
    // no frames.
    const auto movement = std::ranges::find(Movements, movementName, &Movement::name);
    if (movement == std::end(Movements)) {
        source.Fail("people/emotes.json", 0, fmt::format("\"{}\": nothing moves like \"{}\"", name, movementName));
        return;
    }
    for (int i = 0; i < Frames; i++) {
        // A fresh paper for each frame, so that the pen's earlier shifts don't add up.
        Paper paper(static_cast<int>(Size.x), static_cast<int>(Size.y), Density);
        DrawBubble(paper);
        // The last frame is at 11/12 and not at 1, which would show the first frame twice when the
        // film begins again.
        const Shift shift = movement->at(static_cast<float>(i) / Frames);
        cairo_t* pen = paper.Pen();
        // The middle of the bubble without its tip: it reaches from 3 to 54, and (92 - 26 - 9) / 2
        // is 28.5. The bubble is already drawn, so these steps move only the picture.
        cairo_translate(pen, Size.x / 2 + shift.move.x, (Size.y - Gap - 9) / 2 + shift.move.y);
        cairo_rotate(pen, shift.turn);
        cairo_scale(pen, shift.scale, shift.scale);
        // Starting half its size to the left and above puts the picture's middle at the origin,
        // about which it turns and grows.
        picture.Draw(paper, -(picture.Size() * 0.5f), picture.Size());
        source.Output().Add(
            fmt::format("migrated/emotes/{}/{}.png", name, i + 1),
            QuickPicture::Pack(paper.Pixels().data(), paper.PixelWidth(), paper.PixelHeight(), Density));
    }
}

void MakeEmotes(ContentSource& source) {
    const Json emotes = source.ReadJson("people/emotes.json");
    for (const auto& [name, movement] : emotes.Members()) MakeEmote(source, std::string(name), movement.Text());
}

void MakeHeadIcons(ContentSource& source) {
    constexpr std::string_view Folder = "people/headicons/", End = ".svg";
    for (const std::string& file : source.List("people/headicons", End)) {
        const SvgPicture picture(source.ReadText(file), "content/" + file);
        // The picture is drawn at the top, and the added height stays empty below it.
        Paper paper(static_cast<int>(picture.Size().x), static_cast<int>(picture.Size().y + Gap), Density);
        picture.Draw(paper, {}, picture.Size());
        // Cuts off folder and ending: "people/headicons/shop.svg" gives "shop".
        const std::string name = file.substr(Folder.size(), file.size() - Folder.size() - End.size());
        source.Output().Add(
            fmt::format("headicons/{}.png", name),
            QuickPicture::Pack(paper.Pixels().data(), paper.PixelWidth(), paper.PixelHeight(), Density));
    }
}

}  // namespace

void AddEmoteJobs(JobList& jobs) {
    const auto add = [&](const char* name, std::vector<std::filesystem::path> sources, void (*make)(ContentSource&)) {
        jobs.Add(
            {.name = name, .sources = std::move(sources), .make = [content = jobs.Content(), make](JobOutput& output) {
                 ContentSource source(content, output);
                 make(source);
             }});
    };
    add("emotes", {"people/emotes.json", "people/emotes"}, MakeEmotes);
    add("head icons", {"people/headicons"}, MakeHeadIcons);
}
