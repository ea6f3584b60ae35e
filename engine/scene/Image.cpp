#include "engine/scene/Image.h"

#include <algorithm>
#include <array>

#include "engine/graphics/Painter.h"
#include "engine/scene/Object.h"

namespace {

// What is stretched begins and ends in the middle of a pixel, so that its neighbours' colours stay out.
constexpr float Inset = 0.499f;

// Where a picture is cut for slicing along one axis, and where the cuts come to lie in the box: the borders keep their
// size as long as both fit. Lengths in the picture are pixels.
struct Cuts {
    std::array<float, 4> picture;
    std::array<float, 4> box;
    float density;

    Cuts(float pictureLength, float boxLength, float first, float last, float density) : density(density) {
        picture = {0, first, pictureLength - last, pictureLength};
        const float borders = (first + last) / density;
        const float scale = (borders > boxLength ? boxLength / borders : 1) / density;
        box = {0, first * scale, boxLength - last * scale, boxLength};
    }
    // The part of the picture that fills one of the three parts of the box.
    Vec2 Part(size_t part) const {
        const bool isStretched = (box[part + 1] - box[part]) * density > picture[part + 1] - picture[part];
        const float inset = isStretched ? Inset : 0;
        return {picture[part] + inset, picture[part + 1] - inset};
    }
    // Back from a place in the box to the one in the picture.
    float ToPicture(float at) const {
        for (size_t i = 0; i < 3; i++)
            if (at < box[i + 1] || i == 2) {
                const float length = box[i + 1] - box[i];
                return length <= 0 ? picture[i] : picture[i] + (at - box[i]) / length * (picture[i + 1] - picture[i]);
            }
        return at;
    }
};

}  // namespace

void Image::Declare(Fields<Image>& fields) {
    fields("sprite", &Image::sprite_).Optional();
    fields("sliced", &Image::sliced_);
    fields("hitAlpha", &Image::hitAlpha_);
}

void Image::SetSprite(SpritePtr sprite) {
    if (sprite_ == sprite) return;
    sprite_ = std::move(sprite);
    Redraw();
}

void Image::UseNativeSize() {
    if (sprite_ != nullptr && sprite_->texture != nullptr) Rect().SetSize(sprite_->Size());
}

void Image::UseNativeSizeAndPivot() {
    if (sprite_ == nullptr || sprite_->texture == nullptr) return;
    Rect().SetSize(sprite_->Size());
    Rect().SetPivot(sprite_->pivot);
}

void Image::SetSliced(bool sliced) {
    if (sliced_ == sliced) return;
    sliced_ = sliced;
    Redraw();
}

bool Image::HitTest(Vec2 point) const {
    if (hitAlpha_ <= 0 || sprite_ == nullptr || sprite_->texture == nullptr) return true;
    const Bounds bounds = sprite_->Around(Rect().LocalBounds());
    const Vec2 size = bounds.Size();
    const Vec2 at{point.x - bounds.min.x, bounds.max.y - point.y};
    const Sprite& sprite = *sprite_;
    const bool hasBorders = sliced_;
    const float density = sprite.texture->Density();
    const Vec2 pixels = sprite.pixels.Size();
    const Cuts across(pixels.x, size.x, hasBorders ? sprite.left : 0, hasBorders ? sprite.right : 0, density);
    const Cuts down(pixels.y, size.y, hasBorders ? sprite.top : 0, hasBorders ? sprite.bottom : 0, density);
    const Vec2 pixel = sprite.pixels.min + Vec2{across.ToPicture(at.x), down.ToPicture(at.y)};
    return sprite.texture->AlphaAt(static_cast<int>(pixel.x), static_cast<int>(pixel.y)) >= hitAlpha_;
}

void Image::Paint(Painter& painter) {
    const Bounds bounds = Rect().LocalBounds();
    if (sprite_ == nullptr) {
        painter.Box(bounds);
        return;
    }
    if (sprite_->texture == nullptr) return;
    if (sliced_)
        PaintSlices(painter, sprite_->Around(bounds));
    else
        painter.Box(*sprite_->texture, sprite_->pixels, sprite_->Around(bounds));
}

void Image::PaintSlices(Painter& painter, const Bounds& bounds) const {
    const Sprite& sprite = *sprite_;
    const Vec2 size = bounds.Size();
    const float density = sprite.texture->Density();
    const Cuts across(sprite.pixels.Size().x, size.x, sprite.left, sprite.right, density);
    const Cuts down(sprite.pixels.Size().y, size.y, sprite.top, sprite.bottom, density);
    for (size_t row = 0; row < 3; row++) {
        for (size_t column = 0; column < 3; column++) {
            const Vec2 x = across.Part(column), y = down.Part(row);
            const Bounds pixels{sprite.pixels.min + Vec2{x.x, y.x}, sprite.pixels.min + Vec2{x.y, y.y}};
            const Bounds box{{bounds.min.x + across.box[column], bounds.max.y - down.box[row + 1]},
                             {bounds.min.x + across.box[column + 1], bounds.max.y - down.box[row]}};
            if (box.Size().x > 0 && box.Size().y > 0) painter.Box(*sprite.texture, pixels, box);
        }
    }
}
