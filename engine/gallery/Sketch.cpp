/*
 * Paints pictures from distance functions. The functions in Shapes return closures that tell how
 * far a point lies outside, and these can be nested, as in a ring of a polygon. Fill, Glow and
 * Shadow turn distance or position into a colour with alpha, and Lay asks for it at every pixel
 * and blends it over what is there. Later calls therefore cover earlier ones, and Take packs the
 * result into a sprite.
 */
#include "engine/gallery/Sketch.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Degrees = 3.14159265f / 180;

// Turns clockwise with y up: (1, 0) by 90 degrees becomes (0, -1). Ellipse turns the point back
// this way, so the ellipse itself appears turned counterclockwise.
Vec2 Turned(Vec2 point, float degrees) {
    const float c = std::cos(degrees * Degrees), s = std::sin(degrees * Degrees);
    return {point.x * c + point.y * s, point.y * c - point.x * s};
}

float DistanceToLine(Vec2 point, Vec2 from, Vec2 to) {
    const Vec2 along = to - from, way = point - from;
    // How far along the line the nearest point lies, clamped to its ends. For a line from (0, 0)
    // to (10, 0), the point (3, 4) gets 0.3 and distance 4; (13, 4) gets 1.3, is held at 1 and has
    // distance 5.
    const float part = (way.x * along.x + way.y * along.y) / (along.x * along.x + along.y * along.y);
    return (way - along * std::clamp(part, 0.0f, 1.0f)).Length();
}

}  // namespace

Shape Shapes::Circle(Vec2 center, float radius) {
    return [=](Vec2 point) { return (point - center).Length() - radius; };
}

Shape Shapes::Ellipse(Vec2 center, Vec2 radii, float degrees) {
    return [=](Vec2 point) {
        const Vec2 way = Turned(point - center, degrees);
        const float part = Vec2{way.x / radii.x, way.y / radii.y}.Length();
        const float steepness = Vec2{way.x / (radii.x * radii.x), way.y / (radii.y * radii.y)}.Length();
        // An estimate: the excess over the rim divided by how steeply it grows. With radii 20 and
        // 10, the point (30, 0) has part 1.5 and steepness 0.075, which gives 10. In the centre
        // the steepness is 0, so the smaller radius stands in.
        return steepness > 0 ? part * (part - 1) / steepness : -std::min(radii.x, radii.y);
    };
}

Shape Shapes::RoundBox(Vec2 center, Vec2 halfSize, float radius) {
    return [=](Vec2 point) {
        const Vec2 way = point - center;
        // Measured from the box shrunk by the radius, which rounds the corners. With half size
        // (50, 30) and radius 10, the point (43, 24) is (3, 4) beyond, so 5 - 10 = -5: inside.
        const Vec2 beyond{std::abs(way.x) - halfSize.x + radius, std::abs(way.y) - halfSize.y + radius};
        const Vec2 outside{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)};
        return outside.Length() + std::min(std::max(beyond.x, beyond.y), 0.0f) - radius;
    };
}

Shape Shapes::Line(Vec2 from, Vec2 to, float radius) {
    return [=](Vec2 point) { return DistanceToLine(point, from, to) - radius; };
}

Shape Shapes::Polygon(std::vector<Vec2> corners, float radius) {
    return [corners = std::move(corners), radius](Vec2 point) {
        float distance = INFINITY;
        bool inside = false;
        // `last` trails by one and starts at the final corner, which closes the outline. Without
        // corners the loop doesn't run and the distance stays infinite, so nothing is filled.
        for (size_t i = 0, last = corners.size() - 1; i < corners.size(); last = i++) {
            const Vec2 a = corners[i], b = corners[last];
            distance = std::min(distance, DistanceToLine(point, a, b));
            // Each edge crossed to the right of the point flips the side. The first test also
            // keeps level edges out, which would divide by zero.
            if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
                inside = !inside;
        }
        return (inside ? -distance : distance) - radius;
    };
}

Shape Shapes::Ring(Shape shape, float width) {
    // With width 4, distances from -4 to 0 count as inside, with -2 in the middle; -10 becomes 6,
    // outside again.
    return [shape = std::move(shape), width](Vec2 point) { return std::abs(shape(point) + width / 2) - width / 2; };
}

