/*
 * Loads the item records from JSON and answers questions about them, from lookups to localized
 * texts and whistle effects. Initialize fills one table and then checks the serialization codes
 * across all of it; the lookups hand out pointers to its records. The texts of an item come
 * through TextAt from a file of its own, while the category names come from a file that all items
 * share.
 */
#include "game/data/DatabaseItems.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/TableFile.h"
#include "game/core/Utilities.h"

namespace {

using CoreKind = DatabaseItems::Entry::CoreKind;

constexpr std::string_view UsualFolder = "items-patch-1";
constexpr std::string_view CategoryTexts = "ui-patch-1/categories-items";
constexpr int32_t LowestCode = 1000;
constexpr int32_t HighestCode = 9999;
constexpr const char* LogFile = "Assets/logs/log-database-items.txt";

// Lines of the file that each item has for its texts. Those that depend on an amount have the next one for several.
enum Line { Singular = 1, Plural = 2, Description = 3, Receive = 6, Find = 8, NotNeeded = 11, Used = 12, Worn = 14 };

Table<std::string, DatabaseItems::Entry> items;

// Two items of one code would turn into one in a saved game.
void CheckCodes() {
    std::set<int32_t> seen;
    int64_t sum = 0;
    for (const auto& [id, item] : items) {
        const int32_t code = item.serializationID;
        if (code < LowestCode || code > HighestCode) {
            // Codes out of range don't enter the set, so two items with code 0 give two of these
            // errors and no conflict.
            Log::Error("DatabaseItems: Unknown serialization code: {} for item {}", code, id);
        } else if (!seen.insert(code).second) {
            Log::Error("Conflicting serialization code: {}", code);
        } else {
            // Only the first item of each valid code counts. Codes 1000, 1001, 1001 and 12 give a
            // checksum of 2001, though the summary still speaks of 4 items.
            sum += code;
        }
    }
    const std::string summary = fmt::format("DatabaseItems: Loaded {} items with checksum: {}", items.size(), sum);
    Log::Info(summary);
    if (!Configuration::WRITE_LOGS) return;
    std::error_code error;
    // With an error code the call reports a failure instead of throwing. Whether the log was
    // written is judged by the reason that ReplaceWith returns.
    std::filesystem::create_directories(std::filesystem::path(LogFile).parent_path(), error);
    const std::string reason = Files::ReplaceWith(LogFile, summary);
    if (!reason.empty()) Log::Error("[DatabaseItems] {} can't be written: {}", LogFile, reason);
}

std::string WithAmount(const std::string& text, int32_t amount) {
    return Text::Replace(text, "[amount]", std::to_string(amount));
}

// An empty nickname leaves the placeholder in the text.
std::string WithNickname(const std::string& text, std::string_view nickname) {
    return nickname.empty() ? text : Text::Replace(text, "[nickname]", nickname);
}

CoreKind CoreKindOf(std::string_view id) {
    static constexpr std::pair<std::string_view, CoreKind> Kinds[] = {
        {"core-vitality-", CoreKind::Vitality},
        {"core-stamina-", CoreKind::Stamina},
        {"core-destruction-", CoreKind::Destruction},
        {"core-protection-", CoreKind::Protection},
        {"core-synergy-", CoreKind::Synergy},
        {"core-experience-", CoreKind::Experience},
        {"core-greed-", CoreKind::Greed},
        {"core-immunity-", CoreKind::Immunity},
    };
    for (const auto& [prefix, kind] : Kinds) {
        // The prefixes end in a hyphen, so "core-greed-2" is Greed and a plain "core-greed" is
        // None. An id shorter than the prefix is no problem, as substr stops at its end.
        if (Text::EqualsIgnoringCase(Text::Trim(id).substr(0, prefix.size()), prefix)) return kind;
    }
    return CoreKind::None;
}

}  // namespace

