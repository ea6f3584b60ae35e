/*
 * Reads the recipes of the effect pictures and draws them, once for the whole source content and
 * otherwise from short texts. The content must be free of complaints and show enough pixels
 * halfway through each effect. The short texts check how recipes inherit, which lines are
 * complained about, how a value moves along its track, and that a cycling effect closes smoothly.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>

#include "tests/tools/SourceContent.h"
#include "tools/builder/Parallel.h"
#include "tools/effects/EffectBook.h"
#include "tools/effects/EffectFrames.h"

namespace {

struct RecipeReading {
    EffectRecipe::Book book;
    std::vector<int> complaints;
    explicit RecipeReading(std::string_view text) {
        book.Read("palette gray #000 #444 #888 #CCC #FFF\n" + std::string(text),
                  [this](int line, const std::string&) { complaints.push_back(line); });
    }
};

int CountDrawn(const EffectFrames::Picture& picture) {
    return static_cast<int>(std::ranges::count_if(picture.pixels, [](uint32_t pixel) { return pixel != 0; }));
}

}  // namespace

TEST(EffectPicturesTest, EveryFolderShowsSomethingHalfwayThrough) {
    std::vector<std::string> complaints;
    const auto book = EffectBook::Read(Content, [&](const std::string& file, int line, const std::string& reason) {
        complaints.push_back(fmt::format("{}:{}: {}", file, line, reason));
    });
    EXPECT_EQ(complaints, std::vector<std::string>());
    EXPECT_GE(book.recipes.size(), 196u);

    std::vector<const EffectRecipe*> recipes;
    // Pointers into the book, which give the parallel drawing an index to work with. The book has
    // to stay unchanged as long as they are used.
    for (const auto& [name, recipe] : book.recipes) recipes.push_back(&recipe);
    const EffectFrames frames(EffectBook::Props(Content));
    std::vector<int> drawn(recipes.size());
    // Each call writes only its own place in a vector that already has its full size, so no lock
    // is needed. The results are judged afterwards, in order.
    Parallel::ForEach(recipes.size(),
                      [&](size_t i) { drawn[i] = CountDrawn(frames.Draw(*recipes[i], recipes[i]->frames / 2)); });
    for (size_t i = 0; i < recipes.size(); i++) {
        EXPECT_GT(drawn[i], 100) << recipes[i]->name;
        EXPECT_EQ(frames.FindUnknown(*recipes[i]), std::vector<std::string>()) << recipes[i]->name;
        // The order counts frames from 1, so the number of frames itself is still allowed.
        for (const int frame : recipes[i]->order) EXPECT_LE(frame, recipes[i]->frames) << recipes[i]->name;
    }
}

TEST(EffectPicturesTest, RecipesBuildOnEachOther) {
    const RecipeReading reading(
        "\"_one\" size=40x20 frames=3 colors=gray order=1,2-3*2\n"
        "  dot size=10\n"
        "\"_two\" like=_one frames=5\n"
        "  dot size=5\n");
    EXPECT_TRUE(reading.complaints.empty());
    const EffectRecipe& two = reading.book.recipes.at("_two");
    EXPECT_EQ(two.width, 40);
    EXPECT_EQ(two.height, 20);
    EXPECT_EQ(two.frames, 5);
    EXPECT_EQ(two.layers.size(), 2u);
    // "1,2-3*2" is frame 1 and then 2 to 3 twice. It is inherited as it stands, even though _two
    // has five frames; of the two layers one is inherited and one its own.
    EXPECT_EQ(two.order, (std::vector<int>{1, 2, 3, 2, 3}));
}

TEST(EffectPicturesTest, MistakesAreToldWithTheirLine) {
    const RecipeReading reading(
        "  dot size=10\n"
        "palette short #000\n"
        "\"_one\" colors=nowhere\n"
        "\"_two\" like=_missing\n"
        "\"_three\" wide=3\n"
        "\"_four\"\n"
        "\"_four\"\n");
    EXPECT_EQ(reading.complaints, (std::vector<int>{2, 3, 4, 5, 6, 8}));
}

TEST(EffectPicturesTest, ValuesPassThroughTheirStations) {
    Track track;
    ASSERT_TRUE(Track::Read("40>220>180", track));
    EXPECT_FLOAT_EQ(track.At(0), 40);
    // Three stations are spread evenly, so the middle one is reached at half time.
    EXPECT_FLOAT_EQ(track.At(0.5f), 220);
    EXPECT_FLOAT_EQ(track.At(1), 180);
    EXPECT_FALSE(Track::Read("40>much", track));
}

// The step from the last frame back to the first is no larger than the others.
TEST(EffectPicturesTest, WhatCyclesHasNoSeam) {
    const RecipeReading reading(
        "\"_fire\" size=200 frames=12 cycle colors=gray\n"
        "  flame y=-70 size=70 rise=2 pace=2\n"
        "  dot count=5 y=-70>60 strewx=90 size=8>2 flow=1\n");
    const EffectRecipe& fire = reading.book.recipes.at("_fire");
    const EffectFrames frames("");
    // Counts the pixels that differ between two frames, however large the difference is.
    const auto difference = [&](int a, int b) {
        const auto one = frames.Draw(fire, a).pixels, other = frames.Draw(fire, b).pixels;
        int count = 0;
        for (size_t i = 0; i < one.size(); i++) count += one[i] != other[i];
        return count;
    };
    int largest = 0;
    // Twelve frames have eleven steps between them, 0 to 1 up to 10 to 11. The largest is the
    // measure for the step from 11 back to 0.
    for (int frame = 0; frame + 1 < fire.frames; frame++) largest = std::max(largest, difference(frame, frame + 1));
    EXPECT_LE(difference(fire.frames - 1, 0), largest);
}