Shape Shapes::Common(Shape a, Shape b) {
    return [a = std::move(a), b = std::move(b)](Vec2 point) { return std::max(a(point), b(point)); };
}

Sketch::Sketch(int width, int height)
    : width_(width),
      height_(height),
      pixels_(static_cast<size_t>(width) * static_cast<size_t>(height), Color{0, 0, 0, 0}) {}

void Sketch::Lay(const Shape& shape, const Paint& paint) {
    for (int y = 0; y < height_; ++y) {
        for (int x = 0; x < width_; ++x) {
            // Takes the middle of the pixel and turns y around, as rows run downwards: in a 100 x
            // 100 picture the first pixel is (-49.5, 49.5).
            const Vec2 point{static_cast<float>(x) + 0.5f - static_cast<float>(width_) / 2,
                             static_cast<float>(height_) / 2 - static_cast<float>(y) - 0.5f};
            const Color color = paint(point, shape(point));
            if (color.a <= 0) continue;
            Color& below = pixels_[static_cast<size_t>(y * width_ + x)];
            const float rest = 1 - color.a;
            // Paints give plain colours, while the stored ones are multiplied by alpha, so only
            // the new colour is multiplied here.
            below = {color.r * color.a + below.r * rest, color.g * color.a + below.g * rest,
                     color.b * color.a + below.b * rest, color.a + below.a * rest};
        }
    }
}

Sketch& Sketch::Fill(const Shape& shape, const Color& color) {
    return Fill(shape, color, color);
}

Sketch& Sketch::Fill(const Shape& shape, const Color& bottom, const Color& top) {
    const float height = static_cast<float>(height_);
    Lay(shape, [&](Vec2 point, float distance) {
        // The gradient spans the whole picture, not the shape: 0 at the bottom edge, 1 at the top.
        const Color color = Lerp(bottom, top, point.y / height + 0.5f);
        // The edge is softened over one pixel: full cover at -0.5, half at 0, none at 0.5.
        return color.WithAlpha(color.a * std::clamp(0.5f - distance, 0.0f, 1.0f));
    });
    return *this;
}

Sketch& Sketch::Glow(const Shape& shape, float width, const Color& color) {
    Lay(shape, [&](Vec2, float distance) {
        // 1 within the shape, so the glow covers the inside too, and falling to 0 at `width`.
        const float part = std::clamp(1 - distance / width, 0.0f, 1.0f);
        return color.WithAlpha(color.a * part * part * (3 - 2 * part));
    });
    return *this;
}

Sketch& Sketch::Shadow(Vec2 center, Vec2 radii) {
    const auto nothing = [](Vec2) { return 0.0f; };
    Lay(nothing, [&](Vec2 point, float) {
        const Vec2 way = point - center;
        // Even up to 0.7 of the radii, then fading until 1.3; the strongest alpha is 0.6 * 0.55 =
        // 0.33.
        const float part = std::clamp(1.3f - Vec2{way.x / radii.x, way.y / radii.y}.Length(), 0.0f, 0.6f);
        return Color{0.06f, 0.13f, 0.24f, part * 0.55f};
    });
    return *this;
}

SpritePtr Sketch::Take(std::string name, float border, Vec2 pivot) {
    Bitmap bitmap{width_, height_, {}};
    bitmap.pixels.reserve(pixels_.size());
    for (const Color& pixel : pixels_) {
        const auto part = [](float value) {
            return static_cast<uint32_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
        };
        bitmap.pixels.push_back(part(pixel.a) << 24 | part(pixel.b) << 16 | part(pixel.g) << 8 | part(pixel.r));
    }
    // A copy of its own, so that the name and borders can be set on it. The texture needs `name`
    // first, before it is moved away.
    auto sprite = std::make_shared<Sprite>(*Sprite::Of(Texture::Create(std::move(bitmap), name), pivot));
    sprite->name = std::move(name);
    sprite->left = sprite->bottom = sprite->right = sprite->top = border;
    return sprite;
}
