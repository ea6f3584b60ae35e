#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/places/ScriptLine.h"
#include "tools/world/LanguageList.h"
#include "tools/world/StringFile.h"

class ContentSource;

// What is said on one map, in all languages: it becomes a string file, whose lines the events name.
class ScriptWords {
  public:
    // `name` is that of the string file: "npcs/home".
    ScriptWords(ContentSource& source, const std::string& name, const std::vector<Language>& languages);

    // Keeps the text that stands below a line, and returns its address: "npcs/home>3", or "npcs/home>3+4" where a
    // heroine is told something else.
    std::string Keep(const ScriptLine& line);
    bool IsText(const ScriptLine& line) const;

    const StringFile& File() const { return file_; }
    const std::vector<std::string>& Addresses() const { return addresses_; }

  private:
    using Versions = std::vector<std::string>;  // one for each language
    void Fail(const ScriptLine& line, std::string text);
    int Number(const Versions& text);

    ContentSource& source_;
    std::string name_;
    const std::vector<Language>& languages_;
    StringFile file_;
    std::map<Versions, int> numbers_;
    std::vector<std::string> addresses_;
};
