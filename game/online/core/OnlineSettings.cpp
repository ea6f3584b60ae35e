/*
 * Fills in the addresses of the online services from the stored settings, unless the caller names
 * a service.
 */
#include "game/online/core/OnlineSettings.h"

#include "engine/core/Settings.h"
#include "game/core/Configuration.h"

void OnlineSettings::Read(std::string_view service) {
    accountAddress = service.empty() ? Settings::GetText("account-address") : std::string(service);
    while (accountAddress.ends_with('/')) accountAddress.pop_back();
    PLAYFAB_TITLE_ID = Settings::GetText("account-title-id", "lumoran");
    boxOddsPage = Settings::GetText("box-odds-address");
    // The slashes at the end are gone by now, so "host//" gives "host/api/Function_Redeem". A
    // stored account address leaves the voucher address alone.
    if (!service.empty()) Configuration::API_URL_VOUCHER_REDEEM_FUNCTION = accountAddress + "/api/Function_Redeem";
}
