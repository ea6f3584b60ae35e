/*
 * Maps the progress t of a movement, from 0 to 1, to the share of the way covered. Out curves are
 * mostly written with left, the rest of the time, which mirrors their In curves: at 0.75 InQuad
 * gives 0.5625 and OutQuad 0.9375. t isn't clamped.
 */
#include "engine/tween/Ease.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float Overshoot = 1.70158f;  // of the Back curves: a tenth beyond the end
constexpr float ElasticPeriod = 0.3f;

// Four parabolas of equal steepness that meet at 1. The later ones dip to 0.75, 0.9375 and
// 0.984375, each a quarter as deep as the one before.
float OutBounce(float t) {
    constexpr float Steepness = 7.5625f;
    constexpr float Length = 2.75f;
    if (t < 1 / Length) return Steepness * t * t;
    if (t < 2 / Length) return Steepness * (t - 1.5f / Length) * (t - 1.5f / Length) + 0.75f;
    if (t < 2.5f / Length) return Steepness * (t - 2.25f / Length) * (t - 2.25f / Length) + 0.9375f;
    return Steepness * (t - 2.625f / Length) * (t - 2.625f / Length) + 0.984375f;
}

float OutElastic(float t) {
    // At 1 the formula would give about 1.0005, so the ends are returned exactly.
    if (t <= 0 || t >= 1) return t;
    const float angle = (t - ElasticPeriod / 4) * 2 * std::numbers::pi_v<float> / ElasticPeriod;
    return std::exp2(-10 * t) * std::sin(angle) + 1;
}

}  // namespace

float Eased(Ease ease, float t) {
    const float left = 1 - t;
    switch (ease) {
        case Ease::Standard:
        case Ease::OutQuad:
            return 1 - left * left;
        case Ease::Linear:
            return t;
        case Ease::InQuad:
            return t * t;
        case Ease::InOutQuad:
            return t < 0.5f ? 2 * t * t : 1 - 2 * left * left;
        case Ease::InCubic:
            return t * t * t;
        case Ease::OutCubic:
            return 1 - left * left * left;
        case Ease::InOutSine:
            return 0.5f - 0.5f * std::cos(std::numbers::pi_v<float> * t);
        case Ease::OutBack:
            // Beyond 1 as soon as left is under 0.63, then back to 1.
            return 1 - left * left * ((Overshoot + 1) * left - Overshoot);
        case Ease::InBack:
            return t * t * ((Overshoot + 1) * t - Overshoot);
        case Ease::OutElastic:
            return OutElastic(t);
        case Ease::OutBounce:
            return OutBounce(t);
    }
    return t;
}
