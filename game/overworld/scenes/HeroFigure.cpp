/*
 * Looks up the pictures for the body in the current save and plays them on the owner's image.
 * Refresh may be called often, as it does nothing while the body is the same. Without a save, a
 * body or its pictures it leaves everything as it is.
 */
#include "game/overworld/scenes/HeroFigure.h"

#include <cmath>

#include "engine/interface/AnimatedImage.h"
#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"

namespace {

constexpr float SecondsPerPicture = 0.06f;

}  // namespace

void HeroFigure::Declare(Fields<HeroFigure>& fields) {
    fields("direction", &HeroFigure::direction);
    fields("animation", &HeroFigure::animation);
    fields("moves", &HeroFigure::moves);
}

void HeroFigure::Refresh() {
    if (!SaveData::current || SaveData::current->playerBody.empty()) return;
    const std::string body = "_avatars/" + SaveData::current->playerBody;
    // Only the body is compared: a new direction or animation alone doesn't change the picture.
    if (body == shownBody_) return;
    const Cache::FramesPtr frames = Cache::GetBodyFrames(body, direction, animation, true);
    if (frames == nullptr || frames->empty()) return;
    // Remembered only once pictures were found, so a failed attempt is made again at the next
    // call.
    shownBody_ = body;

    const bool isMirrored = (direction == "right" && Cache::IsBodyMirroredHorizontallyFromLeft(body, animation)) ||
                            (direction == "left" && Cache::IsBodyMirroredHorizontallyFromRight(body, animation));
    const Vec2 scale = Rect().Scale();
    // The absolute value keeps a second refresh from turning him back: a mirrored -2 becomes 2,
    // then -2 again.
    Rect().SetScale({std::abs(scale.x) * (isMirrored ? -1.0f : 1.0f), scale.y});
    Owner().GetOrAdd<Image>().SetEnabled(true);
    Owner().GetOrAdd<AnimatedImage>().Execute(
        frames, {.speed = moves ? SecondsPerPicture : 0, .reversible = true, .alwaysSetNativeSize = true});
}
