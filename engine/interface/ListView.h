#pragma once

#include <functional>
#include <vector>

#include "Component.h"
#include "Fields.h"
#include "Object.h"
#include "Pointer.h"

// A list or grid that scrolls through any number of items with only as many rows as are visible. Rows are clones of a
// template, which may be changed before the first fill, and are used again for other items as the list moves. Items can
// be counted from the list's creation on; rows appear once it is shown.
class ListView : public Registered<ListView>, public TouchReceiver {
  public:
    static void Declare(Fields<ListView>& fields);

    Ref<Object> content;   // moves; filled with rows
    Ref<Object> rowTemplate;  // kept inactive
    bool vertical = true;
    int perLine = 1;
    Vec2 spacing;
    float before = 0, after = 0, side = 0;  // free space at the ends and beside the lines

    // Called for every row that gets an item, and again after Changed().
    void OnFill(std::function<void(Object& row, int item)> fill) { fill_ = std::move(fill); }

    int Count() const { return count_; }
    void SetCount(int count);  // fills again
    void Changed();            // the items have changed: visible rows are filled in this same frame

    // True after the first frame in which it was shown.
    bool IsReady() const { return ready_; }

    int VisibleCount() const;
    Object* VisibleRow(int index) const;
    int ItemOf(const Object& row) const;  // -1 for none
    Object* RowOf(int item) const;        // none when it is not visible

    struct Scroll {
        float seconds = 0.1f;
        float viewAt = 0.5f;  // the point of the view, 0 beginning .. 1 end ...
        float itemAt = 0.5f;  // ... where this point of the item comes to lie
        bool replacesRunning = true;
        std::function<void()> done;  // exactly once, also when nothing has to move or the scroll is replaced
    };
    // False for an item outside the list; `done` is then not called.
    bool ScrollTo(int item, const Scroll& scroll);
    void JumpTo(int item, float viewAt = 0.5f, float itemAt = 0.5f);
    bool IsScrolling() const;

    void Started() override;
    void Update() override;
    void Disabled() override;
    bool WantsDrag(const Event& event) override;
    void TouchBegan(const Event& event) override;
    void TouchMoved(const Event& event) override;
    void TouchEnded(const Event& event, bool clicked) override;

  private:
    void Place();
    std::function<void(Object&, int)> fill_;
    std::function<void()> scrollDone_;
    std::vector<Ref<Object>> rows_;
    std::vector<int> items_;
    int count_ = 0;
    bool ready_ = false;
    float position_ = 0;
    float speed_ = 0;
};
