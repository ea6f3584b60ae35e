/*
 * Arranges the active children of an object in a row, a column or a grid, and only when something
 * has changed. Enabled groups stand in one shared list, which RebuildChanged goes over until a
 * pass changes nothing; Rebuild does a whole subtree at once. A group reads its state into `now_`,
 * compares it with `laidOut_`, places the children and reads again.
 */
#include "engine/interface/LayoutGroup.h"

#include <algorithm>

#include "engine/scene/Object.h"
#include "engine/text/Label.h"

namespace {

// Groups within groups settle from the inside out; deeper nesting than this goes on in the next frame.
constexpr int MostPasses = 8;

std::vector<Ref<LayoutGroup>> groups;

float& Along(Vec2& size, bool isRow) {
    return isRow ? size.x : size.y;
}
float Along(const Vec2& size, bool isRow) {
    return isRow ? size.x : size.y;
}

}  // namespace

void LayoutGroup::Declare(Fields<LayoutGroup>& fields) {
    fields("kind", &LayoutGroup::kind);
    fields("spacing", &LayoutGroup::spacing);
    fields("left", &LayoutGroup::left);
    fields("right", &LayoutGroup::right);
    fields("top", &LayoutGroup::top);
    fields("bottom", &LayoutGroup::bottom);
    fields("align", &LayoutGroup::align);
    fields("cellSize", &LayoutGroup::cellSize);
    fields("perLine", &LayoutGroup::perLine);
    fields("stretchesAcross", &LayoutGroup::stretchesAcross);
    fields("fitsToContent", &LayoutGroup::fitsToContent);
}

void LayoutElement::Declare(Fields<LayoutElement>& fields) {
    fields("preferred", &LayoutElement::preferred);
    fields("flexible", &LayoutElement::flexible);
    fields("fitsText", &LayoutElement::fitsText);
    fields("ignored", &LayoutElement::ignored);
}

void LayoutGroup::Enabled() {
    groups.emplace_back(this);
    laidOut_ = {};
}

void LayoutGroup::Disabled() {
    std::erase(groups, Ref<LayoutGroup>(this));
}

void LayoutGroup::Rebuild() {
    const auto inside = Owner().Collect<LayoutGroup>(Object::Which::All);
    // Backwards, so that inner groups have their size before the outer ones measure them. This
    // needs Collect to list parents before children.
    for (auto group = inside.rbegin(); group != inside.rend(); ++group) {
        (*group)->laidOut_ = {};
        (*group)->RebuildIfChanged();
    }
}

void LayoutGroup::RebuildChanged() {
    for (int pass = 0; pass < MostPasses; ++pass) {
        bool changed = false;
        for (const Ref<LayoutGroup>& group : groups)
            if (group && group->RebuildIfChanged()) changed = true;
        if (!changed) return;
    }
}

// Only what Read gathers can trigger a new layout. Positions aren't part of it, so a child that
// other code moves stays where it was put.
bool LayoutGroup::RebuildIfChanged() {
    Read(now_);
    if (now_ == laidOut_) return false;
    if (kind == Kind::Grid)
        PlaceGrid();
    else
        PlaceLine(kind == Kind::Row);
    // Read again, since placing may have changed sizes.
    Read(laidOut_);
    return true;
}

void LayoutGroup::Read(Input& input) const {
    input.items.clear();
    for (Object* child : Owner().Children()) {
        if (!child->IsActive() || child->IsDestroyed()) continue;
        Item item{child, child->Rect().Size(), {}};
        if (const LayoutElement* element = child->Get<LayoutElement>()) {
            if (element->ignored) continue;
            const Label* label = element->fitsText ? child->Get<Label>() : nullptr;
            if (label != nullptr)
                item.size = {label->IsWrapping() ? item.size.x : label->TextSize().x, label->TextSize().y};
            item.flexible = element->flexible;
            // A preferred size of zero or more wins, a negative one means none. A flexible child
            // without one starts from zero, or the size it was stretched to last time would count
            // as content and use up the spare room.
            for (const bool isRow : {true, false}) {
                if (Along(element->preferred, isRow) >= 0)
                    Along(item.size, isRow) = Along(element->preferred, isRow);
                else if (Along(element->flexible, isRow) > 0)
                    Along(item.size, isRow) = 0;
            }
        }
        input.items.push_back(item);
    }
    input.size = Owner().Rect().Size();
    input.spacing = spacing;
    input.align = align;
    input.cellSize = cellSize;
    input.padding = {{left, bottom}, {right, top}};
    input.kind = static_cast<int>(kind);
    input.perLine = perLine;
    input.stretchesAcross = stretchesAcross;
    input.fitsToContent = fitsToContent;
}

