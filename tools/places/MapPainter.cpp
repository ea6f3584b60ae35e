/*
 * Turns the tiles of a map into two papers, a lower one for the ground and the feet of things and
 * an upper one for what people pass behind. The grounds come first and leave their outlines in
 * `lying_`; the things follow in `standing_`, sorted from back to front, and the later steps and
 * the queries read both lists. Crowns that may sway are left out of the upper paper and kept as
 * pictures of their own. Tiles count y upwards but the paper counts it downwards, so y is flipped
 * wherever the two meet. Queries about places, grounds and feet need a finished Paint().
 */
#include "tools/places/MapPainter.h"

#include <algorithm>
#include <cmath>

#include "game/map/MapGeometry.h"
#include "tools/places/Foreground.h"
#include "tools/places/Noise.h"
#include "tools/places/RoomLight.h"
#include "tools/places/WayEnds.h"

namespace {

constexpr float HeadBefore = 40;  // so high into a tile reaches whoever stands on the one before it

const Rgb ShadowColor = Rgb::Of(0x1c3350);
constexpr float ShadowStrength = 0.27f;
// What is left of the colours of trees, from those in the light to those in the depth of a wood.
constexpr Rgb Shades[] = {{1, 1, 1}, {0.91f, 0.95f, 0.97f}, {0.82f, 0.89f, 0.94f}, {0.73f, 0.83f, 0.91f}};

void Shade(std::vector<uint32_t>& pixels, Rgb shade) {
    // The factors are in 256ths, so that a shift by 8 bits can replace a division: 0.91 becomes
    // 232, and a red of 200 turns into 200 * 232 >> 8 = 181. Red sits in the lowest byte, and
    // alpha is kept.
    const uint32_t parts[] = {static_cast<uint32_t>(shade.r * 256), static_cast<uint32_t>(shade.g * 256),
                              static_cast<uint32_t>(shade.b * 256)};
    // Looking at red alone is enough because only the first of `Shades` has a red of 1. A new
    // shade with full red but less green or blue would be skipped here.
    if (parts[0] == 256) return;
    for (uint32_t& pixel : pixels) {
        uint32_t shaded = pixel & 0xff000000;
        for (int i = 0; i < 3; i++) shaded |= ((pixel >> (i * 8) & 255) * parts[i] >> 8) << (i * 8);
        pixel = shaded;
    }
}

// Whether it does not stick out there, as wide things would on a slope or beside a narrow way.
bool HoldsSides(const Shoreline& edge, Vec2 foot, const GroundBook::Detail& detail) {
    constexpr float MostOut = -4;
    // Depth grows towards the inside of an outline. Both ends of the detail, taken `rise` above
    // its foot, may therefore lie outside by less than 4.
    const Vec2 middle = foot - Vec2{0, detail.rise}, side{detail.sides, 0};
    return edge.DepthAt(middle - side) > MostOut && edge.DepthAt(middle + side) > MostOut;
}

// Soft curves through the points.
void Trace(Paper& paper, const std::vector<std::vector<Vec2>>& curves) {
    cairo_t* pen = paper.Pen();
    for (const auto& curve : curves) {
        const size_t count = curve.size();
        // The curve runs through the middles between neighbouring points, and the points
        // themselves only pull at it. It starts between the last and the first one so that it
        // closes without a corner. A curve must have at least one point.
        const Vec2 start = (curve[count - 1] + curve[0]) * 0.5f;
        cairo_move_to(pen, start.x, start.y);
        Vec2 from = start;
        for (size_t i = 0; i < count; i++) {
            const Vec2 by = curve[i];
            const Vec2 to = (by + curve[(i + 1) % count]) * 0.5f;
            // Cairo knows only cubic curves. Handles at two thirds of the way to the single
            // control point give exactly the quadratic curve that is meant here.
            const Vec2 a = from + (by - from) * (2.0f / 3), b = to + (by - to) * (2.0f / 3);
            cairo_curve_to(pen, a.x, a.y, b.x, b.y, to.x, to.y);
            from = to;
        }
        cairo_close_path(pen);
    }
}

}  // namespace

MapPainter::MapPainter(const MapSource& map, const GroundBook& grounds, const ThingBook& things, float density,
                       DetailText details)
    : map_(map),
      grounds_(grounds),
      things_(things),
      details_(std::move(details)),
      bottom_(map.Width() * MapScale::Tile, map.Height() * MapScale::Tile, density),
      top_(map.Width() * MapScale::Tile, map.Height() * MapScale::Tile, density) {}

