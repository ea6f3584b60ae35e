/*
 * Turns one clay, as already seen from the camera, into coloured pixels with contour lines. The
 * constructor does the work that no dye can change: it finds colour, light and eyelids of each
 * seen pixel, and then where lines run and how strong they are. Paint can then be called with one
 * dye after another; it fills in the surfaces and draws the lines over them, a second time with
 * closed eyes if there are any. Depths grow towards the viewer, and `unit_` turns the sculpture's
 * measures into pixels.
 */
#include "tools/art/ClayBrush.h"

#include <algorithm>
#include <cmath>
#include <memory>

namespace {

constexpr float JointDepth = 5.0f;  // a step of this depth begins to show a line
constexpr float HemStrength = 0.7f;
constexpr float WidestLine = 1.5f;  // times its usual width
// From the upper left and the front, and of a length of nearly 1, so that its product with a
// normal runs from about -1 to 1.
constexpr Vec3 Light{-0.42f, 0.70f, 0.58f};

// Rises from 0 to 1 and is level at both ends: a quarter of the way gives 0.16, half of it 0.5.
// The two limits must differ, as their distance is divided by.
float SmoothStep(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

Four SmoothStep(float from, float to, Four value) {
    const Four t = Clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

// How far the pixels around one are from it, worked out once.
struct Distances {
    static constexpr int Reach = 24;
    // Each row is longer by Together, because several values are loaded at once and a load that
    // starts at the last distance reads on beyond it.
    float values[2 * Reach + 1][2 * Reach + 1 + Together];  // by y and x, the one in the middle

    Distances() {
        for (int y = -Reach; y <= Reach; y++) {
            for (int x = -Reach; x <= Reach + Together; x++)
                values[y + Reach][x + Reach] = std::sqrt(static_cast<float>(x * x + y * y));
        }
    }
    // Points into a row, so that the distances to the right of it can be read on from there.
    // Neither offset may go beyond Reach.
    const float* From(int dx, int dy) const { return &values[dy + Reach][dx + Reach]; }
};
const Distances KnownDistances;

}  // namespace

ClayBrush::ClayBrush(const Sculpture::Clay& clay, const ClaySight& sight, const ClaySight* root, const Shadows& shadows,
                     int index, float unit)
    : clay_(clay), sight_(sight), root_(root), shadows_(shadows), index_(index), unit_(unit) {
    for (int y = 0; y < sight_.height; y++) {
        for (int x = 0; x < sight_.width; x += Together) FindSurfaces(x, y);
    }
    if (!lids_.empty()) {  // lines around them take their colours
        // Lines can reach beyond the eyes, so the area grows by the widest one. It is held within
        // the clay's own picture first, and only then moved to the coordinates of the whole.
        const int reach = static_cast<int>(LineWidth * clay_.line * unit_ * WidestLine) + 1;
        eyesArea_.left = std::max(eyesArea_.left - reach, 0) + sight_.left;
        eyesArea_.bottom = std::max(eyesArea_.bottom - reach, 0) + sight_.bottom;
        eyesArea_.right = std::min(eyesArea_.right + reach, sight_.width) + sight_.left;
        eyesArea_.top = std::min(eyesArea_.top + reach, sight_.height) + sight_.bottom;
    }
    if (clay_.line > 0) FindLines();
}

// Of some neighbouring pixels.
void ClayBrush::FindSurfaces(int x, int y) {
    const FourInts isSeen = sight_.AreSeen(x, y);
    if (!IsAny(isSeen)) return;
    const Four light = Dot(sight_.NormalsAt(x, y), Light);
    // Narrow ranges give drawn shading with clear borders instead of a soft fall: full shade up to
    // 0.02, half light at 0.08, full light from 0.14. Reflections need a surface that nearly faces
    // the light.
    const Four lit = SmoothStep(0.02f, 0.14f, light), reflected = SmoothStep(0.90f, 0.955f, light);
    Sculpture::Place places[Together];
    sight_.FindPlaces(clay_, x, y, isSeen, places);
    for (int i = 0; i < Together; i++) {
        if (!isSeen[i]) continue;
        const auto& piece = clay_.pieces[sight_.PieceAt(x + i, y)];
        Sculpture::Ink ink{piece.color};
        // Each marking works on the ink that the one before has left, and those of the whole clay
        // come after those of the piece.
        for (const auto& marking : piece.markings) marking(places[i], ink);
        for (const auto& marking : clay_.markings) marking(places[i], ink);
        const auto at = static_cast<uint32_t>(y * sight_.width + x + i);
        Surface lighted{ink.color};
        // What glows takes neither shade nor shadow. For the rest, shine is a share of the light,
        // so there is none in a shadow.
        if (!clay_.glows) {
            lighted.lit = shadows_.FallOn(index_, x + i, y) ? 0 : lit[i];
            lighted.shine = lighted.lit * reflected[i] * 0.85f;
        }
        surface_.push_back({at, ink.isFlat ? Surface{ink.color, 1, 0, true} : lighted});
        // An eye's pixel is kept twice: open among the surfaces, and in the lid's colour for the
        // sleeping picture.
        if (!ink.isEye) continue;
        lighted.color = ink.lid;
        lids_.push_back({at, ink.isLidFlat ? Surface{ink.lid, 1, 0, true} : lighted});
        // Right and top lie one past the last pixel, hence the + 1.
        eyesArea_ = {std::min(eyesArea_.left, x + i), std::min(eyesArea_.bottom, y),
                     std::max(eyesArea_.right, x + i + 1), std::max(eyesArea_.top, y + 1)};
    }
}

// How strong the lines are at each pixel, and from which other one they take their colour.
struct ClayBrush::Strokes {
    std::vector<float> strengths;
    std::unique_ptr<int32_t[]> sources;

    // Sources start without values. That is enough because a strength above 0 is stored together
    // with its source, and a source is used only where the strength is above 0.
    explicit Strokes(size_t size) : strengths(size), sources(std::make_unique_for_overwrite<int32_t[]>(size)) {}
};

void ClayBrush::FindLines() {
    const auto size = static_cast<uint32_t>(sight_.width * sight_.height);
    // The extra room lets a load or store of several pixels start at the last one.
    Strokes strokes(size + Together);
    // The outermost pixels are left out, since EdgeAt looks at all four neighbours.
    for (int y = 1; y + 1 < sight_.height; y++) {
        for (int x = 1; x + 1 < sight_.width; x++) {
            if (!sight_.IsSeen(x, y)) continue;
            const Edge edge = EdgeAt(x, y);
            if (edge == Edge::None) continue;
            const float strength = edge == Edge::Seam ? 0.8f : EdgeStrength(x, y);
            if (strength > 0.02f) DrawAround(x, y, edge, strength, strokes);
        }
    }
    for (uint32_t at = 0; at < size; at++) {
        if (strokes.strengths[at] > 0)
            lines_.push_back({at, static_cast<uint32_t>(strokes.sources[at]), strokes.strengths[at]});
    }
}

// Lines lie on what is behind the edge, never on the shape that they belong to.
void ClayBrush::DrawAround(int x, int y, Edge edge, float strength, Strokes& strokes) const {
    const Vec3 normal = sight_.NormalAt(x, y);
    const float depth = sight_.DepthAt(x, y);
    // A full line covers only what lies at least half a joint's depth further back, which spares
    // the rounding of the shape itself. A seam has no such step, so anything further back will do.
    const float behind = edge == Edge::Seam ? depth : depth - JointDepth * unit_ * 0.5f;
    const float width = LineWidth * clay_.line * unit_;
    // Lines are heavier below and on the side away from the light.
    const float heavy =
        edge == Edge::Seam ? width * 0.55f : width * (1 + 0.28f * std::clamp(normal.x * 0.6f - normal.y, -1.0f, 1.0f));
    // A line of 2 covers pixels at a distance of 1 fully, at 2 by half and at 3 not at all, so a
    // reach of 3 is enough. Beyond the table's Reach nothing is drawn.
    const int reach = std::min(static_cast<int>(heavy) + 1, Distances::Reach);
    const int32_t source = y * sight_.width + x;
    const int fromX = std::max(x - reach, 0), toX = std::min(x + reach, sight_.width - 1);
    for (int ty = std::max(y - reach, 0); ty <= std::min(y + reach, sight_.height - 1); ty++) {
        const float* away = KnownDistances.From(fromX - x, ty - y);
        for (int tx = fromX; tx <= toX; tx += Together) {
            const size_t at = static_cast<size_t>(ty) * sight_.width + tx;
            const Four cover = Clamp(heavy + 0.5f - LoadFour<Four>(away + (tx - fromX)), 0.0f, 1.0f) * strength;
            const Four before = LoadFour<Four>(&strokes.strengths[at]);
            // Where lines overlap the strongest counts; they are not added up. The second
            // condition shuts out pixels beyond toX, which are loaded only because they come in
            // groups and may belong to the next row.
            FourInts isStronger = (cover > before) & (Ahead <= static_cast<float>(toX - tx));
            if (!IsAny(isStronger)) continue;
            const Four there = sight_.DepthsAt(tx, ty);
            FourInts takesLine = there < behind;
            // A seam must not spread over its own group, whose surface also falls away from the
            // edge. Pixels on which nothing is seen may still take it.
            if (edge == Edge::Seam) {
                for (int i = 0; i < Together; i++) {
                    if (there[i] > ClaySight::Nowhere && GroupAt(tx + i, ty) == GroupAt(x, y)) takesLine[i] = 0;
                }
            }
            isStronger &= takesLine;
            // Pixels that don't take the line get their old values back, so writing the whole
            // group changes nothing else.
            StoreFour(&strokes.strengths[at], isStronger ? cover : before);
            StoreFour(&strokes.sources[at],
                      isStronger ? FourInts{} + source : LoadFour<FourInts>(&strokes.sources[at]));
        }
    }
}

// A full edge ends the search at once, as it outranks a seam; after a seam the other neighbours
// are still tried. Clay that melts has no seams, and only the nearer of two groups reports one, so
// that it isn't drawn from both sides.
ClayBrush::Edge ClayBrush::EdgeAt(int x, int y) const {
    Edge edge = Edge::None;
    const float depth = sight_.DepthAt(x, y);
    for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        const float next = sight_.DepthAt(x + dx, y + dy);
        if (next < depth - JointDepth * unit_) return Edge::Full;
        if (clay_.melt == 0 && next < depth && GroupAt(x + dx, y + dy) != GroupAt(x, y)) edge = Edge::Seam;
    }
    return edge;
}

// How strongly the edge of the shape at this point is drawn: not at all where it grows out of its root.
float ClayBrush::EdgeStrength(int x, int y) const {
    // The root has a picture area of its own, so it is asked in the coordinates of the whole.
    const float root = root_ ? root_->Find(x + sight_.left, y + sight_.bottom) : ClaySight::Nowhere;
    if (root == ClaySight::Nowhere) return 1;
    const float gap = (sight_.DepthAt(x, y) - root) / unit_;
    if (clay_.hasHem) return std::max(HemStrength, SmoothStep(0.1f, 0.5f, gap));
    // The gap is in units. A fused shape has no line up to 1.75, half of one at 3.375 and a full
    // one from 5 on; others have theirs in full from 0.5. A hem never falls below HemStrength.
    return clay_.isFused ? SmoothStep(JointDepth * 0.35f, JointDepth, gap) : SmoothStep(0.1f, 0.5f, gap);
}

void ClayBrush::Fill(const std::vector<Spot>& spots, const Studio::Dye& dye, std::vector<Pixel>& pixels) const {
    for (const auto& [at, surface] : spots) {
        Rgb color = surface.color;
        if (dye && !surface.isFlat) {
            // The dye gets a place in the whole picture, in units, so its pattern keeps its size
            // at another scale and runs on from one clay to the next.
            const int x = static_cast<int>(at % sight_.width) + sight_.left;
            const int y = static_cast<int>(at / sight_.width) + sight_.bottom;
            color = dye(color, Vec2{static_cast<float>(x), static_cast<float>(y)} / unit_);
        }
        // Shade and shine come after the dye, so that they are worked out from the dyed colour.
        if (surface.lit < 1) color = Mix(Shaded(color), color, surface.lit);
        if (surface.shine > 0) color = Mix(color, Lit(color), surface.shine);
        pixels[at] = Pixel{color.r, color.g, color.b, 1};
    }
}

ClayBrush::Painting ClayBrush::Paint(const Studio::Dye& dye) const {
    Painting painting;
    painting.pixels.resize(static_cast<size_t>(sight_.width) * sight_.height);
    Fill(surface_, dye, painting.pixels);
    // The copy is made before any line is drawn: lines take their colour from the pixels, and
    // those around closed eyes must take the lid's. Without eyes `asleep` stays empty.
    if (!lids_.empty()) {
        painting.asleep = painting.pixels;
        Fill(lids_, dye, painting.asleep);
        DrawLines(painting.asleep);
    }
    DrawLines(painting.pixels);
    return painting;
}

void ClayBrush::DrawLines(std::vector<Pixel>& pixels) const {
    // Hence two rounds: all colours are read before the first pixel is changed.
    std::vector<Pixel> colors;  // lines take those beside them, not those of other lines
    colors.reserve(lines_.size());
    for (const Line& line : lines_) {
        const Pixel& source = pixels[line.source];
        const Rgb color = Contour({source[0], source[1], source[2]});
        colors.push_back(Pixel{color.r, color.g, color.b, 1});
    }
    for (size_t i = 0; i < lines_.size(); i++) {
        Pixel& pixel = pixels[lines_[i].at];
        // Alpha is blended along with the colour, so a line of strength 0.4 on an empty pixel
        // leaves an alpha of 0.4 and colours scaled to match.
        pixel = pixel * (1 - lines_[i].strength) + colors[i] * lines_[i].strength;
    }
}
