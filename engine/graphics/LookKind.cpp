/*
 * Holds the table of looks: for each kind its name, usual colour and values, which values are
 * speeds, after how long its motion repeats, and the shader text that defines Shade. The texts
 * read names they don't declare, such as `page`, `uv`, `at`, `size` and `seconds`, and most call
 * the functions in Tools. SecondsFor supplies a time that stays small enough for a float and
 * starts over where the motion repeats. Factors of time in a shader and the period in its table
 * entry therefore belong together.
 */
#include "engine/graphics/LookKind.h"

#include <cmath>
#include <numbers>

namespace {

// Uses none of the Tools; the entry "blend" has this text too.
constexpr const char* Plain = R"(
vec4 Shade() { return texture(page, uv) * tint; }
)";

// A bright rim that breathes, found by how near the empty space around the picture is.
constexpr const char* Glow = R"(
vec4 Shade() {
    vec4 picture = Picture();
    vec2 reach = min(Value(2), 8.0) / size;
    float rim = 2.0 * picture.a - Around(reach) - Around(reach * 0.45);
    float pulse = 0.75 + 0.25 * sin(seconds * Value(1) * 4.0);
    float light = Value(0) * pulse * (0.2 + 0.5 * clamp(rim, 0.0, 2.0));
    return vec4(mix(picture.rgb, lookColor.rgb * picture.a, min(light, 1.0)), picture.a);
}
)";

// Colours are already multiplied by alpha, so the result is capped at `picture.a`; brighter ones
// would shine beyond the picture's soft edges. `Value(0)` leads from the picture to the ice.
constexpr const char* Ice = R"(
vec4 Shade() {
    vec4 picture = Picture();
    vec2 place = at * size / 260.0;
    float light = Light(picture.rgb);
    float frost = Grain(place).r;
    float crack = smoothstep(0.78, 0.97, Grain(place * 0.7 + 0.3).a);
    float slant = abs(fract((at.x - at.y * 0.6) * 1.6 + frost * 0.12) - 0.5);
    float shine = smoothstep(0.36, 0.46, slant) * 0.2 + smoothstep(0.12, 0.08, slant) * 0.1;
    vec3 ice = lookColor.rgb * (light * 0.7 + picture.a * (0.24 + 0.22 * frost)) + picture.a * (crack * 0.5 + shine);
    return vec4(mix(picture.rgb, min(ice, vec3(picture.a)), Value(0)), picture.a);
}
)";

// Two samples drifting in opposite directions bend the threads, and at speed 1 the place jumps
// nine times a second. At full strength and light an opaque picture cancels out, 0.75 - 0.75, and
// only the look's colour is left.
constexpr const char* Lightning = R"(
float Thread(vec2 place, float time) {
    vec2 bend = vec2(Grain(place * 0.5 + time * 0.31).b, Grain(place * 0.5 - time * 0.23).b) * 0.5;
    return Grain(place * 0.4 + bend + floor(time * 9.0) * vec2(0.37, 0.61)).a;
}
vec4 Shade() {
    vec4 picture = Picture();
    vec2 place = at * size / Value(2);
    float time = seconds * Value(1);
    float thread = max(Thread(place, time), Thread(place.yx * 1.3 + 0.4, time + 0.05));
    float light = smoothstep(0.88, 0.97, thread) + smoothstep(0.6, 0.95, thread) * 0.35;
    light = min(light * Value(0), 1.0) * picture.a;
    return vec4(picture.rgb * (1.0 - 0.25 * Value(0)) + (lookColor.rgb - 0.75 * picture.rgb) * light, picture.a);
}
)";

// Two layers of clouds drift against each other. Within the period of 250 / 3 they move by 250 / 3
// * 0.12 = 10 and 10 * 0.7 = 7 whole noise pictures, so starting over doesn't show; other factors
// need another period.
constexpr const char* Plasma = R"(
vec4 Shade() {
    vec4 picture = Picture();
    vec2 place = at * size / 500.0;
    float time = seconds * Value(1) * 0.12;
    float clouds = Grain(place + vec2(time, -time * 0.7)).b + Grain(place * 1.7 + vec2(-time, time)).r;
    float glow = 0.72 + 0.6 * smoothstep(0.6, 1.4, clouds);
    vec3 light = lookColor.rgb * (Light(picture.rgb) * 1.05 + 0.16 * picture.a) * glow;
    return vec4(mix(picture.rgb, min(light, vec3(picture.a)), Value(0)), picture.a);
}
)";

