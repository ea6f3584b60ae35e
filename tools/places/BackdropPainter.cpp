/*
 * Paints a backdrop from a JSON list of parts, each over the ones before it. Paint looks up a
 * part's "is" in a table and calls the method it finds, which draws on the still paper, adds
 * pictures that may move, or does both. The methods share the current backdrop and a seed; Paint
 * sets both, and the backdrop lives in Paint's own frame, so they may run only while Paint does.
 * Whatever looks random is taken from Noise by an item's number, a channel number and the seed.
 */
#include "tools/places/BackdropPainter.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/core/Color.h"
#include "engine/core/Log.h"
#include "tools/places/Cast.h"
#include "tools/places/Noise.h"
#include "tools/places/Pair.h"
#include "tools/places/SvgPicture.h"

namespace {

constexpr float Wide = 1300;  // half of the stretch that scenes are composed for; the land goes on beyond it
constexpr float Far = Backdrop::HalfWidth;
constexpr float High = Backdrop::HalfHeight;
constexpr float Overhang = 6;  // shapes run on beyond the edge

// Text that isn't a hex colour gives `otherwise`, which is white unless the caller names another.
Rgb ColorOf(const Json& value, uint32_t otherwise = 0xffffff) {
    const auto color = Color::FromHex(value.Text());
    return color ? Rgb{color->r, color->g, color->b} : Rgb::Of(otherwise);
}

// A picture that was drawn on a paper of its own, its pivot given in the paper's units.
Backdrop::Picture Take(const Paper& paper, Vec2 pivot) {
    // The paper's y runs down and the pivot's runs up, so it is turned over here. At density 1, a
    // pivot at y 128 on a paper 150 pixels high ends up 22 pixels above the lower edge.
    const float density = paper.Density();
    return {paper.PixelWidth(),
            paper.PixelHeight(),
            paper.Pixels(),
            {pivot.x * density, static_cast<float>(paper.PixelHeight()) - pivot.y * density}};
}

Backdrop::Motion MotionOf(std::string_view name) {
    using Motion = Backdrop::Motion;
    constexpr std::pair<std::string_view, Motion> Motions[] = {{"drift", Motion::Drift},     {"fall", Motion::Fall},
                                                               {"sway", Motion::Sway},       {"bob", Motion::Bob},
                                                               {"twinkle", Motion::Twinkle}, {"spin", Motion::Spin}};
    for (const auto& [known, motion] : Motions) {
        if (known == name) return motion;
    }
    // An unknown name isn't reported; the picture just stands still.
    return Backdrop::Motion::None;
}

// So many things on the usual stretch, and as densely beyond it.
int WithSides(int count) {
    // 90 things become 114: the first 90 for the usual stretch, 24 more for the land beyond it.
    return static_cast<int>(static_cast<float>(count) * Far / Wide);
}

// How far to the right one of them lies, by its luck from 0 to 1. The usual stretch comes first.
float Strewn(int number, int count, float luck) {
    // Luck 0.75 gives 0.5 across. That is x 650 on the usual stretch, or 0.5 * 350 + 1300 = 1475
    // beyond it; luck 0.25 gives the same on the left. The first `count` things therefore stay
    // where they are, however far the land goes on.
    const float across = luck * 2 - 1;
    return number < count ? across * Wide : across * (Far - Wide) + std::copysign(Wide, across);
}

// Where a single picture stands, and how it moves.
Backdrop::Moving PlaceOf(const Json& part) {
    // Scale and phase keep their defaults of 1 and 0, since callers draw the picture in its final
    // size beforehand.
    Backdrop::Moving moving;
    moving.at = PairOf(part["at"]);
    moving.isMirrored = part["mirrored"].Bool();
    moving.turn = part["rot"].Float();
    moving.motion = MotionOf(part["moves"].Text());
    moving.seconds = part["seconds"].Float(5);
    moving.amount = part["by"].Float(2);
    return moving;
}

// Things far away take the colour of the air.
void Veil(std::vector<uint32_t>& pixels, Rgb air, float strength) {
    // The colours count as already multiplied by their alpha, so the air is multiplied by it too;
    // otherwise clear pixels would begin to glow. Red lies in the lowest byte. At strength 0.25,
    // an opaque pixel's 200 under air of 240 becomes 150 + 60 = 210. Alpha itself stays as it was.
    const float colors[] = {air.r * 255, air.g * 255, air.b * 255};
    for (uint32_t& pixel : pixels) {
        const float alpha = static_cast<float>(pixel >> 24) / 255;
        uint32_t mixed = pixel & 0xff000000;
        for (int i = 0; i < 3; i++) {
            const float value =
                static_cast<float>(pixel >> (i * 8) & 255) * (1 - strength) + colors[i] * alpha * strength;
            mixed |= static_cast<uint32_t>(std::clamp(value, 0.0f, 255.0f)) << (i * 8);
        }
        pixel = mixed;
    }
}

// A cloud on a flat foot, as they float far away, or round all over; each seed gives another.
Backdrop::Picture DrawCloud(Rgb color, Rgb shade, bool isRound, int seed) {
    // The paper is 60 wider than the cloud, which leaves 30 on either side for the outer puffs.
    const float width = 250 + 120 * Noise::At(seed, 1, 1);
    Paper paper(static_cast<int>(width) + 60, 150, 1.0f);
    const float foot = 128;
    const auto puffs = [&](float up, Rgb tone) {
        paper.SetColor(tone);
        const int count = 5;
        for (int i = 0; i < count; i++) {
            const float part = (static_cast<float>(i) + 0.5f) / count;
            // The sine makes the middle puffs the biggest: with five of them it runs 0.31, 0.81,
            // 1, 0.81, 0.31.
            const float tall = std::sin(part * 3.14159f);
            const float radius = 20 + 40 * tall * (0.7f + 0.5f * Noise::At(seed, i, 2));
            paper.Ellipse({30 + width * part, foot - radius * 0.72f - up}, {radius * 1.2f, radius});
        }
        cairo_fill(paper.Pen());
    };
    // The puffs reach below the foot by 0.28 of their radius; the clip cuts that off and makes the
    // flat underside. Round clouds may use the whole height of the paper.
    cairo_rectangle(paper.Pen(), 0, 0, width + 60, isRound ? 150 : foot);
    cairo_clip(paper.Pen());
    // The shade comes first and the colour 9 higher over it, so that shade peeps out beneath the
    // puffs.
    puffs(0, shade);
    puffs(9, color);
    return Take(paper, {width / 2 + 30, foot});
}

}  // namespace

