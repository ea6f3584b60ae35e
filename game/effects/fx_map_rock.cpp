/*
 * Throws seven small pictures of a rock from places near the effect's origin. The starting places
 * are drawn in Execute, the flights when each picture appears.
 */
#include "game/effects/fx_map_rock.h"

#include "engine/core/Random.h"

namespace {

constexpr int Fragments = 7;

}  // namespace

void fx_map_rock::Execute() {
    Random& random = Random::Presentation();
    for (int i = 0; i < Fragments; i++) {
        const auto x = static_cast<float>(random.Int(-20, 20));
        const auto y = static_cast<float>(random.Int(0, 20));
        Spawn({.name = "rock", .x = x, .y = y, .scaleX = 0.15f, .scaleY = 0.15f, .lifetime = 2.5f}, [this, &random] {
            const auto byX = static_cast<float>(random.Int(-130, 130));
            const auto byY = static_cast<float>(random.Int(-60, 110));
            const auto power = static_cast<float>(random.Int(40, 70));
            Jump(0, byX, byY, power, 1, random.Float(0.9f, 1.2f));
            // Gone at 0.8 seconds, before even the shortest jump of 0.9 ends, so no fragment is
            // seen to land.
            Fade(0.4f, 0, 0.4f);
        });
    }
    Sound(0.2f, "rock_punch");
}
