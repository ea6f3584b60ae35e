#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/Ref.h"

// Work that goes on over several frames, written as one function:
//
//     Routine UINotice::ShowAndLeave() {
//         Show();
//         co_await Seconds(2);
//         co_await Until([this] { return closed; });
//         Leave();
//     }
//
// The first step runs inside the call that starts it; "wait a frame" always leads into the next frame. A routine can
// await another (`co_await Other();`). It belongs to a component and ends before that component is destroyed, or to the
// application; deactivating an object stops nothing. An application's routine reaches scene objects through Ref only.
//
// g++ 12 destroys temporaries inside a co_await expression twice, so nothing that owns memory may stand there:
//
//     co_await Until([name] { return Has(name); });   // wrong: the copied string is freed twice
//     co_await Until([&name] { return Has(name); });  // right: the routine's frame keeps it alive
//
// Likewise parameters are taken by value, a lambda with captures is handed to Start uncalled, and no braced list holds
// a co_await.
class [[nodiscard]] Routine {
  public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle) : handle_(handle) {}
    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept;
    ~Routine();

    // Awaiting a routine runs it to its end as a part of the awaiting one.
    bool await_ready() const { return handle_ == nullptr || handle_.done(); }
    std::coroutine_handle<> await_suspend(Handle awaiting);
    void await_resume() const;

  private:
    friend class Routines;
    Handle handle_;
};

// Tells whether a started routine still runs, and stops it.
class RoutineHandle {
  public:
    RoutineHandle() = default;
    bool IsRunning() const;
    void Stop();

  private:
    friend class Routines;
    explicit RoutineHandle(uint64_t id) : id_(id) {}
    uint64_t id_ = 0;
};

// Steps all routines. Components start theirs through Component::Start, the application through here.
class Routines {
  public:
    // Starts a routine of the application. Starting one under a name stops the routine of that name and owner.
    template <class F>
    requires std::is_invocable_r_v<Routine, F>
    static RoutineHandle Start(F make, std::string_view name = "") {
        return StartFor(nullptr, std::function<Routine()>(std::move(make)), name);
    }
    static RoutineHandle Start(Routine routine, std::string_view name = "") {
        return StartFor(nullptr, std::move(routine), name);
    }

    static RoutineHandle StartFor(Handled* owner, std::function<Routine()> make, std::string_view name);
    static RoutineHandle StartFor(Handled* owner, Routine routine, std::string_view name);
    // Frees those whose owners have ended. They take no step anyway.
    static void StopEnded();

    // One step each, none twice in a frame; then those that wait for the end of the frame. Called by the frame loop.
    static void Step();
    static void StepEndOfFrame();
    static void Reset();
    static int Count();

  private:
    static void StopNamed(Handled* owner, std::string_view name);
    static RoutineHandle Begin(uint64_t id, Routine routine);
};

namespace routine_detail {
struct Wait {
    enum class Kind { Frames, Time, End, Condition };
    Kind kind = Kind::Frames;
    double value = 0;
    bool (*test)(void*) = nullptr;
    void* data = nullptr;
};
void Suspend(Routine::Handle handle, const Wait& wait);
}  // namespace routine_detail

struct Routine::promise_type {
    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle handle) noexcept;
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void return_void() {}
    // An exception reaches the awaiting routine; when nobody awaits this one, it ends with an error line.
    void unhandled_exception();

    Handle awaiting;      // who awaits this routine
    uint64_t record = 0;  // the started routine that this one is a part of
    std::exception_ptr failure;
};

// `co_await NextFrame();`, `co_await Frames(3);`
struct Frames {
    explicit Frames(int count) : count(count) {}
    int count;
    bool await_ready() const { return count <= 0; }
    void await_suspend(Routine::Handle handle) const {
        routine_detail::Wait wait;
        wait.value = count;
        routine_detail::Suspend(handle, wait);
    }
    void await_resume() const {}
};
inline Frames NextFrame() {
    return Frames(1);
}

// `co_await Seconds(0.5f);` in game time; 0 or less still waits for the next frame.
struct Seconds {
    explicit Seconds(double seconds) : seconds(seconds) {}
    double seconds;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle handle) const {
        routine_detail::Wait wait;
        wait.kind = routine_detail::Wait::Kind::Time;
        wait.value = seconds;
        routine_detail::Suspend(handle, wait);
    }
    void await_resume() const {}
};

// `co_await EndOfFrame();` goes on after everything else of this frame, before it is drawn.
struct EndOfFrame {
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle handle) const {
        routine_detail::Wait wait;
        wait.kind = routine_detail::Wait::Kind::End;
        routine_detail::Suspend(handle, wait);
    }
    void await_resume() const {}
};

// `co_await Until([this] { return ready; });` is tested at once, then once a frame. Captures are `this`, a Ref or
// locals by reference: the test may own nothing.
template <class F>
struct Until {
    static_assert(std::is_trivially_destructible_v<F>, "capture `this`, a Ref or locals by reference");
    explicit Until(F test) : test(test) {}
    F test;
    bool await_ready() { return test(); }
    void await_suspend(Routine::Handle handle) {
        routine_detail::Wait wait;
        wait.kind = routine_detail::Wait::Kind::Condition;
        wait.test = [](void* data) { return static_cast<bool>((*static_cast<F*>(data))()); };
        wait.data = &test;
        routine_detail::Suspend(handle, wait);
    }
    void await_resume() const {}
};
