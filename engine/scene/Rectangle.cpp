/*
 * Works out size and world transform from anchors, offsets, pivot, scale and rotation, but only
 * when they are read. Setters store a value and call Changed, which marks the rectangle and its
 * descendants stale and tells the canvas. Readers call Refresh, which brings the parents up to
 * date first.
 */
#include "engine/scene/Rectangle.h"

#include <cmath>

#include "engine/scene/Canvas.h"
#include "engine/scene/Object.h"

namespace {

struct Direction {
    float cosine = 1;
    float sine = 0;
};

// Quarter turns come out exact, so that what is turned by them keeps whole units.
Direction DirectionOf(float degrees) {
    const float turned = std::fmod(degrees, 360.0f);
    // fmod keeps the sign, so -90 becomes 270 here. A tiny negative angle can round up to 360
    // itself, which is why that is tested too.
    const float positive = turned < 0 ? turned + 360 : turned;
    if (positive == 0 || positive == 360) return {1, 0};
    if (positive == 90) return {0, 1};
    if (positive == 180) return {-1, 0};
    if (positive == 270) return {0, -1};
    const float radians = positive * 0.017453292f;
    return {std::cos(radians), std::sin(radians)};
}

}  // namespace

void Rectangle::SetAnchors(Vec2 min, Vec2 max) {
    if (anchorMin_ == min && anchorMax_ == max) return;
    anchorMin_ = min;
    anchorMax_ = max;
    Changed();
}

void Rectangle::SetPivot(Vec2 pivot) {
    if (pivot_ == pivot) return;
    pivot_ = pivot;
    Changed();
}

void Rectangle::SetPosition(Vec2 position) {
    if (position_ == position) return;
    position_ = position;
    Changed();
}

void Rectangle::SetSizeOffset(Vec2 sizeOffset) {
    if (sizeOffset_ == sizeOffset) return;
    sizeOffset_ = sizeOffset;
    Changed();
}

void Rectangle::SetScale(Vec2 scale) {
    if (scale_ == scale) return;
    scale_ = scale;
    Changed();
}

void Rectangle::SetRotation(float degrees) {
    if (rotation_ == degrees) return;
    rotation_ = degrees;
    Changed();
}

Vec2 Rectangle::OffsetMin() const {
    return position_ - sizeOffset_ * pivot_;
}

Vec2 Rectangle::OffsetMax() const {
    return position_ + sizeOffset_ * (Vec2{1, 1} - pivot_);
}

void Rectangle::SetOffsetMin(Vec2 offset) {
    const Vec2 change = offset - OffsetMin();
    // With the pivot at 0.5, raising the offset by 10 takes 10 off the size and moves the position
    // by 5, so the upper right corner stays.
    sizeOffset_ -= change;
    position_ += change * (Vec2{1, 1} - pivot_);
    Changed();
}

void Rectangle::SetOffsetMax(Vec2 offset) {
    const Vec2 change = offset - OffsetMax();
    sizeOffset_ += change;
    position_ += change * pivot_;
    Changed();
}

Vec2 Rectangle::Size() const {
    Refresh();
    return size_;
}

void Rectangle::SetSize(Vec2 size) {
    // Between anchors 0 and 1 in a parent 300 wide, a width of 200 needs a size offset of -100.
    SetSizeOffset(size - (anchorMax_ - anchorMin_) * ParentSize());
}

Bounds Rectangle::LocalBounds() const {
    const Vec2 size = Size();
    return {-(size * pivot_), size * (Vec2{1, 1} - pivot_)};
}

const Transform& Rectangle::ToWorld() const {
    Refresh();
    return toWorld_;
}

Vec2 Rectangle::WorldPosition() const {
    Refresh();
    return {toWorld_.x, toWorld_.y};
}

void Rectangle::SetWorldPosition(Vec2 position) {
    const Object* parent = owner_->Parent();
    const Vec2 wanted = parent != nullptr ? parent->Rect().ToWorld().Inverse().Apply(position) : position;
    // AnchoredPoint is where position 0 lies, in the same units from the parent's pivot.
    SetPosition(wanted - AnchoredPoint());
}

void Rectangle::Fill() {
    anchorMin_ = {0, 0};
    anchorMax_ = {1, 1};
    position_ = {0, 0};
    sizeOffset_ = {0, 0};
    Changed();
}

Vec2 Rectangle::ParentSize() const {
    const Object* parent = owner_->Parent();
    return parent != nullptr ? parent->Rect().Size() : Vec2{};
}

Vec2 Rectangle::AnchoredPoint() const {
    const Object* parent = owner_->Parent();
    if (parent == nullptr) return {};
    // In a parent 200 wide with its pivot at 0.5, anchors 0 and 1 and an own pivot of 0.25 give
    // 200 * (0.25 - 0.5) = -50.
    return parent->Rect().Size() * (Lerp(anchorMin_, anchorMax_, pivot_) - parent->Rect().Pivot());
}

void Rectangle::Changed() {
    // A stale rectangle has only stale descendants, so nothing is left to mark. Refresh keeps this
    // true by refreshing the parent before the child.
    if (stale_) return;
    stale_ = true;
    if (owner_->canvas_ != nullptr) owner_->canvas_->ObjectMoved(*owner_);
    for (Object* child : owner_->children_) child->rectangle_.Changed();
}

void Rectangle::Refresh() const {
    if (!stale_) return;
    size_ = (anchorMax_ - anchorMin_) * ParentSize() + sizeOffset_;
    const Vec2 at = AnchoredPoint() + position_;
    const Direction turn = DirectionOf(rotation_);
    // Scales first, then turns, then moves; size_ is left unscaled.
    const Transform local{turn.cosine * scale_.x, -turn.sine * scale_.y,  at.x,
                          turn.sine * scale_.x,   turn.cosine * scale_.y, at.y};
    const Object* parent = owner_->Parent();
    toWorld_ = parent != nullptr ? parent->Rect().ToWorld() * local : local;
    stale_ = false;
}