void LayoutGroup::PlaceLine(bool isRow) {
    Vec2 content;
    float shares = 0;
    for (const Item& item : now_.items) {
        Along(content, isRow) += Along(item.size, isRow);
        Along(content, !isRow) = std::max(Along(content, !isRow), Along(item.size, !isRow));
        shares += Along(item.flexible, isRow);
    }
    // Widths of 30 and 50 with a spacing of 10 make 90. Without the check an empty group would get
    // minus one gap.
    if (!now_.items.empty()) Along(content, isRow) += Along(spacing, isRow) * static_cast<float>(now_.items.size() - 1);
    // Before the room is measured, since it may change the group's own size.
    if (fitsToContent) Fit(content, !stretchesAcross, isRow);

    const Vec2 room = Owner().Rect().Size() - Vec2{left + right, bottom + top};
    const float spare = Along(room, isRow) - Along(content, isRow);
    // With a room of 200 and a content of 90, two children of flexible 1 get 55 each. When the
    // content is too large nobody shrinks.
    const float perShare = shares > 0 ? std::max(0.0f, spare) / shares : 0;
    // A row runs from the left, a column from the top.
    float at = perShare > 0 ? 0 : spare * (isRow ? align.x : 1 - align.y);
    for (const Item& item : now_.items) {
        Vec2 size = item.size;
        Along(size, isRow) += Along(item.flexible, isRow) * perShare;
        if (stretchesAcross || Along(item.flexible, !isRow) > 0) Along(size, !isRow) = Along(room, !isRow);
        const Vec2 free = room - size;
        // Positions count from the lower left corner, so a column turns `at` round: in a height of
        // 100, a first child of 20 at 0 gets y 80.
        Place(item, isRow ? Vec2{at, free.y * align.y} : Vec2{free.x * align.x, free.y - at}, size);
        at += Along(size, isRow) + Along(spacing, isRow);
    }
}

void LayoutGroup::PlaceGrid() {
    const Vec2 step = cellSize + spacing;
    const int count = static_cast<int>(now_.items.size());
    const float width = Owner().Rect().Size().x - left - right;
    int columns = perLine;
    // One more spacing makes up for the gap that the last column doesn't have: a width of 320 with
    // cells of 100 and a spacing of 10 gives 330 / 110 = 3. The small addition keeps a rounding
    // error from costing a column.
    if (columns <= 0) columns = step.x > 0 ? std::max(1, static_cast<int>((width + spacing.x) / step.x + 0.001f)) : 1;
    // Rounded up: 7 children in 3 columns take 3 lines.
    const int lines = (count + columns - 1) / columns;
    const auto extent = [&](int cells, float size, float gap) {
        return cells > 0 ? static_cast<float>(cells) * (size + gap) - gap : 0;
    };
    const Vec2 content{extent(std::min(count, columns), cellSize.x, spacing.x), extent(lines, cellSize.y, spacing.y)};
    // The width may follow the content only when `perLine` fixes the columns; otherwise the
    // columns were themselves worked out from the width.
    if (fitsToContent) Fit(content, perLine > 0, false);

    const Vec2 spare = Owner().Rect().Size() - Vec2{left + right, bottom + top} - content;
    for (int i = 0; i < count; ++i) {
        // Lines count from the bottom, so the first children go to the highest one.
        const Vec2 cell{static_cast<float>(i % columns), static_cast<float>(lines - 1 - i / columns)};
        Place(now_.items[i], spare * align + cell * step, cellSize);
    }
}

void LayoutGroup::Fit(Vec2 content, bool fitsAcross, bool isRow) {
    Vec2 size = content + Vec2{left + right, bottom + top};
    if (!fitsAcross) Along(size, !isRow) = Along(Owner().Rect().Size(), !isRow);
    if (size != Owner().Rect().Size()) Owner().Rect().SetSize(size);
}

// Both anchors lie in the lower left corner, so the offset is the full size. The position is the
// pivot's: with a left padding of 5, a corner at 10 and a width of 40, a pivot of 0.5 gives x 35.
void LayoutGroup::Place(const Item& item, Vec2 corner, Vec2 size) const {
    Rectangle& rect = item.object->Rect();
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetSizeOffset(size);
    rect.SetPosition(Vec2{left, bottom} + corner + size * rect.Pivot());
}
