#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "game/data/DatabaseElements.h"

// Which scripted story battle goes on, and how far its script has come.
struct SceneInfo {
    using Element = const DatabaseElements::Entry*;

    SceneInfo();
    // By the text of a profile or of a tamer. An unknown text is an ordinary battle.
    explicit SceneInfo(std::string_view scene);

    bool is_tutorial_dragon = false;
    int32_t tutorial_dragon_attacks = 0;
    bool is_tutorial_capture = false;
    int32_t tutorial_capture_step = 0;
    bool is_frosmere_weakened = false;
    bool is_post_game_capture_zurov = false;
    bool is_post_game_capture_dragon = false;
    int32_t post_game_dragon_switch_id = 0;  // 0: none
    bool is_post_game_capture_primordial = false;
    int32_t post_game_primordial_switch_id = 0;

    bool is_zurov_airship_regular = false;
    std::vector<Element> zurov_airship_regular_element_sequence;
    int32_t zurov_airship_regular_element_sequence_index = 0;
    int32_t zurov_airship_regular_turns_before_swapping = 3;
    bool zurov_airship_regular_healed_himself = false;
    Element zurov_airship_regular_element = nullptr;  // the one that is shown; none: its own

    bool is_zurov_airship_durez = false;
    bool is_zurov_final_showdown = false;
    int32_t zurov_final_showdown_step = 0;
    int32_t zurov_final_showdown_heal_count = 0;
    bool is_zurov_final_showdown_durez = false;
    bool is_zurov_final_showdown_vezizev = false;
    int32_t zurov_final_showdown_vezizev_step = 0;
    Element zurov_final_showdown_vezizev_element = nullptr;

    bool IsNothingSpecial() const;
    // One of the long fights against Zurov and his creatures, in which the boss never runs out of breath.
    bool IsZurovStory() const;
    // Fights in which every hit lands.
    bool IsAlwaysHitting() const;
    // The boss gets up again instead of fainting.
    bool IsBossUnbeatable() const {
        return is_zurov_final_showdown || is_zurov_final_showdown_durez || is_zurov_airship_regular;
    }
    // So does the player's first creature at the end of the last fight.
    bool IsHeroUnbeatable(int32_t playerIndex) const {
        return is_zurov_final_showdown_vezizev && zurov_final_showdown_vezizev_step >= 26 && playerIndex == 0;
    }
};
