#pragma once

#include <fstream>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

// An example of a guide: what stands between lines "```". The first of them may say to which file it belongs.
struct PlacedExample {
    std::string file;
    std::string text;
};
inline std::vector<PlacedExample> AllExamplesOf(const std::string& guide) {
    constexpr std::string_view Fence = "```";
    std::vector<PlacedExample> examples;
    std::ifstream file(guide);
    bool isInside = false;
    for (std::string line; std::getline(file, line);) {
        if (line.starts_with(Fence)) {
            isInside = !isInside;
            if (isInside) examples.push_back({line.substr(Fence.size()), ""});
        } else if (isInside) {
            examples.back().text += line + '\n';
        }
    }
    return examples;
}

// Tests build them, so that they stay true.
inline std::vector<std::string> ExamplesOf(const std::string& guide) {
    std::vector<std::string> texts;
    for (PlacedExample& example : AllExamplesOf(guide)) texts.push_back(std::move(example.text));
    return texts;
}
inline std::vector<PlacedExample> PlacedExamplesOf(const std::string& guide) {
    std::vector<PlacedExample> examples = AllExamplesOf(guide);
    std::erase_if(examples, [](const PlacedExample& example) { return example.file.empty(); });
    return examples;
}
