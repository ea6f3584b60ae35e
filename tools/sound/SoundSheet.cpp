/*
 * Draws a sheet of spectrograms for the sounds in a pack and prints a line of measurements for
 * them. Draw picks entries by name, reads and pictures them in parallel, then prints the lines and
 * fills the sheet in the archive's order. Picture takes one window of samples per column, runs
 * Transform on it and colours the strengths with ColorOf. SeamOf is asked for music, to compare
 * the jump at the loop with the signal around it.
 */
#include "tools/sound/SoundSheet.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <cstdio>
#include <numbers>

#include "engine/core/Archive.h"
#include "tools/art/Contact.h"
#include "tools/art/Rgb.h"
#include "tools/builder/ContentBuilder.h"
#include "tools/builder/Pack.h"
#include "tools/builder/Parallel.h"
#include "tools/sound/AudioFiles.h"
#include "tools/sound/Loudness.h"

namespace {

constexpr int Cell = 240;
// Must stay a power of two for Transform. At 32000 samples a second, one step of the spectrum is
// 32000 / 1024 = 31.25 Hz.
constexpr size_t Window = 1024;

using Spectrum = std::vector<std::complex<float>>;

// The fast Fourier transform, in place; the size is a power of two.
void Transform(Spectrum& values) {
    const size_t size = values.size();
    // Puts the values into bit-reversed order: j counts up from its highest bit, so with 8 values
    // i = 1, 2, 3 meets j = 4, 2, 6. Swapping only when i < j keeps a pair from being swapped
    // back.
    for (size_t i = 1, j = 0; i < size; i++) {
        size_t bit = size / 2;
        for (; (j & bit) != 0; bit /= 2) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(values[i], values[j]);
    }
    for (size_t length = 2; length <= size; length *= 2) {
        const auto turn = std::polar(1.0f, -2 * std::numbers::pi_v<float> / static_cast<float>(length));
        for (size_t start = 0; start < size; start += length) {
            std::complex<float> factor = 1;
            for (size_t i = start; i < start + length / 2; i++) {
                const auto other = values[i + length / 2] * factor;
                values[i + length / 2] = values[i] - other;
                values[i] += other;
                factor *= turn;
            }
        }
    }
}

// Dark blue for silence, over red and yellow to white.
uint32_t ColorOf(float decibels) {
    constexpr Rgb Steps[] = {Rgb::Of(0x14122e), Rgb::Of(0x4a2a7a), Rgb::Of(0xc2405a), Rgb::Of(0xf7a83c),
                             Rgb::Of(0xfffbe0)};
    // The 0.999 keeps step at 3 at most, so that step + 1 is still in the table. -35 dB gives 0.5
    // * 4 = 2, the middle colour.
    const float place = std::clamp((decibels + 70) / 70, 0.0f, 0.999f) * 4;
    const auto step = static_cast<size_t>(place);
    const Rgb color = Mix(Steps[step], Steps[step + 1], place - static_cast<float>(step));
    const auto channel = [](float value) { return static_cast<uint32_t>(value * 255); };
    return 0xff000000 | channel(color.b) << 16 | channel(color.g) << 8 | channel(color.r);
}

// Pitches stand as far apart as one hears them, from 40 Hz up.
std::vector<uint32_t> Picture(const Recording& recording) {
    constexpr int Size = Cell - 8;
    std::vector<uint32_t> pixels(static_cast<size_t>(Size) * Size, ColorOf(-70));
    const std::vector<float>& samples = recording.channels[0];
    Spectrum values(Window);
    for (int x = 0; x < Size; x++) {
        const auto from = static_cast<size_t>(static_cast<double>(samples.size()) * x / Size);
        for (size_t i = 0; i < Window; i++) {
            const float part = static_cast<float>(i) / Window;
            const float window = 0.5f - 0.5f * std::cos(2 * std::numbers::pi_v<float> * part);
            // Writes all values anew, since Transform left the last column's spectrum in them;
            // beyond the end there is silence.
            values[i] = from + i < samples.size() ? samples[from + i] * window : 0;
        }
        Transform(values);
        for (int y = 0; y < Size; y++) {
            // The bottom row is 40 Hz, the top one nearly 16000. At 24000 samples a second the top
            // rows lie above half the rate, so they all show the last useful bin, 512.
            const float hz = 40 * std::pow(400.0f, static_cast<float>(Size - 1 - y) / Size);
            const auto bin =
                std::min(static_cast<size_t>(hz * Window / static_cast<float>(recording.rate)), Window / 2);
            // A sine of full strength reaches about a quarter of Window: half is lost to the
            // fading, half to the mirrored frequency. So 4 / Window brings it to 0 dB. The tiny
            // addend keeps the logarithm finite in silence.
            const float level = 20 * std::log10(std::abs(values[bin]) * 4 / Window + 1e-6f);
            pixels[static_cast<size_t>(y) * Size + static_cast<size_t>(x)] = ColorOf(level);
        }
    }
    return pixels;
}

// How much more the signal jumps from its last sample to where it goes on than it does elsewhere near them.
float SeamOf(const Recording& recording) {
    float most = 0;
    for (const auto& channel : recording.channels) {
        constexpr size_t Near = 2000;
        // Both stretches of 2000 samples must fit without overlapping; shorter channels are left
        // out, and with none left the result is 0.
        if (channel.size() < recording.loopStart + 2 * Near) continue;
        float usual = 1e-4f;
        for (size_t i = 1; i < Near; i++) {
            const size_t next = recording.loopStart + i;
            usual = std::max({usual, std::abs(channel[next] - channel[next - 1]),
                              std::abs(channel[channel.size() - i] - channel[channel.size() - i - 1])});
        }
        // A jump of 0.2 where the largest usual one is 0.05 gives 4; up to 1, the seam is no
        // rougher than its surroundings.
        most = std::max(most, std::abs(channel[recording.loopStart] - channel.back()) / usual);
    }
    return most;
}

}  // namespace

