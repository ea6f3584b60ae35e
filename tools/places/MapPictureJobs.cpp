/*
 * Makes the pictures of a map as a job: the map is read and painted, what moves is written out,
 * and the two layers are packed with few colours. AddMapPictureJob() reads the map once to
 * describe the job, and PaintMap() reads it again when the job runs. On the way out PackLayer()
 * cuts a layer into pieces and ChooseColors() reduces each of them in place.
 */
#include "tools/places/MapPictureJobs.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/QuickPicture.h"
#include "tools/art/FewColors.h"
#include "tools/art/MapScale.h"
#include "tools/builder/Job.h"
#include "tools/places/MapLife.h"
#include "tools/places/MapPainter.h"
#include "tools/places/MapSource.h"
#include "tools/places/Scenery.h"
#include "tools/world/ContentSource.h"

namespace {

// Leaves the colours of even surfaces exactly as they are, so that they run on from piece to piece without a seam.
void ChooseColors(std::vector<uint32_t>& piece, int columns) {
    constexpr size_t MostColors = 254, MostExact = 64;
    constexpr int Surface = 120;  // pixels
    std::unordered_map<uint32_t, int> counts;
    for (size_t from = 0, to = 0; from < piece.size(); from = to) {
        while (to < piece.size() && piece[to] == piece[from]) to++;
        // Only runs of three or more equal pixels count as surface, so colours scattered through a
        // texture don't take up exact places. Zero is left out because it marks empty pixels
        // below.
        if (to - from > 2 && piece[from] != 0) counts[piece[from]] += static_cast<int>(to - from);
    }
    std::vector<std::pair<int, uint32_t>> common;
    for (const auto& [color, count] : counts) {
        if (count >= Surface) common.emplace_back(count, color);
    }
    // Ties are ordered by colour, so the result doesn't depend on the order of the hash map.
    std::ranges::sort(common, std::greater());
    std::vector<uint32_t> exact;
    for (size_t i = 0; i < std::min(common.size(), MostExact); i++) exact.push_back(common[i].second);
    std::ranges::sort(exact);
    std::vector<uint32_t> rest = piece;
    for (uint32_t& pixel : rest) {
        if (std::ranges::binary_search(exact, pixel)) pixel = 0;
    }
    // The exact colours are paid for from the same total: with 10 of them, 244 remain for the
    // rest. They were set to zero in `rest`, and the loop below leaves such pixels as they were.
    UseFewColors(rest, columns, MostColors - exact.size());
    for (size_t i = 0; i < piece.size(); i++) {
        if (rest[i] != 0) piece[i] = rest[i];
    }
}

// Each piece of the packed picture chooses its own colours.
std::string PackLayer(const Paper& paper, const std::vector<uint32_t>& below = {}) {
    constexpr int PieceSize = 512;
    std::vector<uint32_t> pixels = paper.Pixels();
    // The strip below must be as wide as the paper, since the height is worked out from the number
    // of pixels.
    pixels.insert(pixels.end(), below.begin(), below.end());
    const int width = paper.PixelWidth(), height = static_cast<int>(pixels.size()) / width;
    std::vector<uint32_t> piece;
    for (int top = 0; top < height; top += PieceSize) {
        for (int left = 0; left < width; left += PieceSize) {
            // Pieces at the right and lower edge are smaller: a width of 1300 gives 512, 512 and
            // 276.
            const int columns = std::min(PieceSize, width - left), rows = std::min(PieceSize, height - top);
            const auto rowAt = [&](int y) { return pixels.begin() + static_cast<ptrdiff_t>(top + y) * width + left; };
            piece.clear();
            for (int y = 0; y < rows; y++) piece.insert(piece.end(), rowAt(y), rowAt(y) + columns);
            ChooseColors(piece, columns);
            for (int y = 0; y < rows; y++) {
                std::copy_n(piece.begin() + static_cast<ptrdiff_t>(y) * columns, columns, rowAt(y));
            }
        }
    }
    return QuickPicture::Pack(pixels.data(), width, height, paper.Density());
}

void PaintMap(const std::string& number, ContentSource source) {
    JobOutput& output = source.Output();
    const MapSource map(source, "maps/" + number + "/map.txt");
    if (map.Width() == 0) return;
    const Scenery scenery(source, map, MapScale::Density);
    MapPainter painter(map, scenery.Grounds(), scenery.Things(), MapScale::Density, scenery.Details(source));
    painter.Paint(MapLife::Movers(scenery.Life()));
    // Must follow Paint(), which finds the crowns and places that the moving bodies are made from.
    MapLife(scenery.Life(), scenery.Things(), scenery.Details(source)).Write(number, painter, output);
    const std::string to = "migrated/maps/" + number + "/";
    output.Add(to + "bottom.png", PackLayer(painter.Bottom(), painter.GroundBelow()));
    // A single clear pixel stands in for a layer without content. With one layer, PaintThing() has
    // already put whole things on the ground's picture.
    const uint32_t nothing = 0;
    const std::string empty = QuickPicture::Pack(&nothing, 1, 1);
    output.Add(to + "top.png", map.Setting("layers") == "one" ? empty : PackLayer(painter.Top()));
    output.Add(to + "rt.png", empty);
}

}  // namespace

// Painting takes long, so it depends on nothing but what this map shows.
void AddMapPictureJob(JobList& jobs, const std::string& number) {
    // Takes whatever this first reading reports; the job reads again with its own output.
    JobOutput unheard;
    ContentSource source(jobs.Content(), unheard);
    const MapSource map(source, "maps/" + number + "/map.txt");
    jobs.Add({.name = "picture of map " + number,
              .sources = {map.File(), "places/parts.json", "art/creatures/outlines.json"},
              .settings = Scenery(source, map, MapScale::Density).Fingerprint(source, map),
              .make = [number, content = jobs.Content()](JobOutput& output) {
                  PaintMap(number, {content, output});
              }});
}
