#pragma once

#include <string>
#include <vector>

// Names one after the other, parted as the present language parts them: "Ida, Nell", 「イーダ、ネル」.
struct ListedText {
    static std::string Join(const std::vector<std::string>& names);
};