// A new kind of part needs a method and an entry here; the name is what "is" must say in the JSON.
const BackdropPainter::PartKind BackdropPainter::Kinds[] = {
    {"air", &BackdropPainter::AddAir},         {"disc", &BackdropPainter::AddDisc},
    {"clouds", &BackdropPainter::AddClouds},   {"stars", &BackdropPainter::AddStars},
    {"hills", &BackdropPainter::AddHills},     {"plain", &BackdropPainter::AddPlain},
    {"row", &BackdropPainter::AddRow},         {"stage", &BackdropPainter::AddStage},
    {"scatter", &BackdropPainter::AddScatter}, {"picture", &BackdropPainter::AddPicture},
    {"figure", &BackdropPainter::AddFigure},   {"thing", &BackdropPainter::AddThing},
    {"road", &BackdropPainter::AddRoad},       {"pond", &BackdropPainter::AddPond},
    {"drawing", &BackdropPainter::AddDrawing},
};

Backdrop BackdropPainter::Paint(const Json& parts, const std::string& source, float floor) {
    Backdrop backdrop(floor);
    backdrop_ = &backdrop;
    seed_ = 1;
    for (const Json& part : parts) {
        // Each part gets a seed of its own, so that two alike don't look the same. The step
        // happens for unknown parts too. Putting a part in or taking one out thus changes the look
        // of those after it, and a step smaller than 3 would let neighbouring cloud parts share
        // shapes, as they use the seed and the two after it.
        seed_ += 17;
        const auto kind = std::ranges::find(Kinds, part["is"].Text(), &PartKind::name);
        if (kind == std::end(Kinds)) {
            // A part that isn't known is reported with its line and skipped; the others are still
            // painted.
            Log::Error("[Art] {}:{}: no part of a backdrop is \"{}\"", source, part.Line(), part["is"].Text());
            continue;
        }
        (this->*kind->add)(part);
    }
    return backdrop;
}

