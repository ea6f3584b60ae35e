/*
 * Parses each JSON file below data/ and writes it out again, so that "data/shops.json" becomes
 * "migrated/metadata/shops.json"; folders in between are kept.
 */
#include "tools/world/DataTables.h"

#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view DataFolder = "data/";

}  // namespace

void DataTables::Make(ContentSource& source) {
    auto target = [](const std::string& name) { return "migrated/metadata/" + name.substr(DataFolder.size()); };
    for (const std::string& name : source.List(DataFolder, ".json"))
        source.Output().Add(target(name), source.ReadJson(name).Write());
}
