#include "Kinds.h"

#include "Job.h"
#include "WorldCheck.h"
#include "WorldJobs.h"

const std::vector<Kind>& AllKinds() {
    static const std::vector<Kind> kinds = {
        {"world", AddWorldJobs},
        {"world checks", AddWorldChecks},
    };
    return kinds;
}
