#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "tools/effects/EffectRecipe.h"

// Draws the frames of an effect folder from its recipe.
class EffectFrames {
  public:
    // `props`: where the vector pictures are that recipes name.
    explicit EffectFrames(std::filesystem::path props) : props_(std::move(props)) {}

    struct Picture {
        int width = 0, height = 0;
        std::vector<uint32_t> pixels;  // multiplied by alpha, red lowest
    };
    Picture Draw(const EffectRecipe& recipe, int frame) const;

    // What the recipe asks for and nobody can draw.
    std::vector<std::string> FindUnknown(const EffectRecipe& recipe) const;

  private:
    std::filesystem::path props_;
};
