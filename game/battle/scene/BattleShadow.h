#pragma once

#include "Fields.h"

// Marks the shadow under a creature. Its Fighter moves it.
class BattleShadow : public Registered<BattleShadow> {};
