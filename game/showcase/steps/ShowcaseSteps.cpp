/*
 * Registers steps that look at the interface itself: whether button signs match the player's
 * device, whether a template opens on the stage and whether the layouts have faults. The latter
 * two first wait for the showcase's stage, which has to be requested when the program starts.
 * Checks pass silently and report a mismatch as a TourFailure.
 */
#include <fmt/ranges.h>

#include "engine/app/Tour.h"
#include "engine/scene/World.h"
#include "game/core/Configuration.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/input/ButtonSign.h"
#include "game/foundation/input/PlayerDevice.h"
#include "game/showcase/Showcase.h"
#include "game/showcase/steps/GameSteps.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

void CheckSigns(const TourLine&) {
    // On desktops the shown device must also be the one used last. Elsewhere only the pictures of
    // the signs are compared with the shown device.
    if (Configuration::IsGameplayPlatformStandalone() && PlayerDevice::Shown() != PlayerDevice::LastUsed())
        throw TourFailure("the screen names another device's buttons");
    for (const ButtonSign* sign : World::Collect<ButtonSign>())
        if (sign->Owner().Get<Image>()->GetSprite() != PlayerDevice::PictureOf(sign->GetButton()))
            throw TourFailure("the sign of " + sign->GetButton() + " is another device's");
}

}  // namespace

Routine GameSteps::WaitForStage() {
    constexpr int FramesToStartUp = 3000;
    // The stage is built over several frames, so its absence counts as a failure only after some
    // 3000 of them.
    for (int frame = 0; !Showcase::instance || !Showcase::instance->IsReady(); ++frame) {
        if (frame > FramesToStartUp) throw TourFailure("this step needs the stage of --show");
        co_await NextFrame();
    }
}

void GameSteps::AddShowcase() {
    Tour::AddStep("signs", "signs", CheckSigns);
    Tour::AddStep("open", "open TEMPLATE", [](TourLine line) -> Routine {
        co_await GameSteps::WaitForStage();
        // A name may belong to a showcase of its own or to a plain prefab; it is refused only when
        // neither knows it.
        if (!Showcase::All().contains(line.Text(0)) && !UIPrefabLoader::Exists(line.Text(0))) {
            throw TourFailure("there is no template " + line.Text(0));
        }
        Showcase::instance->Open(line.Text(0));
        co_await NextFrame();
    });
    // For `lumoran-tool check`, which knows no screens.
    Tour::AddStep("layouts", "layouts", [](TourLine) -> Routine {
        co_await GameSteps::WaitForStage();
        // The faults are gathered first and reported together, one to a line, so a single run
        // shows them all.
        const std::vector<std::string> faults = GameLayouts::FindFaults();
        if (!faults.empty()) throw TourFailure(fmt::format("the layouts have faults\n{}", fmt::join(faults, "\n")));
    });
}