// Bands of colour from the top down to a height, softly bowed.
void BackdropPainter::AddAir(const Json& part) {
    Paper& paper = backdrop_->Still();
    const Json colors = part["colors"];
    const float low = part["to"].Float(0), high = part["from"].Float(High);
    constexpr size_t Steps = 4;  // from one colour to the next
    // Three colours make 2 * 4 + 1 = 9 bands. Bands 0, 4 and 8 have the pure colours, those
    // between are mixed. A single colour makes one band, and none at all paints nothing.
    const size_t bands = colors.Size() == 0 ? 0 : (colors.Size() - 1) * Steps + 1;
    for (size_t i = 0; i < bands; i++) {
        const float top = high - (high - low) * static_cast<float>(i) / static_cast<float>(bands);
        // For the last band there is no next colour, so the index is held at the last one.
        const Rgb next = ColorOf(colors[std::min(i / Steps + 1, colors.Size() - 1)]);
        paper.SetColor(Mix(ColorOf(colors[i / Steps]), next, static_cast<float>(i % Steps) / Steps));
        // The first band fills the whole canvas and the later ones run from their upper edge down
        // to the bottom, each covering the one before. So no gap can open between the bowed edges,
        // and the last colour goes on below `low`.
        if (i == 0) {
            cairo_rectangle(paper.Pen(), 0, 0, 2 * Far, 2 * High);
        } else {
            const Vec2 left = Backdrop::ToPaper({-Wide, top}), right = Backdrop::ToPaper({Wide, top});
            cairo_move_to(paper.Pen(), 0, left.y);
            cairo_line_to(paper.Pen(), left.x, left.y);
            cairo_curve_to(paper.Pen(), left.x + 900, left.y - 34, right.x - 900, right.y + 30, right.x, right.y);
            cairo_line_to(paper.Pen(), 2 * Far, right.y);
            cairo_line_to(paper.Pen(), 2 * Far, 2 * High);
            cairo_line_to(paper.Pen(), 0, 2 * High);
            cairo_close_path(paper.Pen());
        }
        cairo_fill(paper.Pen());
    }
}

// Sun or moon, with rings of light.
void BackdropPainter::AddDisc(const Json& part) {
    Paper& paper = backdrop_->Still();
    const Vec2 place = Backdrop::ToPaper(PairOf(part["at"]));
    const float size = part["size"].Float(80);
    // From the outside in: with size 80 and 2 rings the radii are about 147, 114 and 80. The faint
    // rings lie over each other, so the light grows stronger toward the disc, which is drawn last
    // and opaque.
    for (int ring = part["rings"].Int(2); ring >= 0; ring--) {
        const float radius = size * (1 + 0.42f * static_cast<float>(ring));
        paper.SetColor(ColorOf(part["color"]), ring == 0 ? 1 : 0.16f);
        paper.Ellipse(place, {radius, radius});
        cairo_fill(paper.Pen());
    }
}

void BackdropPainter::AddClouds(const Json& part) {
    const int count = part["count"].Int(4);
    const Vec2 heights = PairOf(part["y"], {300, 560}), sizes = PairOf(part["size"], {0.7f, 1.4f});
    const Rgb color = ColorOf(part["color"]), shade = ColorOf(part["shade"], 0xd3e8f5);
    constexpr float ScreenTop = 540;  // of common screens
    constexpr int Kinds = 3;
    // All clouds of the part share these three pictures in turn and differ in place and scale.
    int pictures[Kinds];
    for (int i = 0; i < Kinds; i++)
        pictures[i] = backdrop_->AddPicture(DrawCloud(color, shade, part["round"].Bool(), seed_ + i));
    for (int i = 0; i < count; i++) {
        Backdrop::Moving moving;
        // Each cloud has its own share of the stretch and lies between 15% and 85% of it, so they
        // can't heap up. Of 4 clouds the first gets 0.0375 to 0.2125, which is x -1202 to -747.
        const float part01 =
            (static_cast<float>(i) + 0.15f + 0.7f * Noise::At(i, 0, seed_)) / static_cast<float>(count);
        moving.at = {(part01 * 2 - 1) * Wide, heights.x + (heights.y - heights.x) * Noise::At(i, 1, seed_)};
        moving.scale = sizes.x + (sizes.y - sizes.x) * Noise::At(i, 2, seed_);
        const float lowEnough = ScreenTop - 80 * moving.scale;  // or only its flat foot could be seen
        // At scale 1, a cloud at 500 is lowered to 460. Those at 540 or above are left alone.
        if (moving.at.y < ScreenTop) moving.at.y = std::min(moving.at.y, lowEnough);
        moving.motion = Backdrop::Motion::Drift;
        backdrop_->Add(pictures[i % Kinds], moving);
    }
}

