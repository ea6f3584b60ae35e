#include "Kinds.h"

#include "Job.h"
#include "WorldJobs.h"

const std::vector<Kind>& AllKinds() {
    static const std::vector<Kind> kinds = {
        {"world", AddWorldJobs},
    };
    return kinds;
}
