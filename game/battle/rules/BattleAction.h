#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/data/DatabaseItems.h"

// What one side does with its turn. As a text it reads "skill,45", "summon,2", "item,potion,0", "escape", "rest" or
// "nothing".
struct BattleAction {
    enum class Kind : uint8_t { Nothing, Skill, Summon, Item, Escape, Rest };

    static constexpr int32_t SelfHeal = 31;  // the skill with which one heals oneself

    Kind kind = Kind::Nothing;
    int32_t skill = 0;  // its id
    int32_t index = 0;  // in the party: who comes, or gets the item
    const DatabaseItems::Entry* item = nullptr;

    static BattleAction Nothing() { return {}; }
    static BattleAction Skill(int32_t id) { return {.kind = Kind::Skill, .skill = id}; }
    static BattleAction Summon(int32_t index) { return {.kind = Kind::Summon, .index = index}; }
    static BattleAction Item(const DatabaseItems::Entry* item, int32_t index) {
        return {.kind = Kind::Item, .index = index, .item = item};
    }
    static BattleAction Escape() { return {.kind = Kind::Escape}; }
    static BattleAction Rest() { return {.kind = Kind::Rest}; }

    // Whatever can't be read does nothing.
    static BattleAction Parse(std::string_view text);
    std::string ToText() const;

    bool operator==(const BattleAction&) const = default;
};
