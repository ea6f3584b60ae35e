#include "game/frontend/EveningMusic.h"

#include <utility>

#include "engine/scene/World.h"
#include "game/ui/parts/PoseChange.h"

void EveningMusic::GoTo(const char* scene, Object& contents) {
    constexpr double Seconds = 0.1;
    PoseChange::Leave(contents, Seconds, [scene] {
        stays_ = true;
        World::Load(scene);
    });
}

void EveningMusic::Created() {
    goesOn = std::exchange(stays_, false);
}
