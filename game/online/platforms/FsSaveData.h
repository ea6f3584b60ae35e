#pragma once

#include "Fields.h"
#include "Object.h"

// The adapter of the Switch's storage of saved games. This edition isn't linked to it.
class FsSaveData : public Registered<FsSaveData> {};
