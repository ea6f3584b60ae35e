/*
 * Plays the idle frames of a body in an image, or switches the image off when there are none.
 */
#include "IdleBody.h"

#include <cmath>

#include "AnimatedImage.h"
#include "Cache.h"
#include "Object.h"
#include "Text.h"

namespace {

constexpr std::string_view Idle = "idle";

bool IsBorrowedFromOtherSide(std::string_view body, std::string_view direction) {
    return (direction == "right" && Cache::IsBodyMirroredHorizontallyFromLeft(body, Idle)) ||
           (direction == "left" && Cache::IsBodyMirroredHorizontallyFromRight(body, Idle));
}

}  // namespace

bool IdleBody::Show(Image& display, std::string_view body, std::string_view direction, Loop loop) {
    const Cache::FramesPtr frames = Text::IsBlank(body) ? nullptr : Cache::GetBodyFrames(body, direction, Idle, true);
    const bool exists = frames != nullptr && !frames->empty();
    display.SetEnabled(exists);
    if (!exists) {
        // Otherwise the animation of a body shown earlier would stay on the object.
        if (AnimatedImage* animation = display.Owner().Get<AnimatedImage>()) animation->Destroy();
        return false;
    }
    display.Owner().GetOrAdd<AnimatedImage>().Execute(
        frames, {.reversible = loop == Loop::BackAndForth, .alwaysSetNativeSize = true});
    const Vec2 scale = display.Rect().Scale();
    // The sign is dropped before it is set, so showing bodies one after another doesn't add up
    // flips. A width scale of -2 becomes 2, then -2 again for a mirrored body and 2 for another.
    display.Rect().SetScale({std::abs(scale.x) * (IsBorrowedFromOtherSide(body, direction) ? -1 : 1), scale.y});
    return true;
}

bool IdleBody::ShowAvatar(Image& display, std::string_view avatar) {
    return Show(display, "_avatars/" + std::string(avatar));
}
