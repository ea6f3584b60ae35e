/*
 * Puts a save together from fixed values and hands it to a slot. The story is built in a local
 * object, so SaveData::current isn't set here.
 */
#include "game/frontend/TestStory.h"

#include "game/core/Configuration.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::pair<const char*, int32_t> Items[] = {
    {"potion", 13},  {"ether", 15},   {"elixir", 17},      {"revive", 20},          {"food-10", 10},
    {"food-20", 20}, {"food-30", 30}, {"food-perfect", 5}, {"lumotrap-regular", 3}, {"lumotrap-golden", 5},
};

// Every third place is taken, by ever higher levels.
StorageSystem::BoxPtr MakeBox(std::string_view name, std::initializer_list<const char*> species) {
    auto box = std::make_shared<StorageSystem::Box>(Configuration::STORAGE_BOX_CAPACITY, name);
    int32_t place = 0;
    for (const char* one : species) {
        // Raised before its first use, so three names land in places 3, 6 and 9, with the same
        // numbers as levels, and place 0 stays empty. The units must therefore reach beyond three
        // times the number of names.
        place += 3;
        box->units[static_cast<size_t>(place)] = Unit::Create(one, place, false);
    }
    return box;
}

}  // namespace

void TestStory::WriteToSlot(int slot) {
    SaveData save(slot);
    save.mapID = 2;  // at home, by the door
    save.playerX = 5;
    save.playerY = 2;
    save.SetSwitches(true, 1, 33);
    save.SetSwitches(true, {401, 402, 427, 430, 563, 701});
    for (const auto& [item, amount] : Items) save.inventory.AddItem(item, amount);
    save.wallet.ReceiveCoins(1500, true);
    save.party.units = {Unit::Create("tarvion", 25, false), Unit::Create("galeth", 52, false)};
    save.storage.boxes = {MakeBox("TEST", {"cindra", "maruva", "vezizev"}),
                          MakeBox("AGAIN?!", {"radiel", "miasmord", "velthis"})};
    // Comes last, since the slot receives what the save holds at this moment.
    SaveData::PerformSaveData(slot, save, false);
}
