/*
 * Checks the life of objects and components: the order of their hooks, when they update, what
 * destroying does, and how the tree is kept and searched. Witness components write each hook into
 * one shared string, and the tests compare it with the exact sequence they expect. A frame helper
 * empties that string, runs a frame of 0.1 seconds and returns what was written. Destroying takes
 * effect in two steps: searches by name or type pass over the object at once, while its last hooks
 * run at the end of the frame.
 */
#include <gtest/gtest.h>

#include "engine/app/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

namespace {

// Shared by all witnesses and tests, so it has to be emptied before each sequence that is
// compared.
std::string written;

// Writes its name and the first letter of each hook that runs.
class Witness : public Component {
  public:
    std::string name;
    std::function<void()> onCreated, onUpdate, onDestroyed;

    void Write(const char* hook) { written += hook + name + " "; }
    void Created() override {
        Write("C");
        if (onCreated) onCreated();
    }
    void Started() override { Write("S"); }
    void Update() override {
        Write("U");
        if (onUpdate) onUpdate();
    }
    void Enabled() override { Write("E"); }
    void Disabled() override { Write("D"); }
    void Destroyed() override {
        Write("X");
        if (onDestroyed) onDestroyed();
    }
};

// A lower order updates sooner, whatever the age.
class Early : public Witness {
  public:
    static constexpr int UpdateOrder = -1;
};

class Quiet : public Component {};

// The object is switched off while the component is added, so that Created doesn't run before the
// name is set. On an active object this also disables and enables the witnesses it already has,
// which writes their hooks too.
template <class T = Witness>
T& AddWitness(Object& object, std::string name) {
    const bool wasActive = object.IsActive();
    object.SetActive(false);
    T& added = object.Add<T>();
    added.name = std::move(name);
    object.SetActive(wasActive);
    return added;
}

// Whatever was written before the call is lost, so hooks that run at once must be checked first.
std::string Frame() {
    written.clear();
    FrameLoop::RunFrame(0.1);
    return written;
}

}  // namespace

class ObjectTest : public testing::Test {
  protected:
    void SetUp() override {
        written.clear();
        Time::Reset();
    }
    void TearDown() override { World::Clear(); }
};

TEST_F(ObjectTest, RunsTheHooksInOrder) {
    Object& root = Object::CreateInactive("root");
    Object& child = Object::Create("child", &root);
    AddWitness(root, "a");
    Witness& b = AddWitness(child, "b");
    EXPECT_EQ(written, "");
    root.SetActive(true);
    // The whole tree is created before anything in it is enabled, parents before children. Started
    // follows in the next frame, and the first Update one frame later.
    EXPECT_EQ(written, "Ca Cb Ea Eb ");
    EXPECT_EQ(Frame(), "Sa Sb ");
    EXPECT_EQ(Frame(), "Ua Ub ");

    written.clear();
    b.SetEnabled(false);
    EXPECT_EQ(written, "Db ");
    root.SetActive(false);
    // Below an inactive parent this only takes effect once the parent is active again, so no hook
    // is written here.
    b.SetEnabled(true);
    EXPECT_EQ(written, "Db Da ");
    EXPECT_EQ(Frame(), "");
    root.SetActive(true);
    // Switching on again neither creates nor starts a second time.
    EXPECT_EQ(written, "Ea Eb ");
    EXPECT_EQ(Frame(), "Ua Ub ");
    root.Destroy();
    EXPECT_EQ(Frame(), "Da Db Xa Xb ");
}

TEST_F(ObjectTest, MaySwitchItselfOffOrDestroyItselfWhenCreated) {
    Object& sleeper = Object::CreateInactive("sleeper");
    AddWitness(sleeper, "a").onCreated = [&] { sleeper.SetActive(false); };
    AddWitness(sleeper, "b");
    sleeper.SetActive(true);
    // Once a has switched its object off, b isn't created and a isn't enabled. The next activation
    // goes on with b and doesn't create a again.
    EXPECT_EQ(written, "Ca ");
    EXPECT_EQ(Frame(), "");
    sleeper.SetActive(true);
    EXPECT_EQ(written, "Cb Ea Eb ");

    written.clear();
    Object& second = Object::CreateInactive("second");
    AddWitness(second, "c").onCreated = [&] { second.Destroy(); };
    AddWitness(second, "d");
    second.SetActive(true);
    EXPECT_EQ(written, "Cc ");
    // Only hooks with a counterpart run: c was created but never enabled, so it has no Disabled,
    // and d was never created, so it has no hook at all. Sa and Sb come from the sleeper.
    EXPECT_EQ(Frame(), "Sa Sb Xc ");
}

