/*
 * Fills the job list with what turns the sources of maps into finished files. Jobs that serve all
 * maps come first; then each folder with a map.txt gets three of its own, for its picture, its
 * hidden tiles and its data. The data job reads the map, builds its scenery, and writes tables,
 * events and the words people say. It ends by reading its own output back through `MapData`, so
 * that what the game would object to shows up as a finding of the job.
 */
#include "tools/places/PlacesJobs.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>

#include "engine/core/Text.h"
#include "game/map/MapData.h"
#include "tools/builder/Job.h"
#include "tools/places/BackdropJobs.h"
#include "tools/places/Company.h"
#include "tools/places/ElementJobs.h"
#include "tools/places/GrassJobs.h"
#include "tools/places/HiddenTiles.h"
#include "tools/places/MapPictureJobs.h"
#include "tools/places/MapScript.h"
#include "tools/places/MapSource.h"
#include "tools/places/MapTables.h"
#include "tools/places/ObjectJobs.h"
#include "tools/places/PaintingJobs.h"
#include "tools/places/PictureJobs.h"
#include "tools/places/PlacesCheck.h"
#include "tools/places/Scenery.h"
#include "tools/places/WorldMapJob.h"
#include "tools/world/ContentSource.h"
#include "tools/world/LanguageList.h"

namespace {

// The game will read the finished map with the same code, and leave out what has no meaning.
void CheckAsGame(const std::string& folder, const std::string& from, JobOutput& output) {
    // Looks for the whole name, so `folder` has to end with a slash. A file that the job hasn't
    // added gives an empty Json instead of an error here.
    const auto read = [&](const char* name) {
        const auto file = std::ranges::find(output.Files(), folder + name, &JobOutput::File::name);
        return file == output.Files().end() ? Json() : Json::Parse(file->bytes, file->name);
    };
    std::vector<std::string> findings;
    MapData::Read({read("meta.json"), read("collisions.json"), read("grasses.json"), read("grassblocks.json"),
                   read("tags.json"), read("events.json")},
                  findings);
    // What `MapData` finds comes without a line, so it is told at the first line of the map's
    // source.
    for (std::string& finding : findings) output.Fail("content/" + from + "/map.txt", 1, std::move(finding));
}

void WriteMapData(const std::string& number, ContentSource source) {
    JobOutput& output = source.Output();
    const std::string from = "maps/" + number, to = "migrated/maps/" + number + "/";
    const MapSource map(source, from + "/map.txt");
    // A map without width ends the job here, before anything is added to its output.
    if (map.Width() == 0) return;
    const Scenery scenery(source, map, 1);
    MapTables(map, scenery.Grounds(), scenery.Things()).Write(to, scenery.Grass(), output);
    const std::vector<Language> languages = ReadLanguages(source);
    const MapScript script(source, from + "/events.txt", languages);
    output.Add(to + "events.json", Json::Parse(script.Events(), from).Write());
    script.Words().Write(output);
    // Has to stay last: it searches the output for the files that the lines above have added.
    CheckAsGame(to, from, output);
}

void AddMapDataJob(JobList& jobs, const std::string& number) {
    jobs.Add({.name = "map " + number,
              .sources = {"maps/" + number, MapScript::Common, "places/grounds.json", "places/things.json",
                          "places/lands", "tamers", "data/languages.json", "data/elements.json"},
              .make = [number, content = jobs.Content()](JobOutput& output) {
                  // Number and content path are the job's own copies, so it can run after the loop
                  // that added it has moved on.
                  WriteMapData(number, {content, output});
              }});
}

}  // namespace

void AddPlacesJobs(JobList& jobs) {
    AddGrassJobs(jobs);
    AddObjectJobs(jobs);
    // One company serves the backdrops, pictures and paintings together; it is const because these
    // jobs share it.
    const auto company = std::make_shared<const Company>(jobs.Content());
    AddBackdropJobs(jobs, company);
    AddElementJobs(jobs);
    AddPictureJobs(jobs, company);
    AddPaintingJobs(jobs, company);
    AddPlacesCheck(jobs);
    AddWorldMapJob(jobs);
    // The game opens this one for the sprites that all maps share; there are none.
    jobs.Add({.name = "common catalog of maps", .make = [](JobOutput& output) {
                  output.Add("migrated/vfx/catalogs/patch-1/manifest.prefab", R"({"skeletons":[]})");
              }});
    // Takes the findings made while the maps are listed, and is dropped with them at the end.
    JobOutput unheard;
    for (const std::string& file : ContentSource(jobs.Content(), unheard).List("maps", "/map.txt")) {
        // "maps/12/map.txt" falls into "maps", "12" and "map.txt", so the second part is the
        // number.
        const std::string number = Text::Split(file, '/')[1];
        AddMapPictureJob(jobs, number);
        AddHiddenTilesJob(jobs, number);
        AddMapDataJob(jobs, number);
    }
}
