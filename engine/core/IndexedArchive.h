#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Archive.h"

// What folders and packs have in common: a table of their names. Only what stands in it is ever asked of the machine,
// and a request for anything else costs next to nothing.
class IndexedArchive : public Archive {
  public:
    const std::string& Name() const override { return name_; }
    bool Has(std::string_view name) const override { return table_.find(name) != table_.end(); }
    Blob Read(std::string_view name) const override;
    std::vector<std::string> List(std::string_view prefix) const override;

  protected:
    // `names` as the container writes them. Of two that differ only in case the first in order counts.
    IndexedArchive(const std::filesystem::path& path, std::vector<std::string> names);

    // An entry by its name as the container writes it, and by its place among the constructor's names. An empty Blob
    // and the reason when it can't be read.
    virtual Blob ReadEntry(const std::string& name, uint32_t place, std::string& reason) const = 0;

  private:
    Blob ReadAsKept(std::string_view name) const;
    // Hashes and compares names as if they were written in lower case, so that a request needs no copy.
    struct FoldedHash {
        using is_transparent = void;
        size_t operator()(std::string_view name) const;
    };
    struct FoldedEqual {
        using is_transparent = void;
        bool operator()(std::string_view a, std::string_view b) const;
    };
    struct Entry {
        std::string lowerName;
        std::string name;
        uint32_t place = 0;
        auto operator<=>(const Entry&) const = default;
    };

    std::string name_;
    std::vector<Entry> entries_;
    std::unordered_map<std::string_view, uint32_t, FoldedHash, FoldedEqual> table_;
};
