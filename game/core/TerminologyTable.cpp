/*
 * Looks for a row with the given id and line, then picks the replacement from the column of the
 * current platform.
 */
#include "game/core/TerminologyTable.h"

#include "game/core/Configuration.h"

namespace {

struct Row {
    std::string_view id;
    int line;
    int ps4, xboxOne, standalone, mobile;
};
constexpr Row Rows[] = {
    {"terminology-patch-1/ui-notice-save", 5, 9, 13, 17, 17},
    {"terminology-patch-1/ui-tutorial-capture", 2, 6, 10, 14, 22},
    {"terminology-patch-1/npcs-4-orphanage", 6, 10, 14, 18, 22},
    {"terminology-patch-1/npcs-260-ignitia-miners", 5, 9, 13, 17, 21},
    {"terminology-patch-1/story-39-meet-eliza", 6, 10, 14, 18, 22},
    {"terminology-patch-1/ui-title", 5, 9, 13, 17, 21},
};

int LineOf(const Row& row) {
    if (Configuration::IsGameplayPlatformMobile()) return row.mobile;
    if (Configuration::IsGameplayPlatformStandalone()) return row.standalone;
    if (Configuration::PLATFORM == "console-ps4") return row.ps4;
    if (Configuration::PLATFORM == "console-xbox-one") return row.xboxOne;
    // Any other platform gets 0, the same answer as for a line without a row, and so keeps the
    // text as it is.
    return 0;
}

}  // namespace

int TerminologyTable::LineFor(std::string_view id, int line) {
    for (const Row& row : Rows) {
        if (row.line == line && row.id == id) return LineOf(row);
    }
    return 0;
}
