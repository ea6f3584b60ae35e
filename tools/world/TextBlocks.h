#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/world/LanguageList.h"

class ContentSource;

// A text source in which all languages stand side by side:
//
//     # a comment
//     == village        what follows belongs to "village"; before the first such line, to the file's own name
//     12                the key of a text: its line number, or the record that it names
//     en Good morning!
//     es ¡Buenos días!
//     ja おはよう！
//
// "all" in place of a language stands for every one of them.
struct TextBlock {
    std::string section;
    std::string key;
    int line = 0;                    // of the key, in the source
    std::vector<std::string> texts;  // in the order of the languages
};

// Reports keys that occur twice and texts that are missing in a language.
std::vector<TextBlock> ReadTextBlocks(ContentSource& source, std::string_view name,
                                      const std::vector<Language>& languages);

// The fields of a text: "Potion | Potions | Tastes of pears."
std::vector<std::string> SplitFields(std::string_view text);
