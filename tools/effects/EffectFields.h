#pragma once

#include <algorithm>
#include <string_view>

#include "tools/effects/EffectPaper.h"
#include "tools/effects/EffectRecipe.h"

// One appearance of a layer in one frame.
struct EffectMark {
    const EffectRecipe& recipe;
    const EffectRecipe::Layer& layer;
    float time;   // of its own life, 0..1
    float clock;  // of the whole picture; in one that cycles, 1 is 0 again
    int seed;     // of this one
    Vec2 place;
    float size;
    float turn;  // degrees
    float alpha;

    float At(std::string_view name, float otherwise) const { return layer.At(name, time, otherwise); }
    const Color& Tone(int tone) const { return recipe.palette[std::clamp<int>(tone, 0, 4)]; }
};

// Shapes that live: flames, clouds, whirls. Each point of them has a heat, and heats are painted in few flat tones.
namespace EffectFields {

using Field = void (*)(EffectPaper& paper, const EffectMark& mark);
Field Find(std::string_view name);

}  // namespace EffectFields
