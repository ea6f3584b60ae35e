#pragma once

class SaveData;

// `SaveData::current`, for headers that make up a saved game. Creatures follow the rules of this one wherever nobody
// says which game they belong to.
SaveData* PlayedGame();
