/*
 * Tests how screens adapt to sizes, shapes and notches: the choice of a profile, safe areas,
 * adapters driven by tables, canvas scaling, poses outside the screen and a wandering strip. A
 * test sets the size or insets of the shared Screen, lets some frames pass where a component has
 * to notice the change, and then reads positions, sizes and scales. Components are often added to
 * inactive objects and filled in before these are activated, so that they start with their
 * settings.
 */
#include <limits>

#include "engine/interface/LayoutGroup.h"
#include "game/data/DatabaseResolutions.h"
#include "game/ui/parts/GenericBackgroundLine.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/screen/FollowRT.h"
#include "game/ui/screen/OnMobileAutoSetup.h"
#include "game/ui/screen/ScreenCover.h"
#include "game/ui/screen/ScreenSafeAreaContainer.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/screen/UIAdapter.h"
#include "game/ui/screen/UIResolutionAdapter.h"
#include "tests/game/FullPacks.h"

class ScreenShapesTest : public SmallGame {
  protected:
    // The screen is shared by all tests, so its size and insets are put back before the base class
    // cleans up.
    void TearDown() override {
        Screen::SetInsets({});
        Screen::RequestSize(1920, 1080);
        SmallGame::TearDown();
    }
};

TEST_F(ScreenShapesTest, TheNearestProfileCounts) {
    struct Shape {
        int width, height;
        double ratio;
    };
    // Some shapes lie between or outside the profiles: 3440 by 1440 is 2.39 and takes 2.22, and
    // 1000 by 1000 is 1 and takes 1.33.
    constexpr Shape Shapes[] = {{1920, 1080, 1.77}, {2340, 1080, 2.16}, {1024, 768, 1.33},
                                {3440, 1440, 2.22}, {1680, 1050, 1.6},  {1000, 1000, 1.33}};
    for (const Shape& shape : Shapes) {
        Screen::RequestSize(shape.width, shape.height);
        // Addresses are compared, so it has to be the table's own entry. The ratios must be
        // written just as in the table, since at() looks for the exact double.
        EXPECT_EQ(ServiceMobile::ComputeCurrentResolutionProfile(),
                  &ServiceMobile::AspectRatioToMapScale().at(shape.ratio))
            << shape.width << "x" << shape.height;
    }
}

TEST_F(ScreenShapesTest, ContentStaysAwayFromNotches) {
    ServiceMobile::Initialize();
    Screen::RequestSize(2340, 1080);
    Screen::SetInsets({0, 0, 60, 0});
    Object& screen = Object::Create("screen");
    screen.Add<Canvas>();
    Object& content = Object::CreateInactive("content", &screen);
    content.Rect().Fill();
    ScreenSafeAreaContainer::Add(content, Json::Parse(R"(["left", "right"])", "test"));
    content.SetActive(true);
    EXPECT_EQ(content.Rect().OffsetMin(), Vec2{});
    // A notch of 60 on the right moves the right edge inwards, which is a negative offset of the
    // upper corner.
    EXPECT_EQ(content.Rect().OffsetMax(), (Vec2{-60, 0}));

    // On a finer screen the same notch has more pixels, and as many units.
    const int32_t code = ServiceMobile::ResolutionChangeCode;
    Screen::RequestSize(4680, 2160);
    // The screen is twice as fine, so 120 pixels are again 60 units, this time on the left.
    Screen::SetInsets({120, 0, 0, 0});
    Run(0.6);
    // A new code is how others learn that the resolution has changed.
    EXPECT_NE(ServiceMobile::ResolutionChangeCode, code);
    EXPECT_EQ(content.Rect().OffsetMin(), (Vec2{60, 0}));
    EXPECT_EQ(content.Rect().OffsetMax(), Vec2{});
}

TEST_F(ScreenShapesTest, AdaptersChangeWhatTheirTablesName) {
    // Writes into the shared current profile, because the adapter finds its entry there by name.
    auto& profile = const_cast<DatabaseResolutions::Profile&>(DatabaseResolutions::GetCurrentProfile());
    // The canvas scaler and the layout element are named although the test adds neither to the
    // object. Such entries must be passed over without harm.
    profile.elements.Add("sample", Json::Parse(R"({"grid": {"cell_width": 40}, "canvas_scaler": {"scale_factor": 2},
        "layout_element": {"flexible_width": 3}, "rect_transform": {"relative_x": 5, "width": 70}})",
                                               "test"));
    Object& grid = Object::CreateInactive("grid");
    grid.Add<LayoutGroup>().cellSize = {10, 10};
    grid.Add<UIResolutionAdapter>().elementName = "sample";
    grid.Add<UIAdapter>().elementName = "action_button";
    grid.SetActive(true);
    // The table names just the width of a cell, so the height keeps its 10.
    EXPECT_EQ(grid.Get<LayoutGroup>()->cellSize, (Vec2{40, 10}));
    // A relative value is added to the present position: 0 and 5 make 5.
    EXPECT_EQ(grid.Rect().Position(), (Vec2{5, 0}));
    EXPECT_EQ(grid.Rect().Size().x, 70);
    Run(0.1);
    EXPECT_EQ(grid.Rect().Scale(), (Vec2{0.85f, 0.85f}));
}

