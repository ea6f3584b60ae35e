#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Routine.h"

class Entity;

// Plays on the map as a player would: with thumb and stick on phones, with buttons elsewhere. On its way it reads what
// people say, fights who attacks, and after a defeat walks back from the checkpoint. What can't be done throws a
// TourFailure.
struct MapPilot {
    static Entity& Hero();
    static std::string Place();
    // Whether the hero could walk now.
    static bool IsFree();

    static Routine Reach(int32_t x, int32_t y);
    // Walks up to an event and starts it; ends as soon as it runs.
    static Routine Talk(int32_t id);
    // From door to door.
    static Routine Travel(int32_t mapID);
    // Walks until a battle begins: to a creature in the grass, of that species if one is named, or up and down a cave.
    static Routine Hunt(std::string species);
    // Reads on until a battle has begun.
    static Routine AwaitBattle();
    // Goes on through words, popups and battles until the hero is free or a question is asked. With a name or a text:
    // until that is shown.
    struct Wanted {
        std::string name, text;
    };
    static Routine Read(Wanted wanted);
    // Reads up to the question and takes an answer, counted from 1.
    static Routine Answer(int32_t number);
};
