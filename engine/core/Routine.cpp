/*
 * Runs coroutines in steps, with a record for each started one that holds its outermost coroutine,
 * the innermost one and what that waits for. Begin takes the first step at once; then Step and
 * StepEndOfFrame go through the ids in starting order and resume what is due. A wait that is not
 * over at once goes through Suspend, which writes it into the record. An id that has outlived its
 * routine finds nothing, and a record whose code is running is only marked as stopped until that
 * code returns.
 */
#include "engine/core/Routine.h"

#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Time.h"

using routine_detail::Wait;

namespace {

constexpr double NearEnough = 0.0005;  // seconds that may be missing

// One started routine with all that it awaits.
struct Record {
    // Begins at 1, so the id 0 of an empty RoutineHandle matches no record.
    uint32_t generation = 1;
    bool isUsed = false;
    bool isBusy = false;     // its code is on the stack
    bool isStopped = false;  // while busy: it is freed as soon as its code returns

    std::function<Routine()> make;  // the coroutine uses what this has captured
    Routine routine{nullptr};
    Routine::Handle current;  // the innermost one, which waits
    std::string name;
    // Kept apart from owner: a Ref whose target is gone reads as none, and without this flag such
    // a routine would pass for one of the application.
    bool hasOwner = false;
    Ref<Handled> owner;

    Wait wait;
    int64_t dueFrame = 0;
    double dueTime = 0;
};

// Never freed: what is still running when the program ends may hold things that are gone by then.
std::vector<std::unique_ptr<Record>>& records = *new std::vector<std::unique_ptr<Record>>;
std::vector<uint32_t> freeSlots;
std::vector<uint64_t> order;  // as they were started
int64_t endedFrame = -1;      // whose end has been stepped

uint64_t IdOf(uint32_t slot) {
    return static_cast<uint64_t>(records[slot]->generation) << 32 | slot;
}

Record* Find(uint64_t id) {
    const auto slot = static_cast<uint32_t>(id);
    if (slot >= records.size()) return nullptr;
    Record& record = *records[slot];
    return record.isUsed && record.generation == id >> 32 ? &record : nullptr;
}

uint64_t Take(Handled* owner, std::string_view name) {
    if (freeSlots.empty()) {
        freeSlots.push_back(static_cast<uint32_t>(records.size()));
        records.push_back(std::make_unique<Record>());
    }
    const uint32_t slot = freeSlots.back();
    freeSlots.pop_back();
    Record& record = *records[slot];
    record.isUsed = true;
    record.name = name;
    record.hasOwner = owner != nullptr;
    record.owner = owner;
    order.push_back(IdOf(slot));
    return order.back();
}

void Free(uint64_t id) {
    Record& record = *Find(id);
    // What is destroyed here may start and stop others, and the coroutine goes before what it has captured.
    const auto make = std::exchange(record.make, nullptr);
    const Routine routine = std::exchange(record.routine, Routine(nullptr));
    // The slot is given back before the two locals above are destroyed, so a destructor that
    // starts a routine may already take this record.
    record.isUsed = false;
    record.isStopped = false;
    record.wait = {};
    ++record.generation;
    freeSlots.push_back(static_cast<uint32_t>(id));
}

void Stop(uint64_t id) {
    Record* record = Find(id);
    if (record == nullptr) return;
    if (record->isBusy)
        record->isStopped = true;
    else
        Free(id);
}

template <class Predicate>
void StopIf(Predicate&& isMeant) {
    for (size_t i = 0; i < order.size(); i++)
        if (const Record* record = Find(order[i]); record != nullptr && isMeant(*record)) Stop(order[i]);
}

bool MayRun(const Record& record) {
    return !record.isStopped && (!record.hasOwner || record.owner.Live() != nullptr);
}

void Resume(uint64_t id) {
    Record& record = *Find(id);
    record.isBusy = true;
    record.current.resume();
    record.isBusy = false;
    if (record.isStopped || record.current.done()) Free(id);
}

bool IsDue(Record& record) {
    if (Time::Frame() < record.dueFrame) return false;
    switch (record.wait.kind) {
        case Wait::Kind::Frames:
            return true;
        case Wait::Kind::Time:
            // A wait due at 10.05 is over in a frame at 10.0496, rather than a whole frame later.
            return Time::Now() + NearEnough >= record.dueTime;
        case Wait::Kind::Condition:
            return record.wait.test(record.wait.data);
        case Wait::Kind::End:
            return false;
    }
    return false;
}

}  // namespace

// --- The coroutine's side

Routine& Routine::operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
}

Routine::~Routine() {
    if (handle_ != nullptr) handle_.destroy();
}

std::coroutine_handle<> Routine::await_suspend(Handle awaiting) {
    promise_type& promise = handle_.promise();
    promise.awaiting = awaiting;
    promise.record = awaiting.promise().record;
    // The next steps go straight to the inner routine; the outer one stays suspended until Final
    // points current back to it.
    Find(promise.record)->current = handle_;
    return handle_;
}

