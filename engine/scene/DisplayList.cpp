/*
 * Turns the subtree of a canvas into batches of triangles in graphics memory and redoes only what
 * was marked as changed. Marks queue single items; Refresh then gathers the tree if needed, works
 * out alpha and clip areas, repaints or moves the queued items, composes batches and goes on to
 * the canvases inside. Each item has two meshes: the painted one in the graphic's own units, and
 * the placed one in world units, cut by masks. Bind sends the placed corners and the indices, so
 * it has to follow Refresh. The areas to draw again collect in changed_.
 */
#include "engine/scene/DisplayList.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "engine/core/Time.h"
#include "engine/graphics/Pages.h"
#include "engine/graphics/Painter.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Graphic.h"
#include "engine/scene/Object.h"

namespace {

// Kept for all lists, so that a steady frame takes no memory.
Mesh paintedNow;
Mesh placedNow;
Mesh cutNow;
ClipArea areaNow;
// Counts for all lists together. Stamps begin at 1, so that 0 can mean that a scope's area has not
// been set yet.
uint32_t lastAreaStamp = 0;

// A graphic that minds is painted again when its size on the screen has changed by more than this.
constexpr float NoticedScale = 0.01f;
// In corners. A store with 1000 of them in use is packed anew once it holds more than 6096.
constexpr size_t SmallWaste = 4096;
// From this size on, in square units, a plain colour is worth a draw call that needs no page.
constexpr float LargeArea = 200000;

// The root of the factor by which areas grow, so turning does not matter: stretching by 2 and 8
// gives 4.
float ScaleOf(const Transform& transform) {
    return std::sqrt(std::abs(transform.a * transform.d - transform.b * transform.c));
}

int16_t ToShort(float value) {
    // Clamped first, since a larger number would not fit into 16 bits.
    return static_cast<int16_t>(std::lround(std::clamp(value, -32767.0f, 32767.0f)));
}

// Tells the corners where in the graphic's rectangle they lie.
void MarkPlaces(Mesh& mesh, const Bounds& bounds) {
    const Vec2 size = bounds.Size();
    // An empty rectangle has no places to tell, and the divisions below would fail.
    if (size.x == 0 || size.y == 0) return;
    for (Corner& corner : mesh.corners) {
        corner.s = ToShort((corner.x - bounds.min.x) / size.x * Corner::Steps);
        corner.t = ToShort((corner.y - bounds.min.y) / size.y * Corner::Steps);
        corner.width = ToShort(size.x);
        corner.height = ToShort(size.y);
    }
}

Bounds Around(std::span<const Corner> corners) {
    if (corners.empty()) return {};
    // Starts from the first corner, not from zero, or the origin would become part of every
    // result.
    Bounds all{{corners[0].x, corners[0].y}, {corners[0].x, corners[0].y}};
    for (const Corner& corner : corners) {
        all.min = {std::min(all.min.x, corner.x), std::min(all.min.y, corner.y)};
        all.max = {std::max(all.max.x, corner.x), std::max(all.max.y, corner.y)};
    }
    return all;
}

void Move(std::span<const Corner> from, std::span<Corner> to, const Transform& transform) {
    // Only the positions are written; colours and the rest stay as they are in the target, which
    // must be at least as long as the source.
    for (size_t i = 0; i < from.size(); i++) {
        to[i].x = transform.a * from[i].x + transform.b * from[i].y + transform.x;
        to[i].y = transform.c * from[i].x + transform.d * from[i].y + transform.y;
    }
}

}  // namespace

DisplayList::~DisplayList() {
    // Without a first Bind there is nothing to delete.
    if (arrays_ == 0 || !Pages::IsStarted()) return;
    glDeleteVertexArrays(1, &arrays_);
    glDeleteBuffers(2, buffers_);
}

// --- What has changed

void DisplayList::Mark(const Graphic& graphic, bool Item::*what) {
    // The number may stem from an earlier gathering or from another list, so it counts only if the
    // item there points back at the graphic.
    const size_t item = graphic.listed_;
    if (item >= items_.size() || items_[item].graphic != &graphic) return;  // will be gathered anyway
    items_[item].*what = true;
    Queue(item);
}

