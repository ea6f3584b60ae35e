#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Texts into which a count is put. They can have forms for one and for many: "[number] {item|items} came along". Where
// what is heard at the end of the count matters, the first form names its last digits: "[number]{013468:ぷん|ふん}".
class CountedText {
  public:
    // The count takes the place of `mark`, and each pair of forms leaves the one that goes with it. `shown` stands for
    // the count where it is more than its digits, such as coloured.
    static std::string Fill(std::string_view text, std::string_view mark, int64_t count, std::string_view shown = {});
};
