#pragma once

#include <memory>
#include <string_view>

#include "game/core/Maps.h"

class SaveData;
class UIDebugger;

// Games that begin in the middle of the story. A place whose tile has been built over moves to the nearest free one.
namespace PreparedSaves {

// By the hero's name in it; without a party.
std::shared_ptr<SaveData> MakeCheckpoint(std::string_view name, int32_t slot);

// These write a slot, drop the running game and go to the title. Where the slot can't be written, the game goes on.
void WriteCheckpoint(UIDebugger& menu, std::string_view name);  // slot 4
void Import(UIDebugger& menu, std::string_view file);           // a debug save of the packs, to slot 4
void Teleport(UIDebugger& menu, Maps::Place place);             // the running game, to its own slot

// Two games with everything in them, to slots 3 and 4. The running game goes on.
void WriteRichGames();

}  // namespace PreparedSaves
