#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

std::string written;

class Witness : public Component {
  public:
    std::function<void()> onStarted, onUpdate;
    void Created() override { written += "C" + Owner().Name() + " "; }
    void Started() override {
        written += "S" + Owner().Name() + " ";
        if (onStarted) onStarted();
    }
    void Update() override {
        written += "U" + Owner().Name() + " ";
        if (onUpdate) onUpdate();
    }
    void FocusChanged(bool focused) override { written += focused ? "F " : "f "; }
    void Destroyed() override { written += "X" + Owner().Name() + " "; }
};

Witness& Make(std::string name) {
    return Object::Create(std::move(name)).Add<Witness>();
}

std::string Frame() {
    written.clear();
    FrameLoop::RunFrame(0.01);
    return written;
}

}  // namespace

class WorldTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        // Scene "ab" has the objects "a" and "b".
        World::SetSceneBuilder([](std::string_view name) {
            if (name == "none") return false;
            for (const char letter : name) Make(std::string(1, letter));
            return true;
        });
        World::Load("ab");
        Frame();
    }
    void TearDown() override { World::Clear(); }
};

TEST_F(WorldTest, CreatesAllOfASceneBeforeStartingAny) {
    EXPECT_EQ(written, "Ca Cb Sa Sb Ua Ub ");
    EXPECT_EQ(World::SceneName(), "ab");
    World::Load("c");
    EXPECT_EQ(Frame(), "Xa Xb Cc Sc Uc ");
}

TEST_F(WorldTest, FallsSilentFromTheRequestOn) {
    Witness& kept = Make("k");
    kept.Owner().Keep();
    Make("o");
    Frame();
    Witness* a = World::Find("a")->Get<Witness>();
    a->Start([]() -> Routine {
        for (;;) {
            written += "routine ";
            co_await NextFrame();
        }
    });
    Routines::Start([]() -> Routine {
        co_await Frames(2);
        written += "application ";
    });
    a->onUpdate = [&] {
        World::Load("c");
        World::Load("d");  // the first one wins
        written += "finishes ";
        Make("n");  // works, and goes with the old scene
        Make("m").Owner().Keep();
        EXPECT_TRUE(World::IsLoading());
    };
    EXPECT_EQ(Frame(), "Ua finishes Cn Cm Uk Sm ");
    EXPECT_EQ(World::SceneName(), "ab");
    EXPECT_EQ(Frame(), "Xa Xb Xo Xn Cc Sc Uk Um Uc application ");
    EXPECT_EQ(World::SceneName(), "c");
    EXPECT_FALSE(World::IsLoading());
}

TEST_F(WorldTest, HoldsABackgroundLoadBack) {
    World::LoadInBackground("c", [] { written += "done "; });
    EXPECT_FLOAT_EQ(World::Progress(), 0);
    EXPECT_EQ(Frame(), "Ua Ub ");
    EXPECT_FLOAT_EQ(World::Progress(), 0.9f);
    EXPECT_EQ(Frame(), "Ua Ub ");
    EXPECT_TRUE(World::IsLoading());

    World::Find("a")->Get<Witness>()->onUpdate = [] {
        World::AllowActivation();
        World::Load("d");  // comes too late
    };
    EXPECT_EQ(Frame(), "Ua ");
    EXPECT_EQ(Frame(), "Xa Xb Cc Sc done Uc ");
    EXPECT_FLOAT_EQ(World::Progress(), 1);
    EXPECT_FALSE(World::IsLoading());
}

TEST_F(WorldTest, ALoadDropsOneThatIsHeldBack) {
    World::LoadInBackground("c", [] { written += "done "; });
    Frame();
    World::Load("d");
    World::AllowActivation();
    World::LoadInBackground("e");
    EXPECT_EQ(Frame(), "Xa Xb Cd Sd Ud ");
    World::AllowActivation();
    EXPECT_EQ(Frame(), "Ud ");
    EXPECT_FALSE(World::IsLoading());
}

TEST_F(WorldTest, SurvivesASceneThatLeavesAtOnceAndOneThatIsMissing) {
    World::SetSceneBuilder([](std::string_view name) {
        if (name == "none") return false;
        Make(std::string(name)).onStarted = [name = std::string(name)] {
            if (name == "s") World::Load("t");
        };
        return true;
    });
    World::Load("s");
    EXPECT_EQ(Frame(), "Xa Xb Cs Ss ");
    EXPECT_EQ(Frame(), "Xs Ct St Ut ");

    LogCapture log;
    World::Load("none");
    EXPECT_EQ(Frame(), "Xt ");
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    World::Load("u");
    EXPECT_EQ(Frame(), "Cu Su Uu ");
}

TEST_F(WorldTest, TheFrameAfterASceneChangeIsAnOrdinaryOne) {
    World::Load("c");
    FrameLoop::RunFrame(0.1);
    FrameLoop::RunFrame(0.1);
    EXPECT_FLOAT_EQ(Time::Delta(), 1 / 60.0f);
    FrameLoop::RunFrame(0.1);
    EXPECT_FLOAT_EQ(Time::Delta(), 0.1f);
}

TEST_F(WorldTest, FindsActiveObjectsFirstAndTellsTheFocus) {
    Object& hidden = Object::Create("x", World::Find("a"));
    hidden.SetActive(false);
    EXPECT_EQ(World::Find("x"), &hidden);
    Object& shown = Object::Create("x", World::Find("b"));
    EXPECT_EQ(World::Find("x"), &shown);
    EXPECT_EQ(World::Find("y"), nullptr);

    written.clear();
    World::Find("a")->SetActive(false);
    World::SetFocus(false);
    World::SetFocus(true);
    EXPECT_EQ(written, "f F ");
}
