/*
 * Makes the paint for a creature's surface: the functions of Markings return closures that get one
 * place and its ink, and change the ink only where the place lies inside their shape. A marking
 * works on the ink that earlier ones left, so order matters: later ones paint over, Fade mixes
 * with what is there, Look remembers it as the colour of the lid, and Stars keeps off flat ink.
 * Some shapes are measured in place.at, others in place.own; eyes and mouths go through Tangent,
 * which gives them flat coordinates.
 */
#include "tools/art/Markings.h"

#include <algorithm>
#include <cmath>

namespace {

using Ink = Sculpture::Ink;
using Place = Sculpture::Place;

constexpr float Degree = 0.0174532925f;

// The same cell gives the same number from 0 to 1, so a pattern stays put from pixel to pixel.
// Unsigned arithmetic lets negative cells and large products wrap without harm.
float Hash(int x, int y, int z) {
    uint32_t h = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u +
                 static_cast<uint32_t>(z) * 2147483647u;
    h = (h ^ h >> 13) * 1274126177u;
    return static_cast<float>((h ^ h >> 16) & 0xffff) / 65535.0f;
}

// The plane that touches the clay's ball in a direction, with coordinates to the right and up.
class Tangent {
  public:
    Tangent(float yaw, float pitch) {
        const float a = yaw * Degree;
        const float b = pitch * Degree;
        out_ = {std::sin(a) * std::cos(b), std::sin(b), std::cos(a) * std::cos(b)};
        // Yaw 0 and pitch 0 give out (0, 0, 1), right (1, 0, 0) and up (0, 1, 0). At a pitch of 90
        // degrees out is parallel to the y axis and the cross product vanishes, so pitch must stay
        // short of that.
        right_ = Normalized(Cross({0, 1, 0}, out_));
        up_ = Cross(out_, right_);
    }
    // False on the far side.
    bool Find(const Place& place, float& x, float& y) const {
        // Only the direction counts, not the distance from the origin, so x and y are sines: 30
        // degrees aside is 0.5.
        const Vec3 direction = Normalized(place.at);
        // 0.2 reaches about 78 degrees from the middle. Surfaces may turn slightly away and still
        // be painted. x and y are only set when the answer is true.
        if (Dot(direction, out_) < 0.2f || Dot(place.normal, out_) < -0.15f) return false;
        x = Dot(direction, right_);
        y = Dot(direction, up_);
        return true;
    }

  private:
    Vec3 out_, right_, up_;
};

bool InEgg(float x, float y, float centerX, float centerY, float width, float height) {
    const float dx = (x - centerX) / width;
    const float dy = (y - centerY) / height;
    return dx * dx + dy * dy < 1;
}

}  // namespace

Markings::Marking Markings::Patch(float yaw, float pitch, float width, float height, Rgb color) {
    return [tangent = Tangent(yaw, pitch), width, height, color](const Place& place, Ink& ink) {
        float x, y;
        if (tangent.Find(place, x, y) && InEgg(x, y, 0, 0, width, height)) ink.color = color;
    };
}

Markings::Marking Markings::Cloud(Vec3 center, Vec3 size, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        const Vec3 gap = place.at - center;
        const Vec3 part{gap.x / size.x, gap.y / size.y, gap.z / size.z};
        if (Dot(part, part) < 1) ink.color = color;
    };
}

Markings::Marking Markings::Beyond(Vec3 normal, float distance, Rgb color, int waves, float height) {
    return [=, normal = Normalized(normal)](const Place& place, Ink& ink) {
        // A whole number of waves around the y axis makes the edge meet itself at the back; 0
        // waves give a straight cut.
        const float swing = waves ? height * std::sin(std::atan2(place.at.x, place.at.z) * waves) : 0;
        if (Dot(place.at, normal) > distance + swing) ink.color = color;
    };
}

Markings::Marking Markings::Tip(float from, Rgb color, float jag) {
    return [=](const Place& place, Ink& ink) {
        const float around = std::atan2(place.own.y, place.own.z);
        // Six teeth go around, and the 8 keeps fmod's input positive. With from 0.7 and jag 0.2
        // the edge swings between 0.6 and 0.8.
        const float tooth = std::abs(std::fmod(around * 3 / 3.14159f + 8, 1.0f) - 0.5f) * 2;
        if (place.own.x > from + (tooth - 0.5f) * jag) ink.color = color;
    };
}

Markings::Marking Markings::Rings(int count, float share, Rgb color, float upTo) {
    return [=](const Place& place, Ink& ink) {
        const float at = place.own.x * count;
        if (at - std::floor(at) < share && place.own.x < upTo) ink.color = color;
    };
}

