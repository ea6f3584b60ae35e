#pragma once

#include <cstdint>

// What the screen of a battle is busy with, and so who gets the player's input.
enum class BattleUIStatus : int32_t {
    NONE,           // the action menu
    TRANSITIONING,  // something moves, and nobody listens
    SKILLS_MENU,
    PARTY_MENU_OPTIONAL,
    PARTY_MENU_FORCED,  // the creature on the field has fainted
    INVENTORY_MENU,
    INVENTORY_APPLY_MENU,  // who gets the item
    CAPTURE_MENU,          // traps or food
    CAPTURE_BROWSING_TRAPS,
    CAPTURE_BROWSING_FOOD,
    CAPTURE_ANIMATION,
    THROWING_FOOD,
    RUN_CONFIRMATION,
    RUNNING,  // never entered
    POST_BATTLE_VICTORY,
    DEFEAT,
    SHOWDOWN,  // a turn is played
    CONFIRMATION,
};
