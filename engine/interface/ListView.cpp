/*
 * Shows many items through a few clones of a template. The glide holds the position; Place
 * measures the list, works out which items are in view, moves rows between rows_ and spare_, sets
 * them in place and fills the new ones. Touches, wheel and smooth scrolls change the position, and
 * Place follows at once or from Update. Refill first marks all rows as unfilled, so that those
 * that stay are filled again too. Before Started, Place only updates the measures and the range.
 */
#include "engine/interface/ListView.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/interface/LayoutGroup.h"

namespace {

// How far a finger may stray before its touch becomes a drag, in canvas units.
constexpr float Slack = 20;
// One notch of a mouse wheel.
constexpr double WheelStep = 160;

}  // namespace

void ListView::Declare(Fields<ListView>& fields) {
    fields("content", &ListView::content).Optional();
    fields("rowTemplate", &ListView::rowTemplate).Optional();
    fields("vertical", &ListView::vertical);
    fields("perLine", &ListView::perLine);
    fields("spacing", &ListView::spacing);
    fields("before", &ListView::before);
    fields("after", &ListView::after);
    fields("side", &ListView::side);
    fields("reach", &ListView::reach);
    // These two belong together: a copy that knew its rows but not the template size they were
    // made for would throw them away in the first Place.
    fields.State(&ListView::made_);
    fields.State(&ListView::templateSize_);
}

void ListView::Created() {
    Pointer::MakeTarget(Owner());
    if (rowTemplate) rowTemplate->SetActive(false);
    // Rows that came along with a copy start as spare ones, so TakeRow uses them before it makes
    // clones.
    spare_ = made_;
    for (const Ref<Object>& row : spare_)
        if (row) row->SetActive(false);
}

void ListView::Started() {
    started_ = true;
    Refill();
}

void ListView::SetCount(int count) {
    count_ = std::max(0, count);
    Refill();
}

void ListView::Changed() {
    Refill();
}

Object* ListView::VisibleRow(int index) const {
    return index < 0 || index >= VisibleCount() ? nullptr : rows_[index].object.Get();
}

int ListView::ItemOf(const Object& row) const {
    const auto found = std::ranges::find_if(rows_, [&](const Row& one) { return one.object == &row; });
    return found == rows_.end() ? -1 : found->item;
}

Object* ListView::RowOf(int item) const {
    const auto found = std::ranges::find(rows_, item, &Row::item);
    return found == rows_.end() ? nullptr : found->object.Get();
}

ListView::Measures ListView::Measure() const {
    Measures measures;
    const Vec2 size = Owner().Rect().Size();
    measures.view = Along(size);
    measures.viewAcross = Across(size);
    const int cells = std::max(1, perLine);
    Vec2 cell;
    if (rowTemplate) {
        const Rectangle& rect = rowTemplate->Rect();
        cell = rect.Size();
        if (const LayoutElement* element = rowTemplate->Get<LayoutElement>()) {
            // A negative preference leaves the template's own size on that axis.
            if (element->preferred.x >= 0) cell.x = element->preferred.x;
            if (element->preferred.y >= 0) cell.y = element->preferred.y;
        }
        measures.isStretched = Across(rect.AnchorMin()) != Across(rect.AnchorMax());
    }
    measures.cell = Along(cell);
    measures.cellAcross = Across(cell);
    if (measures.isStretched) {
        // With 320 across, a side of 10, a spacing of 20 and two cells, the room is 320 - 20 - 20
        // = 280, which makes 140 for each cell.
        const float room = measures.viewAcross - 2 * side - Across(spacing) * static_cast<float>(cells - 1);
        measures.cellAcross = room / static_cast<float>(cells);
    }
    // A template without a size must not ask for endless rows.
    measures.step = std::max(1.0f, measures.cell + Along(spacing));
    measures.stepAcross = measures.cellAcross + Across(spacing);
    return measures;
}

double ListView::StartOf(int item) const {
    return before + static_cast<double>(item / std::max(1, perLine)) * measures_.step;
}

double ListView::End() const {
    if (count_ == 0) return 0;
    // Ten items in one column with cells of 100, a spacing of 10 and a view of 400 end at 990 +
    // 100 - 400 = 690. The result is negative when the items do not fill the view; PositionFor and
    // WantsDrag allow for that.
    return StartOf(count_ - 1) + measures_.cell + after - measures_.view;
}

double ListView::PositionFor(int item, float viewAt, float itemAt) const {
    // With both points at 0.5 and the same measures, item 5 is centred at 550 + 50 - 200 = 400.
    // Item 0 would need -150 and stays at 0.
    const double wanted = StartOf(item) + measures_.cell * itemAt - measures_.view * viewAt;
    return std::clamp(wanted, 0.0, std::max(0.0, End()));
}

void ListView::Refill() {
    for (Row& row : rows_) row.isFilled = false;
    Place();
}

