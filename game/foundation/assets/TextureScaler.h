#pragma once

#include "engine/graphics/Bitmap.h"

namespace Loader {

// Gives a decoded picture another size. Textures keep no pixels once they are in graphics memory, so this works on
// what they are made from, and needs no window.
class TextureScaler {
  public:
    enum class FilterMode { Point, Bilinear };

    // Empty for an empty source, or a size that no picture can have.
    static Bitmap scaled(const Bitmap& source, int width, int height, FilterMode mode = FilterMode::Bilinear);
    static void scale(Bitmap& picture, int width, int height, FilterMode mode = FilterMode::Bilinear) {
        picture = scaled(picture, width, height, mode);
    }

  private:
    // Fills the target, sampling as the graphics processor does: at the middle of each pixel, clamped at the edges.
    static void gpu_scale(const Bitmap& source, Bitmap& target, FilterMode mode);
};

}  // namespace Loader
