#pragma once

#include <cstddef>
#include <utility>
#include <vector>

// A handful of values by key, in the order in which they were added: the skills of a species by level, the effects of a
// skill. Small enough that walking it is the fastest way to find something.
template <class Key, class Value>
class ShortMap {
  public:
    using Row = std::pair<Key, Value>;

    // None for an unknown key.
    template <class AnyKey>
    const Value* Find(const AnyKey& key) const {
        for (const Row& row : rows_) {
            if (row.first == key) return &row.second;
        }
        return nullptr;
    }
    template <class AnyKey>
    bool Has(const AnyKey& key) const {
        return Find(key) != nullptr;
    }

    // False, and nothing happens, when the key is there.
    bool Add(Key key, Value value) {
        if (Has(key)) return false;
        rows_.emplace_back(std::move(key), std::move(value));
        return true;
    }
    // Changes the value of a key, or adds it.
    void Set(const Key& key, Value value) {
        if (Value* present = const_cast<Value*>(Find(key))) {
            *present = std::move(value);
        } else {
            rows_.emplace_back(key, std::move(value));
        }
    }

    size_t size() const { return rows_.size(); }
    bool empty() const { return rows_.empty(); }
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }

  private:
    std::vector<Row> rows_;
};
