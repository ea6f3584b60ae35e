#include "game/frontend/EveningMusic.h"

#include <utility>

#include "engine/audio/AudioSource.h"
#include "engine/scene/World.h"
#include "game/ui/parts/PoseChange.h"

void EveningMusic::GoTo(const char* scene, Object& contents) {
    constexpr double Seconds = 0.1;
    PoseChange::Leave(contents, Seconds, [scene] {
        for (const EveningMusic* music : World::Collect<EveningMusic>())
            position_ = music->Owner().Get<AudioSource>()->Position();
        World::Load(scene);
    });
}

void EveningMusic::Created() {
    goesOn = position_ > 0;
}

void EveningMusic::Started() {
    if (goesOn) Owner().Get<AudioSource>()->SetPosition(std::exchange(position_, 0));
}
