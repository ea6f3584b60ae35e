#pragma once

#include <string_view>

// All that `--show` knows by name: templates, scenes, effects and the few pages that are put together by themselves.
struct Exhibits {
    // Says on the terminal what was meant, when there is nothing of that name.
    static bool Know(std::string_view name);

    // Whether it is one of the pages, which wait for somebody at the keys. Of all others a picture says enough.
    static bool IsPage(std::string_view name);
};
