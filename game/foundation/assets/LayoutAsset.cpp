/*
 * Builds a stored layout under a parent, or gives null when it's empty.
 */
#include "game/foundation/assets/LayoutAsset.h"

#include "engine/interface/LayoutFile.h"

Object* LayoutAsset::Build(Object* parent) const {
    return *this ? LayoutFile::Build(layout, name, parent) : nullptr;
}
