/*
 * Paints a face as a list of markings on the head. A mood from the table is combined with the
 * person's own features and the colours and measures of his recipe. Places are given as yaw and
 * pitch in degrees, and the local strokes and drops measure sizes on a head of radius 1. The
 * markings are collected from the ground up: shade and cheeks first, then eyes and brows, then the
 * mouth, and a tear or sweat last.
 */
#include "tools/people/PersonFace.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "tools/art/Markings.h"
#include "tools/people/Features.h"

namespace {

using Eye = Markings::Eye;
using Mouth = Markings::Mouth;

// The defaults are the calm face, so a row lists its values only up to the last one that differs.
// The order of the fields is therefore part of the table.
struct Mood {
    std::string_view name;
    Eye::Kind eye = Eye::Kind::Bean;
    float lid = 1;       // how far the eyes are open
    float tall = 1;      // their height
    float slant = 0;     // the lids fall toward the nose
    float brow = 0;      // height above the usual
    float browTurn = 0;  // degrees; above 0 the outer ends are higher
    Mouth::Kind mouth = Mouth::Kind::Smile;
    float mouthSize = 1;
    float blush = 1;     // how red the cheeks are
    float browSkew = 0;  // degrees by which one brow is higher than the other
    enum class Drop { None, Tear, Sweat } drop = Drop::None;
};

// The calm mood must stay first, because Find returns it for unknown names.
constexpr Mood Moods[] = {
    {"calm"},
    {"blink", Eye::Kind::Closed},
    {"happy", Eye::Kind::Happy, 1, 1, 0, 0, -4, Mouth::Kind::Open, 1.3f, 1.3f},
    {"laughing", Eye::Kind::Happy, 1, 1, 0, 0, -10, Mouth::Kind::Open, 1.9f, 1.3f},
    {"sad", Eye::Kind::Bean, 0.80f, 1, -0.35f, 0, -24, Mouth::Kind::Frown, 1.1f, 1, 0, Mood::Drop::Tear},
    {"angry", Eye::Kind::Bean, 0.74f, 1, 0.45f, -6, 26, Mouth::Kind::Frown, 1.4f, 1.35f},
    {"surprised", Eye::Kind::Bean, 1, 1.16f, 0, 4, -8, Mouth::Kind::Open, 1.05f},
    {"scared", Eye::Kind::Ring, 1, 1.05f, 0, 2, -28, Mouth::Kind::Frown, 1.4f, 0.7f, 0, Mood::Drop::Sweat},
    {"thinking", Eye::Kind::Bean, 0.72f, 1, 0, -1, 8, Mouth::Kind::Line, 0.8f, 1, 4},
    {"sly", Eye::Kind::Bean, 0.62f, 1, 0.2f, -2, 12, Mouth::Kind::Smile, 1.5f, 1, 4},
    {"sleepy", Eye::Kind::Closed, 1, 1, 0, 0, -8, Mouth::Kind::Dot, 1},
    {"strained", Eye::Kind::Closed, 1, 1, 0, -4, 18, Mouth::Kind::Line, 0.8f},
    {"firm", Eye::Kind::Bean, 0.84f, 1, 0.25f, -2, 12, Mouth::Kind::Smile, 0.9f},
};

const Mood& Find(std::string_view name) {
    for (const Mood& mood : Moods) {
        if (mood.name == name) return mood;
    }
    Log::Error("[Art] nobody knows the mood \"{}\"", name);
    return Moods[0];
}

// Faces stay clear, whatever throws its shadow on them.
Sculpture::Marking WithoutShade() {
    return [](const Sculpture::Place& place, Sculpture::Ink& ink) {
        // The back of the head keeps its shadows.
        if (place.at.z > -0.2f) ink.isFlat = true;
    };
}

// A short stroke with round ends.
Sculpture::Marking Brow(float yaw, float pitch, float turn, float length, float thick, Rgb color) {
    const Frame frame = Frame::Yaw(yaw) * Frame::Pitch(pitch) * Frame::Roll(turn);
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const Vec3 at = Normalized(place.at);
        // A point on the back of the head could have the same x and y, so it would get a second
        // stroke without this.
        if (Dot(at, frame.z) < 0.2f) return;
        const float x = Dot(at, frame.x);
        // Lowers the ends of the stroke: 0.11 from its middle the centre line lies about 0.013
        // deeper.
        const float y = Dot(at, frame.y) + x * x * 1.1f;  // bowed
        // Distance past the straight part, which gives the round ends. In all the stroke reaches
        // length + thick to each side.
        const float beyond = std::max(std::abs(x) - length, 0.0f);
        if (beyond * beyond + y * y > thick * thick) return;
        ink.color = color;
        ink.isFlat = true;
    };
}

// Below the eye, at its corner and beside the mouth.
void AddWrinkles(std::vector<Sculpture::Marking>& face, float side, float down, Rgb color) {
    constexpr float Thin = 0.014f;
    // Turned by 180 degrees, the bow opens upward and follows the lower edge of the eye.
    face.push_back(Brow(side * 26, -13 - down, 180, 0.09f, Thin, color));
    face.push_back(Brow(side * 39, 1 - down, side * 20, 0.05f, Thin, color));
    face.push_back(Brow(side * 39, -5 - down, side * -20, 0.05f, Thin, color));
    face.push_back(Brow(side * 17, -24 - down, side * -62, 0.08f, Thin, color));
}