void BackdropPainter::AddStars(const Json& part) {
    Paper& paper = backdrop_->Still();
    paper.SetColor(ColorOf(part["color"]));
    const int count = part["count"].Int(90);
    const float low = part["to"].Float(100);
    for (int i = 0; i < WithSides(count); i++) {
        const Vec2 place{Strewn(i, count, Noise::At(i, 0, seed_)), low + (High - low) * Noise::At(i, 1, seed_)};
        // The product of two chances makes small stars common and big ones rare, from 1.5 up to
        // 4.5.
        const float size = 1.5f + 3 * Noise::At(i, 2, seed_) * Noise::At(i, 3, seed_);
        paper.Ellipse(Backdrop::ToPaper(place), {size, size});
        cairo_fill(paper.Pen());
    }
}

// A ridge across the whole screen; "light" is its sunny side.
void BackdropPainter::AddHills(const Json& part) {
    Paper& paper = backdrop_->Still();
    const float foot = part["y"].Float(), tall = part["tall"].Float(120), wide = part["wide"].Float(400);
    const bool isSharp = part["sharp"].Bool();
    const auto height = [&](float x) {
        // The 40 keeps `at` above zero at ordinary widths, so that the cast to int below rounds
        // down just as floor does and a whole peak shares one number.
        const float at = x / wide + 40;
        const float soft = Noise::Wide(at, 0.5f, seed_);
        // Rises from 0 at a whole number to 1 halfway to the next. Each peak has its own height,
        // 0.55 to 1 of `tall`, yet neighbours meet without a step because both are 0 there.
        const float sharp = 1 - std::abs(at - std::floor(at) - 0.5f) * 2;
        return foot + tall * (isSharp ? sharp * (0.55f + 0.45f * Noise::At(static_cast<int>(at), 0, seed_)) : soft);
    };
    const auto trace = [&](float down, float right) {
        cairo_move_to(paper.Pen(), 0, 2 * High);
        // Sharp ridges take finer steps, or their tips would be blunted.
        for (float x = -Far - Overhang; x <= Far + Overhang; x += isSharp ? 4.0f : 10.0f) {
            const Vec2 place = Backdrop::ToPaper({x, height(x - right) - down});
            cairo_line_to(paper.Pen(), place.x, place.y);
        }
        cairo_line_to(paper.Pen(), 2 * Far, 2 * High);
        cairo_close_path(paper.Pen());
    };
    trace(0, 0);
    paper.SetColor(ColorOf(part["light"], 0xb3dcdc));
    cairo_fill(paper.Pen());
    // The same ridge again, by default 16 lower and 14.4 to the right, so that the light colour
    // stays visible along the slopes that face left.
    trace(part["rim"].Float(16), part["rim"].Float(16) * 0.9f);
    paper.SetColor(ColorOf(part["color"], 0x9ccfd4));
    cairo_fill(paper.Pen());
    if (part.Has("snow")) {  // on the peaks
        // The ridge itself is the clip for the snow, which can therefore be drawn roughly, as
        // everything above a jagged line.
        trace(0, 0);
        cairo_save(paper.Pen());
        cairo_clip(paper.Pen());
        paper.SetColor(ColorOf(part["snow"]));
        // In the paper's units, 62% of the way up: foot 100 and tall 200 give 730 - 224 = 506. The
        // teeth reach 22 below it and 6 above.
        const float line = High - (foot + tall * 0.62f);
        cairo_move_to(paper.Pen(), 0, 0);
        for (float x = 0; x <= 2 * Far; x += 26) {
            cairo_line_to(paper.Pen(), x, line + (static_cast<int>(x / 26) % 2 ? 22 : -6));
        }
        cairo_line_to(paper.Pen(), 2 * Far, 0);
        cairo_close_path(paper.Pen());
        cairo_fill(paper.Pen());
        // Lifts the clip; without this, whatever is drawn on this paper later would be cut to the
        // ridge.
        cairo_restore(paper.Pen());
    }
}

// The ground, down to the lower edge, in bands that grow wider toward the viewer.
void BackdropPainter::AddPlain(const Json& part) {
    Paper& paper = backdrop_->Still();
    const float top = part["y"].Float();
    const Json colors = part["colors"];
    for (size_t i = 0; i < colors.Size(); i++) {
        const float share = static_cast<float>(i) / static_cast<float>(colors.Size());
        // The squared share packs the bands closely near the horizon. With the top at -100 and
        // three colours they begin at -100, -177 and -366. Each is filled down to the lower edge,
        // and the next one covers it.
        const float y = top - (top + High) * share * share * 0.9f - (i == 0 ? 0 : 14);
        const float wave = 8 + 30 * share;
        paper.SetColor(ColorOf(colors[i]));
        cairo_move_to(paper.Pen(), 0, 2 * High);
        for (float x = -Far - Overhang; x <= Far + Overhang; x += 12) {
            const float up =
                (Noise::Soft(x / (260 + 500 * share) + 50, static_cast<float>(i), seed_) - 0.5f) * 2 * wave;
            const Vec2 place = Backdrop::ToPaper({x, y + up});
            cairo_line_to(paper.Pen(), place.x, place.y);
        }
        cairo_line_to(paper.Pen(), 2 * Far, 2 * High);
        cairo_close_path(paper.Pen());
        cairo_fill(paper.Pen());
    }
}

