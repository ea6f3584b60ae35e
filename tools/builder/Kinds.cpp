#include "Kinds.h"

#include "CreatureJobs.h"
#include "DebugSaveJobs.h"
#include "EffectJobs.h"
#include "FontJobs.h"
#include "IconJobs.h"
#include "InterfaceJobs.h"
#include "Job.h"
#include "LayoutJobs.h"
#include "MapBodyJobs.h"
#include "PeopleJobs.h"
#include "PlacesJobs.h"
#include "SoundJobs.h"
#include "WorldCheck.h"
#include "WorldJobs.h"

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
