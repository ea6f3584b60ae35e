/*
 * Builds one record for each map out of two tables, "maps" for the settings and "checkpoints" for
 * the places to wake up. Both go through GetOrCreate, so a map may stand in either one alone. The
 * records in a map's lists carry switches, and the queries test them against the story at the
 * moment of the call. Initialize empties the table first, so nothing that was handed out before it
 * may be used afterwards.
 */
#include "game/data/DatabaseMaps.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/TableFile.h"

namespace {

using MapEntry = DatabaseMaps::Entry;

// First and last map of each range, both included; a single map is written twice, like 497.
constexpr std::pair<int32_t, int32_t> Caves[] = {{117, 125}, {133, 148}, {162, 166}, {179, 205}, {244, 248}, {251, 253},
                                                 {269, 274}, {277, 281}, {344, 385}, {497, 497}, {510, 513}};

Table<int32_t, MapEntry> maps;

// Add gives nothing for a number that is already there, so only a new record gets its id here, and
// Find can't miss afterwards.
MapEntry& GetOrCreate(int32_t id) {
    if (MapEntry* added = maps.Add(id)) added->id = id;
    return *maps.Find(id);
}

// Records without a whole list of numbers under `needed` are left out.
template <class Record, class... More>
void ReadList(const Json& list, std::vector<Record>& records, std::string_view table, int32_t map,
              std::string_view needed, size_t length, const More&... more) {
    for (const Json& value : list) {
        // The constructors read these places by index without a check of their own, so `length`
        // has to cover the highest index they use.
        if (value[needed].Size() < length) {
            TableFile::ReportShort(table, std::to_string(map), needed);
        } else {
            // `more` follows the JSON value into the constructor; checkpoints get the number of
            // their own map this way.
            records.emplace_back(value, more...);
        }
    }
}

void ReadTexts(const Json& json, MapEntry& map) {
    const auto read = [&json](const char* key, std::string& text) {
        // A blank text leaves the field as it was.
        if (!Text::IsBlank(json[key].Text())) text = json[key].Text();
    };
    read("parallax", map.parallax);
    read("autobgm", map.autobgm);
    read("background", map.background);
    read("liquid", map.liquid);
    read("weather", map.weather);
    map.parallax = Text::LowerAscii(Text::Trim(map.parallax));
    map.autobgm = std::string(Text::Trim(map.autobgm));
}

void ReadMap(const Json& json, MapEntry& map) {
    ReadTexts(json, map);
    // The file's order is kept because it decides when several hold: the last one counts here, but
    // the first one among repositions and checkpoints.
    for (const Json& value : json["smart_autobgms"]) map.smartAutoBGMs.emplace_back(value);
    if (!json["autosave"].Empty()) map.autosave = MapEntry::Autosave(json["autosave"]);
    ReadList(json["repositions"], map.repositions, "maps", map.id, "target", 3);
    for (const Json& value : json["head_icons"]) map.headIcons.emplace_back(value);
    ReadList(json["auto_fades"], map.autoFades, "maps", map.id, "color", 3);
    const auto isAllowed = [&json](const char* key, bool otherwise) {
        // A blank value keeps the default, which is true for both settings, instead of being read
        // as a yes or no.
        return Text::IsBlank(json[key].Text()) ? otherwise : json[key].Bool();
    };
    map.place = json["place"].Int();
    map.darkRows = json["dark_rows"].Int();
    map.arePetsAllowed = isAllowed("allowed_pet", map.arePetsAllowed);
    map.checkpointAllowed = isAllowed("allow_checkpoint", map.checkpointAllowed);
}

// The pointer leads into the vector itself, so it holds only as long as the vector isn't changed.
template <class Record>
const Record* FirstActive(const std::vector<Record>& records, const StorySwitches& story) {
    const auto found = std::ranges::find_if(records, [&story](const Record& record) { return record.IsActive(story); });
    return found == records.end() ? nullptr : &*found;
}

}  // namespace

const Table<int32_t, MapEntry>& DatabaseMaps::data = maps;

void DatabaseMaps::Initialize() {
    maps = {};
    for (const auto& [key, value] : TableFile::ReadObject("maps").Members()) {
        if (const auto id = TableFile::NumberOf("maps", key)) ReadMap(value, GetOrCreate(*id));
    }
    for (const auto& [key, value] : TableFile::ReadObject("checkpoints").Members()) {
        const auto id = TableFile::NumberOf("checkpoints", key);
        // Here the value is the list itself. A map that only this table names keeps the usual
        // settings.
        if (id) ReadList(value, GetOrCreate(*id).checkpoints, "checkpoints", *id, "coords", 2, *id);
    }
}

// Asking for an unknown number adds its record, so even a lookup can make `data` grow.
const MapEntry& DatabaseMaps::GetMap(int32_t mapID) {
    return GetOrCreate(mapID);
}

const MapEntry::Reposition* MapEntry::GetActiveRepositionData(int32_t entity, const StorySwitches& story) const {
    const auto found = std::ranges::find_if(repositions, [entity, &story](const Reposition& reposition) {
        return reposition.entity == entity && reposition.IsActive(story);
    });
    return found == repositions.end() ? nullptr : &*found;
}

const MapEntry::Checkpoint* MapEntry::GetActiveCheckpoint(const StorySwitches& story) const {
    return FirstActive(checkpoints, story);
}

// 125 and 133 are caves, 126 lies between two ranges and isn't one.
bool MapEntry::IsCave() const {
    return std::ranges::any_of(Caves, [this](const auto& range) { return id >= range.first && id <= range.second; });
}

MapEntry::SmartAutoBGM::SmartAutoBGM(const Json& json) : SwitchGate(json), file(Text::Trim(json["file"].Text())) {}

MapEntry::Autosave::Autosave(const Json& json) : SwitchGate(json), possible(json["possible"].Bool()) {
    for (const Json& value : json["disablecases"]) disableCases.emplace_back(value);
}

bool MapEntry::Autosave::IsPossible(const StorySwitches& story) const {
    // One disable case whose switches hold is enough to forbid saving; without cases, only the
    // flag and the own switches decide.
    return possible && IsActive(story) && std::ranges::none_of(disableCases, [&story](const DisableCase& disabled) {
               return disabled.IsActive(story);
           });
}

MapEntry::Reposition::Reposition(const Json& json)
    : SwitchGate(json),
      entity(json["entity"].Int()),
      x(json["target"][0].Int()),
      y(json["target"][1].Int()),
      direction(Text::Trim(Text::LowerAscii(json["target"][2].Text()))) {}

MapEntry::HeadIcon::HeadIcon(const Json& json)
    : SwitchGate(json),
      entity(json["entity"].Int()),
      icon(json["icon"].Text()),
      offsetX(json["offset_x"].Int()),
      offsetY(json["offset_y"].Int()) {}

MapEntry::AutoFade::AutoFade(const Json& json)
    : SwitchGate(json), color{json["color"][0].Float(), json["color"][1].Float(), json["color"][2].Float(), 1} {}

MapEntry::Checkpoint::Checkpoint(const Json& json, int32_t ownMap)
    : SwitchGate(json),
      x(json["coords"][0].Int()),
      y(json["coords"][1].Int()),
      targetMapID(json["override_map_target"].Int() > 0 ? json["override_map_target"].Int() : ownMap) {}
