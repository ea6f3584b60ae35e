/*
 * Packs sprites into one picture and writes down where they lie. Arrange chooses the places and
 * the size of the whole, on which Pixels, Picture and WriteList rely, so it must run after the
 * last Add and before them. Places are kept by the sprites' order of adding, not by the order of
 * packing.
 */
#include "tools/art/SpriteSheet.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/core/QuickPicture.h"
#include "tools/art/FewColors.h"

namespace {

constexpr int Gap = 1;  // so that no sprite shows its neighbour's edge

}  // namespace

// Rows of falling height, as wide as the whole is high.
void SpriteSheet::Arrange() {
    std::vector<size_t> order(sprites_.size());
    std::iota(order.begin(), order.end(), 0);
    // Stable, so sprites of equal height keep their order and the layout repeats from run to run.
    std::stable_sort(order.begin(), order.end(),
                     [&](size_t a, size_t b) { return sprites_[a].height > sprites_[b].height; });
    double area = 0;
    int widest = 0;
    for (const Sprite& sprite : sprites_) {
        area += static_cast<double>(sprite.width + Gap) * (sprite.height + Gap);
        widest = std::max(widest, sprite.width);
    }
    // Aims at a square with some room for waste. Four sprites of 9 by 9 cover 400 with their gaps,
    // and the root of 460 gives 21: two fit in a row, at 0 and 10, the third starts a row at y =
    // 10, and the whole is 19 by 19.
    const int limit = std::max(widest, static_cast<int>(std::sqrt(area * 1.15)));
    places_.assign(sprites_.size(), {});
    width_ = height_ = 0;
    int x = 0;
    int y = 0;
    int row = 0;
    for (const size_t i : order) {
        const Sprite& sprite = sprites_[i];
        if (x > 0 && x + sprite.width > limit) {
            x = 0;
            y += row + Gap;
            row = 0;
        }
        places_[i] = {x, y};
        row = std::max(row, sprite.height);
        width_ = std::max(width_, x + sprite.width);
        height_ = std::max(height_, y + sprite.height);
        x += sprite.width + Gap;
    }
}

std::vector<uint32_t> SpriteSheet::Pixels() const {
    // Starts all zero, so gaps and unused ends of rows stay transparent.
    std::vector<uint32_t> pixels(static_cast<size_t>(width_) * height_);
    for (size_t i = 0; i < sprites_.size(); i++) {
        const Sprite& sprite = sprites_[i];
        for (int y = 0; y < sprite.height; y++) {
            std::copy_n(sprite.pixels.begin() + static_cast<ptrdiff_t>(y) * sprite.width, sprite.width,
                        pixels.begin() + static_cast<ptrdiff_t>(places_[i].y + y) * width_ + places_[i].x);
        }
    }
    return pixels;
}

std::string SpriteSheet::Picture() const {
    std::vector<uint32_t> pixels = Pixels();
    UseFewColors(pixels, width_);
    return QuickPicture::Pack(pixels.data(), width_, height_);
}

void SpriteSheet::WriteList(JsonWriter& out, const std::string& pictureName) const {
    out.BeginObject().Key("picture").Value(pictureName).Key("sprites").BeginObject();
    for (size_t i = 0; i < sprites_.size(); i++) {
        const Sprite& sprite = sprites_[i];
        out.Key(sprite.name).BeginArray();
        for (const int number : {places_[i].x, places_[i].y, sprite.width, sprite.height}) out.Value(number);
        // Four decimals are kept: 0.33333 is written as 0.3333.
        for (const float part : {sprite.pivot.x, sprite.pivot.y}) out.Value(std::round(part * 1e4f) / 1e4f);
        out.EndArray();
    }
    out.EndObject().EndObject();
}
