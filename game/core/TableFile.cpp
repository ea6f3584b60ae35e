/*
 * Reads the JSON files of tables and remembers which could not be used. Whether a file is fetched
 * here or handed over, it ends in Check, which compares the root with the kind the loader expects.
 * The list of failures is shared between threads and touched only under the mutex.
 */
#include "game/core/TableFile.h"

#include <mutex>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/core/AssetDepot.h"

namespace {

std::mutex mutex;
std::vector<std::string> unreadable;

Json Check(std::string_view table, Json root, Json::Kind kind) {
    // An array where an object is expected counts as damaged, just like a file that is missing.
    const bool isReadable = root.GetKind() == kind;
    const std::lock_guard lock(mutex);
    // Reading a table again replaces its earlier result: success takes it off the list, and a
    // second failure doesn't list it twice.
    std::erase(unreadable, table);
    if (isReadable) return root;
    Log::Error("The table \"{}\" is missing or damaged.", table);
    unreadable.emplace_back(table);
    return {};
}

Json Parse(std::string_view table, const TextAsset& file, Json::Kind kind) {
    return Check(table, file ? Json::Parse(file.bytes, table) : Json(), kind);
}

}  // namespace

Json TableFile::ReadObject(std::string_view table) {
    return ParseObject(table, AssetDepot::RetrieveMetadataFile(table));
}

Json TableFile::ReadArray(std::string_view table) {
    return Parse(table, AssetDepot::RetrieveMetadataFile(table), Json::Kind::Array);
}

Json TableFile::ParseObject(std::string_view table, const TextAsset& file) {
    return Parse(table, file, Json::Kind::Object);
}

std::optional<int32_t> TableFile::NumberOf(std::string_view table, std::string_view key) {
    const std::optional<int32_t> number = Numbers::ParseInt(key);
    if (!number) Log::Error("The table \"{}\" has a key that is no number: \"{}\"", table, key);
    return number;
}

void TableFile::ReportTwice(std::string_view table, std::string_view key) {
    Log::Error("The table \"{}\" has \"{}\" twice. The first one counts.", table, key);
}

void TableFile::ReportShort(std::string_view table, std::string_view key, std::string_view part) {
    Log::Error("The table \"{}\" has a record of \"{}\" without a whole \"{}\". It is left out.", table, key, part);
}

std::vector<std::string> TableFile::Unreadable() {
    // The lock is held while the list is copied, since another thread may be changing it.
    const std::lock_guard lock(mutex);
    return unreadable;
}
