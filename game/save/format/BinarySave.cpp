/*
 * Writes a game as one stream of bytes, reads it back, and reduces a save to its content without
 * the texts that tell who wrote it. The build number comes first and is kept in the reader, where
 * it decides which later settings and records are expected; the writer puts the same questions to
 * its own build. A change to a write function needs the same change in its reading counterpart,
 * behind a test of the build if older saves are to stay readable.
 */
#include <algorithm>
#include <chrono>
#include <ctime>

#include "engine/core/Log.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/core/DamagedSave.h"
#include "game/core/GameStrings.h"
#include "game/core/SwitchNumbers.h"
#include "game/save/format/SaveDataMigration.h"
#include "game/save/format/WideValues.h"
#include "game/save/SaveData.h"

// The form in which games are saved: a head, the fields of the game, its records, the state of the story. Nothing in it
// tells where a part begins, so that reading has to follow writing step by step.

namespace {

using Report = SaveData::BinaryExtractionReport;
using Migration = SaveDataMigration;

constexpr std::string_view FallbackLanguage = "english";

// Uses UTC, so the text doesn't depend on the time zone of the device. strftime returns the number
// of characters written, twenty for this pattern with a year of four digits, and that becomes the
// length of the string.
std::string TextOf(std::chrono::system_clock::time_point moment) {
    const std::time_t time = std::chrono::system_clock::to_time_t(moment);
    std::tm utc{};
    gmtime_r(&time, &utc);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", &utc)};
}

// The build has to come first, as ReadHead needs it to judge the rest. The four texts after it are
// passed over by SkipWriter, so their number must match the rounds of its loop.
void WriteHead(BinaryWriter& writer) {
    writer.Int(writer.build);
    writer.Text(Configuration::VERSION_BUILD_DATE);
    writer.Text(Configuration::VERSION_DESCRIPTION);
    writer.Text(Configuration::PLATFORM);
    writer.Text(TextOf(writer.time));
}

// ReadFields takes everything up to the volumes in this order, and ReadSettings the two settings
// behind them. Neighbours of the same type, such as the two coordinates, would change places
// without any error if the orders differed.
void WriteFields(const SaveData& save, BinaryWriter& writer) {
    writer.Text(save.playerName);
    writer.Text(save.playerBody);
    writer.Int(save.playtimeSeconds);
    writer.Text(save.petBody);
    writer.Int(save.mapID);
    writer.Int(save.playerX);
    writer.Int(save.playerY);
    writer.Text(save.playerDirection);
    writer.Int(save.checkpointMapID);
    writer.Int(save.checkpointX);
    writer.Int(save.checkpointY);
    writer.Int(save.volumeBGM);
    writer.Int(save.volumeSFX);
    if (Migration::DOES_SETTING_AUTOSAVE_EXIST(writer.build)) writer.Bool(save.autoSaveEnabled);
    if (Migration::DOES_SETTING_LANGUAGE_EXIST(writer.build)) writer.Text(save.languageID);
}

void ReadFields(SaveData& save, BinaryReader& reader) {
    save.playerName = reader.Text();
    save.playerBody = reader.Text();
    save.playtimeSeconds = reader.Int();
    save.petBody = reader.Text();
    save.mapID = reader.Int();
    save.playerX = reader.Int();
    save.playerY = reader.Int();
    save.playerDirection = reader.Text();
    save.checkpointMapID = reader.Int();
    save.checkpointX = reader.Int();
    save.checkpointY = reader.Int();
    save.volumeBGM = reader.Int();
    save.volumeSFX = reader.Int();
}

// A setting that the save lacks takes up no bytes, so it must not be read. Reading it anyway would
// eat into the party that follows.
void ReadSettings(SaveData& save, BinaryReader& reader) {
    constexpr std::string_view Missing = "[SaveData Migration] Loaded data from version ";
    if (Migration::DOES_SETTING_AUTOSAVE_EXIST(reader.build)) {
        save.autoSaveEnabled = reader.Bool();
    } else {
        save.autoSaveEnabled = true;
        Log::Info("{}{} does not contain AUTO-SAVE setting. Defaulting to TRUE.", Missing, reader.build);
    }
    if (Migration::DOES_SETTING_LANGUAGE_EXIST(reader.build)) {
        save.languageID = reader.Text();
        // The save may name a language that this build doesn't offer, and the game then falls back
        // to English.
        if (!Configuration::IsLanguageSupportedAndAllowed(save.languageID)) save.languageID = FallbackLanguage;
    } else {
        // The guess can be null, hence the second fallback.
        const GameStrings::Language* guess = GameStrings::GuessSystemLanguage();
        save.languageID = guess ? guess->id : FallbackLanguage;
        Log::Info("{}{} does not contain LANGUAGE setting. Defaulting to {}", Missing, reader.build, save.languageID);
    }
}

// Each record writes itself, and ReadRecords has to build them in the same order. The last five
// depend on the build, and their tests must be the same on both sides.
void WriteRecords(const SaveData& save, BinaryWriter& writer) {
    save.OwnParty().ToBinary(writer);
    save.storage.ToBinary(writer);
    save.inventory.ToBinary(writer);
    save.wallet.ToBinary(writer);
    save.beatenTamers.ToBinary(writer);
    save.mining.ToBinary(writer);
    save.rematcher.ToBinary(writer);
    if (Migration::DOES_SYSTEM_ACHIEVEMENTS_EXIST(writer.build)) save.achievements.ToBinary(writer);
    if (Migration::DOES_SYSTEM_EQUIPMENT_EXIST(writer.build)) save.equipment.ToBinary(writer);
    if (Migration::DOES_SYSTEM_BEATENMONSTERS_EXIST(writer.build)) save.beatenMonsters.ToBinary(writer);
    if (Migration::DOES_SYSTEM_CUSTOM_EXIST(writer.build)) save.custom.ToBinary(writer);
    if (Migration::DOES_SYSTEM_LURING_EXIST(writer.build)) save.luring.ToBinary(writer);
}

// A record that the build of the save didn't know yet begins empty.
template <class Record>
void ReadLater(Record& record, bool exists, std::string_view name, BinaryReader& reader) {
    if (exists) {
        record = Record(reader);
        return;
    }
    // Assigned rather than left alone, so that nothing from an earlier use of the same object
    // remains.
    record = Record();
    Log::Info("[SaveData Migration] Loaded data from version {} does not contain {} system. Creating a new one...",
              reader.build, name);
}

void ReadRecords(SaveData& save, BinaryReader& reader) {
    const int32_t build = reader.build;
    save.party = Party(reader);
    save.storage = StorageSystem(reader);
    save.inventory = Inventory(reader);
    save.wallet = Wallet(reader);
    save.beatenTamers = BeatenTamers(reader);
    save.mining = Mining(reader);
    save.rematcher = Rematcher(reader);
    ReadLater(save.achievements, Migration::DOES_SYSTEM_ACHIEVEMENTS_EXIST(build), "ACHIEVEMENTS", reader);
    ReadLater(save.equipment, Migration::DOES_SYSTEM_EQUIPMENT_EXIST(build), "EQUIPMENT", reader);
    ReadLater(save.beatenMonsters, Migration::DOES_SYSTEM_BEATENMONSTERS_EXIST(build), "BEATENMONSTERS", reader);
    ReadLater(save.custom, Migration::DOES_SYSTEM_CUSTOM_EXIST(build), "CUSTOM", reader);
    // Has to come after ReadLater, which replaces the whole record and the seed with it.
    if (!Migration::DOES_SYSTEM_CUSTOM_EXIST(build)) save.custom.SetSeed(Custom::SeedOfOldGames);
    ReadLater(save.luring, Migration::DOES_SYSTEM_LURING_EXIST(build), "LURING", reader);
}

// Wide values travel as extra variables behind the ordinary ones, and Read calls
// WideValues::Restore once they are loaded. One count covers both, so 40 variables and 3 wide ones
// are announced as 43.
void WriteVariables(const SaveData& save, BinaryWriter& writer) {
    const WideValues::Variables wide = WideValues::Collect(save);
    writer.Count(save.variables.size() + wide.size());
    const auto write = [&writer](const auto& variables) {
        for (const auto& [key, value] : variables) {
            writer.Text(key);
            writer.Int(value);
        }
    };
    write(save.variables);
    write(wide);
}

// The set must hold no null, since each entry is followed to its number.
void WriteSpecies(const SpeciesSet& species, BinaryWriter& writer) {
    writer.Count(species.size());
    for (const DatabaseMonsters::Entry* entry : species) writer.Short(entry->uniqueID);
}

SpeciesSet ReadSpecies(BinaryReader& reader, std::string_view kind) {
    SpeciesSet species;
    const int32_t count = reader.Count(sizeof(int16_t));
    for (int32_t i = 0; i < count; ++i) {
        const int16_t id = reader.Short();
        const DatabaseMonsters::Entry* entry = DatabaseMonsters::GetEntry(id);
        // insert reports false for a species that is already there. The number has been read in
        // either case, so 3, 3 and 7 give two species and a warning, and the loading goes on.
        if (entry == nullptr || !species.insert(entry).second) {
            Log::Warning("Unknown or duplicate {} monster upon deserialization: {}", kind, id);
        }
    }
    return species;
}

void WriteStory(const SaveData& save, BinaryWriter& writer) {
    const auto isSavable = [](const auto& row) { return BinaryWriter::FitsShort(row.first); };
    // The count has to leave out the rows that the loop skips. Of five switches, one of them
    // numbered 40000 and so too large for sixteen bits with a sign, four are announced and four
    // written. Announcing five would make the reader take the start of the variables for a switch.
    writer.Count(std::ranges::count_if(save.switches, isSavable));
    for (const auto& [id, value] : save.switches) {
        if (!BinaryWriter::FitsShort(id)) continue;
        writer.Short(id);
        writer.Bool(value);
    }
    WriteVariables(save, writer);
    save.permanentlyKilledEntities.ToBinary(writer);
    writer.Count(save.permanentlyKilledFlags.size());
    for (const auto& [map, flags] : save.permanentlyKilledFlags) {
        writer.Int(map);
        writer.Count(flags.size());
        for (const std::string& flag : flags) writer.Text(flag);
    }
    WriteSpecies(save.seenMonsters, writer);
    WriteSpecies(save.ownedMonsters, writer);
}

void WriteGame(const SaveData& save, BinaryWriter& writer) {
    WriteFields(save, writer);
    WriteRecords(save, writer);
    WriteStory(save, writer);
}

void ReadStory(SaveData& save, BinaryReader& reader) {
    save.switches.clear();
    const int32_t countOfSwitches = reader.Count();
    for (int32_t i = 0; i < countOfSwitches; ++i) {
        // Number and value are both taken before the range is checked, so a switch outside it is
        // skipped whole and the next row starts in the right place.
        const int16_t id = reader.Short();
        const bool value = reader.Bool();
        if (id >= SwitchNumbers::First && id <= SwitchNumbers::Last)
            save.switches.emplace_hint(save.switches.end(), id, value);
    }
    save.variables.clear();
    const int32_t countOfVariables = reader.Count();
    for (int32_t i = 0; i < countOfVariables; ++i) {
        // Read in a statement of its own, since C++ leaves open in which order arguments are
        // evaluated, and the key stands before its value in the save. If a key comes twice,
        // emplace keeps the first value.
        std::string key = reader.Text();
        save.variables.emplace(std::move(key), reader.Int());
    }
    save.permanentlyKilledEntities = PermanentlyDestroyedEntities(reader);
    save.permanentlyKilledFlags.clear();
    const int32_t countOfMaps = reader.Count();
    for (int32_t i = 0; i < countOfMaps; ++i) {
        // The list is cleared before it is filled, so a map that occurs twice ends up with the
        // flags of its last entry.
        std::vector<std::string>& flags = save.permanentlyKilledFlags[reader.Int()];
        flags.clear();
        const int32_t count = reader.Count();
        for (int32_t j = 0; j < count; ++j) flags.push_back(reader.Text());
    }
    save.seenMonsters = ReadSpecies(reader, "seen");
    save.ownedMonsters = ReadSpecies(reader, "owned");
}

// No build writes more than six creatures into the party. Should there be more, they wait in the boxes.
void MakeRoomInParty(SaveData& save) {
    std::vector<UnitPtr>& units = save.party.units;
    // The surplus has to reach the boxes before resize drops it from the party. Of eight
    // creatures, the seventh and eighth move. The storage must have been read by then, as loading
    // it replaces what it held.
    for (size_t i = Party::MostUnits; i < units.size(); ++i) save.storage.Keep(units[i]);
    if (units.size() > Party::MostUnits) units.resize(Party::MostUnits);
}

// The first four calls follow the order of the bytes. Restoring the wide values needs the
// variables that ReadStory loads, and the migration comes last, so that it meets a complete game
// with its party already cut to size.
void Read(SaveData& save, BinaryReader& reader) {
    ReadFields(save, reader);
    ReadSettings(save, reader);
    ReadRecords(save, reader);
    ReadStory(save, reader);
    WideValues::Restore(save);
    MakeRoomInParty(save);
    Migration::Apply(reader.build, save);
}

// The part of the head that tells who wrote the save, and when.
void SkipWriter(BinaryReader& reader) {
    for (int i = 0; i < 4; ++i) reader.Text();
}

// False for a save of a newer build, of which nothing more can be understood.
bool ReadHead(int32_t slot, SaveData& save, BinaryReader& reader) {
    constexpr int32_t OwnBuild = Configuration::VERSION_BUILD_NUMBER;
    // Kept in the reader before anything else happens, because the tests of what a save contains
    // ask for this number.
    reader.build = reader.Int();
    SkipWriter(reader);
    Log::Info("[SaveData] Slot {} is from config {}", slot, reader.build);
    // A file of zeros, as a power failure leaves it, would otherwise make a perfect empty game.
    if (reader.build < 1) throw DamagedSave("no build has this number");
    if (reader.build < OwnBuild) {
        Log::Info("[MIGRATION] Slot #{}: reading data from Build {} in an environment of Build {}", slot, reader.build,
                  OwnBuild);
    }
    const bool isNewer = reader.build > OwnBuild;
    if (isNewer) {
        Log::Error("[SAVEDATA] Slot #{}: reading data from Build {} in an environment of Build {}!", slot, reader.build,
                   OwnBuild);
    }
    // The error fields are set for older, equal and newer builds alike, so that none is left over
    // from an earlier attempt with the same object.
    save.error_isFromNewerVersionOfTheGame = isNewer;
    save.error_isFromNewerVersionOfTheGameVERSION = isNewer ? reader.build : 0;
    save.error_hadStreamException = false;
    save.error_streamWasNullOrEmpty = false;
    return !isNewer;
}

}  // namespace

