#include "Kinds.h"

#include "CreatureJobs.h"
#include "EffectJobs.h"
#include "InterfaceJobs.h"
#include "Job.h"
#include "LayoutJobs.h"
#include "PeopleJobs.h"
#include "WorldCheck.h"
#include "WorldJobs.h"

const std::vector<Kind>& AllKinds() {
    static const std::vector<Kind> kinds = {
        {"world", AddWorldJobs},
        {"layouts", AddLayoutJobs},
        {"interface", AddInterfaceJobs},
        {"creatures", AddCreatureJobs},
        {"people", AddPeopleJobs},
        {"effects", AddEffectJobs},
        {"world checks", AddWorldChecks},
    };
    return kinds;
}
