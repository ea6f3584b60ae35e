/*
 * Turns a creature into bytes or JSON and back. The binary constructor and ToBinary have to walk
 * the same fields in the same order, with the build number deciding whether the last two are
 * there, because nothing in the bytes marks a field. Species and items are held as numbers or
 * names and looked up in the databases again on loading. Both constructors end by working out the
 * stats, once species, level and harmony are known.
 */
#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/DamagedSave.h"
#include "game/core/Markup.h"
#include "game/save/creature/Unit.h"
#include "game/save/format/SaveDataMigration.h"

// A creature as saved games hold it. Stats are never saved, since they follow from species and level.

namespace {

constexpr int32_t LowestItemCode = 1000;
constexpr int32_t HighestItemCode = 9999;

// A list behind its length, which is one byte.
template <class List, class Code>
void WriteShortList(BinaryWriter& writer, const List& list, Code code) {
    // The length has to fit one byte, so a list of 300 is written as 255 and its first 255
    // entries. Length and entries must agree, or the reader would take the surplus for the next
    // field.
    const size_t count = std::min<size_t>(list.size(), UINT8_MAX);
    writer.Byte(static_cast<uint8_t>(count));
    for (size_t i = 0; i < count; ++i) writer.Int(code(list[i]));
}

int32_t CodeOf(const DatabaseItems::Entry* core) {
    // Zero lies below LowestItemCode, so the binary constructor skips it as an empty slot, though
    // it still counts in the written length.
    return core ? core->serializationID : 0;
}

}  // namespace

Unit::Unit(BinaryReader& reader) {
    const int16_t id = reader.Short();
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(id);
    if (species == nullptr) {
        Log::Error("Unit: did not find backend monster for unique ID {}", id);
        throw DamagedSave("a creature of an unknown species");
    }
    name = species->name;
    // Without a nickname in the save, the creature goes by its species name in capitals. ToBinary
    // always writes true and a text.
    nickname = reader.Bool() ? reader.Text() : Text::Upper(name);
    level = reader.Short();
    hp = reader.Short();
    sta = reader.Short();
    exp = reader.Short();
    skills.resize(reader.Checked(reader.Byte(), sizeof(int32_t)));
    for (int32_t& skill : skills) skill = reader.Int();
    for (int32_t left = reader.Byte(); left > 0; --left) {
        const int32_t code = reader.Int();
        if (code < LowestItemCode || code > HighestItemCode) continue;  // an empty slot
        // An item that the database doesn't know is dropped with a warning. Its code has been read
        // by then, so the rest of the creature still loads.
        if (const DatabaseItems::Entry* core = DatabaseItems::GetEntryBySerializationCode(code)) {
            cores.push_back(core);
        } else {
            Log::Warning("Unit: did not find core item for serialization ID {}", code);
        }
    }
    battleStatus = BattleStatus(reader);
    if (SaveDataMigration::DOES_UNIT_PROPERTY_COSMIC_EXIST(reader.build)) cosmic = reader.Bool();
    if (SaveDataMigration::DOES_UNIT_PROPERTY_HARMONY_EXIST(reader.build)) SetHarmony(reader.Byte());
    RecalculateInternalStats();
}

void Unit::ToBinary(BinaryWriter& writer) {
    const DatabaseMonsters::Entry* species = GetData();
    writer.Short(species ? species->uniqueID : 0);
    writer.Bool(true);
    writer.Text(Markup::Unescape(GetNickname()));
    writer.Short(level);
    writer.Short(hp);
    writer.Short(sta);
    writer.Short(exp);
    WriteShortList(writer, skills, std::identity());
    WriteShortList(writer, cores, CodeOf);
    battleStatus.ToBinary(writer);
    if (SaveDataMigration::DOES_UNIT_PROPERTY_COSMIC_EXIST(writer.build)) writer.Bool(cosmic);
    if (SaveDataMigration::DOES_UNIT_PROPERTY_HARMONY_EXIST(writer.build)) writer.Byte(harmony);
}

Unit::Unit(const Json& json) {
    name = json["NAME"].String();
    // An unknown species doesn't stop the loading here, while the binary form throws.
    if (GetData() == nullptr) {
        Log::Error("Failed to generate '{}' - defaulting to Zirezu", name);
        name = "zirezu";
    }
    nickname = json["NICKNAME"].String();
    level = json["LEVEL"].Int();
    hp = json["HP"].Int();
    sta = json["STA"].Int();
    exp = json["EXP"].Int();
    const Json listedSkills = json["SKILLS"];
    // Skills end at the first missing entry. The cores below pass over a gap instead, so a core in
    // the third slot moves up when the second is empty.
    for (int32_t i = 0; i < MostSkills && listedSkills[i]; ++i) skills.push_back(listedSkills[i].Int());
    for (int32_t i = 0; i < MostCores; ++i) {
        if (const DatabaseItems::Entry* core = DatabaseItems::GetEntry(json["CORES"][i].Text())) cores.push_back(core);
    }
    cosmic = json["COSMIC"].Bool();
    SetHarmony(json["HARMONY"].Int());
    RecalculateInternalStats();
}

void Unit::ToJSON(JsonWriter& json) {
    // Numbers go out as text, so level 7 becomes the string "7".
    const auto number = [&json](std::string_view key, int32_t value) { json.Key(key).Value(std::to_string(value)); };
    json.BeginObject();
    json.Key("NAME").Value(name);
    json.Key("NICKNAME").Value(Markup::Unescape(GetNickname()));
    number("LEVEL", level);
    number("HP", GetHP());
    number("STA", GetSTA());
    number("EXP", exp);
    json.Key("SKILLS").BeginArray();
    for (const int32_t skill : skills) json.Value(std::to_string(skill));
    json.EndArray();
    json.Key("CORES").BeginArray();
    for (const DatabaseItems::Entry* core : cores) json.Value(core ? core->id : "");
    json.EndArray();
    json.Key("COSMIC").Value(cosmic ? "true" : "false");
    number("HARMONY", harmony);
    json.EndObject();
}