void DisplayList::Queue(size_t item) {
    if (std::exchange(items_[item].isQueued, true)) return;
    queue_.push_back(static_cast<uint32_t>(item));
}

void DisplayList::Refresh(float pixelsPerUnit) {
    // These are positions in the present items_, so they have to be used before Gather renumbers
    // them. The marks outlast a gathering, the queue does not.
    for (const uint32_t item : std::exchange(waiting_, {})) {
        items_[item].isChanged = items_[item].isMoved = true;  // at once, also what is gentle
        Queue(item);
    }
    if (isTreeStale_) Gather();
    if (std::exchange(pixelsPerUnit_, pixelsPerUnit) != pixelsPerUnit)
        for (size_t i = 0; i < items_.size(); i++)
            if (items_[i].graphic->mindsScale_) Queue(i);
    if (areScopesStale_) RefreshScopes();

    const bool isNewStep = std::exchange(step_, Time::GentleStep()) != Time::GentleStep();
    size_t waiting = 0;
    for (size_t i = 0; i < queue_.size(); i++) {
        Item& item = items_[queue_[i]];
        if (item.graphic->isGentle && !isNewStep && !item.isMoved) {
            // Kept for a later step by moving it to the front of the same queue. The write
            // position never overtakes the read position, so no unread entry is lost.
            queue_[waiting++] = queue_[i];
            continue;
        }
        item.isQueued = false;
        // Both the old place and the new one must be drawn again. Emptying it here also keeps an
        // item that has become invisible from being counted twice.
        changed_.Add(std::exchange(item.shown, {}));
        if (scopes_[item.scope].alpha <= 0) continue;  // its marks stay until it can be seen
        RefreshItem(item);
        changed_.Add(item.shown);
    }
    queue_.resize(waiting);

    // Only after the items, as placing them can change how many indices they have. RefreshLooks in
    // turn needs the batches this makes.
    if (areBatchesStale_) Compose();
    RefreshLooks(isNewStep);
    // Comes last, since RefreshScopes has by now handed the inner lists their alpha and clip area.
    for (const Inner& inner : inners_) {
        DisplayList& list = *inner.canvas->list_;
        list.Refresh(pixelsPerUnit);
        changed_.Add(list.TakeChanged(), {}, 0);
    }
}

// --- The tree

void DisplayList::Gather() {
    // Cleared before the walk, because AddItem sets it again for a graphic that has not started.
    isTreeStale_ = false;
    areScopesStale_ = true;
    areBatchesStale_ = true;
    formerItems_.swap(items_);
    formerScopes_.swap(scopes_);
    items_.clear();
    // Scope 0 stands for what surrounds the canvas. Only Inherit sets it, so it is carried over.
    scopes_.assign(1, formerScopes_[0]);
    formerInners_.swap(inners_);
    inners_.clear();
    // Nothing is lost: RefreshScopes, which is due now, queues every item that still carries a
    // mark.
    queue_.clear();
    passed_ = 0;
    Visit(canvas_.Owner(), 0);
    CompareWithFormer();
}

// What is there no more has left its place to others.
void DisplayList::CompareWithFormer() {
    for (const Item& former : formerItems_)
        if (!former.isKept) changed_.Add(former.shown);
    const bool areOthers = !std::ranges::equal(inners_, formerInners_, {}, &Inner::canvas, &Inner::canvas);
    if (areOthers || std::exchange(order_, canvas_.GetOrder()) != canvas_.GetOrder()) changed_.AddAll();
}

void DisplayList::Visit(Object& object, int scope) {
    if (!object.IsActive()) return;
    // Another canvas begins here. It has a list of its own, so only its position among the items
    // is noted.
    if (object.GetCanvas() != &canvas_) {
        if (object.GetCanvas()->IsEnabled()) AddInner(*object.GetCanvas(), scope);
        return;
    }
    if (object.HasScope()) scope = AddScope(object, scope);
    if (Graphic* graphic = object.GetGraphic(); graphic != nullptr && graphic->IsEnabled()) AddItem(*graphic, scope);
    // Children come after their parent and so lie above it. The scope is passed by value, so that
    // one found in a child does not reach its siblings.
    for (Object* child : object.Children()) Visit(*child, scope);
}

