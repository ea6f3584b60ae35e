#pragma once

#include <string>
#include <string_view>

// Where this device finds the online services. They come from its stored settings or the command line, never from a
// save, a text or a server's answer. A service without an address can't be reached, a page without one isn't offered.
struct OnlineSettings {
    static inline std::string accountAddress;    // "account-address"
    static inline std::string PLAYFAB_TITLE_ID;  // "account-title-id"
    static inline std::string boxOddsPage;       // "box-odds-address"

    // `service`, unless empty, answers for accounts and vouchers in place of what is stored.
    static void Read(std::string_view service);
};
