#pragma once

#include <vector>

#include "engine/graphics/Painter.h"

// Gathers upright boxes by the page that they show a part of, so that each page is drawn at once. For things that don't
// overlap, such as the letters of a text. Keep one: its memory serves again.
class QuadBatch {
  public:
    // `uv` with y down, as on the page. The colour is packed.
    void Add(uint32_t page, const Bounds& box, const Bounds& uv, uint32_t color);
    void Flush(Painter& painter);

  private:
    struct Page {
        uint32_t number = 0;
        std::vector<Vertex> vertices;
    };
    std::vector<Page> pages_;
    std::vector<uint16_t> indices_;  // those of the first quads of any list
};
