/*
 * Times the unpacking of pictures of two sizes with few or many colors. The sheet is drawn and
 * packed before the loop.
 */
#include <benchmark/benchmark.h>

#include "engine/core/QuickPicture.h"

namespace {

// A sheet like a creature's: large plain areas with soft edges. `colors`: 200 as they are stored, or thousands.
std::string Sheet(int side, int colors) {
    std::vector<uint32_t> pixels(static_cast<size_t>(side) * side);
    for (int y = 0; y < side; y++) {
        for (int x = 0; x < side; x++) {
            // With 200 colors, x = 81 and y = 0 give 2 * 31 + 0 + 1 = 63, an opaque pixel of
            // 0xff000000 + 63 * 97.
            const int tone = (x / 40 * 31 + y / 40 * 17 + (x % 40 < 3 ? x % 40 : 0)) % colors;
            pixels[static_cast<size_t>(y) * side + x] =
                (x + y) % 200 < 80 ? 0 : 0xff000000u | static_cast<uint32_t>(tone) * 97;
        }
    }
    return QuickPicture::Pack(pixels.data(), side, side);
}

void UnpackPicture(benchmark::State& state) {
    const int side = static_cast<int>(state.range(0));
    const std::string bytes = Sheet(side, static_cast<int>(state.range(1)));
    for (auto _ : state) benchmark::DoNotOptimize(QuickPicture::Unpack(bytes));
    // Counts unpacked bytes, four to a pixel.
    state.SetBytesProcessed(state.iterations() * side * side * 4);
}
BENCHMARK(UnpackPicture)->Args({450, 200})->Args({450, 5000})->Args({3840, 5000})->Unit(benchmark::kMicrosecond);

}  // namespace
