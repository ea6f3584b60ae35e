#include "tools/art/FewColors.h"

#include <algorithm>
#include <bit>
#include <queue>
#include <unordered_map>
#include <unordered_set>

namespace {

// By how much a colour may miss the true one, in steps of a channel. Nobody sees so little.
constexpr uint8_t Unseen = 3;

// Eight channels: a pixel's, and those of the same place in the dyed picture, if there is one.
using ColorPair = uint64_t;
using Channels [[gnu::vector_size(8)]] = uint8_t;

struct Shade {
    ColorPair color = 0;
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

Group Measure(const std::vector<Shade>& shades, int channels, size_t from, size_t to) {
    uint64_t sums[8] = {}, squares[8] = {}, count = 0;
    for (size_t i = from; i < to; i++) {
        count += shades[i].count;
        for (int channel = 0; channel < 8; channel++) {
            const auto value = static_cast<uint32_t>(shades[i].Channel(channel));
            sums[channel] += static_cast<uint64_t>(value) * shades[i].count;
            squares[channel] += static_cast<uint64_t>(value * value) * shades[i].count;
        }
    }
    Group group{from, to};
    for (int channel = 0; channel < channels; channel++) {
        const double weight = channel < 4 ? 2 : 1;  // the dyed picture is seen less often
        const auto sum = static_cast<double>(sums[channel]);
        const double spread = (static_cast<double>(squares[channel]) - sum * sum / static_cast<double>(count)) * weight;
        if (spread <= group.spread) continue;
        group.spread = spread;
        group.channel = channel;
    }
    return group;
}

// Cuts a group where its middle lies.
std::pair<Group, Group> Split(std::vector<Shade>& shades, int channels, const Group& group) {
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
    return {Measure(shades, channels, group.from, at), Measure(shades, channels, at, group.to)};
}

ColorPair Average(const std::vector<Shade>& shades, const Group& group) {
    uint64_t sums[8] = {};
    uint64_t count = 0;
    for (size_t i = group.from; i < group.to; i++) {
        for (int channel = 0; channel < 8; channel++) {
            sums[channel] += static_cast<uint64_t>(shades[i].Channel(channel)) * shades[i].count;
        }
        count += shades[i].count;
    }
    ColorPair color = 0;
    for (int channel = 0; channel < 8; channel++) color |= (sums[channel] + count / 2) / count << (channel * 8);
    return color;
}

// By how much two colours differ in each channel.
Channels Apart(ColorPair a, ColorPair b) {
    const auto one = std::bit_cast<Channels>(a), other = std::bit_cast<Channels>(b);
    return one > other ? one - other : other - one;
}

uint8_t Difference(ColorPair a, ColorPair b) {
    const Channels apart = Apart(a, b);
    uint8_t largest = 0;
    for (int channel = 0; channel < 8; channel++) largest = std::max(largest, apart[channel]);
    return largest;
}

// Gives a pixel the colour of one of those already drawn around it, if that one is close enough to the true colour.
ColorPair Continue(const std::vector<ColorPair>& pixels, size_t at, size_t width, ColorPair chosen) {
    const ColorPair wanted = pixels[at];
    const size_t column = at % width;
    const Channels allowed = Channels{} + std::max(Difference(chosen, wanted), Unseen);
    const auto suits = [&](ColorPair color) {
        return color != 0 && std::bit_cast<uint64_t>(Apart(color, wanted) > allowed) == 0;
    };
    if (column > 0 && suits(pixels[at - 1])) return pixels[at - 1];
    if (at < width) return chosen;
    const size_t above = at - width;
    if (suits(pixels[above])) return pixels[above];
    if (column > 0 && suits(pixels[above - 1])) return pixels[above - 1];
    if (column + 1 < width && suits(pixels[above + 1])) return pixels[above + 1];
    return chosen;
}

// Chooses the colours and draws with them.
void Reduce(std::vector<ColorPair>& pixels, int channels, size_t width, size_t most) {
    std::unordered_map<ColorPair, uint32_t> counts;
    uint32_t* count = nullptr;  // of the colour before, which is often this one, too
    ColorPair last = 0;
    for (const ColorPair pixel : pixels) {
        if (!pixel) continue;
        if (pixel != last) count = &counts[last = pixel];
        ++*count;
    }
    if (counts.size() <= most) return;
    std::vector<Shade> shades;
    shades.reserve(counts.size());
    for (const auto& [color, count] : counts) shades.push_back({color, count});
    std::sort(shades.begin(), shades.end(), [](const Shade& a, const Shade& b) { return a.color < b.color; });

    std::priority_queue<Group> groups;
    groups.push(Measure(shades, channels, 0, shades.size()));
    while (groups.size() < most && groups.top().spread > 0) {
        const Group largest = groups.top();
        groups.pop();
        const auto [low, high] = Split(shades, channels, largest);
        groups.push(low);
        groups.push(high);
    }
    std::unordered_map<ColorPair, ColorPair> chosen;
    chosen.reserve(shades.size());
    for (; !groups.empty(); groups.pop()) {
        const ColorPair color = Average(shades, groups.top());
        for (size_t i = groups.top().from; i < groups.top().to; i++) chosen[shades[i].color] = color;
    }
    last = 0;
    ColorPair color = 0;
    for (size_t i = 0; i < pixels.size(); i++) {
        if (!pixels[i]) continue;
        if (pixels[i] != last) color = chosen[last = pixels[i]];
        pixels[i] = Continue(pixels, i, width, color);
    }
}

// The next colour that hardly differs.
uint32_t Beside(uint32_t color, int step) {
    const int shift = step % 3 * 8;
    return (color >> shift & 255) > 0 ? color - (1u << shift) : color + (1u << shift);
}

// Two places that differ in the dyed picture only must differ in the first one as well.
void Separate(std::vector<ColorPair>& pixels) {
    std::unordered_map<ColorPair, uint32_t> known;
    std::unordered_set<uint32_t> taken;
    for (ColorPair& pixel : pixels) {
        if (!pixel) continue;
        const auto [found, isNew] = known.try_emplace(pixel, static_cast<uint32_t>(pixel));
        for (int step = 0; isNew && !taken.insert(found->second).second; step++) {
            found->second = Beside(found->second, step);
        }
        pixel = pixel >> 32 << 32 | found->second;
    }
}

}  // namespace

void UseFewColors(std::vector<uint32_t>& pixels, int width, size_t most) {
    std::vector<ColorPair> colors(pixels.begin(), pixels.end());
    Reduce(colors, 4, static_cast<size_t>(width), most);
    std::transform(colors.begin(), colors.end(), pixels.begin(),
                   [](ColorPair color) { return static_cast<uint32_t>(color); });
}

void UseFewColors(std::vector<uint32_t>& pixels, std::vector<uint32_t>& dyed, int width) {
    constexpr size_t Most = 254;
    std::vector<ColorPair> colors(pixels.size());
    for (size_t i = 0; i < colors.size(); i++) colors[i] = static_cast<ColorPair>(dyed[i]) << 32 | pixels[i];
    Reduce(colors, 8, static_cast<size_t>(width), Most);
    Separate(colors);
    for (size_t i = 0; i < colors.size(); i++) {
        pixels[i] = static_cast<uint32_t>(colors[i]);
        dyed[i] = static_cast<uint32_t>(colors[i] >> 32);
    }
}
