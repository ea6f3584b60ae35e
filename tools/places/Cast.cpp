/*
 * Turns a scene's description of somebody into a flat picture with a pivot. The name is looked up
 * among people first, then among creatures; either way a model is built and shot from a turned
 * view. What the shot covers then decides the size of the picture.
 */
#include "tools/places/Cast.h"

#include <cmath>

#include "engine/core/Log.h"
#include "tools/art/Studio.h"
#include "tools/people/PersonBody.h"

namespace {

constexpr float Widest = 1.4f;  // of its height, for a creature that is given one

// A side that isn't listed, such as "down" or none at all, gives 0.
float YawOf(std::string_view side) {
    constexpr std::pair<std::string_view, float> Sides[] = {
        {"up", 180.0f}, {"right", 62.0f}, {"left", -62.0f}, {"up-right", 140.0f}, {"up-left", -140.0f}};
    for (const auto& [name, yaw] : Sides) {
        if (name == side) return yaw;
    }
    return 0;
}

PersonPose::Limb LimbOf(const Json& degrees) {
    return {degrees[0].Float(), degrees[1].Float(), degrees[2].Float()};
}

// Starts from a frame of the named movement, then lets single limbs and the mood replace parts of
// it. The order counts: "waves" comes after "arms", so it wins for the right arm.
PersonPose PoseOf(const Json& part) {
    PersonPose pose;
    for (const PersonMotion& motion : PersonMotions::All()) {
        // The frame number wraps around: frame 5 of a movement with 4 frames is frame 1.
        if (motion.name == part["does"].Text()) pose = motion.frames[part["frame"].Int() % motion.frames.size()];
    }
    if (const Json arms = part["arms"]) pose.armLeft = pose.armRight = LimbOf(arms);
    if (const Json arm = part["waves"]) pose.armRight = LimbOf(arm);
    if (const Json legs = part["legs"]) pose.legLeft = pose.legRight = LimbOf(legs);
    if (part.Has("mood")) pose.mood = part["mood"].Text();
    return pose;
}

}  // namespace

Backdrop::Picture Cast::Take(const Json& part, float size) const {
    const std::string_view who = part["who"].Text();
    Studio::Picture shot;
    if (const auto* person = people_.Find(who)) {
        const Recipe recipe = person->Look();
        const auto body = PersonBody::Model(recipe, PoseOf(part), {.line = part["line"].Float(0.8f)});
        shot =
            Studio::Take(body, {YawOf(part["side"].Text()) + part["turn"].Float(), 8, size * recipe.Measure("size")});
    } else if (const auto* creature = creatures_.Find(who)) {
        const bool isBehind = part["behind"].Bool();
        const Studio::View view = isBehind ? Studio::FromBehind : Studio::FromFront;
        const Sculpture model = CreatureArt::Model(*creature, isBehind);
        const Studio::View turned{view.yaw + part["turn"].Float(), view.pitch, size};
        const float tall = part["tall"].Float();
        // With a "tall" of 100 the limits are 140 wide and 100 high; without one the view keeps
        // `size`.
        shot = Studio::Take(model, tall > 0 ? Studio::Fit(model, turned, tall * Widest, tall) : turned);
    } else {
        Log::Error("[Art] nobody is called \"{}\"", who);
        return {};
    }
    const Bounds box = Studio::Around(shot);
    Backdrop::Picture picture;
    // The 2 extra pixels leave room for a margin and for moving the box by whole pixels only. A
    // box from -10.4 to 9.2 gets a width of 20 + 2 = 22 and a pivot of 1 + 11 = 12, so it lies
    // from 1.6 to 21.2.
    picture.width = static_cast<int>(std::ceil(box.Size().x)) + 2;
    picture.height = static_cast<int>(std::ceil(box.Size().y)) + 2;
    picture.pivot = {1 - std::floor(box.min.x), 1 - std::floor(box.min.y)};
    picture.pixels = Studio::Flatten(shot, picture.width, picture.height, picture.pivot);
    return picture;
}
