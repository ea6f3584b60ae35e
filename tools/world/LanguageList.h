#pragma once

#include <string>
#include <vector>

class ContentSource;

// The languages in which the game is written, from data/languages.json. Text sources mark a line with the short code.
struct Language {
    std::string id;      // "english"
    std::string folder;  // the folder of its string files
    std::string code;    // "en"
    // Encodings that hold every letter which is typed in it, for ICU, parted by blanks. Alphabets and signs need none.
    std::string letters;
};

std::vector<Language> ReadLanguages(ContentSource& source);
