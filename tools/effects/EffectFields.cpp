/*
 * Paints moving shapes point by point, straight into the pixels of a paper. A field reads its
 * settings from the mark once, or inside the loop for a few, and hands Fill a function from point
 * to colour. That function brings the point into the shape's own space with Inside, then (except
 * in Glow, which fades a single tone) builds a heat from distance and noise and lets Paint turn it
 * into a tone. Nothing is kept between calls, so a frame depends on its mark alone. Where the
 * picture cycles, motion must cover whole periods between clock 0 and 1, or the loop jumps.
 */
#include "tools/effects/EffectFields.h"

#include <cmath>

#include "engine/core/Vec2.h"
#include "tools/effects/EffectNoise.h"

namespace {

// Rises smoothly from 0 at `from` to 1 at `to` and stays flat outside. The two must differ, as
// their distance is divided by. They may also run downwards: Step(1.02f, 0.97f, away) is 1 up to
// 0.97 and 0 from 1.02 on, which is how the shapes below fade at their rims.
float Step(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

// Paints heats: below 0 nothing, then the tones one after another, the last from 1 on.
class Paint {
  public:
    // Keeps a reference to the mark, so it must not outlive it. The fields make both last for the
    // whole Fill. `soft` has to stay above 0, because the steps in At divide by it.
    explicit Paint(const EffectMark& mark) : mark_(mark) {
        first_ = static_cast<int>(mark.At("first", EffectRecipe::Deep));
        last_ = static_cast<int>(mark.At("last", EffectRecipe::Core));
        soft_ = mark.At("soft", 0.07f);
        cool_ = mark.At("cool", 0);
    }
    Color At(float heat, float cover = 1) const {
        if (heat <= 0 || cover <= 0) return {0, 0, 0, 0};
        Color color = mark_.Tone(first_);
        // Cooling moves the tones but not the opacity below, which still goes by the plain heat.
        // So a shape can darken without shrinking.
        const float warmth = heat - cool_;
        // With first 1 and last 4, step is 0.25 and the tones change around heats 0.25, 0.5 and
        // 0.75, each over a width of `soft`. If last is not above first, the loop doesn't run and
        // the first tone fills everything.
        const float step = 1.0f / static_cast<float>(std::max(1, last_ - first_ + 1));
        for (int tone = first_ + 1; tone <= last_; tone++) {
            const float edge = step * static_cast<float>(tone - first_);
            color = Lerp(color, mark_.Tone(tone), Step(edge - soft_ / 2, edge + soft_ / 2, warmth));
        }
        return color.WithAlpha(Step(0, soft_, heat) * cover * mark_.alpha);
    }

  private:
    const EffectMark& mark_;
    int first_, last_;
    float soft_, cool_;
};

// The point as the shape sees it: turned back, in parts of its size.
class Inside {
  public:
    // Undoes what LayerPainter::DrawShape does with the pen: move, turn, then scale. After that
    // the shape's edge lies at about 1 whatever its size. With size 100 and wide 2, a point 200
    // units to the right becomes 2 and then 1. The least size keeps the division finite.
    explicit Inside(const EffectMark& mark) : place_(mark.place), size_(std::max(mark.size, 0.01f)) {
        const float angle = mark.turn * Pi / 180;
        cos_ = std::cos(angle);
        sin_ = std::sin(angle);
        stretch_ = {1 / mark.At("wide", 1), 1 / mark.At("tall", 1)};
    }
    Vec2 operator()(Vec2 point) const {
        const Vec2 away = (point - place_) / size_;
        return Vec2{away.x * cos_ + away.y * sin_, away.y * cos_ - away.x * sin_} * stretch_;
    }

  private:
    Vec2 place_;
    float size_;
    float cos_, sin_;
    Vec2 stretch_;
};

// Noise that moves on; in pictures that cycle it comes back to where it was.
class Moving {
  public:
    // A cycle needs a whole period, so pace is rounded and kept at 1 or more: 3.4 becomes 3, z
    // runs from 0 to 3, and the noise wraps 3 back to 0. Without a cycle pace is used as it is,
    // and period 0 means that nothing wraps.
    explicit Moving(const EffectMark& mark) : seed_(mark.seed) {
        const float pace = mark.At("pace", 3);
        period_ = mark.recipe.cycles ? std::max(1, static_cast<int>(std::lround(pace))) : 0;
        z_ = mark.clock * (period_ > 0 ? static_cast<float>(period_) : pace);
    }
    float operator()(float x, float y) const { return EffectNoise::Rough(x, y, z_, period_, seed_); }
    // Another seed, so that this doesn't move in step with the rough noise.
    float Smooth(float x, float y) const { return EffectNoise::At(x, y, z_, period_, seed_ + 31); }

  private:
    float z_;
    int period_, seed_;
};

// Half the side of the square given to Fill. It takes the longer of the two axes, so that the
// shape still fits when it is turned; the factor leaves room for what sticks out past 1.
float Reach(const EffectMark& mark, float factor) {
    return mark.size * std::max(mark.At("wide", 1), mark.At("tall", 1)) * factor;
}

// The middle of what stands on its foot.
Vec2 HalfwayUp(const EffectMark& mark) {
    // Such a shape is 2 * height tall, so its middle is one height from the foot, along its own
    // upward direction. At a turn of 90 degrees that direction is to the left.
    const float angle = mark.turn * Pi / 180, height = mark.size * mark.At("tall", 1);
    return mark.place + Vec2{-std::sin(angle), std::cos(angle)} * height;
}

// A soft light around a point.
void Glow(EffectPaper& paper, const EffectMark& mark) {
    const Inside inside(mark);
    const Color& color = mark.Tone(static_cast<int>(mark.At("tone", EffectRecipe::Light)));
    const float hard = mark.At("hard", 2);
    paper.Fill(mark.place, Reach(mark, 1), mark.At("light", 0.6f), [&](Vec2 point) {
        const float away = inside(point).Length();
        // Points from 1 on must leave before the power, which has no real result for a negative
        // base and a broken exponent. With hard 2, the light halfway out is 0.5 * 0.5 = 0.25.
        return away >= 1 ? Color{0, 0, 0, 0} : color.WithAlpha(std::pow(1 - away, hard) * mark.alpha);
    });
}

// Stands on its foot, twice as tall as its size, and licks upwards.
void Flame(EffectPaper& paper, const EffectMark& mark) {
    const Inside inside(mark);
    const Paint paint(mark);
    const Moving noise(mark);
    const float lick = mark.At("lick", 0.9f);
    const float rise = mark.At("rise", 2) * mark.clock;
    // The noise moves by rise * 2 along its third axis in one picture, and its period is the
    // rounded rise * 2. In a picture that cycles these agree only if rise is a whole number.
    const int rises = static_cast<int>(std::lround(mark.At("rise", 2)));
    const float fine = mark.At("grain", 2.2f);
    const float fed = mark.At("fed", 1);
    paper.Fill(HalfwayUp(mark), Reach(mark, 1.5f), mark.At("light", 0), [&](Vec2 point) {
        const Vec2 p = inside(point);
        // From here on 0 is the foot and 1 the tip, as the shape is two units tall.
        const float y = p.y / 2;
        if (y < -0.12f || y > 1.2f) return Color{0, 0, 0, 0};
        // What moves up is read from further down; the period along that axis is the picture's.
        const float lower =
            mark.recipe.cycles
                ? EffectNoise::Rough(p.x * fine, 0.37f * y * fine, (rise - y * 1.6f) * 2, rises * 2, mark.seed)
                : EffectNoise::Rough(p.x * fine, 0.37f * y * fine, (rise - y * 1.6f) * 2, 0, mark.seed);
        // The factor y holds the foot in place and lets the tip swing furthest, by up to about
        // 0.35 to either side.
        const float sway = (noise.Smooth(y * 1.8f, 0.5f) - 0.5f) * 0.7f * std::max(0.0f, y);
        const float part = std::clamp((y + 0.1f) / 1.1f, 0.0f, 1.0f);
        // Half the width at this height. The power below 1 pulls the widest place down: the sine
        // peaks where part is about 0.33, which is y = 0.26. Clamping part keeps the power defined
        // under the foot.
        const float body = 0.62f * std::sin(Pi * std::pow(part, 0.62f));
        // What is torn off goes out before it reaches the edge.
        const float gone = 2.4f * std::max(0.0f, y - 0.75f);
        // Heat falls from the middle line to the sides. The noise bites harder the higher it gets,
        // which leaves the foot whole and tears the tip into tongues.
        const float heat =
            (body - std::abs(p.x + sway)) * 1.75f - (0.58f - lower) * lick * (0.25f + 1.7f * std::max(0.0f, y)) - gone;
        // Starves the flame from its sides inwards. At fed 1 heat is unchanged; at 0.5 only heats
        // above 1 stay visible; at 0 the result is -1 everywhere and nothing is drawn.
        return paint.At(heat * fed - (1 - fed));
    });
}

// A ball of fire, dust or water that opens and falls apart.
void Puff(EffectPaper& paper, const EffectMark& mark) {
    const Inside inside(mark);
    const Paint paint(mark);
    const Moving noise(mark);
    const float rough = mark.At("rough", 0.9f), grain = mark.At("grain", 2.4f);
    const float gone = mark.At("gone", 0);
    paper.Fill(mark.place, Reach(mark, 1.3f), mark.At("light", 0), [&](Vec2 point) {
        const Vec2 p = inside(point);
        const float away = p.Length();
        if (away > 1.3f) return Color{0, 0, 0, 0};
        const float n = noise(p.x * grain + 40, p.y * grain + 40);
        const float heat = (1 - away) * 1.3f + (n - 0.5f) * rough;
        // It dissolves from within, in holes that join.
        const float hole = gone * 1.9f - (away * 0.5f + n);
        // The lower of the two wins, so a hole can cut into the ball but never add to it. At gone
        // 0 the added 9 keeps holes out altogether. At gone 0.5 with n = 0.5, the middle gets
        // -0.595 and is open, while a point 0.8 out gets 0.045 and still shows. At gone 1 nothing
        // is left.
        return paint.At(std::min(heat, -hole * 1.6f + 0.25f * (1 - gone) + (gone <= 0 ? 9.0f : 0.0f)));
    });
}

// A ball whose surface turns.
void Orb(EffectPaper& paper, const EffectMark& mark) {
    const Inside inside(mark);
    const Paint paint(mark);
    const Moving noise(mark);
    const float grain = mark.At("grain", 2), rough = mark.At("rough", 0.9f);
    // In a picture that cycles spin must be a whole number of turns, or the surface jumps at the
    // end.
    const float spin = mark.At("spin", 0) * mark.clock * 2 * Pi;
    paper.Fill(mark.place, Reach(mark, 1.05f), mark.At("light", 0), [&](Vec2 point) {
        const Vec2 p = inside(point);
        const float away = p.Length();
        if (away >= 1.02f) return Color{0, 0, 0, 0};
        // Height of a unit ball above this point: 1 in the middle, 0 at the rim. Dividing the
        // noise position by it, with 0.45 added to keep it from 0, crowds the pattern towards the
        // rim as on a round surface.
        const float bulge = std::sqrt(std::max(0.0f, 1 - away * away));
        const float wound = (1 - away) * mark.At("wind", 2.5f) + spin;
        const Vec2 on{p.x * std::cos(wound) - p.y * std::sin(wound), p.x * std::sin(wound) + p.y * std::cos(wound)};
        const float n = noise(on.x * grain / (0.45f + bulge) + 20, on.y * grain / (0.45f + bulge) + 20);
        const float rim = Step(0.72f, 1, away);
        const float heat = 0.12f + bulge * 0.35f + (n - 0.42f) * rough + rim * mark.At("rim", 0.35f);
        const float cover = Step(1.02f, 0.97f, away) * std::min(1.0f, mark.At("solid", 0.85f) + rim);
        // A heat of 0 would be a hole. The floor of 0.08 keeps the ball closed, and cover alone
        // makes it see-through.
        return paint.At(std::max(heat, 0.08f), cover);
    });
}

// A funnel of wind that stands on its tip. Bands wind up around it, and one looks a little into its mouth.
void Whirl(EffectPaper& paper, const EffectMark& mark) {
    const Inside inside(mark);
    const Paint paint(mark);
    // Rounded so that the bands are back in place when the clock reaches 1.
    const float turned = mark.clock * std::round(mark.At("turns", 1)), rings = mark.At("rings", 5);
    const float foot = mark.At("foot", 0.14f), cone = mark.At("cone", 0.85f), solid = mark.At("solid", 0.8f);
    const float sway = mark.At("sway", 0.12f), grown = std::min(mark.At("grown", 1), 1.0f);
    constexpr float Tilt = 0.1f;  // how far the near side of a ring hangs below its ends
    // Half the width at a level, with a ripple that travels along with the bands. `foot` must be
    // above 0, since `across` divides by this at the tip.
    const auto radius = [&](float level) {
        const float bulge = std::sin(2 * Pi * (level * rings - turned)) * 0.06f;
        return (foot + (1 - foot) * std::pow(std::clamp(level, 0.0f, 1.0f), cone)) * (0.92f + bulge);
    };
    // Where x lies between the left side, -1, and the right side, 1, of the ring at that level.
    // The axis sways in proportion to the level, so the tip stays where it stands.
    const auto across = [&](float x, float level) {
        return (x - sway * level * std::sin(2 * Pi * (turned - level * 0.7f))) / radius(level);
    };
    const auto depth = [&](float at, float level) {
        return Tilt * radius(level) * std::sqrt(std::max(0.0f, 1 - at * at));
    };
    paper.Fill(HalfwayUp(mark), Reach(mark, 1.4f), mark.At("light", 0), [&](Vec2 point) {
        const Vec2 p = inside(point);
        const float y = p.y / 2;
        if (y < -Tilt || y > grown + Tilt) return Color{0, 0, 0, 0};
        // The near side of a ring hangs lower than its level, so the ring seen here is a bit
        // higher than y. Depth is taken at y itself, a close guess in one step. Above `grown`
        // there is no near wall left, and one sees the far wall through the mouth, up to the back
        // of the top ring.
        const float near = y + depth(across(p.x, y), y);
        const bool isNear = near <= grown;
        const float level = isNear ? near : grown;
        const float x = across(p.x, level);
        if (level < 0 || std::abs(x) >= 1 || y > grown + depth(x, level)) return Color{0, 0, 0, 0};
        // Share of a full turn: -0.25 to 0.25 on the near side, 0.25 to 0.75 on the far one. The
        // sides meet at x = 1, and at x = -1 they differ by exactly 1. The band counts `around`
        // twice and the noise has period 6 for 6 units a turn, so neither shows a seam.
        const float around = (isNear ? std::asin(x) : Pi - std::asin(x)) / (2 * Pi);
        const float height = isNear ? level : level - (grown + depth(x, level) - y) * 1.5f;
        const float band = 0.5f + 0.5f * std::cos(2 * Pi * (height * rings - around * 2 - turned));
        const float streak = EffectNoise::Rough(height * rings * 2.2f, 0.5f, (around + turned) * 6, 6, mark.seed);
        const float heat = (isNear ? 0.22f : 0.05f) + band * 0.4f + (streak - 0.5f) * 1.2f;
        const float edge = Step(1, 0.8f, std::abs(x)) * Step(0, 0.06f, level);
        return paint.At(std::max(heat, 0.1f), edge * (solid + (1 - solid) * band));
    });
}

// Arms that wind inwards.
void Swirl(EffectPaper& paper, const EffectMark& mark) {
    const Inside inside(mark);
    const Paint paint(mark);
    // The angle jumps by a whole turn on the left side. Only a whole number of arms hides that
    // jump in the cosine.
    const float arms = std::round(mark.At("arms", 3)), wind = mark.At("wind", 1.2f);
    const float turns = mark.At("turns", 1), thick = mark.At("thick", 0.5f), rough = mark.At("rough", 0.5f);
    paper.Fill(mark.place, Reach(mark, 1.05f), mark.At("light", 0), [&](Vec2 point) {
        const Vec2 p = inside(point);
        const float away = p.Length();
        // The very middle is left out, as the logarithm has no end there.
        if (away >= 1.05f || away < 0.01f) return Color{0, 0, 0, 0};
        const float angle = std::atan2(p.y, p.x) / (2 * Pi);
        // One unit is the distance from arm to arm. With 3 arms and turns 1, the picture turns by
        // a third of a circle and looks the same again, so a cycle needs whole turns.
        const float along = angle * arms + std::log(away) * wind - mark.clock * turns;
        const float wave = 0.5f + 0.5f * std::cos(2 * Pi * along);
        const float n = EffectNoise::Rough(p.x * 3 + 9, p.y * 3 + 9, 0, 0, mark.seed);
        // 1 on the crest of an arm and 0 where wave is 1 - thick. At thick 0.5 an arm fills half
        // of the space between two crests. Thick must not be 0.
        const float heat = (wave - 1 + thick) / thick + (n - 0.5f) * rough;
        const float ends = Step(1.05f, 0.7f, away) * Step(0.0f, 0.12f, away);
        return paint.At(heat * ends, std::min(1.0f, ends * 1.5f));
    });
}

// An upright ray of light that stands on its foot.
void Beam(EffectPaper& paper, const EffectMark& mark) {
    const Inside inside(mark);
    const Paint paint(mark);
    // Rounded, so that the streaks climb by rises * 4 in one picture, exactly the period given to
    // the noise below.
    const int rises = static_cast<int>(std::lround(mark.At("rise", 3)));
    const float rough = mark.At("rough", 0.6f), grain = mark.At("grain", 3);
    const float grown = mark.At("grown", 1);
    paper.Fill(HalfwayUp(mark), Reach(mark, 1.3f), mark.At("light", 0), [&](Vec2 point) {
        const Vec2 p = inside(point);
        const float y = p.y / 2;
        if (y < -0.05f || y > grown) return Color{0, 0, 0, 0};
        const float n =
            EffectNoise::Rough(p.x * grain * 1.6f + 5, 1.5f, (mark.clock * static_cast<float>(rises) - y) * 4,
                               mark.recipe.cycles ? rises * 4 : 0, mark.seed);
        // Widens the foot: half the width is 0.5 from y = 0.12 up and grows to 0.75 at the lowest
        // point.
        const float flare = 1 + 0.5f * Step(0.12f, -0.05f, y);
        const float heat = (1 - std::abs(p.x) / (0.5f * flare)) + (n - 0.5f) * rough;
        const float ends = Step(-0.05f, 0.02f, y) * Step(grown, grown - mark.At("fade", 0.3f), y);
        return paint.At(heat * (0.4f + 0.6f * ends), ends);
    });
}

struct NamedField {
    std::string_view name;
    EffectFields::Field field;
};
constexpr NamedField AllFields[] = {{"glow", Glow},   {"flame", Flame}, {"puff", Puff}, {"orb", Orb},
                                    {"whirl", Whirl}, {"swirl", Swirl}, {"beam", Beam}};

}  // namespace

// Matches the whole name exactly. Null tells the caller to look among the other kinds of shapes,
// so a name in this table wins over a shape or picture of the same name.
EffectFields::Field EffectFields::Find(std::string_view name) {
    const auto* found = std::ranges::find(AllFields, name, &NamedField::name);
    return found == std::end(AllFields) ? nullptr : found->field;
}
