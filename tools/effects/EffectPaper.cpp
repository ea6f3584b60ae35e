/*
 * Holds one sheet of pixels that is painted in two ways: by cairo through the pen, and directly
 * through Fill. Both write to the same memory, so Fill flushes cairo before and marks the surface
 * dirty after.
 */
#include "tools/effects/EffectPaper.h"

#include <algorithm>
#include <cmath>

EffectPaper::EffectPaper(int width, int height, float fineness)
    : width_(static_cast<int>(std::lround(static_cast<float>(width) * fineness))),
      height_(static_cast<int>(std::lround(static_cast<float>(height) * fineness))),
      fineness_(fineness),
      pixels_(static_cast<size_t>(width_) * height_) {
    // Cairo draws into the vector's own memory, so the vector must never be resized while the
    // surface lives.
    surface_ = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels_.data()),
                                                   CAIRO_FORMAT_ARGB32, width_, height_, width_ * 4);
    pen_ = cairo_create(surface_);
    // From here the pen works in script units with y up. At fineness 1.5, 200 units cover 300
    // pixels.
    cairo_translate(pen_, width_ / 2.0, height_ / 2.0);
    cairo_scale(pen_, fineness, -fineness);
    cairo_set_line_cap(pen_, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(pen_, CAIRO_LINE_JOIN_ROUND);
}

EffectPaper::~EffectPaper() {
    cairo_destroy(pen_);
    cairo_surface_destroy(surface_);
}

void EffectPaper::Cover(uint32_t& pixel, const Color& color, float light) {
    const float alpha = std::min(color.a, 1.0f);
    // The part of what lies behind that is taken away. With red 1 at alpha 0.5 over a red of 100,
    // light 0 gives 127.5 + 50, stored as 178, and light 1 gives 127.5 + 100, stored as 228. At
    // light 1 the alpha behind stays as it was.
    const float covering = alpha * (1 - light);
    const float parts[] = {color.b * alpha, color.g * alpha, color.r * alpha, covering};
    uint32_t mixed = 0;
    for (int i = 0; i < 4; i++) {
        const float behind = static_cast<float>(pixel >> (i * 8) & 255);
        const float value = parts[i] * 255 + behind * (1 - covering);
        // The cap keeps a bright sum from spilling into the next channel.
        mixed |= static_cast<uint32_t>(std::min(value + 0.5f, 255.0f)) << (i * 8);
    }
    pixel = mixed;
}

std::vector<uint32_t> EffectPaper::Take() const {
    cairo_surface_flush(surface_);
    std::vector<uint32_t> pixels = pixels_;
    for (uint32_t& pixel : pixels) {
        // Swaps red and blue and leaves alpha and green: 0x80402010 becomes 0x80102040. This
        // happens on a copy, so drawing can go on afterwards.
        pixel = (pixel & 0xff00ff00) | (pixel >> 16 & 0xff) | (pixel & 0xff) << 16;
    }
    return pixels;
}
