#pragma once

#include <functional>
#include <vector>

#include "engine/interface/Glide.h"
#include "engine/interface/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

// A list or grid that scrolls through any number of items with only as many rows as are visible. Rows are clones of a
// template, which may be changed before the first fill, and are used again for other items as the list moves. Items can
// be counted from the list's creation on; rows appear once it is shown. In a grid every cell is a row of its own.
//
// A cell takes the template's size, or what its LayoutElement prefers; a template that is stretched across the list
// shares the width between the sides. Lines are centred otherwise.
class ListView : public Registered<ListView>, public TouchReceiver {
  public:
    static void Declare(Fields<ListView>& fields);

    Ref<Object> content;      // holds the rows; as large as the list itself
    Ref<Object> rowTemplate;  // kept inactive
    bool vertical = true;
    int perLine = 1;
    Vec2 spacing;
    float before = 0, after = 0, side = 0;  // free space at the ends and beside the lines
    float reach = 0;                        // how far what a row shows goes beyond its cell, into the gaps

    // Called for every row that gets an item, and again after Changed().
    void OnFill(std::function<void(Object& row, int item)> fill) { fill_ = std::move(fill); }

    int Count() const { return count_; }
    void SetCount(int count);  // fills again
    void Changed();            // the items have changed: visible rows are filled at once

    // True after the first frame in which it was shown.
    bool IsReady() const { return ready_; }

    // Visible rows, in the order of their items.
    int VisibleCount() const { return static_cast<int>(rows_.size()); }
    Object* VisibleRow(int index) const;
    int ItemOf(const Object& row) const;  // -1 for none
    Object* RowOf(int item) const;        // none when it is not visible

    struct Scroll {
        float seconds = 0.1f;
        float viewAt = 0.5f;  // the point of the view, 0 beginning .. 1 end ...
        float itemAt = 0.5f;  // ... where this point of the item comes to lie
        bool replacesRunning = true;
        // Exactly once and never inside the call, also when nothing has to move or the scroll is replaced.
        std::function<void()> done;
    };
    // False for an item outside the list; `done` is then not called. A scroll that may not replace a running one leaves
    // it alone and is done together with it.
    bool ScrollTo(int item, Scroll scroll);
    void JumpTo(int item, float viewAt = 0.5f, float itemAt = 0.5f);
    bool IsScrolling() const;

    void Created() override;
    void Started() override;
    void Update() override;
    void Disabled() override;
    bool WantsDrag(const Event& event) override;
    void TouchBegan(const Event& event) override;
    void TouchMoved(const Event& event) override;
    void TouchEnded(const Event& event, bool clicked) override;
    void TouchCancelled(const Event& event) override;
    void FocusChanged(bool focused) override;

  private:
    struct Row {
        Ref<Object> object;
        int item = -1;
        bool isFilled = false;
    };
    // The measures of the moment, along the way it scrolls and across.
    struct Measures {
        float view = 0, viewAcross = 0;
        float cell = 0, cellAcross = 0;
        float step = 0, stepAcross = 0;
        bool isStretched = false;
        bool operator==(const Measures&) const = default;
    };

    Measures Measure() const;
    float Along(Vec2 size) const { return vertical ? size.y : size.x; }
    float Across(Vec2 size) const { return vertical ? size.x : size.y; }
    double StartOf(int item) const;
    double End() const;  // the farthest position
    double PositionFor(int item, float viewAt, float itemAt) const;

    void Refill();
    void Place();
    void ChooseRows(int first, int last);
    Row TakeRow();
    void PlaceRow(const Row& row);
    void FillRows();

    void EndScroll();
    double DragPoint(const Event& event) const;
    bool IsUnderMouse() const;
    void FollowWheel();

    std::function<void(Object&, int)> fill_;
    std::vector<Row> rows_;
    std::vector<Ref<Object>> spare_;  // not shown at the moment
    std::vector<Ref<Object>> made_;   // all of them, so that a copy of the list knows its own
    int count_ = 0;
    bool started_ = false;
    bool ready_ = false;
    bool filling_ = false;
    bool fillsAgain_ = false;
    Measures measures_;
    Vec2 templateSize_;

    Glide glide_;
    Tween scroll_;
    double scrollFrom_ = 0;
    std::vector<std::function<void()>> scrollDone_;
    int finger_ = -1;  // the one that drags
};
