#pragma once

#include "engine/scene/Fields.h"

// Marks an object as one of the effects in a catalog. It does nothing itself.
class VFXEntry : public Registered<VFXEntry> {};
