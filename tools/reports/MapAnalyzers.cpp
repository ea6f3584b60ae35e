/*
 * Five separate reports on the maps: one checks the bundle files on disk, three go through the
 * event scripts with MapScan, and one asks the table of maps for its music. Most gather their
 * findings first, in sorted maps where the order matters, and then write a single file through
 * Report. They share no state and can run in any order.
 */
#include "tools/reports/MapAnalyzers.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/data/DatabaseMaps.h"
#include "tools/reports/MapScan.h"
#include "tools/reports/Report.h"

namespace {

// Bundles are checked beyond MapScan::LastMap, which ends the scans of the events below at 470.
constexpr int32_t LastBundledMap = 529;

// Compared with the beginning of a body's name after that was put in lower case, so these have to
// be lower case too. "_kids" also takes in "_kids_tall".
constexpr std::string_view CommonBodies[] = {"generic",   "_civilians",  "_fillers", "_ghosts",   "_kids",  "_old",
                                             "_peculiar", "_scientists", "_staff",   "_sweeping", "_tamers"};

// What a map's folder holds, in the order in which it is missed.
struct BundleItem {
    // Relative to the map's folder; empty for that folder itself.
    const char* path;
    const char* name;
    bool isFolder = false;
};
// Folders stand before what they hold. The check stops at a map's first gap, so a missing folder
// isn't followed by a line for each file in it.
constexpr BundleItem BundleItems[] = {
    {"", "folder", true},
    {"data", "data file"},
    {"textures", "textures folder", true},
    {"textures/bottom", "bottom file"},
    {"textures/top", "top file"},
    {"textures/rt", "RT file"},
};

// With an error code the query doesn't throw: a path that is missing or can't be read just counts
// as no folder.
bool IsFolder(const Files::Path& path) {
    std::error_code problem;
    return std::filesystem::is_directory(path, problem);
}

bool IsFile(const Files::Path& path) {
    std::error_code problem;
    return std::filesystem::is_regular_file(path, problem);
}

// Names that Text::Compare finds equal are one key in the maps that use this order.
struct InReadersOrder {
    bool operator()(const std::string& a, const std::string& b) const { return Text::Compare(a, b) < 0; }
};

}  // namespace

// The report is written even when the root is missing, and then holds just that line.
void AnalyzerAssetBundleIntegrity::Execute(const std::string& platformFolder) {
    Report report;
    const Files::Path root = Files::Path("Assets/StreamingAssets") / platformFolder;
    if (IsFolder(root)) {
        CheckMaps(root / "maps", report);
    } else {
        report.Add("No root folder!\n");
    }
    report.Write("Logs/log-analysis-bundles.csv");
}

void AnalyzerAssetBundleIntegrity::CheckMaps(const std::filesystem::path& mapsFolder, Report& sb) {
    if (!IsFolder(mapsFolder)) return sb.Add("No maps folder!\n");
    for (int32_t mapID = 1; mapID <= LastBundledMap; ++mapID) {
        for (const BundleItem& item : BundleItems) {
            const Files::Path path = mapsFolder / std::to_string(mapID) / item.path;
            // A map 12 without textures gives "No textures folder for map ID 12." and nothing
            // about bottom, top or RT.
            if (item.isFolder ? !IsFolder(path) : !IsFile(path)) {
                sb.Add("No {} for map ID {}.\n", item.name, mapID);
                break;
            }
            // Only files have a manifest beside them; folders are passed over.
            if (!item.isFolder) CheckManifest(path, sb);
        }
    }
}

// The ending is added to the whole name, so "data" needs "data.manifest". The result is for
// callers that want it; CheckMaps relies on the line in the report.
bool AnalyzerAssetBundleIntegrity::CheckManifest(const std::filesystem::path& file, Report& sb) {
    const std::string manifest = file.string() + ".manifest";
    if (IsFile(manifest)) return true;
    sb.Add("No manifest file: {}\n", manifest);
    return false;
}

const std::span<const std::string_view> AnalyzerBodies::acceptable = CommonBodies;

