#pragma once

#include <vector>

#include "engine/core/Vec2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

class Object;

// Places its object's active children in a row (from the left), a column (from the top) or a grid (line by line), in
// their order, before the frame is drawn. It owns their anchors and positions; their pivots stay.
class LayoutGroup : public Registered<LayoutGroup> {
  public:
    static void Declare(Fields<LayoutGroup>& fields);

    enum class Kind : int32_t { Row, Column, Grid };
    Kind kind = Kind::Row;
    Vec2 spacing;
    float left = 0, right = 0, top = 0, bottom = 0;
    Vec2 align{0, 1};         // where children lie in the free space: 0 left or bottom, 1 right or top
    Vec2 cellSize{100, 100};  // of a grid
    int perLine = 0;          // of a grid; 0 for as many as fit
    bool stretchesAcross = false;
    bool fitsToContent = false;  // its own size follows the children

    // Lays out at once, with all groups below it. Otherwise it waits for the frame's end, and only when something has
    // changed.
    void Rebuild();
    static void RebuildChanged();

    void Enabled() override;
    void Disabled() override;

  private:
    struct Item {
        Object* object;
        Vec2 size;
        Vec2 flexible;
        bool operator==(const Item&) const = default;
    };
    // Everything that the places depend on.
    struct Input {
        std::vector<Item> items;
        Vec2 size, spacing, align, cellSize;
        Bounds padding;
        int kind = -1, perLine = 0;
        bool stretchesAcross = false, fitsToContent = false;
        bool operator==(const Input&) const = default;
    };
    void Read(Input& input) const;
    bool RebuildIfChanged();
    void PlaceLine(bool isRow);
    void PlaceGrid();
    void Fit(Vec2 content, bool fitsAcross, bool isRow);
    void Place(const Item& item, Vec2 corner, Vec2 size) const;

    Input now_;
    Input laidOut_;
};

// What a child wishes of the group above it.
class LayoutElement : public Registered<LayoutElement> {
  public:
    static void Declare(Fields<LayoutElement>& fields);
    Vec2 preferred{-1, -1};  // below 0: the rectangle's own size, or none where it is flexible
    Vec2 flexible;           // its share of what is left over
    bool fitsText = false;   // a label that is as large as its text; one that wraps keeps its width
    bool ignored = false;
};
