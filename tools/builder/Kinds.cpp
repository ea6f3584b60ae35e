#include "tools/builder/Kinds.h"

#include "tools/art/CreatureJobs.h"
#include "tools/art/InterfaceJobs.h"
#include "tools/builder/Job.h"
#include "tools/checks/WorldCheck.h"
#include "tools/effects/EffectJobs.h"
#include "tools/icons/IconJobs.h"
#include "tools/people/MapBodyJobs.h"
#include "tools/people/PeopleJobs.h"
#include "tools/places/PlacesJobs.h"
#include "tools/sound/SoundJobs.h"
#include "tools/world/DebugSaveJobs.h"
#include "tools/world/FontJobs.h"
#include "tools/world/LayoutJobs.h"
#include "tools/world/WorldJobs.h"

const std::vector<Kind>& AllKinds() {
    static const std::vector<Kind> kinds = {
        {"world", AddWorldJobs},          {"layouts", AddLayoutJobs},        {"interface", AddInterfaceJobs},
        {"icons", AddIconJobs},           {"creatures", AddCreatureJobs},    {"people", AddPeopleJobs},
        {"effects", AddEffectJobs},       {"places", AddPlacesJobs},         {"sounds", AddSoundJobs},
        {"world checks", AddWorldChecks}, {"debug saves", AddDebugSaveJobs}, {"creatures on maps", AddMapBodyJobs},
        {"fonts", AddFontJobs},
    };
    return kinds;
}
