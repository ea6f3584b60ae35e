#include "Effects.h"

#include "EffectScripts.h"
#include "EffectTracking.h"
#include "QuickFX.h"
#include "ServiceProtectedGFX.h"
#include "Startup.h"

void Effects::Register() {
    EffectTracking::link.Fill({.isProtected = ServiceProtectedGFX::IsGFXCurrentlyProtected,
                               .disableTracked = QuickFX::DisableTrackedInstances,
                               .forgetAllTracked = QuickFX::ClearAllTrackedInstances});
    Startup::Add(Startup::Step::Services, "", [] {
        ServiceProtectedGFX::Initialize();
        EffectScripts::Initialize();
    });
}
