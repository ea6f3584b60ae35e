#pragma once

#include <functional>
#include <vector>

#include "engine/core/Color.h"
#include "engine/core/Vec2.h"
#include "engine/graphics/Sprite.h"

// A shape, told by how far a point lies outside it (below 0: inside).
using Shape = std::function<float(Vec2 point)>;

namespace Shapes {

Shape Circle(Vec2 center, float radius);
Shape Ellipse(Vec2 center, Vec2 radii, float degrees = 0);
Shape RoundBox(Vec2 center, Vec2 halfSize, float radius);
Shape Line(Vec2 from, Vec2 to, float radius);
Shape Polygon(std::vector<Vec2> corners, float radius = 0);
Shape Ring(Shape shape, float width);  // its rim, inwards
Shape Common(Shape a, Shape b);

}  // namespace Shapes

// A small picture painted shape by shape, for samples that need no files. Points count from the middle, y up, in
// pixels.
class Sketch {
  public:
    Sketch(int width, int height);

    Sketch& Fill(const Shape& shape, const Color& color);
    // From one colour below to another above.
    Sketch& Fill(const Shape& shape, const Color& bottom, const Color& top);
    // Fades out over `width` pixels around the shape.
    Sketch& Glow(const Shape& shape, float width, const Color& color);
    // A soft shadow on the ground.
    Sketch& Shadow(Vec2 center, Vec2 radii);

    SpritePtr Take(std::string name, float border = 0, Vec2 pivot = {0.5f, 0.5f});

  private:
    using Paint = std::function<Color(Vec2 point, float distance)>;
    void Lay(const Shape& shape, const Paint& paint);

    int width_, height_;
    std::vector<Color> pixels_;  // multiplied by alpha
};
