/*
 * Plays effects written as short scripts, or as a class, and looks at the picture objects they
 * leave under a holder at chosen times. Frames come from the cache, filled by SetUp, so no packs
 * are needed. Play reads the script and starts the effect, and RunTo then moves on to a time
 * counted from that start. Position and rotation are read from a picture itself, while its colour,
 * sprite and mirroring are read from its first child.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "game/core/Configuration.h"
#include "game/effects/ScriptedFX.h"
#include "game/effects/ServiceProtectedGFX.h"
#include "game/foundation/assets/Cache.h"

namespace {

constexpr double Moment = 0.01;

Cache::FramesPtr MakeFrames(int count) {
    Cache::Frames frames;
    for (int i = 0; i < count; i++) {
        // Each texture is named after its index, so a test can tell by the name which frame is
        // shown.
        frames.push_back(Sprite::Of(Texture::Create({20, 10, std::vector<uint32_t>(200)}, std::to_string(i))));
    }
    return std::make_shared<const Cache::Frames>(std::move(frames));
}

}  // namespace

// Effects that are written here, with frames that are made here.
class QuickFXTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        layer_ = &Object::Create("layer");
        Cache::gfxFrames["gfx/_box"] = MakeFrames(4);
        Cache::gfxFrames["gfx/_still"] = MakeFrames(1);
        Cache::gfxFrames["gfx/_nothing"] = MakeFrames(0);
    }
    void TearDown() override {
        // The tracked instances, tweens and cached frames are static and would reach into the next
        // test.
        QuickFX::ClearAllTrackedInstances();
        World::Clear();
        Tween::Reset();
        Cache::Reset();
    }

    ScriptedFX& Play(std::string_view lines, bool onPlayer = false) {
        // The name goes on a line of its own in front of the script. A line that cannot be read
        // fails the test with its reason.
        EffectScripts::Read("fx_test\n" + std::string(lines), scripts_,
                            [](int line, const std::string& reason) { ADD_FAILURE() << line << ": " << reason; });
        ScriptedFX& effect = Object::Create("holder", layer_).Add<ScriptedFX>();
        // Points into the map of the fixture, which keeps the script while the effect plays.
        effect.script = &scripts_["fx_test"];
        effect.onPlayer = onPlayer;
        holder_ = &effect.Owner();
        FrameLoop::RunFrame(Moment);  // starts it
        return effect;
    }
    // Runs until some time after the effect's start.
    void RunTo(double seconds) {
        // Takes a time since the start, not a length: after RunTo(0.05), RunTo(0.12) runs seven
        // frames. Half a frame of tolerance keeps the rounding errors of the sum from adding or
        // dropping one.
        for (; now_ + Moment / 2 < seconds; now_ += Moment) FrameLoop::RunFrame(Moment);
    }
    Object* Picture(int index) const { return holder_->Child(index); }
    static const Color& ColorOf(const Object* picture) { return picture->Child(0)->Get<Image>()->GetColor(); }

    Object* layer_ = nullptr;
    Ref<Object> holder_;
    double now_ = 0;
    EffectScripts::ByName scripts_;
};

TEST_F(QuickFXTest, PicturesMoveByTheClockOfTheirAppearance) {
    Play("  \"_still\" 0.1 0,220 0.4 life=1.5 : MoveY 0.2 -110 0.1; Shake 0.35 50 40 10 0.2; MoveY 0.5 110 0.25\n");
    RunTo(0.05);
    EXPECT_EQ(holder_->ChildCount(), 0);
    RunTo(0.12);
    ASSERT_EQ(holder_->ChildCount(), 1);
    EXPECT_EQ(Picture(0)->Rect().Position(), (Vec2{0, 220}));
    RunTo(0.36);
    // The picture appears at 0.1 and its move starts 0.2 later, at 0.3, and lasts 0.1. It is
    // therefore about halfway from 220 to 110 here; the tolerance allows for the frames lost at
    // the start.
    EXPECT_NEAR(Picture(0)->Rect().Position().y, 165, 12);
    RunTo(0.42);
    EXPECT_NEAR(Picture(0)->Rect().Position().y, 110, 0.01);
    RunTo(0.9);  // the shake has come home, and it is back where it was
    EXPECT_NEAR(Picture(0)->Rect().Position().x, 0, 0.01);
    // The second move starts at 0.1 + 0.5 = 0.6 and takes 0.25, so it has ended by 0.85.
    EXPECT_NEAR(Picture(0)->Rect().Position().y, 220, 0.01);
    RunTo(4.55);
    EXPECT_EQ(holder_->ChildCount(), 1);
    RunTo(4.65);
    // The holder may be gone as well, so the reference is checked before its children are counted.
    EXPECT_FALSE(holder_ && holder_->ChildCount() > 0);
}

TEST_F(QuickFXTest, TheEndOfAPictureFollowsFromItsKind) {
    Play("  \"_box\" 0 0,0 1\n  \"_box\" 0 0,0 1 loop\n  \"_box\" 0 0,0 1 life=1 opacity=0 : Fade 0 0.5 0\n");
    RunTo(0.02);
    EXPECT_EQ(ColorOf(Picture(2)).a, 0.5f);
    RunTo(0.3);
    // Without an option the image goes after its last frame, a looping one stays, and one with a
    // life holds its last frame, the fourth, named "3".
    EXPECT_EQ(Picture(0)->ChildCount(), 0);
    EXPECT_EQ(Picture(1)->ChildCount(), 1);
    EXPECT_EQ(Picture(2)->Child(0)->Get<Image>()->GetSprite()->texture->Name(), "3");
}

TEST_F(QuickFXTest, PicturesTurnTheShortWayHideAndStop) {
    struct Turning : QuickFX {
        void Execute() override {
            Spawn({.name = "_still", .loop = true}, [this] {
                RotateTo(0, 350, 0.1f);
                ScaleY(0, 3, 0.1f);
                Kill(0.2f);
            });
            Spawn({.name = "_still", .when = 0.5f, .loop = true});
        }
    };
    holder_ = &Object::Create("holder", layer_);
    QuickFX& effect = holder_->Add<Turning>();
    RunTo(0.07);
    // From 0 to 350 the short way is 10 degrees backwards, so halfway is -5. The remainder makes
    // 355 and -5 the same.
    EXPECT_NEAR(std::remainder(Picture(0)->Rect().Rotation(), 360.0f), -5, 3);
    RunTo(0.15);
    EXPECT_EQ(Picture(0)->Rect().Scale(), (Vec2{1, 3}));
    RunTo(0.3);
    // Kill hides the picture but leaves its object in place.
    EXPECT_EQ(ColorOf(Picture(0)).a, 0);
    effect.KillTweens();
    RunTo(0.6);
    // The second picture was due at 0.5; stopping the tweens cancelled it.
    EXPECT_EQ(holder_->ChildCount(), 1);
}

TEST_F(QuickFXTest, TheSideMirrorsAndPlaces) {
    // The two heights are for the player's side and the other one. The plain flip holds for both
    // sides, the one marked "player" just for the first.
    const char* script = "  \"_box\" 0 240,100|-10 1 flipx flipy=player angle=45 loop\n";
    Play(script, true);
    RunTo(0.02);
    EXPECT_EQ(Picture(0)->Rect().Position(), (Vec2{240, 100}));
    EXPECT_EQ(Picture(0)->Child(0)->Rect().Scale(), (Vec2{-1, -1}));
    scripts_.clear();
    // The second effect has its own start, so the time counts from zero again.
    now_ = 0;
    Play(script, false);
    RunTo(0.02);
    EXPECT_EQ(Picture(0)->Rect().Position(), (Vec2{240, -10}));
    EXPECT_EQ(Picture(0)->Child(0)->Rect().Scale(), (Vec2{-1, 1}));
}

TEST_F(QuickFXTest, AMissingFolderLeavesTheOthersAlone) {
    Play("  \"_nothing\" 0 0,0 1 : MoveX 0 100 0.1\n  \"_BOX\" 0 5,0 1 loop\n");
    RunTo(0.2);
    // A folder without frames makes no object, and its move is passed over. The other one is found
    // in spite of its capitals.
    ASSERT_EQ(holder_->ChildCount(), 1);
    EXPECT_EQ(Picture(0)->Rect().Position(), (Vec2{5, 0}));
}

TEST_F(QuickFXTest, NothingComesAfterTheHolderIsGone) {
    Play("  \"_box\" 0.5 0,0 1 loop\n  sound \"bite1\" 0.5\n");
    RunTo(0.1);
    holder_->Destroy();
    RunTo(1);
    EXPECT_FALSE(holder_);
    // Neither the picture nor the sound due at 0.5 brings anything back.
    EXPECT_EQ(layer_->ChildCount(), 0);
}

TEST_F(QuickFXTest, WhatHasNothingLeftToShowGoesAndLeavesItsCallersObject) {
    const Ref<ScriptedFX> effect = &Play("  \"_box\" 0 0,0 1 loop : Fade 0.2 0 0.1\n  \"_box\" 1.5 0,0 1\n");
    RunTo(1.4);
    // The looping picture has faded out by 0.3, but another is still to come at 1.5, so the effect
    // has to wait for it.
    EXPECT_TRUE(effect);
    RunTo(3.2);
    EXPECT_FALSE(effect);
    // Only the component removes itself; the object was made by the caller and stays.
    EXPECT_TRUE(holder_);
}

TEST_F(QuickFXTest, EffectsOfAClearedFolderAreSwitchedOff) {
    Play("  \"_box\" 0 0,0 1 loop\n  \"_box\" 0.1 0,0 1 loop\n  \"_still\" 0 0,0 1 loop\n");
    EXPECT_EQ(Configuration::trackedComponentsCount, 2);
    QuickFX::DisableTrackedInstances("gfx/_other");
    EXPECT_TRUE(holder_->IsActive());
    QuickFX::DisableTrackedInstances("gfx/_box");
    // Clearing one folder switches off the whole holder, and with it the picture from "_still".
    EXPECT_FALSE(holder_->IsActive());
    EXPECT_EQ(Configuration::trackedComponentsCount, 1);
    QuickFX::ClearAllTrackedInstances();
    EXPECT_EQ(Configuration::trackedComponentsCount, 0);
}

TEST_F(QuickFXTest, AnUnknownNameLeavesAnEmptyObject) {
    // The caller gets null, yet the object named after the effect has already been made and stays
    // without a component.
    EXPECT_EQ(QuickFX::Play("fx_no_such_thing", *layer_, 10, 20), nullptr);
    const Object* holder = layer_->Find("<fx-fx_no_such_thing>");
    ASSERT_NE(holder, nullptr);
    EXPECT_EQ(holder->Get<QuickFX>(), nullptr);
}

TEST_F(QuickFXTest, FoldersAreProtectedForWholeSeconds) {
    ServiceProtectedGFX::RegisterGFX("gfx/_early", 5);
    // Registering has no effect before Initialize has run.
    EXPECT_FALSE(ServiceProtectedGFX::IsGFXCurrentlyProtected("gfx/_early"));
    ServiceProtectedGFX::Initialize();
    ServiceProtectedGFX::Initialize();
    EXPECT_EQ(World::Collect<ServiceProtectedGFX>().size(), 1u);
    ServiceProtectedGFX::RegisterGFX("gfx/_box", 5);
    ServiceProtectedGFX::RegisterGFX("gfx/_long", 5);
    ServiceProtectedGFX::RegisterGFX("gfx/_long", 5);
    for (int i = 0; i < 45; i++) FrameLoop::RunFrame(0.1);
    EXPECT_TRUE(ServiceProtectedGFX::IsGFXCurrentlyProtected("gfx/_box"));
    for (int i = 0; i < 12; i++) FrameLoop::RunFrame(0.1);
    EXPECT_FALSE(ServiceProtectedGFX::IsGFXCurrentlyProtected("gfx/_box"));
    // After 5.7 seconds a single registration of 5 has run out. The second one adds to the first;
    // had it only restarted the time, both folders would be free by now.
    EXPECT_TRUE(ServiceProtectedGFX::IsGFXCurrentlyProtected("gfx/_long"));
}
