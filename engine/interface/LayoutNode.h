#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/LayoutValue.h"

struct LayoutKey;

// All that counts for one node of a layout: its own keys, those of its styles and of the fragment it stands for, in the
// order in which they are applied.
class LayoutNode {
  public:
    struct Entry {
        const LayoutKey* key;
        LayoutValue value;
    };
    const std::vector<Entry>& Entries() const { return entries_; }
    // Null when nobody gave it.
    LayoutValue operator[](std::string_view key) const;
    // The field that it fills, without the mark of a list, and what its object is called: its name, or else its id.
    std::string Id() const;
    std::string Name(std::string_view otherwise) const;
    // All values of a key that adds up, the closest to the node last.
    std::vector<LayoutValue> All(std::string_view key) const;

  private:
    friend class LayoutReader;
    std::vector<Entry> entries_;
};
