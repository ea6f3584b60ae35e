#pragma once

#include <cstdint>
#include <functional>
#include <string_view>
#include <utility>

#include "engine/core/Color.h"
#include "engine/core/Ref.h"
#include "engine/core/Vec2.h"
#include "engine/tween/Ease.h"

class AudioSource;
class Graphic;
class Group;
class Object;
struct MotionPlan;

// What a group of tweens is killed or asked about by: a text, or any object or component. What a tween moves counts
// too.
class TweenId {
  public:
    TweenId() = default;
    TweenId(std::string_view text);
    TweenId(const char* text) : TweenId(std::string_view(text)) {}
    TweenId(const Handled& target);
    bool operator==(const TweenId&) const = default;
    explicit operator bool() const { return key_ != 0; }

  private:
    uint64_t key_ = 0;
};

// How a killed tween ends: values stay and nothing is called; end values; end values and callbacks.
enum class TweenEnd { Leave, Finish, FinishAndCall };

struct ShakeOptions {
    float strength = 10;
    float vibrato = 10;     // hops a second
    float randomness = 90;  // degrees off the straight way back
    bool fadesOut = true;
};

// A motion of one value over time, or a whole sequence of motions: a light handle to what the tween service runs.
//
//     Tween::Move(box, {0, 90}, 0.3f).SetEase(Ease::Linear).SetId("ui_menu_sides");
//
// Nothing happens when it is made: it first acts at the next tween step, and reads its start value when it begins.
// A tween on an object or component belongs to it and dies silently with it; inactive objects are tweened all the same.
// Relative motions add what has changed since their last step, so several can run on one target; an absolute one
// silences older absolute ones on the same property, whose callbacks still come. Shakes, punches and the height of a
// jump lie on top of whatever else moves the target.
class Tween {
  public:
    Tween() = default;

    // Position of an object's rectangle. A jump, a shake and a punch run at an even pace unless another one is set.
    static Tween Move(Object& target, Vec2 to, double seconds);
    static Tween MoveX(Object& target, float to, double seconds);
    static Tween MoveY(Object& target, float to, double seconds);
    static Tween MoveBy(Object& target, Vec2 by, double seconds);
    static Tween Jump(Object& target, Vec2 to, float height, int hops, double seconds);
    static Tween JumpBy(Object& target, Vec2 by, float height, int hops, double seconds);
    static Tween Shake(Object& target, double seconds, const ShakeOptions& options);
    static Tween Punch(Object& target, Vec2 by, double seconds, float vibrato = 10, float elasticity = 1);
    // Local scale.
    static Tween Scale(Object& target, float to, double seconds);
    static Tween Scale(Object& target, Vec2 to, double seconds);
    static Tween ScaleX(Object& target, float to, double seconds);
    static Tween ScaleY(Object& target, float to, double seconds);
    // Local rotation in degrees: to an angle by the shortest way, to an angle as written (also beyond 360), by an
    // angle.
    static Tween Rotate(Object& target, float to, double seconds);
    static Tween RotateFully(Object& target, float to, double seconds);
    static Tween RotateBy(Object& target, float by, double seconds);
    // Colour and alpha of whatever is drawn; alpha may pass 1. Alpha of a group; volume of a source.
    static Tween Tint(Graphic& target, const Color& to, double seconds);
    static Tween TintOnly(Graphic& target, const Color& to, double seconds);  // leaves its alpha alone
    static Tween Fade(Graphic& target, float to, double seconds);
    static Tween Fade(Group& target, float to, double seconds);
    static Tween Fade(AudioSource& target, float to, double seconds);
    // Any number through a getter (asked once, at the beginning) and a setter.
    static Tween Value(Handled& owner, std::function<float()> get, std::function<void(float)> set, float to,
                       double seconds);
    // Calls back after some time, with loops again and again. Without an owner it belongs to the application.
    static Tween After(Handled& owner, double seconds, std::function<void()> call);
    static Tween After(double seconds, std::function<void()> call);
    // Destroys an object or component after some time.
    template <class T>
    static void DestroyAfter(T& target, double seconds) {
        After(target, seconds, [&target] { target.Destroy(); });
    }

    Tween& SetEase(Ease ease);
    Tween& SetId(TweenId id);
    Tween& SetDelay(double seconds);
    Tween& SetLoops(int count);                // each from the first start value; below 0: for ever
    Tween& SetSnapping(bool snapping = true);  // whole units: rounds the tween's own total, not the position
    Tween& SetOwner(Handled& owner);
    Tween& OnEnd(std::function<void()> call);
    Tween& OnStep(std::function<void()> call);  // after every change

    // Does at once what is due at time 0, such as the start of an effect's layer.
    Tween& Begin();
    // Begins `seconds` in, to keep a steady pace from one motion to the next.
    Tween& BeginAt(double seconds);

    void Kill(TweenEnd end = TweenEnd::Leave) const;
    bool IsRunning() const;  // false once it ended or was killed
    double Elapsed() const;  // both with delay and all loops
    double Duration() const;

    static void Kill(TweenId id, TweenEnd end = TweenEnd::Leave);
    static bool IsRunning(TweenId id);
    static double TimeLeft(TweenId id);
    static int Count();

    // Inside a callback: by how much the frame went past the time at which it was due, in seconds.
    static double Overshoot();

    // One step of everything, by the frame's duration. Called by the frame loop.
    static void Step(double seconds);
    static bool AnyFinite();  // whether something runs that will end
    static void Reset();

  protected:
    friend class Sequence;
    explicit Tween(uint64_t handle) : handle_(handle) {}
    static Tween Make(Handled& target, const MotionPlan& plan, double seconds);
    static Tween WithArcs(Tween line, Object& target, float height, int hops, double seconds);

    uint64_t handle_ = 0;
};

// Several motions and callbacks on one time line. What is due together runs in time order, equal times in the order of
// insertion, over all sequences and also after a long frame. A pace or snapping set here holds for all parts that have
// none of their own.
//
//     Sequence(*this).SetId("notice-save").Wait(0.3f).Append(Tween::Fade(*logo, 1, 0.5f)).Call([this] { Leave(); });
class Sequence : public Tween {
  public:
    explicit Sequence(Handled& owner);
    Sequence();  // the application's

    Sequence& Append(Tween tween);
    Sequence& Join(Tween tween);  // beside the last appended one
    Sequence& Insert(double at, Tween tween);
    Sequence& Wait(double seconds);  // below 0 counts as 0
    Sequence& Call(std::function<void()> call);
    Sequence& CallAt(double at, std::function<void()> call);

    Sequence& SetEase(Ease ease) { return Tween::SetEase(ease), *this; }
    Sequence& SetId(TweenId id) { return Tween::SetId(id), *this; }
    Sequence& SetLoops(int count) { return Tween::SetLoops(count), *this; }
    Sequence& OnEnd(std::function<void()> call) { return Tween::OnEnd(std::move(call)), *this; }
    Sequence& Begin() { return Tween::Begin(), *this; }
};