TEST_F(ObjectTest, UpdatesByOrderThenAge) {
    Object& first = Object::Create("first");
    AddWitness(first, "a");
    AddWitness(Object::Create("second"), "b");
    AddWitness<Early>(Object::Create("third"), "e");
    AddWitness(first, "c");
    Frame();
    first.MoveLast();
    // Neither the place in the tree nor the last activation counts: a was switched off and on
    // while c was added, after b, and still updates before b.
    EXPECT_EQ(Frame(), "Ue Ua Ub Uc ");
}

// What is activated during an update waits for the next frame, whether it is new or was there before.
TEST_F(ObjectTest, UpdatesInTheFrameAfterItsActivation) {
    Object& opener = Object::Create("opener");
    Object& menu = Object::Create("menu");
    Witness& a = AddWitness(opener, "a");
    AddWitness(menu, "m");
    Frame();
    menu.SetActive(false);
    a.onUpdate = [&] {
        a.onUpdate = nullptr;
        menu.SetActive(true);
        menu.SetActive(false);
        menu.SetActive(true);
        AddWitness(Object::Create("new"), "n");
    };
    // The new component is created, enabled and started within this frame, but like the menu's it
    // gets its first Update in the next.
    EXPECT_EQ(Frame(), "Ua Em Dm Em Cn En Sn ");
    EXPECT_EQ(Frame(), "Ua Um Un ");
}

TEST_F(ObjectTest, BeginsNothingOnceDestroyed) {
    Object& object = Object::Create("object");
    Object& child = Object::Create("child", &object);
    Witness& a = AddWitness(object, "a");
    AddWitness(child, "b");
    Frame();

    Ref<Object> ref = &object;
    Ref<Witness> childRef = child.Get<Witness>();
    a.onUpdate = [&] {
        // The routine waits for the next frame, by which time its component is gone, so the rest
        // of it must not run.
        a.Start([]() -> Routine {
            co_await NextFrame();
            written += "never ";
        });
        object.Destroy();
        // The running code still finds everything, and what it adds works.
        EXPECT_NE(object.Find("child"), nullptr);
        EXPECT_EQ(object.Collect<Witness>().size(), 2u);
        EXPECT_EQ(object.Get<Witness>(), &a);
        // Destroying the parent marks the children as well, although only the parent was named.
        EXPECT_TRUE(childRef->IsDestroyed());
        child.SetActive(false);
        AddWitness(Object::Create("late", &object), "l");
        // On a destroyed component a routine doesn't even run its first step.
        EXPECT_FALSE(a.Start([]() -> Routine {
                          written += "never ";
                          co_return;
                      }).IsRunning());
        // The reference holds until the object is really gone, but Live already treats it as
        // destroyed.
        EXPECT_TRUE(ref);
        EXPECT_FALSE(ref.Live());
    };
    // The child b has no Update, as its parent was destroyed earlier in the same frame. What was
    // added late is still created and enabled, and then gets its last hooks with the others: all
    // Disabled first, then all Destroyed.
    EXPECT_EQ(Frame(), "Ua Cl El Da Db Dl Xa Xb Xl ");
    EXPECT_FALSE(ref);
    EXPECT_EQ(childRef, nullptr);
    EXPECT_EQ(World::Roots().size(), 0u);
}

TEST_F(ObjectTest, DestroysComponentsAlone) {
    Object& object = Object::Create("object");
    Witness& a = AddWitness(object, "a");
    AddWitness(object, "b");
    Frame();
    written.clear();
    a.Destroy();
    // The destroyed component is passed over at once, though its hooks only run after the updates
    // of the next frame.
    EXPECT_EQ(object.Get<Witness>()->name, "b");
    EXPECT_FALSE(object.IsDestroyed());
    EXPECT_EQ(Frame(), "Ub Da Xa ");
    EXPECT_EQ(object.Components().size(), 1u);
}

TEST_F(ObjectTest, DestroysLaterInGameTimeAlsoWhenInactive) {
    Ref<Object> object = &Object::Create("object");
    Tween::DestroyAfter(AddWitness(*object, "a"), 0.2);
    Tween::DestroyAfter(*object, 0.35);
    // The timers must not depend on the object being active. Frames last 0.1, so the component
    // goes in the second and the object, due at 0.35, in the fourth.
    object->SetActive(false);
    Frame();
    EXPECT_NE(object->Get<Witness>(), nullptr);
    Frame();
    EXPECT_EQ(object->Get<Witness>(), nullptr);
    Frame();
    EXPECT_TRUE(object);
    Frame();
    EXPECT_FALSE(object);
}

