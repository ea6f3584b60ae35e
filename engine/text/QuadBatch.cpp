/*
 * Collects quads in one vertex list per page and draws each list in as few calls as 16-bit indices
 * allow. Flush empties the lists but keeps pages, memory and indices for the next round.
 */
#include "engine/text/QuadBatch.h"

#include <algorithm>

void QuadBatch::Add(uint32_t page, const Bounds& box, const Bounds& uv, uint32_t color) {
    auto found = std::ranges::find(pages_, page, &Page::number);
    if (found == pages_.end()) found = pages_.insert(pages_.end(), Page{page, {}});
    // Corners run around the box from the lower left. The page's y points down, so the lower
    // corners take the larger v.
    const Vertex quad[] = {{box.min.x, box.min.y, uv.min.x, uv.max.y, color},
                           {box.max.x, box.min.y, uv.max.x, uv.max.y, color},
                           {box.max.x, box.max.y, uv.max.x, uv.min.y, color},
                           {box.min.x, box.max.y, uv.min.x, uv.min.y, color}};
    found->vertices.insert(found->vertices.end(), std::begin(quad), std::end(quad));
}

void QuadBatch::Flush(Painter& painter) {
    // 16000 quads have 64000 corners, below the 65536 that fit.
    constexpr size_t MostQuads = 16000;  // whose corners 16 bits can number
    for (Page& page : pages_) {
        const std::span<const Vertex> vertices(page.vertices);
        for (size_t at = 0; at < vertices.size(); at += MostQuads * 4) {
            const auto part = vertices.subspan(at, std::min(vertices.size() - at, MostQuads * 4));
            const size_t quads = part.size() / 4;
            // Indices count from the start of each part, so one list serves all and only grows by
            // the quads it lacks.
            for (size_t quad = indices_.size() / 6; quad < quads; ++quad)
                for (const size_t corner : {0, 1, 2, 2, 3, 0})
                    indices_.push_back(static_cast<uint16_t>(quad * 4 + corner));
            painter.Triangles(page.number, part, std::span(indices_).first(quads * 6));
        }
        page.vertices.clear();
    }
}
