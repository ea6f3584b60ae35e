#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "game/core/Table.h"
#include "game/data/DatabaseElements.h"

// Every item. Saved games know an item by its code, everyone else by its id.
class DatabaseItems {
  public:
    class Entry;
    using List = std::vector<const Entry*>;

    static const Table<std::string, Entry>& data;

    static void Initialize();

    // Capitals in the id don't matter.
    static const Entry* GetEntry(std::string_view item);
    static bool Exists(std::string_view item) { return GetEntry(item) != nullptr; }
    static const Entry* GetEntryBySerializationCode(int32_t code);
    static bool ExistsWithSerializationCode(int32_t code) { return GetEntryBySerializationCode(code) != nullptr; }
    // Both in the table's order.
    static List GetItemsThatCanBeFoundByRandomizer();
    static List GetEntriesForCategory(std::string_view category);
};

class DatabaseItems::Entry {
  public:
    // What a core does for the creature that wears it. Its id says so: "core-vitality-20".
    enum class CoreKind : uint8_t {
        None,
        Vitality,
        Stamina,
        Destruction,
        Protection,
        Synergy,
        Experience,
        Greed,
        Immunity
    };

    Entry(std::string_view id, const Json& json);

    std::string id;
    CoreKind coreKind = CoreKind::None;
    std::string category;  // "consumable", "trap", "core", "shard", "food" or "key"
    std::vector<int32_t> effectValues;
    int32_t serializationID = 0;  // its code in saved games, 1000 to 9999
    std::string stringFolderOverride;
    bool isEquippable = false;
    bool isEquippedByDefault = false;
    bool canBeCopiedByCustomMode = true;
    bool canRandomizerFind = false;

    std::string_view GetStringFolder() const;
    std::string GetLocalizedSingularName() const;
    std::string GetLocalizedName() const { return GetLocalizedSingularName(); }
    std::string GetLocalizedPluralName() const;
    std::string GetLocalizedDescription() const;
    std::string GetLocalizedCategoryName(bool singular) const;
    std::string GetLocalizedEquipLine(bool equipped) const;
    std::string GetLocalizedFind(int32_t amount) const;
    std::string GetLocalizedReceive(int32_t amount) const;
    // What is said when it is used: by the player's side or by the other.
    std::string GetLocalizeUsage(bool byPlayer, std::string_view nickname) const;
    std::string GetLocalizeNotNeeded(std::string_view nickname) const;

    // The animation behind a core's icon, as the id of its UI template. Empty for everything else.
    std::string_view GetCoreAuraPrefabName() const;
    bool IsWhistle() const;
    bool IsCore() const;
    bool IsLumotrap() const;
    bool IsShard() const;
    // 0 when it isn't the whistle of that element.
    int32_t GetWhistleEffectForElement(const DatabaseElements::Entry& element) const;

  private:
    std::string TextAt(int line) const;
    std::string NameAt(int line, std::string_view kind) const;
};
