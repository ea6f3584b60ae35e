#pragma once

#include "Fields.h"
#include "Object.h"
#include "XboxOneSlots.h"

// The adapter of the Xbox One's services. All that it offers is the storage of saved games.
class ServiceXboxOne : public Registered<ServiceXboxOne>, public XboxOneSlots {};
