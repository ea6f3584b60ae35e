#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// The adapter of the Switch's storage of saved games. This edition isn't linked to it.
class FsSaveData : public Registered<FsSaveData> {};
