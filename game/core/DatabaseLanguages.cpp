/*
 * Fills a map of languages from the "languages" table and looks entries up in it. Initialize has
 * to run before Get can find anything.
 */
#include "game/core/DatabaseLanguages.h"

#include <map>

#include "engine/core/Log.h"
#include "engine/core/Stopwatch.h"
#include "game/core/TableFile.h"

namespace {

std::map<std::string, DatabaseLanguages::Entry, std::less<>> languages;

}  // namespace

DatabaseLanguages::Entry::Entry(std::string_view id, const Json& json) : id(id), stringsFolder(json["strings"].Text()) {
    // Only logged: the entry is kept and can still be found.
    if (stringsFolder.empty()) Log::Error("Unknown strings folder for language [{}] --> {}", id, stringsFolder);
}

void DatabaseLanguages::Initialize() {
    const Stopwatch stopwatch;
    // Ends the life of the entries, so pointers that Get gave out before must not be used
    // afterwards.
    languages.clear();
    for (const auto& [id, value] : TableFile::ReadObject("languages").Members())
        languages.try_emplace(std::string(id), id, value);
    Log::Info("[DatabaseLanguages] Loaded {} languages after {}ms.", languages.size(), stopwatch.Milliseconds());
}

const DatabaseLanguages::Entry* DatabaseLanguages::Get(std::string_view language) {
    const auto found = languages.find(language);
    return found == languages.end() ? nullptr : &found->second;
}
