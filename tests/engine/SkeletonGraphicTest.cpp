/*
 * Draws a small skeleton through a real canvas and judges it by the columns in which its colours
 * appear. AddBody builds the object and its data, FrameLoop moves time on, and Find draws again
 * and searches one row of pixels. Expected positions are therefore whole pixels counted from the
 * middle of the picture.
 */
#include <algorithm>

#include "engine/app/FrameLoop.h"
#include "engine/interface/EngineClasses.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "tests/engine/Drawing.h"

namespace {

// A red square that stands left of its place and walks on by ten units a second.
const char* const RedWalker = R"({
    "bones": { "foot": {}, "hand": { "parent": "foot", "at": [30, 0] } },
    "slots": [ { "bone": "foot", "picture": "red" }, { "name": "glove", "bone": "hand" } ],
    "skins": { "gloved": { "glove": "blue" } },
    "animations": {
        "walk": { "foot": { "move": [[0, 0, 0], [2, 20, 0, "linear"]] } },
        "stand": { "seconds": 1 },
    },
})";

class SkeletonGraphicTest : public Drawing {
  protected:
    // The finder paints an 8 by 8 square from the first letter of the picture's name, so "red" and
    // "blue" need no files. The pivot {1, 0} is the lower right corner, which is why the square
    // lies to the left of its bone.
    SkeletonGraphic& AddBody() {
        RegisterEngineClasses();
        const auto find = [](std::string_view name) {
            const std::string row(8, name[0]);
            return Sprite::Of(MakeTexture(std::vector<std::string>(8, row)), {1, 0});
        };
        Object& object = Object::Create("body", &AddCanvas("canvas").Owner());
        object.Rect().SetScale(100);  // one of its units is one pixel then
        SkeletonGraphic& body = object.Add<SkeletonGraphic>();
        body.SetData(SkeletonData::Create(Blob::Of(RedWalker), "walker", find));
        return body;
    }
    // Where the first and last pixels of a colour stand in the row above the ground, counted from the middle.
    std::pair<int, int> Find(const std::string& color) {
        // The row is the fourth above the ground, inside a square 8 pixels high that stands there.
        // A colour that is absent leaves the pair at {1000, -1000}, so a second value of -1000
        // means nothing was found.
        Draw();
        std::pair<int, int> found{1000, -1000};
        for (int x = 0; x < Width; ++x)
            if (At(x, Height / 2 + 3) == color)
                found = {std::min(found.first, x - Width / 2), std::max(found.second, x - Width / 2)};
        return found;
    }
    static constexpr const char* Red = "#ff0000";
};

}  // namespace

TEST_F(SkeletonGraphicTest, StandsOnItsPivotAndTurnsRound) {
    SkeletonGraphic& body = AddBody();
    EXPECT_EQ(Find(Red), (std::pair{-8, -1}));
    body.SetFlip(true, false);
    EXPECT_EQ(Find(Red), (std::pair{0, 7}));
    body.SetFlip(false, true);
    // Upside down the square hangs below the ground, and the searched row is empty.
    EXPECT_EQ(Find(Red).second, -1000);
    body.SetFlip(false, false);
    body.SetColor({0.5f, 1, 1, 1});
    EXPECT_EQ(Find("#800000"), (std::pair{-8, -1}));
}

TEST_F(SkeletonGraphicTest, CopiesGoOnFromTheSameMoment) {
    SkeletonGraphic& body = AddBody();
    body.SetSkins({"gloved"});
    body.Play("walk", false);
    Draw();
    for (int i = 0; i < 10; ++i) FrameLoop::RunFrame(0.1);
    // One second of walking moves the foot 10 units, so the square's left edge goes from -8 to 2.
    // The glove's bone is 30 further on, which gives 32.
    EXPECT_EQ(Find(Red).first, 2);
    EXPECT_EQ(Find("#0000ff").first, 32);

    Object& copy = body.Owner().Clone(body.Owner().Parent());
    // Lifted by 20, the copy is out of the searched row, and the next search finds just the
    // original, which a time scale of 0 holds at 2.
    copy.Rect().SetPosition({0, 20});
    body.timeScale = 0;
    for (int i = 0; i < 5; ++i) FrameLoop::RunFrame(0.1);  // it begins in the second
    EXPECT_EQ(Find(Red).first, 2);
    copy.Rect().SetPosition({});
    body.Owner().SetActive(false);
    // Five pixels on from 2: the copy took over the original's moment. Had it begun anew, it would
    // still be left of the middle.
    EXPECT_EQ(Find(Red).first, 7);
    EXPECT_EQ(Find("#0000ff").first, 37);
    EXPECT_EQ(copy.Get<SkeletonGraphic>()->Playing(), "walk");

    // What the body doesn't know changes nothing.
    copy.Get<SkeletonGraphic>()->Play("fly", true);
    EXPECT_EQ(copy.Get<SkeletonGraphic>()->Playing(), "walk");
    copy.Get<SkeletonGraphic>()->SetData(nullptr);
    EXPECT_EQ(copy.Get<SkeletonGraphic>()->Playing(), "");
    EXPECT_EQ(Find(Red).second, -1000);
}
