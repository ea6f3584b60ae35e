#include "game/showcase/steps/Mishaps.h"

#include <map>
#include <string>

#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/save/SaveReport.h"

namespace {

using Aim = Tactician::Aim;

constexpr int32_t MazeMap = 520;

std::optional<Aim> presentAim;
bool hasSaved = false;

const Battle* PresentBattle() {
    const ManagerBattle* screen = ManagerBattle::Test_Instance.Live();
    return screen != nullptr ? screen->GetBattle() : nullptr;
}

std::optional<Aim> AimFor(const BattleState& battle, int32_t meetingsBefore) {
    // In Durez's armour nobody can lose.
    if (battle.infoScene.is_zurov_airship_durez) return std::nullopt;
    const int32_t flights = battle.profile.canEscape ? 1 : 0;
    if (meetingsBefore < flights) return Aim::Flee;
    return meetingsBefore == flights ? std::optional(Aim::Lose) : std::nullopt;
}

// The player is told all the same.
void CountSaves() {
    static const SaveReport usual = SaveReport::link.Fill({.show = [](bool succeeded) {
        hasSaved = true;
        usual.show(succeeded);
    }});
}

// A whole party that only rests could hold out for ever.
void Weaken(Party& party) {
    for (const UnitPtr& unit : party.units) unit->hp = std::min(unit->GetHP(), 1);
}

bool CanRestart() {
    // The save at the story's end leads to the title anyway. The doors taken in the maze aren't saved: there one would
    // begin again for ever.
    return ManagerMap::instance && SaveData::current != nullptr && SaveData::current->mapID != MazeMap;
}

bool IsMapThere() {
    return ManagerMap::instance && !ManagerMap::IsBusyLoadingMap;
}

void Restart() {
    Log::Info("[Tour] Restarting on map {}", SaveData::current->mapID);
    SaveData::current = SaveData::RetrieveSaveData(SaveData::current->slotNumber);
    World::Load("SceneMap");
}

}  // namespace

std::optional<Aim> Mishaps::PresentAim() {
    return presentAim;
}

Routine Mishaps::LoseToEverybody() {
    std::map<std::string, int32_t> meetings;
    for (;;) {
        while (PresentBattle() == nullptr) co_await NextFrame();
        const BattleState& battle = PresentBattle()->GetState();
        if (const auto* tamer = battle.profile.tamerData) presentAim = AimFor(battle, meetings[tamer->id]++);
        if (presentAim == Aim::Lose) Weaken(*battle.profile.playerParty);
        while (PresentBattle() != nullptr) co_await NextFrame();
        presentAim.reset();
    }
}

Routine Mishaps::RestartFromEverySave() {
    CountSaves();
    for (;;) {
        hasSaved = false;
        while (!hasSaved) co_await NextFrame();
        co_await NextFrame();
        if (!CanRestart()) continue;
        Restart();
        // Entering the map saves the same game once more.
        co_await Frames(2);
        while (!IsMapThere()) co_await Frames(2);
    }
}
