/*
 * Runs 40 seeds of 100 frames in which random actions build, change and tear down a scene. Act
 * carries out one action; the test calls it between frames, and ActFromInside calls it from hooks,
 * tween callbacks, routines and the scene builder's doings. Much of what Act makes is given such
 * callbacks in turn, so actions nest, up to a fixed depth. After each seed the world is cleared,
 * and no routine, tween or root object may remain.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Image.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

// Hooks, callbacks and routines that create, move, kill and destroy at random, also whatever is calling them. Nothing
// of it may crash, hang, or be left over.
class SceneStressTest : public testing::Test {
  public:
    class Member : public Component {
      public:
        void Created() override { now->ActFromInside(); }
        void Started() override { now->ActFromInside(); }
        // From here on the hooks act one time in eight, whereas the two above do so whenever they
        // are called.
        void Update() override { now->ActSometimes(); }
        void Enabled() override { now->ActSometimes(); }
        void Disabled() override { now->ActSometimes(); }
        void Destroyed() override { now->ActSometimes(); }
    };

  protected:
    void SetUp() override { now = this; }

    int Roll(int below) { return static_cast<int>(random_() % static_cast<uint32_t>(below)); }
    // Gives 0, 0.05, 0.1 or 0.15 seconds, so some motions have no length at all.
    double Moment() { return Roll(4) * 0.05; }
    // Gives an object that is alive right now. References may have lost theirs, so after five
    // misses, or with an empty list, which Roll couldn't divide by, it creates one. Any later
    // action may destroy it.
    Object& Any() {
        for (int tries = 0; tries < 5 && !objects_.empty(); tries++)
            if (Object* object = objects_[static_cast<size_t>(Roll(static_cast<int>(objects_.size())))].Get())
                return *object;
        objects_.emplace_back(&Object::Create("object"));
        return *objects_.back();
    }

    void ActSometimes() {
        if (Roll(8) == 0) ActFromInside();
    }
    void ActFromInside() {
        // An action can set off hooks that act again. Without this limit they could go on calling
        // each other without end.
        if (depth_ == 3) return;
        ++depth_;
        for (int i = Roll(3); i > 0; i--) Act();
        --depth_;
    }

    Tween MakeMotion(Object& object) {
        switch (Roll(7)) {
            case 0:
                return Tween::Move(object, {1, 2}, Moment());
            case 1:
                return Tween::MoveBy(object, {1, 2}, Moment());
            case 2:
                return Tween::Shake(object, Moment(), {});
            case 3:
                return Tween::Jump(object, {5, 5}, 10, 2, Moment());
            case 4:
                return Tween::Fade(object.GetOrAdd<Image>(), 0, Moment());
            case 5:
                return Tween::After(object, Moment(), call_);
            default:
                // Both reading and writing the value call back, so the object or the tween itself
                // may go in the middle of a step.
                return Tween::Value(
                    object, [this] { return call_(), 0.0f; }, [this](float) { call_(); }, 1, 0.1);
        }
    }

    Tween MakeTween(int depth) {
        Tween tween = MakeMotion(Any());
        // Each level down raises depth, so sequences lie at most three deep and the recursion
        // ends.
        if (Roll(3) == 0 && depth < 3) {
            Sequence sequence(Any());
            for (int i = Roll(5); i > 0; i--)
                sequence.Insert(Moment(), MakeTween(depth + 1)).Call(call_).Wait(Moment());
            sequence.Append(tween);
            tween = sequence;
        }
        if (Roll(3) == 0) tween.SetId(Roll(2) == 0 ? "a" : "b");
        // Gives -1 to 3, so that zero and a negative count occur too.
        if (Roll(4) == 0) tween.SetLoops(Roll(5) - 1);
        if (Roll(4) == 0) tween.SetDelay(Moment());
        if (Roll(4) == 0) tween.OnStep(call_);
        return tween.OnEnd(call_);
    }

    void Act() {
        Object& object = Any();
        // Fetched before anything else can act: Roll has no effect on the scene, so this still
        // holds when a case below uses it.
        const auto member = object.Get<Member>();
        const auto end = static_cast<TweenEnd>(Roll(3));
        switch (Roll(16)) {
            case 0:
            case 1:
            case 2:
                // The limit is looked at only before building, so one sequence may exceed 100. It
                // keeps the number from growing on and on.
                return Tween::Count() < 100 ? void(latest_ = MakeTween(0)) : void();
            case 3:
                return void(latest_.BeginAt(Tween::Overshoot()));
            case 4:
                // The latest tween may have ended or been killed long ago, and its handle must
                // still bear being used.
                return latest_.Kill(end);
            case 5:
                return Tween::Kill(Roll(2) == 0 ? TweenId("a") : TweenId(object), end);
            case 6:
                return objects_.size() < 100 ? void(objects_.emplace_back(&Object::Create("new", &object))) : void();
            case 7:
                return void(object.GetOrAdd<Member>());
            case 8:
                return object.SetActive(Roll(2) == 0);
            case 9:
                return object.SetParent(Roll(2) == 0 ? &Any() : nullptr);
            case 10:
                return Roll(3) == 0 ? object.Destroy() : Tween::DestroyAfter(object, Moment());
            case 11:
                return Roll(3) == 0 ? object.DestroyChildren() : object.MoveTo(Roll(3));
            case 12:
                return member != nullptr ? member->Destroy() : void();
            case 13:
                return member != nullptr ? member->SetEnabled(Roll(2) == 0) : void();
            case 14:
                // Leaves the scene in about one of 480 actions, 16 times 30, so that most scenes
                // live long enough to fill up.
                return Roll(30) == 0 ? World::Load("next") : ActFromInside();
            default:
                if (member == nullptr) return;
                // The coroutine gets at this through the lambda, which therefore has to live as
                // long as the routine does.
                member->Start(
                    [this]() -> Routine {
                        for (int i = 0; i < 3; i++) {
                            call_();
                            co_await Frames(Roll(3));
                            co_await EndOfFrame();
                        }
                    },
                    Roll(2) == 0 ? "named" : "");
        }
    }

    // The way from a Member to the running test, as its hooks take no arguments. SetUp sets it
    // before the first one is created.
    static inline SceneStressTest* now = nullptr;
    std::mt19937 random_;
    std::vector<Ref<Object>> objects_;
    Tween latest_;
    int depth_ = 0;
    // Copies of this go into tweens and keep a pointer to the test, so none of them may outlive
    // it.
    std::function<void()> call_ = [this] { ActFromInside(); };
};

TEST_F(SceneStressTest, SurvivesAnythingThatHooksAndCallbacksDo) {
    const LogCapture log;
    for (uint32_t seed = 0; seed < 40; seed++) {
        SCOPED_TRACE(seed);
        random_.seed(seed);
        World::SetSceneBuilder([this](std::string_view) { return Act(), true; });
        for (int frame = 0; frame < 100; frame++) {
            // Every tenth frame is six times as long as the others, so that several short motions,
            // loops or delays can run out within one step.
            FrameLoop::RunFrame(frame % 10 == 0 ? 0.1 : 1 / 60.0);
            while (objects_.size() < 20) objects_.emplace_back(&Object::Create("new", Roll(3) == 0 ? nullptr : &Any()));
            for (int i = 0; i < 4; i++) Act();
            // Drops references to destroyed objects, so that Any seldom needs more than a few
            // tries.
            std::erase_if(objects_, [](const Ref<Object>& object) { return !object; });
        }
        // Destroyed hooks may act even during this, so whatever they create or start has to go as
        // well. It comes before the counts, and routines get one more step before theirs.
        World::Clear();
        Routines::Step();
        EXPECT_EQ(Routines::Count(), 0);
        EXPECT_EQ(Tween::Count(), 0);
        EXPECT_TRUE(World::Roots().empty());
        // Tweens and the clock are shared by the whole process; resetting them keeps this from
        // reaching the next seed or another test.
        Tween::Reset();
    }
    Time::Reset();
}
