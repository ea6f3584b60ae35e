#pragma once

#include <string_view>

#include "engine/core/Random.h"
#include "tools/effects/EffectFields.h"

// Shapes with clear edges: stars, drops, leaves, rocks, bolts. Each is drawn in its own units, one reaching from its
// middle to its rim, filled with the mark's tone and shaded with the neighbouring ones.
namespace EffectShapes {

struct Inks {
    Color fill, bright, deep;
};

using Shape = void (*)(cairo_t* pen, const Inks& inks, const EffectMark& mark, Random& random);
Shape Find(std::string_view name);

}  // namespace EffectShapes
