/*
 * Turns a whole SaveData into one JSON object and fills a SaveData from such an object again. Both
 * ways go through the same three groups, plain fields, then records, then story data, and the keys
 * have to agree by hand between the writer and the reader of a group. A reader that lacks
 * something it can't do without throws, which ends the reading at once. ExtractDataAsJSON turns
 * that into false and an error flag on the save, whose earlier parts are filled by then.
 */
#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/core/DamagedSave.h"
#include "game/core/GameStrings.h"
#include "game/save/SaveData.h"

// The form of the first builds: one text, in which every number is a text again. It knows less than the binary one;
// what it lacks begins anew.

namespace {

// TrimSwitches leaves a map with fewer entries than this alone, even if some ids lie above
// LastKeptSwitch.
constexpr size_t ManySwitches = 1200;
constexpr int32_t LastKeptSwitch = 1099;
constexpr size_t FewSwitches = 9;

// Whatever is added here needs its line in ReadFields too. Going through the lambda keeps a number
// from being written as a bare JSON number.
void WriteFields(const SaveData& save, JsonWriter& json) {
    const auto number = [&json](std::string_view key, int32_t value) { json.Key(key).Value(std::to_string(value)); };
    json.Key("player_name").Value(save.playerName);
    json.Key("player_body").Value(save.playerBody);
    number("playtime", save.playtimeSeconds);
    json.Key("pet_body").Value(save.petBody);
    number("map_id", save.mapID);
    number("player_x", save.playerX);
    number("player_y", save.playerY);
    json.Key("player_direction").Value(save.playerDirection);
    json.Key("language").Value(save.languageID);
    number("checkpoint_map_id", save.checkpointMapID);
    number("checkpoint_x", save.checkpointX);
    number("checkpoint_y", save.checkpointY);
    number("volume_bgm", save.volumeBGM);
    number("volume_sfx", save.volumeSFX);
    number("autosave", save.autoSaveEnabled ? 1 : 0);
}

// None of these keys goes through Needed, so a missing one does not end the reading. Two fields
// are not taken from the text at all: autosave is turned on, and the language is chosen anew.
void ReadFields(SaveData& save, const Json& json) {
    save.playerName = json["player_name"].String();
    save.playerBody = json["player_body"].String();
    save.playtimeSeconds = json["playtime"].Int();
    save.petBody = json["pet_body"].String();
    save.mapID = json["map_id"].Int();
    save.playerX = json["player_x"].Int();
    save.playerY = json["player_y"].Int();
    save.playerDirection = json["player_direction"].String();
    save.checkpointMapID = json["checkpoint_map_id"].Int();
    save.checkpointX = json["checkpoint_x"].Int();
    save.checkpointY = json["checkpoint_y"].Int();
    save.volumeBGM = json["volume_bgm"].Int();
    save.volumeSFX = json["volume_sfx"].Int();
    save.autoSaveEnabled = true;
    const GameStrings::Language* language = GameStrings::GuessSystemLanguage();
    // The guess can be null, and then the game is in English. The "language" that WriteFields
    // stores has no say here.
    save.languageID = language ? language->id : "english";
}

// Serves every record that has a ToJSON for a JsonWriter. The key goes first, because the record
// writes just the value that belongs to it.
template <class Record>
void WriteRecord(std::string_view key, const Record& record, JsonWriter& json) {
    json.Key(key);
    record.ToJSON(json);
}

// Without these there is no game.
Json Needed(const Json& json, std::string_view key) {
    // An absent key gives a value that tests as false, so it can be told apart here before a
    // record is built from it.
    Json value = json[key];
    if (!value) throw DamagedSave(fmt::format("\"{}\" is missing", key));
    return value;
}

// Party, storage, beaten tamers and destroyed entities are demanded. Inventory, wallet, mining and
// rematcher are handed on as they are found, so their constructors have to cope with an absent
// value.
void ReadRecords(SaveData& save, const Json& json) {
    save.party = Party(Needed(json, "party"));
    save.storage = StorageSystem(Needed(json, "storage"));
    save.inventory = Inventory(json["inventory"]);
    save.wallet = Wallet(json["wallet"]);
    save.beatenTamers = BeatenTamers(Needed(json, "beaten_tamers"));
    save.mining = Mining(json["mining"]);
    save.rematcher = Rematcher(json["rematcher"]);
    save.permanentlyKilledEntities = PermanentlyDestroyedEntities(Needed(json, "permanently_killed_entities"));
}

// A switch stands under the number before its own.
void WriteSwitches(const SaveData& save, JsonWriter& json) {
    json.Key("switches").BeginObject();
    // Switch 1 goes under "0" and switch 700 under "699". ReadSwitches adds the one again, so both
    // places must change together.
    for (const auto& [id, value] : save.switches) json.Key(std::to_string(id - 1)).Value(value ? "1" : "0");
    json.EndObject();
}

// Understands two forms: a list, in which the place tells the id, and an object, in which the key
// does. Both give ids that begin at 1 where the text begins at 0.
std::map<int32_t, bool> ReadSwitches(const Json& json) {
    constexpr size_t ShortList = 10;
    std::map<int32_t, bool> switches;
    if (json.IsArray() && json.Size() > ShortList) {
        // The id is taken from the size before the new entry is in: the first value finds 0
        // entries and becomes switch 1, the next finds 1 and becomes switch 2. This holds because
        // each round adds exactly one entry.
        for (const Json& value : json) switches.emplace(static_cast<int32_t>(switches.size()) + 1, value.Int() == 1);
    } else {
        for (const auto& [key, value] : json.Members()) {
            // A key that is no number is passed over without a word. Should two keys give the same
            // id, emplace keeps the first.
            if (const auto id = Numbers::ParseInt(key)) switches.emplace(*id + 1, value.Int() == 1);
        }
    }
    Log::Info("[SAVE DATA] - Converted switches JSON {} ({}) to DICTIONARY ({})", json.IsArray() ? "ARRAY" : "OBJECT",
              json.Size(), switches.size());
    std::string dump = "DUMP SWITCHES\n";
    for (const auto& [id, value] : switches) dump += fmt::format("[{},{}],", id, Numbers::ToText(value));
    Log::Info(dump);
    // Nine switches or fewer are reported but accepted, and the reading goes on.
    if (switches.size() <= FewSwitches) Log::Error("[SAVE DATA] - Switches are NULL or small");
    return switches;
}

// The first builds wrote many more than there are.
void TrimSwitches(std::map<int32_t, bool>& switches) {
    // The number of entries decides whether to trim, and the id decides what goes. Of switches 1
    // to 1500, the 1500 entries reach the limit of 1200, and 1 to 1099 stay. With 1199 entries
    // nothing is removed, whatever their ids are.
    if (switches.size() < ManySwitches) return;
    const size_t before = switches.size();
    std::erase_if(switches, [](const auto& row) { return row.first < 0 || row.first > LastKeptSwitch; });
    // The checksum in this message is the number of remaining switches that are on.
    Log::Info("[SAVE DATA] - Switches trimmed from {} to {} [checksum: {}]", before, switches.size(),
              std::ranges::count_if(switches, [](const auto& row) { return row.second; }));
}

// The set is ordered by unique ID, so equal sets give equal text.
void WriteSpecies(std::string_view key, const SpeciesSet& species, JsonWriter& json) {
    json.Key(key).BeginArray();
    for (const DatabaseMonsters::Entry* entry : species) json.Value(std::to_string(entry->uniqueID));
    json.EndArray();
}

// An ID that the monster table does not know costs just that entry and a warning, while a missing
// list throws. An ID that comes twice counts once, since this is a set.
SpeciesSet ReadSpecies(const Json& json, std::string_view key) {
    SpeciesSet species;
    for (const Json& value : Needed(json, key)) {
        if (const DatabaseMonsters::Entry* entry = DatabaseMonsters::GetEntry(value.Int())) {
            species.insert(entry);
        } else {
            Log::Warning("SaveData: Unknown unique ID claimed by {} load: {}", key, value.Int());
        }
    }
    return species;
}

void WriteStory(const SaveData& save, JsonWriter& json) {
    WriteSwitches(save, json);
    json.Key("variables").BeginObject();
    for (const auto& [key, value] : save.variables) json.Key(key).Value(std::to_string(value));
    json.EndObject();
    WriteRecord("permanently_killed_entities", save.permanentlyKilledEntities, json);
    json.Key("permanently_killed_flags").BeginObject();
    for (const auto& [map, flags] : save.permanentlyKilledFlags) {
        json.Key(std::to_string(map)).BeginArray();
        for (const std::string& flag : flags) json.Value(flag);
        json.EndArray();
    }
    json.EndObject();
    WriteSpecies("seen_monsters", save.seenMonsters, json);
    WriteSpecies("owned_monsters", save.ownedMonsters, json);
}

void ReadStory(SaveData& save, const Json& json) {
    save.switches = ReadSwitches(Needed(json, "switches"));
    TrimSwitches(save.switches);
    // Cleared first, because emplace would not replace a value that is already there.
    save.variables.clear();
    for (const auto& [key, value] : Needed(json, "variables").Members()) save.variables.emplace(key, value.Int());
    save.permanentlyKilledFlags.clear();
    for (const auto& [key, flags] : Needed(json, "permanently_killed_flags").Members()) {
        const auto map = Numbers::ParseInt(key);
        // A key that is no map number drops its whole list of flags.
        if (!map) continue;
        std::vector<std::string>& kept = save.permanentlyKilledFlags[*map];
        // If two keys parse to the same map, the later list replaces the earlier one and is not
        // added to it. A map with an empty list keeps its entry.
        kept.clear();
        for (const Json& flag : flags) kept.push_back(flag.String());
    }
    save.seenMonsters = ReadSpecies(json, "seen_monsters");
    save.ownedMonsters = ReadSpecies(json, "owned_monsters");
}

}  // namespace

