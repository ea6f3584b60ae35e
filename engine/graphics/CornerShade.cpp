/*
 * Darkens the present target with a grid of black rectangles whose alpha grows from the middle
 * outwards. The grid is uploaded by the first Draw and kept in `shade` for the later ones, which
 * only choose the strength. Stop deletes it while the context still exists, and a Draw after that
 * uploads it anew.
 */
#include "engine/graphics/CornerShade.h"

#include <GLES3/gl3.h>

#include <array>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/graphics/Blending.h"
#include "engine/graphics/Brush.h"

namespace {

// The software renderer draws rectangles much faster than triangles, but takes for one only what is exactly even. With
// these numbers nothing is rounded.
constexpr int Columns = 16, Rows = 8;
constexpr float Shades = 256;

// Upload describes this layout to the graphics memory by size and offset, so both have to change
// together.
struct Point {
    float x, y;  // from -1 to 1
    float color[4];
};

struct CornerShadeState {
    GLuint arrays = 0;
    std::array<GLuint, 2> buffers{};
    GLsizei count = 0;
};
CornerShadeState shade;

Point PointAt(int column, int row) {
    const float x = 2.0f * static_cast<float>(column) / Columns - 1;
    const float y = 2.0f * static_cast<float>(row) / Rows - 1;
    // Alpha is 0 in the middle, 0.5 halfway along a side and 1 in the corners. With x in steps of
    // 1/8 and y in steps of 1/4 it is a multiple of 1/128, which a float holds exactly.
    return {x, y, {0, 0, 0, (x * x + y * y) / 2}};
}

void Upload() {
    std::vector<Point> points;
    std::vector<uint16_t> indices;
    for (int row = 0; row < Rows; row++) {
        for (int column = 0; column < Columns; column++) {
            // 16 x 8 rectangles with four corners each make 512 points, well within 16 bits.
            const auto first = static_cast<uint16_t>(points.size());
            for (const auto& [right, up] : {std::pair(0, 0), {1, 0}, {1, 1}, {0, 1}})
                points.push_back(PointAt(column + right, row + up));
            for (const int index : {0, 1, 2, 2, 3, 0}) indices.push_back(static_cast<uint16_t>(first + index));
        }
    }
    shade.count = static_cast<GLsizei>(indices.size());
    glGenVertexArrays(1, &shade.arrays);
    glGenBuffers(2, shade.buffers.data());
    glBindVertexArray(shade.arrays);
    glBindBuffer(GL_ARRAY_BUFFER, shade.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(points.size() * sizeof(Point)), points.data(),
                 GL_STATIC_DRAW);
    // The vertex array remembers this binding, so it has to be bound before, and Draw needs to
    // bind nothing else for its indices.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, shade.buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint16_t)), indices.data(),
                 GL_STATIC_DRAW);
    glEnableVertexAttribArray(0);
    glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Point), nullptr);
    glEnableVertexAttribArray(2);
    glVertexAttribPointer(2, 4, GL_FLOAT, GL_FALSE, sizeof(Point),
                          reinterpret_cast<const void*>(offsetof(Point, color)));
}

}  // namespace

void CornerShade::Draw(float strength) {
    if (shade.arrays == 0) Upload();
    glBindVertexArray(shade.arrays);
    Blending::Use(Blending::Kind::Cover);
    const Program& program = Brush::ColorProgram();
    program.Use();
    program.SetPlace({});
    // Rounded to a 256th to keep the products exact: 0.3 becomes 77 / 256.
    program.Set("light", 1, 1, 1, std::round(strength * Shades) / Shades);
    glDrawElements(GL_TRIANGLES, shade.count, GL_UNSIGNED_SHORT, nullptr);
}

void CornerShade::Stop() {
    if (shade.arrays != 0) {
        glDeleteVertexArrays(1, &shade.arrays);
        glDeleteBuffers(2, shade.buffers.data());
    }
    // Zeroes the names, by which Draw sees that it must upload again.
    shade = {};
}