void Routine::await_resume() const {
    if (handle_ != nullptr && handle_.promise().failure) std::rethrow_exception(handle_.promise().failure);
}

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(Handle handle) noexcept {
    const Handle awaiting = handle.promise().awaiting;
    // Nobody awaits the outermost one: control goes back to Resume, which sees that it is done and
    // frees it.
    if (awaiting == nullptr) return std::noop_coroutine();
    Find(handle.promise().record)->current = awaiting;
    return awaiting;
}

void Routine::promise_type::unhandled_exception() {
    failure = std::current_exception();
    // The awaiting routine gets the exception from await_resume, where it is thrown again and can
    // be caught.
    if (awaiting != nullptr) return;
    const std::string& name = Find(record)->name;
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& exception) {
        Log::Error("[Routine] {} ended: {}", name.empty() ? "A routine" : name, exception.what());
    } catch (...) {
        Log::Error("[Routine] {} ended by an unknown exception.", name.empty() ? "A routine" : name);
    }
}

void routine_detail::Suspend(Routine::Handle handle, const Wait& wait) {
    Record& record = *Find(handle.promise().record);
    record.wait = wait;
    // Every wait but that for this frame's end leads into a later frame.
    record.dueFrame = Time::Frame() + 1;
    if (wait.kind == Wait::Kind::Frames) record.dueFrame = Time::Frame() + static_cast<int64_t>(wait.value);
    if (wait.kind == Wait::Kind::Time) record.dueTime = Time::Now() + wait.value;
    // Once the end of this frame is being stepped, a new wait is for the end of the next one.
    // Otherwise StepEndOfFrame would resume a routine started during its loop within the same
    // frame.
    if (wait.kind == Wait::Kind::End && endedFrame != Time::Frame()) record.dueFrame = Time::Frame();
}

// --- The service

RoutineHandle Routines::StartFor(Handled* owner, std::function<Routine()> make, std::string_view name) {
    if (owner != nullptr && owner->HasEnded()) return {};
    // Comes before Take, or the new routine would match the name and be stopped too. A routine
    // that restarts itself this way is only marked, and runs on to its next wait.
    StopNamed(owner, name);
    const uint64_t id = Take(owner, name);
    Record& record = *Find(id);
    // Stored before it is called: a lambda's coroutine reaches the captures through the lambda,
    // which must stay in place from here on.
    record.make = std::move(make);
    return Begin(id, record.make());
}

RoutineHandle Routines::StartFor(Handled* owner, Routine routine, std::string_view name) {
    if (owner != nullptr && owner->HasEnded()) return {};
    StopNamed(owner, name);
    return Begin(Take(owner, name), std::move(routine));
}

void Routines::StopNamed(Handled* owner, std::string_view name) {
    if (name.empty()) return;
    StopIf([&](const Record& record) {
        return record.name == name && record.hasOwner == (owner != nullptr) && record.owner == owner;
    });
}

RoutineHandle Routines::Begin(uint64_t id, Routine routine) {
    Record& record = *Find(id);
    record.routine = std::move(routine);
    record.current = record.routine.handle_;
    if (record.current == nullptr) {
        Free(id);
        return {};
    }
    // The body has not begun yet, as initial_suspend holds it; its first wait looks up the record
    // by this number.
    record.current.promise().record = id;
    Resume(id);
    return RoutineHandle(id);
}

void Routines::StopEnded() {
    StopIf([](const Record& record) { return record.hasOwner && record.owner.Live() == nullptr; });
}

void Routines::Step() {
    // Those that are started meanwhile have taken their step of this frame.
    for (size_t i = 0; i < order.size(); i++) {
        const uint64_t id = order[i];
        Record* record = Find(id);
        if (record == nullptr || record->isBusy || !MayRun(*record)) continue;
        // The test of an Until lies in the coroutine's own frame. Should it stop this routine,
        // being busy keeps that frame alive until the test has returned.
        record->isBusy = true;
        const bool isDue = IsDue(*record);
        record->isBusy = false;
        if (record->isStopped)
            Free(id);
        else if (isDue)
            Resume(id);
    }
    // Used records have one id each in order, so a larger sum means stale ids: 4 ids and 2 free
    // slots for 5 records leave one to drop.
    if (order.size() + freeSlots.size() != records.size())
        std::erase_if(order, [](uint64_t id) { return Find(id) == nullptr; });
}

void Routines::StepEndOfFrame() {
    endedFrame = Time::Frame();
    for (size_t i = 0; i < order.size(); i++) {
        const Record* record = Find(order[i]);
        if (record != nullptr && !record->isBusy && record->wait.kind == Wait::Kind::End &&
            record->dueFrame <= endedFrame && MayRun(*record))
            Resume(order[i]);
    }
}

void Routines::Reset() {
    // A routine that some destructor starts meanwhile is stopped as well, since it joins the end
    // of order. A busy one goes when its code returns.
    StopIf([](const Record&) { return true; });
    endedFrame = -1;
}

// Leaves out those marked as stopped or with an ended owner, though they still hold their slots.
int Routines::Count() {
    return static_cast<int>(std::ranges::count_if(order, [](uint64_t id) {
        const Record* record = Find(id);
        return record != nullptr && MayRun(*record);
    }));
}

bool RoutineHandle::IsRunning() const {
    const Record* record = Find(id_);
    return record != nullptr && MayRun(*record);
}

void RoutineHandle::Stop() {
    ::Stop(id_);
}
