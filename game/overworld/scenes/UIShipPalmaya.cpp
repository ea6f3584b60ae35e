/*
 * Shows a voyage by moving the coast past a ship that keeps its place. Script lines enter through
 * Perform, whose steps show the scene with a heading, fade it out or end it. Show stores the
 * heading, and from then on FixedUpdate shifts the four layers by their own speeds, in the
 * direction which that heading gives.
 */
#include "game/overworld/scenes/UIShipPalmaya.h"

namespace {

using PalmayaScene = UIShipPalmaya;

constexpr float MountainsGoingRight = -214;
constexpr Vec2 Mirrored{-1, 1};

// Field 2 holds the seconds; without a number there the fade takes half a second.
float FadeSeconds(const VerbLine& line) {
    return line.Float(2).value_or(0.5f);
}

}  // namespace

void UIShipPalmaya::Declare(Fields<PalmayaScene>& fields) {
    fields("nearRocks", &PalmayaScene::nearRocks);
    fields("mountainsMiddle", &PalmayaScene::mountainsMiddle);
    fields("veryFarMountains", &PalmayaScene::veryFarMountains);
    fields("lights", &PalmayaScene::lights);
    fields("shipContainer", &PalmayaScene::shipContainer);
    fields("limitRight", &PalmayaScene::limitRight);
    fields("limitLeft", &PalmayaScene::limitLeft);
    fields("nearRocksSpeed", &PalmayaScene::nearRocksSpeed);
    fields("mountainsMiddleSpeed", &PalmayaScene::mountainsMiddleSpeed);
    fields("veryFarMountainsSpeed", &PalmayaScene::veryFarMountainsSpeed);
    fields("lightsSpeed", &PalmayaScene::lightsSpeed);
    fields("speedScalar", &PalmayaScene::speedScalar);
}

void UIShipPalmaya::Perform(const VerbLine& line) {
    static constexpr Step<PalmayaScene> Steps[] = {
        {"showleft", 0, [](PalmayaScene& s, const VerbLine& l) { s.Show(Heading::Left, FadeSeconds(l)); }},
        {"showright", 0, [](PalmayaScene& s, const VerbLine& l) { s.Show(Heading::Right, FadeSeconds(l)); }},
        {"fadeout", 0, [](PalmayaScene& s, const VerbLine& l) { s.Fade(Fading::Disappear, FadeSeconds(l)); }},
        {"kill", 0, [](PalmayaScene& s, const VerbLine&) { s.Kill(); }},
    };
    RunStep(*this, Steps, line);
}

void UIShipPalmaya::Show(Heading heading, float fadeDuration) {
    ScaleOnPhones(&ServiceMobile::ResolutionProfile::palmayaShipSceneScale);
    heading_ = heading;
    // Going left needs no change, since the pieces are laid out for it. Only the way right mirrors
    // the ship and the lights and shifts the middle mountains.
    if (heading == Heading::Right) {
        for (const Ref<Object>& light : lights) light->Rect().SetScale(Mirrored);
        shipContainer->Rect().SetScale(Mirrored);
        for (const Ref<Object>& mountain : mountainsMiddle) mountain->Rect().SetX(MountainsGoingRight);
    }
    Fade(Fading::Appear, fadeDuration);
}

void UIShipPalmaya::Fade(Fading fading, float duration, std::function<void()> callback) {
    if (fading == Fading::Appear) return Uncover(Black, duration, std::move(callback));
    Cover(Black, duration).OnEnd(std::move(callback));
}

void UIShipPalmaya::FixedUpdate() {
    Move(nearRocks, nearRocksSpeed);
    Move(mountainsMiddle, mountainsMiddleSpeed);
    Move(veryFarMountains, veryFarMountainsSpeed);
    Move(lights, lightsSpeed);
}

void UIShipPalmaya::Move(const Pieces& pieces, Vec2 speed) const {
    const bool goesLeft = heading_ == Heading::Left;
    // The limits are read in world units because the pieces are compared with them in world units,
    // whatever their parents are.
    const float left = limitLeft->Rect().WorldPosition().x, right = limitRight->Rect().WorldPosition().x;
    for (const Ref<Object>& piece : pieces) {
        Rectangle& rectangle = piece->Rect();
        // The coast runs against the heading: a ship going left sees it move towards greater x. At
        // the default speeds the near rocks go 4.3 * 10 = 43 units a step, the farthest mountains
        // 1.
        rectangle.SetPosition(rectangle.Position() + speed * (goesLeft ? speedScalar : -speedScalar));
        const Vec2 place = rectangle.WorldPosition();
        // A piece that reaches its limit is set exactly on the other one and keeps its height;
        // what it overshot is dropped.
        if (goesLeft ? place.x >= right : place.x <= left)
            rectangle.SetWorldPosition({goesLeft ? left : right, place.y});
    }
}

void UIShipPalmaya::Kill() {
    // The delay is set and the object switched off before the base's own Kill runs, so that it
    // finds both done.
    secondsUntilGone_ = 1;
    Owner().SetActive(false);
    StoryScene::Kill();
}
