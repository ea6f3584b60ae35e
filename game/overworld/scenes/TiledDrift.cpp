/*
 * Covers the visible part of a canvas with copies of one sprite that drift, sway and pulse. Each
 * update works out the shift from the time that has passed, finds the visible area in the object's
 * own coordinates, and lays just as many tiles as that area needs along the axes that repeat.
 * Tiles are made on demand and kept, so a smaller view only switches some off.
 */
#include "game/overworld/scenes/TiledDrift.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Time.h"
#include "engine/graphics/Look.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Object.h"

namespace {

constexpr float Margin = 48;  // the view moves on after the update
constexpr int MostInLine = 16;

// The copies along one axis: the middle of the first one, and how many there are.
struct LineOfTiles {
    float first;
    int count;
};

// Finds the first copy that reaches over `from`, and enough others to reach `to`. From -100 to
// 500, with a shift of 250 and a size of 200, the origin is 50 and the first middle -150, whose
// tile spans -250 to -50. Four tiles then end at 550. The shift is reduced as a double, before it
// has grown too large for a float to be exact. A line stops at 16 tiles, even if the area goes on.
LineOfTiles Cover(float from, float to, double shift, float size) {
    const auto origin = static_cast<float>(std::fmod(shift, size));
    const float first = origin + std::floor((from - origin) / size + 0.5f) * size;
    const float count = std::clamp(std::ceil((to - first) / size + 0.5f), 1.0f, static_cast<float>(MostInLine));
    return {first, static_cast<int>(count)};
}

}  // namespace

void TiledDrift::Declare(Fields<TiledDrift>& fields) {
    fields("sprite", &TiledDrift::sprite);
    fields("color", &TiledDrift::color);
    fields("velocity", &TiledDrift::velocity);
    fields("sway", &TiledDrift::sway);
    fields("swaySeconds", &TiledDrift::swaySeconds);
    fields("pulse", &TiledDrift::pulse);
    fields("repeatsX", &TiledDrift::repeatsX);
    fields("repeatsY", &TiledDrift::repeatsY);
    fields("adds", &TiledDrift::adds);
}

Bounds TiledDrift::VisibleArea() const {
    const Canvas& canvas = *Owner().GetCanvas();
    const Transform toOwn = Rect().ToWorld().Inverse();
    // The transform may turn an axis round, so the smaller and the larger value are picked anew
    // for each.
    const Vec2 a = toOwn.Apply(canvas.FromScreen({})), b = toOwn.Apply(canvas.FromScreen(Screen::Size()));
    return {{std::min(a.x, b.x) - Margin, std::min(a.y, b.y) - Margin},
            {std::max(a.x, b.x) + Margin, std::max(a.y, b.y) + Margin}};
}

// Adds one tile at the end, so an index may be at most one past the last; Update asks for them in
// rising order.
Image& TiledDrift::Tile(size_t index) {
    if (index < tiles_.size()) return *tiles_[index];
    Object& object = Object::Create("tile", &Owner());
    object.Rect().SetAnchors(Rect().Pivot(), Rect().Pivot());
    Image& image = object.Add<Image>();
    image.SetSprite(sprite);
    image.UseNativeSize();
    if (adds) {
        // The first tile makes the look and the others share it.
        const auto look = index > 0 ? tiles_[0]->GetLook() : std::make_shared<Look>(Look::Kind::Plain);
        look->additive = true;
        image.SetLook(look);
    }
    tiles_.emplace_back(&image);
    return image;
}

void TiledDrift::Update() {
    const Vec2 size = sprite ? sprite->Size() : Vec2();
    if (size.x <= 0 || size.y <= 0 || Owner().GetCanvas() == nullptr) return;
    seconds_ += Time::Delta();
    // One full circle in swaySeconds, which must not be 0. Sine for x and cosine for y make the
    // sway an ellipse, so y starts out at its full sway.
    const double turn = seconds_ / swaySeconds * 2 * std::numbers::pi;
    const double x = velocity.x * seconds_ + sway.x * std::sin(turn),
                 y = velocity.y * seconds_ + sway.y * std::cos(turn);
    const Bounds area = VisibleArea();
    const LineOfTiles columns =
        repeatsX ? Cover(area.min.x, area.max.x, x, size.x) : LineOfTiles{static_cast<float>(x), 1};
    const LineOfTiles rows =
        repeatsY ? Cover(area.min.y, area.max.y, y, size.y) : LineOfTiles{static_cast<float>(y), 1};
    // The pulse only takes away: with 0.4 and an opaque colour, alpha moves between 1 and 0.6,
    // beginning at 0.8.
    const Color shown = color.WithAlpha(color.a * (1 - pulse * static_cast<float>(0.5 + 0.5 * std::sin(turn))));

    size_t used = 0;
    for (int row = 0; row < rows.count; ++row) {
        for (int column = 0; column < columns.count; ++column) {
            Image& tile = Tile(used++);
            // It may have been switched off by an earlier frame that needed fewer.
            tile.SetEnabled(true);
            tile.SetColor(shown);
            tile.Rect().SetPosition(
                {columns.first + size.x * static_cast<float>(column), rows.first + size.y * static_cast<float>(row)});
        }
    }
    for (; used < tiles_.size(); ++used) tiles_[used]->SetEnabled(false);
}
