/*
 * Runs tweens as nodes that wait in a heap of moments, ordered by time and then by serial. Step
 * starts what was made, advances the clock, runs all that is due, drops what lost its owner or
 * target, and then has the values in between written. A sequence starts its own parts, one after
 * the other. A ticket that no longer matches voids a queued moment, and a raised generation voids
 * a handle. Begin and Kill can run one node ahead of the others, with a queue of its own.
 */
#include "engine/tween/TweenService.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Log.h"

namespace {

// A quarter of the range, so that a start time can still be added to it without overflow.
constexpr Micros Forever = std::numeric_limits<Micros>::max() / 4;
constexpr Micros NearEnough = 499;     // what may be missing for a moment to count as reached
// Without it an endless loop of length 0 would end and begin again within one call for ever.
constexpr Micros ShortestLoop = 1000;  // of something endless
// Set in a moment's serial, it puts the moment behind the value ends of the same time, so
// callbacks find those values in place.
constexpr uint64_t AfterValues = 1ull << 63;

Micros Later(Micros time, Micros length) {
    return length >= Forever ? Forever : time + length;
}

double ToSeconds(Micros time) {
    return time >= Forever ? std::numeric_limits<double>::infinity() : static_cast<double>(time) / 1e6;
}

}  // namespace

TweenService& TweenService::Get() {
    // Never freed, since what it holds may use anything.
    static auto* service = new TweenService;
    return *service;
}

// Index 0 is taken, as 0 means no parent, no handle and, in MotionList, the end of a chain.
TweenService::TweenService() {
    nodes_.emplace_back();
    ids_.emplace_back();
}

Micros TweenService::ToMicros(double seconds) {
    // Negative input and NaN give 0; the cap of 1e15, some 31 years, stays well below Forever.
    return seconds > 0 ? static_cast<Micros>(std::min(std::round(seconds * 1e6), 1e15)) : 0;
}

// --- Nodes

uint64_t TweenService::HandleOf(uint32_t index) const {
    // Generation 3 at index 5 gives 3 * 2^32 + 5; once the place is cleared, that handle no longer
    // matches.
    return static_cast<uint64_t>(nodes_[index].generation) << 32 | index;
}

TweenService::Node* TweenService::Find(uint64_t handle) {
    const auto index = static_cast<uint32_t>(handle);
    if (index == 0 || index >= nodes_.size() || HandleOf(index) != handle) return nullptr;
    return &nodes_[index];
}

// nodes_ and ids_ grow together and share the index. Node references are held across user
// callbacks, which may come back here, so growing must not move existing nodes.
uint64_t TweenService::Make(Kind kind, double seconds, Handled* owner) {
    if (free_.empty()) {
        free_.push_back(static_cast<uint32_t>(nodes_.size()));
        nodes_.emplace_back();
        ids_.emplace_back();
    }
    const uint32_t index = free_.back();
    free_.pop_back();
    Node& node = nodes_[index];
    node.kind = kind;
    node.parent = 0;
    node.length = ToMicros(seconds);
    node.serial = ++serial_;
    node.hasOwner = owner != nullptr;
    node.owner = owner;
    made_.push_back(HandleOf(index));
    return made_.back();
}

void TweenService::Insert(uint64_t sequenceHandle, Micros at, uint64_t tweenHandle) {
    Node* sequence = Find(sequenceHandle);
    Node* tween = Find(tweenHandle);
    if (tween == nullptr) return;
    const auto index = static_cast<uint32_t>(tweenHandle);
    // Otherwise it would start alone at the next step.
    if (sequence == nullptr) return Drop(index);
    // IsWithin also refuses a sequence put into itself or into one of its own parts.
    if (tween->parent != 0 || tween->state != State::Made ||
        IsWithin(static_cast<uint32_t>(sequenceHandle), tweenHandle))
        return Log::Error("[Tween] Only what has not begun yet can become a part of a sequence.");

    tween->parent = static_cast<uint32_t>(sequenceHandle);
    tween->at = at;
    tween->serial = ++serial_;
    // Items before next have begun and keep their places. Equal times go behind one another: with
    // items at 0, 1 and 1, a new one at 1 comes last.
    const auto place =
        std::upper_bound(sequence->items.begin() + static_cast<std::ptrdiff_t>(sequence->next), sequence->items.end(),
                         at, [this](Micros time, uint32_t item) { return time < nodes_[item].at; });
    sequence->items.insert(place, index);
    Stretch(tween->parent, Later(at, TotalLength(*tween)));
}

