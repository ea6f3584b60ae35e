#pragma once

#include <memory>
#include <string>

#include "engine/graphics/Look.h"

// The look that jointed bodies share.
struct SkeletonMaterial {
    std::string name;
    std::shared_ptr<Look> look;  // none: drawn as they are
    explicit operator bool() const { return !name.empty(); }
};
