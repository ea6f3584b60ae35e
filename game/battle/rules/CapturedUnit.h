#pragma once

#include <string_view>

#include "Unit.h"

// A creature that was just caught, until the player has found a place for it.
class CapturedUnit {
  public:
    // Takes a copy: bare, healthy in mind, and known from now on.
    explicit CapturedUnit(const Unit& caught);

    const UnitPtr& Get() const { return unit_; }

    // False for a name that can't be one; it keeps the old one then.
    bool Rename(std::string_view text);
    bool HasRoomInParty() const;
    // Each of these is false when there is no room, and then nothing has changed.
    bool JoinParty();
    bool GoToStorage();
    // In the place of someone who goes to a box.
    bool Replace(int32_t index);

  private:
    UnitPtr unit_;
};
