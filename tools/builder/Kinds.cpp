#include "Kinds.h"

#include "CreatureJobs.h"
#include "EffectJobs.h"
