#pragma once

#include "engine/core/Color.h"

// Rows that mark the chosen entry by their colour.
struct RowColors {
    static constexpr Color Plain{1, 1, 1, 1};
    static constexpr Color Chosen{1, 0.7f, 0, 1};
    static const Color& Of(bool isChosen) { return isChosen ? Chosen : Plain; }
};
