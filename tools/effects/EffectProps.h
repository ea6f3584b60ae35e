#pragma once

#include <cairo.h>

#include <filesystem>

#include "tools/effects/EffectRecipe.h"

// Small vector pictures of our own for what no formula draws well: a fist, jaws, a ghost. Their canvas is 200 units
// wide and high, around the middle. Parts of the classes dark, deep, main, light and core take the colours of the
// recipe.
namespace EffectProps {

// In a square from -1 to 1, y up.
void Draw(cairo_t* pen, const std::filesystem::path& file, const EffectRecipe::Palette& palette, float alpha);

}  // namespace EffectProps
