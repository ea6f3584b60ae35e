#pragma once

#include <set>
#include <string>
#include <string_view>
#include <unordered_map>

class ContentSource;

// Which lines of which string files have a text below texts/. A text that is there is there in every language.
class TextIndex {
  public:
    explicit TextIndex(ContentSource& source);

    // `file`: folder and name, "quests/lantern".
    bool Has(std::string_view file, int line) const;
    bool Has(std::string_view file) const;

  private:
    std::unordered_map<std::string, std::set<int>> lines_;
};
