#include "game/frontend/EveningMusic.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/ui/parts/Panel.h"

void EveningMusic::GoTo(const char* scene, Object& contents) {
    Panel::Leave(contents, SecondsToLeave, [scene] {
        stays_ = true;
        World::Load(scene);
    });
}

void EveningMusic::Created() {
    goesOn = std::exchange(stays_, false);
}

// Clouds drift on and sails turn on from where they were.
void EveningMusic::Started() {
    const double now = Time::Now() - Time::Delta();  // this frame's own step is still to come
    if (!goesOn) began_ = now;
    for (SkeletonGraphic* moving : Owner().Parent()->Collect<SkeletonGraphic>()) moving->Advance(now - began_);
}