// Those around it have to last as long, and to end after all that is in them.
void TweenService::Stretch(uint32_t sequence, Micros length) {
    Node& node = nodes_[sequence];
    // The new serial lets it end after its parts at an equal time. A running one is queued again,
    // as its end or its next item may have changed.
    node.serial = ++serial_;
    node.length = std::max(node.length, length);
    if (node.state == State::Running) QueueLoop(sequence);
    if (node.parent != 0) Stretch(node.parent, Later(node.at, TotalLength(node)));
}

void TweenService::Lengthen(uint64_t sequence, Micros by) {
    if (const Node* node = Find(sequence)) Stretch(static_cast<uint32_t>(sequence), Later(node->length, by));
}

void TweenService::SetMotion(uint64_t handle, Handled& target, const MotionPlan& plan) {
    Node& node = *Find(handle);
    node.motion = plan;
    node.motion.target = &target;
    ids_[static_cast<uint32_t>(handle)].target = target;
}

void TweenService::SetId(uint64_t handle, TweenId id) {
    if (Find(handle) != nullptr) ids_[static_cast<uint32_t>(handle)].own = id;
}

void TweenService::SetOnStep(uint64_t handle, std::function<void()> call) {
    Node* node = Find(handle);
    if (node == nullptr) return;
    node->onStep = std::move(call);
    if (node->state == State::Running) AddStepping(static_cast<uint32_t>(handle));
}

bool TweenService::IsWithin(uint32_t index, uint64_t root) const {
    while (index != 0 && HandleOf(index) != root) index = nodes_[index].parent;
    return index != 0;
}

// Ends it without a word; a part of a sequence leaves an empty place there.
void TweenService::Drop(uint32_t index) {
    // The index of a part must stay reserved, because its sequence still lists it and would
    // otherwise start whatever node came to reuse it.
    if (nodes_[index].parent == 0)
        Free(index);
    else
        Clear(index);
}

void TweenService::Free(uint32_t index) {
    Clear(index);
    free_.push_back(index);
}

void TweenService::Clear(uint32_t index) {
    Node& node = nodes_[index];
    // Before the node is emptied, since Leave needs its plan to unlink the motion.
    if (node.kind == Kind::Motion && node.state == State::Running) motions_.Leave(index, node.motion);
    // What it holds is freed last, since that may call back into here.
    const Node old = std::exchange(node, Node());
    // Raised so that old handles and queued moments stop matching; the parent stays for the empty
    // place.
    node.generation = old.generation + 1;
    node.ticket = old.ticket + 1;
    node.parent = old.parent;
    ids_[index] = {};
    for (const uint32_t item : old.items) Free(item);
}

// --- What is due

TweenService::Ahead* TweenService::AheadOf(uint32_t index) const {
    Ahead* ahead = ahead_;
    while (ahead != nullptr && !IsWithin(index, ahead->root)) ahead = ahead->outer;
    return ahead;
}

void TweenService::Queue(uint32_t index, Act act, Micros time) {
    const Node& node = nodes_[index];
    const bool endsValue = act == Act::End && (node.kind == Kind::Motion || node.kind == Kind::Value);
    // A sequence waits with the serial of its next item, which gives equal times the order of
    // insertion across sequences.
    const uint64_t serial = act == Act::Next ? nodes_[node.items[node.next]].serial : node.serial;
    Push({time, endsValue ? serial : serial | AfterValues, index, node.ticket, act});
}

void TweenService::Push(const Moment& moment) {
    Ahead* ahead = AheadOf(moment.node);
    std::vector<Moment>& queue = ahead != nullptr ? ahead->queue : queue_;
    queue.push_back(moment);
    std::push_heap(queue.begin(), queue.end(), std::greater());
}

void TweenService::QueueLoop(uint32_t index) {
    Node& node = nodes_[index];
    // Voids the moments queued before. One item at a time is enough, as the items are sorted by
    // time.
    ++node.ticket;
    if (node.next < node.items.size()) Queue(index, Act::Next, node.start + nodes_[node.items[node.next]].at);
    Queue(index, Act::End, Later(node.start, LoopLength(node)));
}

