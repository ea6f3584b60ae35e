#include "tools/world/DataTables.h"

#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view DATA_FOLDER = "data/";

}  // namespace

void DataTables::Make(ContentSource& source) {
    auto target = [](const std::string& name) { return "migrated/metadata/" + name.substr(DATA_FOLDER.size()); };
    for (const std::string& name : source.List(DATA_FOLDER, ".json"))
        source.Output().Add(target(name), source.ReadJson(name).Write());
}
