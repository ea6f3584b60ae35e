/*
 * Boils the parts of a game down to 32-bit sums and puts them, with the plain fields, into one
 * text that can be compared with that of another game. Since the sums only add, the order of the
 * entries has no effect, and different contents can still meet in the same sum. ComputeInformation
 * asks the records for their checksums and adds up units, variables and switches itself.
 * CompareDataFiles uses no sums: it compares chosen fields and the party directly.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/data/DatabaseItems.h"
#include "game/save/SaveData.h"

// Sums over the contents of a game: when they agree, so do the games.

namespace {

// Sums may run over the end and begin anew, which is all the same for comparing them.
class Sum {
  public:
    // Each value is turned into an unsigned one first, because a signed sum must not overflow in
    // C++, while an unsigned one wraps around. Negative values still work: 5 and then -1 give 4.
    template <class Number>
    Sum& operator+=(Number value) {
        value_ += static_cast<uint32_t>(value);
        return *this;
    }
    // A sum above 2147483647 comes out negative; 4294967295, for instance, is shown as -1.
    operator int32_t() const { return static_cast<int32_t>(value_); }

  private:
    uint32_t value_ = 0;
};

// Counts and sums units in the same way for the party and for the boxes, so that their lines can
// be compared.
struct Group {
    int32_t count = 0;
    Sum sum;

    void Add(const UnitPtr& unit) {
        // An empty place adds nothing, not even to the count.
        if (unit == nullptr) return;
        ++count;
        sum += unit->level;
        sum += unit->exp;
        // Names enter with their length alone, so "Ana" and "Bob" both add 3. An empty place for a
        // core adds 0.
        sum += Text::Utf16Length(unit->GetNickname());
        sum += Text::Utf16Length(unit->name);
        for (const DatabaseItems::Entry* core : unit->cores) sum += core ? core->serializationID : 0;
    }
};

}  // namespace

int32_t Inventory::ComputeChecksum() const {
    Sum sum;
    for (const auto& [id, quantity] : content) {
        const DatabaseItems::Entry* item = DatabaseItems::GetEntry(id);
        // An item that the table doesn't know leaves no trace in the sum.
        if (item == nullptr) continue;
        sum += item->serializationID;
        // The quantity is weighted with the length of the ID: three of "key-vault", which has nine
        // characters, add 27. Both factors are unsigned, so a large product wraps around too.
        sum += static_cast<uint32_t>(quantity) * static_cast<uint32_t>(Text::Utf16Length(id));
    }
    return sum;
}

int32_t BeatenTamers::ComputeChecksum() const {
    Sum sum;
    for (const auto& [id, entry] : table) {
        sum += Text::Utf16Length(id);
        sum += entry.beatCounter;
        sum += entry.reloadTimestamp;
    }
    return sum;
}

int32_t Mining::ComputeChecksum() const {
    Sum sum;
    for (const auto& [map, ores] : maps) {
        // A map without any ores still counts with its number.
        sum += map;
        for (const auto& [ore, timestamp] : ores) {
            sum += ore;
            sum += timestamp.value;
        }
    }
    return sum;
}

int32_t Rematcher::ComputeChecksum() const {
    Sum sum;
    for (const auto& [tamer, timestamp] : timestamps) {
        sum += timestamp;
        sum += tamer->switchID;
        sum += Text::Utf16Length(tamer->id);
    }
    return sum;
}

std::string SaveData::ComputeInformation() const {
    Group inParty;
    for (const UnitPtr& unit : party.units) inParty.Add(unit);
    Group inStorage;
    for (const StorageSystem::BoxPtr& box : storage.boxes) {
        for (const UnitPtr& unit : box->units) inStorage.Add(unit);
    }
    Sum sumOfVariables;
    for (const auto& [key, value] : variables) {
        sumOfVariables += value;
        sumOfVariables += Text::Utf16Length(key);
    }
    Sum sumOfSwitches;
    std::string switchesThatAreOn;
    for (const auto& [id, isOn] : switches) {
        // A switch that is stored as off counts the same as one that is not stored.
        if (!isOn) continue;
        sumOfSwitches += id;
        switchesThatAreOn += fmt::format("[{},True],", id);
    }

    std::string text;
    // The format string is checked against its values when this is compiled, and each call ends
    // its line itself.
    const auto line = [&text]<class... Values>(fmt::format_string<Values...> format, Values&&... values) {
        text += fmt::format(format, std::forward<Values>(values)...) + "\n";
    };
    line("----- SAVEDATA INSTANCE INFORMATION DUMP -----");
    line("SLOT NUMBER: {}", slotNumber);
    line("PLAYER NAME: {}", playerName);
    line("PLAYER BODY: {}", playerBody);
    line("PET BODY: {}", petBody);
    line("LOCATION: MAP ID {} at {},{}", mapID, playerX, playerY);
    line("CHECKPOINT: MAP ID {} at {},{}", checkpointMapID, checkpointX, checkpointY);
    line("PLAYTIME SECONDS: {}", playtimeSeconds);
    line("VOLUME: {} BGM - {} SFX", volumeBGM, volumeSFX);
    line("REPUTATION: {}", ComputeReputation());
    line("INVENTORY CHECKSUM: {}", inventory.ComputeChecksum());
    // Sum has no formatter of its own, so it is turned into a plain number before it is printed.
    line("UNITS IN PARTY: {} WITH CHECKSUM: {}", inParty.count, int32_t{inParty.sum});
    line("BOXES IN STORAGE: {}", storage.boxes.size());
    line("UNITS IN STORAGE: {} WITH CHECKSUM: {}", inStorage.count, int32_t{inStorage.sum});
    line("WALLET:  {} COINS AND {} DIAMONDS", wallet.coins, wallet.diamonds);
    line("BEATEN TAMER TABLE SIZE: {} WITH CHECKSUM: {}", beatenTamers.table.size(), beatenTamers.ComputeChecksum());
    line("MINING TABLE SIZE: {} WITH CHECKUM: {}", mining.maps.size(), mining.ComputeChecksum());
    line("REMATCHER TABLE SIZE: {} WITH CHECKUM: {}", rematcher.timestamps.size(), rematcher.ComputeChecksum());
    line("VARIABLES CHECKSUM: {}", int32_t{sumOfVariables});
    line("SWITCHES CHECKSUM: {}", int32_t{sumOfSwitches});
    line("{}", switchesThatAreOn);
    line("----- END OF SAVEDATA INSTANCE INFORMATION DUMP -----");
    return text;
}

void SaveData::DumpInformation() const {
    Log::Info(ComputeInformation());
}

std::vector<std::string> SaveData::CompareDataFiles(const SaveData& first, const SaveData& second) {
    std::vector<std::string> differences;
    // Takes a pointer to a member, and so serves fields of different types as long as they can be
    // compared with !=.
    const auto compare = [&](auto field, const char* label) {
        if (first.*field != second.*field) differences.emplace_back(label);
    };
    compare(&SaveData::playerName, "PLAYER NAME");
    compare(&SaveData::playerBody, "PLAYER BODY");
    compare(&SaveData::petBody, "PET BODY");
    compare(&SaveData::playerX, "PLAYER X");
    compare(&SaveData::playerY, "PLAYER Y");
    compare(&SaveData::mapID, "MAP ID");
    compare(&SaveData::playerDirection, "PLAYER DIRECTION");
    compare(&SaveData::languageID, "LANGUAGE ID");
    compare(&SaveData::checkpointMapID, "CHECKPOINT MAP ID");
    compare(&SaveData::checkpointX, "CHECKPOINT X");
    compare(&SaveData::checkpointY, "CHECKPOINT Y");
    // Both pointers are followed without a check, so the parties compared here must have no empty
    // places.
    const auto areAlike = [](const UnitPtr& a, const UnitPtr& b) { return Unit::Equivalent(*a, *b).first; };
    // Compares place by place: another length or another order makes the parties differ.
    if (!std::ranges::equal(first.party.units, second.party.units, areAlike)) differences.emplace_back("PARTY");
    return differences;
}