// Everything that a node and its parts wait for, once more, so that it comes into the queue which now counts for them.
void TweenService::QueueAgain(uint32_t index) {
    Node& node = nodes_[index];
    if (node.state == State::Running) {
        QueueLoop(index);
        for (size_t i = 0; i < node.next; i++) QueueAgain(node.items[i]);
    } else if (node.state == State::Waiting || node.state == State::Closing) {
        ++node.ticket;
        const bool waits = node.state == State::Waiting;
        Queue(index, waits ? Act::Begin : Act::Close, waits ? node.begun + node.delay : node.start);
    }
}

void TweenService::RunUntil(std::vector<Moment>& queue, Micros time) {
    while (!queue.empty() && queue.front().time <= time) {
        // Copied and popped first, since Do may push into this same queue.
        const Moment moment = queue.front();
        std::pop_heap(queue.begin(), queue.end(), std::greater());
        queue.pop_back();
        if (nodes_[moment.node].ticket == moment.ticket) Do(moment);
    }
}

// Gives one node a private queue, runs it up to `until`, and hands the rest back outside. Begin
// stops at the start time, so just what is due right there happens; Kill goes to Forever. Each
// entry links to the outer one, so callbacks may nest such runs.
void TweenService::RunAhead(uint32_t index, Micros start, Micros until, bool isLast, bool calls) {
    Ahead ahead{HandleOf(index), isLast, calls, {}, ahead_};
    ahead_ = &ahead;
    if (nodes_[index].state == State::Made)
        Start(index, start);
    else
        QueueAgain(index);
    RunUntil(ahead.queue, until);
    // Taken off first, or Push would return the moments to the same queue.
    ahead_ = ahead.outer;
    for (const Moment& moment : ahead.queue)
        if (nodes_[moment.node].ticket == moment.ticket) Push(moment);
}

void TweenService::Do(const Moment& moment) {
    if (DropIfEnded(moment.node)) return;
    // Kept for Overshoot and restored after, since a callback may run another tween ahead.
    const Micros outer = std::exchange(dueAt_, moment.time);
    switch (moment.act) {
        case Act::Begin:
            BeginLoops(moment.node, moment.time);
            break;
        case Act::Next:
            BeginNextItem(moment.node);
            break;
        case Act::End:
            EndLoop(moment.node, moment.time);
            break;
        case Act::Close:
            Close(moment.node);
            break;
    }
    dueAt_ = outer;
}

void TweenService::PurgeQueue() {
    // Void moments far in the future would otherwise pile up; the threshold keeps the sweep rare.
    if (queue_.size() < 64 + 4 * nodes_.size()) return;
    std::erase_if(queue_, [this](const Moment& moment) { return nodes_[moment.node].ticket != moment.ticket; });
    std::make_heap(queue_.begin(), queue_.end(), std::greater());
}

// --- A node's life

void TweenService::Start(uint32_t index, Micros time) {
    Node& node = nodes_[index];
    node.begun = time;
    node.state = State::Waiting;
    // Those that stand alone wait for their turn among all that is due.
    if (node.delay > 0 || (node.parent == 0 && node.kind != Kind::Sequence))
        Queue(index, Act::Begin, time + node.delay);
    else
        BeginLoops(index, time);
}

void TweenService::BeginLoops(uint32_t index, Micros time) {
    Node& node = nodes_[index];
    const uint64_t handle = HandleOf(index);
    node.loop = 0;
    if (node.kind == Kind::Motion) {
        MotionPace pace = PaceOf(index);
        pace.start = time;
        motions_.Begin(index, node.motion, pace);
    }
    node.state = State::Running;
    if (node.kind == Kind::Value && node.value->get) {
        const uint32_t ticket = node.ticket;
        // The getter is held here while it runs, since it may kill this very tween. It is put back
        // for the next round of a sequence before a changed ticket ends this call.
        auto get = std::exchange(node.value->get, nullptr);
        const float from = get();
        if (Find(handle) == nullptr) return;
        node.value->get = std::move(get);
        node.value->from = from;
        if (node.ticket != ticket) return;
    }
    if (node.value != nullptr || node.onStep) AddStepping(index);
    BeginLoop(index, time);
}

void TweenService::BeginLoop(uint32_t index, Micros time) {
    Node& node = nodes_[index];
    node.start = time;
    node.next = 0;
    if (node.kind == Kind::Sequence)
        QueueLoop(index);
    else if (const Micros length = LoopLength(node); length > 0)
        Queue(index, Act::End, time + length);
    else
        EndLoop(index, time);
}

