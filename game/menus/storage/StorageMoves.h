#pragma once

#include <cstdint>

#include "game/save/StorageSystem.h"

// What happens when the player puts down a creature in the storage, without any window. Both places may be empty.
// Whatever is asked, the current game has the same creatures afterwards, and the same cores, worn or in the bag.
//
//     if (StorageMoves::Move({.index = 2}, {box, 17}) == StorageMoves::Outcome::OnlyCompanion) ...
class StorageMoves {
  public:
    struct Place {
        StorageSystem::BoxPtr box;  // none: the party
        int32_t index = -1;

        bool IsInParty() const { return box == nullptr; }
        bool Exists() const;
        UnitPtr GetUnit() const;  // none for an empty place
    };

    enum class Outcome {
        Nothing,
        Moved,
        Withdrawn,      // into a free place of the party: it stands at its end now
        OnlyCompanion,  // refused: the party must not become empty
        NobodyAlive,    // refused: where fainting is final, one who can fight has to stay
    };
    static Outcome Move(const Place& from, const Place& to);

  private:
    static Outcome Reorder(const Place& from, const Place& to);
    static Outcome Exchange(const Place& inParty, const Place& inBox);
};