// Like an old film: faded, with fine grains that leave everybody's face to be seen.
constexpr const char* Noise = R"(
vec4 Shade() {
    vec4 picture = Picture();
    vec2 place = floor(at * size / 1.5) / 128.0;
    float frame = floor(seconds * Value(1) * 18.0);
    float grain = Grain(place + fract(frame * vec2(0.754877, 0.569840)) + 0.5 / 128.0).g;
    float band = 0.94 + 0.12 * Grain(vec2(0.5, at.y * size.y / 300.0 + fract(frame * 0.13))).r;
    vec3 film = vec3(1.06, 0.98, 0.84) * Light(picture.rgb) * (0.76 + 0.48 * grain) * band;
    return vec4(mix(picture.rgb, min(film, vec3(picture.a)), Value(0)), picture.a);
}
)";

// Groups of five lines now and then jump aside by 7 units, where the noise reaches 0.93. The tint
// is divided out before the brightness is taken and multiplied in again afterwards, so that it
// doesn't count twice; the 0.05 prevents a division by zero.
constexpr const char* Hologram = R"(
vec4 Shade() {
    float time = seconds * Value(1);
    float row = at.y * size.y / Value(2);
    float jump = step(0.93, Grain(vec2(floor(time * 7.0) * 0.17, floor(row * 0.2) * 0.11)).g) * 7.0 / size.x;
    vec4 picture = PictureAt(at + vec2(jump * Value(0), 0.0));
    float line = 0.72 + 0.28 * sin((row - time * 1.5) * 6.2831853);
    float sweep = smoothstep(0.92, 1.0, fract(at.y + time * 0.25)) * 0.5;
    vec3 light = lookColor.rgb * tint.rgb * (Light(picture.rgb / max(tint.rgb, vec3(0.05))) * 1.2 + 0.25 * picture.a);
    vec4 shown = vec4(light * (line + sweep), picture.a * 0.75) * (0.82 + 0.1 * line);
    return mix(picture, shown, Value(0));
}
)";

// Values 3 and 4 stretch the pattern in powers of two: 2 more doubles the factor. `fract` is
// invisible, as a shift by 1 is a whole noise picture.
constexpr const char* Waterfall = R"(
vec4 Shade() {
    vec4 picture = Picture();
    vec2 place = at * size / 300.0 * vec2(exp2(Value(3) * 0.5 + 1.0), exp2(Value(4) * 0.5));
    float time = fract(seconds * Value(2) * 0.5);
    float wave = Grain(place * vec2(0.5, 1.0) + vec2(0.0, time)).b;
    float stream = Grain(vec2(place.x + wave * 0.12, place.y * 0.5 + time)).r;
    float foam = smoothstep(0.35, 0.8, stream);
    vec3 water = lookColor.rgb * (0.35 + 0.75 * foam) * picture.a;
    vec3 flowing = mix(picture.rgb, water, Value(1) * (0.45 + 0.55 * foam));
    return vec4(clamp(flowing + Value(0) * picture.a, vec3(0.0), vec3(picture.a)), picture.a);
}
)";

// The first four values cut a share off each side, fading outwards over `softness`. With 0.35 and
// a softness of 0.3 the picture is whole from 0.35 on, half there at 0.2 and gone at 0.05. `step`
// hides everything once a side is cut by more than 0.999, where softness would leave a rest.
constexpr const char* Ghost = R"(
vec4 Shade() {
    float softness = max(Value(5), 0.001);
    vec4 inside = vec4(at.x, 1.0 - at.x, 1.0 - at.y, at.y) - values[0];
    vec4 kept = clamp(inside / softness + 1.0, 0.0, 1.0) * step(values[0] - 1.0, vec4(-0.001));
    float whole = mix(1.0, kept.x * kept.y * kept.z * kept.w, Value(4));
    return Picture() * whole * (1.0 - Value(6));
}
)";

// 1.08 and 0.001 make both ends exact: at 0 even a grain of 0 gives 0.001 and stays, at 1 even a
// grain of 1 gives -0.079, below -0.06, and is gone.
constexpr const char* Dissolve = R"(
vec4 Shade() {
    vec2 place = at * size;
    float grain = Grain((floor(place / 2.0) + 0.5) / 128.0).g * 0.75 + Grain(place / 200.0).r * 0.25;
    float left = smoothstep(-0.06, 0.0, grain - Value(0) * 1.08 + 0.001);
    return Picture() * left;
}
)";

