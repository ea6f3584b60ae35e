/*
 * Records the life of objects as a string of short marks and compares it with the exact order
 * expected of a frame. Listeners append to one shared string, a letter for the event and then the
 * name of their object, and RunFrame empties it first, so that only the events of that frame are
 * compared. A requested scene is built by the scene builder within a later frame, which is why the
 * tests load first and then run frames.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace {

std::string heard;

class Listener : public Component {
  public:
    std::function<void()> onStarted, onUpdate;
    void Created() override { heard += "C" + Owner().Name() + " "; }
    void Started() override {
        heard += "S" + Owner().Name() + " ";
        if (onStarted) onStarted();
    }
    void Update() override {
        heard += "U" + Owner().Name() + " ";
        if (onUpdate) onUpdate();
    }
    void FocusChanged(bool focused) override { heard += focused ? "F " : "f "; }
    void Destroyed() override { heard += "X" + Owner().Name() + " "; }
};

Listener& MakeListener(std::string name) {
    return Object::Create(std::move(name)).Add<Listener>();
}

std::string RunFrame() {
    heard.clear();
    FrameLoop::RunFrame(0.01);
    return heard;
}

}  // namespace

class WorldTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        // Scene "ab" has the objects "a" and "b".
        World::SetSceneBuilder([](std::string_view name) {
            if (name == "none") return false;
            // Each letter of the scene's name becomes an object, in order, so the expected strings
            // can be read off the name.
            for (const char letter : name) MakeListener(std::string(1, letter));
            return true;
        });
        World::Load("ab");
        RunFrame();
    }
    void TearDown() override { World::Clear(); }
};

TEST_F(WorldTest, CreatesAllOfASceneBeforeStartingAny) {
    EXPECT_EQ(heard, "Ca Cb Sa Sb Ua Ub ");
    EXPECT_EQ(World::SceneName(), "ab");
    World::Load("c");
    EXPECT_EQ(RunFrame(), "Xa Xb Cc Sc Uc ");
}

TEST_F(WorldTest, FallsSilentFromTheRequestOn) {
    Listener& kept = MakeListener("k");
    kept.Owner().Keep();
    MakeListener("o");
    RunFrame();
    Listener* a = World::Find("a")->Get<Listener>();
    // Belongs to the object, so it must fall silent with it: "routine" appears in neither of the
    // expected frames.
    a->Start([]() -> Routine {
        for (;;) {
            heard += "routine ";
            co_await NextFrame();
        }
    });
    // Belongs to no object and therefore outlives the scene; it speaks in the second frame, after
    // the change.
    Routines::Start([]() -> Routine {
        co_await Frames(2);
        heard += "application ";
    });
    a->onUpdate = [&] {
        World::Load("c");
        World::Load("d");  // the first one wins
        heard += "finishes ";
        MakeListener("n");  // works, and goes with the old scene
        MakeListener("m").Owner().Keep();
        EXPECT_TRUE(World::IsLoading());
    };
    // Once the load is requested, the rest of the old scene is skipped: b and o do not update, and
    // n is created but never started. The kept k and m carry on, with m only starting in this
    // frame.
    EXPECT_EQ(RunFrame(), "Ua finishes Cn Cm Uk Sm ");
    EXPECT_EQ(World::SceneName(), "ab");
    EXPECT_EQ(RunFrame(), "Xa Xb Xo Xn Cc Sc Uk Um Uc application ");
    EXPECT_EQ(World::SceneName(), "c");
    EXPECT_FALSE(World::IsLoading());
}

TEST_F(WorldTest, HoldsABackgroundLoadBack) {
    World::LoadInBackground("c", [] { heard += "done "; });
    EXPECT_FLOAT_EQ(World::Progress(), 0);
    EXPECT_EQ(RunFrame(), "Ua Ub ");
    // Progress stops at 0.9 until the activation is allowed, and the old scene keeps updating
    // meanwhile.
    EXPECT_FLOAT_EQ(World::Progress(), 0.9f);
    EXPECT_EQ(RunFrame(), "Ua Ub ");
    EXPECT_TRUE(World::IsLoading());

    World::Find("a")->Get<Listener>()->onUpdate = [] {
        World::AllowActivation();
        World::Load("d");  // comes too late
    };
    // Allowing the activation silences the old scene just as a plain load does, so b is not
    // updated after a.
    EXPECT_EQ(RunFrame(), "Ua ");
    // The callback runs after the new objects have started and before their first update.
    EXPECT_EQ(RunFrame(), "Xa Xb Cc Sc done Uc ");
    EXPECT_FLOAT_EQ(World::Progress(), 1);
    EXPECT_FALSE(World::IsLoading());
}

TEST_F(WorldTest, ALoadDropsOneThatIsHeldBack) {
    World::LoadInBackground("c", [] { heard += "done "; });
    RunFrame();
    World::Load("d");
    World::AllowActivation();
    // Ignored, because the load of "d" is already on its way. The dropped "c" never calls its
    // callback either, as no "done" is heard.
    World::LoadInBackground("e");
    EXPECT_EQ(RunFrame(), "Xa Xb Cd Sd Ud ");
    World::AllowActivation();
    EXPECT_EQ(RunFrame(), "Ud ");
    EXPECT_FALSE(World::IsLoading());
}

TEST_F(WorldTest, SurvivesASceneThatLeavesAtOnceAndOneThatIsMissing) {
    World::SetSceneBuilder([](std::string_view name) {
        if (name == "none") return false;
        // The hook is set after Created has run but before Started, which comes later in the
        // frame. The name is copied because the view may not outlive the builder's call.
        MakeListener(std::string(name)).onStarted = [name = std::string(name)] {
            if (name == "s") World::Load("t");
        };
        return true;
    });
    World::Load("s");
    EXPECT_EQ(RunFrame(), "Xa Xb Cs Ss ");
    EXPECT_EQ(RunFrame(), "Xs Ct St Ut ");

    LogCapture log;
    World::Load("none");
    // The old scene goes even though the new one cannot be built, which leaves an empty world that
    // can still load "u".
    EXPECT_EQ(RunFrame(), "Xt ");
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    World::Load("u");
    EXPECT_EQ(RunFrame(), "Cu Su Uu ");
}

TEST_F(WorldTest, TheFrameAfterASceneChangeIsAnOrdinaryOne) {
    World::Load("c");
    FrameLoop::RunFrame(0.1);
    FrameLoop::RunFrame(0.1);
    // The first frame changes the scene. The second one counts as a sixtieth of a second although
    // 0.1 was passed, so the time spent on loading does not make things jump.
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

    heard.clear();
    World::Find("a")->SetActive(false);
    World::SetFocus(false);
    World::SetFocus(true);
    // Only b hears of the focus, since a is inactive.
    EXPECT_EQ(heard, "f F ");
}