void DisplayList::AddItem(Graphic& graphic, int scope) {
    if (!graphic.HasStarted()) {
        isTreeStale_ = true;  // next time
        return;
    }
    const size_t former = graphic.listed_;
    const bool isKnown = former < formerItems_.size() && formerItems_[former].graphic == &graphic;
    // The copy keeps its places in both stores, so an unchanged graphic need not be painted again.
    // The former item is marked as kept only afterwards, which leaves the mark off in the copy.
    Item& item = items_.emplace_back(isKnown ? formerItems_[former] : Item{&graphic});
    if (isKnown) {
        formerItems_[former].isKept = true;
        // It lay below something that now lies below it.
        if (former < passed_) changed_.Add(item.shown);
        // One past the highest former position met so far. If A, B, C becomes A, C, B, then C
        // raises this to 3, and B with its former position 1 is recognised as having moved up.
        passed_ = std::max(passed_, former + 1);
    }
    item.scope = scope;
    item.isQueued = false;
    graphic.listed_ = static_cast<uint32_t>(items_.size()) - 1;
}

void DisplayList::AddInner(Canvas& canvas, int scope) {
    const size_t number = inners_.size();
    if (number < formerInners_.size()) {
        const size_t former = formerInners_[number].item;
        // The canvas now follows an item it used to lie below. Its own extent is not known here,
        // so everything is drawn again.
        if (former < passed_) changed_.AddAll();
        passed_ = std::max(passed_, former);
    }
    inners_.push_back({&canvas, items_.size(), 0, scope});
}

int DisplayList::AddScope(const Object& object, int outer) {
    const auto former = std::ranges::find(formerScopes_, &object, &Scope::object);
    // A known scope keeps its alpha, area and stamp, so that items under an unchanged mask need
    // not be placed again.
    Scope scope = former != formerScopes_.end() ? *former : Scope{&object};
    const auto find = [&object]<class T>(const T*& found) {
        found = object.Get<T>();
        if (found != nullptr && !found->IsEnabled()) found = nullptr;
    };
    find(scope.group);
    find(scope.mask);
    scope.outer = outer;
    scopes_.push_back(std::move(scope));
    return static_cast<int>(scopes_.size()) - 1;
}

// --- Groups and masks

void DisplayList::RefreshScopes() {
    areScopesStale_ = false;
    // One pass is enough, since an outer scope is added before those inside it and its values are
    // already new. A group of 0.5 within one of 0.5 gives 0.25.
    for (size_t i = 1; i < scopes_.size(); i++) {
        Scope& scope = scopes_[i];
        const Scope& outer = scopes_[scope.outer];
        const float alpha =
            outer.alpha * (scope.group != nullptr ? std::clamp(scope.group->GetAlpha(), 0.0f, 1.0f) : 1);
        // What was invisible is no part of any batch.
        areBatchesStale_ |= (alpha > 0) != (scope.alpha > 0);
        scope.alpha = alpha;
        if (scope.mask != nullptr) {
            const Rectangle& rectangle = scope.object->Rect();
            areaNow.Set(rectangle.ToWorld(), rectangle.LocalBounds(), outer.area);
        }
        const ClipArea& area = scope.mask != nullptr ? areaNow : outer.area;
        // An equal area keeps its stamp, and with it the items below keep their cut meshes.
        if (scope.areaStamp != 0 && area == scope.area) continue;
        scope.area = area;
        scope.areaStamp = ++lastAreaStamp;
    }
    for (size_t i = 0; i < items_.size(); i++) {
        Item& item = items_[i];
        const Scope& scope = scopes_[item.scope];
        // Alpha is part of the painted colours and needs a new painting; a new clip area only
        // needs a new placing.
        if (item.alpha != scope.alpha) item.isChanged = true;
        if (item.areaStamp != scope.areaStamp) item.isMoved = true;
        if (item.isChanged || item.isMoved) Queue(i);
    }
    for (const Inner& inner : inners_)
        inner.canvas->list_->Inherit(scopes_[inner.scope].alpha, scopes_[inner.scope].area);
}

