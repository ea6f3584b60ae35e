/*
 * Computes a square of noise and packs four kinds of it into the bytes of each pixel. MakeClouds
 * adds up several Lattices, each with twice the cells of the one before, and stretches the sum to
 * 0..1; Make does this three times and adds plain random values. All of it draws from one
 * generator with a fixed seed, so the order of the calls is part of the result. MakeTexture
 * uploads the pixels.
 */
#include "engine/graphics/Grain.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"

namespace {

// Noise of one size: random values on a grid, with smooth ways between them.
class Lattice {
  public:
    Lattice(int cells, Random& random) : cells_(cells), values_(static_cast<size_t>(cells) * cells) {
        for (float& value : values_) value = random.Float(0, 1);
    }
    // With 8 cells a pixel is 1/16 of a cell: x = 24 lies at 1.5, halfway between cells 1 and 2.
    float At(int x, int y) const {
        const float step = static_cast<float>(cells_) / Grain::Side;
        const float column = static_cast<float>(x) * step, row = static_cast<float>(y) * step;
        const int left = static_cast<int>(column), top = static_cast<int>(row);
        const float across = Smooth(column - static_cast<float>(left)), down = Smooth(row - static_cast<float>(top));
        return std::lerp(std::lerp(Cell(left, top), Cell(left + 1, top), across),
                         std::lerp(Cell(left, top + 1), Cell(left + 1, top + 1), across), down);
    }

  private:
    // Level at both ends, so that the grid doesn't show as creases.
    static float Smooth(float part) { return part * part * (3 - 2 * part); }
    // Wraps around, which is what avoids the seam: right of the last column comes the first again.
    float Cell(int x, int y) const { return values_[static_cast<size_t>(y % cells_) * cells_ + x % cells_]; }
    int cells_;
    std::vector<float> values_;
};

// Clouds: noise of several sizes, each half as strong as the one before, stretched to the whole range.
std::vector<float> MakeClouds(int cells, int sizes, bool isFolded, Random& random) {
    std::vector<float> clouds(Grain::Side * Grain::Side);
    float strength = 1;
    // 8 cells and 4 sizes give grids of 8, 16, 32 and 64 with strengths 1, 0.5, 0.25 and 0.125.
    for (int i = 0; i < sizes; i++, cells *= 2, strength /= 2) {
        const Lattice lattice(cells, random);
        for (int y = 0; y < Grain::Side; y++)
            for (int x = 0; x < Grain::Side; x++) {
                const float value = lattice.At(x, y);
                // Folded in the middle, the ways between hills and valleys become threads.
                clouds[static_cast<size_t>(y) * Grain::Side + x] +=
                    strength * (isFolded ? 1 - std::abs(value * 2 - 1) : value);
            }
    }
    // These are copies, so they hold while the values are overwritten below.
    const auto [least, most] = std::ranges::minmax(clouds);
    for (float& value : clouds) value = (value - least) / (most - least);
    return clouds;
}

// Takes 0 to 1 only; more would spill into the next byte of the pixel. 0.5 becomes 128.
uint32_t ToByte(float value) {
    return static_cast<uint32_t>(value * 255 + 0.5f);
}

}  // namespace

std::vector<uint32_t> Grain::Make() {
    Random random(20260);
    const std::vector<float> clouds = MakeClouds(8, 4, false, random);
    const std::vector<float> wide = MakeClouds(3, 3, false, random);
    const std::vector<float> threads = MakeClouds(4, 3, true, random);
    std::vector<uint32_t> pixels;
    pixels.reserve(clouds.size());
    for (size_t i = 0; i < clouds.size(); i++)
        pixels.push_back(ToByte(clouds[i]) | ToByte(random.Float(0, 1)) << 8 | ToByte(wide[i]) << 16 |
                         ToByte(threads[i]) << 24);
    return pixels;
}

uint32_t Grain::MakeTexture(int unit) {
    const std::vector<uint32_t> pixels = Make();
    uint32_t texture = 0;
    glGenTextures(1, &texture);
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, Side, Side);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Side, Side, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // Wrapping is left at its default, which repeats the picture.
    for (const GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, way, GL_LINEAR);
    // Later bindings go to unit 0 again and leave this one alone.
    glActiveTexture(GL_TEXTURE0);
    return texture;
}
