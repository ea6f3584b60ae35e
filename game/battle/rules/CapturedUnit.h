#pragma once

#include <memory>
#include <string_view>
#include <utility>

#include "game/save/creature/Unit.h"

// A creature that was just caught, until the player has found a place for it.
class CapturedUnit {
  public:
    // Takes a copy: without cores and effects. Its species counts as owned from now on.
    CapturedUnit(const Unit& caught, std::shared_ptr<SaveData> game);

    const UnitPtr& Get() const { return unit_; }

    // False for a name that can't be one; it keeps the old one then. The hero's own is an achievement.
    bool Rename(std::string_view text) { return Rename(*unit_, text, *game_); }
    // Each of these is false when there is no room, and then nothing has changed.
    bool JoinParty() { return JoinParty(unit_, *game_); }
    bool GoToStorage() { return GoToStorage(unit_, *game_); }
    // In the place of someone who goes to a box.
    bool Replace(int32_t index) { return Replace(unit_, index, *game_); }

    // The same for a creature as it is.
    static bool Rename(Unit& unit, std::string_view text, SaveData& game);
    static bool JoinParty(const UnitPtr& unit, SaveData& game);
    static bool GoToStorage(const UnitPtr& unit, SaveData& game);
    static bool Replace(const UnitPtr& unit, int32_t index, SaveData& game);

  private:
    UnitPtr unit_;
    std::shared_ptr<SaveData> game_;
};
