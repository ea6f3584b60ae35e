/*
 * Lights the rooms of a painted map: shade creeps in from walls and edges, and daylight falls from
 * windows. The constructor finds the foot of the wall below each window. `Lay` then works on a
 * grid finer than the tiles: `Measure` asks a function for the strength at each cell and blurs the
 * result, and `LaySoft` spreads it over the paper as a mask of one colour. `Clip` keeps each layer
 * to floor or walls, so the blur can't spill over.
 */
#include "tools/places/RoomLight.h"

#include <algorithm>
#include <cmath>

#include "tools/art/MapScale.h"
#include "tools/places/Blur.h"
#include "tools/places/Paper.h"

namespace {

constexpr float LightCellSize = 8;  // what is soft needs no finer grid
constexpr std::string_view Room = "room";

const Rgb ShadeColor = Rgb::Of(0x371238), DayColor = Rgb::Of(0xfff0b8);

// A colour as strong as each cell says (0..1), with soft passages between them.
void LaySoft(Paper& paper, const std::vector<float>& cells, int columns, Rgb color, float alpha) {
    const int rows = static_cast<int>(cells.size()) / columns;
    cairo_surface_t* grid = cairo_image_surface_create(CAIRO_FORMAT_A8, columns, rows);
    // Cairo may pad its rows, so a row begins at a multiple of the stride and not of `columns`.
    const int stride = cairo_image_surface_get_stride(grid);
    unsigned char* to = cairo_image_surface_get_data(grid);
    for (size_t i = 0; i < cells.size(); i++) {
        const auto column = static_cast<int>(i) % columns, row = static_cast<int>(i) / columns;
        to[row * stride + column] =
            static_cast<unsigned char>(std::lround(255 * std::clamp(cells[i] * alpha, 0.0f, 1.0f)));
    }
    // Cairo has to be told about bytes written past it before it uses the surface again.
    cairo_surface_mark_dirty(grid);
    cairo_pattern_t* soft = cairo_pattern_create_for_surface(grid);
    // Blends neighbouring cells where the grid is enlarged. Padding repeats the outermost cells,
    // so the colour doesn't fade out along the paper's rim.
    cairo_pattern_set_filter(soft, CAIRO_FILTER_BILINEAR);
    cairo_pattern_set_extend(soft, CAIRO_EXTEND_PAD);
    cairo_save(paper.Pen());
    // Makes one pixel of the grid cover 8 by 8 units of the paper.
    cairo_scale(paper.Pen(), LightCellSize, LightCellSize);
    paper.SetColor(color);
    cairo_mask(paper.Pen(), soft);
    cairo_restore(paper.Pen());
    cairo_pattern_destroy(soft);
    cairo_surface_destroy(grid);
}

}  // namespace

RoomLight::RoomLight(const MapSource& map, const GroundBook& grounds, const ThingBook& things)
    : map_(map),
      grounds_(grounds),
      columns_(map.Width() * static_cast<int>(MapScale::Tile / LightCellSize)),
      rows_(map.Height() * static_cast<int>(MapScale::Tile / LightCellSize)) {
    for (const auto& [thing, x, y] : map.Standing(grounds, things)) {
        if (!thing->text["day"].Bool()) continue;
        // Goes down from the window through the wall to the first tile that is none. With wall in
        // rows 8 and 7 and floor in row 6, light starts at the upper edge of row 6, in the middle
        // of the window's width.
        int foot = y;
        while (foot > 0 && PartAt(x, foot) == Part::Wall) foot--;
        windows_.push_back({(static_cast<float>(x) + static_cast<float>(thing->wide) / 2) * MapScale::Tile,
                            static_cast<float>(map.Height() - 1 - foot) * MapScale::Tile});
    }
}

RoomLight::Part RoomLight::PartAt(int x, int y) const {
    const char sign = map_.At(x, y).ground;
    const auto* room = grounds_.Find(Room);
    // Everything that the room's ground doesn't cover counts as beyond, as does what lies outside
    // the map.
    if (!map_.Holds(x, y) || !room || !room->Covers(sign)) return Part::Beyond;
    return grounds_.Find(sign)->isBlocked ? Part::Wall : Part::Floor;
}

