/*
 * Reads a record's two lists of switch numbers from JSON and puts both to the story in one
 * question.
 */
#include "game/data/SwitchGate.h"

#include "game/core/Utilities.h"

SwitchGate::SwitchGate(const Json& json)
    : onSwitches(Utilities::JsonArrayToIntArray(json["on_switches"])),
      offSwitches(Utilities::JsonArrayToIntArray(json["off_switches"])) {}

bool SwitchGate::IsActive(const StorySwitches& story) const {
    return Utilities::AreSwitchesActive(story, onSwitches, offSwitches);
}