TEST_F(ObjectTest, DetachesWhatIsDestroyedAtOnce) {
    Object& list = Object::Create("list");
    for (int i = 0; i < 3; i++) AddWitness(Object::Create("row", &list), std::to_string(i));
    Ref<Object> last = list.Child(2);
    written.clear();
    last->DetachAndDestroy();
    // Moving a detached object must not bring it back into the list or among the roots.
    last->MoveFirst();
    EXPECT_EQ(list.ChildCount(), 2);
    list.DestroyChildren();
    EXPECT_EQ(list.ChildCount(), 0);
    EXPECT_EQ(World::Roots().size(), 1u);
    // The hooks follow the order of destruction, so the detached row comes first.
    EXPECT_EQ(Frame(), "D2 D0 D1 X2 X0 X1 ");
    EXPECT_FALSE(last);
}

// What the last hooks do to the tree neither breaks it nor runs a hook twice.
TEST_F(ObjectTest, LastHooksMayChangeTheTree) {
    Object& object = Object::Create("object");
    Object& child = Object::Create("child", &object);
    Object& sibling = Object::Create("sibling");
    Witness& a = AddWitness(object, "a");
    AddWitness(child, "b");
    AddWitness(sibling, "s");
    Frame();
    a.onDestroyed = [&] {
        child.Detach();
        AddWitness(Object::Create("late", &object), "l");
        sibling.Destroy();
    };
    object.Destroy();
    // The detached child still gets its last hook just once, the late witness gets none, and the
    // sibling, destroyed from within a last hook, goes in the same frame.
    EXPECT_EQ(Frame(), "Us Da Db Xa Xb Ds Xs ");
    EXPECT_EQ(World::Roots().size(), 0u);
}

TEST_F(ObjectTest, KeepsAnOrderedTree) {
    Object& root = Object::Create("root");
    for (const char* name : {"a", "b", "c"}) Object::Create(name, &root);
    const auto order = [&] {
        std::string names;
        for (const Object* child : root.Children()) names += child->Name();
        return names;
    };
    root.Find("a")->MoveLast();
    EXPECT_EQ(order(), "bca");
    root.Find("a")->MoveFirst();
    // An index beyond the end means the last place.
    root.Find("b")->MoveTo(99);
    EXPECT_EQ(order(), "acb");
    EXPECT_EQ(root.Find("c")->Index(), 1);

    Object& deep = Object::Create("deep", root.Find("c"));
    Object::Create("leaf", &deep).SetActive(false);
    EXPECT_EQ(root.Find("c/deep/leaf"), root.FindDeep("leaf"));
    EXPECT_NE(root.FindDeep("leaf"), nullptr);
    EXPECT_EQ(root.Find("c/none/leaf"), nullptr);
    EXPECT_EQ(root.Child(3), nullptr);

    LogCapture log;
    // An object can't go below its own descendant, as that would close a circle. The call logs an
    // error and leaves the tree as it was.
    root.SetParent(&deep);
    EXPECT_EQ(log.Count(Log::Level::Error), 1);
    EXPECT_EQ(root.Parent(), nullptr);

    root.Find("a")->Destroy();
    Object& again = Object::Create("a", &root);
    // The destroyed child of the same name is still waiting for the end of the frame, but it is no
    // longer found.
    EXPECT_EQ(root.Find("a"), &again);
}

TEST_F(ObjectTest, CollectsByTypeAndState) {
    Object& root = Object::Create("root");
    Object& off = Object::Create("off", &root);
    root.Add<Quiet>();
    off.Add<Quiet>();
    Object::Create("leaf", &off).Add<Quiet>();
    off.SetActive(false);
    EXPECT_EQ(root.Collect<Quiet>().size(), 3u);
    // The leaf is switched on itself, but counts as inactive below its inactive parent.
    EXPECT_EQ(root.Collect<Quiet>(Object::Which::Active).size(), 1u);
    // The search begins at the object itself, not at its parent.
    EXPECT_EQ(off.Child(0)->GetInParents<Quiet>(), off.Child(0)->Get<Quiet>());
    EXPECT_EQ(off.GetInParents<Witness>(), nullptr);
    EXPECT_EQ(&off.GetOrAdd<Quiet>(), off.Get<Quiet>());
    // Without an argument the world collects only what is active, whereas an object's own Collect
    // above includes the inactive.
    EXPECT_EQ(World::Collect<Quiet>().size(), 1u);
    EXPECT_EQ(World::Collect<Component>(Object::Which::All).size(), 3u);
}
