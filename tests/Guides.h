#pragma once

#include <fstream>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

// The examples of a guide: what stands between lines "```". Tests build them, so that they stay true.
inline std::vector<std::string> ExamplesOf(const std::string& guide) {
    constexpr std::string_view Fence = "```";
    std::vector<std::string> examples;
    std::ifstream file(guide);
    bool isInside = false;
    for (std::string line; std::getline(file, line);) {
        if (line.starts_with(Fence)) {
            isInside = !isInside;
            if (isInside) examples.emplace_back();
        } else if (isInside) {
            examples.back() += line + '\n';
        }
    }
    return examples;
}
