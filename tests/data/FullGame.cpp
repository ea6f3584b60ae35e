/*
 * Fills the records of a save with values that can be recognized, and turns such a save into bytes
 * and back. Prepare supplies the tables, Make looks up items, species and tamers in them, and
 * Write and Read use the binary format of SaveData. Make therefore needs a loaded world, and its
 * result is an ordinary save that a test may change further.
 */
#include "tests/data/FullGame.h"

#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"

void FullGame::Prepare(SmallWorld& world) {
    world.Set("items", R"({
        "potion": {"category": "consumable", "serialization": 1001, "effectvalues": [100], "can_cm_copy": true},
        "ether": {"category": "consumable", "serialization": 1002, "effectvalues": [50], "can_cm_copy": true},
        "revive": {"category": "consumable", "serialization": 1003},
        "special-charm-health": {"category": "key", "serialization": 2001, "equippable": true},
        "core-vitality-1": {"category": "core", "serialization": 3001, "effectvalues": [10]},
        "key-vault": {"category": "key", "serialization": 6002}})");
    world.Set("tamers", R"({"tamer-1-1": {"switch": 1701}, "tamer-1-2": {"switch": 1702}})");
    world.Set("tamers-seeds", R"({"tamer-1-1": 100001, "tamer-1-2": 100002})");
    // The texts for boxes stand at indexes 90 and 91.
    world.SetTexts("ui/storage", std::string(90, '\n') + "Box 1\nBox\n");
}

std::shared_ptr<SaveData> FullGame::Make(int32_t slot) {
    auto save = std::make_shared<SaveData>(slot);
    // Eight letters but ten bytes in UTF-8, so a length counted in letters would cut the name
    // short.
    save->playerName = "Adélaïde";
    save->playerBody = "female-0022";
    save->petBody = "_pets/kit";
    save->mapID = 303;
    save->playerDirection = "left";
    save->playtimeSeconds = 36'000;
    save->autoSaveEnabled = false;
    save->SetSwitches(true, {-200, 1, 7, 680, 863, 1001, 1500, 2000});
    save->SetSwitch(12, false);
    save->SetVariable("friendship", 40);
    // A key of 218 characters, more than a signed byte can count, with a negative value.
    save->SetVariable("a rather long key " + std::string(200, '.'), -5);
    save->AddPermanentlyKilledFlag(4, "Rock");
    save->AddPermanentlyKilledFlag(4, "");
    save->permanentlyKilledEntities.Register(9, 14);
    for (const char* name : {"zirezu", "ember", "blaze"}) {
        const UnitPtr unit = Unit::Create(name, 20, name[0] == 'e');
        unit->hp -= 3;
        unit->exp = 77;
        unit->SetHarmony(55);
        unit->EquipCore(DatabaseItems::GetEntry("core-vitality-1"), 0);
        unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>("poison", -1, 2));
        save->party.units.push_back(unit);
        // Copied after the changes above. The first letter gives the place, so blaze gets 1, ember
        // 4 and zirezu 25, with empty places between them.
        save->storage.boxes.front()->units[name[0] - 'a'] = Unit::Duplicate(*unit, true);
        save->ReportCapturedLumoran(unit->GetData());
        save->beatenMonsters.ReportDefeat(unit->GetData());
        save->luring.SetLure(unit->GetData(), 900);
    }
    save->storage.boxes.front()->units.back() = Unit::Create("zirezu", 3, false);
    save->wallet.ReceiveDiamonds(12);
    save->inventory.AddItem("special-charm-health", 1);
    // The item has to be in the bag by now, because wearing something that the player doesn't have
    // isn't remembered.
    save->equipment.SetItemEquipped(DatabaseItems::GetEntry("special-charm-health"), true, save.get());
    save->beatenTamers.AddDefeat("tamer-1-1");
    save->rematcher.AddReloadTimestamp(*DatabaseTamers::GetEntry("tamer-1-2"));
    // 1000 seconds ahead of the playtime, so this ore is still growing back.
    save->mining.maps[5][6].value = 37'000;
    save->achievements.IncrementVariable("total_boulders_broken", 3);
    save->achievements.recordedTrophyUnlocks = {4, 9};
    save->custom.active = true;
    save->custom.toggles[Custom::SETTING_ID::disable_shops] = true;
    // The false here and the 0 below are entries of their own, unlike settings that were never
    // touched.
    save->custom.toggles[Custom::SETTING_ID::permadeath] = false;
    save->custom.variables[Custom::SETTING_ID::item_limit_per_battle] = 0;
    save->custom.mapsDisabledFromCapturing = {12};
    return save;
}

std::string FullGame::Write(const SaveData& save) {
    BinaryWriter writer;
    save.ToBinary(writer);
    // The bytes may include zeros, so they travel as a string with its length and not as a C
    // string.
    return writer.Take();
}

std::shared_ptr<SaveData> FullGame::Read(std::string_view bytes) {
    auto save = std::make_shared<SaveData>(1);
    BinaryReader reader(bytes);
    SaveData::ExtractDataAsBINARY(1, *save, reader);
    return save;
}
