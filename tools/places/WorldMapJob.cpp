/*
 * Registers a build job that paints the travel map from text, JSON and SVG sources into one PNG.
 * When the job runs, a MapPainter paints the ground and scenery as a bottom and a top layer, both
 * are laid on one Paper, and the landmarks are drawn over them. The finished pixels lose some of
 * their colors before they are packed and added to the job's output.
 */
#include "tools/places/WorldMapJob.h"

#include "engine/core/QuickPicture.h"
#include "tools/art/FewColors.h"
#include "tools/art/MapScale.h"
#include "tools/builder/Job.h"
#include "tools/places/MapPainter.h"
#include "tools/places/Scenery.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr float WorldDensity = 0.625f;  // 40 pixels a tile

// Its own pictures come before the details of the maps.
std::string ReadWorldPicture(ContentSource& source, const std::string& name) {
    // The list holds whole paths, so the name is compared with folder and ending.
    const std::vector<std::string> own = source.List("worldmap/pictures", ".svg");
    const auto found = std::ranges::find(own, "worldmap/pictures/" + name + ".svg");
    return source.ReadText(found != own.end() ? *found : "places/details/" + name + ".svg");
}

void LayLandmarks(ContentSource& source, Paper& paper, float height) {
    for (const auto& [name, places] : source.ReadJson("worldmap/landmarks.json").Members()) {
        const SvgPicture picture(ReadWorldPicture(source, std::string(name)), name);
        for (const Json& tile : places) {
            // Rows count up from the bottom edge, hence the subtraction: tile [3, 2] has its
            // middle 3.5 tiles from the left and 2.5 tiles above the bottom.
            const Vec2 middle{(tile[0].Float() + 0.5f) * MapScale::Tile,
                              height - (tile[1].Float() + 0.5f) * MapScale::Tile};
            picture.Draw(paper, middle - picture.Size() * 0.5f, picture.Size());
        }
    }
}

void PaintWorldMap(ContentSource source) {
    const MapSource map(source, "worldmap/map.txt");
    // Without a map the job ends here and adds no picture.
    if (map.Width() == 0) return;
    const GroundBook grounds(source.ReadJson("worldmap/grounds.json"));
    const Scenery scenery(source, map, WorldDensity);
    MapPainter painter(map, grounds, scenery.Things(), WorldDensity,
                       [&source](const std::string& name) { return ReadWorldPicture(source, name); });
    painter.Paint();
    Paper paper(static_cast<int>(painter.Size().x), static_cast<int>(painter.Size().y), WorldDensity);
    // Later layers cover earlier ones, so the landmarks have to come last.
    paper.Lay(painter.Bottom());
    paper.Lay(painter.Top());
    LayLandmarks(source, paper, painter.Size().y);
    std::vector<uint32_t> pixels = paper.Pixels();
    UseFewColors(pixels, paper.PixelWidth());
    source.Output().Add("ui/worldmap.png", QuickPicture::Pack(pixels.data(), paper.PixelWidth(), paper.PixelHeight()));
}

}  // namespace

void AddWorldMapJob(JobList& jobs) {
    // "places" is among the sources because pictures can come from places/details. The content is
    // captured by value, as the job may run after this function has returned.
    jobs.Add(
        {.name = "world map",
         .sources = {"worldmap", "places", "art/creatures/outlines.json"},
         .make = [content = jobs.Content()](JobOutput& output) { PaintWorldMap(ContentSource(content, output)); }});
}
