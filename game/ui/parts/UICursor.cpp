/*
 * Places a cursor and keeps its arrow swinging 20 units to the left and back, until Disable stops
 * it.
 */
#include "game/ui/parts/UICursor.h"

namespace {

constexpr Vec2 Nudge{-20, 0};
constexpr double SecondsOneWay = 0.4;

}  // namespace

void UICursor::Reset(float x, float y) {
    sequence_.Kill();
    Rect().SetPosition({x, y});
    // The stopped sequence may have left the arrow midway, and the relative moves would then swing
    // around the wrong spot.
    arrow->Rect().SetPosition({});
    Owner().SetActive(true);
    sequence_ = Sequence(*this)
                    .Append(Tween::MoveBy(*arrow, Nudge, SecondsOneWay))
                    .Append(Tween::MoveBy(*arrow, -Nudge, SecondsOneWay))
                    .SetEase(Ease::Linear)
                    .SetLoops(-1);
}

void UICursor::Disable() {
    sequence_.Kill();
    Owner().SetActive(false);
}
