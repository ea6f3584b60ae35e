#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Vec2.h"

// A corner of what is drawn. Colours are multiplied by alpha, 0xAABBGGRR.
struct Vertex {
    float x = 0, y = 0;
    float u = 0, v = 0;
    uint32_t color = 0xffffffff;
};

// A vertex as the graphics memory gets it. For graphics with a look it also knows where in its graphic's rectangle it
// lies (0..1 from the lower left, in steps of 1/8191), and how large that is.
struct Corner : Vertex {
    int16_t s = 0, t = 0;
    int16_t width = 0, height = 0;
    static constexpr float Steps = 8191;
};

// Triangles in drawing order, those on one page gathered in runs.
struct Mesh {
    struct Run {
        uint32_t page = 0;      // 0: plain colours, which fit on any shared page
        uint32_t indexEnd = 0;  // the first index behind it
        bool isOpaque = false;  // hides all that lies below
        bool isWhite = true;    // shows the page as it is
        bool operator==(const Run&) const = default;
    };
    std::vector<Corner> corners;
    std::vector<uint32_t> indices;
    std::vector<Run> runs;

    void Clear();
    bool IsEmpty() const { return indices.empty(); }
    // `uv` with y down, `box` with y up.
    void AddBox(uint32_t page, const Bounds& uv, const Bounds& box, uint32_t color, bool isOpaque = false);
    void AddTriangles(uint32_t page, std::span<const Vertex> vertices, std::span<const uint16_t> triangles);
    // Declares that what was added behind the last run is of this kind.
    void CloseRun(const Run& kind);
};
