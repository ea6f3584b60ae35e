#pragma once

#include <cairo.h>

#include <cstdint>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Vec2.h"

// The sheet on which one frame of an effect is drawn. Its units are those of the effect's script; the origin is the
// middle, y up.
class EffectPaper {
  public:
    EffectPaper(int width, int height, float fineness);
    ~EffectPaper();
    EffectPaper(const EffectPaper&) = delete;
    EffectPaper& operator=(const EffectPaper&) = delete;

    int Width() const { return width_; }  // pixels
    int Height() const { return height_; }
    float Fineness() const { return fineness_; }

    cairo_t* Pen() const { return pen_; }

    // Draws what is known by its colour at each point of a square around `center`, whose half side is `reach`. `light`
    // is the share that is added to what lies behind in place of covering it.
    template <class ColorAt>
    void Fill(Vec2 center, float reach, float light, ColorAt colorAt) {
        cairo_surface_flush(surface_);
        const Vec2 middle{static_cast<float>(width_) / 2, static_cast<float>(height_) / 2};
        const int left = Clip(middle.x + (center.x - reach) * fineness_, width_);
        const int right = Clip(middle.x + (center.x + reach) * fineness_ + 1, width_);
        const int top = Clip(middle.y - (center.y + reach) * fineness_, height_);
        const int bottom = Clip(middle.y - (center.y - reach) * fineness_ + 1, height_);
        for (int y = top; y < bottom; y++) {
            for (int x = left; x < right; x++) {
                const Vec2 pixel{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                const Color color = colorAt(Vec2{pixel.x - middle.x, middle.y - pixel.y} / fineness_);
                if (color.a > 0.002f) Cover(pixels_[static_cast<size_t>(y) * width_ + x], color, light);
            }
        }
        cairo_surface_mark_dirty(surface_);
    }

    // In the form that the packs want: red lowest.
    std::vector<uint32_t> Take() const;

  private:
    static int Clip(float at, int end) {
        return at < 0 ? 0 : at > static_cast<float>(end) ? end : static_cast<int>(at);
    }
    static void Cover(uint32_t& pixel, const Color& color, float light);

    int width_, height_;
    float fineness_;
    std::vector<uint32_t> pixels_;
    cairo_surface_t* surface_;
    cairo_t* pen_;
};
