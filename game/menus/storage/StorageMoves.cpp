/*
 * Carries out a move between two places, each in a box or in the current party. Move picks the
 * case: two boxes swap directly, two party places go to Reorder, and a mixed pair goes to Exchange
 * with the party place first. Exchange settles its refusals before it takes anybody out of the
 * party.
 */
#include "game/menus/storage/StorageMoves.h"

#include <algorithm>

#include "game/save/SaveData.h"

bool StorageMoves::Place::Exists() const {
    // The party has all its places however few are filled, so a free one is a valid target.
    return index >= 0 && index < (IsInParty() ? Party::MostUnits : std::ssize(box->units));
}

UnitPtr StorageMoves::Place::GetUnit() const {
    const std::vector<UnitPtr>& units = IsInParty() ? SaveData::current->party.units : box->units;
    return index >= 0 && index < std::ssize(units) ? units[static_cast<size_t>(index)] : nullptr;
}

StorageMoves::Outcome StorageMoves::Move(const Place& from, const Place& to) {
    // Comparing the units catches the same place given twice and also two empty places, as both
    // are null.
    if (!from.Exists() || !to.Exists() || from.GetUnit() == to.GetUnit()) return Outcome::Nothing;
    if (from.IsInParty()) return to.IsInParty() ? Reorder(from, to) : Exchange(from, to);
    if (to.IsInParty()) return Exchange(to, from);
    std::swap(from.box->units[static_cast<size_t>(from.index)], to.box->units[static_cast<size_t>(to.index)]);
    return Outcome::Moved;
}

// A party has no gaps: who is sent to an empty place goes to its end.
StorageMoves::Outcome StorageMoves::Reorder(const Place& from, const Place& to) {
    std::vector<UnitPtr>& units = SaveData::current->party.units;
    // The direction doesn't matter. The lower place is filled, since two empty ones never get
    // here. With A, B, C and a move from 0 to 4, the rotation gives B, C, A.
    const auto [first, second] = std::minmax(from.index, to.index);
    if (second < std::ssize(units)) {
        std::iter_swap(units.begin() + first, units.begin() + second);
    } else {
        std::rotate(units.begin() + first, units.begin() + first + 1, units.end());
    }
    return Outcome::Moved;
}

StorageMoves::Outcome StorageMoves::Exchange(const Place& inParty, const Place& inBox) {
    SaveData& save = *SaveData::current;
    // Both are held here, so overwriting the party's place loses nobody.
    const UnitPtr leaving = inParty.GetUnit();
    const UnitPtr coming = inBox.GetUnit();
    if (leaving == nullptr)
        return inBox.box->WithdrawUnitToParty(inBox.index, save) ? Outcome::Withdrawn : Outcome::Nothing;
    // Only matters when nobody comes in return; a swap keeps the party's size.
    if (coming == nullptr && save.party.units.size() < 2) return Outcome::OnlyCompanion;
    const bool staysAlive = (coming != nullptr && coming->GetHP() > 0) ||
                            save.party.WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(leaving);
    if (!staysAlive && save.custom.ShouldPermanentlyFaintLumoran()) return Outcome::NobodyAlive;

    const auto place = save.party.units.begin() + inParty.index;
    if (coming != nullptr) {
        *place = coming;
    } else {
        save.party.units.erase(place);
    }
    inBox.box->DepositUnit(inBox.index, leaving, save);
    return Outcome::Moved;
}
