#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

class ContentSource;

// Every item of items/items.json, with one entry for each grade, in the order of the file.
class ItemBook {
  public:
    struct Item {
        std::string id;     // "core-greed-max"
        std::string text;   // the record whose texts it has: "core-greed"
        std::string grade;  // "max"; empty without grades
        std::string category;
        int code = 0;             // names the item in saves
        std::vector<int> values;  // effect numbers
        Json record;
        Json section;  // holds what counts for the whole category
    };

    // Reports codes that are out of range or given twice.
    explicit ItemBook(ContentSource& source);

    const std::vector<Item>& Items() const { return items_; }
    const Item* Find(std::string_view id) const;

  private:
    void Add(ContentSource& source, Item item);

    std::vector<Item> items_;
};