// The order matters: the grounds set `base_` and `lying_`, FindThings() needs them done only for
// the picture but fills `standing_` for all that follows, and FindSwaying() must decide before
// PaintThing() cuts the pictures. Things that move are skipped only in the last step, so they
// still cast shadows and still count as standing in front of crowns. The lists are appended to and
// not cleared, so one painter paints once.
void MapPainter::Paint(const Movers& movers) {
    PaintGrounds();
    FindThings();
    if (movers.crowns) FindSwaying();
    PaintShadows();
    for (const Standing& standing : standing_) {
        if (!movers.things.contains(standing.thing->name)) PaintThing(standing);
    }
}

std::vector<Vec2> MapPainter::FeetOf(std::string_view thing) const {
    std::vector<Vec2> feet;
    for (const Standing& standing : standing_) {
        if (standing.thing->name == thing) feet.push_back({standing.foot.x, Size().y - standing.foot.y});
    }
    return feet;
}

std::vector<Vec2> MapPainter::PlacesOn(std::string_view ground, const GroundBook::Detail& detail, int seed) const {
    std::vector<Vec2> places;
    const auto* kind = grounds_.Find(ground);
    // Before Paint() neither test can hold, and the result is empty. The same goes for a ground
    // that this map doesn't use.
    const bool isBase = kind == base_, isThere = std::ranges::find(lying_, kind, &Lying::ground) != lying_.end();
    if (!kind || (!isBase && !isThere)) return places;
    FindPlaces(*kind, detail, seed, [&](Vec2 place, int, int) { places.push_back({place.x, Size().y - place.y}); });
    return places;
}

const GroundBook::Ground& MapPainter::ShownOn(int x, int y) const {
    const Vec2 middle =
        Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(map_.Height() - y) - 0.5f} * MapScale::Tile;
    const auto lies = [middle](const Lying& lying) { return lying.outline.DepthAt(middle) > 0; };
    // Later grounds are painted over earlier ones, so the search starts at the end. Where no
    // outline holds the middle of the tile, the base shows.
    const auto uppermost = std::find_if(lying_.rbegin(), lying_.rend(), lies);
    return uppermost == lying_.rend() ? *base_ : *uppermost->ground;
}

void MapPainter::PaintGrounds() {
    const auto* base = base_ = &grounds_.Base(map_);
    for (const auto& ground : grounds_.All()) {
        if (&ground == base || !map_.Uses(ground.signs)) continue;
        // The outline asks in rows from the top, but the map counts from the bottom: with 10 rows,
        // row 0 is the map's y = 9.
        const auto covers = [&](float column, float row) {
            const auto tile = map_.At(static_cast<int>(column), map_.Height() - 1 - static_cast<int>(row));
            return ground.Covers(tile.ground, tile.under);
        };
        const auto course = ground.isSquare || ground.isClose ? Shoreline::Course::Close : Shoreline::Course::Flowing;
        const bool frays = ground.frays && !ground.isClose;
        const auto spots = frays ? WayEnds::Find(map_, grounds_, things_, ground) : std::vector<Shoreline::Spot>();
        lying_.push_back(
            {&ground, Shoreline(map_.Width(), map_.Height(), covers, ground.wobble, ground.seed, course, spots)});
    }
    PaintBase(*base);
    for (const Lying& lying : lying_) PaintBands(lying);
    KeepGroundBelow();
    // One seed counts on through the details of the base and of all grounds above it, so that two
    // details don't fall on the same places. Adding a detail moves those that come after it.
    int seed = 0;
    for (const auto& detail : base->details) Scatter(*base, detail, ++seed);
    for (const Lying& lying : lying_) {
        for (const auto& detail : lying.ground->details) Scatter(*lying.ground, detail, ++seed);
    }
    RoomLight(map_, grounds_, things_).Lay(bottom_);
}

