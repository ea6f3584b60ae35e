#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <regex>
#include <string>
#include <vector>

#include "engine/core/Color.h"
#include "tests/tools/SourceContent.h"

namespace {

std::string FileText(const char* file) {
    std::ifstream stream(Content / file);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// How bright a colour is for the eye, from 0 to 1.
double Luminance(const std::string& hex) {
    const Color color = Color::FromHex(hex).value();
    const auto linear = [](double part) {
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.r) + 0.7152 * linear(color.g) + 0.0722 * linear(color.b);
}

std::vector<double> LuminancesIn(const std::string& text) {
    static const std::regex Hex("#[0-9A-Fa-f]{6}\\b");
    std::vector<double> all;
    for (std::sregex_iterator i(text.begin(), text.end(), Hex), end; i != end; ++i) all.push_back(Luminance(i->str()));
    return all;
}

double ThemeLuminance(const std::string& theme, const std::string& name) {
    std::smatch found;
    EXPECT_TRUE(std::regex_search(theme, found, std::regex("\"" + name + "\": \"(#[0-9A-F]{6})\""))) << name;
    return found.empty() ? 0 : Luminance(found[1]);
}

}  // namespace

// Everything on the shutters crosses the screen four times in a second. A tenth more light counts as a flash, and more
// than three of them can hurt people with epilepsy.
TEST(ScreenColorsTest, ShuttersBeforeBattlesDontFlash) {
    constexpr double Flash = 0.1;
    const std::string seal = FileText("interface/shutter-seal.svg");
    EXPECT_EQ(seal.find('{'), seal.npos) << "colours of the theme are too bright for the seal";
    const std::vector<double> all = LuminancesIn(FileText("screens/widgets/shutter.ui.json") + seal);
    ASSERT_GT(all.size(), 4u);
    EXPECT_LT(std::ranges::max(all) - std::ranges::min(all), Flash);
}

TEST(ScreenColorsTest, SmallTextStandsOutFromItsPaper) {
    constexpr double Readable = 4.5;
    const std::string theme = FileText("screens/theme.ui.json");
    for (const char* paper : {"white", "paper", "paper-shade", "accent-light"}) {
        const double ratio = (ThemeLuminance(theme, paper) + 0.05) / (ThemeLuminance(theme, "ink-soft") + 0.05);
        EXPECT_GE(ratio, Readable) << paper;
    }
}
