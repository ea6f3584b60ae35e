// The pages of the older pause screen that are about the party.

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/menus/ChildViews.h"
#include "game/menus/older/ManagerLumopad.h"
#include "game/menus/team/PartyCare.h"
#include "game/save/SaveData.h"

namespace {

constexpr const char* CoreTexts = "ui/cores";
constexpr int GiveCoreLine = 1, CoreGivenLine = 2, NoRoomForCoreLine = 4;

// The bonus is printed beside the value and not added to it: 42 with a bonus of 5 reads "42 (+5)",
// with the "+5" in yellow. A bonus of zero or less adds no suffix at all.
template <class Number>
void ShowStatLine(const Object& box, std::string_view stat, Number value, Number bonus) {
    const std::string suffix = bonus > 0 ? fmt::format(" (<color=#ffff00>+{}</color>)", bonus) : "";
    ChildViews::SetText(box, fmt::format("line-{}/right", stat), fmt::format("{}{}", value, suffix));
}

void ShowStatsBox(const Object& box, Unit& unit) {
    const CoreUsage::StatChanges bonus = unit.GetCoreStatChanges();
    ShowStatLine(box, "hp", unit.GetMaxHP(), bonus.HP);
    ShowStatLine(box, "sta", unit.GetMaxSTA(), bonus.STA);
    ShowStatLine(box, "atk", unit.GetATK(), bonus.ATK);
    ShowStatLine(box, "def", unit.GetDEF(), bonus.DEF);
    ShowStatLine(box, "spd", unit.GetSPD(), bonus.SPD);
    ChildViews::SetText(box, "line-exp/right", fmt::format("{}/{}", unit.exp, unit.nextEXP));
}

// An index past the end of the unit's skills gives null instead of reading out of range, so
// callers can walk a fixed number of places and blank those without a skill.
const DatabaseSkills::Entry* SkillAt(const Unit& unit, size_t index) {
    return index < unit.skills.size() ? DatabaseSkills::GetEntry(unit.skills[index]) : nullptr;
}

// Null stands for an empty slot. The icon and both texts are then cleared, because the same slot
// object may still show the core of another unit.
void ShowCoreSlot(const Object& slot, const DatabaseItems::Entry* core) {
    ChildViews::SetIcon(slot, "icon", core != nullptr ? Cache::GetItemIconSprite(*core) : nullptr);
    ChildViews::SetText(slot, "name", core != nullptr ? Text::Upper(core->id) : "");
    ChildViews::SetText(slot, "description", core != nullptr ? core->GetLocalizedDescription() : "");
}

}  // namespace

void ManagerLumopad::PartySlotPressed(int32_t index) {
    const UnitPtr unit = PartyCare::MemberAt(index);
    if (unit == nullptr || currentState == State::HOME) return;
    SetState(State::PARTY_DETAILS);
    // Remembered for the buttons of the details page, which are told an action but no member.
    // PartyDetailsButtonPressed and MakePrimary both start from this index.
    currentPartySlotIndex = index;
    ShowStatsBox(*unitDetailsStatsBox, *unit);
    // Runs to the limit and not to the number of skills known, so that places left over from a
    // unit with more skills are emptied.
    for (size_t i = 0; i < Unit::MostSkills; ++i) {
        const Object* place = unitDetailsSkillsButton->Find(fmt::format("skill{}", i));
        if (place == nullptr) continue;
        const DatabaseSkills::Entry* skill = SkillAt(*unit, i);
        ChildViews::SetIcon(*place, "icon", skill != nullptr ? Cache::GetSkillIconSprite(*skill) : nullptr);
        ChildViews::SetText(*place, "cost", skill != nullptr ? std::to_string(skill->cost) : "");
    }
}

void ManagerLumopad::PartyDetailsButtonPressed(const std::string& action) {
    // The member is looked up again at each press, so an index that no longer leads to a unit does
    // nothing.
    const UnitPtr unit = PartyCare::MemberAt(currentPartySlotIndex);
    if (unit == nullptr) return;
    const std::string name = Text::Upper(Text::Trim(action));
    if (name == "SKILLS") return ShowSkills(*unit);
    if (name == "CORES") return ShowCores(unit);
    if (name == "PRIMARY") return MakePrimary();
    if (name == "RELEASE") AskToRelease(unit);
}

void ManagerLumopad::ShowSkills(Unit& unit) {
    SetState(State::PARTY_SKILLS);
    ShowStatsBox(*unitSkillsStatsBox, unit);
    unitSkillsNicknameLabel->SetText(unit.GetNickname());
    for (size_t i = 0; i < unitSkillsSlots.size(); ++i) {
        const Object& slot = *unitSkillsSlots[i];
        const DatabaseSkills::Entry* skill = SkillAt(unit, i);
        // The parts are switched and not the slot itself, which stays active while it is empty.
        for (Object* part : slot.Children()) part->SetActive(skill != nullptr);
        if (skill == nullptr) continue;
        ChildViews::SetIcon(slot, "icon", Cache::GetSkillIconSprite(*skill));
        ChildViews::SetText(slot, "description", skill->GetLocalizedDescription());
        ChildViews::SetText(slot, "power", std::to_string(skill->damageTargetPower));
        ChildViews::SetText(slot, "speed", std::to_string(skill->speed));
    }
}

// --- Cores

