#pragma once

#include <cstdint>
#include <vector>

#include "engine/text/RichText.h"

// Where the lines of a text may end, by the habits of its scripts: Japanese with the strict rules, and inside words
// only if need be when blanks part them; Korean only at blanks, Thai between words.
class LineBreaks {
  public:
    enum class Kind : uint8_t {
        No,
        IfNeeded,  // inside a stretch that keeps together: only when it is too long for a line of its own
        Yes,
    };

    static LineBreaks Find(const RichText& text);

    bool Empty() const { return before_.empty(); }
    Kind Before(int letter) const { return before_[static_cast<size_t>(letter)]; }

    // Whether it takes no room where a line ends.
    static bool IsBlank(char32_t letter) {
        if (letter < 0x2000) return letter == ' ' || letter == '\n';
        return letter == 0x3000 || (letter <= 0x200B && letter != 0x2007);
    }

  private:
    std::vector<Kind> before_;
};
