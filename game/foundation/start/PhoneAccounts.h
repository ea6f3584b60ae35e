#pragma once

#include "game/core/UpwardLink.h"

// What the start of the game asks of the phones' accounts and stores.
struct PhoneAccounts {
    UpwardCall<void()> setUp;
    // Purchases that the player has paid for and not received yet.
    UpwardCall<void()> creditPendingPurchases;
    static UpwardLink<PhoneAccounts> link;
};
inline UpwardLink<PhoneAccounts> PhoneAccounts::link{"PhoneAccounts"};
