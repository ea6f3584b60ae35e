/*
 * Loads the places of the warpstones and tells whether a save has unlocked one. Initialize skips
 * members that aren't objects, reports a short viewport or a repeated id, and otherwise has a
 * Location read itself from its JSON.
 */
#include "game/save/tables/DatabaseWarpstones.h"

#include <algorithm>

#include "game/core/GameStrings.h"
#include "game/core/TableFile.h"
#include "game/core/Utilities.h"
#include "game/save/SaveData.h"

namespace {

Table<std::string, DatabaseWarpstones::Location> locations;

}  // namespace

const Table<std::string, DatabaseWarpstones::Location>& DatabaseWarpstones::data = locations;

void DatabaseWarpstones::Initialize() {
    locations = {};
    for (const auto& [id, value] : TableFile::ReadObject("warpstones").Members()) {
        if (!value.IsObject()) continue;
        // The Viewport constructor reads x, y and zoom from places 0 to 2 without looking at the
        // size, so shorter lists are stopped here.
        if (value["viewport"].Size() < 3) {
            TableFile::ReportShort("warpstones", id, "viewport");
        } else if (!locations.Add(id, value)) {
            TableFile::ReportTwice("warpstones", id);
        }
    }
}

DatabaseWarpstones::Location::Viewport::Viewport(const Json& json)
    : x(json[0].Int()), y(json[1].Int()), zoom(json[2].Float()) {}

DatabaseWarpstones::Location::Location(const Json& json)
    : nameLineNumber(json["nameLineNumber"].Int()),
      switches(Utilities::JsonArrayToIntArray(json["switches"])),
      mapID(json["map"].Int()),
      x(json["x"].Int()),
      y(json["y"].Int()),
      viewport(json["viewport"]),
      graphicName(json["graphic"].Text()),
      hasTabletViewport(json["viewport_tablet"].Size() == 3) {
    if (hasTabletViewport) viewport_tablet = Viewport(json["viewport_tablet"]);
}

std::string DatabaseWarpstones::Location::GetLocalizedTitle() const {
    return GameStrings::Get("other/warpstones", nameLineNumber);
}

bool DatabaseWarpstones::Location::IsUnlocked(const SaveData& save) const {
    // Each switch has to be on. all_of is true for an empty list, so a location without switches
    // is open from the start.
    return std::ranges::all_of(switches, [&save](int32_t id) { return save.GetSwitch(id); });
}
