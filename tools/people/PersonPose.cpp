/*
 * Describes the movements of people as lists of poses, computed from formulas and not drawn by
 * hand. Film asks a function for one pose per frame and tells it how far the movement has come,
 * from 0 to 1. Walk and Run share Step, which sets the limbs against each other. All gathers one
 * of each movement.
 */
#include "tools/people/PersonPose.h"

#include <cmath>

#include "engine/core/Vec2.h"

namespace {

using Directions = std::vector<std::string_view>;
const Directions AllSides{"down", "up", "right"};
const Directions Front{"down"};

// The part of a movement that a frame shows, from 0 to 1.
float PartOf(int frame, int count) {
    // The last frame gets exactly 1, so five frames show 0, 0.25, 0.5, 0.75 and 1. A single frame
    // gets 0, which also avoids a division by zero.
    return count > 1 ? static_cast<float>(frame) / static_cast<float>(count - 1) : 0;
}

// The motion keeps a view of its name and doesn't copy the text, so pass literals or something
// that lives as long.
template <class Make>
PersonMotion Film(std::string_view name, int count, const Directions& directions, Make make) {
    PersonMotion motion{name, {}, directions};
    for (int i = 0; i < count; i++) motion.frames.push_back(make(PartOf(i, count)));
    return motion;
}

// Both feet once to the front: `stride` is 1 with the left one ahead, -1 with the right one.
PersonPose Step(float stride, float legs, float arms, float bend, float hop) {
    PersonPose pose;
    // The body is highest when the feet pass each other and down when they are furthest apart.
    // Arms swing against the legs, and only the knee of the leg behind is bent.
    const float apart = std::abs(stride);
    pose.lift = hop * (1 - apart * apart);
    pose.sway = stride * 1.6f;
    pose.turn = -stride * arms * 0.14f;
    pose.tilt = -stride * 1.2f;
    pose.legLeft = {stride * legs, 0, stride < 0 ? apart * bend : 0};
    pose.legRight = {-stride * legs, 0, stride > 0 ? apart * bend : 0};
    pose.armLeft = {-stride * arms, 6, 12 + bend * 0.9f};
    pose.armRight = {stride * arms, 6, 12 + bend * 0.9f};
    return pose;
}

}  // namespace

// Shown forwards and back again: a slow breath that begins after a rest and turns where the eyes blink.
PersonMotion PersonMotions::Idle(int rest) {
    constexpr float Breaths[] = {0, 0, 0.15f, 0.15f, 0.4f, 0.4f, 0.7f, 0.7f, 0.92f, 0.92f, 1, 1};  // so few pictures do
    constexpr int Rising = static_cast<int>(std::size(Breaths));
    // Four pictures more than the breath needs, plus `rest`. They hold the last value, apart from
    // the half of `rest` that comes first.
    const int count = Rising + 4 + rest;
    return Film("idle", count, AllSides, [&](float part) {
        // Rounding brings back the frame's number, which truncation could miss by one.
        const int frame = static_cast<int>(std::lround(part * static_cast<float>(count - 1)));
        // With a rest of 4 there are 20 frames: the breath waits for two, takes its values in
        // frames 2 to 13 and stays full until the blink in frame 19.
        const float breath = Breaths[std::clamp(frame - rest / 2, 0, Rising - 1)];
        PersonPose pose;
        pose.squash = 1 - 0.028f * breath;
        pose.nod = 1.5f * breath;
        pose.armLeft = pose.armRight = {0, 7 + 4 * breath, 10};
        if (frame == count - 1) pose.mood = "blink";
        return pose;
    });
}

PersonMotion PersonMotions::Walk() {
    // The cosine runs from 1 to -1, from the left foot ahead to the right one. Played back again,
    // this makes two whole steps.
    return Film("walk", 5, AllSides, [](float part) { return Step(std::cos(part * Pi), 34, 30, 18, 2.2f); });
}

PersonMotion PersonMotions::Run() {
    return Film("run", 6, AllSides, [](float part) {
        // Six frames have none in the exact middle, so the lift shown reaches about 4.5 of the 5
        // units.
        PersonPose pose = Step(std::cos(part * Pi), 52, 52, 42, 5);
        pose.lean = 9;
        pose.nod = -5;
        return pose;
    });
}