// Values 0 and 1 shift the clouds, 2 is their size, 3 their strength, 4 and 5 their drift, and 6
// fades the whole picture. The shade reads the noise slightly beside the place used for the cover,
// which gives the clouds a lit side.
constexpr const char* SkyCloud = R"(
vec4 Shade() {
    vec4 picture = Picture();
    vec2 place = (at + vec2(Value(0), Value(1)) - seconds * vec2(Value(4), Value(5))) / max(Value(2), 0.01);
    float clouds = Grain(place * 0.5).b * 0.65 + Grain(place + 0.4).r * 0.35;
    float cover = smoothstep(0.45, 0.72, clouds) * Value(3);
    float shade = 0.86 + 0.14 * smoothstep(0.5, 0.8, Grain(place + vec2(0.41, 0.43)).r);
    return vec4(mix(picture.rgb, lookColor.rgb * shade * picture.a, cover), picture.a) * (1.0 - Value(6));
}
)";

constexpr const char* Burn = R"(
vec4 Shade() {
    vec4 picture = Picture();
    vec2 place = at * size / max(420.0, size.x * 0.75);  // large pictures show no pattern
    float paper = Grain(place).b * 0.6 + Grain(place * 3.7).r * 0.4;
    float left = paper - mix(0.1, 0.95, Value(0));
    float started = smoothstep(0.0, 0.02, Value(0));
    float char_ = smoothstep(0.16, 0.03, left) * started;
    float ember = smoothstep(0.055, 0.02, left) * started;
    vec3 burnt = mix(picture.rgb, vec3(0.08, 0.05, 0.04) * picture.a, char_);
    vec3 fire = mix(lookColor.rgb, vec3(1.0, 0.95, 0.6), smoothstep(0.03, 0.005, left)) * picture.a;
    float whole = mix(1.0, smoothstep(0.0, 0.008, left), started);
    return vec4(mix(burnt, fire, ember), picture.a) * whole;
}
)";

// Brightness is divided by alpha first, so that soft edges don't count as dark. The tone then
// leads from a dark shade to the look's own colour at 0.62 and on to a bright one.
constexpr const char* Gold = R"(
vec4 Shade() {
    vec4 picture = Picture();
    float light = Light(picture.rgb) / max(picture.a, 0.01);
    float metal = 0.5 + 0.5 * sin(at.y * 9.0 + at.x * 3.0 + light * 7.0 + Grain(at * size / 400.0).b * 3.0);
    float tone = clamp(light * 0.85 + metal * 0.3 - 0.08, 0.0, 1.0);
    float time = fract(seconds * Value(1) * 0.3);
    float glint = smoothstep(0.05, 0.0, abs(at.x + at.y * 0.4 - time * 2.6 + 0.5)) * 0.65;
    vec3 dark = lookColor.rgb * vec3(0.42, 0.26, 0.12);
    vec3 bright = mix(lookColor.rgb, vec3(1.0), 0.65);
    vec3 gold = mix(dark, lookColor.rgb, smoothstep(0.05, 0.62, tone));
    gold = mix(gold, bright, smoothstep(0.62, 1.0, tone)) + glint;
    return vec4(mix(picture.rgb, min(gold, vec3(1.0)) * picture.a, Value(0)), picture.a);
}
)";

// Darkness that keeps its shape: what shone in the picture is dim, and the rim catches some light.
constexpr const char* Shadow = R"(
vec4 Shade() {
    vec4 picture = Picture();
    float shine = Light(texture(page, uv).rgb) * tint.a;
    vec2 reach = Value(1) / size;
    float rim = clamp(2.0 * picture.a - Around(reach) - Around(reach * 0.5), 0.0, 1.0);
    vec3 light = lookColor.rgb * (pow(shine, 1.5) * Value(0) + rim * 0.8);
    return vec4(min(picture.rgb + light, vec3(picture.a)), picture.a);
}
)";

// No bit set: none of the values is a speed, and SecondsFor gives 0.
constexpr uint32_t Still = 0;
// From 4096 on a float moves in steps of about 0.0005, of which a frame of 1/60 s has some 34.
constexpr double LongestSeconds = 4096;  // up to here a frame is many times as long as the smallest step

