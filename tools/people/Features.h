#pragma once

#include <string_view>

#include "tools/art/Vec3.h"

class Recipe;

// What makes a face somebody's own before any mood: its age, its jaw and its nose. A person names one kind with the
// trait `face:old`; his own measures are factors on top of it. Sizes are parts of the head's radius.
struct Features {
    std::string_view name;
    float eyeWidth = 1, eyeHeight = 1;
    float lid = 1, slant = 0;  // as in moods, to which they add
    float brows = 1, browLength = 1, browTurn = 0;
    float blush = 1;
    float mouth = 1;
    Vec3 nose{0.075f, 0.06f, 0.09f};
    Vec3 jaw{};  // radii of what is added below the cheeks; none for a round face
    float jawDown = 0;
    bool hasWrinkles = false;

    static const Features& Of(const Recipe& recipe);
};
