/*
 * Registers a showcase page of four slot cards, each filled to show a different state that a save
 * slot can be in.
 */
#include "FrontEndSamples.h"

#include "SaveData.h"
#include "Showcase.h"
#include "UIPrefabLoader.h"
#include "WidgetSlotData.h"

namespace {

// A story in its middle, one that permadeath has ended, an empty page, and one that can't be read.
void ShowSlots(Showcase& stage) {
    WidgetSlotData* cards[4];
    for (int i = 0; i < 4; ++i) {
        cards[i] = UIPrefabLoader::Spawn<WidgetSlotData>("ui-widget-slot-data", &stage.Stage());
        // The cards stand at heights 330, 110, -110 and -330, from top to bottom.
        cards[i]->rt().Rect().SetPosition({0, 330 - 220.0f * static_cast<float>(i)});
        cards[i]->SetHighlight(i == 0);
    }
    SaveData& save = *SaveData::current;
    save.petBody.clear();
    cards[0]->Populate(1, save);

    // The second card is filled from the same shared save, with permadeath switched on for a
    // moment. These copies put the three values back after Populate, so the sample leaves no trace
    // of them.
    const auto [active, toggles, name] = std::tuple(save.custom.active, save.custom.toggles, save.playerName);
    save.custom.active = true;
    save.custom.toggles[Custom::SETTING_ID::recorded_is_file_perma_locked] = true;
    save.playerName = "Maximiliana-Ottilie";
    cards[1]->Populate(2, save);
    save.custom.active = active;
    save.custom.toggles = toggles;
    save.playerName = name;

    cards[2]->Clear();
    SaveData damaged(4);
    damaged.error_hadStreamException = true;
    cards[3]->Populate(4, damaged);
}

}  // namespace

void FrontEndSamples::Add() {
    Showcase::Add("ui-widget-slot-data", ShowSlots);
}
