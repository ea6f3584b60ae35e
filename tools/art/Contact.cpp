/*
 * Gathers pictures into one buffer, cell by cell, and writes it as a PNG. Put copies a cell as it
 * is, PutFitted shrinks and centres a picture first and then goes through Put, and Write lays
 * everything over the ground colour at the end.
 */
#include "tools/art/Contact.h"

#include <png.h>

#include <algorithm>
#include <cmath>

#include "tools/art/Shrink.h"

namespace {

constexpr uint32_t Meadow = 0xffa6d38f;  // alpha, blue, green, red

}  // namespace

Contact::Contact(int cell, int columns, int count)
    : cell_(cell),
      columns_(columns),
      width_(cell * columns),
      height_(cell * ((count + columns - 1) / columns)),
      pixels_(static_cast<size_t>(width_) * height_) {}

void Contact::Put(int index, const std::vector<uint32_t>& pixels) {
    uint32_t* corner = &pixels_[static_cast<size_t>(index / columns_) * cell_ * width_ + index % columns_ * cell_];
    for (int y = 0; y < cell_; y++) {
        std::copy_n(&pixels[static_cast<size_t>(y) * cell_], cell_, corner + static_cast<size_t>(y) * width_);
    }
}

void Contact::PutFitted(int index, const std::vector<uint32_t>& pixels, int width, int height) {
    const float inside = static_cast<float>(cell_) * 0.92f;
    // Never enlarges. In a cell of 100, a picture of 200 by 50 shrinks to 92 by 23 and starts at 4
    // and 38.
    const float scale = std::min(1.0f, inside / static_cast<float>(std::max(width, height)));
    const int smallWidth = std::max(1, static_cast<int>(std::lround(static_cast<float>(width) * scale)));
    const int smallHeight = std::max(1, static_cast<int>(std::lround(static_cast<float>(height) * scale)));
    const auto small = Shrink(pixels, width, height, smallWidth, smallHeight);
    std::vector<uint32_t> square(static_cast<size_t>(cell_) * cell_);
    for (int y = 0; y < smallHeight; y++) {
        std::copy_n(&small[static_cast<size_t>(y) * smallWidth], smallWidth,
                    &square[static_cast<size_t>(y + (cell_ - smallHeight) / 2) * cell_ + (cell_ - smallWidth) / 2]);
    }
    Put(index, square);
}

bool Contact::Write(const std::filesystem::path& file) {
    for (uint32_t& pixel : pixels_) {
        const uint32_t rest = 255 - (pixel >> 24);
        uint32_t mixed = 0xff000000;
        for (int shift = 0; shift < 24; shift += 8) {
            // The colours already carry their alpha, so only the ground is weighted: a red of 128
            // at alpha 128 gets 143 * 127 / 255 = 71 more and becomes 199. Afterwards all is
            // opaque, and another Write changes nothing.
            mixed |= std::min(255u, (pixel >> shift & 255) + (Meadow >> shift & 255) * rest / 255) << shift;
        }
        pixel = mixed;
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width_);
    image.height = static_cast<png_uint_32>(height_);
    image.format = PNG_FORMAT_RGBA;
    return png_image_write_to_file(&image, file.c_str(), 0, pixels_.data(), 0, nullptr) != 0;
}
