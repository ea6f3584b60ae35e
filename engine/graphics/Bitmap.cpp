/*
 * Turns packed pictures into pixels in memory and back into PNG. Decode picks the reader by the
 * leading form of the bytes; both readers check the size before they unpack and return a text that
 * is empty on success. PNG keeps colours apart from alpha while a Bitmap holds them multiplied, so
 * pixels are converted on the way in and, unless all are opaque, on the way out.
 */
#include "engine/graphics/Bitmap.h"

#include <png.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "engine/core/Log.h"
#include "engine/core/QuickPicture.h"

namespace {

// Packed bytes can't grow to more than this many times their size when they are unpacked.
constexpr int64_t LargestGrowth = 1032;

uint32_t Premultiply(uint32_t pixel) {
    const uint32_t alpha = pixel >> 24;
    if (alpha == 255) return pixel;
    // Two channels at once; the division by 255 is exact with rounding.
    const auto times = [alpha](uint32_t channels) {
        // Each channel has 16 bits to itself, and 255 * 254 plus the rounding still fits, so
        // nothing spills into its neighbour. 200 at alpha 128 gives 25728, then 25828 >> 8 = 100.
        const uint32_t product = channels * alpha + 0x800080;
        return (product + (product >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
    };
    // Red and blue go together, green goes alone to leave room for its product, and alpha stays as
    // it is.
    return times(pixel & 0xff00ff) | (times(pixel >> 8 & 0xff) << 8) | alpha << 24;
}

uint32_t Unmultiply(uint32_t pixel) {
    const uint32_t alpha = pixel >> 24;
    // With alpha 0 the colour is lost and there is nothing to divide by.
    if (alpha == 255 || alpha == 0) return alpha == 0 ? 0 : pixel;
    uint32_t result = alpha << 24;
    // Rounding can't be undone entirely: 200 at alpha 128 was stored as 100 and comes back as 199.
    // The cap holds colours that exceed their alpha.
    for (int shift = 0; shift < 24; shift += 8)
        result |= std::min<uint32_t>(((pixel >> shift & 0xff) * 255 + alpha / 2) / alpha, 255) << shift;
    return result;
}

// An empty text for success, else what is wrong.
std::string DecodePng(const Blob& bytes, Bitmap& into) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (png_image_begin_read_from_memory(&image, bytes.view.data(), bytes.view.size()) == 0) return image.message;
    const int64_t width = image.width, height = image.height;
    // A PNG pixel takes at least one bit, hence the 8: 1000 bytes can unpack to 1032000 at most,
    // enough for 8256000 pixels. IsSound comes first, so the product can't overflow.
    if (!Bitmap::IsSound(width, height) || width * height / 8 > static_cast<int64_t>(bytes.Size()) * LargestGrowth) {
        // Leaving between begin and finish means freeing the reader here; png_image_finish_read
        // does that itself.
        png_image_free(&image);
        return fmt::format("its size of {} x {} can't be right", width, height);
    }
    image.format = PNG_FORMAT_RGBA;
    into.pixels.resize(static_cast<size_t>(width * height));
    if (png_image_finish_read(&image, nullptr, into.pixels.data(), 0, nullptr) == 0) return image.message;
    for (uint32_t& pixel : into.pixels) pixel = Premultiply(pixel);
    into.width = static_cast<int>(width);
    into.height = static_cast<int>(height);
    return {};
}

std::string DecodeQuick(const Blob& bytes, Bitmap& into) {
    const auto layout = QuickPicture::ReadLayout(bytes.view);
    if (!layout || !Bitmap::IsSound(layout->width, layout->height)) return "its size can't be right";
    auto pixels = QuickPicture::Unpack(bytes.view);
    if (!pixels) return "its pixels are damaged";
    // These pixels are taken as they come, without Premultiply.
    into = {layout->width, layout->height, std::move(*pixels)};
    return {};
}

}  // namespace

bool Bitmap::IsSound(int64_t width, int64_t height) {
    // The sides are checked before they are multiplied, which keeps the product small. Both limits
    // count: 16384 x 4096 passes, 16384 x 16384 doesn't.
    return width > 0 && height > 0 && std::max(width, height) <= LargestSide && width * height <= MostPixels;
}

Bitmap Bitmap::Decode(const Blob& bytes, std::string_view source) {
    Bitmap bitmap;
    const std::string fault = QuickPicture::Is(bytes.view) ? DecodeQuick(bytes, bitmap) : DecodePng(bytes, bitmap);
    if (fault.empty()) return bitmap;
    Log::Error("[Bitmap] The picture {} can't be read: {}", source, fault);
    // A new, empty bitmap, as the reader may have filled part of the other one before it failed.
    return {};
}

std::string Bitmap::ToPng() const {
    if (!*this) return {};
    // Pictures of the screen need no change, and no second buffer.
    std::vector<uint32_t> straight;
    if (!std::ranges::all_of(pixels, [](uint32_t pixel) { return pixel >> 24 == 255; })) {
        straight.resize(pixels.size());
        std::ranges::transform(pixels, straight.begin(), Unmultiply);
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound for the buffer; writing replaces it with the true size, and only that much is
    // copied into the result.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    // Not cleared first: most of it is never touched.
    const auto png = std::make_unique_for_overwrite<char[]>(size);
    if (png_image_write_to_memory(&image, png.get(), &size, 0, (straight.empty() ? pixels : straight).data(), 0,
                                  nullptr) == 0) {
        Log::Error("[Bitmap] A picture can't be written: {}", image.message);
        return {};
    }
    return {png.get(), size};
}