void MapPainter::KeepGroundBelow() {
    // The light is laid on a copy, because `bottom_` still gets its details and then its own
    // light. Lighting `bottom_` here would light it twice.
    Paper ground(map_.Width() * MapScale::Tile, PaperHeight(), bottom_.Density());
    ground.Lay(bottom_);
    RoomLight(map_, grounds_, things_).Lay(ground);
    const std::vector<uint32_t> pixels = ground.Pixels();
    // The strip is measured in pixels, and the paper's rows lie one after another from the top, so
    // its lowest rows are the end of the list.
    const auto rows = static_cast<ptrdiff_t>(MapGeometry::GroundBelow * ground.Density());
    groundBelow_.assign(pixels.end() - rows * ground.PixelWidth(), pixels.end());
}

void MapPainter::PaintBase(const GroundBook::Ground& ground) {
    bottom_.SetColor(ground.bands.empty() ? Rgb{} : ground.bands[0].color);
    cairo_paint(bottom_.Pen());
    int seed = ground.seed;
    for (const auto& patch : ground.patches) {
        seed += 11;
        const auto covers = [&](float column, float row) {
            // Askew, or their edges would run along the tiles like seams.
            const float x = (0.8f * column + 0.6f * row) / patch.size,
                        y = (0.8f * row - 0.6f * column + 99) / patch.size;
            // The weights add up to 1, so the finer noise roughens the edges without shifting the
            // range that `share` is compared with. A larger share gives larger patches.
            return 0.75f * Noise::Soft(x, y, seed) + 0.25f * Noise::Soft(2.3f * x, 2.3f * y, seed + 1) < patch.share;
        };
        Trace(bottom_, Shoreline(map_.Width(), map_.Height(), covers, 12, seed).CurvesAt(0));
        bottom_.SetColor(patch.color);
        cairo_fill(bottom_.Pen());
    }
}

void MapPainter::PaintBands(const Lying& lying) {
    const GroundBook::Ground& ground = *lying.ground;
    for (const auto& band : ground.bands) {
        bottom_.SetColor(band.color);
        if (ground.isSquare) {  // runs around the tiles like a frame
            TraceTiles(ground);
            // Half of a line's width falls outside the tiles, hence the factor 2: a depth of -6
            // draws a line of 12 that reaches 6 beyond them. A depth above zero adds no frame. The
            // path is preserved because the fill below needs it again.
            cairo_set_line_width(bottom_.Pen(), -2 * std::min(band.depth, 0.0f));
            cairo_stroke_preserve(bottom_.Pen());
        } else {
            Trace(bottom_, lying.outline.CurvesAt(band.depth));
        }
        cairo_fill(bottom_.Pen());
    }
    // The pattern comes after the bands, whose colours would otherwise cover it.
    if (!ground.pattern.empty()) PaintPattern(ground);
}

void MapPainter::TraceTiles(const GroundBook::Ground& ground) {
    for (int y = 0; y < map_.Height(); y++) {
        for (int x = 0; x < map_.Width(); x++) {
            if (!ground.Covers(map_.At(x, y).ground)) continue;
            // A rectangle begins at its upper edge, which is the tile's y + 1 counted from below.
            // This only adds to the path; the caller has to fill it.
            cairo_rectangle(bottom_.Pen(), x * MapScale::Tile, PaperHeight() - (y + 1) * MapScale::Tile, MapScale::Tile,
                            MapScale::Tile);
        }
    }
}

void MapPainter::PaintPattern(const GroundBook::Ground& ground) {
    TraceTiles(ground);
    const SvgPicture& picture = Detail(ground.pattern);
    const Vec2 size = picture.Size();
    Paper pattern(static_cast<int>(size.x), static_cast<int>(size.y), bottom_.Density());
    picture.Draw(pattern, {}, size);
    bottom_.FillWith(pattern);
}

// Whether this ground is what one sees there, and nothing else near.
bool MapPainter::IsOn(const GroundBook::Ground& ground, Vec2 place, const GroundBook::Detail& detail) const {
    // Only grounds painted after this one can hide it. The base isn't in `lying_`, so for it the
    // flag stays true and all the others count; for a lying ground it turns true when the loop
    // reaches that ground.
    bool isAbove = true;
    for (const Lying& lying : lying_) isAbove = isAbove && lying.ground != &ground;
    for (const Lying& lying : lying_) {
        const float depth = lying.outline.DepthAt(place);
        if (lying.ground == &ground) {
            if (depth < detail.from || depth > detail.until) return false;
            // Picks the lower edge of a ground: 8 higher up the depth must have grown by at least
            // 5. At an upper edge it would shrink, and at a side edge it would hardly change.
            if (detail.isBelow && lying.outline.DepthAt(place - Vec2{0, 8}) < depth + 5) return false;
            if (detail.sides > 0 && !HoldsSides(lying.outline, place, detail)) return false;
            // From here on a later ground must stay `clear` away. With a clear of 6, a place 4
            // outside such a ground has depth -4 and is refused, while one 8 outside passes.
            isAbove = true;
        } else if (isAbove && depth > -detail.clear) {
            return false;
        }
    }
    return true;
}

