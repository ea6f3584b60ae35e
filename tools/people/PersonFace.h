#pragma once

#include <string_view>
#include <vector>

#include "tools/art/Recipe.h"
#include "tools/art/Sculpture.h"

// The eyes, brows, cheeks and mouth of a person in a mood, painted on a head of radius 1 about the origin that looks
// along z, `down` degrees lower than usual.
//
// Moods: calm, happy, laughing, sad, angry, surprised, scared, thinking, sly, sleepy, strained, firm. Colours of the
// recipe: eye, ink, cheek, hair for the brows. Traits: "freckles", "lashes", "mouth:cat".
std::vector<Sculpture::Marking> PaintPersonFace(const Recipe& recipe, std::string_view mood, float down = 0);
