#include "game/data/SwitchGate.h"

#include "game/foundation/core/Utilities.h"
#include "game/save/SaveData.h"

SwitchGate::SwitchGate(const Json& json)
    : onSwitches(Utilities::JsonArrayToIntArray(json["on_switches"])),
      offSwitches(Utilities::JsonArrayToIntArray(json["off_switches"])) {}

bool SwitchGate::IsActive(const SaveData& save) const {
    return Utilities::AreSwitchesActive(save, onSwitches, offSwitches);
}
