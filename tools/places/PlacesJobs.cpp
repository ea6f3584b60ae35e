#include "PlacesJobs.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>

#include "BackdropJobs.h"
#include "Company.h"
#include "ContentSource.h"
#include "ElementJobs.h"
#include "FewColors.h"
#include "GrassJobs.h"
#include "GroundBook.h"
#include "Job.h"
#include "LanguageList.h"
#include "MapData.h"
#include "MapLife.h"
#include "MapPainter.h"
#include "MapScript.h"
#include "MapSource.h"
#include "MapTables.h"
#include "ObjectJobs.h"
#include "PictureJobs.h"
#include "PlacesCheck.h"
#include "QuickPicture.h"
#include "ThingBook.h"

namespace {

constexpr float Density = 1.5f;  // on a usual screen the map is shown half as large again
constexpr const char* Life = "places/life.json";

// What all maps are made of.
struct Supplies {
    GroundBook grounds;
    ThingBook things;
};

// Each piece of the packed picture chooses its own colours.
std::string PackLayer(const Paper& paper) {
    constexpr int PieceSize = 512;
    const int width = paper.PixelWidth(), height = paper.PixelHeight();
    std::vector<uint32_t> pixels = paper.Pixels();
    std::vector<uint32_t> piece;
    for (int top = 0; top < height; top += PieceSize) {
        for (int left = 0; left < width; left += PieceSize) {
            const int columns = std::min(PieceSize, width - left), rows = std::min(PieceSize, height - top);
            const auto rowAt = [&](int y) { return pixels.begin() + static_cast<ptrdiff_t>(top + y) * width + left; };
            piece.clear();
            for (int y = 0; y < rows; y++) piece.insert(piece.end(), rowAt(y), rowAt(y) + columns);
            UseFewColors(piece, columns);
            for (int y = 0; y < rows; y++) {
                std::copy_n(piece.begin() + static_cast<ptrdiff_t>(y) * columns, columns, rowAt(y));
            }
        }
    }
    return QuickPicture::Pack(pixels.data(), width, height, paper.Density());
}

// The game will read the finished map with the same code, and leave out what has no meaning.
void CheckAsGame(const std::string& folder, const std::string& from, JobOutput& output) {
    const auto read = [&](const char* name) {
        const auto file = std::ranges::find(output.Files(), folder + name, &JobOutput::File::name);
        return file == output.Files().end() ? Json() : Json::Parse(file->bytes, file->name);
    };
    std::vector<std::string> findings;
    MapData::Read({read("meta.json"), read("collisions.json"), read("grasses.json"), read("grassblocks.json"),
                   read("tags.json"), read("events.json")},
                  findings);
    for (std::string& finding : findings) output.Fail("content/" + from, 0, std::move(finding));
}

// `index` is the map's place among all.
void MakeMap(const std::string& number, size_t index, const Supplies& supplies, ContentSource source) {
    const std::string from = "maps/" + number, to = "migrated/maps/" + number + "/";
    JobOutput& output = source.Output();
    const MapSource map(source, from + "/map.txt");
    if (map.Width() == 0) return;
    const auto detail = [&](const std::string& name) { return source.ReadText("places/details/" + name + ".svg"); };
    MapPainter painter(map, supplies.grounds, supplies.things, Density, detail);
    const Json life = source.ReadJson(Life);
    painter.Paint(MapLife::Movers(life));
    MapLife(life, supplies.things, detail).Write(number, index, painter, output);
    output.Add(to + "bottom.png", PackLayer(painter.Bottom()));
    output.Add(to + "top.png", PackLayer(painter.Top()));
    const uint32_t nothing = 0;
    output.Add(to + "rt.png", QuickPicture::Pack(&nothing, 1, 1));
    MapTables(map, supplies.grounds, supplies.things).Write(to, output);
    const std::vector<Language> languages = ReadLanguages(source);
    const MapScript script(source, from + "/events.txt", languages);
    output.Add(to + "events.json", script.Events());
    script.Words().Write(output);
    CheckAsGame(to, from, output);
}

std::shared_ptr<const Supplies> ReadSupplies(const std::filesystem::path& content) {
    JobOutput output;
    ContentSource source(content, output);
    ThingBook::LoadParts(source);
    return std::shared_ptr<const Supplies>(new Supplies{GroundBook(source.ReadJson("places/grounds.json")),
                                                        ThingBook(source.ReadJson("places/things.json"), Density)});
}

}  // namespace

void AddPlacesJobs(JobList& jobs) {
    AddGrassJobs(jobs);
    AddObjectJobs(jobs);
    const auto company = std::make_shared<const Company>(jobs.Content());
    AddBackdropJobs(jobs, company);
    AddElementJobs(jobs);
    AddPictureJobs(jobs, company);
    AddPlacesCheck(jobs);
    const auto supplies = ReadSupplies(jobs.Content());
    std::vector<std::string> maps;
    std::error_code problem;
    for (const auto& entry : std::filesystem::directory_iterator(jobs.Content() / "maps", problem)) {
        if (entry.is_directory()) maps.push_back(entry.path().filename().string());
    }
    std::ranges::sort(maps);
    jobs.Add({.name = "moving things of maps",
              .sources = {Life},
              .settings = fmt::format("{}", fmt::join(maps, " ")),
              .make = [maps, content = jobs.Content()](JobOutput& output) {
                  output.Add("migrated/vfx/catalogs/patch-1/manifest.prefab",
                             MapLife::Catalog(ContentSource(content, output).ReadJson(Life), maps));
              }});
    for (size_t index = 0; index < maps.size(); index++) {
        const std::string number = maps[index];
        Job job;
        job.name = "map " + number;
        job.sources = {"maps/" + number, "places", "art/creatures/outlines.json", "data/languages.json",
                       "data/elements.json"};
        job.settings = std::to_string(index);
        job.make = [number, index, supplies, content = jobs.Content()](JobOutput& output) {
            MakeMap(number, index, *supplies, ContentSource(content, output));
        };
        jobs.Add(std::move(job));
    }
}