// Things of the maps beside each other, each swaying a little.
void BackdropPainter::AddRow(const Json& part) {
    const float size = part["size"].Float(1.5f), gap = part["gap"].Float(110), jitter = part["jitter"].Float(0.5f);
    const float rise = part["rise"].Float(10), sway = part["sway"].Float(0.7f);
    const Vec2 reach = PairOf(part["from"], {-Wide, Wide}), leave = PairOf(part["leave"], {0, 0});
    std::vector<int> pictures;
    for (const Json& name : part["things"]) {
        const auto* thing = things_.Find(name.Text());
        if (!thing) {
            Log::Error("[Art] a backdrop asks for the unknown thing \"{}\"", name.Text());
            continue;
        }
        // Every model becomes a picture of its own, so a thing with three models turns up about
        // three times as often as a thing with one.
        for (size_t look = 0; look < thing->models; look++) {
            auto shot = things_.LookFromAfar(*thing, look, size);
            Veil(shot.pixels, ColorOf(part["air"]), part["veil"].Float(0));
            // The pivot is the thing's own origin, counted from the picture's lower left: a corner
            // at -20, -4 and size 1.5 give 30, 6.
            pictures.push_back(backdrop_->AddPicture(
                {shot.width, shot.height, std::move(shot.pixels), {-shot.corner.x * size, -shot.corner.y * size}}));
        }
    }
    // Nothing to plant, and the choice by remainder at the end would divide by zero.
    if (pictures.empty()) return;
    std::vector<Backdrop::Moving> all;
    // Adds the things numbered `first` to `last` and sorts just these, higher ones first, so that
    // nearer things cover those behind. What was planted before keeps its place in `all`, and as
    // pictures are chosen by that place, the sides don't change the look of the middle.
    const auto plant = [&](int first, int last) {
        const auto begin = static_cast<ptrdiff_t>(all.size());
        for (int i = first; i <= last; i++) {
            Backdrop::Moving moving;
            moving.at = {reach.x + gap * (static_cast<float>(i) + (Noise::At(i, 0, seed_) - 0.5f) * jitter),
                         part["y"].Float() + (Noise::At(i, 1, seed_) - 0.5f) * 2 * rise};
            // Leaves a clearing between the two values. The default of 0, 0 drops nothing, as no x
            // is both above and below 0.
            if (moving.at.x > leave.x && moving.at.x < leave.y) continue;
            moving.scale = jitter > 0 ? 0.86f + 0.28f * Noise::At(i, 2, seed_) : 1;
            moving.motion = sway > 0 ? Backdrop::Motion::Sway : Backdrop::Motion::None;
            moving.seconds = 5 + 3 * Noise::At(i, 3, seed_);
            moving.amount = sway;
            moving.phase = Noise::At(i, 4, seed_);
            all.push_back(moving);
        }
        std::stable_sort(all.begin() + begin, all.end(), [](const auto& a, const auto& b) { return a.at.y > b.at.y; });
    };
    // With a gap of 110 this is 2600 / 110, so 23, which makes 24 things. The sides then get 4
    // more each, numbered -4 to -1 and 24 to 27. A row that names its own "from" gets no sides.
    const int last = static_cast<int>((reach.y - reach.x) / gap);
    plant(0, last);
    if (!part.Has("from")) {
        const int beyond = static_cast<int>(std::ceil((Far - Wide) / gap));
        plant(-beyond, -1);
        plant(last + 1, last + beyond);
    }
    Paper& paper = backdrop_->Still();  // shadows below all of them
    paper.SetColor(Rgb::Of(0x1c3350), 0.20f);
    for (const auto& moving : all) {
        if (part["shadow"].Float(1) <= 0) break;
        paper.Ellipse(Backdrop::ToPaper(moving.at + Vec2{6, 0}),
                      Vec2{44, 10} * (size * moving.scale * part["shadow"].Float(1)));
    }
    // One fill for all the ellipses, so that shadows which overlap don't grow darker.
    cairo_fill(paper.Pen());
    for (size_t i = 0; i < all.size(); i++) {
        backdrop_->Add(pictures[Noise::Hash(static_cast<int>(i), 5, seed_) % pictures.size()], all[i]);
    }
}

