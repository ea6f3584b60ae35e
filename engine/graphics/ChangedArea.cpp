/*
 * Keeps the changed parts of a picture as a short list of boxes and joins them where one larger
 * box costs little extra drawing. Boxes from another area are carried over by a transform and then
 * go through the same Add as the others. Once everything counts as changed, boxes are ignored
 * until Clear. Drawing runs once for each box with the scissor set by Protect, and Unprotect lifts
 * it at the end.
 */
#include "engine/graphics/ChangedArea.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

float SizeOf(const Bounds& box) {
    return (box.max.x - box.min.x) * (box.max.y - box.min.y);
}

Bounds Around(const Bounds& a, const Bounds& b) {
    return {{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)},
            {std::max(a.max.x, b.max.x), std::max(a.max.y, b.max.y)}};
}

// What drawing both as one costs beyond drawing each.
float Waste(const Bounds& a, const Bounds& b) {
    return SizeOf(Around(a, b)) - SizeOf(a) - SizeOf(b);
}

}  // namespace

void ChangedArea::Add(const Bounds& box) {
    if (isAll_ || box.min.x >= box.max.x || box.min.y >= box.max.y) return;
    for (const Bounds& known : Boxes())
        if (Around(known, box) == known) return;
    boxes_[count_++] = box;
    // The new box already stands last, so joining it into an earlier one only takes the count back
    // by one. 0..10 and 5..15 at the same height of 10 waste 150 - 100 - 100 = -50 and become one.
    for (size_t i = 0; i + 1 < count_; i++) {
        if (Waste(boxes_[i], box) > 0) continue;
        boxes_[i] = Around(boxes_[i], box);
        --count_;
        return;
    }
    if (count_ > Most) JoinNearest();
}

void ChangedArea::JoinNearest() {
    size_t first = 0, second = 1;
    float least = std::numeric_limits<float>::max();
    for (size_t i = 0; i < count_; i++) {
        for (size_t j = i + 1; j < count_; j++) {
            const float waste = Waste(boxes_[i], boxes_[j]);
            if (waste >= least) continue;
            least = waste;
            first = i;
            second = j;
        }
    }
    // `first` is less than `second`, so the last box, which then fills the gap, is never the
    // joined one.
    boxes_[first] = Around(boxes_[first], boxes_[second]);
    boxes_[second] = boxes_[--count_];
}

void ChangedArea::Add(const ChangedArea& other, const Transform& place, float margin) {
    if (other.isAll_) return AddAll();
    for (const Bounds& box : other.Boxes()) {
        const Vec2 a = place.Apply(box.min), b = place.Apply(box.max);
        Add({{std::min(a.x, b.x) - margin, std::min(a.y, b.y) - margin},
             {std::max(a.x, b.x) + margin, std::max(a.y, b.y) + margin}});
    }
}

void ChangedArea::AddAll() {
    isAll_ = true;
    count_ = 0;
}

float ChangedArea::Share(Vec2 size) const {
    if (isAll_) return 1;
    float sum = 0;
    for (const Bounds& box : Boxes()) {
        const float width = std::min(box.max.x, size.x) - std::max(box.min.x, 0.0f);
        const float height = std::min(box.max.y, size.y) - std::max(box.min.y, 0.0f);
        sum += std::max(width, 0.0f) * std::max(height, 0.0f);
    }
    // Boxes may overlap and then count twice, hence the limit.
    return std::min(sum / (size.x * size.y), 1.0f);
}

void ChangedArea::Protect(const Bounds& box) {
    // Far outside of any target, whole numbers would overflow.
    const auto whole = [](float value) { return static_cast<int>(std::clamp(value, -32768.0f, 32768.0f)); };
    // Rounds outwards, so that pixels touched in part are drawn too: 10.4 to 20.2 becomes 10 to
    // 21, 11 wide.
    const int left = whole(std::floor(box.min.x)), bottom = whole(std::floor(box.min.y));
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, whole(std::ceil(box.max.x)) - left, whole(std::ceil(box.max.y)) - bottom);
}

void ChangedArea::Unprotect() {
    glDisable(GL_SCISSOR_TEST);
}