Markings::Marking Markings::Stripes(float spacing, float share, float downTo, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        const float at = place.at.z / spacing + 0.08f * std::sin(place.at.x * 0.4f) + 10;
        // 0 in the middle of a stripe, 1 halfway to the next. With spacing 10 and downTo 0 a
        // stripe has half its width at a height of 8 and all of it from 16 up.
        const float part = std::abs(at - std::floor(at) - 0.5f) * 2;
        const float room = std::clamp((place.at.y - downTo) / (spacing * 1.6f), 0.0f, 1.0f);  // stripes end in points
        if (part < share * room) ink.color = color;
    };
}

Markings::Marking Markings::Dots(float spacing, float size, float downTo, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        if (place.at.y < downTo) return;
        const Vec3 cell = place.at * (1 / spacing);
        const int cx = static_cast<int>(std::floor(cell.x));
        const int cy = static_cast<int>(std::floor(cell.y));
        const int cz = static_cast<int>(std::floor(cell.z));
        // A dot can reach out of its cell, so the neighbours are searched too. Centres lie 0.3 to
        // 0.7 into a cell and radii go up to 1.3 times size, so up to a size of 1 no dot beyond
        // these 27 cells can reach the place.
        for (int dx = -1; dx <= 1; dx++) {
            for (int dy = -1; dy <= 1; dy++) {
                for (int dz = -1; dz <= 1; dz++) {
                    const int x = cx + dx, y = cy + dy, z = cz + dz;
                    if (Hash(x, y, z) > 0.42f) continue;
                    const Vec3 center{x + 0.3f + 0.4f * Hash(x, y, z + 91), y + 0.3f + 0.4f * Hash(x + 57, y, z),
                                      z + 0.3f + 0.4f * Hash(x, y + 23, z)};
                    if ((cell - center).Length() < size * (0.6f + 0.7f * Hash(x, y + 7, z))) {
                        ink.color = color;
                        return;
                    }
                }
            }
        }
    };
}

Markings::Marking Markings::Inner(float depth, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        if (place.own.z > depth) ink.color = color;
    };
}

Markings::Marking Markings::Rays(int count, float share, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        // Half a turn counts as count, so 5 gives ten rays; a disc of radius 0.2 in the middle
        // stays free.
        const float angle = std::atan2(place.own.y, place.own.x) / 3.14159f * count + 10;
        const float part = angle - std::floor(angle);
        if (part < share && place.own.x * place.own.x + place.own.y * place.own.y > 0.04f) ink.color = color;
    };
}

Markings::Marking Markings::Veins(float width, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        const float side = std::abs(place.own.x);
        const float vein = (place.own.y - side * 0.9f) * 5 + 10;
        if ((side < width && place.own.y < 0.88f) ||
            (vein - std::floor(vein) < width * 4 && place.own.z > 0.25f && place.own.y > 0.12f)) {
            ink.color = color;
        }
    };
}

Markings::Marking Markings::Stars(int seed, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        if (ink.isFlat) return;
        constexpr float Spacing = 9;
        // The 100 keeps cells positive, so that the cast rounds down, for places down to -900.
        const Vec3 cell = place.at * (1 / Spacing) + Vec3{100, 100, 100};
        const int x = static_cast<int>(cell.x), y = static_cast<int>(cell.y), z = static_cast<int>(cell.z);
        if (Hash(x + seed, y, z) > 0.5f) return;
        const float size = 0.10f + 0.20f * Hash(x, y + seed, z);
        const Vec3 center{x + 0.5f, y + 0.5f, z + 0.5f};
        const Vec3 gap = cell - center;
        // On the surface a star is the place where its three small axes shine through.
        const float a = std::abs(gap.x), b = std::abs(gap.y), c = std::abs(gap.z);
        // With size 0.2 a star reaches 0.36 of a cell along an axis but only 0.04 each way on the
        // diagonal, which makes its points.
        const float cross = std::sqrt(a) + std::sqrt(b) + std::sqrt(c);
        if (cross < std::sqrt(size) * 1.35f) {
            ink.color = color;
            ink.isFlat = true;
        }
    };
}

Markings::Marking Markings::Fade(float from, float to, Rgb color) {
    return [=](const Place& place, Ink& ink) {
        const float part = std::clamp((place.at.y - from) / (to - from), 0.0f, 1.0f);
        // Steps of a quarter: a part of 0.3 becomes 0.25. The end may lie below the start, which
        // fades downwards, but they mustn't be equal.
        ink.color = Mix(ink.color, color, std::round(part * 4) / 4);
    };
}