void MapPainter::Scatter(const GroundBook::Ground& ground, const GroundBook::Detail& detail, int seed) {
    if (detail.pictures.empty()) return;
    FindPlaces(ground, detail, seed, [&](Vec2 place, int column, int row) {
        // The seeds are shifted by other amounts than in FindPlaces(), so that picture and size
        // don't depend on where in its cell the detail landed. A noise of 0.5 gives a scale of 1.
        const uint32_t chance = Noise::Hash(column, row, seed + 300);
        const float scale = 0.85f + 0.3f * Noise::At(column, row, seed + 400);
        Detail(detail.pictures[chance % detail.pictures.size()]).Stand(bottom_, place, scale, chance >> 16 & 1);
    });
}

void MapPainter::FindPlaces(const GroundBook::Ground& ground, const GroundBook::Detail& detail, int seed,
                            const std::function<void(Vec2 place, int column, int row)>& put) const {
    // The map is divided into cells of `spacing`, each with at most one place. The extra cell
    // covers the rest at the edge: 1000 / 48 gives 20 whole cells, so 21 are tried.
    const int columns = static_cast<int>(static_cast<float>(map_.Width()) * MapScale::Tile / detail.spacing) + 1;
    const int rows = static_cast<int>(static_cast<float>(map_.Height()) * MapScale::Tile / detail.spacing) + 1;
    std::vector<std::pair<Vec2, int>> found;
    for (int row = 0; row < rows; row++) {
        found.clear();
        for (int column = 0; column < columns; column++) {
            float share = detail.share;
            if (detail.clump > 0) {
                const float x = static_cast<float>(column) * detail.spacing / MapScale::Tile / detail.clump;
                const float y = static_cast<float>(row) * detail.spacing / MapScale::Tile / detail.clump;
                // Thins out the details between clumps: noise up to 0.5 leaves none, 0.6 leaves
                // 0.6 of the share, and from about 0.67 on the share is whole.
                share *= std::clamp((Noise::Soft(x, y, seed + 900) - 0.5f) * 6, 0.0f, 1.0f);
            }
            // The cheap draw comes before IsOn(), which has to measure outlines.
            if (Noise::At(column, row, seed) >= share) continue;
            const Vec2 place{(static_cast<float>(column) + Noise::At(column, row, seed + 100)) * detail.spacing,
                             (static_cast<float>(row) + Noise::At(column, row, seed + 200)) * detail.spacing};
            if (IsOn(ground, place, detail)) found.emplace_back(place, column);
        }
        // What is nearer lies over what is farther away.
        std::ranges::stable_sort(found, {}, [](const auto& it) { return it.first.y; });
        // The column travels with its place because sorting has mixed them, and the caller draws
        // its chances from column and row.
        for (const auto& [place, column] : found) put(place, column, row);
    }
}

const SvgPicture& MapPainter::Detail(const std::string& name) {
    const auto found = pictures_.find(name);
    if (found != pictures_.end()) return found->second;
    // Each picture is read once. References to it stay valid while others are added, since a
    // std::map doesn't move its elements.
    return pictures_.emplace(name, SvgPicture(details_(name), "content/places/details/" + name + ".svg")).first->second;
}

