/*
 * Maps between world units and screen pixels for each view, and keeps the views in the order of
 * their creation. Everything rests on PixelsPerUnit: Shown derives the visible area from it,
 * ToPixels makes a transform of both, and ToScreen and ToWorld apply that transform or its
 * inverse.
 */
#include "engine/scene/View.h"

#include <algorithm>

#include "engine/graphics/Screen.h"
#include "engine/scene/DrawOrder.h"
#include "engine/scene/Renderer.h"
#include "engine/scene/ViewPicture.h"

namespace {

std::vector<View*> views;

// The middle of what is shown along one axis, kept inside the limits.
float Limited(float center, float halfShown, float min, float max) {
    // Limits of 0 to 100 with a half of 80 give 50; with a half of 20, a centre of 95 becomes 80.
    // The test also keeps clamp's lower bound from passing its upper one, which would be
    // undefined.
    if (max - min <= halfShown * 2) return (min + max) / 2;
    return std::clamp(center, min + halfShown, max - halfShown);
}

}  // namespace

void View::Declare(Fields<View>& fields) {
    fields("halfHeight", &View::halfHeight);
    fields("center", &View::center);
    fields("follows", &View::follows).Optional();
    fields("isLimited", &View::isLimited);
    fields.State(&View::limits);
    fields.State(&View::grading);
    fields.State(&View::bloom);
    fields("blur", &View::blur);
    fields("aberration", &View::aberration);
    fields("fullScreenLook", &View::fullScreenLook);
}

View::View() : picture_(std::make_shared<ViewPicture>(*this)) {}

void View::Created() {
    views.push_back(this);
}

void View::Enabled() {
    Renderer::DrawAllNextFrame();
}

void View::Disabled() {
    Renderer::DrawAllNextFrame();
}

SpritePtr View::Picture() const {
    return Sprite::Of(picture_->GetTexture());
}

void View::Destroyed() {
    std::erase(views, this);
    DrawOrder::Changed();
}

std::span<View* const> View::All() {
    return views;
}

float View::PixelsPerUnit() const {
    const Vec2 screen = Screen::Size();
    // On a screen of 2400 by 1080 a halfHeight of 270 gives 2 pixels; 0 gives the smaller of 1.25
    // and 1.
    if (halfHeight > 0) return screen.y / (halfHeight * 2);
    return std::min(screen.x / 1920, screen.y / 1080);
}

Bounds View::Shown() const {
    const Vec2 half = Screen::Size() / (PixelsPerUnit() * 2);
    const Object* followed = follows.Get();
    Vec2 middle = followed != nullptr ? followed->Rect().WorldPosition() : center;
    if (isLimited)
        middle = {Limited(middle.x, half.x, limits.min.x, limits.max.x),
                  Limited(middle.y, half.y, limits.min.y, limits.max.y)};
    return {middle - half, middle + half};
}

Transform View::ToPixels() const {
    const float scale = PixelsPerUnit();
    const Vec2 corner = Shown().min * scale;
    return {scale, 0, -corner.x, 0, scale, -corner.y};
}

Vec2 View::ToWorld(Vec2 pixel) const {
    return ToPixels().Inverse().Apply(pixel);
}

Vec2 View::ToScreen(Vec2 worldPoint) const {
    return ToPixels().Apply(worldPoint);
}
