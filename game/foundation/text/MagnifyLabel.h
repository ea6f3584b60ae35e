#pragma once

#include <initializer_list>

#include "engine/text/Label.h"

// Enlarges texts in languages whose letters are hard to read when they are small.
class MagnifyLabel {
  public:
    // True when the present language is one of these. A text that begins with a size of its own keeps it.
    static bool ExecuteIfNecessary(int percentage, std::initializer_list<Label*> labels);
};