namespace {

// How an iris and its pupil fill an eye, as shares of its half size.
struct Iris {
    float wide, pupilWide, pupilTall;
    float depth;  // how dark it is at the top
};

Iris IrisOf(Markings::Eye::Kind kind) {
    using Kind = Markings::Eye::Kind;
    switch (kind) {
        case Kind::Bean:
        case Kind::Star:
            return {1, 0.52f, 0.56f, 0.72f};
        case Kind::Slit:
            return {1, 0.17f, 0.84f, 0.2f};
        case Kind::Bar:
            return {1, 0.68f, 0.22f, 0.2f};
        default:
            return {0.70f, 0.34f, 0.56f, 0.72f};
    }
}

// A star with four soft rays.
bool InStar(float x, float y, float size) {
    return std::sqrt(std::abs(x)) + std::sqrt(std::abs(y)) < std::sqrt(size);
}

Rgb PaintIris(const Markings::Eye& eye, float x, float y, float nose, Rgb white) {
    using Kind = Markings::Eye::Kind;
    const Iris iris = IrisOf(eye.kind);
    const float center = iris.wide < 1 ? nose * 0.12f : 0;
    if (!InEgg(x, y, center, -0.04f, iris.wide, 0.98f)) return white;
    // Tested from the top layer down: highlight, small glint, pupil, iris. Highlights lie on the
    // same side in both eyes, as from one light.
    if (eye.kind == Kind::Star && InStar(x - center + 0.2f, y - 0.3f, 0.62f)) return eye.white;
    if (eye.kind != Kind::Star && InEgg(x, y, center - 0.24f, 0.40f, 0.27f, 0.28f)) return eye.white;
    if (InEgg(x, y, center + 0.26f, -0.42f, 0.13f, 0.14f)) return Mix(eye.white, eye.iris, 0.15f);
    if (InEgg(x, y, center, 0.02f, iris.pupilWide, iris.pupilTall)) return eye.dark;
    const float fall = std::clamp(0.5f - 0.75f * y, 0.0f, 1.0f);
    // Four steps from dark at the top to light below: y 0 gives fall 0.5, which rounds to two
    // thirds.
    return Mix(Mix(eye.iris, eye.dark, iris.depth), fall > 0.72f ? Lit(eye.iris) : eye.iris, std::round(fall * 3) / 3);
}

// What lies between the lids.
Rgb PaintBall(const Markings::Eye& eye, float x, float y, float nose, Rgb white) {
    using Kind = Markings::Eye::Kind;
    const float r = std::sqrt(x * x + y * y);
    switch (eye.kind) {
        case Kind::Glow:
            return r < 0.45f ? eye.white : eye.iris;
        case Kind::Ring:
            if (InEgg(x, y, -0.12f, 0.2f, 0.16f, 0.16f)) return eye.white;
            return r > 0.62f ? white : r > 0.40f ? eye.iris : eye.dark;
        case Kind::Bead:
            return InEgg(x, y, -0.28f, 0.36f, 0.3f, 0.3f) ? eye.white : eye.dark;
        case Kind::Pie:  // a slice is missing, as in the oldest cartoons
            // The slice opens upwards on the side away from the nose; with nose 0 the disc stays
            // whole.
            return r < 0.66f && !(x * -nose > 0.05f && y > 0 && y < x * -nose * 1.4f) ? eye.dark : white;
        case Kind::Swirl: {
            const float turn = std::atan2(y, x) / 6.2831853f + r * 1.9f;
            return turn - std::floor(turn) < 0.45f ? eye.iris : white;
        }
        default:
            return PaintIris(eye, x, y, nose, white);
    }
}

// Colours of an eye at a place of its own field, -1..1 both ways; false outside of it. `nose`: 1 when the nose is to
// the right, -1 to the left, 0 for a single eye.
bool PaintEye(const Markings::Eye& eye, float x, float y, float nose, Rgb& color) {
    using Kind = Markings::Eye::Kind;
    if (eye.kind == Kind::Closed || eye.kind == Kind::Happy) {
        const float bow = eye.kind == Kind::Happy ? 0.45f - x * x * 0.9f : -0.2f + x * x * 0.5f;
        color = eye.dark;
        return std::abs(y - bow) < 0.20f - 0.08f * x * x && std::abs(x) < 0.95f;
    }
    const float r = std::sqrt(x * x + y * y);
    // A lid of 1 lies at 1.05, above the whole eye, and 0.5 in its middle. A positive slant lowers
    // it towards the nose.
    const float lid = (eye.lid * 2 - 1) * 1.05f - eye.slant * nose * x;
    if (r > 1 || y > lid + 0.16f) return false;
    color = eye.dark;
    if (r > 0.88f || y > lid) return true;    // the lash line is heaviest on top
    const bool isUnderLid = y > lid - 0.22f;  // which throws its shadow there
    // Only the white is shaded; highlights use eye.white and stay bright.
    color = PaintBall(eye, x, y, nose, isUnderLid ? Mix(eye.white, eye.dark, 0.22f) : eye.white);
    return true;
}

}  // namespace

