/*
 * Brings creatures to a common size and place. Fit takes a rough picture, measures it and corrects
 * the view's scale; MoveInside shifts a picture already taken, its layers and pivots together so
 * that they still match.
 */
#include "tools/art/BodyBox.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float RoughScale = 0.8f;
constexpr float LargestYoungArea = 66000;  // pixels

float CoveredArea(const Studio::Picture& picture, const Bounds& box) {
    const auto pixels =
        Studio::Flatten(picture, static_cast<int>(box.Size().x), static_cast<int>(box.Size().y), Vec2{} - box.min);
    // The top byte is alpha; fainter pixels don't count as covered.
    return static_cast<float>(std::ranges::count_if(pixels, [](uint32_t pixel) { return pixel >> 24 > 127; }));
}

}  // namespace

Studio::View BodyBox::Fit(const CreatureArt::Creature& creature, const Sculpture& sculpture, Studio::View view) {
    view.scale = RoughScale;
    const Studio::Picture rough = Studio::Take(sculpture, view);
    const Bounds box = Studio::Around(rough);
    if (box.Size().x <= 0) return view;
    // The tightest limit wins. A rough box 400 wide, from -20 to 300 in height, allows 1.25, 1.33
    // and 1.34, so the scale becomes 0.8 * 1.25 = 1.
    float factor = std::min({Width / box.Size().x, Height / box.max.y, (Height + Depth) / box.Size().y});
    // Area grows with the square of the scale, hence the root.
    if (creature.stage < creature.stages)
        factor = std::min(factor, std::sqrt(LargestYoungArea / CoveredArea(rough, box)));
    view.scale *= factor;
    return view;
}

void BodyBox::MoveInside(Studio::Picture& picture) {
    const Bounds box = Studio::Around(picture);
    // How far the centre may lie from 0. A body 460 wide has room for 20, so a centre at 50 moves
    // by -30; one wider than the box is centred.
    const float room = std::max(0.0f, (Width - box.Size().x) / 2);
    const Vec2 shift{std::round(std::clamp(box.Center().x, -room, room) - box.Center().x),
                     std::max(0.0f, -Depth - box.min.y)};
    for (Studio::Layer& layer : picture.layers) layer.corner += shift;
    for (Vec2& pivot : picture.pivots) pivot += shift;
}
