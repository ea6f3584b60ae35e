#include "tools/people/PersonPicture.h"

#include "tools/art/Studio.h"
#include "tools/people/PersonBody.h"

namespace {

constexpr float Width = 120;
constexpr float Height = 152;
constexpr float UnitsOnMap = 1.16f;  // of a person's own
constexpr float Pitch = 14;          // how far one looks down at people

float YawFor(std::string_view direction) {
    return direction == "up" ? 180.0f : direction == "right" ? 78.0f : direction == "left" ? -78.0f : 0.0f;
}

StandingFrame Draw(const Recipe& recipe, const PersonPose& pose, std::string_view direction, float density) {
    StandingFrame frame(Width, Height, density);
    const float size = recipe.Measure("size");
    const auto shot =
        Studio::Take(PersonBody::Model(recipe, pose), {YawFor(direction), Pitch, UnitsOnMap * density * size});
    if (!pose.isInAir && recipe.Measure("shadow") > 0)
        frame.DrawShadow(Vec2{25, 10} * (size * (1 - std::min(pose.lift, 20.0f) * 0.012f)));
    frame.Lay(Studio::Flatten(shot, frame.Width(), frame.Height(), frame.Ground()));
    return frame;
}

}  // namespace

// Whoever wears something tall leaps less high or keeps his knees bent, or its tip would be cut off.
StandingFrame PersonPicture::Take(const Recipe& recipe, PersonPose pose, std::string_view direction, float density) {
    constexpr float Lower = 2, Crouched = 0.9f;
    StandingFrame frame = Draw(recipe, pose, direction, density);
    while (frame.ReachesTop() && pose.squash > Crouched) {
        if (pose.lift <= 0) pose.squash -= 0.02f;
        pose.lift = std::max(pose.lift - Lower, 0.0f);
        frame = Draw(recipe, pose, direction, density);
    }
    return frame;
}
