#pragma once

#include <vector>

#include "tools/art/Recipe.h"
#include "tools/art/Sculpture.h"

// The eyes, cheeks and mouth of a creature, painted on a head of radius 1 about the origin that looks along z.
//
// Traits: "eyes:bean" (bright, bean, glow, closed, happy, ring), "eye:..." for a single one, "mouth:cat" (smile, cat,
// line, open, fangs, grin, frown, dot, none), "cheeks". Measures: eyegap, eyeup (degrees), eyesize, eyetall, lid,
// slant, mouthdown (degrees), mouthsize. Colours: eye, ink, white, cheek.
std::vector<Sculpture::Marking> PaintFace(const Recipe& recipe);
