/*
 * Measures how loud a recording seems to the ear, in the manner of ITU-R BS.1770, and raises
 * recordings without letting them exceed a ceiling. For measuring, samples pass two filters, their
 * power is gathered in short steps, and overlapping blocks of four steps are averaged or searched
 * for the strongest. Raising multiplies the samples and, if a peak is then too high, turns the
 * surroundings of that peak down smoothly.
 */
#include "tools/sound/Loudness.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <numbers>

namespace {

// A second-order filter with fixed factors.
struct Biquad {
    double b0, b1, b2, a1, a2;
    // What the filter remembers of earlier samples, so each channel needs a filter of its own and
    // its samples in order.
    double s1 = 0, s2 = 0;
    double Step(double x) {
        const double y = b0 * x + s1;
        s1 = b1 * x - a1 * y + s2;
        s2 = b2 * x - a2 * y;
        return y;
    }
};

// The head in front of the ear lifts high tones.
Biquad Head(int rate) {
    // The tangent keeps the corner at the same frequency whatever the rate, as long as it lies
    // below half of it.
    const double k = std::tan(std::numbers::pi * 1681.974450955533 / rate);
    const double q = 0.7071752369554196;
    // About 1.585, the 4 decibels that high tones gain.
    const double high = std::pow(10, 3.999843853973347 / 20);
    const double band = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// Deep tones count for less.
Biquad Depth(int rate) {
    const double k = std::tan(std::numbers::pi * 38.13547087602444 / rate);
    const double q = 0.5003270373238773;
    const double a0 = 1 + k / q + k * k;
    // The first three factors add up to 0, so a constant offset in the samples dies away.
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The power in each step of that many seconds, as the ear weighs it. One channel counts like two equal ones, since both
// loudspeakers play it.
std::vector<double> Powers(const Recording& recording, double stepSeconds) {
    const auto step = static_cast<size_t>(stepSeconds * recording.rate);
    // Rounded up: 10000 samples in steps of 4800 make 3. The last step holds 400 samples but is
    // still divided by 4800, as if silence followed.
    std::vector<double> powers((recording.Size() + step - 1) / step);
    const double share = recording.channels.size() == 1 ? 2 : 1;
    for (const std::vector<float>& channel : recording.channels) {
        Biquad head = Head(recording.rate);
        Biquad depth = Depth(recording.rate);
        for (size_t i = 0; i < channel.size(); i++) {
            const double value = depth.Step(head.Step(channel[i]));
            powers[i / step] += value * value * share / static_cast<double>(step);
        }
    }
    return powers;
}

double ToDecibels(double power) {
    // The logarithm of 0 has no finite value, so no power at all is Silence, which is also the
    // floor for the rest.
    return power <= 0 ? Loudness::Silence : std::max(Loudness::Silence, -0.691 + 10 * std::log10(power));
}

// Each block is four steps long and begins one step after the last.
std::vector<double> Blocks(const std::vector<double>& powers) {
    constexpr size_t Long = 4;
    std::vector<double> blocks;
    for (size_t i = 0; i < powers.size(); i++) {
        // Only whole blocks count, so 10 steps give 7. The first is kept even when it is short,
        // with its missing steps as silence, so that a brief sound can be measured too.
        if (i > 0 && i + Long > powers.size()) break;
        double sum = 0;
        for (size_t j = i; j < std::min(i + Long, powers.size()); j++) sum += powers[j] / Long;
        blocks.push_back(sum);
    }
    return blocks;
}

// Averages powers, not decibels. When no block is above the limit it gives 0, which ToDecibels
// turns into Silence.
double MeanAbove(const std::vector<double>& blocks, double least) {
    double sum = 0;
    int count = 0;
    for (const double block : blocks) {
        if (ToDecibels(block) <= least) continue;
        sum += block;
        count++;
    }
    return count == 0 ? 0 : sum / count;
}

}  // namespace

float Recording::Peak() const {
    float peak = 0;
    for (const auto& channel : channels) {
        for (const float value : channel) peak = std::max(peak, std::abs(value));
    }
    return peak;
}

double Loudness::Average(const Recording& recording) {
    const std::vector<double> blocks = Blocks(Powers(recording, 0.1));
    const double all = ToDecibels(MeanAbove(blocks, Silence));
    // Leaves out pauses, which would make the whole seem quieter. With half the blocks at -20 and
    // half at -50, the first mean is about -23, the limit about -33, and the result -20.
    return ToDecibels(MeanAbove(blocks, all - 10));
}

double Loudness::Strongest(const Recording& recording) {
    // Blocks of 0.2 seconds, half as long as in Average, so a short burst isn't thinned out by
    // what surrounds it.
    const std::vector<double> blocks = Blocks(Powers(recording, 0.05));
    return blocks.empty() ? Silence : ToDecibels(*std::ranges::max_element(blocks));
}

void Mastering::Raise(Recording& recording, double decibels, bool isLoop) {
    const auto factor = static_cast<float>(std::pow(10, decibels / 20));
    for (auto& channel : recording.channels) {
        for (float& value : channel) value *= factor;
    }
    if (recording.Peak() <= Ceiling) return;

    // How far each sample has to come down; the least of its neighbourhood, smoothed over the same neighbourhood, is
    // low enough everywhere and has no corners that one could hear.
    const auto size = static_cast<ptrdiff_t>(recording.Size());
    // 5 milliseconds, 240 samples at 48000. Short sounds get less, so that an index before the
    // start, moved by one length, lands inside the recording.
    const ptrdiff_t reach = std::min<ptrdiff_t>(recording.rate / 200, size / 2 - 1);
    const auto wanted = [&](ptrdiff_t i) {
        const auto start = static_cast<ptrdiff_t>(recording.loopStart);
        if ((i < 0 && (!isLoop || start > 0)) || (i >= size && !isLoop)) return 1.0f;
        // What one hears next to the ends of a loop: with 1000 samples and a loop from 200, 1003
        // is sample 203. The last sample comes before the first only when the loop begins at 0.
        const auto at = static_cast<size_t>(i < 0 ? i + size : i < size ? i : start + (i - size) % (size - start));
        float peak = Ceiling;
        for (const auto& channel : recording.channels) peak = std::max(peak, std::abs(channel[at]));
        return Ceiling / peak;
    };
    std::vector<float> least;  // of the neighbourhood of i, from -reach on
    // Values rise from front to back, so the front is the least of the last 2 * reach + 1 samples.
    // A sample with a later one as low behind it can never be the least again and is dropped.
    std::deque<std::pair<ptrdiff_t, float>> lowest;
    for (ptrdiff_t i = -2 * reach; i < size + 2 * reach; i++) {
        const float value = wanted(i);
        while (!lowest.empty() && lowest.back().second >= value) lowest.pop_back();
        lowest.emplace_back(i, value);
        while (lowest.front().first < i - 2 * reach) lowest.pop_front();
        if (i >= 0) least.push_back(lowest.front().second);
    }
    // A running mean of 2 * reach + 1 entries. The neighbourhood of each of them contains sample
    // i, so none is above what i needs, and neither is their mean. A lone peak is approached over
    // 2 * reach samples, 10 milliseconds at full reach. All entries are gathered before this loop
    // changes samples that `wanted` reads.
    double sum = 0;
    for (ptrdiff_t i = 0; i < 2 * reach; i++) sum += least[static_cast<size_t>(i)];
    for (ptrdiff_t i = 0; i < size; i++) {
        sum += least[static_cast<size_t>(i + 2 * reach)];
        const auto gain = static_cast<float>(sum / static_cast<double>(2 * reach + 1));
        for (auto& channel : recording.channels) channel[static_cast<size_t>(i)] *= gain;
        sum -= least[static_cast<size_t>(i)];
    }
}