// A round patch whose edge was drawn by hand.
void BackdropPainter::TracePatch(Vec2 place, Vec2 size, float wobble) const {
    // Only lays the path, in the paper's units with y down; the caller fills it. The noise is read
    // along a circle, so the end meets the beginning without a jump, and the 9 keeps its
    // coordinates positive. The seed is the same for a whole part, so patches laid over each other
    // with one wobble have matching edges.
    constexpr int Points = 72;
    cairo_t* pen = backdrop_->Still().Pen();
    for (int i = 0; i < Points; i++) {
        const float turn = 6.2831853f * static_cast<float>(i) / Points;
        const Vec2 way{std::cos(turn), std::sin(turn)};
        const float far = 1 + wobble * (Noise::Soft(way.x * 2.6f + 9, way.y * 2.6f + 9, seed_) - 0.5f);
        cairo_line_to(pen, place.x + way.x * size.x * far, place.y + way.y * size.y * far);
    }
    cairo_close_path(pen);
}

// Where creatures stand: a low mound, with something growing along its rim.
void BackdropPainter::AddStage(const Json& part) {
    Paper& paper = backdrop_->Still();
    const Vec2 place = Backdrop::ToPaper(PairOf(part["at"])), size = PairOf(part["size"], {300, 60});
    const float thick = part["thick"].Float(18), wobble = part["wobble"].Float(0.14f);
    // The layers go from the bottom up: shadow, side, rim, surface, light. The side is the same
    // patch moved down by `thick`, and what remains visible of it looks like the mound's front.
    const auto layer = [&](Vec2 shift, float share, const Json& color, uint32_t otherwise, float alpha) {
        paper.SetColor(ColorOf(color, otherwise), alpha);
        TracePatch(place + shift, size * share, wobble);
        cairo_fill(paper.Pen());
    };
    layer({8, thick + 8}, 1.03f, Json(), 0x1c3350, 0.20f);
    layer({0, thick}, 1, part["side"], 0x5fa145, 1);
    layer({0, 0}, 1, part["rim"], 0x9bd76f, 1);
    layer({0, 3}, 0.955f, part["color"], 0xb4e58c, 1);
    layer({-size.x * 0.10f, -size.y * 0.06f}, 0.66f, part["light"], 0xc2ee9c, 1);
    std::vector<SvgPicture> pictures;
    for (const Json& name : part["rims"]) pictures.push_back(Drawing(name.String()));
    constexpr int Around = 46;
    for (int i = 0; i < Around && !pictures.empty(); i++) {
        // Each plant stays within its own 46th of the round, and about 38% of the places are left
        // empty, so that the rim looks grown rather than set.
        const float turn = 6.2831853f * (static_cast<float>(i) + Noise::At(i, 4, seed_)) / Around;
        if (Noise::At(i, 5, seed_) > 0.62f) continue;
        const Vec2 foot = place + Vec2{std::cos(turn) * size.x, std::sin(turn) * size.y + thick * 0.5f} * 0.99f;
        // The paper's y runs down, so a positive sine means the front. Plants there are up to 35%
        // larger and those at the back as much smaller. Drawings have their plain size on a stage
        // whose size.x is 230.
        const float scale = (0.8f + 0.5f * Noise::At(i, 6, seed_)) * (1 + 0.35f * std::sin(turn)) * size.x / 230;
        pictures[Noise::Hash(i, 7, seed_) % pictures.size()].Stand(paper, foot, scale, i % 2 == 0);
    }
}