// Bound to the table object itself, which Initialize refills in place, so the reference stays good
// after loading again.
const Table<std::string, DatabaseItems::Entry>& DatabaseItems::data = items;

void DatabaseItems::Initialize() {
    items = {};
    for (const auto& [key, value] : TableFile::ReadObject("items").Members()) {
        const std::string id = Text::LowerAscii(key);
        // Ids are lowered before they are added, so "Rope" and "rope" meet as one id and the
        // second is reported.
        if (!items.Add(id, id, value)) TableFile::ReportTwice("items", key);
    }
    // Needs the full table, because a conflict only shows between items.
    CheckCodes();
}

const DatabaseItems::Entry* DatabaseItems::GetEntry(std::string_view item) {
    return FindId(items, item);
}

// Goes through the table from the start, so if two items share a code, the first in the table's
// order is found. Without a match the result is null.
const DatabaseItems::Entry* DatabaseItems::GetEntryBySerializationCode(int32_t code) {
    for (const auto& [id, item] : items) {
        if (item.serializationID == code) return &item;
    }
    return nullptr;
}

DatabaseItems::List DatabaseItems::GetItemsThatCanBeFoundByRandomizer() {
    List found;
    for (const auto& [id, item] : items) {
        if (item.canRandomizerFind) found.push_back(&item);
    }
    return found;
}

DatabaseItems::List DatabaseItems::GetEntriesForCategory(std::string_view category) {
    // Lowered once for the whole loop: "Trap" finds the items whose category is "trap".
    const std::string wanted = Text::LowerAscii(category);
    List found;
    for (const auto& [id, item] : items) {
        if (item.category == wanted) found.push_back(&item);
    }
    return found;
}

// Within the initializers id means the parameter, so the core kind doesn't depend on the order of
// the fields. The effect values end before the first null in the file's array, so there may be
// fewer of them than the array has elements.
DatabaseItems::Entry::Entry(std::string_view id, const Json& json)
    : id(id),
      coreKind(CoreKindOf(id)),
      category(json["category"].Text()),
      effectValues(Utilities::JsonArrayToIntList(json["effectvalues"])),
      serializationID(json["serialization"].Int()),
      stringFolderOverride(json["folder"].Text()),
      isEquippable(json["equippable"].Bool()),
      isEquippedByDefault(json["equipped_by_default"].Bool()),
      canBeCopiedByCustomMode(json["can_cm_copy"].Bool()),
      canRandomizerFind(json["can_randomizer_find"].Bool()) {}

// With an override the view points into this entry and must not outlive it.
std::string_view DatabaseItems::Entry::GetStringFolder() const {
    return stringFolderOverride.empty() ? UsualFolder : std::string_view(stringFolderOverride);
}

std::string DatabaseItems::Entry::TextAt(int line) const {
    return GameStrings::Get(fmt::format("{}/{}", GetStringFolder(), id), line);
}

std::string DatabaseItems::Entry::NameAt(int line, std::string_view kind) const {
    const std::string name = TextAt(line);
    const std::string lower = Text::LowerAscii(name);
    // A text still holding its placeholder counts as missing, in any capitals: "SingularName" for
    // the item "rope" gives "rope". The kind only serves the log.
    if (name != GameStrings::MissingText && lower != "singularname" && lower != "pluralname") return name;
    Log::Error("Could not retrieve localized {} name for item ({}), with String Folder ({})", kind, id,
               GetStringFolder());
    return id;
}

std::string DatabaseItems::Entry::GetLocalizedSingularName() const {
    return NameAt(Line::Singular, "singular");
}

std::string DatabaseItems::Entry::GetLocalizedPluralName() const {
    return NameAt(Line::Plural, "plural");
}

