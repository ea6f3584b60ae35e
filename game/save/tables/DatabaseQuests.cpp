/*
 * Loads the quests into a table and answers from it how far a save has come, which texts belong to
 * a quest and what its rewards hand over. Initialize creates a quest first and then adds its
 * objectives and rewards by number. Progress is worked out on demand, by testing the objectives'
 * switches against the given save. A reward is a key with an amount, and the key is looked up at
 * each use, first as a currency and then as an item.
 */
#include "game/save/tables/DatabaseQuests.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/CountedText.h"
#include "game/core/GameStrings.h"
#include "game/core/TableFile.h"
#include "game/data/DatabaseItems.h"
#include "game/save/SaveData.h"

namespace {

constexpr int TitleLine = 1;
constexpr int SummaryLine = 3;
constexpr std::string_view PopupTexts = "ui/quest-popup";

// Money, which is no item.
struct Currency {
    std::string_view key;
    int titleLine;
    void (*give)(Wallet& wallet, int32_t amount);
};
// A new currency needs one row here, since giving, telling money from items and the title go
// through FindCurrency. The lambdas capture nothing, which lets them turn into plain function
// pointers.
constexpr Currency Currencies[] = {
    {"coins", 18, [](Wallet& wallet, int32_t amount) { wallet.ReceiveCoins(amount, true); }},
    {"diamonds", 19, [](Wallet& wallet, int32_t amount) { wallet.ReceiveDiamonds(amount); }},
    {"tokens", 20, [](Wallet& wallet, int32_t amount) { wallet.ReceiveTokens(amount); }},
};

Table<int32_t, DatabaseQuests::Entry> quests;

const Currency* FindCurrency(std::string_view key) {
    const auto found = std::ranges::find_if(
        Currencies, [key](const Currency& currency) { return Text::EqualsIgnoringCase(currency.key, key); });
    return found == std::end(Currencies) ? nullptr : found;
}

void ReadRewards(const Json& json, int32_t id) {
    for (const auto& [key, value] : json.Members()) {
        if (const auto amount = Numbers::ParseInt(value.Text())) {
            DatabaseQuests::AddReward(id, key, *amount);
        } else {
            TableFile::ReportShort("quests", std::to_string(id), key);
        }
    }
}

}  // namespace

const Table<int32_t, DatabaseQuests::Entry>& DatabaseQuests::data = quests;

void DatabaseQuests::Initialize() {
    quests = {};
    for (const auto& [key, value] : TableFile::ReadObject("quests").Members()) {
        const auto id = value.IsObject() ? TableFile::NumberOf("quests", key) : std::nullopt;
        if (!id) continue;
        // This has to come before the objectives and rewards, because AddObjective and AddReward
        // drop what they get for a number that isn't in the table.
        Entry* quest = CreateQuest(*id, value["file"].Text());
        // The first quest with a number wins. Skipping the rest keeps the second one's objectives
        // and rewards from being appended to it.
        if (quest == nullptr) {
            TableFile::ReportTwice("quests", key);
            continue;
        }
        for (const Json& objective : value["objectives"]) {
            AddObjective(*id, *quest, objective["line"].Int(), SwitchGate(objective));
        }
        ReadRewards(value["rewards"], *id);
        quest->reputation = value["reputation"].Int();
        quest->body = value["body"].Text();
        quest->cyclic = value["cyclic"].Bool();
        const std::string direction = Text::LowerAscii(value["direction"].Text());
        if (!direction.empty()) quest->direction = direction;
    }
}

std::vector<int32_t> DatabaseQuests::GetIDs() {
    std::vector<int32_t> ids;
    for (const auto& [id, quest] : quests) ids.push_back(id);
    return ids;
}

DatabaseQuests::Entry* DatabaseQuests::CreateQuest(int32_t questID, std::string_view fileReference) {
    Entry* quest = quests.Add(questID);
    if (quest == nullptr) return nullptr;
    quest->questID = questID;
    quest->fileReference = fileReference;
    return quest;
}