void TweenService::BeginNextItem(uint32_t index) {
    Node& node = nodes_[index];
    const uint32_t item = node.items[node.next++];
    // Queued before the item starts, since starting may call user code that ends this sequence.
    if (node.next < node.items.size()) Queue(index, Act::Next, node.start + nodes_[node.items[node.next]].at);
    if (nodes_[item].kind == Kind::Free || DropIfEnded(item)) return;
    Stop(item);
    // Counted from the loop's start and not from the frame, so late frames cause no drift.
    Start(item, node.start + nodes_[item].at);
}

// A part may still be under way when its sequence begins anew ahead of time.
void TweenService::Stop(uint32_t index) {
    Node& node = nodes_[index];
    if (node.kind == Kind::Motion && node.state == State::Running) motions_.Leave(index, node.motion);
    node.state = State::Made;
    ++node.ticket;
    for (const uint32_t item : node.items) Stop(item);
}

void TweenService::EndLoop(uint32_t index, Micros time) {
    Node& node = nodes_[index];
    // A timer calls in every loop. False means that the callback has ended or rescheduled the
    // node, and nothing here may touch it any more.
    if (node.kind == Kind::Timer && !Call(index, &Node::call)) return;
    if (Repeats(index)) {
        ++node.loop;
        if (node.kind == Kind::Motion) motions_.Repeat(index, time);
        // The next loop begins when this one was due: a 0.1 s timer calls three times in a frame
        // of 0.35 s.
        return BeginLoop(index, time);
    }
    if (node.kind == Kind::Value && !SetValue(index, 1)) return;
    if (node.kind == Kind::Motion) motions_.Finish(index, node.motion);
    node.state = State::Closing;
    // From here on the closing time, which QueueAgain reads if the node is finished ahead.
    node.start = time;
    if (!Call(index, &Node::onStep)) return;
    // Values that end at this moment do so before anything is called.
    if (node.onEnd && LoopLength(node) > 0 && (node.kind == Kind::Motion || node.kind == Kind::Value))
        Queue(index, Act::Close, time);
    else
        Close(index);
}

void TweenService::Close(uint32_t index) {
    Node& node = nodes_[index];
    node.state = State::Ended;
    // Stays in place, since its sequence may loop and start it again.
    if (node.parent != 0) {
        Call(index, &Node::onEnd);
        return;
    }
    // It is over before anybody hears of it, so that the same can be started anew.
    const Ahead* ahead = AheadOf(index);
    // Settled before Free, after which the run ahead would no longer recognise the node.
    const bool calls = ahead == nullptr || ahead->calls;
    const auto onEnd = std::exchange(node.onEnd, nullptr);
    Free(index);
    if (calls && onEnd) onEnd();
}

bool TweenService::Repeats(uint32_t index) const {
    const Node& node = nodes_[index];
    const bool isEndless = node.loops < 0 || node.length >= Forever;
    // While being finished, an endless node ends with its present loop; a counted one still runs
    // all its loops.
    if (const Ahead* ahead = AheadOf(index); isEndless && ahead != nullptr && ahead->isLast) return false;
    return node.loops < 0 || node.loop + 1 < node.loops;
}

MotionPace TweenService::PaceOf(uint32_t index) const {
    MotionPace pace;
    pace.length = nodes_[index].length;
    bool hasEase = false;
    // The nearest ease wins: InQuad on a tween inside a Linear sequence stays InQuad. Snapping
    // holds if any node on the way up asks for it.
    for (uint32_t at = index; at != 0; at = nodes_[at].parent) {
        const Node& node = nodes_[at];
        if (node.hasEase && !hasEase) pace.ease = node.ease;
        hasEase |= node.hasEase;
        pace.snaps |= node.snaps;
    }
    return pace;
}

Micros TweenService::LoopLength(const Node& node) const {
    return node.loops < 0 ? std::max(node.length, ShortestLoop) : node.length;
}

Micros TweenService::TotalLength(const Node& node) const {
    if (node.loops < 0 || node.length >= Forever) return Forever;
    // The delay counts once: 0.5 s and three loops of 1 s make 3.5 s.
    return node.delay + node.length * std::max(node.loops, 1);
}

// --- Those whose owners or targets have ended

bool TweenService::HasEnded(const Node& node) {
    return (node.hasOwner && node.owner.Live() == nullptr) ||
           (node.kind == Kind::Motion && node.motion.target.Live() == nullptr);
}

