/*
 * Follows a creature from its recipe to its picture: reading the recipe for a stage, modelling it
 * in clay, taking layered pictures of it, fitting these into a box, and reducing, shrinking and
 * arranging the results. Tests that need real creatures take them from the source content, while
 * others build tiny sculptures or pictures whose result can be worked out by hand. Limits are
 * often given with some slack, because the drawing rounds to pixels or fits from a small picture.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/core/Log.h"
#include "tests/tools/SourceContent.h"
#include "tools/art/BodyBox.h"
#include "tools/art/CreatureArt.h"
#include "tools/art/FewColors.h"
#include "tools/art/Modelling.h"
#include "tools/art/Recipe.h"
#include "tools/art/Shrink.h"
#include "tools/art/Silhouette.h"
#include "tools/art/SpriteSheet.h"
#include "tools/art/Studio.h"
#include "tools/builder/Parallel.h"

TEST(Recipe, GivesEachStageWhatIsItsOwn) {
    // A bare word holds for any stage without a closer match, "@3" for that stage alone and "@2+"
    // from there on. So at stage 2 the legs are 2 and the ears a cat's, but the body is still
    // "beast" and the scarf of stage 1 is gone. "*1.5" is the size of a trait.
    const Json line =
        Json::Parse(R"({ "body": "beast upright@3", "colors": "coat=ff0000 coat@3=0000ff", "shape": "legs=1 legs@2+=2",
                                       "traits": "ears:fox ears:cat*1.5@2+ scarf@1 crown@3" })",
                    "test");
    const Recipe young(line, "a", "fire", 1, 3);
    const Recipe half(line, "b", "fire", 2, 3);
    const Recipe grown(line, "c", "fire", 3, 3);
    EXPECT_EQ(half.body, "beast");
    EXPECT_EQ(grown.body, "upright");
    // Colours are written as hex bytes but kept from 0 to 1, so ff becomes 1.
    EXPECT_EQ(young.Color("coat").r, 1);
    EXPECT_EQ(grown.Color("coat").b, 1);
    EXPECT_EQ(young.Measure("legs"), 1);
    EXPECT_EQ(half.Measure("legs"), 2);
    EXPECT_TRUE(young.Is("ears", "fox"));
    EXPECT_TRUE(half.Is("ears", "cat"));
    EXPECT_EQ(grown.Find("ears")->size, 1.5f);
    EXPECT_TRUE(young.Find("scarf") && !half.Find("scarf"));
    EXPECT_TRUE(grown.Find("crown") && !half.Find("crown"));
}

// Every name that a recipe uses exists, and no creature is forgotten.
TEST(CreatureArt, ModelsEverySpecies) {
    const LogCapture log;
    const CreatureArt art(Content);
    EXPECT_GE(art.All().size(), 427u);
    Parallel::ForEach(art.All().size(), [&](size_t i) {
        const auto& creature = art.All()[i];
        EXPECT_TRUE(creature.line) << creature.name << " has no recipe";
        EXPECT_FALSE(CreatureArt::Model(creature, false).clays.empty()) << creature.name;
    });
    // A wrong name in a recipe does not stop the modelling but is logged, so the lines are looked
    // through once all creatures are done.
    for (const auto& line : log.Lines()) {
        if (line.level == Log::Level::Error) ADD_FAILURE() << line.text;
    }
}

TEST(Silhouette, TellsWhoIsCloseToAnotherFamily) {
    const CreatureArt art(Content);
    // Paints the given number of columns from the left edge in full height, and leaves the rest
    // clear. With 0 the picture is empty.
    const auto wide = [](int columns) {
        std::vector<uint32_t> picture(static_cast<size_t>(Silhouette::Size) * Silhouette::Size);
        for (size_t i = 0; i < picture.size(); i++)
            picture[i] = static_cast<int>(i % Silhouette::Size) < columns ? 0xff336699 : 0;
        return picture;
    };
    const std::map<std::string, int> columns = {
        {"pippo", 50}, {"grubbo", 60}, {"snoozel", 50}, {"howlby", 42}, {"whiffet", 100}};
    std::vector<std::vector<uint32_t>> pictures;
    // The pictures must be in the order of art.All(), since only the index ties them to a
    // creature. Those not named above stay empty, and although they are all alike they must not be
    // reported as close.
    for (const auto& creature : art.All())
        pictures.push_back(wide(columns.contains(creature.name) ? columns.at(creature.name) : 0));
    const auto pairs = Silhouette::FindClose(art, pictures);
    ASSERT_EQ(pairs.size(), 1u);  // neither those of one family, nor the grown who differ by a sixth
    EXPECT_EQ(pairs[0].one->name + pairs[0].other->name, "pippogrubbo");
    // Both shapes begin at the left edge, so they share the 50 columns of the narrower one out of
    // the 60 that they cover together, about 0.83.
    EXPECT_NEAR(pairs[0].shared, 50.0f / 60, 0.01f);
}

// What moves alone is a picture of its own, and lies at the same place whatever its colours.
TEST(Studio, TakesTheSameLayersInAllColours) {
    const CreatureArt art(Content);
    const Sculpture fox = CreatureArt::Model(*art.Find("whykit"), false);
    const auto view = Studio::Fit(fox, Studio::FromFront, 120, 100);
    // Two ways to paint give two pictures from one view: the first keeps the usual colours, the
    // second turns everything blue.
    const auto pictures = Studio::Take(fox, view, {{}, [](Rgb, Vec2) { return Rgb{0, 0, 1}; }});
    ASSERT_EQ(pictures[0].layers.size(), pictures[1].layers.size());
    std::set<int> joints;
    for (size_t i = 0; i < pictures[0].layers.size(); i++) {
        const auto& usual = pictures[0].layers[i];
        const auto& blue = pictures[1].layers[i];
        EXPECT_EQ(usual.corner, blue.corner);
        EXPECT_EQ(usual.pixels.size(), blue.pixels.size());
        EXPECT_NE(usual.pixels, blue.pixels);
        // Several layers can hang on one joint, so a set counts the joints and not the layers.
        joints.insert(usual.joint);
    }
    EXPECT_GE(joints.size(), 8u);  // body, head, ears, legs and tail
    const Vec2 size = Studio::Around(pictures[0]).Size();
    // The view was fitted to 120 by 100, and up to 6 pixels more are allowed each way.
    EXPECT_LE(size.x, 126);
    EXPECT_LE(size.y, 106);
}

// A mane behind a head can reach before it, as it is modelled, and still nobody sees what would throw the shadow.
TEST(Studio, ShadesNothingWithWhatIsPaintedBehindIt) {
    Sculpture head;
    head.AddJoint({"ground"});
    head.AddClay(ClayMaker({}, {1, 1, 1}).Egg({0, 50, 0}, {30, 30, 30}).Take(0));
    Sculpture withMane = head;
    // This egg reaches from 30 to 40 in depth, while the head ends at 30, so it would throw a
    // shadow on the head if only the depth counted. The strongly negative forward has it painted
    // behind.
    withMane.AddClay(ClayMaker({}, {1, 1, 1}).Egg({0, 55, 35}, {5, 5, 5}).Forward(-999).Take(0));
    const auto look = [](const Sculpture& sculpture) {
        return Studio::Flatten(Studio::Take(sculpture, Studio::FromFront), 400, 400, {200, 50});
    };
    EXPECT_EQ(look(withMane), look(head));
    // The counter-check: painted in its natural place the same egg does change the picture, so the
    // equality above is not due to an egg that is out of view.
    withMane.clays[1].forward = 0;
    EXPECT_NE(look(withMane), look(head));
}

TEST(Studio, LeavesOutWhatCrumblesFromAFlatPoint) {
    const CreatureArt art(Content);  // knows the outlines
    const auto heightWithCrumb = [](float radius) {
        Sculpture leaf;
        leaf.AddJoint({"ground"});
        leaf.AddClay(ClayMaker({}, {1, 1, 1}).Cut("leaf", {}, 60).Egg({0, 80, 0}, {radius, radius, radius}).Take(0));
        return Studio::Around(Studio::Take(leaf, Studio::FromFront)).max.y;
    };
    // The limit of 70 lies between the leaf and the egg around 80. With a radius of 0.4 the egg
    // would reach 80.4, so staying below 70 means it was left out. With 8 it spans 72 to 88 and
    // has to be kept.
    EXPECT_LT(heightWithCrumb(0.4f), 70 * Studio::FromFront.scale);
    EXPECT_GT(heightWithCrumb(8), 70 * Studio::FromFront.scale);
}

// One with a long tail, one that hovers high and one whose fins hang low.
TEST(BodyBox, HoldsWhatReachesFarOut) {
    constexpr float Slack = 12;  // the view is found from a small picture
    const CreatureArt art(Content);
    for (const char* name : {"mustacicle", "solumi", "magmarel"}) {
        const Sculpture sculpture = CreatureArt::Model(*art.Find(name), true);
        auto picture = Studio::Take(sculpture, BodyBox::Fit(*art.Find(name), sculpture, Studio::FromBehind));
        // Must come before the measuring, as it changes the picture that the box is taken from.
        BodyBox::MoveInside(picture);
        const Bounds box = Studio::Around(picture);
        // The box is centred on 0, so the side that reaches out further decides.
        EXPECT_LE(std::max(-box.min.x, box.max.x), BodyBox::Width / 2 + Slack) << name;
        EXPECT_LE(box.max.y, BodyBox::Height + Slack) << name;
        EXPECT_GE(box.min.y, -BodyBox::Depth) << name;
    }
}

TEST(Pictures, KeepTheirLookWithFewColours) {
    std::vector<uint32_t> pixels;
    for (uint32_t y = 0; y < 200; y++) {
        // The 20 columns at the left are clear, and the other 180 by 200 pixels all differ, which
        // makes 36000 colours to reduce.
        for (uint32_t x = 0; x < 200; x++) pixels.push_back(x < 20 ? 0 : 0xff000000 | x << 8 | y);
    }
    const auto before = pixels;
    UseFewColors(pixels, 200);
    EXPECT_LE(std::set<uint32_t>(pixels.begin(), pixels.end()).size(), 255u);
    for (size_t i = 0; i < pixels.size(); i++) {
        for (int shift = 0; shift < 32; shift += 8) {
            // Each of the four bytes is compared by itself, opacity included.
            EXPECT_NEAR(static_cast<int>(pixels[i] >> shift & 255), static_cast<int>(before[i] >> shift & 255), 16);
        }
        // Clear pixels stay exactly 0, and no painted one may become clear.
        EXPECT_EQ(pixels[i] == 0, before[i] == 0);
    }
}

TEST(Pictures, BecomeSmallerByAreas) {
    const std::vector<uint32_t> checks = {0xff0000ff, 0xff000000, 0xff000000, 0xff0000ff, 0, 0, 0, 0};
    // Each new pixel covers two by two old ones: one red, one black and two clear. Opacity is 2 *
    // 255 / 4, rounded to 0x80, and red is 255 / 4, rounded to 0x40, so clear pixels weigh in the
    // colour as well.
    EXPECT_EQ(Shrink(checks, 4, 2, 2, 1), (std::vector<uint32_t>{0x80000040, 0x80000040}));
    EXPECT_EQ(Shrink(checks, 4, 2, 4, 2), checks);
}

TEST(SpriteSheet, SpritesNeverOverlap) {
    SpriteSheet sheet;
    for (int i = 1; i <= 20; i++) {
        // From 3 by 68 up to 60 by 30, so tall and wide sprites have to share the sheet.
        sheet.Add({std::to_string(i), i * 3, 70 - i * 2,
                   std::vector<uint32_t>(static_cast<size_t>(i * 3) * (70 - i * 2), 1)});
    }
    sheet.Arrange();
    JsonWriter out;
    sheet.WriteList(out, "a.png");
    const Json places = Json::Parse(out.Text(), "test")["sprites"];
    ASSERT_EQ(places.Size(), 20u);
    for (size_t a = 0; a < 20; a++) {
        for (size_t b = 0; b < a; b++) {
            const Json one = places[places.KeyAt(a)];
            const Json two = places[places.KeyAt(b)];
            // A place is listed as x, y, width and height. Two are apart if one ends where the
            // other begins, or earlier, along at least one axis, so touching edges are fine.
            const bool isApart =
                one[0].Int() + one[2].Int() <= two[0].Int() || two[0].Int() + two[2].Int() <= one[0].Int() ||
                one[1].Int() + one[3].Int() <= two[1].Int() || two[1].Int() + two[3].Int() <= one[1].Int();
            EXPECT_TRUE(isApart);
        }
    }
}
