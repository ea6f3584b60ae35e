/*
 * Sets up three jobs that bring layouts, materials and battle looks under the names by which the
 * game finds them. AddLayoutJobs ties each job to its source folders and to one packing function,
 * which runs only when the job's make is called. Layouts and materials are parsed and written
 * again under a new name, while looks are worked out by BattleLook from one shared table.
 */
#include "tools/world/LayoutJobs.h"

#include "tools/builder/Job.h"
#include "tools/places/BattleLook.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view SourceEnd = ".ui.json";
constexpr std::string_view PackedEnd = ".prefab";
// Needed before the packs have arrived, as scenes are, so it lies beside them.
constexpr std::string_view Theme = "screens/theme.ui.json";
constexpr std::string_view Scenes = "scenes/";

// Folders of layouts, and where the game looks for them.
struct Folder {
    // Both paths end with a slash: PackLayouts cuts the source off by its length and puts the
    // packed one directly before the name.
    std::string_view source;
    std::string_view packed;
};
constexpr Folder Folders[] = {
    {"scenes/", "scenes/"},       {"screens/", "migrated/prefabs-ui/"},
    {"viewports/", "viewports/"}, {"prefabs/", "prefabs/"},
    {"popups/", "popups/"},       {"liquids/", "liquids/"},
    {"weathers/", "weathers/"},   {"bodies-spine/", "migrated/bodies-spine/"},
};

void PackLayouts(ContentSource& source) {
    for (const Folder& folder : Folders) {
        for (const std::string& name : source.List(folder.source, SourceEnd)) {
            // From "screens/menu/main.ui.json", 25 characters long, 8 go at each end and
            // "menu/main" remains, which becomes "migrated/prefabs-ui/menu/main.prefab".
            std::string id = name.substr(folder.source.size(), name.size() - folder.source.size() - SourceEnd.size());
            const std::string_view packed = name == Theme ? Scenes : folder.packed;
            source.Output().Add(std::string(packed) + id + std::string(PackedEnd), source.ReadJson(name).Write());
        }
    }
}

// Looks that many bodies share go by their bare names.
void PackMaterials(ContentSource& source) {
    constexpr std::string_view End = ".json";
    for (const std::string& name : source.List("materials/", End)) {
        // Only the ending goes: "materials/glow.json" is added as "materials/glow".
        source.Output().Add(name.substr(0, name.size() - End.size()), source.ReadJson(name).Write());
    }
}

// Every backdrop gets one, its own or the default, so that no battle looks for a missing file.
void PackBattleLooks(ContentSource& source) {
    constexpr std::string_view Backdrops = "backgrounds/", End = ".json";
    const Json looks = source.ReadJson("looks/battles.json");
    source.Output().Add("migrated/postprocessing-beautify/default", BattleLook(looks, "default").ForGame());
    // Only the names of the backdrops matter here; their files aren't opened.
    for (const std::string& file : source.List(Backdrops, End)) {
        const std::string name = file.substr(Backdrops.size(), file.size() - Backdrops.size() - End.size());
        source.Output().Add("migrated/postprocessing-beautify/" + name, BattleLook(looks, name).ForGame());
    }
}

}  // namespace

void AddLayoutJobs(JobList& jobs) {
    const auto add = [&jobs](const char* name, std::vector<std::filesystem::path> sources, auto pack) {
        Job job;
        job.name = name;
        job.sources = std::move(sources);
        // The folder and the function are copied into the job, as the parameters of this lambda
        // are gone when it runs.
        job.make = [content = jobs.Content(), pack](JobOutput& output) {
            ContentSource source(content, output);
            pack(source);
        };
        jobs.Add(std::move(job));
    };
    std::vector<std::filesystem::path> sources;
    // Job sources are named without the slash at the end.
    for (const Folder& folder : Folders) sources.emplace_back(folder.source.substr(0, folder.source.size() - 1));
    add("layouts", std::move(sources), PackLayouts);
    add("materials", {"materials"}, PackMaterials);
    // Backgrounds count as a source because their file names decide which looks are made.
    add("looks", {"looks", "backgrounds"}, PackBattleLooks);
}
