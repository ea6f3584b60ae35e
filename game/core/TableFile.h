#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "game/core/Table.h"
#include "game/core/TextAsset.h"

// The file of one table as its loader reads it. Whatever is wrong with it is one error line, and the rest still loads.
namespace TableFile {

// Empty when the file is missing or damaged.
Json ReadObject(std::string_view table);
Json ReadArray(std::string_view table);
// The same for a file that was fetched already. From any thread.
Json ParseObject(std::string_view table, const TextAsset& file);

// A key that is a number. None for any other.
std::optional<int32_t> NumberOf(std::string_view table, std::string_view key);
// For a key that is there twice, once it is written as the table writes it. The first one counts.
void ReportTwice(std::string_view table, std::string_view key);
// For a record that lacks a part without which it means nothing.
void ReportShort(std::string_view table, std::string_view key, std::string_view part);

// A new record under its id in lower case. None, with a line in the log, when there is one already.
template <class Record>
Record* AddRecord(Table<std::string, Record>& records, std::string_view table, std::string_view key) {
    Record* record = records.Add(Text::LowerAscii(key));
    if (record == nullptr) {
        ReportTwice(table, key);
    } else {
        record->id = Text::LowerAscii(key);
    }
    return record;
}

// The tables that had no readable file, for whoever tells the player that the game can't go on.
std::vector<std::string> Unreadable();

}  // namespace TableFile
