#pragma once

#include "engine/core/Vec2.h"
#include "engine/graphics/Transform.h"

class Object;

// The layout rectangle that every object has. Anchors are fractions of the parent's rectangle, the pivot a fraction of
// its own; position is that of the pivot from the anchored point, size offset is what it is larger than its anchors'
// span. Local scale and rotation (degrees, counter-clockwise) act about the pivot, on all children too.
//
// Setting anchors or pivot keeps position and size offset, so the picture moves. Setting one corner's offset keeps the
// other corner. Whatever is read counts everything written so far; only layout groups wait for the end of the frame or
// a forced rebuild.
class Rectangle {
  public:
    explicit Rectangle(Object& owner) : owner_(&owner) {}
    Rectangle(const Rectangle&) = delete;
    Rectangle& operator=(const Rectangle&) = delete;

    Vec2 AnchorMin() const { return anchorMin_; }
    Vec2 AnchorMax() const { return anchorMax_; }
    Vec2 Pivot() const { return pivot_; }
    Vec2 Position() const { return position_; }
    Vec2 SizeOffset() const { return sizeOffset_; }
    Vec2 Scale() const { return scale_; }
    float Rotation() const { return rotation_; }

    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetPosition(Vec2 position);
    void SetX(float x) { SetPosition({x, position_.y}); }
    void SetY(float y) { SetPosition({position_.x, y}); }
    void SetSizeOffset(Vec2 sizeOffset);
    void SetScale(Vec2 scale);
    void SetScale(float scale) { SetScale(Vec2{scale, scale}); }
    void SetRotation(float degrees);

    // Offsets of the lower left corner from its anchor, and of the upper right one from its own.
    Vec2 OffsetMin() const;
    Vec2 OffsetMax() const;
    void SetOffsetMin(Vec2 offset);
    void SetOffsetMax(Vec2 offset);

    Vec2 Size() const;
    // Sets the size offset so that the rectangle gets this size under its present parent.
    void SetSize(Vec2 size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    // Corners in its own units, counted from the pivot.
    Bounds LocalBounds() const;

    // From its own units (origin at the pivot) to those of the outermost object.
    const Transform& ToWorld() const;
    Vec2 WorldPosition() const;
    void SetWorldPosition(Vec2 position);

    // Fills the parent: anchors at its corners, no offsets.
    void Fill();

  private:
    friend class Object;
    void Changed();
    void Refresh() const;
    Vec2 ParentSize() const;     // none at the top
    Vec2 AnchoredPoint() const;  // where position 0 puts the pivot, in the parent's units

    Object* owner_;
    Vec2 anchorMin_{0.5f, 0.5f};
    Vec2 anchorMax_{0.5f, 0.5f};
    Vec2 pivot_{0.5f, 0.5f};
    Vec2 position_;
    Vec2 sizeOffset_{100, 100};
    Vec2 scale_{1, 1};
    float rotation_ = 0;

    // Kept for reading; stale when the object says so.
    mutable Vec2 size_;
    mutable Transform toWorld_;
    mutable bool stale_ = true;  // then every descendant is stale as well
};
