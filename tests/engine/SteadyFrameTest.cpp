/*
 * Counts the allocations of the whole program by replacing the global operator new, then runs a
 * scene full of endless tweens, sequences and routines. After a warm-up, a further hundred frames
 * must leave the counter where it was.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "engine/app/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

namespace {

std::atomic<int64_t> allocations = 0;

// Moves itself in each frame and keeps a routine waiting again and again, so both kinds of
// per-frame work are measured.
class Walker : public Component {
  public:
    void Started() override {
        Start([]() -> Routine {
            for (;;) co_await Seconds(0.05);
        });
    }
    void Update() override { Rect().SetX(Rect().Position().x + 1); }
};

}  // namespace

// A request for nothing still asks for one byte, because malloc(0) may return null, which would
// look like a failure.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size > 0 ? size : 1);
}
void* operator new(std::size_t size) {
    // Goes through the counting version, so an allocation is counted once whichever form was
    // called.
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
// Not inlined: the compiler would take `free` after `new` for a mistake.
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}

// A frame in which things only go on takes no memory, whatever moves in it.
TEST(SteadyFrameTest, AllocatesNothing) {
    Time::Reset();
    Object& canvas = Object::Create("canvas");
    canvas.Add<Canvas>();
    for (int i = 0; i < 50; i++) {
        Object& object = Object::Create("object", &canvas);
        object.Add<Image>();
        Walker& walker = object.Add<Walker>();
        Tween::MoveY(object, 100, 0.3).SetLoops(-1);
        Tween::Shake(object, 0.3, {}).SetLoops(-1);
        Sequence(walker)
            .Append(Tween::Scale(object, 2, 0.1))
            .Call([] {})
            .Append(Tween::Scale(object, 1, 0.1))
            .SetLoops(-1);
    }
    // About 1.7 seconds, in which even the longest loop of 0.3 seconds comes round several times
    // and buffers can grow to the size they keep.
    for (int i = 0; i < 100; i++) FrameLoop::RunFrame(1 / 60.0);
    const int64_t before = allocations;
    for (int i = 0; i < 100; i++) FrameLoop::RunFrame(1 / 60.0);
    EXPECT_EQ(allocations - before, 0);
    Tween::Reset();
    World::Clear();
}
