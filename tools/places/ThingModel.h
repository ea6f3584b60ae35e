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

constexpr float FromAbove = 24;
struct View {
    float density = 1;        // pixels a unit
    float pitch = FromAbove;  // how far one looks down at it when its text says nothing
    float turn = 0;
    Vec2 build{1, 1};  // how wide and how tall this one has grown
};

// `text` may hold: size, line (width of its lines), pitch and turn (how it is looked at), colors.
Picture Take(const std::string& name, const Json& text, const Json& pieces, const View& view);

}  // namespace ThingModel
