#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/core/Ref.h"

// The one pool of worker threads. `work` runs on a worker; `then` gets its result on the main thread at the beginning
// of a later frame, never inside the call, exactly once, also when the work failed with an exception (which gives one
// error line and a default result). In scripted runs a frame waits for all that earlier frames asked for and takes the
// answers in the order of the requests, so a run is repeatable.
class Background {
  public:
    template <class Work, class Then>
    static void Run(Work work, Then then) {
        RunFor(nullptr, false, std::move(work), std::move(then));
    }
    // The answer is dropped when the owner is gone by then, or begins nothing new.
    template <class Work, class Then>
    static void RunFor(Handled& owner, Work work, Then then) {
        RunFor(&owner, true, std::move(work), std::move(then));
    }

    // Spreads `count` pieces of work over the pool and this thread, and returns when all are done.
    static void ForEach(int count, const std::function<void(int)>& work);

    // Pieces of work that the pool does meanwhile. Whoever needs them sooner does the rest himself.
    class Batch {
      public:
        enum class Start { AtOnce, WhenNeeded };  // the latter leaves all to whoever calls Finish, if anybody does

        Batch() = default;  // has nothing to do
        // From any thread. The work goes on when the batch is dropped, so it owns what it touches.
        Batch(int count, std::function<void(int)> work, Start start = Start::AtOnce);
        // Has the pool take up what was left for later.
        void Begin() const;
        bool HasBegun() const;
        bool IsDone() const;
        // Returns when all are done, and throws what one of them has thrown.
        void Finish() const;

      private:
        struct State;
        std::shared_ptr<State> state_;
    };

    // Has a worker let go of it, when there are any: giving much memory back to the system takes milliseconds.
    static void Discard(std::shared_ptr<const void> large);

    // Hands out the answers that have come. Called by the frame loop in its second step.
    static void Deliver();
    static bool IsIdle();
    // Repeatable order of answers, each frame waiting for the earlier ones' requests.
    static void SetScripted(bool scripted);
    // Waits for the workers; answers that have not been taken are dropped.
    static void Shutdown();

  private:
    // `work` returns the answer, ready to be called on the main thread.
    static void Enqueue(Handled* owner, bool owned, std::function<std::function<void()>()> work,
                        std::function<void()> onFailure);

    template <class Work, class Then>
    static void RunFor(Handled* owner, bool owned, Work work, Then then) {
        using Result = std::invoke_result_t<Work>;
        auto shared = std::make_shared<Then>(std::move(then));
        if constexpr (std::is_void_v<Result>) {
            Enqueue(
                owner, owned,
                [work = std::move(work), shared]() mutable -> std::function<void()> {
                    work();
                    return [shared] { (*shared)(); };
                },
                [shared] { (*shared)(); });
        } else {
            Enqueue(
                owner, owned,
                [work = std::move(work), shared]() mutable -> std::function<void()> {
                    auto result = std::make_shared<Result>(work());
                    return [shared, result] { (*shared)(std::move(*result)); };
                },
                [shared] { (*shared)(Result{}); });
        }
    }
};