bool SoundSheet::Draw(const std::filesystem::path& file, const std::vector<std::string>& names) {
    constexpr int SoundPack = 3;
    const auto archive = Archive::Open(ContentBuilder::Folders::Find().packs / (Pack::NameOf(SoundPack) + ".zip"));
    if (!archive) return false;
    std::vector<std::string> chosen;
    for (const std::string& name : archive->List()) {
        const auto isNamed = [&](const std::string& part) { return name.find(part) != std::string::npos; };
        const bool isSound = name.starts_with("sfx-") || name.starts_with("bgm/");
        if (isSound && (names.empty() || std::ranges::any_of(names, isNamed))) chosen.push_back(name);
    }
    if (chosen.empty()) {
        std::puts("the packs hold no such sounds");
        return false;
    }
    // Sized beforehand, so that the parallel runs write only to their own places.
    std::vector<std::vector<uint32_t>> pictures(chosen.size());
    std::vector<std::string> lines(chosen.size());
    Parallel::ForEach(chosen.size(), [&](size_t i) {
        const Recording sound = AudioFiles::Read(archive->Read(chosen[i]).view);
        if (sound.Size() == 0) return;
        pictures[i] = Picture(sound);
        lines[i] = fmt::format("{:40} {:7.2f} s {:6.1f} dB {:6.1f} dB peak {:5.2f}{}", chosen[i], sound.Seconds(),
                               Loudness::Strongest(sound), Loudness::Average(sound), sound.Peak(),
                               chosen[i].starts_with("bgm/") ? fmt::format("  seam {:.2f}", SeamOf(sound)) : "");
    });
    // 40 sounds give the root of 64: 8 columns and 5 rows. Beyond 360 the sheet stays 24 wide and
    // just grows downwards.
    const int columns = std::clamp(static_cast<int>(std::ceil(std::sqrt(chosen.size() * 1.6))), 1, 24);
    Contact sheet(Cell, columns, static_cast<int>(chosen.size()));
    for (size_t i = 0; i < chosen.size(); i++) {
        std::puts(lines[i].c_str());
        if (!pictures[i].empty()) sheet.PutFitted(static_cast<int>(i), pictures[i], Cell - 8, Cell - 8);
    }
    return sheet.Write(file);
}
