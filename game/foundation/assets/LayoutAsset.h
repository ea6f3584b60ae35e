#pragma once

#include <string>

#include "engine/core/Json.h"

class Object;

// A stored tree of objects: a screen, a scene, a pop-up, a body made of parts. Cheap to copy. What could not be found
// is an empty one.
struct LayoutAsset {
    std::string name;
    Json layout;

    explicit operator bool() const { return layout.IsObject(); }
    // A new copy of the tree; none, with error lines, when it is no layout.
    Object* Build(Object* parent) const;
};