void ListView::Place() {
    measures_ = Measure();
    glide_.SetRange(End(), measures_.view);
    if (!started_ || !rowTemplate) return;
    // Rows are made anew when somebody has resized the template.
    if (const Vec2 size = rowTemplate->Rect().Size(); size != templateSize_) {
        for (const Ref<Object>& row : std::exchange(made_, {}))
            if (row) row->DetachAndDestroy();
        rows_.clear();
        spare_.clear();
        templateSize_ = size;
    }

    const double from = glide_.Position() - before;
    const int cells = std::max(1, perLine);
    const auto lineAt = [&](double way) { return static_cast<int>(std::floor(way / measures_.step)); };
    const int firstLine = std::max(0, lineAt(from + measures_.step - measures_.cell - reach));
    const int endLine = lineAt(from + measures_.view + reach - 0.001) + 1;
    ChooseRows(std::min(firstLine * cells, count_), std::clamp(endLine * cells, 0, count_));
    for (const Row& row : rows_) PlaceRow(row);
    FillRows();
}

// Keeps the rows of the items [first, end) and gives the others new ones.
void ListView::ChooseRows(int first, int end) {
    // A row whose object is gone leaves too; TakeRow drops the empty reference later.
    const auto leaves = [&](const Row& row) { return row.item < first || row.item >= end || !row.object; };
    for (const Row& row : rows_)
        if (leaves(row)) spare_.push_back(row.object);
    std::erase_if(rows_, leaves);
    for (int item = first; item < end; ++item) {
        // The rows that stay are in item order without gaps, so each item belongs at its distance
        // from the first. When items 2 to 5 become 1 to 4, row 5 leaves and a row for item 1 goes
        // in at the front.
        const size_t place = static_cast<size_t>(item - first);
        if (place < rows_.size() && rows_[place].item == item) continue;
        Row row = TakeRow();
        row.item = item;
        rows_.insert(rows_.begin() + static_cast<std::ptrdiff_t>(place), row);
    }
    // Only now are the spare rows hidden, so a row that went straight to another item has not been
    // switched off and on.
    for (const Ref<Object>& row : spare_)
        if (row) row->SetActive(false);
}

ListView::Row ListView::TakeRow() {
    Row row;
    while (!spare_.empty() && !row.object) {
        row.object = spare_.back();
        spare_.pop_back();
    }
    if (!row.object) {
        row.object = &rowTemplate->Clone(content ? content.Get() : &Owner());
        // Noted here so that Place can destroy it when the template's size changes.
        made_.push_back(row.object);
    }
    row.object->SetActive(true);
    return row;
}

void ListView::PlaceRow(const Row& row) {
    Rectangle& rect = row.object->Rect();
    const int cells = std::max(1, perLine);
    const float lineLength = measures_.stepAcross * static_cast<float>(cells) - Across(spacing);
    // Three cells of 80 with a spacing of 10 make a line of 260; in a view of 320 that leaves a
    // margin of 30 on either side.
    const float margin = measures_.isStretched ? side : (measures_.viewAcross - lineLength) / 2;
    const auto along = static_cast<float>(StartOf(row.item) - glide_.Position()) + measures_.cell / 2;
    const float across =
        margin + measures_.stepAcross * static_cast<float>(row.item % cells) + measures_.cellAcross / 2;
    // The middle of the cell, measured from the top left corner that the anchors below choose,
    // hence the negative y.
    const Vec2 middle = vertical ? Vec2{across, -along} : Vec2{along, -across};

    rect.SetAnchors({0, 1}, {0, 1});
    if (measures_.isStretched) vertical ? rect.SetWidth(measures_.cellAcross) : rect.SetHeight(measures_.cellAcross);
    // The position is that of the pivot, so the middle is shifted to it: a pivot of {0, 1} on a
    // row of 100 by 40 at scale 1 moves it by {-50, 20}.
    rect.SetPosition(middle + (rect.Pivot() - Vec2{0.5f, 0.5f}) * rect.Size() * rect.Scale());
}

void ListView::FillRows() {
    // fill_ may call SetCount or Changed, which leads back here. The inner call only leaves a
    // note, and the outer loop begins again with the rows as they are then.
    if (filling_) {
        fillsAgain_ = true;
        return;
    }
    if (!fill_) return;
    filling_ = true;
    do {
        fillsAgain_ = false;
        // What fills a row may change the list.
        for (size_t i = 0; i < rows_.size() && !IsDestroyed() && !fillsAgain_; ++i) {
            // Marked before the call, so that a new round skips this row unless Refill has cleared
            // the mark.
            if (std::exchange(rows_[i].isFilled, true) || !rows_[i].object) continue;
            fill_(*rows_[i].object, rows_[i].item);
        }
    } while (fillsAgain_ && !IsDestroyed());
    filling_ = false;
}

