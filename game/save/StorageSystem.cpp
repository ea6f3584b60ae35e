/*
 * Moves creatures between the boxes and the party, and carries the boxes through the binary form,
 * the JSON form and copies for the custom mode. A box is a row of places in which null means free,
 * and taking a creature out never shifts the others. FindRoom picks the first box with a free
 * place for both DepositAnywhere and Keep. The former goes on through DepositUnit, which restores
 * the creature, strips its cores and reports it as captured; the latter only puts it down.
 */
#include "game/save/StorageSystem.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/core/DamagedSave.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/save/SaveData.h"

namespace {

constexpr const char* BoxTexts = "ui/storage";
constexpr int FirstBoxLine = 91, AddedBoxLine = 92;
constexpr int32_t LargestBox = 10'000;

}  // namespace

StorageSystem::StorageSystem(const Json& array) {
    for (const Json& box : array) {
        // Reading ends at the first element that is not an object; the boxes before it are kept.
        if (!box.IsObject()) break;
        boxes.push_back(std::make_shared<Box>(box));
    }
}

void StorageSystem::ToJSON(JsonWriter& json) const {
    json.BeginArray();
    for (const BoxPtr& box : boxes) box->ToJSON(json);
    json.EndArray();
}

// Without info the copy follows the game being played and keeps its level and stage. With it, a
// forced level above 0 takes the wish to revert evolutions along into the level change; otherwise
// reverting is a step of its own.
UnitPtr StorageSystem::CopyForCustomMode(const Unit& source, const CustomModeCopyInfo* info) {
    const SaveData* game = info ? info->destinationSaveData : PlayedGame();
    UnitPtr copy = Unit::Duplicate(source, false, game);
    if (info != nullptr && info->forcedLevelReset > 0) {
        copy->ChangeLevel(info->forcedLevelReset, game, true, info->shouldRevertEvolutions);
        if (info->shouldResetSkills) copy->SetupRandomSkills(1, game);
    } else if (info != nullptr && info->shouldRevertEvolutions) {
        copy->RevertEvolutionStageToMatchCurrentLevel();
    }
    // Comes last, so that it works on the level, stage and skills the copy ends up with.
    copy->Restore(true);
    return copy;
}

StorageSystem::StorageSystem(const StorageSystem& source, const CustomModeCopyInfo& info) {
    for (const BoxPtr& box : source.boxes) boxes.push_back(std::make_shared<Box>(*box, &info));
}

StorageSystem::StorageSystem(BinaryReader& reader) {
    const int32_t count = reader.Count();
    for (int32_t i = 0; i < count; ++i) boxes.push_back(std::make_shared<Box>(reader));
}

void StorageSystem::ToBinary(BinaryWriter& writer) const {
    writer.Count(boxes.size());
    for (const BoxPtr& box : boxes) box->ToBinary(writer);
}

// The order matters: the front names the first box of a new game, the back each box that FindRoom
// adds, and TranslateBoxes pairs old and new names by position.
StorageSystem::UsualNames StorageSystem::NamesOfBoxes() {
    return {GameStrings::WithoutDebugColor(GameStrings::Get(BoxTexts, FirstBoxLine)),
            GameStrings::WithoutDebugColor(GameStrings::Get(BoxTexts, AddedBoxLine))};
}

// The former names have to be fetched before the language changes. A box that bears the second
// former name gets the second present one; a name that matches neither stays as it is.
void StorageSystem::TranslateBoxes(const UsualNames& former) {
    const UsualNames present = NamesOfBoxes();
    for (const BoxPtr& box : boxes) {
        const auto* usual = std::ranges::find(former, box->name);
        if (usual != former.end()) box->name = present[static_cast<size_t>(usual - former.begin())];
    }
}

StorageSystem::BoxPtr StorageSystem::FindRoom(bool createBoxIfNecessary) {
    for (const BoxPtr& box : boxes) {
        if (box->GetFirstAvailableIndex() >= 0) return box;
    }
    if (!createBoxIfNecessary) return nullptr;
    return boxes.emplace_back(std::make_shared<Box>(Configuration::STORAGE_BOX_CAPACITY, NamesOfBoxes().back()));
}

// Null means that every box was full and none could be added; the unit is then untouched. This
// part must already belong to a game when there is room, since the deposit works on that game.
StorageSystem::BoxPtr StorageSystem::DepositAnywhere(const UnitPtr& unit, bool createBoxIfNecessary) {
    const BoxPtr box = FindRoom(createBoxIfNecessary);
    if (box) box->DepositUnit(box->GetFirstAvailableIndex(), unit, *game_);
    return box;
}

void StorageSystem::Keep(const UnitPtr& unit) {
    // With creation allowed, FindRoom doesn't return null, so the box needs no test.
    const BoxPtr box = FindRoom(true);
    box->units[box->GetFirstAvailableIndex()] = unit;
}

int32_t StorageSystem::CountUnits() const {
    int32_t count = 0;
    for (const BoxPtr& box : boxes) count += box->CountUnits();
    return count;
}

