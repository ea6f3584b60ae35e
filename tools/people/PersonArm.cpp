/*
 * Builds an arm backwards from its hand. Reach turns a gesture into a frame for the palm, derives
 * the wrist from it, and lets FindElbow place the elbow between shoulder and wrist. The sleeve is
 * then modelled through these three points, while AddFingers shapes the hand in the palm's own
 * frame.
 */
#include "tools/people/PersonArm.h"

#include <algorithm>
#include <cmath>

#include "tools/art/Markings.h"

namespace {

using Grip = Gesture::Grip;

constexpr float Upper = 10.5f, Lower = 9.5f;
constexpr float PalmToWrist = 2.6f;
constexpr float Room = 19.5f;  // to either side: nobody leaves his picture

// Where the elbow is, between two points that it keeps at its lengths; it hangs down and a little outwards.
Vec3 FindElbow(Vec3 shoulder, Vec3 wrist, float side, float length) {
    const Vec3 way = wrist - shoulder;
    const float far = std::max(way.Length(), 1e-3f);
    // An arm that is too short is lengthened rather than torn off: for a wrist 30 away the stretch
    // is 30 / 20 * 1.02 = 1.53, which makes 30.6 and leaves a slight bend.
    const float stretch = std::max(length, far / (Upper + Lower) * 1.02f);
    const float upper = Upper * stretch, lower = Lower * stretch;
    const Vec3 along = way * (1 / far);
    // Law of cosines: how far along the line from shoulder to wrist the elbow stands. At stretch 1
    // and a distance of 16 this is 8.625, and the elbow lies about 6 off the line. The clamp
    // matters when the wrist is very near the shoulder.
    const float foot = std::clamp((far * far + upper * upper - lower * lower) / (2 * far), -upper, upper);
    Vec3 out{side * 0.75f, -1, -0.25f};
    // Only the part square to the line may remain, or the two lengths would no longer hold.
    out = Normalized(out - along * Dot(out, along));
    return shoulder + along * foot + out * std::sqrt(std::max(upper * upper - foot * foot, 0.0f));
}

// The palm looks along z, the fingers lead along y, the thumb is at the side `thumb` of x.
void AddFingers(ClayMaker& hand, Grip grip, float thumb) {
    constexpr float Thick = 0.78f;
    hand.Egg({0, 0, 0}, grip == Grip::Fist || grip == Grip::Point ? Vec3{2.3f, 2.1f, 1.7f} : Vec3{2.3f, 2.4f, 1.15f});
    for (int i = 0; i < 4; i++) {  // from the forefinger on
        // Spreads the fingers evenly from 1.65 on the thumb's side to -1.65.
        const float x = thumb * (1.65f - 1.1f * static_cast<float>(i));
        const float length = i == 3 ? 2.7f : i == 1 ? 3.7f : 3.4f;
        const bool isCurled = grip == Grip::Fist || (grip == Grip::Point && i > 0);
        if (isCurled) {
            hand.Limb({{{x, 1.5f, -0.6f}, Thick}, {{x, 2.1f, 0.8f}, Thick * 1.1f}, {{x, 0.4f, 1.7f}, Thick}});
        } else {
            const float fan = grip == Grip::Open ? 0.42f : 0.04f, curl = grip == Grip::Soft ? 0.9f : 0.1f;
            hand.Limb({{{x * 0.95f, 1.2f, 0}, Thick * 1.05f},
                       {{x * (1 + fan * 0.5f), 1.5f + length * 0.55f, curl * 0.3f}, Thick},
                       {{x * (1 + fan), 1.5f + length, curl}, Thick * 0.86f}});
        }
    }
    if (grip == Grip::Fist || grip == Grip::Point) {
        hand.Limb({{{thumb * 1.8f, -1, 0.6f}, 0.95f}, {{thumb * 1.5f, 0.2f, 2.1f}, 0.9f}, {{0, 0.3f, 2.5f}, 0.75f}});
    } else {
        const float away = grip == Grip::Open ? 1.5f : 0.6f;
        hand.Limb({{{thumb * 1.3f, -1.2f, 0.2f}, 1},
                   {{thumb * (2.3f + away * 0.5f), 0, 0.5f}, 0.9f},
                   {{thumb * (2.5f + away), 1.5f, 0.6f}, 0.75f}});
    }
}

}  // namespace

PersonArm::Clays PersonArm::Reach(const Gesture::Hand& gesture) const {
    // Gestures are given as for the left arm; the right one mirrors x.
    const auto own = [&](Vec3 v) { return Vec3{v.x * side, v.y, v.z}; };
    Frame palm;
    palm.y = Normalized(place.Direction(own(gesture.fingers)));
    const Vec3 facing = place.Direction(own(gesture.palm));
    // Takes out what leans along the fingers, so the axes are square. A palm direction parallel to
    // the fingers would leave nothing to normalize.
    palm.z = Normalized(facing - palm.y * Dot(facing, palm.y));
    palm.x = Cross(palm.y, palm.z);
    palm.origin = place.Point(own(gesture.place));
    palm.origin.x = std::clamp(palm.origin.x, 3 - Room, Room - 3);
    palm = palm * Frame::Scaled({hand, hand, hand});

    // Taken after the clamp and the scaling, so that the arm still meets a hand that was moved or
    // resized.
    const Vec3 wrist = palm.Point({0, -PalmToWrist, 0});
    Vec3 elbow = FindElbow(shoulder, wrist, side, length);
    elbow.x = std::clamp(elbow.x, thick - Room, Room - thick);
    ClayMaker arm({}, sleeve);
    arm.Melt(1).Limb({{shoulder, thick}, {elbow, thick * 0.92f}, {wrist, thick * 0.74f}});
    if (sleeves < 1) arm.Paint(Markings::Tip(sleeves, skin, 0));
    ClayMaker fingers(palm, glove);
    fingers.Melt(0.25f);
    // The palm's frame is right-handed for both arms, so the thumb's side has to tell them apart.
    AddFingers(fingers, gesture.grip, -side);
    return {std::move(arm), std::move(fingers), palm};
}
