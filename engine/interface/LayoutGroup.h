#pragma once

#include "Component.h"
#include "Fields.h"
#include "Vec2.h"

// Places its object's active children in a row, a column or a grid, in their order, before the frame is drawn.
class LayoutGroup : public Registered<LayoutGroup> {
  public:
    static void Declare(Fields<LayoutGroup>& fields);

    enum class Kind : int32_t { Row, Column, Grid };
    Kind kind = Kind::Row;
    Vec2 spacing;
    float left = 0, right = 0, top = 0, bottom = 0;
    Vec2 align{0, 1};        // where children lie in the free space: 0 left or bottom, 1 right or top
    Vec2 cellSize{100, 100};  // of a grid
    int perLine = 0;          // of a grid; 0 for as many as fit
    bool stretchesAcross = false;
    bool fitsToContent = false;  // its own size follows the children

    // Lays out at once. Otherwise it waits for the frame's end, and only when something has changed.
    void Rebuild();
    static void RebuildChanged();

    void Enabled() override;
    void Disabled() override;
};

// What a child wishes of the group above it.
class LayoutElement : public Registered<LayoutElement> {
  public:
    static void Declare(Fields<LayoutElement>& fields);
    Vec2 preferred{-1, -1};  // below 0: the rectangle's own size
    Vec2 flexible;           // its share of what is left over
    bool ignored = false;
};
