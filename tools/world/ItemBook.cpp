/*
 * Flattens the categories of the item file into one list. The constructor walks through categories
 * and records and hands each item to Add, which compares it with those already stored. Add reports
 * a bad code or a repeated id but keeps the item, so the list is complete either way.
 */
#include "tools/world/ItemBook.h"

#include <fmt/format.h>

#include "tools/world/ContentSource.h"

namespace {

constexpr const char* ItemsFile = "items/items.json";
constexpr int LowestCode = 1000;
constexpr int HighestCode = 9999;

}  // namespace

ItemBook::ItemBook(ContentSource& source) {
    for (auto [category, section] : source.ReadJson(ItemsFile).Members()) {
        for (auto [id, record] : section["items"].Members()) {
            Item item{.text = std::string(id), .category = std::string(category), .record = record, .section = section};
            item.code = record["code"].Int();
            if (!record.Has("grades")) {
                item.id = item.text;
                for (const Json& value : record["values"]) item.values.push_back(value.Int());
                Add(source, std::move(item));
                continue;
            }
            // Grades take consecutive codes from the record's own: with code 1200, three grades
            // get 1200, 1201 and 1202, so the next record has to start above them.
            for (auto [grade, value] : record["grades"].Members()) {
                item.id = item.text + '-' + std::string(grade);
                item.grade = grade;
                item.values = {value.Int()};
                Add(source, item);
                item.code++;
            }
        }
    }
}

// Null when no item has this id. The item stays the property of the book.
const ItemBook::Item* ItemBook::Find(std::string_view id) const {
    for (const Item& item : items_)
        if (item.id == id) return &item;
    return nullptr;
}

void ItemBook::Add(ContentSource& source, Item item) {
    int line = item.record.Line();
    if (item.code < LowestCode || item.code > HighestCode)
        source.Fail(ItemsFile, line, fmt::format("the code {} of {} has not four digits", item.code, item.id));
    // Only earlier items are compared, so a clash is reported once, at the line of the later item.
    for (const Item& other : items_) {
        if (other.code == item.code)
            source.Fail(ItemsFile, line, fmt::format("{} has the code {} of {}", item.id, item.code, other.id));
        if (other.id == item.id) source.Fail(ItemsFile, line, fmt::format("a second item is called {}", item.id));
    }
    items_.push_back(std::move(item));
}
