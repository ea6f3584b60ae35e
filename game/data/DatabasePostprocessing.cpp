/*
 * Reads the colour profiles of the maps from the "postprocessing" table and picks the one that a
 * map is shown in. Initialize has to run before GetProfile, which starts from the default profile
 * that Initialize looked up.
 */
#include "game/data/DatabasePostprocessing.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/TableFile.h"

namespace {

constexpr float DarkestTint = 0.8f;

Table<std::string, DatabasePostprocessing::Profile> all;

}  // namespace

const Table<std::string, DatabasePostprocessing::Profile>& DatabasePostprocessing::profiles = all;

void DatabasePostprocessing::Initialize() {
    all = {};
    for (const auto& [key, value] : TableFile::ReadObject("postprocessing").Members()) {
        if (!all.Add(Text::LowerAscii(key), value)) TableFile::ReportTwice("postprocessing", key);
    }
    // Null when the table has no such record; GetProfile then returns null for a map that no
    // profile lists.
    defaultProfile = all.Find("default");
    if (defaultProfile == nullptr) Log::Error("[PostProcessing] No Default profile found!");
}

const DatabasePostprocessing::Profile* DatabasePostprocessing::GetProfile(int32_t mapID) {
    const Profile* last = defaultProfile;
    // There is no early exit, so of several profiles that list the map the last one in the table's
    // order counts.
    for (const auto& [name, profile] : all) {
        if (std::ranges::find(profile.maps, mapID) != profile.maps.end()) last = &profile;
    }
    return last;
}

DatabasePostprocessing::Profile::Profile(const Json& json)
    : saturation(json["saturation"].Float()),
      contrast(json["contrast"].Float()),
      brightness(json["brightness"].Float()),
      temperature(json["temperature"].Float()),
      tint{json["tint_red"].Float(), json["tint_green"].Float(), json["tint_blue"].Float(), 1} {
    if (std::min({tint.r, tint.g, tint.b}) < DarkestTint) Log::Error("CONSIDER CHECKING POSTPROCESSING VLAUES");
    for (const Json& value : json["maps"]) {
        const int32_t map = value.Int();
        // Ids of 0 or less and repeated ones are dropped: [4, 0, 4] leaves just 4.
        if (map > 0 && std::ranges::find(maps, map) == maps.end()) maps.push_back(map);
    }
}
