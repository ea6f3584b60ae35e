#include "Kinds.h"

#include "CreatureJobs.h"
#include "Job.h"
#include "PeopleJobs.h"
#include "WorldCheck.h"
#include "WorldJobs.h"

const std::vector<Kind>& AllKinds() {
    static const std::vector<Kind> kinds = {
        {"world", AddWorldJobs},
        {"creatures", AddCreatureJobs},
        {"people", AddPeopleJobs},
        {"world checks", AddWorldChecks},
    };
    return kinds;
}
