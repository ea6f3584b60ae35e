/*
 * Puts the examples printed in the guides into the content and runs the readers and the check over
 * them, so a guide whose example stopped working fails here. Complaints gather in one static list:
 * the log listener adds logged errors, and the readers add theirs through Complain. TearDown wants
 * that list empty, so a test fails on a complaint even where it doesn't look for one.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "game/data/EffectScripts.h"
#include "tests/Guides.h"
#include "tests/tools/CopiedContent.h"
#include "tools/art/CreatureArt.h"
#include "tools/effects/EffectBook.h"
#include "tools/people/PeopleBook.h"
#include "tools/people/PersonBody.h"
#include "tools/sound/Score.h"
#include "tools/sound/SoundRecipe.h"
#include "tools/world/ContentSource.h"
#include "tools/world/LanguageList.h"
#include "tools/world/TextBlocks.h"

// Who follows a guide to the letter gets what it promises: its examples are built from the guide itself.
class GuidesTest : public CopiedContent {
  protected:
    void SetUp() override {
        CopiedContent::SetUp();
        complaints.clear();
        // The lambda captures nothing: it reaches the list because that is static. Messages of
        // other levels than Error fail no test.
        Log::SetListener([](Log::Level level, std::string_view text) {
            if (level == Log::Level::Error) complaints.emplace_back(text);
        });
    }
    void TearDown() override {
        // Listening ends before the list is judged, so what the base class logs while it tidies up
        // is no longer collected.
        Log::SetListener({});
        EXPECT_EQ(complaints, std::vector<std::string>());
        CopiedContent::TearDown();
    }

    // Counts from 0. A guide with too few examples fails the test but yields an empty text, so the
    // index is never out of range.
    static std::string Example(const char* guide, size_t number = 0) {
        const std::vector<std::string> examples = ExamplesOf(Content / guide);
        EXPECT_GT(examples.size(), number) << guide;
        return examples.size() > number ? examples[number] : "";
    }
    static void Complain(int line, const std::string& reason) {
        complaints.push_back(fmt::format("{}: {}", line, reason));
    }

    static inline std::vector<std::string> complaints;
};

// `./test` plays this map as well (tests/scripts/guide-to-maps).
TEST_F(GuidesTest, AWholeMap) {
    std::vector<PlacedExample> examples = PlacedExamplesOf(Content / "maps/README.md");
    EXPECT_GT(examples.size(), 8u);
    for (PlacedExample& voucher : PlacedExamplesOf(Content / "README.md")) examples.push_back(std::move(voucher));
    for (const auto& [file, text] : examples) {
        // Read anew for each example, so two examples for one file both stay in it.
        std::string whole = Read(file.c_str());
        const bool isRecord = !whole.empty() && file.ends_with(".json");
        // In a JSON file the text goes between the first "{" and its line break, with a comma
        // behind it, so the old members follow; any other file gets it at the end. An empty JSON
        // file takes the bare text.
        whole.insert(isRecord ? whole.find("{\n") + 1 : whole.size(), '\n' + text + (isRecord ? "," : ""));
        Write(file.c_str(), whole);
    }
    // Somebody whose name is the same everywhere.
    Write("texts/ui-patch-112/nameboxes.txt", Read("texts/ui-patch-112/nameboxes.txt") + "\n999\nall Fenna\n");
    Write("maps/9/events.txt",
          Read("maps/9/events.txt") +
              "\nspot 99 window 3,3\n    Fenna:\n        en Hm?\n        es ¿Eh?\n        ja ん？\n");
    EXPECT_EQ(Check(), std::vector<std::string>());
}

TEST_F(GuidesTest, TextsSoundsAndMusic) {
    JobOutput output;
    ContentSource source(folder_, output);
    Write("texts/ui/guide.txt", Example("README.md", 1));
    EXPECT_EQ(ReadTextBlocks(source, "texts/ui/guide.txt", ReadLanguages(source)).size(), 1u);
    EXPECT_TRUE(output.Findings().empty());

    SoundRecipe::ByName sounds;
    SoundRecipe::ReadAll(Example("sounds/README.md"), sounds, Complain);
    EXPECT_EQ(sounds.size(), 1u);
    EXPECT_GT(Score(Example("music/README.md"), Complain).Body().seconds, 10);
}

TEST_F(GuidesTest, Effects) {
    EffectScripts::ByName scripts;
    EffectScripts::Read(Example("effects/README.md", 0), scripts, Complain);
    EXPECT_EQ(scripts.size(), 1u);
    Write("effects/pictures/fire.txt", Example("effects/README.md", 1));
    const auto book = EffectBook::Read(
        folder_, [](const std::string&, int line, const std::string& reason) { Complain(line, reason); });
    EXPECT_TRUE(book.recipes.contains("_fire_flame"));
}

TEST_F(GuidesTest, PeopleAndCreatures) {
    // The guide shows a bare member, so braces are put around it to make a whole file.
    Write("people/people.json", '{' + Example("people/README.md") + '}');
    const PeopleBook people(folder_);
    ASSERT_TRUE(people.Find("oswin"));
    EXPECT_FALSE(PersonBody::Model(people.Find("oswin")->Look(), {}, {}).clays.empty());

    Write("art/creatures/starters.json", '{' + Example("art/creatures/README.md") + '}');
    const CreatureArt creatures(folder_);
    for (const char* stage : {"whykit", "foxford"}) {
        ASSERT_TRUE(creatures.Find(stage)) << stage;
        EXPECT_FALSE(CreatureArt::Model(*creatures.Find(stage), false).clays.empty()) << stage;
    }
}
