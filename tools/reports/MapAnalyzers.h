#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>

class Report;

// Reports on the maps, written to "Logs/".

// What is missing of the maps' bundles below "Assets/StreamingAssets/".
struct AnalyzerAssetBundleIntegrity {
    static void Execute(const std::string& platformFolder);
    static void CheckMaps(const std::filesystem::path& mapsFolder, Report& sb);
    static bool CheckManifest(const std::filesystem::path& file, Report& sb);
};

// Where each body of the common people is used.
struct AnalyzerBodies {
    struct Information {
        int32_t mapID = 0;
        int32_t eventID = 0;
        int32_t x = 0;
        int32_t y = 0;
    };
    static const std::span<const std::string_view> acceptable;  // how their names begin
    static void Execute();
};

// Logs who gives an item; it writes no file.
struct AnalyzerFoundItems {
    static void Execute(const std::string& findItem);
};

// The maps without music. It leaves a record in the table of maps for every id that had none.
struct AnalyzerMapBGMs {
    static void Execute();
};

// The body of each trader.
struct AnalyzerTraderBodies {
    static void Execute();
};
