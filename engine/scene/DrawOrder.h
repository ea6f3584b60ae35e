#pragma once

#include <span>
#include <vector>

#include "engine/graphics/ChangedArea.h"

class Canvas;
class DisplayList;
class View;

// In which order the canvases are drawn: by their own order, equal ones as they follow each other in the tree. A canvas
// that lies in one of equal order is drawn at its very place there.
class DrawOrder {
  public:
    static void Add(Canvas& canvas);
    static void Remove(Canvas& canvas);
    static std::span<Canvas* const> Canvases() { return canvases_; }
    // Something about the canvases themselves may be different: cheap, and harmless to repeat.
    static void Changed() { isStale_ = true; }

    // Brings the display lists up to date. True when other canvases are seen than before, so that everything has to be
    // drawn.
    static bool Refresh();
    // Where that has changed what a view shows, or the screen itself (none), in pixels since the last time this was
    // asked.
    static ChangedArea TakeChanged(const View* view);

    // Some draw calls of one canvas.
    struct Section {
        const Canvas* outermost = nullptr;
        DisplayList* list = nullptr;
        size_t firstBatch = 0, endBatch = 0;
        int order = 0;
    };
    // What a view shows, or the screen itself, from back to front.
    static void Collect(const View* view, std::vector<Section>& into);

  private:
    // An outermost canvas that can be seen.
    struct Sheet {
        Canvas* canvas = nullptr;
        const View* view = nullptr;
        int order = 0;
        ChangedArea changed;  // in world units
        Transform place;      // that leads to pixels, when this was last asked
        bool IsSameAs(const Sheet& o) const { return canvas == o.canvas && view == o.view && order == o.order; }
    };
    static void Sort();
    static void AddSections(const Canvas& canvas, const Canvas& outermost, std::vector<Section>& into);

    static std::vector<Canvas*> canvases_;
    static std::vector<Sheet> sheets_;  // in tree order
    static bool isStale_;
    static bool areOthers_;
};
