#include "LayoutAsset.h"

#include "LayoutFile.h"

Object* LayoutAsset::Build(Object* parent) const {
    return *this ? LayoutFile::Build(layout, name, parent) : nullptr;
}
