#pragma once

#include <span>
#include <vector>

#include "engine/core/Vec2.h"
#include "engine/input/Input.h"
#include "engine/scene/Object.h"

class Button;

// Finds what lies under a finger and turns touches into clicks and drags. A click is press and release on the same
// object; a drag that scrolls a list is none, nor is a hasty second tap on what the first one has brought there. Order
// of hits: the highest canvas first, then the last one drawn; groups, masks and the pictures' own alpha count.
class Pointer {
  public:
    // All elements that can be touched at a screen point, the topmost first.
    static std::vector<Object*> AllAt(Vec2 screenPoint);
    static Object* TopAt(Vec2 screenPoint);

    // A screen point in an object's own units, and back.
    static Vec2 ToLocal(const Object& object, Vec2 screenPoint);
    static Vec2 ToScreen(const Object& object, Vec2 localPoint);
    // Where a finger was lifted last, in screen pixels; far outside before the first time.
    static Vec2 LastLift();
    // Whether no group above the object forbids its use.
    static bool IsUsable(const Object& object);
    // Lets touches hit the whole object: its graphic becomes a target, without one it gets an invisible image.
    static void MakeTarget(Object& object);

    // Hands this frame's touches to buttons, sliders, fields and lists. Called by the frame loop in its second step.
    static void Dispatch() { Dispatch(Input::Touches()); }
    static void Dispatch(std::span<const Touch> touches);
    // At the frame's end: taps of this frame are forgotten.
    static void ClearTaps();
    static void Reset();

  private:
    friend class Button;
    static void RememberTap(Button& button);
};

// Wants the touches that begin on its object's graphic or, as long as nobody below wants them, on a descendant's. A
// component of an object that has no graphic of its own gets only the latter.
class TouchReceiver {
  public:
    virtual ~TouchReceiver() = default;
    struct Event {
        int finger;
        Vec2 screen;  // pixels
        Vec2 start;
        Vec2 moved;  // since the last frame
    };
    virtual void TouchBegan(const Event&) {}
    virtual void TouchMoved(const Event&) {}
    // `clicked`: released on the same object, without having become a drag.
    virtual void TouchEnded(const Event&, bool clicked) { (void)clicked; }
    // Something above took the touch over, such as a list that began to scroll.
    virtual void TouchCancelled(const Event&) {}
    // True when it takes the touch over from whatever lies below it on the object tree. Asked when a touch begins and
    // whenever it moves, from the touched object upwards, until somebody agrees.
    virtual bool WantsDrag(const Event&) { return false; }
};
