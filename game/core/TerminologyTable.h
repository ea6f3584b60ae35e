#pragma once

#include <string_view>

// Texts that name a device's own buttons stand once for each kind of device. Says which line an edition shows in place
// of another.
class TerminologyTable {
  public:
    // 0 when the line is shown as it is. The id counts exactly as written.
    static int LineFor(std::string_view id, int line);
};