bool TweenService::DropIfEnded(uint32_t index) {
    // The outermost ended node is dropped, which takes all its parts along.
    uint32_t ended = 0;
    for (uint32_t at = index; at != 0; at = nodes_[at].parent)
        if (HasEnded(nodes_[at])) ended = at;
    if (ended != 0) Drop(ended);
    return ended != 0;
}

void TweenService::DropEnded() {
    // Nodes are searched just when the count of endings has moved. Dropping may free captured
    // objects and end more, hence the loop.
    while (endings_ != HandleTable::Endings()) {
        endings_ = HandleTable::Endings();
        for (uint32_t i = 1; i < nodes_.size(); i++)
            if (nodes_[i].kind != Kind::Free && HasEnded(nodes_[i])) Drop(i);
    }
}

// --- Calls into user code

bool TweenService::Call(uint32_t index, std::function<void()> Node::*function) {
    Node& node = nodes_[index];
    const Ahead* ahead = AheadOf(index);
    if (!(node.*function) || (ahead != nullptr && !ahead->calls)) return true;
    const uint64_t handle = HandleOf(index);
    const uint32_t ticket = node.ticket;
    // Moved out, so that the function outlives the node it may kill and cannot be entered again
    // from within. It goes back unless the callback has set another.
    auto call = std::exchange(node.*function, nullptr);
    call();
    if (Find(handle) == nullptr) return false;
    if (!(node.*function)) node.*function = std::move(call);
    return node.ticket == ticket;
}

bool TweenService::SetValue(uint32_t index, float part) {
    Node& node = nodes_[index];
    const uint64_t handle = HandleOf(index);
    const uint32_t ticket = node.ticket;
    const Value& value = *node.value;
    float change = (value.to - value.from) * part;
    if (PaceOf(index).snaps) change = std::round(change);
    auto set = std::exchange(node.value->set, nullptr);
    if (!set) return true;  // it is this very function that ends the tween
    set(part == 1 ? value.to : value.from + change);
    if (Find(handle) == nullptr) return false;
    node.value->set = std::move(set);
    return node.ticket == ticket;
}

void TweenService::AddStepping(uint32_t index) {
    if (!std::exchange(nodes_[index].isStepping, true)) stepping_.push_back(HandleOf(index));
}

void TweenService::CallStepping() {
    // Fixed beforehand, so those added by callbacks wait for the next frame.
    const size_t count = stepping_.size();
    bool someLeft = false;
    for (size_t i = 0; i < count; i++) {
        const auto index = static_cast<uint32_t>(stepping_[i]);
        Node* node = Find(stepping_[i]);
        if (node == nullptr || node->state != State::Running || DropIfEnded(index)) {
            someLeft = true;
            continue;
        }
        if (node->kind == Kind::Value) {
            const double part = static_cast<double>(now_ - node->start) / static_cast<double>(LoopLength(*node));
            if (!SetValue(index, Eased(PaceOf(index).ease, static_cast<float>(std::clamp(part, 0.0, 1.0))))) continue;
        }
        Call(index, &Node::onStep);
    }
    if (!someLeft) return;
    // Taken out after the loop, which goes by index. A cleared flag lets a part be added again
    // when its sequence loops.
    std::erase_if(stepping_, [this](uint64_t handle) {
        Node* node = Find(handle);
        if (node != nullptr && node->state == State::Running) return false;
        if (node != nullptr) node->isStepping = false;
        return true;
    });
}

// --- What is asked from outside

void TweenService::Begin(uint64_t handle, Micros ago) {
    const Node* node = Find(handle);
    // A second Begin has no effect, and a part is left to its sequence.
    if (node == nullptr || node->parent != 0 || node->state != State::Made) return;
    RunAhead(static_cast<uint32_t>(handle), now_ - ago, now_ - ago, false, true);
}

void TweenService::Kill(uint64_t handle, TweenEnd end) {
    if (Find(handle) == nullptr) return;
    const auto index = static_cast<uint32_t>(handle);
    // Nothing is finished whose owner or target is gone.
    if (end != TweenEnd::Leave && !DropIfEnded(index))
        RunAhead(index, now_, Forever, true, end == TweenEnd::FinishAndCall);
    // A tween standing alone has freed itself in Close; a part, or one that was to be left, is
    // still there.
    if (Find(handle) != nullptr) Drop(index);
}

bool TweenService::HasId(uint32_t index, TweenId id) const {
    return id && (ids_[index].own == id || ids_[index].target == id);
}