void DisplayList::Inherit(float alpha, const ClipArea& area) {
    Scope& outside = scopes_[0];
    if (outside.alpha == alpha && outside.area == area) return;
    areBatchesStale_ |= (alpha > 0) != (outside.alpha > 0);
    outside.alpha = alpha;
    outside.area = area;
    outside.areaStamp = ++lastAreaStamp;
    // The list takes this further into its own scopes when the outer one refreshes it.
    areScopesStale_ = true;
}

// --- One graphic

void DisplayList::RefreshItem(Item& item) {
    const Rectangle& rectangle = item.graphic->Owner().Rect();
    const Transform& toWorld = rectangle.ToWorld();
    const Bounds bounds = rectangle.LocalBounds();
    if (bounds != item.bounds) {
        item.bounds = bounds;
        item.isChanged = true;
    }
    const bool isTurned = Painter::IsTurned(toWorld);
    item.isChanged |= std::exchange(item.isTurned, isTurned) != isTurned;
    if (item.isChanged || item.graphic->mindsScale_) {
        const float scale = ScaleOf(toWorld) * pixelsPerUnit_;
        // Measured against the scale of the last painting, not of the last frame, so slow growth
        // adds up. Painted at 2, it is painted again once the scale differs by more than 0.02.
        item.isChanged |= std::abs(scale - item.pixelsPerUnit) > item.pixelsPerUnit * NoticedScale;
        if (item.isChanged) item.pixelsPerUnit = scale;
    }
    if (item.isChanged) Paint(item);
    Place(item, toWorld);
    // Cleared only now, because Place still has to know whether the mesh is new.
    item.isChanged = item.isMoved = false;
}

void DisplayList::Paint(Item& item) {
    const Scope& scope = scopes_[item.scope];
    Graphic& graphic = *item.graphic;
    // Remembered so that RefreshScopes can tell when the scope's alpha no longer matches what was
    // painted.
    item.alpha = scope.alpha;
    Color tint = graphic.GetColor() * graphic.GetShade();
    tint.a = std::clamp(tint.a, 0.0f, 1.0f) * scope.alpha;

    paintedNow.Clear();
    const std::shared_ptr<Look>& look = graphic.GetLook();
    const bool hasLook = look != nullptr && look->kind != Look::Kind::Plain && look->kind != Look::Kind::Blend;
    Painter painter(paintedNow, tint, item.pixelsPerUnit, item.isTurned, hasLook);
    graphic.Paint(painter);
    if (look != nullptr) MarkPlaces(paintedNow, item.bounds);
    // The next Refresh paints it once more.
    if (painter.IsWaiting()) waiting_.push_back(graphic.listed_);
    painted_.Put(item.painted, paintedNow);
}

// Letters are drawn for whole pixels. Standing upright, they are moved by less than one to lie on them.
Transform DisplayList::OnWholePixels(const Transform& toWorld) const {
    if (Painter::IsTurned(toWorld)) return toWorld;
    const Transform toPixels = canvas_.ToPixels();
    const Vec2 pixel = toPixels.Apply({toWorld.x, toWorld.y});
    Transform moved = toWorld;
    // At two pixels to the unit, a letter at pixel 10.3 is moved by -0.15 units to reach pixel 10.
    if (toPixels.a != 0) moved.x += (std::round(pixel.x) - pixel.x) / toPixels.a;
    if (toPixels.d != 0) moved.y += (std::round(pixel.y) - pixel.y) / toPixels.d;
    return moved;
}

