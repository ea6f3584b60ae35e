#include "game/ui/parts/ScreenEdge.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "engine/graphics/Screen.h"
#include "engine/scene/Canvas.h"

namespace {

constexpr float Shadow = 24;  // pictures reach that far beyond their rectangles
constexpr float Margin = 16;  // what stands at a side keeps its frame in sight

Bounds BoxAround(const Bounds& box, const Transform& place, Bounds around) {
    for (const Vec2 corner : {box.min, box.max, Vec2{box.min.x, box.max.y}, Vec2{box.max.x, box.min.y}}) {
        const Vec2 point = place.Apply(corner);
        around.min = {std::min(around.min.x, point.x), std::min(around.min.y, point.y)};
        around.max = {std::max(around.max.x, point.x), std::max(around.max.y, point.y)};
    }
    return around;
}

// With everything in it that can be seen.
Bounds Reach(const Object& object, const Transform& toParent, Bounds reach) {
    reach = BoxAround(object.Rect().LocalBounds(), toParent * object.Rect().ToWorld(), reach);
    if (object.HasScope() && object.Get<Mask>() != nullptr) return reach;
    for (const Object* child : object.Children())
        if (child->IsActive()) reach = Reach(*child, toParent, reach);
    return reach;
}

// Both as the panel's parent sees them.
struct Surroundings {
    Bounds reach, screen;
};

std::optional<Surroundings> Measure(const Object& panel, const Bounds& screen) {
    const Canvas* canvas = panel.GetCanvas();
    if (canvas == nullptr || panel.Parent() == nullptr) return std::nullopt;
    const Transform toParent = panel.Parent()->Rect().ToWorld().Inverse();
    constexpr float Far = std::numeric_limits<float>::max();
    return Surroundings{
        Reach(panel, toParent, {{Far, Far}, {-Far, -Far}}),
        {toParent.Apply(canvas->FromScreen(screen.min)), toParent.Apply(canvas->FromScreen(screen.max))}};
}

// What doesn't fit begins at the lower end.
float WayInto(float from, float to, float reachFrom, float reachTo) {
    return std::max(from - reachFrom, std::min(0.0f, to - reachTo));
}

}  // namespace

Vec2 ScreenEdge::Beyond(const Object& panel, Vec2 edge) {
    const Vec2 place = panel.Rect().Position();
    const auto around = Measure(panel, {{}, Screen::Size()});
    if (!around) return place;
    const auto& [reach, screen] = *around;
    Vec2 way;
    if (edge.x < 0) way.x = screen.min.x - reach.max.x - Shadow;
    if (edge.x > 0) way.x = screen.max.x - reach.min.x + Shadow;
    if (edge.y < 0) way.y = screen.min.y - reach.max.y - Shadow;
    if (edge.y > 0) way.y = screen.max.y - reach.min.y + Shadow;
    return place + way;
}

Vec2 ScreenEdge::Within(const Object& panel) {
    const Vec2 place = panel.Rect().Position();
    // Notches are at the sides. The line that phones draw at the lower edge is too thin to hide anything.
    const Bounds safeArea = Screen::SafeArea();
    const auto around = Measure(panel, {{safeArea.min.x, 0}, {safeArea.max.x, Screen::Size().y}});
    if (!around) return place;
    const auto& [reach, screen] = *around;
    return place + Vec2{WayInto(screen.min.x + Margin, screen.max.x - Margin, reach.min.x, reach.max.x),
                        WayInto(screen.min.y, screen.max.y, reach.min.y, reach.max.y)};
}
