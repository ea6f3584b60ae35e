#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "tools/world/LanguageList.h"

class JobOutput;

// One string file of the game in all languages: texts at line numbers, with empty lines between them.
class StringFile {
  public:
    // `id` is folder and name: "ui/generic".
    StringFile(std::string id, const std::vector<Language>& languages)
        : id_(std::move(id)), languages_(languages), lines_(languages.size()) {}

    void Set(size_t language, int line, std::string_view text);
    std::string Whole(size_t language) const;  // as the game reads it
    void Write(JobOutput& output) const;

  private:
    std::string id_;
    const std::vector<Language>& languages_;
    std::vector<std::vector<std::string>> lines_;
};
