#include "Effects.h"

#include "EffectTracking.h"
#include "QuickFX.h"
#include "ServiceProtectedGFX.h"

void Effects::Register() {
    EffectTracking::isProtected = ServiceProtectedGFX::IsGFXCurrentlyProtected;
    EffectTracking::disableTracked = QuickFX::DisableTrackedInstances;
    EffectTracking::forgetAllTracked = QuickFX::ClearAllTrackedInstances;
}