void MapPainter::FindThings() {
    const auto* way = grounds_.Find("path");
    for (const auto& [thing, x, y] : map_.Standing(grounds_, things_)) {
        const Vec2 corner{static_cast<float>(x) * MapScale::Tile,
                          static_cast<float>(PaperHeight()) - static_cast<float>(y) * MapScale::Tile};
        Vec2 astray{(Noise::At(x, y, 71) * 2 - 1) * thing->strays.x, (Noise::At(x, y, 72) * 2 - 1) * thing->strays.y};
        size_t look = (Noise::Hash(x, y, 5) >> 4) % thing->looks;
        // Nothing grows into the sight of those who walk behind it.
        if (way && way->Covers(map_.At(x, y + 1).ground)) {
            // A positive y leads down the paper, away from the way on the tile above. The look is
            // folded into the first `models` ones: with 2 of them, look 5 becomes 1. This must
            // happen before the look's height is asked for below.
            astray.y = std::abs(astray.y);
            look %= thing->models;
        }
        // Nor does a crown hang onto the head of who stands before it.
        const float room = thing->foot.y + things_.OverOf(*thing, look) - HeadBefore;
        // Limits only the way down. With a foot at 10 and an upper part that starts 38 above it,
        // room is 10 + 38 - 40 = 8, so a shift of 12 becomes 8. Without room the thing may still
        // move up.
        astray.y = std::min(astray.y, std::max(room, 0.0f));
        standing_.push_back({.thing = thing,
                             .foot = corner + Vec2{thing->foot.x, -thing->foot.y} + astray,
                             .look = look,
                             .shade = thing->sways > 0 ? ShadeOfWood(x, y) : 0});
    }
    // Flat things come first whatever their y, so that nothing upright is covered by them.
    // FindSwaying() relies on this too.
    std::stable_sort(standing_.begin(), standing_.end(), [](const Standing& a, const Standing& b) {
        if (a.thing->isFlat != b.thing->isFlat) return a.thing->isFlat;
        return a.foot.y < b.foot.y;
    });
}

// Trees are darker in the depth of a wood, and some groups of them lie in the sun.
int MapPainter::ShadeOfWood(int x, int y) const {
    int around = 0;
    for (int i = 0; i < 9; i++) {
        const auto* other = things_.Find(map_.At(x + i % 3 - 1, y + i / 3 - 1).thing);
        around += i != 4 && other && other->sways > 0;
    }
    // A tree with 8 trees around it gets 1.9, a lone one -0.5. With a noise of 0.5, which adds
    // -0.1, these round to shade 2 and to -1, which is raised to 0.
    const float depth = static_cast<float>(around) * 0.3f - 0.5f;
    const float chance = 3 * Noise::Soft(static_cast<float>(x) / 2.3f, static_cast<float>(y) / 2.3f, 73) - 1.6f;
    return std::clamp(static_cast<int>(std::lround(depth + chance)), 0, static_cast<int>(std::size(Shades)) - 1);
}

// A crown can move when nothing lies over it but other crowns that move: they are drawn in the same order.
void MapPainter::FindSwaying() {
    constexpr float Reach = 5;  // of the wind
    Foreground front(Size());
    // Goes from front to back, since whether a crown is free depends on what was decided for the
    // things before it. Flat things stand at the beginning of the list, so the first one met ends
    // the search.
    for (auto it = standing_.rbegin(); it != standing_.rend() && !it->thing->isFlat; ++it) {
        const Foreground::Laid laid{things_.Look(*it->thing, it->look), bottom_.Density(), CornerOf(*it)};
        const float crownEnds = it->foot.y - things_.OverOf(*it->thing, it->look);
        it->isSwaying = it->thing->sways > 0 && front.IsFree(laid, crownEnds, Reach);
        // A swaying crown must not block those behind it, so its lower end is passed along; for
        // anything else it is 0, the top of the paper.
        front.Cover(laid, it->isSwaying ? crownEnds : 0);
    }
}

bool MapPainter::IsHidden(Vec2 place, Vec2 foot) const {
    const Vec2 at{place.x, Size().y - place.y};
    return std::ranges::any_of(standing_, [&](const Standing& other) {
        if (other.thing->isFlat || other.foot.y <= Size().y - foot.y) return false;
        const auto& picture = things_.Look(*other.thing, other.look);
        const Vec2 pixel = (at - CornerOf(other)) * bottom_.Density();
        const int column = static_cast<int>(pixel.x), row = static_cast<int>(pixel.y);
        // The signs are tested before rounding counts, since a cast turns -0.5 into 0 and would
        // let in a pixel beside the picture. A pixel hides the place when it is at least half
        // opaque.
        return pixel.x >= 0 && pixel.y >= 0 && column < picture.width && row < picture.height &&
               picture.pixels[static_cast<size_t>(row) * picture.width + column] >> 24 > 127;
    });
}