std::string DatabaseItems::Entry::GetLocalizedDescription() const {
    std::string text = TextAt(Line::Description);
    if (text == GameStrings::MissingText || Text::LowerAscii(text) == "description") {
        Log::Error("Could not retrieve localized description for item ({}), with String Folder ({})", id,
                   GetStringFolder());
        return fmt::format("[{}]", id);
    }
    // Placeholders count from 1, the values from 0: with {20, 3}, [value_1] becomes 20 and
    // [value_2] becomes 3. A placeholder beyond the last value stays in the text.
    for (size_t i = 0; i < effectValues.size(); ++i) {
        text = Text::Replace(text, fmt::format("[value_{}]", i + 1), std::to_string(effectValues[i]));
    }
    return text;
}

std::string DatabaseItems::Entry::GetLocalizedCategoryName(bool singular) const {
    static constexpr std::string_view Categories[] = {"consumable", "trap", "core", "shard", "food", "key"};
    constexpr int FirstSingular = 1;
    constexpr int FirstPlural = 10;
    for (int i = 0; i < static_cast<int>(std::size(Categories)); ++i) {
        if (Categories[i] == category)
            return GameStrings::Get(CategoryTexts, i + (singular ? FirstSingular : FirstPlural));
    }
    return std::string(GameStrings::MissingText);
}

std::string DatabaseItems::Entry::GetLocalizedEquipLine(bool equipped) const {
    // The second line is for the other state here, not for several: 14 when equipped, 15 when not.
    return TextAt(equipped ? Line::Worn : Line::Worn + 1);
}

std::string DatabaseItems::Entry::GetLocalizedFind(int32_t amount) const {
    return WithAmount(TextAt(amount > 1 ? Line::Find + 1 : Line::Find), amount);
}

std::string DatabaseItems::Entry::GetLocalizedReceive(int32_t amount) const {
    return WithAmount(TextAt(amount > 1 ? Line::Receive + 1 : Line::Receive), amount);
}

std::string DatabaseItems::Entry::GetLocalizeUsage(bool byPlayer, std::string_view nickname) const {
    return WithNickname(TextAt(byPlayer ? Line::Used : Line::Used + 1), nickname);
}

std::string DatabaseItems::Entry::GetLocalizeNotNeeded(std::string_view nickname) const {
    return WithNickname(TextAt(Line::NotNeeded), nickname);
}

std::string_view DatabaseItems::Entry::GetCoreAuraPrefabName() const {
    static constexpr std::pair<std::string_view, std::string_view> Auras[] = {
        {"core-destruction", "core-aura-destruction"},
        {"core-protection", "core-aura-protection"},
        {"core-greed", "core-aura-greed"},
        {"core-immunity", "core-aura-immunity"},
        {"core-stamina", "core-aura-stamina"},
        {"core-experience", "core-aura-experience"},
        {"core-vitality", "core-aura-vitality"},
        {"core-synergy", "core-aura-experience"},
    };
    for (const auto& [core, aura] : Auras) {
        // Matches anywhere in the id and without a closing hyphen, unlike CoreKindOf. An id with
        // none of these names gives an empty view.
        if (id.find(core) != std::string::npos) return aura;
    }
    return {};
}

bool DatabaseItems::Entry::IsWhistle() const {
    // The id decides, not the category.
    return id.find("whistle") != std::string::npos;
}

bool DatabaseItems::Entry::IsCore() const {
    return Text::EqualsIgnoringCase(category, "core");
}

bool DatabaseItems::Entry::IsLumotrap() const {
    return Text::EqualsIgnoringCase(category, "trap");
}

bool DatabaseItems::Entry::IsShard() const {
    return Text::EqualsIgnoringCase(category, "shard");
}

int32_t DatabaseItems::Entry::GetWhistleEffectForElement(const DatabaseElements::Entry& element) const {
    // The element is read from the end of the id: "whistle-fire" with {30} gives 30 for "fire" and
    // 0 for "water". An item without values gives 0, and so does a negative first value.
    return id.ends_with(element.id) && !effectValues.empty() ? std::max(effectValues.front(), 0) : 0;
}