TEST_F(ScreenShapesTest, APhonesCanvasIsMatchedOnlyOnScreensWithTheTag) {
    const Json setup = Json::Parse(R"({"match": {"tag": "square", "value": 1}})", "test");
    // 1440 by 1080 has the tag and is matched by height, 1080 / 1080 = 1. 1836 by 1080 lacks it
    // and is matched by width, 1836 / 1920, about 0.956.
    for (const auto& [width, factor] : {std::pair{1440, 1.0f}, {1836, 1836.0f / 1920}}) {
        Screen::RequestSize(width, 1080);
        Canvas& canvas = Object::Create("screen").Add<Canvas>();
        canvas.ScaleToFit();
        OnMobileAutoSetup::Apply(canvas.Owner(), setup);
        Run(0.1);
        EXPECT_FLOAT_EQ(canvas.ScaleFactor(), factor) << width;
    }
}

TEST_F(ScreenShapesTest, PanelsLeaveAndBackdropsCoverWindowsOfEveryShape) {
    Object& screen = Object::Create("screen");
    screen.Add<Canvas>();
    Object& panel = Object::Create("panel", &screen);
    panel.Rect().SetSize({300, 200});
    Object& tab = Object::Create("tab", &panel);
    tab.Rect().SetPosition({-200, 0});
    auto& pose = panel.Add<UITransformStateStorage>();
    // Infinity stands for a place just outside the screen on that side, worked out from the
    // present size.
    constexpr float Away = std::numeric_limits<float>::infinity();
    // The same panel has two poses. Asking for its position gives the first, while restoring all
    // applies them in turn and leaves it in the second.
    pose.targets = {&panel, &panel};
    pose.positions = {{Away, 40}, {7, -Away}};
    pose.scales = {{1, 1}, {1, 1}};
    pose.rotations = {0, 0};
    Object& backdrop = Object::CreateInactive("backdrop", &screen);
    backdrop.Rect().SetSize({2880, 1620});
    backdrop.Add<ScreenCover>();
    backdrop.SetActive(true);
    for (const auto& [width, height] : {std::pair{900, 1200}, {1000, 1000}, {2344, 2156}, {3840, 1080}}) {
        Screen::RequestSize(width, height);
        Run(0.1);
        const Vec2 size = screen.Rect().Size();
        const Vec2 beyondTheRight = pose.GetAnchoredPosition(panel);
        // The tab sits 200 to the left of the panel's centre, beyond the panel's own edge at 150,
        // and 50 more are allowed for half its width. It has to be outside too.
        EXPECT_GE(beyondTheRight.x - 250, size.x / 2) << width << "x" << height;
        EXPECT_EQ(beyondTheRight.y, 40);
        pose.RestoreAllTargets();
        // Half of the panel's height of 200 is added, so even its upper edge lies below the
        // screen.
        EXPECT_LE(panel.Rect().Position().y + 100, -size.y / 2) << width << "x" << height;
        EXPECT_EQ(panel.Rect().Position().x, 7);
        // The backdrop may cover the window by its size, its scale or both, so the product is
        // compared.
        const Vec2 covered = backdrop.Rect().Size() * backdrop.Rect().Scale();
        EXPECT_TRUE(covered.x >= size.x && covered.y >= size.y) << width << "x" << height;
    }
}

TEST_F(ScreenShapesTest, AStripWandersWithoutAGapAndIsFollowed) {
    auto& line = Object::Create("line").Add<GenericBackgroundLine>();
    line.partLength = 100;
    for (const float x : {0.0f, 100.0f}) {
        line.parts.emplace_back(&Object::Create("part", &line.Owner()));
        line.parts.back()->Rect().SetX(x);
    }
    auto& follower = Object::Create("follower").Add<FollowRT>();
    follower.target = line.parts[0];
    follower.CopyAnchoredPosition = true;
    follower.AnchoredPositionPadding = {0, 7};
    for (int i = 0; i < 5; ++i) {
        Run(0.5);
        const float first = line.parts[0]->Rect().Position().x, second = line.parts[1]->Rect().Position().x;
        // A part that has wandered out goes to the other end of the strip. The distance must be
        // exactly one part length, or a gap would show.
        EXPECT_EQ(std::abs(first - second), 100);
        EXPECT_LT(std::max(first, second), 200);
    }
    // Stopping the line lets the follower catch up, so the two can be compared exactly without
    // depending on which is updated first.
    line.SetEnabled(false);
    Run(0.1);
    // Shows that the strip has moved at all; otherwise the checks above would pass at rest.
    EXPECT_NE(line.parts[0]->Rect().Position().x, 0);
    EXPECT_EQ(follower.Rect().Position(), line.parts[0]->Rect().Position() + (Vec2{0, 7}));
}
