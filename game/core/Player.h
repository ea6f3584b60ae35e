#pragma once

#include <optional>
#include <string>

#include "game/core/UpwardLink.h"

// What texts, pictures and sounds need to know of the game that is being played. The saved games answer.
struct Player {
    std::string name;  // may be empty before the character has one
    bool isMale = false;
    int volumeBGM = 5;  // tenths
    int volumeSFX = 5;
    bool isVezizevShownAsDurez = false;

    // None while no slot is being played.
    static std::optional<Player> Current() { return game->describePlayer(); }

    struct Game {
        UpwardCall<std::optional<Player>()> describePlayer;
    };
    static UpwardLink<Game> game;
};
inline UpwardLink<Player::Game> Player::game{"Player"};