// All at once, so that shadows that meet don't grow darker.
void MapPainter::PaintShadows() {
    Paper shadows(map_.Width() * MapScale::Tile, PaperHeight(), bottom_.Density());
    shadows.SetColor({});
    for (const Standing& standing : standing_) {
        const auto& thing = *standing.thing;
        // A width of zero or less means that the thing casts no shadow.
        if (thing.shadow.x <= 0) continue;
        shadows.Ellipse(standing.foot + Vec2{thing.shadowShift.x, -thing.shadowShift.y}, thing.shadow);
        cairo_fill(shadows.Pen());
    }
    bottom_.LayShape(shadows, ShadowColor, ShadowStrength);
}

// Where its picture begins, from the upper left of the paper.
Vec2 MapPainter::CornerOf(const Standing& standing) const {
    // `corner` is the picture's lower left, measured upwards from the foot, and the height is in
    // pixels. With density 2, a height of 120 and a corner.y of -4, the picture begins 4 - 60 =
    // -56 from the foot, so 56 above it.
    const auto& picture = things_.Look(*standing.thing, standing.look);
    return standing.foot +
           Vec2{picture.corner.x, -picture.corner.y - static_cast<float>(picture.height) / bottom_.Density()};
}

void MapPainter::PaintThing(const Standing& standing) {
    ThingBook::Picture picture = things_.Look(*standing.thing, standing.look);
    Shade(picture.pixels, Shades[standing.shade]);
    const float density = bottom_.Density();
    const Vec2 corner = CornerOf(standing);
    const float over = things_.OverOf(*standing.thing, standing.look);
    // The number of pixel rows that belong to the upper layer. If the picture begins 56 above the
    // foot and the upper part 38 above it, at density 2 that is (56 - 38) * 2 = 36 rows.
    const auto above = static_cast<int>(std::lround((standing.foot.y - over - corner.y) * density));
    const int cut = std::clamp(above, 0, picture.height);
    const bool isWhole = map_.Setting("layers") == "one";
    const auto begin = picture.pixels.begin() + static_cast<ptrdiff_t>(cut) * picture.width;
    const std::vector<uint32_t> low(begin, picture.pixels.end());
    const Vec2 middle = corner + Vec2{0, static_cast<float>(cut) / density};
    // The ground's picture goes on a little below the upper one, so that no seam shows between them.
    constexpr int Overlap = 3, OverlapOfSwaying = 6;
    // A swaying crown uncovers more of the cut as it turns and gets a wider overlap. If the map
    // has one layer, all the rows go to the ground.
    const int more = isWhole ? cut : std::min(cut, standing.isSwaying ? OverlapOfSwaying : Overlap);
    const std::vector<uint32_t> ground(begin - static_cast<ptrdiff_t>(more) * picture.width, picture.pixels.end());
    bottom_.Lay(ground, picture.width, picture.height - cut + more,
                middle - Vec2{0, static_cast<float>(more) / density});
    // Its foot stands before everything that is already on the upper layer.
    cairo_set_operator(top_.Pen(), CAIRO_OPERATOR_DEST_OUT);
    top_.Lay(low, picture.width, picture.height - cut, middle);
    // The operator stays set on the pen, so it must go back before anything else is laid on this
    // paper.
    cairo_set_operator(top_.Pen(), CAIRO_OPERATOR_OVER);
    picture.pixels.erase(begin, picture.pixels.end());
    picture.height = cut;
    if (standing.isSwaying && cut > 0 && !isWhole)
        KeepCrown(standing, std::move(picture));
    else
        top_.Lay(picture.pixels, picture.width, cut, corner);
}

// Its picture hangs from the trunk, where it turns.
void MapPainter::KeepCrown(const Standing& standing, ThingBook::Picture crown) {
    // The lower edge of the crown's picture is the cut itself, so it has no distance from the
    // place where it hangs.
    crown.corner.y = 0;
    // Where the cut falls doesn't depend on where the thing stands, so trees with the same look
    // and shade can share one picture. The index is the one the picture gets if it is new.
    const auto [place, isNew] =
        crownPlaces_.try_emplace({standing.thing, standing.look, standing.shade}, crownPictures_.size());
    if (isNew) crownPictures_.push_back(std::move(crown));
    crowns_.push_back({{standing.foot.x, Size().y - standing.foot.y + things_.OverOf(*standing.thing, standing.look)},
                       place->second,
                       standing.thing->sways});
}
