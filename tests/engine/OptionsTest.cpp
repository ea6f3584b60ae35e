/*
 * Feeds made-up command lines to Options::Read and checks the fields it fills in. The result has
 * no value when the line was accepted and is 2 when it was refused. Each test goes through a
 * helper that turns a list of words into the argument array of a main function.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/app/Options.h"

namespace {

std::optional<int> Read(Options& options, std::vector<std::string> words) {
    // Takes the place of the program's own name, so the words under test begin at index 1.
    words.insert(words.begin(), "lumoran");
    std::vector<char*> pointers;
    // The pointers lead into the strings of words, which must not grow or change from here until
    // Read returns.
    for (std::string& word : words) pointers.push_back(word.data());
    return options.Read(static_cast<int>(pointers.size()), pointers.data());
}

}  // namespace

TEST(OptionsTest, ReadsEveryKind) {
    Options options;
    EXPECT_EQ(Read(options, {"--size", "2400x1080", "--safe-area", "90,0,40,20", "--seed", "-5", "--tour", "a.tour",
                             "--delivery", "wifi", "--load", "2", "--new-game"}),
              std::nullopt);
    EXPECT_EQ(options.width, 2400);
    EXPECT_EQ(options.height, 1080);
    EXPECT_EQ(options.safeArea.left, 90);
    // The four numbers begin with the left edge and end with the top one: 90 is left, 20 is top.
    EXPECT_EQ(options.safeArea.top, 20);
    EXPECT_EQ(options.seed, -5);
    EXPECT_EQ(options.delivery, Options::Delivery::Wifi);
    EXPECT_EQ(options.loadSlot, 2);
    EXPECT_TRUE(options.newGame);
    EXPECT_TRUE(options.IsScripted());
}

TEST(OptionsTest, ATourSaysHowItWantsToBePlayed) {
    const auto path = std::filesystem::temp_directory_path() / "lumoran-options-test.tour";
    // The temporary stream closes at the end of this statement, so the text is in the file before
    // it is read. Its size is taken over, while its gallery gives way to the other on the command
    // line.
    std::ofstream(path) << "# options: --size 1024x768  --show gallery\nquit\n";
    Options options;
    EXPECT_EQ(Read(options, {"--tour", path.string(), "--show", "other"}), std::nullopt);
    EXPECT_EQ(options.width, 1024);
    EXPECT_EQ(options.show, "other");
    std::filesystem::remove(path);
}

TEST(OptionsTest, RefusesWhatMakesNoSense) {
    const std::vector<std::string> wrong[] = {{"--sizes", "1x1"}, {"--size", "1920"},     {"--size", "0x100"},
                                              {"--size"},         {"--seed", "x"},        {"--safe-area", "1,2"},
                                              {"--load", "0"},    {"--delivery", "soon"}, {"more"}};
    for (const auto& words : wrong) {
        Options options;
        EXPECT_EQ(Read(options, words), 2) << words[0];
    }
}
