/*
 * Hands the asset code three functions for protecting, disabling and forgetting effects, so that
 * it can call them through a link. The service and the scripts are made ready later, in a start-up
 * step.
 */
#include "game/effects/Effects.h"

#include "game/core/Startup.h"
#include "game/data/EffectScripts.h"
#include "game/effects/QuickFX.h"
#include "game/effects/ServiceProtectedGFX.h"
#include "game/foundation/assets/EffectTracking.h"

void Effects::Register() {
    EffectTracking::link.Fill({.isProtected = ServiceProtectedGFX::IsGFXCurrentlyProtected,
                               .disableTracked = QuickFX::DisableTrackedInstances,
                               .forgetAllTracked = QuickFX::ClearAllTrackedInstances});
    Startup::Add(Startup::Step::Services, "", [] {
        ServiceProtectedGFX::Initialize();
        EffectScripts::Initialize();
    });
}
