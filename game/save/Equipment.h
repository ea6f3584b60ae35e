#pragma once

#include "game/save/format/RecordOrder.h"

class BinaryReader;
class BinaryWriter;
class SaveData;

// Which charms and other wearable items of the bag the player has switched on or off. Items never switched are as the
// table says.
class Equipment {
  public:
    Equipment() = default;
    explicit Equipment(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    RecordMap<DatabaseItems::Entry, bool> data;

    // False without an item, without a save, and for what isn't in the bag.
    bool IsItemEquipped(const DatabaseItems::Entry* item, const SaveData* save) const;
    void SetItemEquipped(const DatabaseItems::Entry* item, bool value, const SaveData* save);
    void ToggleItemEquipment(const DatabaseItems::Entry* item, const SaveData* save);
    void ResetEquipment();
};