PersonMotion PersonMotions::Victory() {
    return Film("victory", 12, Front, [](float part) {
        // The phases overlap: he crouches until 0.31 of the movement, raises his arms from 0.25 to
        // 0.55 and is in the air from 0.25 to 0.85, highest at 0.55. The last two frames stand on
        // the ground with arms still raised. Without the limits the sines would swing on below
        // zero.
        const float crouch = std::sin(std::min(part * 3.2f, 1.0f) * Pi);
        const float up = std::clamp((part - 0.25f) / 0.3f, 0.0f, 1.0f);
        const float leap = std::sin(std::clamp((part - 0.25f) / 0.6f, 0.0f, 1.0f) * Pi);
        PersonPose pose;
        pose.squash = 1 - 0.12f * crouch + 0.03f * leap;
        pose.lift = 15 * leap;
        pose.armLeft = {0, 8 + 114 * up, 12};
        pose.armRight = {0, 8 + 114 * up, 12};
        pose.legLeft.bend = pose.legRight.bend = 34 * leap;
        pose.nod = -7 * up;
        pose.mood = up > 0.3f ? "happy" : "calm";
        return pose;
    });
}

// Only seen in the dream before the story: asleep, on a cloud.
PersonMotion PersonMotions::Defeat() {
    return Film("defeat", 2, Front, [](float part) {
        // The two frames differ only slightly, in height and nod, which is enough for a sleeper's
        // breath.
        PersonPose pose;
        pose.squash = 0.95f - 0.02f * part;
        pose.lean = 8;
        pose.nod = 19 + 3 * part;
        pose.armLeft = pose.armRight = {14, 2, 4};
        pose.isInAir = true;
        pose.mood = "blink";
        return pose;
    });
}

PersonMotion PersonMotions::Fall() {
    return Film("fall", 1, Front, [](float) {
        PersonPose pose;
        pose.isInAir = true;
        pose.nod = 8;
        pose.armLeft = {10, 118, 24};
        pose.armRight = {10, 96, 34};
        pose.legLeft = {24, 14, 46};
        pose.legRight = {-14, 20, 30};
        pose.mood = "scared";
        return pose;
    });
}

// A swing over the head, and down.
PersonMotion PersonMotions::Mine() {
    return Film("mine", 9, AllSides, [](float part) {
        // The tool rises, slowing down, until 0.55 and drops evenly until 0.75. Over the nine
        // frames the arms are at about 145 degrees in the fifth, 104 in the sixth and 34 in the
        // last three, which are also the strained ones.
        const float raise = part < 0.55f ? std::sin(part / 0.55f * Pi / 2) : 1 - std::min((part - 0.55f) / 0.2f, 1.0f);
        PersonPose pose;
        pose.lean = 14 - 26 * raise;
        pose.nod = 4;
        pose.armLeft = pose.armRight = {34 + 112 * raise, -3, 16};
        pose.legLeft.swing = 12;
        pose.legRight.swing = -14;
        pose.squash = 1 - 0.05f * (1 - raise);
        pose.mood = part > 0.7f ? "strained" : "calm";
        pose.holdsTool = true;
        return pose;
    });
}

PersonMotion PersonMotions::Climb() {
    return Film("climb", 6, {"up"}, [](float part) {
        // Hand and knee of opposite sides go up together: at 1 the left arm is at 174 degrees and
        // the right leg at 42, at -1 it is the other way round.
        const float reach = std::cos(part * Pi);
        PersonPose pose;
        pose.sway = 3 * reach;
        pose.armLeft = {150 + 24 * reach, 8, 14 - 12 * reach};
        pose.armRight = {150 - 24 * reach, 8, 14 + 12 * reach};
        pose.legLeft = {24 - 18 * reach, 6, 40 - 30 * reach};
        pose.legRight = {24 + 18 * reach, 6, 40 + 30 * reach};
        return pose;
    });
}

PersonMotion PersonMotions::Frozen() {
    return Film("frozen", 1, Front, [](float) {
        PersonPose pose;
        pose.armLeft = pose.armRight = {20, 4, 96};
        pose.legLeft.spread = pose.legRight.spread = -2;
        pose.mood = "scared";
        return pose;
    });
}

// Ready to throw a lantern.
PersonMotion PersonMotions::Battle() {
    return Film("battle", 4, AllSides, [](float part) {
        // Slow at both ends, so that the turn back doesn't jerk: the right arm goes through 62,
        // 65, 71 and 74 degrees. Only it and the body's height change.
        const float ready = 0.5f - 0.5f * std::cos(part * Pi);
        PersonPose pose;
        pose.lean = 5;
        pose.squash = 0.965f - 0.03f * ready;
        pose.armLeft = {34, 10, 66};
        pose.armRight = {62 + 12 * ready, 14, 74};
        pose.legLeft = {16, 5, 8};
        pose.legRight = {-16, 5, 8};
        pose.mood = "firm";
        return pose;
    });
}

const std::vector<PersonMotion>& PersonMotions::All() {
    // Built at the first call and kept until the program ends, so references to it stay valid.
    static const std::vector<PersonMotion> motions = {Idle(), Walk(),  Run(),    Victory(), Defeat(),
                                                      Fall(), Climb(), Frozen(), Battle(),  Mine()};
    return motions;
}
