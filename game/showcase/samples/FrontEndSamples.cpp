/*
 * Registers the screens that come before play, and the custom rules as they look during it. The
 * starters and the rules depend on the save, so their openers write to SaveData::current before
 * they spawn the screen. ShowSlots fills several cards from that same save, changing it in between
 * and putting most of it back. Screens that need driving leave a control; the notice, the rules
 * and the modes report through callbacks.
 */
#include "game/frontend/custom/UICustomConfiguration.h"
#include "game/frontend/starter/UIStarterSelection.h"
#include "game/frontend/UIModeSelection.h"
#include "game/frontend/UINoticeSave.h"
#include "game/frontend/WidgetSlotData.h"
#include "game/save/SaveData.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

void ShowStarters(Showcase& stage, bool areRandomized) {
    Custom& rules = SaveData::current->custom;
    // Written for both variants, so that the plain one switches off explicitly what the randomized
    // one switches on.
    rules.active = areRandomized;
    rules.seed = 271828;
    rules.toggles[Custom::SETTING_ID::randomize_starters_any_tier_including_legendaries] = areRandomized;
    const Ref<UIStarterSelection> screen = UIPrefabLoader::Spawn<UIStarterSelection>("ui-starter", &stage.Stage());
    screen->Begin();
    // No check of the reference: nothing here destroys the screen, and Showcase::Clear drops the
    // control before it destroys the stage's children.
    stage.SetControl([screen] { screen->UpdateControl(); });
}

// A custom game with some rules of its own, before it begins or while it is played.
void ShowRules(Showcase& stage, bool isInitialSetup) {
    using Id = Custom::SETTING_ID;
    Custom& rules = SaveData::current->custom;
    rules.active = true;
    rules.seed = 271828;
    rules.toggles[Id::randomize_starters_any_tier] = true;
    // The one rule that tells the two variants apart: false before the game begins, true while it
    // is played.
    rules.toggles[Id::recorded_did_copy_any_data] = !isInitialSetup;
    rules.variables[Id::difficulty_extra_weight] = 20;
    rules.variables[Id::recorded_count_items_copied_from_another_inventory] = 31;
    const Ref<UICustomConfiguration> screen =
        UIPrefabLoader::Spawn<UICustomConfiguration>("ui-custom-configuration", &stage.Stage());
    // Closing destroys the screen while the control is still set, which is why the control below
    // checks its reference first.
    screen->Show(nullptr, nullptr, isInitialSetup, [&stage, screen] {
        screen->Owner().Destroy();
        stage.Report("closed");
    });
    stage.SetControl([screen] {
        if (screen) screen->UpdateControl();
    });
}

// A story in its middle, one that permadeath has ended, an empty page, and one that can't be read.
void ShowSlots(Showcase& stage) {
    WidgetSlotData* cards[4];
    for (int i = 0; i < 4; ++i) {
        cards[i] = UIPrefabLoader::Spawn<WidgetSlotData>("ui-widget-slot-data", &stage.Stage());
        // Puts the four cards at heights 330, 110, -110 and -330, a column centred on the stage.
        // Only the first is highlighted.
        cards[i]->rt().Rect().SetPosition({0, 330 - 220.0f * static_cast<float>(i)});
        cards[i]->SetHighlight(i == 0);
    }
    SaveData& save = *SaveData::current;
    // Not put back below, so it holds for both cards that this save fills.
    save.petBody.clear();
    cards[0]->Populate(1, save);

    // std::tuple takes copies, so these keep the old values while the save is changed for the
    // second card.
    const auto [active, toggles, name] = std::tuple(save.custom.active, save.custom.toggles, save.playerName);
    save.custom.active = true;
    save.custom.toggles[Custom::SETTING_ID::recorded_is_file_perma_locked] = true;
    save.playerName = "Maximiliana-Ottilie";
    cards[1]->Populate(2, save);
    // This is the current save itself and not a copy, so what was changed for the locked card must
    // be undone once that card is filled.
    save.custom.active = active;
    save.custom.toggles = toggles;
    save.playerName = name;

    cards[2]->Clear();
    // A save of its own, so that the error flag never touches the current one. It ends with this
    // function.
    SaveData damaged(4);
    damaged.error_hadStreamException = true;
    cards[3]->Populate(4, damaged);
}

void ShowNotice(Showcase& stage) {
    const Ref<UINoticeSave> notice = UIPrefabLoader::Spawn<UINoticeSave>("ui-notice-save", &stage.Stage());
    notice->Show([notice, &stage] {
        // The report goes onto the stage and not onto the notice, so the notice can go first.
        notice->Owner().Destroy();
        stage.Report("read");
    });
}

void ShowModes(Showcase& stage) {
    const Ref<UIModeSelection> screen = UIPrefabLoader::Spawn<UIModeSelection>("ui-mode-selection", &stage.Stage());
    screen->Show(nullptr, [&stage] { stage.Report("cancelled"); });
    stage.SetControl([screen] { screen->UpdateControl(); });
}

}  // namespace

void Samples::AddFrontEnd() {
    Showcase::Add("ui-starter", [](Showcase& stage) { ShowStarters(stage, false); });
    Showcase::Add("ui-starter-randomized", [](Showcase& stage) { ShowStarters(stage, true); });
    Showcase::Add("ui-widget-slot-data", ShowSlots);
    Showcase::Add("ui-notice-save", ShowNotice);
    Showcase::Add("ui-mode-selection", ShowModes);
    // The same spawn that Showcase::Open falls back on, but registering it also lists the title in
    // Showcase::All().
    Showcase::Add("ui-title", [](Showcase& stage) { UIPrefabLoader::SpawnObject("ui-title", &stage.Stage()); });
    Showcase::Add("ui-custom-configuration", [](Showcase& stage) { ShowRules(stage, true); });
    Showcase::Add("ui-custom-configuration-in-game", [](Showcase& stage) { ShowRules(stage, false); });
}
