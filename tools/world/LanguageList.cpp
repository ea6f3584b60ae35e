/*
 * Turns each entry of data/languages.json into a Language; if the file can't be read, the list is
 * empty and ReadJson has reported it.
 */
#include "tools/world/LanguageList.h"

#include "tools/world/ContentSource.h"

std::vector<Language> ReadLanguages(ContentSource& source) {
    std::vector<Language> languages;
    Json file = source.ReadJson("data/languages.json");
    for (auto [id, language] : file.Members())
        languages.push_back(
            {std::string(id), language["strings"].String(), language["code"].String(), language["letters"].String()});
    return languages;
}
