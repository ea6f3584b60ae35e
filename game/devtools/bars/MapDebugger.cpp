/*
 * Wires the buttons that jump between maps and the slider for saturation. The three buttons meet
 * in JumpTo, which leaves the jump to the map's automata. The slider writes into the present
 * grading, and the text and slider are then set from that grading, so they show what is in force.
 */
#include "game/devtools/bars/MapDebugger.h"

#include "engine/core/Numbers.h"
#include "game/devtools/bars/DeveloperConsole.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/save/SaveData.h"

namespace {

constexpr int32_t ArrivalTile = 3;

// Without a save this is 0, so both next and prev then ask for map 1.
int32_t PresentMap() {
    return SaveData::current ? SaveData::current->mapID : 0;
}

}  // namespace

void MapDebugger::Declare(Fields<MapDebugger>& fields) {
    fields("destinationField", &MapDebugger::destinationField);
    fields("go", &MapDebugger::go);
    fields("next", &MapDebugger::next);
    fields("prev", &MapDebugger::prev);
    fields("collisions", &MapDebugger::collisions);
    fields("slider", &MapDebugger::slider);
    fields("saturationText", &MapDebugger::saturationText);
}

void MapDebugger::Initialize() {
    go->OnClick([this] {
        if (const auto id = Numbers::ParseInt(destinationField->Text())) JumpTo(*id);
    });
    next->OnClick([] { JumpTo(PresentMap() + 1); });
    // Map numbers start at 1: from map 1 this asks for map 1 again.
    prev->OnClick([] { JumpTo(std::max(PresentMap() - 1, 1)); });
    slider->OnChange([this](float) { SliderChanged(); });
    ShowSaturation();
}

void MapDebugger::JumpTo(int32_t mapID) {
    ManagerMap* map = ManagerMap::instance.Live();
    // A battle would go on over the new map, and both would take the keys.
    if (map == nullptr || map->battles.IsInProgress()) return;
    // A refused jump leaves the console open, so that another number can be typed.
    if (!map->automata.JumpTo({mapID, ArrivalTile, ArrivalTile})) return;
    if (DeveloperConsole::instance) DeveloperConsole::instance->container->SetActive(false);
}

void MapDebugger::SliderChanged() {
    if (Grading* grading = ManagerPostProcessing::GetColorGrading()) grading->saturation = slider->Value();
    ShowSaturation();
}

void MapDebugger::ShowSaturation() {
    const Grading* grading = ManagerPostProcessing::GetColorGrading();
    saturationText->SetText(grading ? Numbers::ToText(grading->saturation) : "");
    // Set silently because a reported change would call SliderChanged, which leads back here.
    if (grading != nullptr) slider->SetValueSilently(grading->saturation);
}
