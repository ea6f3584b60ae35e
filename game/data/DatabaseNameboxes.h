#pragma once

#include <cstdint>
#include <string_view>

// The names of those who speak, as scripts write them, and the lines of "ui-patch-112/nameboxes" that show them.
class DatabaseNameboxes {
  public:
    static void Initialize();
    // 0 for a name that is shown as it is written. Capitals and blanks around it don't matter.
    static int32_t GetLocalizationLineNumber(std::string_view speaker);
};
