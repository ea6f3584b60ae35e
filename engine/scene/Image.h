#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Graphic.h"

// Shows a sprite in its object's rectangle, tinted, stretched or in nine slices; without a sprite a plain box of its
// colour. A sprite that could not be loaded is an empty one and shows nothing.
class Image : public Registered<Image, Graphic> {
  public:
    static void Declare(Fields<Image>& fields);

    const SpritePtr& GetSprite() const { return sprite_; }
    void SetSprite(SpritePtr sprite);  // keeps the rectangle's size

    // Sprite size in pixels becomes the rectangle's size.
    void UseNativeSize();
    // Native size, and the sprite's own pivot for the rectangle; the position value stays.
    void UseNativeSizeAndPivot();

    bool IsSliced() const { return sliced_; }
    void SetSliced(bool sliced);
    // Touches count only where the picture's alpha reaches this; 0 for the whole rectangle.
    void SetHitAlpha(float alpha) { hitAlpha_ = alpha; }

    bool HitTest(Vec2 point) const override;
    void Paint(Painter& painter) override;

  private:
    void PaintSlices(Painter& painter, const Bounds& bounds) const;

    SpritePtr sprite_;
    bool sliced_ = false;
    float hitAlpha_ = 0;
};
