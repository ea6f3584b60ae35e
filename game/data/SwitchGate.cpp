#include "SwitchGate.h"

#include "SaveData.h"
#include "Utilities.h"

SwitchGate::SwitchGate(const Json& json)
    : onSwitches(Utilities::JsonArrayToIntArray(json["on_switches"])),
      offSwitches(Utilities::JsonArrayToIntArray(json["off_switches"])) {}

bool SwitchGate::IsActive(const SaveData& save) const {
    return Utilities::AreSwitchesActive(save, onSwitches, offSwitches);
}
