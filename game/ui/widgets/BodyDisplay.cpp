/*
 * Plays a body's idle animation in an image, or blanks the image when there are no frames.
 * ShowAvatar goes through Show with the avatar folder put before the name.
 */
#include "game/ui/widgets/BodyDisplay.h"

#include <cmath>

#include "engine/core/Text.h"
#include "engine/interface/AnimatedImage.h"
#include "game/foundation/assets/Cache.h"

void BodyDisplay::Show(Image& display, std::string_view body, const Stance& stance) {
    const FrameList frames = Text::IsBlank(body) ? nullptr : Cache::GetBodyFrames(body, stance.direction, "idle", true);
    if (frames == nullptr || frames->empty()) return Clear(display);
    const bool isBorrowed = (stance.direction == "left" && Cache::IsBodyMirroredHorizontallyFromRight(body, "idle")) ||
                            (stance.direction == "right" && Cache::IsBodyMirroredHorizontallyFromLeft(body, "idle"));
    const Vec2 scale = display.Rect().Scale();
    // std::abs drops the mirroring of an earlier call: an x scale of -2 becomes 2 for frames of
    // its own side and stays -2 for borrowed ones.
    display.Rect().SetScale({std::abs(scale.x) * (isBorrowed ? -1.0f : 1.0f), scale.y});
    display.SetEnabled(true);
    auto& animation = display.Owner().GetOrAdd<AnimatedImage>();
    // Lets the same frames run on, so repeated calls do not restart the animation.
    if (animation.running && animation.Frames() == frames) return;
    animation.Execute(frames, {.reversible = !stance.isCyclic, .alwaysSetNativeSize = true});
}

void BodyDisplay::ShowAvatar(Image& display, std::string_view avatar) {
    Show(display, "_avatars/" + std::string(avatar));
}

void BodyDisplay::Clear(Image& display) {
    // With running off, a later Show starts even the same frames afresh.
    if (AnimatedImage* animation = display.Owner().Get<AnimatedImage>()) animation->running = false;
    display.SetSprite(nullptr);
    display.SetEnabled(false);
}
