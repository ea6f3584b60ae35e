/*
 * Keeps the list of pets and tells which friends from the story can be seen and had in a given
 * save. Initialize sends each written name through Read, which tells item pets from story pets by
 * whether an item exists, so the items have to be known first. No progress is stored here: the
 * answers come from the save's switches, and for two ids also from its quests and species.
 */
#include "game/save/tables/DatabasePets.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/Switches.h"
#include "game/core/TableFile.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"

namespace {

constexpr std::string_view Prefix = "_pets/";

// Friends from the story. Most are seen from the moment when friends are known at all, a few only once they are there.
struct Friend {
    std::string_view id;
    int32_t unlockedBy;
    bool isHiddenBefore = false;
};
constexpr Friend Friends[] = {
    {"eliza", 1046, true}, {"derek", 166, true}, {"ross", 1019, true}, {"merida", 391},      {"mirelle", 392},
    {"zetta", 390},        {"fenrir", 387},      {"nadine", 388},      {"nora", 1077, true}, {"lobo", 243, true},
    {"atlas", 130, true},  {"mentor", 389},      {"vovi", 332, true},
};

Table<std::string, DatabasePets::Entry> pets;

bool IsTrashman(std::string_view id) {
    return id == "trashman" || id == "orvek";
}

const Friend* FindFriend(std::string_view id) {
    const auto found = std::ranges::find(Friends, id, &Friend::id);
    return found == std::end(Friends) ? nullptr : found;
}

void Read(std::string_view written) {
    const std::string id = Text::Replace(written, Prefix, "");
    if (id.empty()) return;
    const DatabaseItems::Entry* item = DatabaseItems::GetEntry("pet-" + id);
    // The prefix promises an item: _pets/fox without pet-fox is logged and left out, while plain
    // fox without one becomes a story pet.
    if (item == nullptr && written.starts_with(Prefix)) {
        Log::Error("Pet item does not exist for pet: pet-{}", id);
        return;
    }
    DatabasePets::Entry* pet = TableFile::AddRecord(pets, "pets", id);
    if (pet == nullptr) return;
    pet->isPrimordial = item == nullptr;
    pet->itemData = item;
}

}  // namespace

const Table<std::string, DatabasePets::Entry>& DatabasePets::data = pets;

void DatabasePets::Initialize() {
    pets = {};
    // Lowered and trimmed first, since Read compares the prefix as it stands.
    for (const Json& value : TableFile::ReadArray("pets")) Read(Text::Trim(Text::LowerAscii(value.Text())));
}

const DatabasePets::Entry* DatabasePets::GetEntry(std::string_view pet) {
    return FindId(pets, pet);
}

bool DatabasePets::Entry::isPrimordialUnlocked(const SaveData* save) const {
    if (save == nullptr) return false;
    if (IsTrashman(id)) return IsTrashmanUnlocked(save);
    const Friend* known = FindFriend(id);
    // A story pet that isn't in Friends stays locked.
    return known != nullptr && save->GetSwitch(known->unlockedBy);
}

bool DatabasePets::Entry::isPrimordialVisible(const SaveData* save) const {
    if (save == nullptr || id.empty()) return false;
    const Friend* known = FindFriend(id);
    // Those hidden before become visible and unlocked at the same moment; the others show once
    // FriendsKnown is set, even while still locked.
    if (IsTrashman(id) || (known != nullptr && known->isHiddenBefore)) return isPrimordialUnlocked(save);
    return save->GetSwitch(Switches::FriendsKnown);
}

bool DatabasePets::Entry::IsTrashmanUnlocked(const SaveData* save) {
    if (save == nullptr || !save->GetSwitch(Switches::AbyssalStoryWon)) return false;
    const auto& quests = DatabaseQuests::data;
    // True for an empty table as well, so the quests have to be loaded before this is asked.
    return std::all_of(quests.begin(), quests.end(),
                       [save](const auto& row) { return row.second.IsCompleted(*save); }) &&
           save->ownedMonsters.size() >= DatabaseMonsters::data.size();
}