void AnalyzerBodies::Execute() {
    std::map<std::string, std::vector<Information>, InReadersOrder> bodies;
    MapScan::ForEachEvent([&bodies](const MapScan::Event& event) {
        for (const Json& page : event.json["PAGES"]) {
            const std::string body = Text::Lower(Text::Trim(page["BODY"].Text()));
            // Skips every body that isn't one of the common people, an empty one included.
            if (std::ranges::none_of(acceptable, [&body](std::string_view it) { return body.starts_with(it); }))
                continue;
            std::vector<Information>& places = bodies[body];
            // An event's pages come one after another, so a look at the last place is enough to
            // count an event once per body, even if several of its pages use it.
            if (!places.empty() && places.back().mapID == event.mapID && places.back().eventID == event.id) continue;
            places.push_back({event.mapID, event.id, event.json["X"].Int(), event.json["Y"].Int()});
        }
    });
    Log::Info("{} bodies", bodies.size());
    Report report;
    report.Add("GRAPHIC,OCCURRENCES,DATA\n");
    for (const auto& [body, places] : bodies) {
        report.Add("{},{}", body, places.size());
        // The quotes keep the four numbers in one cell, as their commas would split it otherwise.
        // A body used by two events has the count 2 and two such cells.
        for (const Information& it : places) report.Add(",\"[{},{},{},{}]\"", it.mapID, it.eventID, it.x, it.y);
        report.Add("\n");
    }
    report.Write("Logs/log-analysis-bodies.csv");
}

// Looks for native calls whose first field contains "reward" and whose second is the item, both
// without regard to case. Each matching command logs a line of its own.
void AnalyzerFoundItems::Execute(const std::string& findItem) {
    MapScan::ForEachEvent([&findItem](const MapScan::Event& event) {
        for (const Json& page : event.json["PAGES"]) {
            for (const Json& command : page["COMMANDS"]) {
                if (command["TYPE"].Text() != "NATIVE-CALL") continue;
                const std::vector<std::string> fields = Text::Split(command["TEXT"].Text(), ',');
                // The count is checked first, since the item is read from the second field below.
                if (fields.size() < 2 || Text::Lower(fields[0]).find("reward") == std::string::npos) continue;
                if (Text::Lower(fields[1]) == Text::Lower(findItem))
                    Log::Info("Map {} has an entity ID {} giving {}", event.mapID, event.id, fields[1]);
            }
        }
    });
}

void AnalyzerMapBGMs::Execute() {
    Report report;
    for (int32_t mapID = 1; mapID <= MapScan::LastMap; ++mapID) {
        if (DatabaseMaps::GetMap(mapID).autobgm.empty()) report.Add("{} , null BGM\n", mapID);
    }
    report.Write("Logs/log-analysis-maps-bgms.csv");
}

void AnalyzerTraderBodies::Execute() {
    std::map<std::string, std::string, InReadersOrder> traders;
    MapScan::ForEachEvent([&traders](const MapScan::Event& event) {
        const std::vector<std::string> properties = Text::Split(Text::Lower(event.json["PROPERTIES"].Text()), ';');
        // The first property that begins with "trader-" is the key, in lower case and with its
        // prefix.
        const auto key =
            std::ranges::find_if(properties, [](const std::string& it) { return it.starts_with("trader-"); });
        // Only the first page counts for the body. Events without a trader's property or without a
        // body there are left out.
        const std::string body = event.json["PAGES"][0]["BODY"].String();
        if (key == properties.end() || body.empty()) return;
        // A key that is already there keeps its first body and makes try_emplace return false. The
        // exception leaves before the report is made, so a trader who stands twice means no new
        // file.
        if (!traders.try_emplace(*key, body).second)
            throw ReportFailure(fmt::format("{} stands a second time on map {}", *key, event.mapID));
    });
    Report report;
    for (const auto& [key, body] : traders) report.Add("{},{}\n", key, body);
    report.Write("Logs/log-analysis-trader-bodies.csv");
}