bool ListView::ScrollTo(int item, Scroll scroll) {
    if (item < 0 || item >= count_) return false;
    // The running scroll keeps its target, and the new call waits in the same list for its end.
    if (scroll_.IsRunning() && !scroll.replacesRunning) {
        if (scroll.done) scrollDone_.push_back(std::move(scroll.done));
        return true;
    }
    // This must come before the new call is stored, since EndScroll empties scrollDone_ and would
    // send it off with the old ones.
    EndScroll();
    if (scroll.done) scrollDone_.push_back(std::move(scroll.done));
    measures_ = Measure();
    scrollFrom_ = glide_.Position();
    const auto follow = [this, item, viewAt = scroll.viewAt, itemAt = scroll.itemAt](float part) {
        // The target is worked out anew in each step, so the scroll still arrives when sizes or
        // the count change on the way. An item that has gone is replaced by the last one.
        const double to = PositionFor(std::min(item, std::max(0, count_ - 1)), viewAt, itemAt);
        glide_.JumpTo(scrollFrom_ + (to - scrollFrom_) * part);
        Place();
    };
    scroll_ = Tween::Value(
                  *this, [] { return 0.0f; }, follow, 1, scroll.seconds)
                  .OnEnd([this] {
                      // The list is emptied before the calls, so that one of them can start
                      // another scroll and store its own.
                      for (const auto& call : std::exchange(scrollDone_, {})) call();
                  });
    return true;
}

void ListView::JumpTo(int item, float viewAt, float itemAt) {
    if (item < 0 || item >= count_) return;
    EndScroll();
    // PositionFor reads measures_, which may be out of date since the last Place.
    measures_ = Measure();
    glide_.SetRange(End(), measures_.view);
    glide_.JumpTo(PositionFor(item, viewAt, itemAt));
    Place();
}

bool ListView::IsScrolling() const {
    return scroll_.IsRunning() || glide_.IsHeld() || glide_.IsMoving();
}

// Ends a smooth scroll where it is. Who waits for its end hears of it in the next step of the tweens.
void ListView::EndScroll() {
    if (scroll_.IsRunning()) scroll_.Kill();
    for (auto& call : std::exchange(scrollDone_, {})) Tween::After(*this, 0, std::move(call));
}

void ListView::Update() {
    ready_ = true;
    FollowWheel();
    // During a smooth scroll the glide does not step, because the tween sets the position.
    const bool moved = !scroll_.IsRunning() && glide_.Step(Time::Delta());
    // Comparing the measures notices a resized list or template while nothing moves.
    if (moved || Measure() != measures_) Place();
}

void ListView::Disabled() {
    finger_ = -1;
    glide_.JumpTo(glide_.Position());
}

void ListView::FollowWheel() {
    const Vec2 wheel = Input::Wheel();
    if (wheel == Vec2{} || !IsUnderMouse()) return;
    EndScroll();
    // One notch up goes 160 towards the beginning. The sideways wheel counts only when y is zero,
    // and with the opposite sign.
    glide_.Roll(-WheelStep * (wheel.y != 0 ? wheel.y : -wheel.x));
}

bool ListView::IsUnderMouse() const {
    const Object* top = Pointer::TopAt(Input::MousePosition());
    // The topmost object decides, so something that lies over the list keeps the wheel from it.
    return top != nullptr && top->IsWithin(Owner());
}

double ListView::DragPoint(const Event& event) const {
    const Vec2 point = Pointer::ToLocal(Owner(), event.screen);
    // Turned so that the value grows in the direction of later items, as positions do.
    return vertical ? -point.y : point.x;
}

bool ListView::WantsDrag(const Event& event) {
    // While one finger drags, only that finger gets a yes.
    if (finger_ >= 0 || !Pointer::IsUsable(Owner())) return finger_ == event.finger;
    // A finger on a list in motion stops it and touches nothing else.
    if (glide_.IsSeenMoving()) return true;
    if (End() <= 0) return false;
    const Vec2 way = Pointer::ToLocal(Owner(), event.screen) - Pointer::ToLocal(Owner(), event.start);
    // In canvas units, 25 along and 10 across is a drag; 25 along and 30 across is not.
    return std::abs(Along(way)) >= Slack && std::abs(Along(way)) > std::abs(Across(way));
}

void ListView::TouchBegan(const Event& event) {
    if (finger_ >= 0 || !WantsDrag(event)) return;
    finger_ = event.finger;
    EndScroll();
    Event before = event;
    // The glide is held where the finger was before its latest movement, so that TouchMoved, which
    // follows with the present point, does not lose that part.
    before.screen = event.screen - event.moved;
    glide_.Hold(DragPoint(before));
}

void ListView::TouchMoved(const Event& event) {
    // A touch that was no drag at first can become one with any later movement.
    if (finger_ < 0) TouchBegan(event);
    if (finger_ == event.finger) glide_.Follow(DragPoint(event));
}

void ListView::TouchEnded(const Event& event, bool) {
    if (finger_ != event.finger) return;
    finger_ = -1;
    glide_.LetGo();
}

void ListView::TouchCancelled(const Event& event) {
    // A cancelled touch lets go of the list just as a lifted finger does.
    TouchEnded(event, false);
}

// The window loses its fingers together with the focus.
void ListView::FocusChanged(bool) {
    finger_ = -1;
    glide_.LetGo();
}
