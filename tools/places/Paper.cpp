/*
 * Wraps a cairo surface and a pen that is scaled to units of the map. Shapes are drawn in those
 * units, while most ways of laying one picture on another switch to plain pixels for the moment,
 * so that nothing is resampled. Pixels cross between cairo's order of colors and that of the packs
 * on the way in and on the way out.
 */
#include "tools/places/Paper.h"

#include <cmath>

namespace {

// Cairo keeps blue lowest, the packs red.
uint32_t SwapRedAndBlue(uint32_t pixel) {
    // Alpha and green stay: 0xff112233 becomes 0xff332211. Doing it twice gives the first value
    // again, so one function serves both directions.
    return (pixel & 0xff00ff00) | (pixel >> 16 & 0xff) | (pixel & 0xff) << 16;
}

// The caller has to destroy the surface.
cairo_surface_t* ToSurface(const std::vector<uint32_t>& pixels, int width, int height) {
    cairo_surface_t* picture = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    // Cairo gives the stride in bytes and may pad rows, so it can't be replaced by the width.
    const int stride = cairo_image_surface_get_stride(picture) / 4;
    auto* to = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(picture));
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) to[y * stride + x] = SwapRedAndBlue(pixels[static_cast<size_t>(y) * width + x]);
    }
    // Cairo has to be told that its memory was written to directly.
    cairo_surface_mark_dirty(picture);
    return picture;
}

}  // namespace

// Sizes are rounded to whole pixels: 101 units at a density of 1.5 make 152 pixels.
Paper::Paper(int width, int height, float density)
    : surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(std::lround(width * density)),
                                          static_cast<int>(std::lround(height * density)))),
      pen_(cairo_create(surface_)),
      density_(density) {
    cairo_scale(pen_, density, density);
    cairo_set_line_cap(pen_, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(pen_, CAIRO_LINE_JOIN_ROUND);
}

// Each handle is given back once, which is why a paper can't be copied.
Paper::~Paper() {
    cairo_destroy(pen_);
    cairo_surface_destroy(surface_);
}

// A unit circle is added under a stretched scale. Restoring brings the old scale back but keeps
// the path, so a later stroke has the same width all around. Neither radius may be 0, as cairo
// refuses such a scale.
void Paper::Ellipse(Vec2 center, Vec2 radius) {
    cairo_save(pen_);
    cairo_translate(pen_, center.x, center.y);
    cairo_scale(pen_, radius.x, radius.y);
    cairo_new_sub_path(pen_);
    cairo_arc(pen_, 0, 0, 1, 0, 2 * 3.14159265);
    cairo_close_path(pen_);
    cairo_restore(pen_);
}

void Paper::Lay(const std::vector<uint32_t>& pixels, int width, int height, Vec2 corner, float alpha) {
    if (width <= 0 || height <= 0) return;
    cairo_surface_t* picture = ToSurface(pixels, width, height);
    cairo_save(pen_);
    cairo_identity_matrix(pen_);
    // Rounding to a whole pixel keeps the picture sharp: 10.3 at a density of 1.5 is 15.45, so it
    // starts at 15.
    cairo_set_source_surface(pen_, picture, std::round(corner.x * density_), std::round(corner.y * density_));
    cairo_paint_with_alpha(pen_, alpha);
    cairo_restore(pen_);
    cairo_surface_destroy(picture);
}

void Paper::LayScaled(const std::vector<uint32_t>& pixels, int width, int height, Vec2 corner) {
    if (width <= 0 || height <= 0) return;
    cairo_surface_t* picture = ToSurface(pixels, width, height);
    // The picture stays the pen's source after this, so a color has to be set again before the
    // next shape.
    cairo_set_source_surface(pen_, picture, corner.x, corner.y);
    cairo_paint(pen_);
    cairo_surface_destroy(picture);
}

// The path keeps its place when the scale is dropped. Copies are counted from the paper's corner,
// not from the shape, so neighboring shapes filled alike join without a seam.
void Paper::FillWith(const Paper& pattern) {
    cairo_save(pen_);
    cairo_identity_matrix(pen_);
    cairo_set_source_surface(pen_, pattern.surface_, 0, 0);
    cairo_pattern_set_extend(cairo_get_source(pen_), CAIRO_EXTEND_REPEAT);
    cairo_pattern_set_filter(cairo_get_source(pen_), CAIRO_FILTER_NEAREST);
    cairo_fill(pen_);
    cairo_restore(pen_);
}

void Paper::Lay(const Paper& other, float alpha) {
    cairo_save(pen_);
    cairo_identity_matrix(pen_);
    // Pixel lies on pixel from the upper left corner; a paper of another density isn't scaled to
    // fit.
    cairo_set_source_surface(pen_, other.surface_, 0, 0);
    cairo_paint_with_alpha(pen_, alpha);
    cairo_restore(pen_);
}

void Paper::LayShape(const Paper& other, Rgb color, float alpha) {
    cairo_save(pen_);
    cairo_identity_matrix(pen_);
    SetColor(color, alpha);
    // Only the alpha of the other paper counts here; its colors are ignored.
    cairo_mask_surface(pen_, other.surface_, 0, 0);
    cairo_restore(pen_);
}

bool Paper::WritePng(const std::filesystem::path& file) const {
    return cairo_surface_write_to_png(surface_, file.c_str()) == CAIRO_STATUS_SUCCESS;
}

std::vector<uint32_t> Paper::Pixels() const {
    // Drawing that cairo still holds back has to reach the memory before it is read.
    cairo_surface_flush(surface_);
    const int width = PixelWidth();
    const int height = PixelHeight();
    const int stride = cairo_image_surface_get_stride(surface_) / 4;
    const auto* from = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface_));
    std::vector<uint32_t> pixels(static_cast<size_t>(width) * height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++)
            pixels[static_cast<size_t>(y) * width + x] = SwapRedAndBlue(from[y * stride + x]);
    }
    return pixels;
}