void DatabaseQuests::AddObjective(int32_t questID, const Entry& quest, int32_t lineNumber, SwitchGate gate) {
    Entry::Objective objective;
    static_cast<SwitchGate&>(objective) = std::move(gate);
    // Kept as an address, for finding the file of the objective's text, so `quest` has to be the
    // entry in the table and not a passing copy.
    objective.questData = &quest;
    objective.lineNumber = lineNumber;
    if (Entry* owner = quests.Find(questID)) owner->objectives.push_back(std::move(objective));
}

void DatabaseQuests::AddReward(int32_t questID, std::string_view key, int32_t amount) {
    if (Entry* owner = quests.Find(questID)) owner->rewards.push_back({std::string(key), amount});
}

std::string DatabaseQuests::Entry::GetLocalizedTitle() const {
    return GameStrings::Get(fileReference, TitleLine);
}

std::string DatabaseQuests::Entry::GetLocalizedSummary() const {
    return GameStrings::Get(fileReference, SummaryLine);
}

std::string DatabaseQuests::Entry::GetCodeText() const {
    // Numbers from 500 on are counted from zero again and padded to two digits: 7 and 507 both
    // give "07", 500 gives "00" and 123 stays "123". The text therefore doesn't identify a quest.
    constexpr int32_t FirstLaterQuest = 500;
    return fmt::format("{:02}", questID >= FirstLaterQuest ? questID - FirstLaterQuest : questID);
}

const DatabaseQuests::Entry::Objective* DatabaseQuests::Entry::GetCurrentObjective(const SaveData& save) const {
    // Searching from the back finds the furthest objective even when earlier ones aren't active:
    // with the first and third of four active, the third is returned.
    const auto last = std::find_if(objectives.rbegin(), objectives.rend(),
                                   [&save](const Objective& objective) { return objective.IsActive(save); });
    return last == objectives.rend() ? nullptr : &*last;
}

bool DatabaseQuests::Entry::IsCompleted(const SaveData& save) const {
    // The last objective alone decides. The test for an empty list comes first because back() on
    // one is undefined, and it means that a quest without objectives is never completed.
    return !objectives.empty() && objectives.back().IsActive(save);
}

void DatabaseQuests::Entry::GiveRewardsToPlayer(SaveData& save) const {
    for (const Reward& reward : rewards) reward.GiveToPlayer(save);
}

std::string DatabaseQuests::Entry::Objective::GetLocalizedText() const {
    return GameStrings::Get(questData->fileReference, lineNumber);
}

void DatabaseQuests::Entry::Reward::GiveToPlayer(SaveData& save) const {
    if (const Currency* currency = FindCurrency(key)) return currency->give(save.wallet, amount);
    // Under the item's own id: a bag finds nothing by a key in capitals.
    if (const auto* item = DatabaseItems::GetEntry(key)) save.inventory.AddItem(item->id, amount);
}

bool DatabaseQuests::Entry::Reward::IsMoney() const {
    return FindCurrency(key) != nullptr;
}

std::string DatabaseQuests::Entry::Reward::GetLocalizedTitle() const {
    if (const Currency* currency = FindCurrency(key)) {
        return CountedText::Fill(GameStrings::Get(PopupTexts, currency->titleLine), "[amount]", amount);
    }
    const DatabaseItems::Entry* item = DatabaseItems::GetEntry(key);
    if (item == nullptr) return "???";
    // The title of an item is its name without the amount, plural for anything but 1, so 0 is
    // plural too.
    return amount == 1 ? item->GetLocalizedSingularName() : item->GetLocalizedPluralName();
}

const DatabaseQuests::Entry* DatabaseQuests::GetEntry(int32_t questID) {
    return data.Find(questID);
}

bool DatabaseQuests::Exists(int32_t questID) {
    return data.Has(questID);
}
