#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/save/format/XboxOneSlots.h"

// The adapter of the Xbox One's services. All that it offers is the storage of saved games.
class ServiceXboxOne : public Registered<ServiceXboxOne>, public XboxOneSlots {};
