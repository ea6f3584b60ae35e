#pragma once

#include <functional>

#include "Object.h"
#include "Party.h"

// What the boot scenes show and start that belongs to other rooms. Each room fills in its own; until it does, the boot
// scenes pass it over.
struct BootScreens {
    // The turning sign that something loads. It outlives the scene in which it was made.
    static inline void (*showLoadingIndicator)() = nullptr;
    static inline void (*clearLoadingIndicators)() = nullptr;
    static inline void (*setUpMobileAccounts)() = nullptr;
    // On phones: purchases that the player has paid for and not received yet, and the buttons that lie above all
    // screens.
    static inline void (*creditPendingPremiumPurchases)() = nullptr;
    static inline void (*createTouchOverlays)() = nullptr;
    static inline void (*openDeveloperMenu)() = nullptr;
    static inline void (*closeDeveloperMenu)() = nullptr;
    static inline void (*openDebugBar)() = nullptr;
    // Tells about saving and calls back once when the player has read it. Gives the notice, or none.
    static inline Object* (*showSaveNotice)(std::function<void()> closed) = nullptr;
    static inline void (*openTitle)() = nullptr;
    // Goes straight into a game, past notice and title. Answers whether it has.
    static inline bool (*enterGame)() = nullptr;

    // A fight in place of the title, for those who work on battles.
    struct TestBattle {
        Party playerParty;
        Party enemyParty;
        bool developerSetter = false;
    };
    static inline void (*startTestBattle)(const TestBattle& battle) = nullptr;

    // Calls what is there.
    template <class... Arguments>
    static void Call(void (*what)(Arguments...), std::type_identity_t<Arguments>... arguments) {
        if (what != nullptr) what(arguments...);
    }
};