// A way that leads through the land, as wide as each of its points says.
void BackdropPainter::AddRoad(const Json& part) {
    const Json points = part["points"];
    if (points.Size() < 2) return;
    Paper& paper = backdrop_->Still();
    constexpr int Steps = 24;
    // Holds the index at the last point, because the curve asks for up to two points further on.
    const auto along = [&](size_t i, int number) { return points[std::min(i, points.Size() - 1)][number].Float(); };
    // Through the middles between the points, so that it bends softly.
    const auto at = [&](size_t i, float t, int number) {
        // A quadratic curve from one middle to the next, pulled toward the point between them.
        // With x at 0, 100 and 300 the first piece runs from 50 to 200 and passes 112.5 halfway.
        // The last piece ends on the last point, but the road starts between the first two, so the
        // first point should lie further out than the visible beginning.
        const float a = (along(i, number) + along(i + 1, number)) / 2, b = along(i + 1, number);
        const float c = (along(i + 1, number) + along(i + 2, number)) / 2;
        return a * (1 - t) * (1 - t) + 2 * b * t * (1 - t) + c * t * t;
    };
    // Down the left edge and back up the right one, which gives one closed outline. A point's
    // third number is half the width, measured level and not across the road's direction. `more`
    // widens it by a share, so the rim narrows with the road.
    const auto trace = [&](float more) {
        std::vector<Vec2> left, right;
        for (size_t i = 0; i + 1 < points.Size(); i++) {
            for (int step = 0; step <= Steps; step++) {
                const float t = static_cast<float>(step) / Steps, wide = at(i, t, 2) * (1 + more);
                const Vec2 middle = Backdrop::ToPaper({at(i, t, 0), at(i, t, 1)});
                left.push_back(middle - Vec2{wide, 0});
                right.push_back(middle + Vec2{wide, 0});
            }
        }
        for (const Vec2 place : left) cairo_line_to(paper.Pen(), place.x, place.y);
        for (size_t i = right.size(); i-- > 0;) cairo_line_to(paper.Pen(), right[i].x, right[i].y);
        cairo_close_path(paper.Pen());
    };
    paper.SetColor(ColorOf(part["rim"], 0xb98d55));
    trace(0.14f);
    cairo_fill(paper.Pen());
    paper.SetColor(ColorOf(part["color"], 0xe8cb95));
    trace(0);
    cairo_fill(paper.Pen());
}

// Still water.
void BackdropPainter::AddPond(const Json& part) {
    Paper& paper = backdrop_->Still();
    const Vec2 place = Backdrop::ToPaper(PairOf(part["at"])), size = PairOf(part["size"], {300, 60});
    const auto layer = [&](Vec2 shift, float share, const char* color, uint32_t otherwise) {
        paper.SetColor(ColorOf(part[color], otherwise));
        TracePatch(place + shift, size * share, 0.3f);
        cairo_fill(paper.Pen());
    };
    // The open water is smaller than the deep and moved down: with size.y 60, and apart from the
    // wobble, the deep spans -58 to 62 and the open water -51 to 62. So the dark edge shows at the
    // far bank and not at the near one.
    layer({0, 0}, 1.05f, "shore", 0xe2cd93);
    layer({0, size.y * 0.03f}, 1, "deep", 0x4fb0e4);
    layer({0, size.y * 0.09f}, 0.94f, "color", 0x7accf4);
    layer({-size.x * 0.12f, size.y * 0.14f}, 0.62f, "light", 0x93daf8);
}

SvgPicture BackdropPainter::Drawing(const std::string& name) const {
    // Builds a new picture on each call, so callers that use one often ask once and keep it.
    return SvgPicture(details_(name), "content/places/details/" + name + ".svg");
}

// Small pictures all over a stretch of ground, larger toward the viewer.
void BackdropPainter::AddScatter(const Json& part) {
    Paper& paper = backdrop_->Still();
    std::vector<SvgPicture> pictures;
    for (const Json& name : part["pictures"]) {
        pictures.push_back(Drawing(name.String()));
    }
    if (pictures.empty()) return;
    const float top = part["y"].Float(), bottom = part["to"].Float(-High);
    const Vec2 sizes = PairOf(part["size"], {0.8f, 2.6f});
    std::vector<std::pair<Vec2, int>> places;
    const int count = part["count"].Int(60);
    for (int i = 0; i < WithSides(count); i++) {
        // Squared below, so that more of them lie far away: a depth of 0.5 lands a quarter of the
        // way down, where the default sizes give 0.8 + 1.8 * 0.25 = 1.25.
        const float depth = Noise::At(i, 0, seed_);
        // The number travels with the place, since the sorting would otherwise give a thing
        // another picture.
        places.push_back({{Strewn(i, count, Noise::At(i, 1, seed_)), top + (bottom - top) * depth * depth}, i});
    }
    std::ranges::stable_sort(places, [](const auto& a, const auto& b) { return a.first.y > b.first.y; });
    for (const auto& [place, i] : places) {
        // The lower bound of 1 prevents a division by zero when the stretch has no height.
        const float near = (top - place.y) / std::max(top - bottom, 1.0f);
        pictures[Noise::Hash(i, 2, seed_) % pictures.size()].Stand(
            paper, Backdrop::ToPaper(place), sizes.x + (sizes.y - sizes.x) * near, Noise::Hash(i, 3, seed_) & 1);
    }
}

