#pragma once

#include <map>
#include <string>
#include <utility>

#include "engine/core/IndexedArchive.h"

// A container whose files stand in memory, for tests and tools that want a few files of their own:
//
//     ServiceResources::Mount(nullptr, MemoryArchive::Packs({{"metadata/items.json", "{...}"}}));
class MemoryArchive : public IndexedArchive {
  public:
    using FileMap = std::map<std::string, std::string>;

    explicit MemoryArchive(FileMap files, const std::string& name = "memory")
        : IndexedArchive(name, NamesOf(files)), files_(std::move(files)) {}

    // As the only pack there is.
    static std::vector<std::shared_ptr<const Archive>> Packs(FileMap files) {
        return {std::make_shared<const MemoryArchive>(std::move(files))};
    }

  protected:
    Blob ReadEntry(const std::string& name, uint32_t, std::string&) const override { return Blob::Of(files_.at(name)); }

  private:
    static std::vector<std::string> NamesOf(const FileMap& files) {
        std::vector<std::string> names;
        for (const auto& [name, bytes] : files) names.push_back(name);
        return names;
    }
    FileMap files_;
};