// In the order of Look::Kind.
constexpr LookKind Kinds[] = {
    {"plain", {}, {}, Still, 0, Plain},
    {"glow", {}, {1, 1, 6}, 1 << 1, std::numbers::pi / 2, Glow},
    {"ice", {0.72f, 0.9f, 1}, {1}, Still, 0, Ice},
    {"lightning", {0.82f, 0.92f, 1}, {1, 1, 160}, 1 << 1, 100, Lightning},
    {"plasma", {0.75f, 0.35f, 1}, {0.8f, 1}, 1 << 1, 250.0 / 3, Plasma},
    {"noise", {}, {0.5f, 1}, 1 << 1, 1, Noise},
    {"hologram", {0.65f, 0.97f, 1}, {1, 1, 6}, 1 << 1, 100, Hologram},
    {"waterfall", {}, {0, 0.8f, 0.5f, 0, 0}, 1 << 2, 2, Waterfall},
    {"ghost", {}, {0, 0, 0, 0.35f, 1, 0.3f, 0}, Still, 0, Ghost},
    {"dissolve", {}, {0}, Still, 0, Dissolve},
    {"skycloud", {}, {0, 0, 1, 0.8f, 0.03f, 0, 0}, 1 << 4 | 1 << 5, 2, SkyCloud},
    {"burn", {1, 0.45f, 0.1f}, {0}, Still, 0, Burn},
    {"gold", {1, 0.78f, 0.25f}, {1, 1}, 1 << 1, 10, Gold},
    {"blend", {}, {0}, Still, 0, Plain},
    {"shadow", {0.62f, 0.5f, 0.95f}, {0.55f, 14}, Still, 0, Shadow},
};
// Catches a missing entry, but not two in the wrong order.
static_assert(std::size(Kinds) == static_cast<size_t>(Look::Kind::Count));

}  // namespace

// Has to stand before a kind's text, as GLSL wants functions declared before they are called. The
// eight values arrive as two vectors: `Value(5)` is `values[1][1]`. PictureAt gives nothing
// outside the rectangle, so that neighbours on the page don't show.
const char* const LookKind::Tools = R"(
float Value(int number) { return values[number / 4][number % 4]; }
float Light(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }
vec4 Grain(vec2 place) { return texture(grain, place); }
vec4 Picture() { return texture(page, uv) * tint; }
// By how much the place on the page changes with that in the rectangle follows from how both change across the screen.
vec4 PictureAt(vec2 place) {
    vec2 onPage = vec2(length(vec2(dFdx(uv.x), dFdy(uv.x))), length(vec2(dFdx(uv.y), dFdy(uv.y))));
    vec2 inside = vec2(length(vec2(dFdx(at.x), dFdy(at.x))), length(vec2(dFdx(at.y), dFdy(at.y))));
    vec2 to = clamp(place, 0.0, 1.0);
    vec4 picture = texture(page, uv + (to - at) * onPage / max(inside, vec2(1e-6)) * vec2(1.0, -1.0));
    return to == place ? picture * tint : vec4(0.0);
}
// How much of the picture there is at least, so far away to all sides.
float Around(vec2 reach) {
    return min(min(PictureAt(at + vec2(reach.x, 0.0)).a, PictureAt(at - vec2(reach.x, 0.0)).a),
               min(PictureAt(at + vec2(0.0, reach.y)).a, PictureAt(at - vec2(0.0, reach.y)).a));
}
)";

// `Count` has no entry and must not be asked for.
const LookKind& LookKind::Of(Look::Kind kind) {
    return Kinds[static_cast<size_t>(kind)];
}

float LookKind::SecondsFor(const Look& look, double now) {
    const LookKind& kind = Of(look.kind);
    for (size_t i = 0; i < look.values.size(); ++i) {
        // The sign only turns the direction; the period needs the amount.
        const double speed = (kind.speeds >> i & 1) != 0 ? std::abs(look.values[i]) : 0;
        if (speed == 0) continue;
        const double period = kind.period / speed;
        // Starts over after a whole number of periods that make at least 4096 s: Glow at speed 1
        // repeats every 1.5708 s, so after 2608 rounds or about 4096.6 s. The remainder is taken
        // in double, before the float could lose the small steps.
        return static_cast<float>(std::fmod(now, period * std::ceil(LongestSeconds / period)));
    }
    return 0;
}
