/*
 * Starts battles and triggers the powers of companions on the map. The plain verbs only read their
 * words and hand them to the map's encounters or powers; Battle and LeaveMaze also use the save.
 * Battle alone chooses what follows, while the others go through VerbTable::Simply.
 */
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/Switches.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"

// Battles, and what the hero's companions can do on the map.

namespace {

using After = VerbTable::After;
using Call = VerbTable::Call;

After Battle(const Call& call) {
    // Set before the tamer is looked up, so it is true even when no battle comes of it.
    SaveData::current->SetSwitch(Switches::BattleOver, true);
    // "auto" stands for the tamer saved with the event. If the event has none, the word itself is
    // looked up as an id.
    const bool isOwn = call.line.Text(1) == "auto" && call.event != nullptr && !call.event->savedTamerID.empty();
    const std::string& id = isOwn ? call.event->savedTamerID : call.line.Text(1);
    const auto* tamer = DatabaseTamers::GetEntry(id);
    if (tamer == nullptr) {
        Log::Error("[Entity] There is no tamer {} on map {}", id, SaveData::current->mapID);
        return After::NextLine;
    }
    const bool begins = call.map.battles.BattleRequestedByEntity(*tamer, call.line.Text(2));
    // Only a tamer taken from the event pauses the map's music here, and only once the battle is
    // accepted.
    if (begins && isOwn) AudioManager::TryPauseMapBGM();
    if (begins) call.map.Remember();
    return After::NextCommand;
}

void LeaveMaze(const Call& call) {
    const auto exit = call.line.Int(1);
    // Without a readable exit the hero stays: no exit is taken from the save and no map is loaded.
    if (!exit) return Log::Error("[Entity] Bad arguments for Abyssal Magic Maze transfer!");
    const SaveData::MazeDestination to = SaveData::current->TakeAbyssalMagicMazeExit(*exit);
    call.map.LoadMap(to.mapID, to.x, to.y, std::string(to.facing));
}

void PlaceInGrass(const Call& call) {
    // Left-out numbers become -1.
    call.map.encounters.SetGrassEncounter(call.line.Int(1).value_or(-1), call.line.Int(2).value_or(-1),
                                          call.line.Text(3));
}

// "12-13-14"
std::vector<int32_t> IdsIn(const std::string& text) {
    std::vector<int32_t> ids;
    // Order and duplicates are kept. A part that is no number still adds an entry, the fallback of
    // IntOr.
    for (const std::string& part : Text::Split(text, '-')) ids.push_back(Numbers::IntOr(part));
    return ids;
}

void ClearFire(const Call& call) {
    call.map.powers.Power_ClearFire(call.line.Text(1), IdsIn(call.line.Text(2)), IdsIn(call.line.Text(3)));
}

void JumpWithWind(const Call& call) {
    call.map.powers.PerformWindJump(call.line.Int(1).value_or(0), call.line.Int(2).value_or(0), call.Number(3),
                                    call.Seconds(4));
}

void FreezeWater(const Call& call) {
    call.map.powers.Power_FreezeWater(call.line.Int(1).value_or(0));
}

}  // namespace

EventVerbs::List EventVerbs::Powers() {
    using T = VerbTable;
    return {{"battle", Battle},
            {"set_grass_encounter", T::Simply<PlaceInGrass>},
            {"perform_abyssal_magic_maze_transfer", T::Simply<LeaveMaze>},
            {"power_clearfire", T::Simply<ClearFire>},
            {"wind", T::Simply<JumpWithWind>},
            {"power_windjump", T::Simply<[](const Call& call) { call.map.powers.Power_WindJump(); }>},
            {"power_freezewater", T::Simply<FreezeWater>},
            {"power_thunder", T::Simply<[](const Call& call) { call.map.powers.Power_Thunder(); }>},
            {"power_rock", T::Simply<[](const Call& call) { call.map.powers.Power_Rock(); }>}};
}
