#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>

// A lasting effect with a name of its own.
struct LastingEffect {
    enum class Kind : uint8_t {
        Illness,  // a creature has one at most, and keeps it after the battle
        Ailment,  // the other bad ones
        Boon
    };

    std::string_view id;  // by which tables and saved games know it
    Kind kind;
    int32_t nameLine;     // of the string file "ui/effects"
    std::string_view fx;  // what a battle shows when it lands
};

// All of them. What the game does with their numbers, names and pictures follows from this list; a new one stands at
// the end of its kind, and the check says which text or icon it lacks. Rules name them in BattleEffects.h.
inline constexpr LastingEffect LastingEffects[] = {
    {"sleep", LastingEffect::Kind::Illness, 2, "fx_status_sleep"},
    {"paralyze", LastingEffect::Kind::Illness, 4, "fx_status_paralyzed"},
    {"burn", LastingEffect::Kind::Illness, 6, "fx_status_burned"},
    {"freeze", LastingEffect::Kind::Illness, 8, "fx_status_freezed"},
    {"poison", LastingEffect::Kind::Illness, 10, "fx_status_poisoned"},
    {"demotivated", LastingEffect::Kind::Illness, 12, "fx_status_demotivated"},

    {"bind", LastingEffect::Kind::Ailment, 15, "fx_status_bound"},
    {"confusion", LastingEffect::Kind::Ailment, 16, "fx_status_confused"},
    {"hex", LastingEffect::Kind::Ailment, 17, "fx_status_hexed"},
    {"sick", LastingEffect::Kind::Ailment, 18, "fx_status_sick"},
    {"puzzled", LastingEffect::Kind::Ailment, 19, "fx_status_puzzled"},
    {"leech", LastingEffect::Kind::Ailment, 20, "fx_status_leech_out"},
    {"inception", LastingEffect::Kind::Ailment, 21, "fx_status_inception"},
    {"cursed", LastingEffect::Kind::Ailment, 22, "fx_status_cursed"},
    {"provoked", LastingEffect::Kind::Ailment, 23, "fx_status_provoked"},
    {"nervous", LastingEffect::Kind::Ailment, 24, "fx_status_nervous"},
    {"frail", LastingEffect::Kind::Ailment, 25, "fx_status_frail"},

    {"recover", LastingEffect::Kind::Boon, 26, "fx_status_recover"},
    {"survive", LastingEffect::Kind::Boon, 27, "fx_status_survive"},
    {"planted", LastingEffect::Kind::Boon, 28, "fx_status_planted"},
    {"invincible", LastingEffect::Kind::Boon, 29, "fx_status_invincible"},
    {"resting", LastingEffect::Kind::Boon, 30, "fx_status_resting"},
};
static_assert(std::ranges::is_sorted(LastingEffects, {}, &LastingEffect::kind));

// The ids of some kinds, in their order.
template <LastingEffect::Kind first, LastingEffect::Kind last = first>
consteval auto IdsOfEffects() {
    constexpr auto IsMeant = [](const LastingEffect& effect) { return effect.kind >= first && effect.kind <= last; };
    std::array<std::string_view, std::ranges::count_if(LastingEffects, IsMeant)> ids;
    size_t place = 0;
    for (const LastingEffect& effect : LastingEffects) {
        if (IsMeant(effect)) ids[place++] = effect.id;
    }
    return ids;
}

consteval int CountEffects(LastingEffect::Kind kind) {
    return static_cast<int>(std::ranges::count(LastingEffects, kind, &LastingEffect::kind));
}
