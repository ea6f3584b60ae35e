/*
 * Keeps drawn glyphs in parts of shared pages, so that each shape of a letter is drawn once while
 * it stays in use. Find() stamps what it returns with the present round. When too many pixels are
 * used, BeginRoundIfFull() starts a new round, and its next call frees whatever wasn't asked for
 * in between.
 */
#include "engine/text/GlyphCache.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace {

// Four bytes a pixel: 32 MB. A screen full of outlined Chinese takes some 2 MB.
constexpr int64_t MaxPixels = 8 << 20;

struct Key {
    uint32_t face, number;
    uint16_t size, shift, boldness, stroke;
    bool operator==(const Key&) const = default;
};

struct KeyHash {
    size_t operator()(const Key& key) const {
        uint64_t hash = (uint64_t{key.face} << 32 | key.number) * 0x9E3779B97F4A7C15u;
        hash ^= uint64_t{key.size} << 48 | uint64_t{key.shift} << 32 | uint64_t{key.boldness} << 16 | key.stroke;
        hash *= 0xD6E8FEB86659FD93u;
        return hash ^ (hash >> 32);
    }
};

std::unordered_map<Key, GlyphCache::Glyph, KeyHash> glyphs;
int64_t pixelsUsed = 0;
int64_t pixelsKept = 0;  // at the end of the last round
int presentRound = 0;
bool isSweepDue = false;

// Counts in 64ths of a pixel, so that keys compare exactly: 12.25 becomes 784. Sixteen bits hold
// values from 0 to just under 1024.
uint16_t ToKey(float pixels) {
    return static_cast<uint16_t>(std::lround(pixels * 64));
}

GlyphCache::Glyph Place(const GlyphPicture& picture) {
    GlyphCache::Glyph glyph;
    glyph.left = static_cast<float>(picture.left);
    glyph.top = static_cast<float>(picture.top);
    // A glyph without cover, such as a space, takes no part but is still remembered.
    if (picture.cover.empty()) return glyph;
    glyph.part = Pages::AllocatePart(picture.width, picture.height);
    if (!glyph.part) return glyph;
    static std::vector<uint32_t> pixels;
    pixels.resize(picture.cover.size());
    // Repeats the cover in all four bytes: 0x80 becomes 0x80808080.
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = picture.cover[i] * 0x01010101u;
    Pages::WritePart(glyph.part, pixels.data());
    pixelsUsed += picture.width * picture.height;
    return glyph;
}

void SweepUnused() {
    for (auto glyph = glyphs.begin(); glyph != glyphs.end();) {
        const Pages::Part& part = glyph->second.part;
        if (glyph->second.round == presentRound) {
            ++glyph;
            continue;
        }
        if (part) {
            pixelsUsed -= part.width * part.height;
            Pages::FreePart(part);
        }
        glyph = glyphs.erase(glyph);
    }
    pixelsKept = pixelsUsed;
}

}  // namespace

const GlyphCache::Glyph& GlyphCache::Find(const FontFace& face, uint32_t number, const GlyphDrawer::Shape& shape) {
    const Key key{face.Id(), number, ToKey(shape.size), ToKey(shape.shift), ToKey(shape.boldness), ToKey(shape.stroke)};
    const auto [found, isNew] = glyphs.try_emplace(key);
    if (isNew) found->second = Place(GlyphDrawer::Draw(face, number, shape));
    found->second.round = presentRound;
    return found->second;
}

// After true, the caller must ask Find() again for all it still shows, or the next call frees it.
// With 9,000,000 pixels used and none kept, a sweep falls due; if it leaves 5,000,000, the next
// one waits until more than 10,000,000 are used.
bool GlyphCache::BeginRoundIfFull() {
    if (isSweepDue) SweepUnused();
    // What is shown at once may be more than the limit: then only a further growth counts.
    isSweepDue = pixelsUsed > std::max(MaxPixels, pixelsKept * 2);
    if (isSweepDue) ++presentRound;
    return isSweepDue;
}

// Coarser sizes mean fewer separate glyphs: 13.3 becomes 13.25, 64.4 becomes 64, and nothing goes
// below 1.
float GlyphCache::RoundSize(float size) {
    const float step = size < 64 ? 0.25f : 1;
    return std::max(std::round(size / step) * step, 1.0f);
}

void GlyphCache::Clear() {
    for (const auto& [key, glyph] : glyphs)
        if (glyph.part) Pages::FreePart(glyph.part);
    glyphs.clear();
    pixelsUsed = pixelsKept = 0;
    isSweepDue = false;
}
