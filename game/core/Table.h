#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

#include "engine/core/Text.h"

// Records by key, in the order of their file. A record never moves, so its address may be kept, and two records are the
// same when their addresses are.
//
//     for (const auto& [id, item] : DatabaseItems::data) ...
template <class Key, class Record>
class Table {
  public:
    using Row = std::pair<const Key, Record>;
    using Rows = std::deque<Row>;
    using KeyView = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, Key>;

    Table() = default;
    Table(Table&&) = default;
    Table& operator=(Table&&) = default;

    // None for an unknown key.
    const Record* Find(KeyView key) const {
        const auto found = index_.find(key);
        return found == index_.end() ? nullptr : found->second;
    }
    Record* Find(KeyView key) { return const_cast<Record*>(std::as_const(*this).Find(key)); }
    bool Has(KeyView key) const { return index_.contains(key); }

    // Puts a record behind the others. None, and nothing happens, when there is one with that key.
    template <class... Arguments>
    Record* Add(KeyView key, Arguments&&... arguments) {
        if (Has(key)) return nullptr;
        Row& row = rows_.emplace_back(std::piecewise_construct, std::forward_as_tuple(key),
                                      std::forward_as_tuple(std::forward<Arguments>(arguments)...));
        index_.emplace(row.first, &row.second);
        return &row.second;
    }

    size_t size() const { return rows_.size(); }
    bool empty() const { return rows_.empty(); }
    typename Rows::const_iterator begin() const { return rows_.begin(); }
    typename Rows::const_iterator end() const { return rows_.end(); }
    typename Rows::iterator begin() { return rows_.begin(); }
    typename Rows::iterator end() { return rows_.end(); }

  private:
    Rows rows_;
    std::unordered_map<KeyView, Record*> index_;  // texts are those of the rows
};

// For ids, which stand in lower case: capitals in the question don't matter, blanks do.
template <class Record>
const Record* FindId(const Table<std::string, Record>& table, std::string_view id) {
    if (const Record* found = table.Find(id)) return found;
    return table.Find(Text::LowerAscii(id));
}
