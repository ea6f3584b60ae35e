#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "engine/tween/MotionList.h"
#include "engine/tween/Tween.h"

// Runs all tweens, timers and sequences. Each is a node; a sequence holds others on a time line of its own. What is due
// waits in one queue by time and insertion, so it comes in the right order over all of them.
//
// User code may do anything in a callback, also end the very node that calls it: nodes are looked up again afterwards.
class TweenService {
  public:
    static TweenService& Get();
    static Micros ToMicros(double seconds);

    enum class Kind : uint8_t { Free, Timer, Motion, Value, Sequence };
    enum class State : uint8_t { Made, Waiting, Running, Closing, Ended };

    // A number that is known only by functions.
    struct Value {
        std::function<float()> get;
        std::function<void(float)> set;
        float from = 0, to = 0;
    };

    struct Node {
        Kind kind = Kind::Free;
        State state = State::Made;
        uint32_t generation = 1;
        uint32_t ticket = 0;  // queued moments with another one are void
        uint32_t parent = 0;
        uint64_t serial = 0;  // grows with every insertion

        std::function<void()> call;  // a timer's, every time it is over
        std::function<void()> onEnd;
        std::function<void()> onStep;
        bool hasOwner = false;
        Ref<Handled> owner;
        MotionPlan motion;
        std::unique_ptr<Value> value;

        bool hasEase = false;
        bool snaps = false;
        bool isStepping = false;  // in the list of those to be called in every step
        Ease ease = Ease::Standard;
        int loops = 1;  // below 0: for ever
        int loop = 0;
        Micros delay = 0;
        Micros length = 0;  // of one loop
        Micros at = 0;      // in its sequence
        Micros begun = 0;
        Micros start = 0;  // of the present loop

        std::vector<uint32_t> items;  // of a sequence, by their time
        size_t next = 0;
        Micros lastAppended = 0;
    };

    // Makes a node that begins at the next step.
    uint64_t Make(Kind kind, double seconds, Handled* owner);
    // None once it is gone. A part of a sequence stays with it, also when it has ended.
    Node* Find(uint64_t handle);

    void Insert(uint64_t sequence, Micros at, uint64_t tween);
    void Lengthen(uint64_t sequence, Micros by);
    void SetMotion(uint64_t handle, Handled& target, const MotionPlan& plan);
    void SetId(uint64_t handle, TweenId id);
    void SetOnStep(uint64_t handle, std::function<void()> call);
    void Begin(uint64_t handle, Micros ago);
    void Kill(uint64_t handle, TweenEnd end);
    void Kill(TweenId id, TweenEnd end);

    bool IsRunning(uint64_t handle);
    bool IsRunning(TweenId id);
    double TimeLeft(TweenId id);
    double Elapsed(uint64_t handle);
    double Duration(uint64_t handle);
    int Count();
    bool AnyFinite();
    double Overshoot() const;

    void Step(double seconds);
    void Reset();

  private:
    static constexpr Micros Never = -1;
    enum class Act : uint8_t { Begin, Next, End, Close };
    struct Moment {
        Micros time;
        uint64_t order;
        uint32_t node;
        uint32_t ticket;
        Act act;
        bool operator>(const Moment& other) const {
            return time != other.time ? time > other.time : order > other.order;
        }
    };
    // A part of the queue that is run ahead of the rest: what is due at time 0, or all that a killed node still had.
    struct Ahead {
        uint64_t root;
        bool isLast;  // nothing of it repeats any more
        bool calls;
        std::vector<Moment> queue;
        Ahead* outer;
    };

    struct Ids {
        TweenId own;
        TweenId target;
    };

    TweenService();
    uint64_t HandleOf(uint32_t index) const;
    bool IsWithin(uint32_t index, uint64_t root) const;
    bool HasId(uint32_t index, TweenId id) const;
    void Stretch(uint32_t sequence, Micros length);

    // What is due.
    Ahead* AheadOf(uint32_t index) const;
    void Queue(uint32_t index, Act act, Micros time);
    void QueueAgain(uint32_t index);
    void QueueLoop(uint32_t index);
    void Push(const Moment& moment);
    void RunUntil(std::vector<Moment>& queue, Micros time);
    void RunAhead(uint32_t index, Micros start, Micros until, bool isLast, bool calls);
    void Do(const Moment& moment);
    void PurgeQueue();

    // A node's life.
    void Start(uint32_t index, Micros time);
    void BeginLoops(uint32_t index, Micros time);
    void BeginLoop(uint32_t index, Micros time);
    void BeginNextItem(uint32_t index);
    void Stop(uint32_t index);
    void EndLoop(uint32_t index, Micros time);
    void Close(uint32_t index);
    void Drop(uint32_t index);
    void Clear(uint32_t index);
    void Free(uint32_t index);

    bool Repeats(uint32_t index) const;
    MotionPace PaceOf(uint32_t index) const;
    Micros LoopLength(const Node& node) const;
    Micros TotalLength(const Node& node) const;
    Micros EndOf(uint32_t index) const;

    // Those whose owners or targets have ended go silently.
    static bool HasEnded(const Node& node);
    bool DropIfEnded(uint32_t index);
    void DropEnded();

    // Calls into user code. They tell whether the node still exists and goes on as before.
    bool Call(uint32_t index, std::function<void()> Node::*function);
    bool SetValue(uint32_t index, float part);
    void AddStepping(uint32_t index);
    void CallStepping();

    std::deque<Node> nodes_;  // the first one is never used; they stay in place
    std::vector<Ids> ids_;    // by node
    std::vector<uint32_t> free_;
    std::vector<uint64_t> made_;      // begin at the next step
    std::vector<uint64_t> stepping_;  // have something to be called in every step
    std::vector<Moment> queue_;       // a heap
    MotionList motions_;
    Ahead* ahead_ = nullptr;

    double clock_ = 0;
    Micros now_ = 0;
    Micros dueAt_ = Never;  // the moment that is being done
    uint64_t serial_ = 0;
    uint64_t endings_ = 0;
};
