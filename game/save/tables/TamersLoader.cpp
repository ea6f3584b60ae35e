/*
 * Turns the JSON texts of the tamers and of their seeds into tamer records. Build adds a record
 * for each key, has GenerateParty make its parties and passes it through the Read functions, each
 * of which fills its own group of fields. An unknown skill, core or species is logged and skipped
 * while the rest of the tamer is still read. Members are created as real units and names are
 * looked up at once, so the tables of skills, items and monsters have to be loaded before.
 */
#include "game/save/tables/TamersLoader.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/TableFile.h"
#include "game/core/Utilities.h"
#include "game/save/creature/Unit.h"
#include "game/save/Party.h"

namespace {

using Tamer = DatabaseTamers::Entry;

constexpr int32_t UsualLevel = 5;
constexpr size_t MostSkills = 4;
constexpr size_t MostCores = 4;
constexpr int32_t LowestSeed = 100'000;
constexpr int32_t HighestSeed = 999'999;

// What is listed stands before what the creature has already, the last one first.
template <class Value>
void PutFirst(std::vector<Value>& values, Value value) {
    values.insert(values.begin(), value);
}

template <class Value>
void Shorten(std::vector<Value>& values, size_t most) {
    // The test matters because resize would also lengthen a short list, filling it with zeros or
    // null pointers.
    if (values.size() > most) values.resize(most);
}

// They belong to no game yet.
std::shared_ptr<Unit> CreateMember(const Json& json, std::string_view tamer) {
    const int32_t level = json["difficulty"].Int();
    const std::shared_ptr<Unit> unit =
        Unit::Create(json["name"].String(), level < 1 ? UsualLevel : level, false, nullptr);
    for (const int32_t skill : Utilities::JsonArrayToIntList(json["skills"])) {
        if (DatabaseSkills::DoesEntrytExist(skill)) {
            PutFirst(unit->skills, skill);
        } else {
            Log::Error("Unknown skill ID {} for tamer {}", skill, tamer);
        }
    }
    // Cuts only after all are inserted, so the creature's own skills give way first. With 1, 2, 3
    // present and 7, 8 listed, the row is 8, 7, 1, 2, 3 and loses the 3. Of five listed skills the
    // first would be dropped.
    Shorten(unit->skills, MostSkills);
    for (const std::string& core : Utilities::JsonArrayToStringList(json["cores"])) {
        if (const DatabaseItems::Entry* item = DatabaseItems::GetEntry(core)) {
            PutFirst(unit->cores, item);
        } else {
            Log::Error("Could not apply Core [{}] to tamer party member.", core);
        }
    }
    Shorten(unit->cores, MostCores);
    return unit;
}

DatabaseTamers::PartyPtr GenerateParty(const Json& members, std::string_view tamer) {
    // A party that is not given is null and not a party without units, so users of the record have
    // to expect null.
    if (!members.IsArray() || members.Empty()) return nullptr;
    auto party = std::make_shared<Party>();
    for (const Json& member : members) party->units.push_back(CreateMember(member, tamer));
    return party;
}

void ReadRules(const Json& json, Tamer& tamer) {
    // For rules that hold unless they are switched off: an empty text counts as yes. The other
    // rules take the value of Bool as it is.
    const auto isAllowed = [&json](const char* key) { return json[key].Text().empty() || json[key].Bool(); };
    tamer.allowedEscape = json["allowed_escape"].Bool();
    tamer.allowedItems = isAllowed("allowed_items");
    tamer.allowedParty = isAllowed("allowed_party");
    tamer.allowedCapture = json["allowed_capture"].Bool();
    tamer.allowedDefeat = json["allowed_defeat"].Bool();
    tamer.hideEnemyLevels = json["hide_enemy_levels"].Bool();
    tamer.isWild = json["wild"].Bool();
    tamer.instantEnemySpawn = isAllowed("instant");
    tamer.autoHealOnExitIfInitiallyAlive = json["auto_heal_on_exit_if_initially_alive"].Bool();
    const Json useMapDifficulty = json["use_map_difficulty"];
    // The two flags are taken together or not at all; a shorter array leaves both at their
    // defaults.
    if (useMapDifficulty.IsArray() && useMapDifficulty.Size() >= 2) {
        tamer.useMapDifficulty = useMapDifficulty[0].Bool();
        tamer.recalculateSkillsWhenMapDifficultyIsUsed = useMapDifficulty[1].Bool();
    }
}

void ReadTexts(const Json& json, Tamer& tamer) {
    // A text of nothing but blanks becomes an empty string, so later code need not tell the two
    // apart.
    const auto read = [&json](const char* key) { return Text::IsBlank(json[key].Text()) ? "" : json[key].String(); };
    tamer.bgm = read("bgm");
    tamer.scene = read("scene");
    tamer.comment = json["comment"].Text();
    tamer.stringFolderOverride = json["folder"].Text();
}

void ReadCheckpoint(const Json& json, Tamer& tamer) {
    // Too small an object counts as no override and is passed over silently, while a larger one
    // with bad content is logged below.
    if (!json.IsObject() || json.Size() < 3) return;
    Tamer::Checkpoint checkpoint{json["map_id"].Int(), json["coords"][0].Int(), json["coords"][1].Int(),
                                 Utilities::JsonArrayToIntArray(json["turn_switches_on"]),
                                 Utilities::JsonArrayToIntArray(json["turn_switches_off"])};
    const bool isWhole =
        json["coords"].Size() >= 2 && json["turn_switches_on"].IsArray() && json["turn_switches_off"].IsArray();
    // The values are checked as a whole before any is stored, so the tamer gets a complete
    // checkpoint or keeps the one it had. Map numbers start at 1, and coordinates may be 0.
    if (!isWhole || checkpoint.mapID < 1 || checkpoint.x < 0 || checkpoint.y < 0) {
        Log::Error("Check tamer checkpoint override for tamer ID {}", tamer.id);
    } else {
        tamer.checkpoint = std::move(checkpoint);
    }
}

// Nulls and repeated species are skipped without a word; empty and unknown names are logged. Names
// are trimmed before the lookup, so blanks around them do no harm.
void ReadKeptSkills(const Json& names, Tamer& tamer) {
    for (const Json& value : names) {
        if (value.IsNull()) continue;
        const std::string name(Text::Trim(value.Text()));
        const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(name);
        DatabaseMonsters::List& kept = tamer.doNotSkillPopulateList;
        if (value.Text().empty()) {
            Log::Error("Invalid monster name for doNotSkill array in tamer ID {}", tamer.id);
        } else if (species == nullptr) {
            Log::Error("Unknown monster for doNotSkill array in tamer ID {} / {}", tamer.id, Text::LowerAscii(name));
        } else if (std::ranges::find(kept, species) == kept.end()) {
            kept.push_back(species);
        }
    }
}

void ReadNumbers(const Json& json, Tamer& tamer) {
    tamer.switchID = json["switch"].Int();
    tamer.extraWeight = json["weight"].Float();
    tamer.hp_percentage_modifier = json["hp_percentage_modifier"].Float();
    tamer.sta_percentage_modifier = json["sta_percentage_modifier"].Float();
    tamer.experienceMultiplier = json["multiplier_experience"].Float();
    tamer.coinsMultiplier = json["multiplier_coins"].Float();
    // The raw multipliers have to be in their fields before this, because the getters' results
    // then replace them for good.
    tamer.experienceMultiplier = tamer.GetExperienceMultiplier();
    tamer.coinsMultiplier = tamer.GetCoinsMultiplier();
    std::vector<int32_t>& bosses = tamer.unitIndexesConsideredAsStoryBosses;
    for (const int32_t index : Utilities::JsonArrayToIntArray(json["special_bosses"])) {
        // Negative and repeated indexes are dropped. The parties are not consulted, so an index is
        // not compared with their size.
        if (index >= 0 && std::ranges::find(bosses, index) == bosses.end()) bosses.push_back(index);
    }
}

void ReadSeed(const Json& seeds, Tamer& tamer) {
    // Seeds are found by the tamer's id and must have six digits, both limits included. With any
    // other number the record is kept and its randomizationSeed is left untouched.
    const int32_t seed = seeds[tamer.id].Int();
    if (seed >= LowestSeed && seed <= HighestSeed) {
        tamer.randomizationSeed = seed;
    } else {
        Log::Error("[DatabaseTamers] Bad seed for {}: {}", tamer.id, seed);
    }
}

}  // namespace

TamersLoader::Records TamersLoader::Build(const TextAsset& tamers, const TextAsset& seeds) {
    const Json tamerSeedsJSON = TableFile::ParseObject("tamers-seeds", seeds);
    Records records;
    for (const auto& [key, json] : TableFile::ParseObject("tamers", tamers).Members()) {
        Tamer* tamer = TableFile::AddRecord(records, "tamers", key);
        // Without a record there is nothing to fill, so the key is passed over and the loop goes
        // on with the next.
        if (tamer == nullptr) continue;
        tamer->partyMAIN = GenerateParty(json["party"], key);
        tamer->partyEARLY = GenerateParty(json["party-early"], key);
        tamer->partyREGULAR = GenerateParty(json["party-regular"], key);
        tamer->partyLATE = GenerateParty(json["party-late"], key);
        ReadNumbers(json, *tamer);
        ReadTexts(json, *tamer);
        ReadRules(json, *tamer);
        ReadCheckpoint(json["checkpoint_override"], *tamer);
        ReadKeptSkills(json["do_not_repopulate_skills_for_units"], *tamer);
        ReadSeed(tamerSeedsJSON, *tamer);
    }
    return records;
}
