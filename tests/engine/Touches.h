/*
 * Turns canvas points into screen touches and passes them to Pointer::Dispatch without waiting for
 * a frame. One Touch lives on between the calls, so Press comes first: it resets what the last
 * Release left. The flag began and the distance moved are cleared after sending, so they count for
 * one step only.
 */
#pragma once

#include "engine/core/Time.h"
#include "engine/interface/Pointer.h"

// One finger on a canvas, for tests: points in the canvas's own units, every step delivered at once.
class Touches {
  public:
    explicit Touches(const Object& canvas) : canvas_(canvas) {}

    void Press(Vec2 point) {
        touch_ = {};
        touch_.start = touch_.position = Pointer::ToScreen(canvas_, point);
        touch_.since = Time::Now();
        touch_.began = true;
        Send();
        touch_.began = false;
    }
    void Move(Vec2 point) {
        const Vec2 to = Pointer::ToScreen(canvas_, point);
        touch_.moved = to - touch_.position;
        touch_.position = to;
        Send();
        touch_.moved = {};
    }
    void Release() {
        touch_.ended = true;
        Send();
    }
    void Tap(Vec2 point) {
        Press(point);
        Release();
    }
    void Drag(Vec2 from, Vec2 to) {
        Press(from);
        Move(to);
        Release();
    }

  private:
    void Send() { Pointer::Dispatch(std::span(&touch_, 1)); }
    const Object& canvas_;
    Touch touch_;
};
