#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/input/Input.h"

// The fingers on the screen in this frame. A finger keeps its number from the first touch to the last, and every touch
// is seen in at least one frame: one that begins where another has just ended waits for the next frame.
class TouchList {
  public:
    // `id` is whatever the device calls the finger; the mouse is 0.
    void Down(int64_t id, Vec2 position);
    void Move(int64_t id, Vec2 position);
    void Up(int64_t id, Vec2 position);

    void BeginFrame();
    std::span<const Touch> All() const { return touches_; }
    void Clear() { *this = TouchList(); }

  private:
    enum class What { Down, Move, Up };
    struct Event {
        What what;
        int64_t id;
        Vec2 position;
    };
    void Apply(const Event& event);
    bool MustWait(const Event& event) const;
    int FreeNumber() const;

    std::vector<Touch> touches_;
    std::vector<int64_t> ids_;  // beside touches_
    std::vector<Event> waiting_;
};
