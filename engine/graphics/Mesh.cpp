/*
 * Gathers corners, indices and runs in drawing order. Each way of adding puts in the corners
 * first, then indices counted from the first new corner, and closes the run last, because CloseRun
 * takes the index count at that moment as the run's end.
 */
#include "engine/graphics/Mesh.h"

#include <algorithm>

namespace {

constexpr uint32_t White = 0xffffffff;

}

void Mesh::Clear() {
    corners.clear();
    indices.clear();
    runs.clear();
}

void Mesh::AddBox(uint32_t page, const Bounds& uv, const Bounds& box, uint32_t color, bool isOpaque) {
    const auto first = static_cast<uint32_t>(corners.size());
    corners.push_back({{box.min.x, box.min.y, uv.min.x, uv.max.y, color}});
    corners.push_back({{box.max.x, box.min.y, uv.max.x, uv.max.y, color}});
    corners.push_back({{box.max.x, box.max.y, uv.max.x, uv.min.y, color}});
    corners.push_back({{box.min.x, box.max.y, uv.min.x, uv.min.y, color}});
    for (const uint32_t index : {0, 1, 2, 2, 3, 0}) indices.push_back(first + index);
    CloseRun({page, 0, isOpaque, color == White});
}

void Mesh::AddTriangles(uint32_t page, std::span<const Vertex> vertices, std::span<const uint16_t> triangles) {
    if (triangles.empty()) return;
    const auto first = static_cast<uint32_t>(corners.size());
    for (const Vertex& vertex : vertices) corners.push_back({vertex});
    for (const uint16_t index : triangles) indices.push_back(first + index);
    CloseRun({page, 0, false, std::ranges::all_of(vertices, [](const Vertex& one) { return one.color == White; })});
}

// Two boxes in a row on page 3, both opaque, make one run that ends at index 12. Whiteness does
// not part runs; instead one coloured piece makes the whole run count as not white.
void Mesh::CloseRun(const Run& kind) {
    if (runs.empty() || runs.back().page != kind.page || runs.back().isOpaque != kind.isOpaque) runs.push_back(kind);
    runs.back().indexEnd = static_cast<uint32_t>(indices.size());
    runs.back().isWhite &= kind.isWhite;
}
