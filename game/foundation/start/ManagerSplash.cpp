/*
 * Shows the logo once the base initialization is complete, while the next scene loads in the
 * background. `Update` has two phases, divided by `splashFinished_`, which the end of the logo's
 * sequence sets. After that it lets the loaded scene take over, or loads it directly if the
 * background load is gone or takes too long.
 */
#include "game/foundation/start/ManagerSplash.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "game/core/Configuration.h"
#include "game/foundation/start/BootOverlays.h"
#include "game/foundation/start/GameInitialization.h"

namespace {

constexpr const char* NextScene = "SceneInitialization";
constexpr float SecondsBeforeForcing = 2;
constexpr float ReadyToActivate = 0.9f;

}  // namespace

void ManagerSplash::Declare(Fields<ManagerSplash>& fields) {
    fields("background", &ManagerSplash::background_);
    fields("logo", &ManagerSplash::logo_);
    fields("sprite_quib", &ManagerSplash::sprite_quib_);
    fields("sprite_combined", &ManagerSplash::sprite_combined_);
}

void ManagerSplash::Created() {
    logo_->SetSprite(Configuration::IsGameplayPlatformMobile() ? sprite_quib_ : sprite_combined_);
    logo_->UseNativeSize();
    // Invisible until `ShowLogo`, since the base may need some time.
    logo_->SetAlpha(0);
}

void ManagerSplash::Started() {
    GameInitialization::instance->BeginBaseInitialization();
    World::LoadInBackground(NextScene, [] { Log::Info("Initialization scene loaded in background"); });
}

void ManagerSplash::Update() {
    if (!splashFinished_) {
        const bool isReady = GameInitialization::instance->GetBaseInitializationStatus().completed;
        // The exchange starts the sequence once, although this branch is passed in each frame
        // until the splash ends.
        if (isReady && !std::exchange(doneWithBaseInitialization_, true)) ShowLogo();
        return;
    }
    if (!World::IsLoading()) {
        Log::Error("Forcing scene initialization load due to null request...");
        return World::Load(NextScene);
    }
    // Tested before the timer, so a scene that is ready is never forced.
    if (World::Progress() >= ReadyToActivate) return World::AllowActivation();
    timerBeforeForcingTransition_ -= Time::Delta();
    if (timerBeforeForcingTransition_ > 0) return;
    // Wound up again, so that another forced load is at least two seconds away.
    timerBeforeForcingTransition_ = SecondsBeforeForcing;
    Log::Error("Forcing scene initialization load due to time out...");
    World::Load(NextScene);
}

void ManagerSplash::ShowLogo() {
    logo_->SetColor({1, 1, 1, 0});
    background_->SetColor({1, 1, 1, 1});
    // The loading indicator comes after 0.3 + 0.5 + 3 + 0.3 + 0.4 = 4.5 seconds, and the splash
    // counts as finished 0.7 later, at 5.2.
    Sequence(*this)
        .Wait(0.3)
        .Append(Tween::Fade(*logo_, 1, 0.5))
        .Wait(3)
        .Append(Tween::Fade(*logo_, 0, 0.3))
        .Append(Tween::Fade(*background_, 0, 0.4))
        .Call([] { BootOverlays::link->showLoadingIndicator(); })
        .Wait(0.7)
        .Call([this] {
            timerBeforeForcingTransition_ = SecondsBeforeForcing;
            splashFinished_ = true;
        });
}