void DisplayList::Place(Item& item, const Transform& exactToWorld) {
    const Transform toWorld = item.graphic->mindsScale_ ? OnWholePixels(exactToWorld) : exactToWorld;
    const Scope& scope = scopes_[item.scope];
    item.areaStamp = scope.areaStamp;
    const std::span<const Corner> corners = painted_.Corners(item.painted);
    const bool isOpen = scope.area.IsEverything();
    // The cheap way: the same corners in the same place, only moved, so indices and batches stay
    // valid. A mesh that was cut has other corners than the painted one and must be built anew,
    // even if the mask is gone.
    if (!item.isChanged && !item.isCut && isOpen) {
        Move(corners, placed_.Corners(item.placed), toWorld);
    } else {
        placedNow.corners.assign(corners.begin(), corners.end());
        Move(corners, placedNow.corners, toWorld);
        const auto indices = painted_.Indices(item.painted);
        const auto runs = painted_.Runs(item.painted);
        placedNow.indices.assign(indices.begin(), indices.end());
        placedNow.runs.assign(runs.begin(), runs.end());
        item.isCut = !isOpen && !scope.area.Holds(placedNow.corners);
        if (item.isCut) scope.area.Cut(placedNow, cutNow);
        areBatchesStale_ |= placed_.Put(item.placed, item.isCut ? cutNow : placedNow);
    }
    item.shown = Around(placed_.Corners(item.placed));
    const MeshStore::Extent& extent = item.placed.corners;
    // One range covers all changes, with whatever lies between them: corners 100 to 104 and 900 to
    // 904 are sent as 100 to 904.
    firstChanged_ = std::min(firstChanged_, extent.start);
    endChanged_ = std::max(endChanged_, extent.start + extent.count);
}

// --- Draw calls

void DisplayList::Compose() {
    areBatchesStale_ = false;
    areIndicesChanged_ = true;
    TidyUp(painted_, &Item::painted);
    // Packing gives the corners new positions, so all must be sent, and it has to happen before
    // AddBatches turns these positions into indices.
    if (TidyUp(placed_, &Item::placed)) {
        firstChanged_ = 0;
        endChanged_ = static_cast<uint32_t>(placed_.AllCorners().size());
    }
    indices_.clear();
    batches_.clear();
    auto inner = inners_.begin();
    bool isApart = false;  // there is a canvas between the last batch and what follows
    for (size_t i = 0; i < items_.size(); i++) {
        for (; inner != inners_.end() && inner->item == i; ++inner) {
            // The number of batches that are drawn before this canvas.
            inner->batch = batches_.size();
            isApart = true;
        }
        // An item skipped here leaves isApart set, so that the next visible one still cannot join
        // a batch from below the canvas.
        if (scopes_[items_[i].scope].alpha <= 0 || items_[i].placed.runs.count == 0) continue;
        AddBatches(items_[i], isApart);
        isApart = false;
    }
    for (; inner != inners_.end(); ++inner) inner->batch = batches_.size();
    looks_.resize(batches_.size());
}

void DisplayList::AddBatches(const Item& item, bool isApart) {
    const Look* look = item.graphic->GetLook().get();
    const std::span<const uint32_t> indices = placed_.Indices(item.placed);
    const uint32_t firstCorner = item.placed.corners.start;
    const Vec2 size = item.shown.Size();
    const bool isText = item.graphic->mindsScale_ && canvas_.GetView() != nullptr;
    size_t at = 0;
    for (const Mesh::Run& run : placed_.Runs(item.placed)) {
        // A plain area of 500 x 500 units is large, one of 600 x 300 is not.
        const bool isLarge = run.page == 0 && size.x * size.y > LargeArea;
        const auto fits = [&](Brush::Batch& last) {
            return last.look == look && last.isOpaque == run.isOpaque && last.isLarge == isLarge &&
                   last.isText == isText && Pages::Join(last.page, run.page);
        };
        if (isApart || batches_.empty() || !fits(batches_.back())) {
            const auto first = static_cast<uint32_t>(indices_.size());
            batches_.push_back({look, run.page, first, 0, run.isOpaque, true, isLarge, isText});
        }
        batches_.back().isWhite &= run.isWhite;
        isApart = false;
        // The mesh counts its corners from 0, the buffer holds those of all items: with a first
        // corner of 40, index 2 becomes 42.
        for (; at < run.indexEnd; at++) indices_.push_back(firstCorner + indices[at]);
        batches_.back().count = static_cast<uint32_t>(indices_.size()) - batches_.back().first;
    }
}

