#include "GameSteps.h"
#include "Showcase.h"
#include "Tour.h"
#include "UIPrefabLoader.h"

void GameSteps::AddShowcase() {
    Tour::AddStep("open", "open TEMPLATE", [](TourLine line) -> Routine {
        co_await Until([] { return Showcase::instance && Showcase::instance->IsReady(); });
        if (!Showcase::All().contains(line.Text(0)) && !UIPrefabLoader::Exists(line.Text(0))) {
            throw TourFailure("there is no template " + line.Text(0));
        }
        Showcase::instance->Open(line.Text(0));
        co_await NextFrame();
    });
}
