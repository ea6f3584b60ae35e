#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/graphics/Brush.h"
#include "engine/graphics/ChangedArea.h"
#include "engine/graphics/ClipArea.h"
#include "engine/graphics/Look.h"
#include "engine/graphics/MeshStore.h"

class Canvas;
class Graphic;
class Group;
class Mask;
class Object;
struct Transform;

// What a canvas keeps of everything it shows: its graphics in drawing order with their finished triangles, and the few
// draw calls these come to. Only what has changed is made anew, and what hasn't is drawn again as it is.
class DisplayList {
  public:
    explicit DisplayList(Canvas& canvas) : canvas_(canvas) {}
    ~DisplayList();
    DisplayList(const DisplayList&) = delete;
    DisplayList& operator=(const DisplayList&) = delete;

    // What can have changed; cheap, and harmless to repeat.
    void MarkTree() { isTreeStale_ = true; }
    void MarkScopes() { areScopesStale_ = true; }
    void MarkMoved(const Graphic& graphic) { Mark(graphic, &Item::isMoved); }
    void MarkChanged(const Graphic& graphic) { Mark(graphic, &Item::isChanged); }

    // Brings all of it up to date, canvases below this one included. The canvas takes `pixelsPerUnit` on the screen.
    void Refresh(float pixelsPerUnit);
    // Where the picture has changed since the last time this was asked, in world units.
    ChangedArea TakeChanged() { return std::exchange(changed_, {}); }

    const std::vector<Brush::Batch>& Batches() const { return batches_; }

    // Canvases further down the tree, and before which batch their place is.
    struct Inner {
        Canvas* canvas = nullptr;
        size_t item = 0;
        size_t batch = 0;
        int scope = 0;
    };
    const std::vector<Inner>& Inners() const { return inners_; }

    // What groups and masks above the canvas do to it.
    void Inherit(float alpha, const ClipArea& area);

    // Readies its triangles for draw calls.
    void Bind();

  private:
    struct Item {
        Graphic* graphic = nullptr;
        MeshStore::Place painted;  // as it painted itself, in its own units
        MeshStore::Place placed;   // as it is drawn: in world units, without what masks cut off
        Bounds bounds;             // of its rectangle, when it was painted
        Bounds shown;              // what it covers as it is drawn, in world units; empty when it doesn't show
        float alpha = -1;          // of all groups above it, when it was painted
        float pixelsPerUnit = 0;
        uint32_t areaStamp = 0;
        int scope = 0;
        bool isMoved = true;
        bool isChanged = true;
        bool isQueued = false;
        bool isCut = false;
        bool isTurned = false;
        bool isKept = false;  // of a former item: there is a present one
    };
    // What groups and masks do to the objects below them. The first one is what lies outside the canvas.
    struct Scope {
        const Object* object = nullptr;
        const Group* group = nullptr;
        const Mask* mask = nullptr;
        int outer = 0;
        float alpha = 1;
        ClipArea area;
        uint32_t areaStamp = 0;  // another one whenever the area changes
    };

    void Mark(const Graphic& graphic, bool Item::*what);
    void Queue(size_t item);
    void Gather();
    void Visit(Object& object, int scope);
    void AddItem(Graphic& graphic, int scope);
    void AddInner(Canvas& canvas, int scope);
    void CompareWithFormer();
    int AddScope(const Object& object, int outer);
    void RefreshScopes();
    void RefreshItem(Item& item);
    void Paint(Item& item);
    Transform OnWholePixels(const Transform& toWorld) const;
    void Place(Item& item, const Transform& exactToWorld);
    void Compose();
    void AddBatches(const Item& item, bool isApart);
    bool TidyUp(MeshStore& store, MeshStore::Place Item::*place);
    void RefreshLooks(bool isNewStep);
    void LookHasChanged(const Look& look);
    void Upload();
    static void DescribeCorners();

    Canvas& canvas_;
    float pixelsPerUnit_ = 1;
    bool isTreeStale_ = true;
    bool areScopesStale_ = true;
    bool areBatchesStale_ = true;

    std::vector<Item> items_;
    std::vector<Item> formerItems_;
    std::vector<Scope> scopes_ = std::vector<Scope>(1);
    std::vector<Scope> formerScopes_;
    std::vector<Inner> inners_;
    std::vector<Inner> formerInners_;
    size_t passed_ = 0;              // while gathering: behind the last former item that has come up again
    int order_ = 0;                  // the canvas's, when it was gathered
    std::vector<uint32_t> queue_;    // items that have changed
    int64_t step_ = -1;              // the gentle one of the last frame
    std::vector<uint32_t> waiting_;  // items with pictures on their way

    MeshStore painted_;
    MeshStore placed_;
    MeshStore spare_;
    std::vector<uint32_t> indices_;
    std::vector<Brush::Batch> batches_;
    std::vector<LookSettings> looks_;  // of the batches, when they were last drawn
    ChangedArea changed_;

    // In graphics memory.
    uint32_t arrays_ = 0;
    uint32_t buffers_[2] = {};
    size_t room_[2] = {};
    uint32_t firstChanged_ = UINT32_MAX, endChanged_ = 0;  // corners
    bool areIndicesChanged_ = false;
};
