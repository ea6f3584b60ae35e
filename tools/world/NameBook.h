#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

class ContentSource;

// Every name that tables and scripts may use, by what it names: "item", "species", "track" ... NameBook.cpp lists where
// each kind is at home. Read when it is first asked for.
class NameBook {
  public:
    explicit NameBook(ContentSource& source) : source_(source) {}

    bool Has(std::string_view kind, std::string_view name) { return Names(kind).contains(name); }
    // "there is no item "lotion"; did you mean "potion"?"; "" when it exists.
    std::string Check(std::string_view kind, std::string_view name);
    static bool KnowsKind(std::string_view kind);

  private:
    using Set = std::set<std::string, std::less<>>;
    const Set& Names(std::string_view kind);

    ContentSource& source_;
    std::map<std::string, Set, std::less<>> names_;
};
