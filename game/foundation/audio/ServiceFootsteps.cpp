/*
 * Plays a numbered footstep sound on every second call, beginning with the first, for indoor,
 * unknown and tall-grass ground.
 */
#include "game/foundation/audio/ServiceFootsteps.h"

#include <fmt/format.h>

#include "game/foundation/audio/SFX.h"

namespace {

constexpr int SoundCount = 4;

}  // namespace

Ref<ServiceFootsteps> ServiceFootsteps::instance;

void ServiceFootsteps::Created() {
    if (instance) return Destroy();
    instance = this;
    Owner().Keep();
}

void ServiceFootsteps::PlayFootstep(Surface surface) {
    skipOne = !skipOne;
    if (!skipOne) return;
    if (surface == Surface::UNKNOWN || surface == Surface::INDOORS)
        SFX::Play(fmt::format("footstep-indoor-{}", stepIndex));
    if (surface == Surface::TALLGRASS) SFX::Play(fmt::format("footstep-tallgrass-{}", stepIndex));
    // Runs 1, 2, 3, 4 and back to 1, as 4 % 4 + 1 is 1.
    stepIndex = stepIndex % SoundCount + 1;
}
