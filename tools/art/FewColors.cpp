#include "FewColors.h"

#include <algorithm>
#include <cstdlib>
#include <queue>
#include <unordered_map>

namespace {

// By how much a colour may miss the true one, in steps of a channel. Nobody sees so little.
constexpr int Unseen = 3;

struct Shade {
    uint32_t color = 0;
    uint32_t count = 0;
    int Channel(int channel) const { return static_cast<int>(color >> (channel * 8) & 255); }
};

// A group of similar shades that will be one colour.
struct Group {
    size_t from = 0;
    size_t to = 0;
    int channel = 0;    // in which they differ most
    double spread = 0;  // how much would be lost by making them one
    bool operator<(const Group& other) const { return spread < other.spread; }
};

Group Measure(const std::vector<Shade>& shades, size_t from, size_t to) {
    Group group{from, to};
    for (int channel = 0; channel < 4; channel++) {
        double sum = 0;
        double squares = 0;
        double count = 0;
        for (size_t i = from; i < to; i++) {
            const double value = shades[i].Channel(channel);
            sum += value * shades[i].count;
            squares += value * value * shades[i].count;
            count += shades[i].count;
        }
        const double spread = squares - sum * sum / count;
        if (spread <= group.spread) continue;
        group.spread = spread;
        group.channel = channel;
    }
    return group;
}

// Cuts a group where its middle lies.
std::pair<Group, Group> Split(std::vector<Shade>& shades, const Group& group) {
    double sum = 0;
    double count = 0;
    for (size_t i = group.from; i < group.to; i++) {
        sum += static_cast<double>(shades[i].Channel(group.channel)) * shades[i].count;
        count += shades[i].count;
    }
    const double middle = sum / count;
    const auto begin = shades.begin() + static_cast<ptrdiff_t>(group.from);
    const auto end = shades.begin() + static_cast<ptrdiff_t>(group.to);
    const auto cut =
        std::partition(begin, end, [&](const Shade& shade) { return shade.Channel(group.channel) <= middle; });
    const size_t at = static_cast<size_t>(cut - shades.begin());
    return {Measure(shades, group.from, at), Measure(shades, at, group.to)};
}

uint32_t Average(const std::vector<Shade>& shades, const Group& group) {
    uint64_t sums[4] = {};
    uint64_t count = 0;
    for (size_t i = group.from; i < group.to; i++) {
        for (int channel = 0; channel < 4; channel++) {
            sums[channel] += static_cast<uint64_t>(shades[i].Channel(channel)) * shades[i].count;
        }
        count += shades[i].count;
    }
    uint32_t color = 0;
    for (int channel = 0; channel < 4; channel++) {
        color |= static_cast<uint32_t>((sums[channel] + count / 2) / count) << (channel * 8);
    }
    return color;
}

int Difference(uint32_t a, uint32_t b) {
    int largest = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        largest = std::max(largest, std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)));
    }
    return largest;
}

// Gives a pixel the colour of one of those already drawn around it, if that one is close enough to the true colour.
uint32_t Continue(const std::vector<uint32_t>& pixels, size_t at, size_t width, uint32_t chosen) {
    const uint32_t wanted = pixels[at];
    const size_t column = at % width;
    const int allowed = std::max(Difference(chosen, wanted), Unseen);
    const auto suits = [&](uint32_t color) { return color != 0 && Difference(color, wanted) <= allowed; };
    if (column > 0 && suits(pixels[at - 1])) return pixels[at - 1];
    if (at < width) return chosen;
    const size_t above = at - width;
    if (suits(pixels[above])) return pixels[above];
    if (column > 0 && suits(pixels[above - 1])) return pixels[above - 1];
    if (column + 1 < width && suits(pixels[above + 1])) return pixels[above + 1];
    return chosen;
}

}  // namespace

void UseFewColors(std::vector<uint32_t>& pixels, int width, size_t most) {
    std::unordered_map<uint32_t, uint32_t> counts;
    for (const uint32_t pixel : pixels) {
        if (pixel) counts[pixel]++;
    }
    if (counts.size() <= most) return;
    std::vector<Shade> shades;
    shades.reserve(counts.size());
    for (const auto& [color, count] : counts) shades.push_back({color, count});
    std::sort(shades.begin(), shades.end(), [](const Shade& a, const Shade& b) { return a.color < b.color; });

    std::priority_queue<Group> groups;
    groups.push(Measure(shades, 0, shades.size()));
    while (groups.size() < most && groups.top().spread > 0) {
        const Group largest = groups.top();
        groups.pop();
        const auto [low, high] = Split(shades, largest);
        groups.push(low);
        groups.push(high);
    }
    std::unordered_map<uint32_t, uint32_t> chosen;
    chosen.reserve(shades.size());
    for (; !groups.empty(); groups.pop()) {
        const uint32_t color = Average(shades, groups.top());
        for (size_t i = groups.top().from; i < groups.top().to; i++) chosen[shades[i].color] = color;
    }
    for (size_t i = 0; i < pixels.size(); i++) {
        if (pixels[i]) pixels[i] = Continue(pixels, i, static_cast<size_t>(width), chosen[pixels[i]]);
    }
}
