/*
 * Writes each row of locale variables into the real process environment, asks Screen for the
 * language list and compares it with the row's expectation.
 */
#include <gtest/gtest.h>

#include <array>
#include <cstdlib>

#include "engine/graphics/Screen.h"

namespace {

// As the environment would have it for other programs, too.
TEST(ScreenTest, KnowsTheLanguagesOfTheSystem) {
    // LANGUAGE is listed ahead of the locale's own language, as in "ca:es:ca_ES", but counts for
    // nothing when the locale is C or unset.
    struct {
        std::array<const char*, 4> environment;  // LC_ALL, LC_MESSAGES, LANG, LANGUAGE
        const char* languages;
    } constexpr Systems[] = {
        {{"", "", "es_ES.UTF-8", ""}, "es_ES"},           {{"", "es_MX.UTF-8", "en_US.UTF-8", ""}, "es_MX"},
        {{"ja_JP.UTF-8", "es_ES", "en_US", ""}, "ja_JP"}, {{"", "", "ca_ES@valencia", "ca:es"}, "ca:es:ca_ES"},
        {{"C.UTF-8", "", "es_ES.UTF-8", "es"}, "en"},     {{"", "", "", "es"}, "en"},
    };
    constexpr const char* Names[] = {"LC_ALL", "LC_MESSAGES", "LANG", "LANGUAGE"};
    for (const auto& [environment, languages] : Systems) {
        for (size_t i = 0; i < std::size(Names); ++i) setenv(Names[i], environment[i], 1);
        EXPECT_EQ(Screen::SystemLanguage(), languages);
    }
    // Later tests of the same process would otherwise see the last row.
    for (const char* name : Names) unsetenv(name);
}

}  // namespace
