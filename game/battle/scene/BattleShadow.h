#pragma once

#include "engine/scene/Fields.h"

// Marks the shadow under a creature. Its Fighter moves it.
class BattleShadow : public Registered<BattleShadow> {};
