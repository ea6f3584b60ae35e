/*
 * Sorts the registered canvases and cuts their display lists into sections in drawing order.
 * Refresh re-sorts the outermost active canvases into sheets if anything was marked stale, brings
 * their lists up to date and gathers the changes in the sheets. TakeChanged and Collect read those
 * sheets for one view, so they show the state as of the last Refresh.
 */
#include "engine/scene/DrawOrder.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Canvas.h"
#include "engine/scene/DisplayList.h"
#include "engine/scene/Object.h"

namespace {

// Smoothed edges and rounding reach over a box by less than this, in pixels.
constexpr float Rim = 1;

// The way down to an object, as the numbers of the children to take.
std::vector<int> PathTo(const Object& object) {
    // Such paths compare number by number, which gives tree order: {0, 2} comes before its child
    // {0, 2, 1}, and that before {0, 3}.
    std::vector<int> path;
    for (const Object* at = &object; at != nullptr; at = at->Parent()) path.push_back(at->Index());
    std::ranges::reverse(path);
    return path;
}

}  // namespace

std::vector<Canvas*> DrawOrder::canvases_;
std::vector<DrawOrder::Sheet> DrawOrder::sheets_;
bool DrawOrder::isStale_ = true;
bool DrawOrder::areOthers_ = true;

void DrawOrder::Add(Canvas& canvas) {
    canvases_.push_back(&canvas);
    Changed();
}

void DrawOrder::Remove(Canvas& canvas) {
    std::erase(canvases_, &canvas);
    // The sheet holds a bare pointer, so it goes at once. Sort can't notice the loss later, as it
    // compares with the sheets that are left; hence the flag.
    areOthers_ |= std::erase_if(sheets_, [&canvas](const Sheet& sheet) { return sheet.canvas == &canvas; }) > 0;
    Changed();
}

bool DrawOrder::Refresh() {
    if (isStale_) Sort();
    for (Sheet& sheet : sheets_) {
        sheet.canvas->list_->Refresh(sheet.canvas->ScaleFactor());
        sheet.changed.Add(sheet.canvas->list_->TakeChanged(), {}, 0);
    }
    return std::exchange(areOthers_, false);
}

void DrawOrder::Sort() {
    isStale_ = false;
    std::vector<std::pair<std::vector<int>, Sheet>> found;
    for (Canvas* canvas : canvases_) {
        if (!canvas->IsActiveAndEnabled() || &canvas->Outermost() != canvas || canvas->HasLostView()) continue;
        canvas->list_->Inherit(1, ClipArea());
        found.emplace_back(PathTo(canvas->Owner()), Sheet{canvas, canvas->GetView(), canvas->GetOrder()});
    }
    std::ranges::sort(found, {}, [](const auto& one) -> const std::vector<int>& { return one.first; });

    // If nothing differs, the old sheets stay: they hold changes not yet taken and the last place.
    const bool isSame = std::ranges::equal(
        found, sheets_, [](const auto& one, const Sheet& former) { return one.second.IsSameAs(former); });
    if (isSame) return;
    sheets_.clear();
    for (auto& [path, sheet] : found) sheets_.push_back(sheet);
    areOthers_ = true;
}

ChangedArea DrawOrder::TakeChanged(const View* view) {
    ChangedArea changed;
    for (Sheet& sheet : sheets_) {
        if (sheet.view != view) continue;
        const Transform place = sheet.canvas->ToPixels();
        if (std::exchange(sheet.place, place) != place) changed.AddAll();
        changed.Add(std::exchange(sheet.changed, {}), place, Rim);
    }
    return changed;
}

void DrawOrder::Collect(const View* view, std::vector<Section>& into) {
    into.clear();
    for (const Sheet& sheet : sheets_)
        if (sheet.view == view) AddSections(*sheet.canvas, *sheet.canvas, into);
}

// Inner canvases split the list. With 5 batches and an inner canvas of equal order before batch 2,
// this gives 0 to 2, the inner one, then 2 to 5. Were its order higher, 2 to 5 would land in front
// of it, since upper_bound goes behind lower and equal orders only.
void DrawOrder::AddSections(const Canvas& canvas, const Canvas& outermost, std::vector<Section>& into) {
    DisplayList& list = *canvas.list_;
    size_t at = 0;
    const auto add = [&](size_t end) {
        if (at == end) return;
        const auto place = std::ranges::upper_bound(into, canvas.GetOrder(), {}, &Section::order);
        into.insert(place, {&outermost, &list, at, end, canvas.GetOrder()});
        at = end;
    };
    for (const DisplayList::Inner& inner : list.Inners()) {
        add(inner.batch);
        AddSections(*inner.canvas, outermost, into);
    }
    add(list.Batches().size());
}
