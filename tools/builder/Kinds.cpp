#include "Kinds.h"

#include "Job.h"

const std::vector<Kind>& AllKinds() {
    static const std::vector<Kind> kinds = {};
    return kinds;
}
