#include "game/frontend/SharedEvening.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/ui/parts/Panel.h"

void SharedEvening::GoTo(const char* scene, Object& contents) {
    Panel::Leave(contents, SecondsToLeave, [scene] {
        stays_ = true;
        World::Load(scene);
    });
}

void SharedEvening::Created() {
    goesOn = std::exchange(stays_, false);
}

// What moves goes on from where it was.
void SharedEvening::Started() {
    const double now = Time::Now() - Time::Delta();  // this frame's own step is still to come
    if (!goesOn) began_ = now;
    for (SkeletonGraphic* moving : Owner().Parent()->Collect<SkeletonGraphic>()) moving->Advance(now - began_);
}
