/*
 * Draws with cairo the shapes that a layer can name, in small units around the origin with y
 * pointing up; the pen must already be moved and scaled to where the shape belongs. Find turns a
 * name into one of the drawing functions, which share one signature so that they fit into the
 * table at the end. Layered shapes are painted from a wide dark coat to a narrow bright one, so
 * that the dark stays visible as a rim. Fill and Stroke use up the path, so a shape lays its
 * outline anew for the next coat.
 */
#include "tools/effects/EffectShapes.h"

#include <cmath>

#include "engine/core/Vec2.h"

namespace {

using EffectShapes::Inks;

// Sets the source colour and leaves the path alone, so it can stand between laying a path and
// painting it with one of cairo's preserve calls.
void Ink(cairo_t* pen, const Color& color) {
    cairo_set_source_rgba(pen, color.r, color.g, color.b, std::clamp(color.a, 0.0f, 1.0f));
}

void Fill(cairo_t* pen, const Color& color) {
    Ink(pen, color);
    cairo_fill(pen);
}

// The width counts in the units that hold when the stroke is made, not when the path was laid.
// Shapes that squeeze the pen for their path therefore restore it before they come here.
void Stroke(cairo_t* pen, const Color& color, double width) {
    Ink(pen, color);
    cairo_set_line_width(pen, width);
    cairo_stroke(pen);
}

void Circle(cairo_t* pen, double x, double y, double radius) {
    // Without a new sub path cairo would draw a line from the current point to the start of the
    // arc. This also lets several circles gather in one path, as the foam in Wave does.
    cairo_new_sub_path(pen);
    cairo_arc(pen, x, y, std::max(radius, 0.0), 0, 2 * Pi);
}

// Needs an empty path: the first cairo_line_to then only sets the starting point. With a path
// still open it would draw a line from there. The scale works towards the origin, not towards the
// middle of the points.
void Polygon(cairo_t* pen, const std::vector<Vec2>& points, float scale = 1) {
    for (const Vec2 point : points) cairo_line_to(pen, point.x * scale, point.y * scale);
    cairo_close_path(pen);
}

// Closes smoothly through all points.
void SmoothPolygon(cairo_t* pen, const std::vector<Vec2>& points, float scale = 1) {
    const size_t count = points.size();
    for (size_t i = 0; i < count; i++) {
        // The curve runs from b to c, while a and d, the neighbours on either side, give its
        // direction at both ends. Adding count before taking 1 away keeps the unsigned index from
        // falling below zero at i = 0.
        const Vec2 a = points[(i + count - 1) % count] * scale, b = points[i] * scale;
        const Vec2 c = points[(i + 1) % count] * scale, d = points[(i + 2) % count] * scale;
        if (i == 0) cairo_move_to(pen, b.x, b.y);
        // At b the curve runs parallel to the line from a to c, so that neighbouring pieces meet
        // without a kink. For the corners (1,0), (0,1), (-1,0), (0,-1) the first piece gets the
        // control points (1, 1/3) and (1/3, 1).
        const Vec2 first = b + (c - a) / 6, second = c - (d - b) / 6;
        cairo_curve_to(pen, first.x, first.y, second.x, second.y, c.x, c.y);
    }
    cairo_close_path(pen);
}

// ---- Light

// A star of uneven rays in several tones, hot in the middle.
void Burst(cairo_t* pen, const Inks&, const EffectMark& mark, Random& random) {
    const int points = static_cast<int>(mark.At("points", 10));
    const float inner = mark.At("inner", 0.45f), vary = mark.At("uneven", 0.35f);
    std::vector<Vec2> star;
    for (int i = 0; i < points * 2; i++) {
        // Tips and notches take turns, Pi / points apart. With 10 points that is 18 degrees, and
        // the random shift of at most 4.5 degrees can't make two corners change places.
        const float angle = (static_cast<float>(i) + random.Float(-0.25f, 0.25f)) * Pi / static_cast<float>(points);
        const float reach = i % 2 == 0 ? 1 - random.Float(0, vary) : inner * random.Float(0.85f, 1);
        star.push_back(Vec2{std::cos(angle), std::sin(angle)} * reach);
    }
    const int first = static_cast<int>(mark.At("first", EffectRecipe::Main));
    // From Main to Core there are three tones, drawn at the scales 1, 0.76 and 0.52. A higher
    // "first" leaves fewer and hotter tones. The colours come from the mark itself, not from the
    // inks.
    const int tones = EffectRecipe::Core - first + 1;
    for (int i = 0; i < tones; i++) {
        Polygon(pen, star, 1 - static_cast<float>(i) * 0.72f / static_cast<float>(tones));
        Fill(pen, mark.Tone(first + i).WithAlpha(mark.alpha));
    }
}

void Ring(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const double thick = std::clamp(mark.At("thick", 0.15f), 0.001f, 1.0f);
    // Half the line lies outside its circle, so the radius is drawn in by half the thickness and
    // the outer edge stays at 1. With thick 0.15 the ring covers 0.85 to 1.
    Circle(pen, 0, 0, 1 - thick / 2);
    Stroke(pen, inks.fill, thick);
    if (mark.At("shine", 1) <= 0) return;
    Circle(pen, 0, 0, 1 - thick * 0.55);
    Stroke(pen, inks.bright, thick * 0.35);
}

// A streak that points along its way.
void Dash(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const double thick = mark.At("thick", 0.16f);
    for (const double part : {1.0, 0.55}) {
        cairo_move_to(pen, 1 * part, 0);
        // The control points lie further out in front than behind, which makes the streak fullest
        // near its head at x = 1. The curve doesn't reach them: the body gets about 0.6 of thick
        // on each side.
        cairo_curve_to(pen, 0.5 * part, thick * part, -0.3 * part, thick * 0.6 * part, -1 * part, 0);
        cairo_curve_to(pen, -0.3 * part, -thick * 0.6 * part, 0.5 * part, -thick * part, 1 * part, 0);
        Fill(pen, part == 1 ? inks.fill : inks.bright);
    }
}

// Four soft points.
void Twinkle(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const double waist = mark.At("waist", 0.13f);
    for (const double part : {1.0, 0.5}) {
        cairo_move_to(pen, part, 0);
        for (int i = 1; i <= 4; i++) {
            const double angle = i * Pi / 2, between = angle - Pi / 4;
            // Both control points lie on the same spot near the middle, halfway between two tips,
            // and pull the side inwards. A larger waist gives a fuller star.
            cairo_curve_to(pen, std::cos(between) * waist * part, std::sin(between) * waist * part,
                           std::cos(between) * waist * part, std::sin(between) * waist * part, std::cos(angle) * part,
                           std::sin(angle) * part);
        }
        Fill(pen, part == 1 ? inks.fill : inks.bright);
    }
}

void Star(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    std::vector<Vec2> star;
    for (int i = 0; i < 10; i++) {
        const float angle = Pi / 2 + static_cast<float>(i) * Pi / 5;
        star.push_back(Vec2{std::cos(angle), std::sin(angle)} * (i % 2 == 0 ? 0.92f : 0.46f));
    }
    Polygon(pen, star);
    // The outline is stroked in the same colour before it is filled, which adds 0.08 of body all
    // round and covers the edge. The preserve call keeps the path for the fill.
    Ink(pen, inks.fill);
    cairo_set_line_width(pen, 0.16);
    cairo_stroke_preserve(pen);
    cairo_fill(pen);
    Polygon(pen, star, 0.55f);
    Fill(pen, inks.bright);
}

void Dot(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    Circle(pen, 0, 0, 1);
    Fill(pen, inks.fill);
    // The light spot reaches 0.6 + 0.23 = 0.83 from the middle at most, so it stays within the
    // dot.
    Circle(pen, -0.15, 0.18, 0.6);
    Fill(pen, inks.bright);
}

// Lightning from the point above to its foot, with forks. It flickers from frame to frame.
void Bolt(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random& random) {
    const int bends = static_cast<int>(mark.At("bends", 7));
    const float wild = mark.At("wild", 0.2f);
    const double thick = mark.At("thick", 0.07f);
    const float shown = mark.At("grown", 1);
    std::vector<Vec2> way;
    for (int i = 0; i <= bends; i++) {
        const float down = static_cast<float>(i) / static_cast<float>(bends);
        const float aside = (i % 2 == 0 ? 1.0f : -1.0f) * random.Float(0.3f, 1) * wild;
        // A bolt that is still growing keeps all its bends and squeezes them into the part that is
        // shown: with grown 0.5 the foot is at y = 0 instead of -1. The last point always lies at
        // x = 0, so the bolt strikes the same spot however wild it is.
        way.push_back({i == bends ? 0 : aside, 1 - 2 * down * shown});
    }
    struct Branch {
        Vec2 from, middle, to;
    };
    // The forks are settled before anything is painted, so that all coats follow the same ones.
    std::vector<Branch> branches;
    for (int i = 1; i < bends; i++) {
        if (random.Float(0, 1) > mark.At("forks", 0.6f)) continue;
        // A fork leaves on the side to which the way bends there, and so points away from the
        // bolt.
        const float side = way[i].x < 0 ? -1.0f : 1.0f;
        const Vec2 middle = way[i] + Vec2{side * random.Float(0.12f, 0.25f), -random.Float(0.05f, 0.15f)};
        branches.push_back({way[i], middle, middle + Vec2{side * random.Float(0, 0.15f), -random.Float(0.1f, 0.22f)}});
    }
    const std::pair<double, Color> coats[] = {{2.4, inks.deep}, {1.5, inks.fill}, {0.65, inks.bright}};
    cairo_set_line_join(pen, CAIRO_LINE_JOIN_MITER);
    // The coats are the outer loop: the whole bolt with its forks gets its dark coat before a
    // lighter one begins, so no dark rim crosses a bright stretch.
    for (const auto& [width, color] : coats) {
        // Thick above, thin at the tip.
        for (size_t i = 0; i + 1 < way.size(); i++) {
            // A stroke has one width from end to end, so each stretch is stroked by itself. With 7
            // bends the factor falls from 1.15 at the top to about 0.64 at the last stretch.
            cairo_move_to(pen, way[i].x, way[i].y);
            cairo_line_to(pen, way[i + 1].x, way[i + 1].y);
            Stroke(pen, color, thick * width * (1.15 - 0.6 * static_cast<double>(i) / static_cast<double>(bends)));
        }
        for (const Branch& branch : branches) {
            cairo_move_to(pen, branch.from.x, branch.from.y);
            cairo_line_to(pen, branch.middle.x, branch.middle.y);
            cairo_line_to(pen, branch.to.x, branch.to.y);
            Stroke(pen, color, thick * width * 0.45);
        }
    }
}

// A cut through the air: a crescent that runs from one end to the other.
void Slash(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const float head = std::clamp(mark.At("head", 1), 0.0f, 1.0f), tail = std::clamp(mark.At("tail", 0), 0.0f, 1.0f);
    // Also catches a tail that has overtaken the head, so a cut that has run out draws nothing.
    if (head - tail < 0.02f) return;
    const float bend = mark.At("bend", 0.35f), thick = mark.At("thick", 0.13f);
    const auto edge = [&](float part, float side, float width) {
        const float along = tail + (head - tail) * part;
        // The body is zero at both ends and thickest where part to the power of 0.8 is one half,
        // at about 0.42, a little nearer to the tail.
        const float body = std::sin(Pi * std::pow(part, 0.8f)) * thick * width;
        // The middle line is an arch that is centred on y = 0: with bend 0.35 it rises from -0.175
        // at the ends to 0.175 in the middle. It depends on along, not on part, so the cut moves
        // over a fixed arch while head and tail change.
        return Vec2{-1 + 2 * along, bend * (1 - std::pow(2 * along - 1, 2.0f)) - bend / 2 + body * side};
    };
    const std::pair<float, Color> coats[] = {{1, inks.deep}, {0.72f, inks.fill}, {0.38f, inks.bright}};
    for (const auto& [width, color] : coats) {
        constexpr int Steps = 16;
        for (int i = 0; i <= Steps; i++) {
            const Vec2 at = edge(static_cast<float>(i) / Steps, 1, width);
            cairo_line_to(pen, at.x, at.y);
        }
        // Back along the other edge, which stands off only 0.55 as far and so gives the crescent
        // its fuller outer side. The coats differ in width alone and share both tips.
        for (int i = Steps; i >= 0; i--) {
            const Vec2 at = edge(static_cast<float>(i) / Steps, -0.55f, width);
            cairo_line_to(pen, at.x, at.y);
        }
        cairo_close_path(pen);
        Fill(pen, color);
    }
}

// ---- Water and ice

void Drop(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    cairo_move_to(pen, 0, 1);
    cairo_curve_to(pen, 0.15, 0.5, 0.62, 0.15, 0.62, -0.35);
    cairo_curve_to(pen, 0.62, -0.75, 0.35, -1, 0, -1);
    cairo_curve_to(pen, -0.35, -1, -0.62, -0.75, -0.62, -0.35);
    cairo_curve_to(pen, -0.62, 0.15, -0.15, 0.5, 0, 1);
    Fill(pen, inks.fill);
    // The fill before has emptied the path, so this arc starts without a line leading to it.
    cairo_arc(pen, -0.18, -0.35, 0.24, 0, 2 * Pi);
    Fill(pen, inks.bright);
}

// Draws the outline three times, each time smaller: depth is the power of the scale, so 0.8 gives
// 1, 0.8 and 0.64. Points shrink towards the origin, which should therefore lie where the coats
// are meant to stay together: at the foot of a crown, in the middle of a splat.
void FillInCoats(cairo_t* pen, const Inks& inks, const std::vector<Vec2>& outline, Vec2 scale) {
    const std::pair<float, Color> coats[] = {{0, inks.deep}, {1, inks.fill}, {2, inks.bright}};
    for (const auto& [depth, color] : coats) {
        std::vector<Vec2> inner;
        for (const Vec2 point : outline) {
            inner.push_back(point * Vec2{std::pow(scale.x, depth), std::pow(scale.y, depth)});
        }
        SmoothPolygon(pen, inner);
        Fill(pen, color);
    }
}

// What splashes up from the ground: a sheet that runs out in beaded jets, the middle ones highest.
void Crown(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random& random) {
    const int jets = static_cast<int>(mark.At("jets", 5));
    const float grown = mark.At("grown", 1), spread = mark.At("spread", 0.45f);
    const float bead = 0.55f / static_cast<float>(jets);
    // The outline starts with the foot, from right to left, and then goes from jet to jet from
    // left to right, so that it closes without crossing itself at the ground.
    std::vector<Vec2> outline{{0.5f, -0.04f}, {0, -0.12f}, {-0.5f, -0.04f}};
    for (int i = 0; i < jets; i++) {
        const float part = (static_cast<float>(i) + 0.5f) / static_cast<float>(jets) * 2 - 1;
        // With 5 jets part is -0.8, -0.4, 0, 0.4 and 0.8. Before chance and growth the middle jet
        // gets a height of 1.6 and the outer ones about 1.02.
        const float height = (0.7f + 0.9f * (1 - part * part)) * random.Float(0.75f, 1.15f) * grown;
        const Vec2 tip{part * (0.62f + spread * grown), 0.1f + height}, neck{tip.x * 0.9f, 0.1f + height * 0.72f};
        // Five points make a jet: the neck is only 0.55 as wide as the bead above it, and that
        // makes the smooth curve swell at the tip.
        outline.push_back(neck - Vec2{bead * 0.55f, 0});
        outline.push_back(tip - Vec2{bead, bead});
        outline.push_back(tip);
        outline.push_back(tip + Vec2{bead, -bead});
        outline.push_back(neck + Vec2{bead * 0.55f, 0});
        // After the last jet the outline returns to the foot, so there is no dip to add.
        if (i + 1 == jets) break;
        // Jets are 2 / jets apart in part, so half of that leads to the dip between this one and
        // the next.
        const float between = part + 1.0f / static_cast<float>(jets);
        outline.push_back({between * (0.55f + spread * 0.5f * grown), 0.1f + height * 0.35f});
    }
    FillInCoats(pen, inks, outline, {0.74f, 0.8f});
}

// A burst of something wet, seen from the front: its jets end in beads.
void Splat(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random& random) {
    const int jets = static_cast<int>(mark.At("jets", 9));
    const float half = Pi / static_cast<float>(jets);
    std::vector<Vec2> outline;
    for (int i = 0; i < jets; i++) {
        const float angle = (static_cast<float>(i) + random.Float(-0.25f, 0.25f)) * 2 * half;
        const float reach = random.Float(0.68f, 1);
        const auto at = [](float turn, float length) { return Vec2{std::cos(turn), std::sin(turn)} * length; };
        // The first number is an angle in halves of a jet's share of the circle, the second a part
        // of its reach. The neck at 0.7 is 0.24 wide to each side, the bead at 0.86 is 0.4 wide,
        // and the tip lies at 1.
        constexpr Vec2 Bead[] = {{-0.24f, 0.7f}, {-0.4f, 0.86f}, {-0.26f, 0.97f}, {0, 1},
                                 {0.26f, 0.97f}, {0.4f, 0.86f},  {0.24f, 0.7f}};
        for (const Vec2 point : Bead) outline.push_back(at(angle + half * point.x, reach * point.y));
        // The dip between two jets has its own random depth, which doesn't follow the reach of
        // either jet.
        outline.push_back(at(angle + half, random.Float(0.42f, 0.56f)));
    }
    FillInCoats(pen, inks, outline, {0.78f, 0.78f});
}

void Bubble(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    Circle(pen, 0, 0, 0.94);
    // The inside is thinner than the rim, at three quarters of the ink's alpha. The path is kept,
    // so the rim runs along the same circle.
    Ink(pen, inks.fill.WithAlpha(inks.fill.a * 0.75f));
    cairo_fill_preserve(pen);
    Stroke(pen, inks.deep, 0.1);
    cairo_arc(pen, 0, 0, 0.68, 1.9, 2.9);
    Stroke(pen, inks.bright, 0.16);
    Circle(pen, 0.42, -0.4, 0.12);
    Fill(pen, inks.bright);
}

// A crystal that stands on its lower end.
void Shard(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const float wide = mark.At("waist", 0.34f);
    // The foot lies at y = 0 and the tip at 2, so growing or turning the pen about the origin
    // leaves the crystal on its ground. The waist is half the width, measured at the shoulders;
    // the foot is 0.8 of that.
    const Vec2 tip{0, 2}, left{-wide, 1.2f}, right{wide, 1.25f}, footLeft{-wide * 0.8f, 0}, footRight{wide * 0.8f, 0};
    const Vec2 ridge{wide * 0.15f, 1.05f}, foot{wide * 0.1f, 0};
    Polygon(pen, {tip, right, footRight, footLeft, left});
    Fill(pen, inks.fill);
    // The left face is painted over the whole crystal and shares its outer corners, so no gap
    // shows between them. The ridge is the edge where it meets the darker right side.
    Polygon(pen, {tip, ridge, foot, footLeft, left});
    Fill(pen, inks.bright);
    Polygon(pen, {right, footRight, {wide * 0.45f, 0}, {wide * 0.5f, 1.12f}});
    Fill(pen, inks.deep);
}

void Flake(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    for (const auto& [width, color] : {std::pair(0.2, inks.deep), std::pair(0.1, inks.bright)}) {
        for (int arm = 0; arm < 6; arm++) {
            // Points enter the path already turned, so restoring the pen doesn't move them. All
            // six arms gather in one path, and a single stroke keeps see-through ink from doubling
            // where they meet.
            cairo_save(pen);
            cairo_rotate(pen, arm * Pi / 3);
            cairo_move_to(pen, 0, 0);
            cairo_line_to(pen, 0, 0.88);
            for (const double at : {0.38, 0.64}) {
                cairo_move_to(pen, -0.22, at + 0.2);
                cairo_line_to(pen, 0, at);
                cairo_line_to(pen, 0.22, at + 0.2);
            }
            cairo_restore(pen);
        }
        Stroke(pen, color, width);
    }
}

// A wave that rolls to the right: a back, a crest that curls, foam on it.
void Wave(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const double curl = mark.At("curl", 1);
    // A larger in draws the outline inwards but leaves both ends on y = 0, so the coats share the
    // ground. Curl moves only the tip of the crest: it hangs at 0.78 with curl 1 and at 0.88 with
    // curl 0.
    const auto body = [&](double in) {
        cairo_move_to(pen, -1.1 + in, 0);
        cairo_curve_to(pen, -0.7 + in, 0.25, -0.55 + in, 1.35 - in, 0.15, 1.42 - in);
        cairo_curve_to(pen, 0.62, 1.45 - in, 0.86 - in, 1.15, 0.72 - in, 0.78 + 0.1 * (1 - curl));
        cairo_curve_to(pen, 0.66, 1.02, 0.36, 1.12, 0.22 + in * 0.4, 0.86);
        cairo_curve_to(pen, 0.02 + in * 0.4, 0.5, 0.36, 0.12, 1.1 - in, 0);
        cairo_close_path(pen);
    };
    body(0);
    Fill(pen, inks.deep);
    body(0.1);
    Fill(pen, inks.fill);
    for (const double at : {0.0, 0.16}) {
        cairo_move_to(pen, -0.62 + at, 0.16);
        cairo_curve_to(pen, -0.42 + at, 0.4, -0.34 + at, 1.02 - at, 0.12, 1.16 - at);
        Stroke(pen, inks.bright, 0.06);
    }
    const Vec2 foam[] = {{-0.25f, 1.24f}, {0.0f, 1.42f},  {0.28f, 1.45f},
                         {0.54f, 1.34f},  {0.74f, 1.12f}, {0.76f, 0.86f}};
    // All circles go into one path and are filled at once, so see-through foam doesn't get denser
    // where they overlap.
    for (const Vec2 at : foam) Circle(pen, at.x, at.y, 0.15);
    Fill(pen, mark.Tone(EffectRecipe::Core).WithAlpha(mark.alpha));
}

// ---- Plants

void Leaf(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    cairo_move_to(pen, -1, 0);
    cairo_curve_to(pen, -0.5, 0.62, 0.4, 0.55, 1, 0);
    cairo_curve_to(pen, 0.4, -0.5, -0.5, -0.5, -1, 0);
    Fill(pen, inks.fill);
    cairo_move_to(pen, -1, 0);
    // The same upper edge as the whole leaf, so that the light half ends exactly at its rim; only
    // the way back runs higher.
    cairo_curve_to(pen, -0.5, 0.62, 0.4, 0.55, 1, 0);
    cairo_curve_to(pen, 0.4, 0.1, -0.5, 0.1, -1, 0);
    Fill(pen, inks.bright);
    // The rib starts at -1.25, before the leaf does, and so also serves as its stalk.
    cairo_move_to(pen, -1.25, -0.04);
    cairo_curve_to(pen, -0.5, 0.06, 0.3, 0.06, 0.75, 0);
    Stroke(pen, inks.deep, 0.07);
}

void Petal(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    // The foot lies on the origin, so turning the pen lays petals round a common middle. The outer
    // edge has a shallow notch between y = 0.12 and -0.12.
    cairo_move_to(pen, 0, 0);
    cairo_curve_to(pen, 0.3, 0.6, 0.8, 0.55, 1, 0.12);
    cairo_curve_to(pen, 0.92, 0.06, 0.92, -0.06, 1, -0.12);
    cairo_curve_to(pen, 0.8, -0.55, 0.3, -0.6, 0, 0);
    Fill(pen, inks.fill);
    cairo_move_to(pen, 0.1, 0);
    cairo_curve_to(pen, 0.3, 0.3, 0.6, 0.3, 0.8, 0.05);
    cairo_curve_to(pen, 0.6, 0.12, 0.3, 0.06, 0.1, 0);
    Fill(pen, inks.bright);
}

// Something that grows along a bent way, thick at its foot: a vine, a root, a tentacle. It can bear thorns or leaves.
void Vine(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const float grown = std::clamp(mark.At("grown", 1), 0.0f, 1.0f);
    // Nothing to see yet, and coat divides by grown.
    if (grown < 0.03f) return;
    const float bend = mark.At("bend", 0.4f), waves = mark.At("waves", 1), thick = mark.At("thick", 0.14f);
    const float drift = mark.At("drift", 0) * 2 * Pi;
    // The sway is multiplied by part, so the foot stays at the origin whatever the drift. A drift
    // of 1 is a full turn of the sine and looks like 0, which lets a swaying vine loop.
    const auto at = [&](float part) { return Vec2{bend * std::sin(part * waves * Pi + drift) * part, 2 * part}; };
    constexpr int Steps = 26;
    const auto coat = [&](float width, float aside, const Color& color) {
        std::vector<Vec2> right;
        for (int i = 0; i <= Steps; i++) {
            const float part = grown * static_cast<float>(i) / Steps;
            // The direction comes from two points close by on either side. Turned by a right angle
            // it points to the right of the way: straight up, (0, 1), gives (1, 0).
            const Vec2 way = at(part + 0.01f) - at(part - 0.01f);
            const Vec2 out = Vec2{way.y, -way.x} / std::max(way.Length(), 0.001f);
            // The root makes the vine stay thick for long and close quickly at the tip: halfway up
            // it still has 0.71 of its body. A young vine is thinner as a whole, from a factor of
            // about 0.55 up to 1.
            const float body = thick * width * std::sqrt(std::max(0.0f, 1 - part / grown)) * (0.55f + 0.45f * grown);
            // The middle is shifted to the left by a share of thick, so the lighter coats leave
            // more of the dark on the right.
            const Vec2 middle = at(part) - out * (thick * aside);
            cairo_line_to(pen, middle.x - out.x * body, middle.y - out.y * body);
            right.push_back(middle + out * body);
        }
        for (size_t i = right.size(); i-- > 0;) cairo_line_to(pen, right[i].x, right[i].y);
        cairo_close_path(pen);
        Fill(pen, color);
    };
    const int thorns = static_cast<int>(mark.At("thorns", 0)), leaves = static_cast<int>(mark.At("leaves", 0));
    for (int i = 0; i < thorns + leaves; i++) {
        const float part = (static_cast<float>(i) + 0.7f) / static_cast<float>(thorns + leaves);
        // A thorn or leaf appears when the tip has passed its place and is full-grown 0.2 further
        // on: at part 0.35 and grown 0.45 it has half its size. If there are leaves, all of them
        // are drawn as leaves, thorns included in the count.
        const float size = std::clamp((grown - part) * 5, 0.0f, 1.0f) * (leaves > 0 ? 0.22f : thick * 1.5f);
        if (size <= 0) continue;
        const float side = i % 2 == 0 ? 1.0f : -1.0f;
        cairo_save(pen);
        cairo_translate(pen, at(part).x, at(part).y);
        // A negative width mirrors every second one to the other side.
        cairo_scale(pen, side * size, size);
        if (leaves > 0) {
            cairo_rotate(pen, 0.5);
            cairo_move_to(pen, 0, 0);
            cairo_curve_to(pen, 0.5, 0.7, 1.2, 0.6, 1.7, 0);
            cairo_curve_to(pen, 1.2, -0.5, 0.5, -0.5, 0, 0);
            Fill(pen, inks.bright);
        } else {
            Polygon(pen, {{0, -0.5f}, {1.6f, 0.5f}, {0, 0.5f}});
            Fill(pen, inks.deep);
        }
        cairo_restore(pen);
    }
    // The stem comes last and covers the roots of thorns and leaves.
    coat(1, 0, inks.deep);
    coat(0.74f, 0.1f, inks.fill);
    coat(0.26f, 0.34f, inks.bright);
}

// A spike that stands on its foot.
void Thorn(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const float bend = mark.At("bend", 0.15f);
    // Draws the part of the spike between two places on its foot; both edges end in the same tip
    // at (bend, 2). The lighter parts end further left, so the right side stays dark.
    const auto half = [&](float from, float to, const Color& color) {
        cairo_move_to(pen, from, 0);
        cairo_curve_to(pen, from * 0.8, 0.8, from * 0.3 + bend * 0.4, 1.5, bend, 2);
        cairo_curve_to(pen, to * 0.3 + bend * 0.4, 1.5, to * 0.8, 0.8, to, 0);
        cairo_close_path(pen);
        Fill(pen, color);
    };
    half(-0.36f, 0.36f, inks.deep);
    half(-0.36f, 0.14f, inks.fill);
    half(-0.24f, -0.06f, inks.bright);
}

// ---- Stone

void Rock(cairo_t* pen, const Inks& inks, const EffectMark&, Random& random) {
    std::vector<Vec2> outline;
    constexpr int Corners = 8;
    for (int i = 0; i < Corners; i++) {
        // Corners are 45 degrees apart and shift by at most 12.6, so they keep their order and the
        // outline doesn't cross itself.
        const float angle = (static_cast<float>(i) + random.Float(-0.28f, 0.28f)) * 2 * Pi / Corners;
        outline.push_back(Vec2{std::cos(angle), std::sin(angle)} * random.Float(0.82f, 1));
    }
    Polygon(pen, outline);
    Ink(pen, inks.deep);
    cairo_set_line_width(pen, 0.1);
    cairo_stroke_preserve(pen);
    cairo_fill(pen);
    // A smaller copy of the same outline, moved up and to the left, so that the dark ink stays
    // visible below and on the right like a shadow.
    const auto facet = [&](Vec2 shift, float scale, const Color& color) {
        for (const Vec2 corner : outline) cairo_line_to(pen, corner.x * scale + shift.x, corner.y * scale + shift.y);
        cairo_close_path(pen);
        Fill(pen, color);
    };
    facet({-0.1f, 0.13f}, 0.82f, inks.fill);
    facet({-0.26f, 0.36f}, 0.4f, inks.bright);
}

// ---- Signs

void Note(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const int kind = static_cast<int>(mark.At("kind", 1));
    // Kinds 2 and 4 are two notes under one or two beams. Of the single ones kind 3 has two flags,
    // and any other kind has one.
    const bool isPair = kind == 2 || kind == 4;
    // The whole note is drawn twice, first 0.16 wider in dark ink. What the second pass leaves
    // uncovered is a rim of 0.08.
    for (const auto& [wider, color] : {std::pair(0.16, inks.deep), std::pair(0.0, inks.fill)}) {
        const auto head = [&, wider = wider, color = color](double x, double y) {
            cairo_save(pen);
            cairo_translate(pen, x, y);
            cairo_rotate(pen, 0.35);
            cairo_scale(pen, 1, 0.74);
            Circle(pen, 0, 0, 0.3 + wider / 2);
            cairo_restore(pen);
            Fill(pen, color);
        };
        const auto stem = [&, wider = wider, color = color](double x, double y) {
            cairo_move_to(pen, x, y);
            cairo_line_to(pen, x, y + 1.25);
            Stroke(pen, color, 0.13 + wider);
        };
        if (isPair) {
            head(-0.55, -0.7);
            head(0.4, -0.55);
            stem(-0.31, -0.62);
            stem(0.64, -0.47);
            for (int beam = 0; beam < (kind == 4 ? 2 : 1); beam++) {
                // The stems end at 0.63 and 0.78, so the first beam lies 0.05 below their tops and
                // slants with them.
                cairo_move_to(pen, -0.31, 0.58 - beam * 0.32);
                cairo_line_to(pen, 0.64, 0.73 - beam * 0.32);
                Stroke(pen, color, 0.22 + wider);
            }
        } else {
            head(-0.2, -0.65);
            stem(0.05, -0.58);
            for (int flag = 0; flag < (kind == 3 ? 2 : 1); flag++) {
                // The first flag starts at the top of the stem, -0.58 + 1.25 = 0.67.
                const double top = 0.67 - flag * 0.36;
                cairo_move_to(pen, 0.05, top);
                cairo_curve_to(pen, 0.12, top - 0.32, 0.62, top - 0.32, 0.46, top - 0.85);
                Stroke(pen, color, 0.15 + wider);
            }
        }
    }
}

void Zed(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    // The bright line leaves 0.11 of the dark one on either side.
    for (const auto& [width, color] : {std::pair(0.5, inks.deep), std::pair(0.28, inks.bright)}) {
        cairo_move_to(pen, -0.52, 0.62);
        cairo_line_to(pen, 0.52, 0.62);
        cairo_line_to(pen, -0.52, -0.62);
        cairo_line_to(pen, 0.52, -0.62);
        Stroke(pen, color, width);
    }
}

// Points upwards; turned round it tells of something that gets less.
void Arrow(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    const std::vector<Vec2> sign{{0, 0.85f}, {0.8f, 0}, {0.8f, -0.45f}, {0, 0.3f}, {-0.8f, -0.45f}, {-0.8f, 0}};
    Polygon(pen, sign);
    Ink(pen, inks.deep);
    cairo_set_line_width(pen, 0.24);
    cairo_stroke_preserve(pen);
    cairo_fill(pen);
    Polygon(pen, sign);
    Fill(pen, inks.fill);
    // Shares the upper edge with the sign but is thinner, so the fill stays visible as a band
    // below the light.
    Polygon(pen, {{0, 0.85f}, {0.8f, 0}, {0.8f, -0.12f}, {0, 0.66f}, {-0.8f, -0.12f}, {-0.8f, 0}});
    Fill(pen, inks.bright);
}

// A line that winds outwards.
void Spiral(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const float turns = mark.At("turns", 2.2f);
    const double thick = mark.At("thick", 0.14f);
    constexpr int Steps = 60;
    for (const auto& [width, color] : {std::pair(1.9, inks.deep), std::pair(1.0, inks.fill)}) {
        for (int i = 0; i <= Steps; i++) {
            // Reach grows evenly from 0.06 to 0.9. The 60 steps are fixed: 2.2 turns make 13.2
            // degrees a step, and more turns make the line more angular.
            const float part = static_cast<float>(i) / Steps;
            const float angle = part * turns * 2 * Pi, reach = 0.06f + 0.84f * part;
            cairo_line_to(pen, std::cos(angle) * reach, std::sin(angle) * reach);
        }
        Stroke(pen, color, thick * width);
    }
}

// A pane of light with a bright rim, over which a gleam runs.
void Pane(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random&) {
    const int corners = static_cast<int>(mark.At("corners", 6));
    // The place of the gleam from left to right, at half height. At -2 the stripe ends at -1.14,
    // outside the pane, so nothing gleams unless the layer says so.
    const float gleam = mark.At("gleam", -2);
    std::vector<Vec2> outline;
    for (int i = 0; i < corners; i++) {
        const float angle = Pi / 2 + static_cast<float>(i) * 2 * Pi / static_cast<float>(corners);
        outline.push_back(Vec2{std::cos(angle), std::sin(angle)} * 0.92f);
    }
    Polygon(pen, outline);
    Ink(pen, inks.fill.WithAlpha(inks.fill.a * mark.At("solid", 0.42f)));
    cairo_fill_preserve(pen);
    // The clip keeps the slanted stripes inside the pane and uses up the path. A clip can only get
    // smaller, so restoring the pen is what frees the rim, half of which lies outside.
    cairo_save(pen);
    cairo_clip(pen);
    for (const auto& [at, width] : {std::pair(gleam, 0.26f), std::pair(gleam - 0.34f, 0.09f)}) {
        Polygon(pen, {{at - 0.6f, -1.1f}, {at - 0.6f + width, -1.1f}, {at + 0.6f + width, 1.1f}, {at + 0.6f, 1.1f}});
        Fill(pen, inks.bright.WithAlpha(inks.bright.a * 0.7f));
    }
    cairo_restore(pen);
    Polygon(pen, outline, 0.8f);
    Stroke(pen, inks.bright.WithAlpha(inks.bright.a * 0.6f), 0.035);
    Polygon(pen, outline);
    Stroke(pen, inks.deep, 0.13);
    Polygon(pen, outline);
    Stroke(pen, inks.bright, 0.06);
}

void Link(cairo_t* pen, const Inks& inks, const EffectMark&, Random&) {
    for (const auto& [width, color] :
         {std::pair(0.5, inks.deep), std::pair(0.32, inks.fill), std::pair(0.1, inks.bright)}) {
        cairo_save(pen);
        // The oval is a circle laid with a squeezed pen. The pen is restored before the stroke, or
        // the line would be thinner above and below than at the sides.
        cairo_scale(pen, 1, 0.6);
        Circle(pen, 0, 0, 0.75);
        cairo_restore(pen);
        Stroke(pen, color, width * 0.8);
    }
}

struct Named {
    std::string_view name;
    EffectShapes::Shape shape;
};
// A shape can be found only if it has a row here. If a name stood twice, the first row would win.
constexpr Named Shapes[] = {
    {"burst", Burst}, {"ring", Ring},   {"dash", Dash},   {"twinkle", Twinkle}, {"star", Star},   {"dot", Dot},
    {"bolt", Bolt},   {"slash", Slash}, {"drop", Drop},   {"bubble", Bubble},   {"shard", Shard}, {"flake", Flake},
    {"wave", Wave},   {"leaf", Leaf},   {"petal", Petal}, {"vine", Vine},       {"thorn", Thorn}, {"rock", Rock},
    {"note", Note},   {"zed", Zed},     {"arrow", Arrow}, {"spiral", Spiral},   {"pane", Pane},   {"link", Link},
    {"crown", Crown}, {"splat", Splat},
};

}  // namespace

// Gives nullptr for a name that isn't in the table, so the result must be checked before it is
// called. The name has to match exactly, capitals included.
EffectShapes::Shape EffectShapes::Find(std::string_view name) {
    const auto* found = std::ranges::find(Shapes, name, &Named::name);
    return found == std::end(Shapes) ? nullptr : found->shape;
}
