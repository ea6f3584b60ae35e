#include "PlacesJobs.h"

#include <fmt/format.h>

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

constexpr int Version = 2;
constexpr float Density = 1.5f;  // on a usual screen the map is shown half as large again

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
            UseFewColors(piece);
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

void MakeMap(const std::string& number, const Supplies& supplies, ContentSource source) {
    const std::string from = "maps/" + number, to = "migrated/maps/" + number + "/";
    JobOutput& output = source.Output();
    const MapSource map(source, from + "/map.txt");
    if (map.Width() == 0) return;
    MapPainter painter(map, supplies.grounds, supplies.things, Density,
                       [&](const std::string& name) { return source.ReadText("places/details/" + name + ".svg"); });
    painter.Paint();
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
    std::error_code problem;
    for (const auto& entry : std::filesystem::directory_iterator(jobs.Content() / "maps", problem)) {
        if (!entry.is_directory()) continue;
        const std::string number = entry.path().filename().string();
        Job job;
        job.name = "map " + number;
        job.sources = {"maps/" + number, "places", "art/creatures/outlines.json", "data/languages.json",
                       "data/elements.json"};
        job.version = Version;
        job.make = [number, supplies, content = jobs.Content()](JobOutput& output) {
            MakeMap(number, *supplies, ContentSource(content, output));
        };
        jobs.Add(std::move(job));
    }
}