void TweenService::Kill(TweenId id, TweenEnd end) {
    // Handles are collected first, as callbacks may make and free nodes. Kill skips those that
    // went meanwhile.
    std::vector<uint64_t> found;
    for (uint32_t i = 1; i < ids_.size(); i++)
        if (HasId(i, id)) found.push_back(HandleOf(i));
    std::ranges::sort(found, {}, [this](uint64_t handle) { return Find(handle)->serial; });
    for (const uint64_t handle : found) Kill(handle, end);
}

bool TweenService::IsRunning(uint64_t handle) {
    const Node* node = Find(handle);
    if (node == nullptr || node->state == State::Ended) return false;
    for (uint32_t at = static_cast<uint32_t>(handle); at != 0; at = nodes_[at].parent)
        if (HasEnded(nodes_[at])) return false;
    return true;
}

bool TweenService::IsRunning(TweenId id) {
    for (uint32_t i = 1; i < ids_.size(); i++)
        if (HasId(i, id) && IsRunning(HandleOf(i))) return true;
    return false;
}

Micros TweenService::EndOf(uint32_t index) const {
    const Node& node = nodes_[index];
    Micros begun = node.state == State::Made ? now_ : node.begun;
    if (node.state == State::Made && node.parent != 0) {
        const Node& parent = nodes_[node.parent];
        // A part not yet begun counts from where its sequence will start it: loop start 2 s plus
        // an `at` of 1 s gives 3 s.
        begun = (parent.state == State::Running ? parent.start : now_) + node.at;
    }
    return Later(begun, TotalLength(node));
}

double TweenService::TimeLeft(TweenId id) {
    Micros end = now_;
    for (uint32_t i = 1; i < ids_.size(); i++)
        if (HasId(i, id) && IsRunning(HandleOf(i))) end = std::max(end, EndOf(i));
    return ToSeconds(end >= Forever ? Forever : end - now_);
}

double TweenService::Elapsed(uint64_t handle) {
    const Node* node = Find(handle);
    if (node == nullptr || node->state == State::Made) return 0;
    return ToSeconds(std::clamp<Micros>(now_ - node->begun, 0, TotalLength(*node)));
}

double TweenService::Duration(uint64_t handle) {
    const Node* node = Find(handle);
    return node == nullptr ? 0 : ToSeconds(TotalLength(*node));
}

int TweenService::Count() {
    int count = 0;
    for (uint32_t i = 1; i < nodes_.size(); i++)
        if (nodes_[i].kind != Kind::Free && nodes_[i].parent == 0 && !HasEnded(nodes_[i])) ++count;
    return count;
}

bool TweenService::AnyFinite() {
    for (uint32_t i = 1; i < nodes_.size(); i++)
        if (nodes_[i].kind != Kind::Free && nodes_[i].parent == 0 && !HasEnded(nodes_[i]) &&
            TotalLength(nodes_[i]) < Forever)
            return true;
    return false;
}

double TweenService::Overshoot() const {
    // NearEnough lets things run up to 499 microseconds early, which counts as 0.
    return dueAt_ == Never ? 0 : ToSeconds(std::max<Micros>(0, now_ - dueAt_));
}

void TweenService::Step(double seconds) {
    // Started at the old time, so the coming frame counts in full. Starting merely queues here and
    // calls no user code, so made_ does not grow meanwhile.
    for (const uint64_t handle : made_)
        if (const Node* node = Find(handle); node != nullptr && node->parent == 0 && node->state == State::Made)
            Start(static_cast<uint32_t>(handle), now_);
    made_.clear();

    // Summed in seconds and rounded afresh, so the rounding to microseconds does not add up.
    clock_ += seconds;
    now_ = static_cast<Micros>(std::llround(clock_ * 1e6));
    RunUntil(queue_, now_ + NearEnough);
    // Has to come before the motions write to their targets.
    DropEnded();
    motions_.Step(now_);
    CallStepping();
    PurgeQueue();
}

void TweenService::Reset() {
    // Parts go with their sequences, and no callbacks come. Generations are kept, so old handles
    // stay void.
    for (uint32_t i = 1; i < nodes_.size(); i++)
        if (nodes_[i].kind != Kind::Free && nodes_[i].parent == 0) Free(i);
    made_.clear();
    stepping_.clear();
    queue_.clear();
    clock_ = 0;
    now_ = 0;
}