// A single small picture, or several alike, that may move.
void BackdropPainter::AddPicture(const Json& part) {
    const std::string name = part["name"].String();
    const SvgPicture picture = Drawing(name);
    const float size = part["size"].Float(1);
    const Vec2 room = picture.Size() * size;
    if (room.x <= 0) return;
    Paper paper(static_cast<int>(std::ceil(room.x)), static_cast<int>(std::ceil(room.y)), 1.0f);
    picture.Draw(paper, {}, room);
    // Shares of the picture, counted from its lower left; the default is the middle of the lower
    // edge. Take wants y from the top, hence the 1 - y.
    const Vec2 pivot = PairOf(part["pivot"], {0.5f, 0});
    const int index = backdrop_->AddPicture(Take(paper, {room.x * pivot.x, room.y * (1 - pivot.y)}));
    int number = 0;
    // Each entry holds x, y and, if wanted, a scale and whether it is mirrored. All of them share
    // the one picture drawn above, so a scale over 1 enlarges its pixels; "size" draws it larger
    // instead.
    for (const Json& at : part["at"]) {
        Backdrop::Moving moving;
        moving.at = PairOf(at);
        moving.scale = at[2].Float(1);
        moving.isMirrored = at[3].Bool();
        moving.motion = MotionOf(part["moves"].Text());
        moving.seconds = part["seconds"].Float(5);
        moving.amount = part["by"].Float(2);
        // Different phases, so that pictures alike don't move in step.
        moving.phase = Noise::At(number++, 0, seed_);
        backdrop_->Add(index, moving);
    }
}

// A vector picture by its middle.
void BackdropPainter::AddDrawing(const Json& part) {
    const SvgPicture drawing = Drawing(part["name"].String());
    const Vec2 room = drawing.Size() * part["size"].Float(1);
    if (room.x <= 0) return;
    Paper paper(static_cast<int>(std::ceil(room.x)), static_cast<int>(std::ceil(room.y)), 1.0f);
    drawing.Draw(paper, {}, room);
    // The pivot in the middle lets the drawing turn and spin about its centre.
    Backdrop::Picture picture = Take(paper, room / 2);
    Veil(picture.pixels, ColorOf(part["air"]), part["veil"].Float(0));
    backdrop_->Add(backdrop_->AddPicture(std::move(picture)), PlaceOf(part));
}

// Somebody, with his shadow.
void BackdropPainter::AddFigure(const Json& part) {
    // Without a cast, figures are left out and nothing is reported.
    if (!cast_) return;
    const float size = part["size"].Float(3);
    const Backdrop::Moving moving = PlaceOf(part);
    if (const float shadow = part["shadow"].Float(1); shadow > 0) {
        // Drawn before the figure is added, so that the shadow lies beneath it. Being part of the
        // still paper, it stays in place while the figure moves.
        Paper& paper = backdrop_->Still();
        paper.SetColor(Rgb::Of(0x1c3350), 0.24f);
        paper.Ellipse(Backdrop::ToPaper(moving.at), Vec2{24, 6} * (size * shadow));
        cairo_fill(paper.Pen());
    }
    Backdrop::Picture picture = cast_->Take(part, size);
    Veil(picture.pixels, ColorOf(part["air"]), part["veil"].Float(0));
    backdrop_->Add(backdrop_->AddPicture(std::move(picture)), moving);
}

// A single thing of the maps.
void BackdropPainter::AddThing(const Json& part) {
    const auto* thing = things_.Find(part["name"].Text());
    if (!thing) {
        Log::Error("[Art] a scene asks for the unknown thing \"{}\"", part["name"].Text());
        return;
    }
    const float size = part["size"].Float(1.5f);
    // Numbers past the last look begin again: with 3 looks, 4 means look 1.
    auto shot = things_.LookFromAfar(*thing, part["look"].Int() % thing->looks, size);
    Veil(shot.pixels, ColorOf(part["air"]), part["veil"].Float(0));
    const Backdrop::Moving moving = PlaceOf(part);
    // The thing itself says how wide its shadow is; a width of 0 means none. The height is
    // flattened to 0.6 of what it gives.
    if (thing->shadow.x > 0) {
        Paper& paper = backdrop_->Still();
        paper.SetColor(Rgb::Of(0x1c3350), 0.22f);
        paper.Ellipse(Backdrop::ToPaper(moving.at), Vec2{thing->shadow.x, thing->shadow.y * 0.6f} * size);
        cairo_fill(paper.Pen());
    }
    backdrop_->Add(
        backdrop_->AddPicture(
            {shot.width, shot.height, std::move(shot.pixels), {-shot.corner.x * size, -shot.corner.y * size}}),
        moving);
}
