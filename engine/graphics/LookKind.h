#pragma once

#include <cstdint>

#include "engine/graphics/Look.h"

// What belongs to one kind of look: its usual settings and the program that draws it.
struct LookKind {
    std::string_view name;  // in layout files and map texts
    Color color;
    std::array<float, 8> values;
    uint32_t speeds;   // those of the values that make it move, one bit each
    double period;     // after how many seconds its motion at speed 1 repeats itself
    const char* body;  // see Looks.md

    static const LookKind& Of(Look::Kind kind);
    // The time to draw a look with. Its program counts too coarsely for a game that has been open for days, so it
    // begins anew about every hour, where the motion repeats itself.
    static float SecondsFor(const Look& look, double now);
    // What all bodies but the plain one can use.
    static const char* const Tools;
};
