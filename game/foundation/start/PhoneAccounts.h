#pragma once

#include "game/core/UpwardLink.h"

// What the start of the game asks of the phones' accounts and stores.
struct PhoneAccounts {
    UpwardCall<void()> setUp;
    // In every edition: what was bought, or came by voucher, and has not reached a story yet.
    UpwardCall<void()> creditPendingPurchases;
    static UpwardLink<PhoneAccounts> link;
};
inline UpwardLink<PhoneAccounts> PhoneAccounts::link{"PhoneAccounts"};
