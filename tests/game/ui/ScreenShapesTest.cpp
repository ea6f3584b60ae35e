#include "FullPacks.h"
#include "ScreenSafeAreaContainer.h"
#include "ServiceMobile.h"

class ScreenShapesTest : public SmallGame {
  protected:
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
    constexpr Shape shapes[] = {{1920, 1080, 1.77}, {2340, 1080, 2.16}, {1024, 768, 1.33},
                                {3440, 1440, 2.22}, {1680, 1050, 1.6},  {1000, 1000, 1.33}};
    for (const Shape& shape : shapes) {
        Screen::RequestSize(shape.width, shape.height);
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
    EXPECT_EQ(content.Rect().OffsetMax(), (Vec2{-60, 0}));

    // On a finer screen the same notch has more pixels, and as many units.
    const int32_t code = ServiceMobile::ResolutionChangeCode;
    Screen::RequestSize(4680, 2160);
    Screen::SetInsets({120, 0, 0, 0});
    Run(0.6);
    EXPECT_NE(ServiceMobile::ResolutionChangeCode, code);
    EXPECT_EQ(content.Rect().OffsetMin(), (Vec2{60, 0}));
    EXPECT_EQ(content.Rect().OffsetMax(), Vec2{});
}