RoomLight::Cells RoomLight::Measure(const std::function<float(Vec2 place)>& value, int reach) const {
    Cells cells;
    for (int row = 0; row < rows_; row++) {
        for (int column = 0; column < columns_; column++) {
            // Asks at the middle of each cell, in the paper's units with y downwards: the first
            // cell is asked at 4,4.
            cells.push_back(
                value(Vec2{static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f} * LightCellSize));
        }
    }
    for (int pass = 0; pass < 2; pass++) Blur(cells, columns_, rows_, reach);
    return cells;
}

void RoomLight::Clip(Paper& paper, Part part) const {
    // Cairo only ever narrows a clip, so without this the walls would be cut with the floor and
    // nothing would be left. `Lay` saves the state before and restores it afterwards.
    cairo_reset_clip(paper.Pen());
    for (int y = 0; y < map_.Height(); y++) {
        for (int x = 0; x < map_.Width(); x++) {
            if (PartAt(x, y) == part)
                cairo_rectangle(paper.Pen(), x * MapScale::Tile, (map_.Height() - 1 - y) * MapScale::Tile,
                                MapScale::Tile, MapScale::Tile);
        }
    }
    // If the map has no such tile, the path is empty and nothing gets painted.
    cairo_clip(paper.Pen());
}

// A beam leans to the right and fades on its way into the room.
float RoomLight::DayAt(Vec2 place) const {
    constexpr float Lean = 0.12f, HalfWidth = 50, From = 10, Length = 2.7f * MapScale::Tile;
    float most = 0;
    for (const Vec2 window : windows_) {
        // The beam's middle moves right by 0.12 a unit and each half widens by as much. At 100
        // units in, it lies 12 to the right and reaches 62 to both sides, from -50 to 74: the left
        // edge stays upright, the right one slants.
        const float into = place.y - window.y - From, across = std::abs(place.x - window.x - into * Lean);
        if (into < 0 || into > Length || across > HalfWidth + into * 0.12f) continue;
        // Where beams cross, the stronger one counts; a sum could exceed 1.
        most = std::max(most, 1 - into / Length);
    }
    return most;
}

void RoomLight::Lay(Paper& paper) const {
    // Maps that use none of the room's signs stay as they are.
    if (!map_.Uses(grounds_.Find(Room) ? grounds_.Find(Room)->signs : "")) return;
    constexpr int Wide = 4, Narrow = 2;  // cells over which the light changes
    constexpr float OfWalls = 0.95f, OfEdges = 0.62f, OnWalls = 0.6f, Day = 0.55f;
    const auto partAt = [this](Vec2 place) {
        return PartAt(static_cast<int>(place.x / MapScale::Tile),
                      map_.Height() - 1 - static_cast<int>(place.y / MapScale::Tile));
    };
    const auto isBeyond = [&](Vec2 place) { return partAt(place) == Part::Beyond ? 1.0f : 0.0f; };
    // The floor itself has no shade; what darkens it is carried in by the blur, more from walls
    // than from open edges.
    const auto isNoFloor = [&](Vec2 place) {
        const Part part = partAt(place);
        return part == Part::Floor ? 0 : part == Part::Wall ? OfWalls : OfEdges;
    };
    cairo_save(paper.Pen());
    Clip(paper, Part::Floor);
    LaySoft(paper, Measure(isNoFloor, Wide), columns_, ShadeColor, 0.7f);
    // Comes after the shade, so that daylight lies on top of it.
    if (!windows_.empty())
        LaySoft(paper, Measure([this](Vec2 place) { return DayAt(place); }, Narrow), columns_, DayColor, Day);
    // Walls get a layer of their own, dark towards what lies beyond and lighter towards the room.
    Clip(paper, Part::Wall);
    LaySoft(paper, Measure(isBeyond, Wide), columns_, ShadeColor, OnWalls);
    cairo_restore(paper.Pen());
}
