#pragma once

#include "Look.h"

// What belongs to one kind of look: its usual settings and the program that draws it.
struct LookKind {
    std::string_view name;  // in layout files and map texts
    Color color;
    std::array<float, 8> values;
    int speed;         // which of the values makes it move; -1 for a still one
    const char* body;  // see Program::ForGraphics

    static const LookKind& Of(Look::Kind kind);
};
