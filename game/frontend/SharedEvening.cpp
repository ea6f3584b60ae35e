#include "game/frontend/SharedEvening.h"

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "game/ui/parts/Panel.h"

void SharedEvening::GoTo(const char* scene, Object& contents) {
    Panel::Leave(contents, SecondsToLeave, [scene] {
        stays_ = true;
        for (const SkeletonGraphic* moving : World::Collect<SkeletonGraphic>()) painted_.push_back(moving->GetData());
        World::Load(scene);
    });
}

void SharedEvening::Created() {
    goesOn = std::exchange(stays_, false);
}

// What moves goes on from where it was, with the pictures that are there already: new ones would take a while to
// arrive, and the evening would be dark until then.
void SharedEvening::Started() {
    const double now = Time::Now() - Time::Delta();  // this frame's own step is still to come
    if (!goesOn) began_ = now;
    const auto painted = std::exchange(painted_, {});
    for (SkeletonGraphic* moving : Owner().Parent()->Collect<SkeletonGraphic>()) {
        const auto before = std::ranges::find_if(painted, [moving](const std::shared_ptr<SkeletonData>& one) {
            return one != nullptr && moving->GetData() != nullptr && one->Name() == moving->GetData()->Name();
        });
        if (before != painted.end()) {
            moving->SetData(*before);
            moving->Play(moving->StartAnimation(), moving->StartLoops());
        }
        moving->Advance(now - began_);
    }
}
