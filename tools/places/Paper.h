#pragma once

#include <cairo.h>

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

#include "engine/core/Vec2.h"
#include "tools/art/Rgb.h"

// A picture that is drawn with vector shapes: a cairo surface and its pen. Lengths are in units of the map, y down.
class Paper {
  public:
    Paper(int width, int height, float density);
    ~Paper();
    Paper(const Paper&) = delete;
    Paper& operator=(const Paper&) = delete;

    cairo_t* Pen() const { return pen_; }
    int PixelWidth() const { return cairo_image_surface_get_width(surface_); }
    int PixelHeight() const { return cairo_image_surface_get_height(surface_); }
    float Density() const { return density_; }

    void SetColor(Rgb color, float alpha = 1) { cairo_set_source_rgba(pen_, color.r, color.g, color.b, alpha); }
    void Ellipse(Vec2 center, Vec2 radius);  // adds to the path
    // Lays a picture (pixels as the packs hold them, of this paper's density) with its upper left corner at a place.
    void Lay(const std::vector<uint32_t>& pixels, int width, int height, Vec2 corner, float alpha = 1);
    // The same by the pen's present scale, one pixel a unit.
    void LayScaled(const std::vector<uint32_t>& pixels, int width, int height, Vec2 corner);
    // Fills the path with copies of another paper, side by side.
    void FillWith(const Paper& pattern);
    // Lays another paper over this one; `color` alone where it is given, in the shape of the other.
    void Lay(const Paper& other, float alpha = 1);
    void LayShape(const Paper& other, Rgb color, float alpha);

    bool WritePng(const std::filesystem::path& file) const;
    // As the packs hold them: red lowest, multiplied by alpha.
    std::vector<uint32_t> Pixels() const;

  private:
    cairo_surface_t* surface_;
    cairo_t* pen_;
    float density_;
};
