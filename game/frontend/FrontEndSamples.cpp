#include "FrontEndSamples.h"

#include "SaveData.h"
#include "Showcase.h"
#include "UICustomConfiguration.h"
#include "UIPrefabLoader.h"
#include "UIStarterSelection.h"

namespace {

void ShowStarters(Showcase& stage) {
    const Ref<UIStarterSelection> screen = UIPrefabLoader::Spawn<UIStarterSelection>("ui-starter", &stage.Stage());
    screen->Begin();
    stage.SetControl([screen] { screen->UpdateControl(); });
}

// A custom game with some rules of its own, before it begins or while it is played.
void ShowRules(Showcase& stage, bool isInitialSetup) {
    using Id = Custom::SETTING_ID;
    Custom& rules = SaveData::current->custom;
    rules.active = true;
    rules.seed = 271828;
    rules.toggles[Id::randomize_starters_any_tier] = true;
    rules.toggles[Id::recorded_did_copy_any_data] = !isInitialSetup;
    rules.variables[Id::difficulty_extra_weight] = 20;
    rules.variables[Id::recorded_count_items_copied_from_another_inventory] = 31;
    const Ref<UICustomConfiguration> screen =
        UIPrefabLoader::Spawn<UICustomConfiguration>("ui-custom-configuration", &stage.Stage());
    screen->Show(nullptr, nullptr, isInitialSetup, [&stage, screen] {
        screen->Owner().Destroy();
        stage.Report("closed");
    });
    stage.SetControl([screen] {
        if (screen) screen->UpdateControl();
    });
}

}  // namespace

void FrontEndSamples::Add() {
    Showcase::Add("ui-starter", ShowStarters);
    Showcase::Add("ui-custom-configuration", [](Showcase& stage) { ShowRules(stage, true); });
    Showcase::Add("ui-custom-configuration-in-game", [](Showcase& stage) { ShowRules(stage, false); });
}