// Water that runs down a face.
Sculpture::Marking Drop(float yaw, float pitch, float size) {
    const Frame frame = Frame::Yaw(yaw) * Frame::Pitch(pitch);
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const Vec3 at = Normalized(place.at);
        if (Dot(at, frame.z) < 0.2f) return;
        const float x = Dot(at, frame.x) / size, y = Dot(at, frame.y) / size;
        // Half the width at this height: a circle below, and above it a taper that ends in a point
        // at 2.1. At y = 1.05 half the width is left.
        const float half = y < 0 ? std::sqrt(std::max(0.0f, 1 - y * y)) : std::max(0.0f, 1 - y / 2.1f);
        if (std::abs(x) >= half) return;
        constexpr float Line = 0.26f;
        const bool isEdge = std::abs(x) > half - Line || y < -1 + Line;
        const bool isGlint = (x + 0.3f) * (x + 0.3f) + (y + 0.1f) * (y + 0.1f) < 0.06f;
        // The outline wins over the glint, and the glint over the water.
        ink.color = Rgb::Of(isEdge ? 0x4a8fd0 : isGlint ? 0xffffff : 0xa6e2ff);
        ink.isFlat = true;
    };
}

}  // namespace

std::vector<Sculpture::Marking> PaintPersonFace(const Recipe& recipe, std::string_view name, float down) {
    const Mood& mood = Find(name);
    const Features& own = Features::Of(recipe);
    std::vector<Sculpture::Marking> face;
    const Rgb skin = recipe.Color("skin");
    const Rgb ink =
        recipe.HasColor("ink") ? recipe.Color("ink") : Mix(recipe.Color("hair") * 0.3f, Rgb::Of(0x2a1c2c), 0.6f);
    const Rgb cheek = recipe.HasColor("cheek") ? recipe.Color("cheek") : Mix(skin, Rgb::Of(0xff5c62), 0.42f);
    face.push_back(WithoutShade());
    for (const float side : {-1.0f, 1.0f}) {
        // Scales the size of the patches, not their colour; at 0 there are none.
        const float blush = mood.blush * own.blush;
        if (blush > 0) face.push_back(Markings::Patch(side * 40, -17 - down, 0.145f * blush, 0.10f * blush, cheek));
        if (own.hasWrinkles) AddWrinkles(face, side, down, Shaded(skin));
    }
    if (recipe.Find("freckles")) {
        // Three on each cheek, the middle one 6 degrees lower than its neighbours.
        for (const float yaw : {-44.0f, -36.0f, -40.0f, 44.0f, 36.0f, 40.0f}) {
            const bool isMiddle = std::abs(yaw) == 40;
            face.push_back(Markings::Patch(yaw, (isMiddle ? -19 : -13) - down, 0.024f, 0.024f, Shaded(Shaded(skin))));
        }
    }
    const float gap = recipe.Measure("eyegap", 25);
    const float up = recipe.Measure("eyeup", -1) - down;
    Eye eye;
    eye.kind = mood.eye;
    eye.width = 0.165f * own.eyeWidth * recipe.Measure("eyesize");
    eye.height = 0.25f * own.eyeHeight * recipe.Measure("eyesize") * mood.tall;
    // A mood can close the eyes further but never open them wider than the person's own lids: own
    // lids of 0.7 stay at 0.7 when an angry mood asks for 0.74.
    eye.lid = std::min(mood.lid, own.lid);
    // Zero means that the mood leaves the slant to the person; the turn of the brows below works
    // the same way.
    eye.slant = mood.slant != 0 ? mood.slant : own.slant;
    eye.pitch = up;
    eye.iris = recipe.Color("eye");
    eye.dark = ink;
    const Rgb hair = recipe.HasColor("brow") ? recipe.Color("brow") : Mix(Shaded(recipe.Color("hair")), ink, 0.35f);
    for (const float side : {-1.0f, 1.0f}) {
        eye.yaw = side * gap;
        face.push_back(Markings::Look(eye));
        if (recipe.Find("lashes")) {
            // Set at the outer corner. It goes by the person's own lids, so it doesn't move with
            // the mood.
            face.push_back(Brow(side * (gap + 10.5f * own.eyeWidth), up + 11 * own.eyeHeight * own.lid, side * 38,
                                0.05f, 0.022f, ink));
        }
        // Measured from the eye, so the brows follow it up and down; ordinary eyes at pitch -1
        // have them at 21. The skew raises one brow and lowers the other, so a value of 4 sets
        // them 8 degrees apart.
        const float height = up + 8 + 14 * own.eyeHeight + mood.brow + side * mood.browSkew;
        const float turn = mood.browTurn != 0 ? mood.browTurn : own.browTurn;
        face.push_back(Brow(side * (gap + 1), height, side * turn, 0.11f * own.browLength,
                            0.036f * own.brows * recipe.Measure("brows"), hair));
    }
    Mouth mouth;
    // The cat's mouth stands in for a smile only; moods with another mouth keep theirs.
    mouth.kind = recipe.Is("mouth", "cat") && mood.mouth == Mouth::Kind::Smile ? Mouth::Kind::Cat : mood.mouth;
    // Sinks by just 0.8 of what the eyes do, so that a lowered face keeps room for the chin: when
    // the eyes go down by 5, the mouth goes down by 4.
    mouth.pitch = -recipe.Measure("mouthdown", 27) - down * 0.8f;
    mouth.width = 0.158f * mood.mouthSize * own.mouth * recipe.Measure("mouthsize");
    mouth.line = Mix(ink, Rgb::Of(0x8a3038), 0.25f);
    face.push_back(Markings::Speak(mouth));
    // One tear below the eye on the left; sweat sits on the right, further out and higher.
    if (mood.drop == Mood::Drop::Tear) face.push_back(Drop(gap + 9, up - 17, 0.075f));
    if (mood.drop == Mood::Drop::Sweat) face.push_back(Drop(-gap - 16, up - 3, 0.085f));
    return face;
}