// A negative capacity gives a box without places, yet the number itself is kept as given.
StorageSystem::Box::Box(int32_t capacity, std::string_view name)
    : name(GameStrings::WithoutDebugColor(name)), units(std::max(capacity, 0)), capacity(capacity) {}

StorageSystem::Box::Box(const Box& source, const CustomModeCopyInfo* info) : Box(source.capacity, source.name) {
    for (size_t i = 0; i < units.size(); ++i) {
        if (i >= source.units.size()) {
            Log::Info("Box: copied box seems to have a smaller capacity than destination box");
        } else if (source.units[i]) {
            // Places keep their index: a creature at 7 in the source stands at 7 in the copy, and
            // gaps stay gaps.
            units[i] = CopyForCustomMode(*source.units[i], info);
        }
    }
}

StorageSystem::Box::Box(BinaryReader& reader) : name(reader.Text()), capacity(reader.Int()) {
    const int32_t count = reader.Count();
    // Tested before the resize, so a count that contradicts the capacity never sizes the box. A
    // capacity of 30 asks for 30 places, one of -5 for none.
    if (count != std::max(capacity, 0)) throw DamagedSave("a box has another number of places than it says");
    units.resize(count);
    for (UnitPtr& unit : units) {
        if (reader.Bool()) unit = std::make_shared<Unit>(reader);
    }
}

void StorageSystem::Box::ToBinary(BinaryWriter& writer) const {
    writer.Text(name);
    writer.Int(capacity);
    writer.Count(units.size());
    for (const UnitPtr& unit : units) {
        // Free places get a flag too, which keeps every index: A, free, B is written as true, A,
        // false, true, B.
        writer.Bool(unit != nullptr);
        if (unit) unit->ToBinary(writer);
    }
}

// The capacity is cut before any place is made: a text that says 50000 gives a box of 10000.
StorageSystem::Box::Box(const Json& json) : Box(std::min(json["capacity"].Int(), LargestBox), json["name"].Text()) {
    for (size_t i = 0; i < units.size(); ++i) {
        const Json unit = json["units"][i];
        if (unit.IsObject() && !unit.Empty()) units[i] = std::make_shared<Unit>(unit);
    }
}

void StorageSystem::Box::ToJSON(JsonWriter& json) const {
    json.BeginObject();
    json.Key("name").Value(name);
    json.Key("capacity").Value(std::to_string(capacity));
    json.Key("units").BeginArray();
    for (const UnitPtr& unit : units) {
        if (unit) {
            unit->ToJSON(json);
        } else {
            // Stands in for a free place, so that the creatures after it keep their index.
            json.Value("{}");
        }
    }
    json.EndArray();
    json.EndObject();
}

bool StorageSystem::Box::IsOccupied(int32_t index) const {
    return index >= 0 && index < static_cast<int32_t>(units.size()) && units[index] != nullptr;
}

// Gives -1 for a full box, which FindRoom relies on when it looks for one with room.
int32_t StorageSystem::Box::GetFirstAvailableIndex() const {
    const auto empty = std::ranges::find(units, nullptr);
    return empty == units.end() ? -1 : static_cast<int32_t>(empty - units.begin());
}

int32_t StorageSystem::Box::CountUnits() const {
    return static_cast<int32_t>(units.size() - std::ranges::count(units, nullptr));
}

void StorageSystem::Box::DepositUnit(int32_t index, const UnitPtr& unit, SaveData& game) {
    // Nothing happens without a unit or outside the box, and the caller isn't told.
    if (unit == nullptr || index < 0 || index >= static_cast<int32_t>(units.size())) return;
    unit->Restore(false, &game);
    unit->RemoveAllCores(&game.inventory);
    units[index] = unit;
    game.ReportCapturedLumoran(unit->GetData());
}

bool StorageSystem::Box::WithdrawUnitToParty(int32_t index, SaveData& game) {
    // Both tests come before any change, so an answer of false leaves box and party as they were.
    if (!IsOccupied(index) || game.party.units.size() >= Party::MostUnits) return false;
    units[index]->Restore(false, &game);
    game.party.units.push_back(std::move(units[index]));
    units[index] = nullptr;
    return true;
}

bool StorageSystem::Box::ReleaseUnit(int32_t index, SaveData& game) {
    if (!IsOccupied(index)) return false;
    // While it is still there: what counts as owned depends on it.
    game.ReportRelease(units[index]->GetData(), units[index]->cosmic);
    // The cores go to the inventory before the box lets go of the creature.
    units[index]->RemoveAllCores(&game.inventory);
    units[index] = nullptr;
    return true;
}

void StorageSystem::Box::ReleaseAllUnits(SaveData& game) {
    // Free places need no test here, since ReleaseUnit turns them down; releasing moves nobody, so
    // the index can simply run on.
    for (int32_t i = 0; i < static_cast<int32_t>(units.size()); ++i) ReleaseUnit(i, game);
}

std::string StorageSystem::Box::GetName() const {
    // The replacement is for display only; the stored name stays blank.
    return Text::IsBlank(name) ? "Untitled" : Markup::Escape(name);
}
