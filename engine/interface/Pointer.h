#pragma once

#include <functional>
#include <vector>

#include "Object.h"
#include "Vec2.h"

// Finds what lies under a finger and turns touches into clicks and drags. A click is press and release on the same
// object; a drag that scrolls a list is none. Order of hits: the highest canvas first, then the last one drawn;
// groups, masks and the pictures' own alpha count.
class Pointer {
  public:
    // All elements that can be touched at a screen point, the topmost first.
    static std::vector<Object*> AllAt(Vec2 screenPoint);
    static Object* TopAt(Vec2 screenPoint);

    // Hands this frame's touches to buttons, sliders, fields and lists. Called by the frame loop in its second step.
    static void Dispatch();
    // At the frame's end: taps of this frame are forgotten.
    static void ClearTaps();
    static void Reset();
};

// Interested in touches that begin on its object or, as long as nobody below wants them, on a descendant.
class TouchReceiver {
  public:
    virtual ~TouchReceiver() = default;
    struct Event {
        int finger;
        Vec2 screen;  // pixels
        Vec2 start;
        Vec2 moved;
    };
    virtual void TouchBegan(const Event&) {}
    virtual void TouchMoved(const Event&) {}
    // `clicked`: released on the same object, without having become a drag.
    virtual void TouchEnded(const Event&, bool clicked) { (void)clicked; }
    // Something above took the touch over, such as a list that began to scroll.
    virtual void TouchCancelled(const Event&) {}
    // True when it takes the drag over from whatever lies below it on the object tree.
    virtual bool WantsDrag(const Event&) { return false; }
};
