/*
 * Keeps the one table that ties each kind of content to the function adding its jobs. JobList::Add
 * appends, so a caller that walks the table from the top with one JobList gets the jobs in the
 * order of the rows.
 */
#include "tools/builder/Kinds.h"

#include "tools/art/CreatureJobs.h"
#include "tools/art/InterfaceJobs.h"
#include "tools/builder/Job.h"
#include "tools/checks/WorldCheck.h"
#include "tools/effects/EffectJobs.h"
#include "tools/icons/IconJobs.h"
#include "tools/icons/IconSet.h"
#include "tools/people/MapBodyJobs.h"
#include "tools/people/PeopleJobs.h"
#include "tools/places/PlacesJobs.h"
#include "tools/sound/SoundJobs.h"
#include "tools/world/DebugSaveJobs.h"
#include "tools/world/FontJobs.h"
#include "tools/world/LayoutJobs.h"
#include "tools/world/WorldJobs.h"

// The jobs begin in this order: long ones early, and last the many short ones that keep all cores busy to the end.
const std::vector<Kind>& AllKinds() {
    // Made at the first call, which C++ guards against threads arriving together, and kept until
    // the program ends, so callers may hold on to the reference.
    static const std::vector<Kind> kinds = {
        {"world", AddWorldJobs},
        {"layouts", AddLayoutJobs},
        {"icon set", AddIconSetJob},
        {"people", AddPeopleJobs},
        {"icons", AddIconJobs},
        {"interface", AddInterfaceJobs},
        {"fonts", AddFontJobs},
        {"places", AddPlacesJobs},
        {"sounds", AddSoundJobs},
        {"effects", AddEffectJobs},
        {"world checks", AddWorldChecks},
        {"debug saves", AddDebugSaveJobs},
        {"creatures on maps", AddMapBodyJobs},
        {"creatures", AddCreatureJobs},
    };
    return kinds;
}
