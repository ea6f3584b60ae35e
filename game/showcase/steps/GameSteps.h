#pragma once

#include "engine/app/Tour.h"
#include "engine/core/Routine.h"
#include "game/save/SaveData.h"

// The steps that the game adds to the language of tours (engine/app/Tour.md), one source file for each subject.
struct GameSteps {
    // For steps that only make sense in a game: without one, the tour ends.
    static SaveData& PresentGame() {
        if (!SaveData::current) throw TourFailure("no game is being played");
        return *SaveData::current;
    }

    static void AddShowcase();
    // For steps that work on the stage of --show.
    static Routine WaitForStage();
    // Music played as the map, a battle and its end do: "music play rudo/cheerful", "music victory".
    static void AddMusic();
    static void AddMap();
    static void AddDeveloper();
    // Battles: finding one, playing it, and what came of it.
    static void AddFights();
    static void AddDeals();
    // What a long journey takes: visits, tamers, shopping, the order of the party, and what may go wrong on the way.
    static void AddJourney();
    // A game that has come so far, with a party and a bag.
    static void AddPreparations();
    // Who is in the party and the boxes, and that nobody and nothing gets lost.
    static void AddCreatures();
    // Save slots and the disk below them, so that the ways into a game can be walked with all they may hold.
    static void AddSlots();
    // The store, the cloud and the device that they belong to.
    static void AddOnline();
};
