#include "Effects.h"

#include "EffectScripts.h"
#include "EffectTracking.h"
#include "QuickFX.h"
#include "ServiceProtectedGFX.h"
#include "Startup.h"

void Effects::Register() {
    EffectTracking::isProtected = ServiceProtectedGFX::IsGFXCurrentlyProtected;
    EffectTracking::disableTracked = QuickFX::DisableTrackedInstances;
    EffectTracking::forgetAllTracked = QuickFX::ClearAllTrackedInstances;
    Startup::Add(Startup::Step::Services, "", [] {
        ServiceProtectedGFX::Initialize();
        EffectScripts::Initialize();
    });
}