std::string SaveData::ToJSON() const {
    JsonWriter json;
    json.BeginObject();
    WriteFields(*this, json);
    // The party comes from OwnParty() and not from the field. ReadRecords puts what is stored here
    // into `party`.
    WriteRecord("party", OwnParty(), json);
    WriteRecord("storage", storage, json);
    WriteRecord("inventory", inventory, json);
    WriteRecord("wallet", wallet, json);
    WriteRecord("beaten_tamers", beatenTamers, json);
    WriteRecord("mining", mining, json);
    WriteRecord("rematcher", rematcher, json);
    WriteStory(*this, json);
    json.EndObject();
    return json.Text();
}

bool SaveData::ExtractDataAsJSON(int32_t slot, SaveData& save, std::string_view text) {
    Log::Info("Reading JSON data #{}: {} bytes", slot, text.size());
    try {
        const Json json = Json::Parse(text, fmt::format("slot {}", slot));
        // A text such as "[]" is JSON as well, but it has no keys to read from.
        if (!json.IsObject()) throw DamagedSave("this is no saved game");
        ReadFields(save, json);
        ReadRecords(save, json);
        ReadStory(save, json);
        return true;
    } catch (const std::exception& failure) {
        Log::Error("[SaveData] Exception while reading JSON data for slot {}: {}", slot, failure.what());
        // RetrieveSaveData hands the save out even after a failure, so this mark is what tells a
        // partly filled game from a whole one.
        save.error_hadStreamException = true;
        return false;
    }
}
