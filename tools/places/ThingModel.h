#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Vec2.h"

// Models something that stands on a map from the pieces that its text lists, and takes its picture.
namespace ThingModel {

// Lengths are in units of the map, y up from the place where it stands.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels;  // multiplied by alpha, rows from top to bottom
    Vec2 corner;                   // its lower left
};

// `text` may hold: size, line (width of its lines), pitch and turn (how it is looked at), colors. `pitch`: how far one
// looks down at it when the text says nothing.
constexpr float FromAbove = 24;
Picture Take(const std::string& name, const Json& text, const Json& pieces, float density, float pitch = FromAbove,
             float turn = 0);

}  // namespace ThingModel
