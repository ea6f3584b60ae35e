/*
 * Runs an animated image frame by frame and checks which picture shows, what happens at the end
 * and how the image is sized. Play starts an animation and writes the name of the picture at the
 * start and after each step into one string, so a whole run can be compared at once. The pictures
 * differ in name and width, which lets both the order and the size tell them apart. Time moves
 * only through FrameLoop::RunFrame.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/interface/AnimatedImage.h"
#include "engine/scene/World.h"

namespace {

constexpr float Speed = 0.05f;

FrameList MakeFrames(int count) {
    std::vector<SpritePtr> frames;
    for (int i = 0; i < count; ++i) {
        // Picture 0 is 10 wide, picture 1 is 11 and so on, so a size tells which picture set it.
        const int width = 10 + i;
        const Bitmap bitmap{width, 20, std::vector<uint32_t>(static_cast<size_t>(width) * 20)};
        frames.push_back(Sprite::Of(Texture::Create(bitmap, std::to_string(i)), {0.5f, 0}));
    }
    return std::make_shared<const std::vector<SpritePtr>>(std::move(frames));
}

}  // namespace

class AnimatedImageTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        object_ = &Object::Create("object");
        image_ = &object_->Add<Image>();
        animation_ = &object_->Add<AnimatedImage>();
        FrameLoop::RunFrame(Speed);
    }
    void TearDown() override { World::Clear(); }

    std::string Shown() const { return image_->GetSprite() == nullptr ? "-" : image_->GetSprite()->texture->Name(); }
    // What shows at the start and after each of some steps.
    std::string Play(int frames, AnimatedImage::Options options, int steps) {
        options.speed = Speed;
        animation_->Execute(MakeFrames(frames), options);
        std::string shown = Shown();
        for (int i = 0; i < steps; ++i) {
            // Slightly more than one interval, so that rounding can't leave a step short. Over
            // eight steps the surplus is less than a thousandth of an interval and never adds a
            // step.
            FrameLoop::RunFrame(Speed * 1.0001);
            shown += Shown();
        }
        return shown;
    }

    Object* object_ = nullptr;
    Image* image_ = nullptr;
    AnimatedImage* animation_ = nullptr;
};

TEST_F(AnimatedImageTest, RunsTurnsAndStops) {
    EXPECT_EQ(Play(4, {}, 6), "0123012");
    // Turning round doesn't show the last or the first picture twice: 3 is followed by 2, and 0 by
    // 1.
    EXPECT_EQ(Play(4, {.reversible = true}, 8), "012321012");
    EXPECT_EQ(Play(4, {.startReversing = true}, 5), "321032");
    EXPECT_EQ(Play(1, {}, 3), "0000");
    EXPECT_EQ(Play(1, {.reversible = true}, 3), "0000");
    EXPECT_EQ(Play(4, {.stopOnEnd = true}, 6), "0123333");
    EXPECT_FALSE(animation_->running);
    EXPECT_EQ(Play(4, {.stopOnEnd = true, .startReversing = true}, 5), "321000");
    EXPECT_TRUE(image_->IsEnabled());
    // The image is switched off at the end but keeps its last sprite, so Shown goes on giving 1.
    EXPECT_EQ(Play(2, {.stopOnEnd = true, .disableDisplayOnEnd = true}, 3), "0111");
    EXPECT_FALSE(image_->IsEnabled());
    Play(2, {.enableImageDisplay = true}, 0);
    EXPECT_TRUE(image_->IsEnabled());
}

TEST_F(AnimatedImageTest, TakesSeveralStepsInALongFrame) {
    Play(6, {.stopOnEnd = true}, 0);
    FrameLoop::RunFrame(0.1);  // two pictures on
    EXPECT_EQ(Shown(), "2");
    // At 0.04 s a step, the 0.15 s of the next two frames hold three steps. The pictures are 0 to
    // 2, so the third step goes past the last one, and that is the end.
    animation_->Execute(MakeFrames(3), {.speed = 0.04f, .stopOnEnd = true});
    FrameLoop::RunFrame(0.05);
    EXPECT_EQ(Shown(), "1");
    // The end falls into this frame: the picture stays at what was shown before it.
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Shown(), "1");
    EXPECT_FALSE(animation_->running);
}

TEST_F(AnimatedImageTest, EndsWithItsObjectOrAlone) {
    const Ref<Object> object = object_;
    const Ref<AnimatedImage> animation = animation_;
    Play(2, {.destroyComponentOnEnd = true, .stopOnEnd = true}, 3);
    EXPECT_TRUE(object);
    EXPECT_FALSE(animation);
    // The old component is gone by now, so the pointer has to be replaced before Play uses it
    // again.
    animation_ = &object_->Add<AnimatedImage>();
    FrameLoop::RunFrame(Speed);
    Play(2, {.destroyObjectOnEnd = true, .destroyComponentOnEnd = true}, 1);
    EXPECT_TRUE(object);
    // Not through Play, which would ask the image for its sprite after the object has been
    // destroyed.
    FrameLoop::RunFrame(Speed * 1.0001);
    EXPECT_FALSE(object);
}

TEST_F(AnimatedImageTest, SizesTheImage) {
    Object& follower = Object::Create("follower");
    animation_->rtToApplyFrameSizeDeltaOnFirstFrame = &follower;
    Play(3, {}, 1);
    EXPECT_EQ(follower.Rect().Size(), (Vec2{100, 100})) << "only with native sizes";
    // The follower takes the size of picture 0 and is then let go, while the image itself goes on
    // to the 11 of picture 1.
    Play(3, {.alwaysSetNativeSize = true}, 1);
    EXPECT_EQ(follower.Rect().Size(), (Vec2{10, 20}));
    EXPECT_EQ(object_->Rect().Size(), (Vec2{11, 20}));
    EXPECT_FALSE(animation_->rtToApplyFrameSizeDeltaOnFirstFrame);

    animation_->forcedSize = true;
    animation_->forcedSizeDimensions = {64, 64};
    Play(3, {.alwaysSetNativeSize = true}, 0);
    EXPECT_EQ(object_->Rect().Size(), (Vec2{64, 64}));
    // This takes size and pivot from the picture, even though forcedSize is still set and no
    // native size is asked for.
    animation_->resetSpritesheetPivot = true;
    Play(3, {}, 0);
    EXPECT_EQ(object_->Rect().Size(), (Vec2{10, 20}));
    EXPECT_EQ(object_->Rect().Pivot(), (Vec2{0.5f, 0}));
}

TEST_F(AnimatedImageTest, DrawsNothingWithoutPicturesOrImage) {
    EXPECT_EQ(Play(0, {.startReversing = true}, 2), "---");
    EXPECT_EQ(Play(0, {.reversible = true}, 2), "---");
    animation_->Execute(nullptr, {});
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Shown(), "-");

    // Time goes on while the image is off.
    Play(5, {}, 0);
    // The step to picture 1 is counted but not shown, so the next one leads straight from 0 to 2.
    image_->SetEnabled(false);
    FrameLoop::RunFrame(Speed * 1.0001);
    EXPECT_EQ(Shown(), "0");
    image_->SetEnabled(true);
    FrameLoop::RunFrame(Speed * 1.0001);
    EXPECT_EQ(Shown(), "2");

    // A still picture.
    animation_->Execute(MakeFrames(3), {.speed = 0});
    FrameLoop::RunFrame(0.1);
    EXPECT_EQ(Shown(), "0");
}
