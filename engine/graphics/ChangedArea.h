#pragma once

#include <array>
#include <span>

#include "engine/core/Vec2.h"
#include "engine/graphics/Transform.h"

// Where a picture has changed: a few boxes that hold all of it, so that the rest need not be drawn again.
class ChangedArea {
  public:
    void Add(const Bounds& box);
    // What has changed in other units; `place` leads to these. Letters and edges reach over their boxes by a little.
    void Add(const ChangedArea& other, const Transform& place, float margin);
    void AddAll();
    void Clear() { *this = {}; }

    bool IsAll() const { return isAll_; }
    bool IsEmpty() const { return !isAll_ && count_ == 0; }
    std::span<const Bounds> Boxes() const { return {boxes_.data(), count_}; }
    // How much of a picture of this size it is, from 0 to 1.
    float Share(Vec2 size) const;

    // Calls `draw` for each box, with everything outside of it protected. The units are pixels of the present target.
    template <class F>
    void ForEach(F draw) const {
        if (isAll_) return draw();
        for (const Bounds& box : Boxes()) {
            Protect(box);
            draw();
        }
        Unprotect();
    }

  private:
    static constexpr size_t Most = 6;
    static void Protect(const Bounds& box);
    static void Unprotect();
    void JoinNearest();

    std::array<Bounds, Most + 1> boxes_;
    size_t count_ = 0;
    bool isAll_ = false;
};