// What left and what outgrew its place leaves gaps behind.
bool DisplayList::TidyUp(MeshStore& store, MeshStore::Place Item::*place) {
    size_t used = 0;
    for (const Item& item : items_) used += (item.*place).corners.count;
    if (store.AllCorners().size() <= used * 2 + SmallWaste) return false;
    spare_.Clear();
    for (Item& item : items_) spare_.Copy(item.*place, store);
    // The old store stays as the spare, and its memory serves the next packing.
    std::swap(spare_, store);
    return true;
}

void DisplayList::RefreshLooks(bool isNewStep) {
    const Look* last = nullptr;
    for (size_t i = 0; i < batches_.size(); i++) {
        const Look* look = batches_[i].look;
        if (look == nullptr) continue;
        // Compared by value with a copy from the last time, so a look can be altered in place
        // without any mark. One that moves counts as changed once in each gentle step.
        const bool hasChanged = (isNewStep && look->IsMoving()) || looks_[i] != *look;
        looks_[i] = *look;
        if (hasChanged && std::exchange(last, look) != look) LookHasChanged(*look);
    }
}

void DisplayList::LookHasChanged(const Look& look) {
    for (const Item& item : items_)
        if (item.graphic->GetLook().get() == &look) changed_.Add(item.shown);
}

// --- Graphics memory

void DisplayList::Bind() {
    if (arrays_ == 0) {
        glGenVertexArrays(1, &arrays_);
        glGenBuffers(2, buffers_);
    }
    // Bound before the upload, because the binding of the index buffer is kept in the vertex
    // array.
    glBindVertexArray(arrays_);
    Upload();
}

void DisplayList::Upload() {
    const std::span<const Corner> corners = placed_.AllCorners();
    const auto send = [this](GLenum kind, int buffer, const void* data, size_t bytes, size_t from, size_t end) {
        glBindBuffer(kind, buffers_[buffer]);
        if (bytes > room_[buffer]) {
            // Half as much again, so that slow growth does not allocate every time: 1000 bytes get
            // room for 1500. The new memory is empty, so the whole content is sent, not just the
            // range.
            room_[buffer] = bytes + bytes / 2;
            glBufferData(kind, static_cast<GLsizeiptr>(room_[buffer]), nullptr, GL_DYNAMIC_DRAW);
            from = 0;
            end = bytes;
        }
        glBufferSubData(kind, static_cast<GLintptr>(from), static_cast<GLsizeiptr>(end - from),
                        static_cast<const char*>(data) + from);
    };
    if (firstChanged_ < endChanged_) {
        const size_t former = room_[0];
        send(GL_ARRAY_BUFFER, 0, corners.data(), corners.size_bytes(), firstChanged_ * sizeof(Corner),
             endChanged_ * sizeof(Corner));
        // Once is enough, since the description refers to the buffer, which stays the same when
        // its memory grows. It has to follow the sending, which binds that buffer.
        if (former == 0) DescribeCorners();
        // An empty range, ready for the min and max in Place.
        firstChanged_ = UINT32_MAX;
        endChanged_ = 0;
    }
    if (areIndicesChanged_) {
        const size_t bytes = indices_.size() * sizeof(uint32_t);
        if (bytes > 0) send(GL_ELEMENT_ARRAY_BUFFER, 1, indices_.data(), bytes, 0, bytes);
        areIndicesChanged_ = false;
    }
}

void DisplayList::DescribeCorners() {
    const auto describe = [](GLuint place, GLint count, GLenum type, GLboolean isPart, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, isPart, sizeof(Corner), reinterpret_cast<const void*>(offset));
    };
    describe(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
    describe(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, u));
    describe(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
    // The four shorts of MarkPlaces, which must directly follow the Vertex part of a corner. They
    // reach the shader as plain numbers, while the colour bytes are mapped to 0 to 1.
    describe(3, 4, GL_SHORT, GL_FALSE, sizeof(Vertex));
}