void ManagerLumopad::ShowCores(const UnitPtr& unit) {
    SetState(State::PARTY_CORES);
    ShowStatsBox(*unitCoresDetailsStatsBox, *unit);
    for (size_t i = 0; i < unitCoreSlots.size(); ++i)
        ShowCoreSlot(*unitCoreSlots[i], unit->GetCore(static_cast<int32_t>(i)));

    DatabaseItems::List cores = DatabaseItems::GetEntriesForCategory("core");
    // The database lists cores whether or not they are owned, so those with none in the inventory
    // are dropped before rows are made.
    std::erase_if(cores, [](const auto* core) { return SaveData::current->inventory.GetQuantity(core) <= 0; });
    // Both callbacks carry their own copy of the list, so row numbers keep matching it after this
    // method has returned. The amount is read from the save when a row is filled.
    const auto fill = [cores](Object& row, size_t i) {
        ChildViews::SetIcon(row, "icon", Cache::GetItemIconSprite(*cores[i]));
        ChildViews::SetText(row, "right/name", cores[i]->GetLocalizedName());
        ChildViews::SetText(row, "right/description", cores[i]->GetLocalizedDescription());
        ChildViews::SetText(row, "right/amount",
                            fmt::format("x{}", SaveData::current->inventory.GetQuantity(cores[i])));
    };
    FillList(*coreListRT, cores.size(), fill, [this, unit, cores](size_t i) { AskToEquip(unit, *cores[i]); });
}

// Searches for the first empty slot before asking anything: with slot 0 taken and slot 1 empty it
// stops at 1.
void ManagerLumopad::AskToEquip(const UnitPtr& unit, const DatabaseItems::Entry& core) {
    int32_t slot = 0;
    while (slot < Unit::MostCores && unit->GetCore(slot) != nullptr) ++slot;
    // Reaching the limit means that no slot was empty, so the player is told so and no question
    // follows.
    if (slot == Unit::MostCores)
        return Tell(GameStrings::Get(CoreTexts, NoRoomForCoreLine, unit->GetNickname()), GameStrings::GenericOK());
    // The slot found above is fixed for the answer. The core is held by reference, so its entry
    // must outlive the question.
    const auto equip = [this, unit, slot, &core] {
        if (!PartyCare::ReplaceCore(*unit, slot, &core)) return;
        // Shows the page again, since the slots, the stat bonuses and the amounts left in the list
        // may all differ now.
        ShowCores(unit);
        Tell(GameStrings::Get(CoreTexts, CoreGivenLine, core.GetLocalizedName()), GameStrings::GenericOK());
    };
    Ask(GameStrings::Get(CoreTexts, GiveCoreLine, unit->GetNickname(), core.GetLocalizedName()),
        GameStrings::GenericYES(), GameStrings::GenericNO(), equip);
}

// --- The party's order and size

void ManagerLumopad::MakePrimary() {
    constexpr const char* Gliding = "lumopad_party_order";
    // The member at 0 already leads the party, so there is nothing to swap.
    if (currentPartySlotIndex < 1 || currentPartySlotIndex >= std::ssize(partySlots)) return;
    // A glide still under way must end before the places are read below. Otherwise positions
    // halfway along would be taken for the cards' own places.
    Tween::Kill(Gliding, TweenEnd::FinishAndCall);
    // The selection follows the unit to the front. If 2 was chosen, units 0 and 2 trade places and
    // the index becomes 0, so the details buttons still act on the same unit.
    const auto index = static_cast<size_t>(std::exchange(currentPartySlotIndex, 0));
    std::swap(SaveData::current->party.units[0], SaveData::current->party.units[index]);
    Object &first = partySlots[0]->Owner(), &chosen = partySlots[index]->Owner();
    const Vec2 firstPlace = first.Rect().Position(), chosenPlace = chosen.Rect().Position();
    Sequence(*this)
        .SetId(Gliding)
        .Insert(0, Tween::Move(first, chosenPlace, 0.6).SetSnapping())
        .Insert(0, Tween::Move(chosen, firstPlace, 0.6).SetSnapping())
        .CallAt(0.7, [this, index, firstPlace, chosenPlace] {
            // The glides end at 0.6 and this runs at 0.7. Each card returns to its own place and
            // ShowParty then fills the cards in the new order, so the objects keep matching their
            // indices.
            partySlots[0]->Rect().SetPosition(firstPlace);
            partySlots[index]->Rect().SetPosition(chosenPlace);
            ShowParty(partySlots);
        });
}

void ManagerLumopad::AskToRelease(const UnitPtr& unit) {
    const PartyCare::Obstacle obstacle = PartyCare::FindObstacleToRelease(unit);
    if (obstacle == PartyCare::Obstacle::OnlyCompanion) return Tell("You can't release your only Lumoran!");
    if (obstacle != PartyCare::Obstacle::None) return Tell(PartyCare::TextAbout(*unit, "ui/team", 30));
    // Releasing is the second answer here and the first has no callback, the reverse of
    // AskToEquip, where the first answer acts.
    Ask("Do you really want to release " + unit->GetNickname() + "?", "KEEP", "RELEASE", nullptr, [this, unit] {
        PartyCare::Release(unit);
        // The details page was about the unit that has just left, so the screen goes back to the
        // party before the cards are filled again.
        SetState(State::PARTY);
        ShowParty(partySlots);
        Tell(unit->GetNickname() + " has been released!");
    });
}
