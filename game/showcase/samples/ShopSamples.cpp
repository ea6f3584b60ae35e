/*
 * Shows shops, crafting, learning, trade and other event screens, all through the common
 * EventScreen. A table gives the name, template and subject; Open sets up the save, spawns the
 * screen, opens it with its subject and has the stage drive it.
 */
#include "game/menus/EventScreen.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseWarpstones.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// A name on the stage, the template behind it, and what that is about.
struct Visit {
    const char* name;
    const char* prefab;
    const char* subject;
};
// The three shops share one template, and only the subject makes them differ.
constexpr Visit Visits[] = {{"ui-shop", "ui-shop", "wickmoor"},
                            {"ui-shop-selling", "ui-shop", "wickmoor-shards"},
                            {"ui-shop-friendship", "ui-shop", "wickmoor-friends"},
                            {"ui-crafting", "ui-crafting", "wickmoor"},
                            {"ui-learning", "ui-learning", ""},
                            {"ui-trade", "ui-trade", "trader-1801"},
                            {"ui-warpstones", "ui-warpstones", ""},
                            {"ui-quest-popup", "ui-quest-popup", "1"},
                            {"ui-number-guessing", "ui-number-guessing", ""}};

void Open(Showcase& stage, const Visit& visit) {
    // The first quest is under way, and every warpstone is known.
    SaveData::current->SetSwitch(6, true);
    // The switches are set before the screen is opened, so it can read them right away. They stay
    // set in the current save afterwards.
    for (const auto& [id, location] : DatabaseWarpstones::data) SaveData::current->SetSwitches(true, location.switches);
    const Ref<EventScreen> screen = UIPrefabLoader::Spawn<EventScreen>(visit.prefab, &stage.Stage());
    if (!screen) return;
    screen->Open(visit.subject);
    stage.SetControl([screen] {
        // A screen that has closed is inactive or gone, and gets no more input.
        if (screen && screen->Owner().IsActive()) screen->UpdateControl();
    });
}

}  // namespace

void Samples::AddShops() {
    for (const Visit& visit : Visits) Showcase::Add(visit.name, [&visit](Showcase& stage) { Open(stage, visit); });
}