Markings::Marking Markings::Look(const Eye& eye) {
    const float nose = eye.yaw == 0 ? 0.0f : eye.yaw > 0 ? -1.0f : 1.0f;
    const bool isShut = eye.kind == Eye::Kind::Closed || eye.kind == Eye::Kind::Happy;
    Eye shut = eye;
    shut.kind = Eye::Kind::Closed;
    return [eye, shut, isShut, nose, tangent = Tangent(eye.yaw, eye.pitch)](const Place& place, Ink& ink) {
        float x, y;
        if (!tangent.Find(place, x, y)) return;
        Rgb color;
        // Kept before the eye is painted, because the lid needs the colour that lay here: it then
        // shows the skin with the markings made so far.
        const Ink before = ink;
        const bool isOpen = PaintEye(eye, x / eye.width, y / eye.height, nose, color);
        if (isOpen) ink = {color, true};
        if (isShut) return;
        // The closed eye is worked out for the same spot, so that the ink holds both states. A
        // lash may lie where the open eye doesn't.
        const bool isLash = PaintEye(shut, x / eye.width, y / eye.height, nose, color);
        if (!isOpen && !isLash) return;
        ink.isEye = true;
        ink.lid = isLash ? eye.dark : before.color;
        ink.isLidFlat = isLash || before.isFlat;
    };
}

Markings::Marking Markings::Speak(const Mouth& mouth) {
    return [mouth, tangent = Tangent(0, mouth.pitch)](const Place& place, Ink& ink) {
        float x, y;
        if (mouth.kind == Mouth::Kind::None || !tangent.Find(place, x, y)) return;
        // Both are divided by width, so a wider mouth is taller as well; 1 is half its width.
        x /= mouth.width;
        y /= mouth.width;
        const float a = std::abs(x);
        constexpr float Half = 0.13f;
        const auto draw = [&](Rgb color) {
            ink.color = color;
            ink.isFlat = true;
        };
        switch (mouth.kind) {
            case Mouth::Kind::Smile:
                if (a < 1 && std::abs(y - (a * a * 0.45f - 0.2f)) < Half) draw(mouth.line);
                break;
            case Mouth::Kind::Cat:
                if (a < 1 && std::abs(y + 0.42f * std::sin(std::min(a, 1.0f) * 3.14159f)) < Half) draw(mouth.line);
                break;
            case Mouth::Kind::Line:
                if (a < 1 && std::abs(y) < Half * 0.9f) draw(mouth.line);
                break;
            case Mouth::Kind::Frown:
                if (a < 1 && std::abs(y + a * a * 0.45f) < Half) draw(mouth.line);
                break;
            case Mouth::Kind::Dot:
                if (x * x + y * y < 0.16f) draw(mouth.line);
                break;
            case Mouth::Kind::Open:
            case Mouth::Kind::Grin:
            case Mouth::Kind::Fangs: {
                const float top = a * a * 0.25f + 0.1f;
                // In the middle an open mouth goes from 0.1 down to -0.95, the others to -0.52. As
                // a may pass 1, the root's input is held at 0.
                const float low =
                    top - (mouth.kind == Mouth::Kind::Open ? 1.05f : 0.62f) * std::sqrt(std::max(0.0f, 1 - a * a));
                if (a > 1.05f || y > top + Half * 0.6f || y < low - Half * 0.8f) break;
                if (y > top - Half * 0.5f || y < low + Half * 0.6f || a > 0.97f) {
                    draw(mouth.line);
                } else if (mouth.kind == Mouth::Kind::Grin) {
                    draw(std::abs(a - 0.33f) < 0.04f || std::abs(a - 0.02f) < 0.0f ? mouth.line : Rgb{1, 1, 1});
                } else if (y < low + 0.42f && a < 0.62f) {
                    draw(mouth.tongue);
                } else {
                    draw(mouth.inside);
                }
                // Painted over the rest: each fang is widest at the top lip and ends in a point
                // 0.48 below it.
                if (mouth.kind == Mouth::Kind::Fangs && std::abs(a - 0.55f) < (y - top + 0.48f) * 0.42f && y < top) {
                    draw({1, 1, 1});
                }
                break;
            }
            case Mouth::Kind::None:
                break;
        }
    };
}

Sculpture::Marking Markings::Moved(Sculpture::Marking marking, const Frame& toOwn) {
    return [marking = std::move(marking), toOwn](const Sculpture::Place& place, Sculpture::Ink& ink) {
        // The marking gets the piece's own coordinates and a turned normal but the same ink, so
        // its paint lands on the original place.
        marking({place.own, toOwn.Point(place.at), toOwn.Direction(place.normal)}, ink);
    };
}
