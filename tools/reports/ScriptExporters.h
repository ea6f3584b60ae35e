#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Reports on the texts that the maps' scripts show, for translators and reviewers.

// Writes all string files to "Assets/logs/string-export/", with a marker for every line that no script shows. The
// markers stay in the loaded texts until the language is loaded again.
struct DialogueExporter {
    static void Execute();
    // By string file: the lines in the order found, twice where they are shown twice.
    static std::map<std::string, std::vector<int32_t>> ExtractUsedLines();
};

// Every speaker's name once, in "Temp/names.txt".
struct EventNameExtractor {
    static void Execute();
};

// Messages that hold a word which may not suit children, also inside a longer word. It writes and counts only while
// Configuration::WRITE_LOGS is on.
struct EventStringChecker {
    static void Execute();
    static const std::span<const std::string_view> bannedWords;
};
