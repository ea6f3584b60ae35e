#pragma once

#include <cstdint>

#include "engine/graphics/Look.h"

// What belongs to one kind of look: its usual settings and the program that draws it.
struct LookKind {
    std::string_view name;  // in layout files and map texts
    Color color;
    std::array<float, 8> values;
    uint32_t speeds;   // those of the values that make it move, one bit each
    const char* body;  // see Looks.md

    static const LookKind& Of(Look::Kind kind);
    // What all bodies but the plain one can use.
    static const char* const Tools;
};