void SaveData::ToBinary(BinaryWriter& writer) const {
    WriteHead(writer);
    WriteGame(*this, writer);
}

// Turns a std::exception into a report. After a save from a newer build only the error fields have
// changed, but after an exception the game may be half read and must not be played.
Report SaveData::ExtractDataAsBINARY(int32_t slot, SaveData& save, BinaryReader& reader) {
    Log::Info("Reading BINARY data #{}: {} bytes", slot, reader.Left());
    try {
        if (!ReadHead(slot, save, reader)) return Report::ABORTED_DATA_IS_FROM_NEWER_VERSION;
        Read(save, reader);
        return Report::SUCCESS;
    } catch (const std::exception& failure) {
        Log::Error("[SaveData] Exception while reading memory stream for slot {}: {}", slot, failure.what());
        save.error_hadStreamException = true;
        return Report::EXCEPTION_UNKNOWN;
    }
}

// Two saves of the same build, not newer than this one, that differ only in the four texts of the
// head give the same content. A save of this build is read and written anew, without its build
// number, while an older one keeps its bytes with just those texts cut out. If reading fails, the
// copy is returned as far as it had been cut.
std::string SaveData::ContentOf(std::string_view bytes) {
    std::string content(bytes);
    try {
        BinaryReader reader(bytes);
        reader.build = reader.Int();
        if (reader.build > Configuration::VERSION_BUILD_NUMBER) return content;  // its head may be another
        SkipWriter(reader);
        // The build number stays and the texts behind it go. If 900 of 1000 bytes are left after
        // the head, 96 are erased from position 4 on, and 904 remain.
        content.erase(sizeof(int32_t), bytes.size() - reader.Left() - sizeof(int32_t));
        // Loading turns on switches that a new game is saved without. While the program starts, none can be loaded yet.
        if (reader.build < Configuration::VERSION_BUILD_NUMBER || DatabaseMonsters::data.empty()) return content;
        // A separate object takes the data, so that no game in use is overwritten.
        SaveData save(1);
        Read(save, reader);
        save.RefreshPlayerGender();
        BinaryWriter writer;
        WriteGame(save, writer);
        // Bytes left over were not understood and would be lost in the rewritten form, so the cut
        // copy is returned, which still holds them.
        return reader.Left() > 0 ? content : writer.Take();
    } catch (const std::exception&) {
        return content;
    }
}

// The value of the report serves as the index. The names must stand in the order of the
// enumeration, and a new value needs its name here, or the access would run past the array.
std::string_view SaveData::NameOf(Report report) {
    constexpr std::string_view Names[] = {"NONE", "SUCCESS", "EXCEPTION_UNKNOWN", "ABORTED_DATA_IS_FROM_NEWER_VERSION"};
    return Names[static_cast<int>(report)];
}
