#include "PersonFace.h"

#include <cmath>

#include "Log.h"
#include "Markings.h"

namespace {

using Eye = Markings::Eye;
using Mouth = Markings::Mouth;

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
    bool blushes = false;
};

constexpr Mood moods[] = {
    {"calm"},
    {"happy", Eye::Kind::Happy, 1, 1, 0, 3, -4, Mouth::Kind::Open, 1.15f, true},
    {"laughing", Eye::Kind::Happy, 1, 1, 0, 5, -8, Mouth::Kind::Open, 1.6f, true},
    {"sad", Eye::Kind::Bean, 0.80f, 1, -0.35f, 3, -20, Mouth::Kind::Frown, 0.9f},
    {"angry", Eye::Kind::Bean, 0.74f, 1, 0.45f, -5, 22, Mouth::Kind::Frown, 1.1f},
    {"surprised", Eye::Kind::Bean, 1, 1.16f, 0, 8, -6, Mouth::Kind::Open, 0.8f},
    {"scared", Eye::Kind::Ring, 1, 1.05f, 0, 7, -24, Mouth::Kind::Frown, 1.2f},
    {"thinking", Eye::Kind::Bean, 0.72f, 1, 0, 2, 14, Mouth::Kind::Line, 0.7f},
    {"sly", Eye::Kind::Bean, 0.62f, 1, 0.2f, 1, 12, Mouth::Kind::Smile, 1.2f},
    {"sleepy", Eye::Kind::Closed, 1, 1, 0, 0, -8, Mouth::Kind::Dot, 1},
    {"strained", Eye::Kind::Closed, 1, 1, 0, -4, 18, Mouth::Kind::Line, 0.8f},
    {"firm", Eye::Kind::Bean, 0.84f, 1, 0.25f, -2, 12, Mouth::Kind::Smile, 0.9f},
};

const Mood& Find(std::string_view name) {
    for (const Mood& mood : moods) {
        if (mood.name == name) return mood;
    }
    Log::Error("[Art] nobody knows the mood \"{}\"", name);
    return moods[0];
}

// Faces stay clear, whatever throws its shadow on them.
Sculpture::Marking WithoutShade() {
    return [](const Sculpture::Place& place, Sculpture::Ink& ink) {
        if (place.at.z > -0.2f) ink.isFlat = true;
    };
}

// A short stroke with round ends.
Sculpture::Marking Brow(float yaw, float pitch, float turn, float length, float thick, Rgb color) {
    const Frame frame = Frame::Yaw(yaw) * Frame::Pitch(pitch) * Frame::Roll(turn);
    return [=](const Sculpture::Place& place, Sculpture::Ink& ink) {
        const Vec3 at = Normalized(place.at);
        if (Dot(at, frame.z) < 0.2f) return;
        const float x = Dot(at, frame.x);
        const float y = Dot(at, frame.y) + x * x * 1.1f;  // bowed
        const float beyond = std::max(std::abs(x) - length, 0.0f);
        if (beyond * beyond + y * y > thick * thick) return;
        ink.color = color;
        ink.isFlat = true;
    };
}

}  // namespace

std::vector<Sculpture::Marking> PaintPersonFace(const Recipe& recipe, std::string_view name) {
    const Mood& mood = Find(name);
    std::vector<Sculpture::Marking> face;
    const Rgb skin = recipe.Color("skin");
    const Rgb ink =
        recipe.HasColor("ink") ? recipe.Color("ink") : Mix(recipe.Color("hair") * 0.3f, Rgb::Of(0x2a1c2c), 0.6f);
    const Rgb cheek = recipe.HasColor("cheek") ? recipe.Color("cheek") : Mix(skin, Rgb::Of(0xff5c62), 0.42f);
    const float blush = mood.blushes ? 1.25f : 1;
    face.push_back(WithoutShade());
    for (const float side : {-1.0f, 1.0f}) {
        face.push_back(Markings::Patch(side * 40, -17, 0.145f * blush, 0.10f * blush, cheek));
    }
    if (recipe.Find("freckles")) {
        for (const float yaw : {-44.0f, -36.0f, -40.0f, 44.0f, 36.0f, 40.0f}) {
            const bool isMiddle = std::abs(yaw) == 40;
            face.push_back(Markings::Patch(yaw, isMiddle ? -19 : -13, 0.024f, 0.024f, Shaded(Shaded(skin))));
        }
    }
    const float gap = recipe.Measure("eyegap", 25);
    const float up = recipe.Measure("eyeup", -1);
    Eye eye;
    eye.kind = mood.eye;
    eye.width = 0.165f * recipe.Measure("eyesize");
    eye.height = 0.25f * recipe.Measure("eyesize") * mood.tall;
    eye.lid = mood.lid;
    eye.slant = mood.slant;
    eye.pitch = up;
    eye.iris = recipe.Color("eye");
    eye.dark = ink;
    const Rgb hair = recipe.HasColor("brow") ? recipe.Color("brow") : Mix(Shaded(recipe.Color("hair")), ink, 0.35f);
    for (const float side : {-1.0f, 1.0f}) {
        eye.yaw = side * gap;
        face.push_back(Markings::Look(eye));
        if (recipe.Find("lashes")) {
            face.push_back(Brow(side * (gap + 10.5f), up + 11, side * 38, 0.05f, 0.022f, ink));
        }
        face.push_back(Brow(side * (gap + 1), up + 22 + mood.brow, side * mood.browTurn, 0.11f,
                            0.032f * recipe.Measure("brows"), hair));
    }
    Mouth mouth;
    mouth.kind = recipe.Is("mouth", "cat") && mood.mouth == Mouth::Kind::Smile ? Mouth::Kind::Cat : mood.mouth;
    mouth.pitch = -recipe.Measure("mouthdown", 27);
    mouth.width = 0.158f * mood.mouthSize * recipe.Measure("mouthsize");
    mouth.line = Mix(ink, Rgb::Of(0x8a3038), 0.25f);
    face.push_back(Markings::Speak(mouth));
    return face;
}
