#pragma once

#include <string_view>

#include "Unit.h"

// A creature that was just caught, until the player has found a place for it.
class CapturedUnit {
  public:
    // Takes a copy: without cores and effects. Its species counts as owned from now on.
    explicit CapturedUnit(const Unit& caught);

    const UnitPtr& Get() const { return unit_; }

    // False for a name that can't be one; it keeps the old one then. The hero's own is an achievement.
    bool Rename(std::string_view text) { return Rename(*unit_, text); }
    // Each of these is false when there is no room, and then nothing has changed.
    bool JoinParty() { return JoinParty(unit_); }
    bool GoToStorage() { return GoToStorage(unit_); }
    // In the place of someone who goes to a box.
    bool Replace(int32_t index) { return Replace(unit_, index); }

    // The same for a creature as it is.
    static bool Rename(Unit& unit, std::string_view text);
    static bool JoinParty(const UnitPtr& unit);
    static bool GoToStorage(const UnitPtr& unit);
    static bool Replace(const UnitPtr& unit, int32_t index);

  private:
    UnitPtr unit_;
};
