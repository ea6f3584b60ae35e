/*
 * Keeps a list of work for each start-up step and runs it in the order of steps and, within a
 * step, of adding. Run spreads the work over frames and waits until each piece calls its callback;
 * Do starts a step's work in one go. Lists and stopwatch are shared by the whole program without a
 * lock.
 */
#include "game/core/Startup.h"

#include <array>
#include <optional>

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/core/Stopwatch.h"
#include "engine/core/Time.h"

namespace {

struct Work {
    std::string message;
    std::function<void(Startup::Done)> run;
};

std::array<std::vector<Work>, static_cast<size_t>(Startup::Step::Count)> steps;
std::optional<Stopwatch> stopwatch;

// One piece of a step, as long as it takes. The flag is shared, because its work may outlive everyone who waits.
Routine Wait(Work work) {
    const auto isDone = std::make_shared<bool>(false);
    work.run([isDone] { *isDone = true; });
    co_await Until([&isDone] { return *isDone; });
    if (!work.message.empty()) Startup::PingStopwatch(work.message);
}

}  // namespace

void Startup::Add(Step step, std::string message, std::function<void()> work) {
    // Plain work is wrapped so that it reports its end as soon as it returns; both kinds then
    // share one list.
    AddWaiting(step, std::move(message), [work = std::move(work)](const Done& done) {
        work();
        done();
    });
}

void Startup::AddWaiting(Step step, std::string message, std::function<void(Done done)> work) {
    steps[static_cast<size_t>(step)].push_back({std::move(message), std::move(work)});
}

void Startup::Do(Step step) {
    // Nobody listens to this callback: work that ends later may still be going on afterwards, and
    // no message is logged.
    for (const Work& work : steps[static_cast<size_t>(step)]) work.run([] {});
}

Routine Startup::Run(Step first, Step last) {
    for (auto step = static_cast<size_t>(first); step <= static_cast<size_t>(last); ++step) {
        // Goes by index and asks for the size anew, because work added to this step meanwhile may
        // move the vector's elements.
        for (size_t i = 0; i < steps[step].size(); ++i) {
            co_await Wait(steps[step][i]);
            co_await NextFrame();
        }
    }
}

void Startup::RunNow() {
    // Has to name the last step before Count, or later ones would be left out.
    const RoutineHandle all = Routines::Start(Run(Step::Services, Step::CollectionRewards));
    while (all.IsRunning()) {
        Time::Advance(1.0 / Time::TargetRate());
        Background::Deliver();
        Routines::Step();
    }
}

void Startup::StartStopwatch() {
    stopwatch.emplace();
}

void Startup::KillStopwatch() {
    stopwatch.reset();
}

void Startup::PingStopwatch(std::string_view message) {
    if (!stopwatch) return;
    Log::Info("[GameInitialization] [{}] : {} ms.", message, stopwatch->Milliseconds());
    stopwatch->Restart();
}
