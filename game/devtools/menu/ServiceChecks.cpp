/*
 * Calls the account services one at a time and logs what they answer. The two printing functions
 * log at once. The sign-ins and the refresh hand over a callback, and their outcome is logged when
 * that is called. Nothing is kept here between calls, and no result goes back to the caller.
 */
#include "game/devtools/menu/ServiceChecks.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Settings.h"
#include "game/online/core/GooglePlayGames.h"
#include "game/online/core/MobileAccounts.h"

void ServiceChecks::PrintLinkedAccount() {
    Log::Error("[Debugger] ID: {} / Display Name: {}", MobileAccounts::RetrieveLinkedAccountID(),
               MobileAccounts::RetrieveLinkedAccountDisplayName());
}

void ServiceChecks::PrintGoogleAvailability() {
    Log::Error("[Debugger] GPS Availability Status: {}",
               GooglePlayGames::NameOf(GooglePlayGames::EnsureGooglePlayServices()));
}

void ServiceChecks::SignInWithGoogle() {
    GooglePlayGames::AttemptGooglePlayServicesAuthentication([](const GooglePlayGames::Result& result) {
        // An empty message is replaced by "no error", so that the brackets in the log are never
        // empty.
        Log::Error("[Debugger] Authentication result: Succeeded? {} ({})", Numbers::ToText(result.success),
                   result.errorMessage.empty() ? "no error" : result.errorMessage);
    });
}

void ServiceChecks::RefreshGoogleAccount() {
    GooglePlayGames::RefreshCachedGPSAccount(
        [](bool successful) { Log::Error("[Debugger] Refresh result: Succeeded? {}", Numbers::ToText(successful)); });
}

// Both settings are read anew at each call, so a changed account counts from the next try.
void ServiceChecks::SignInWithTestAccount() {
    MobileAccounts::AttemptPlayFabAuthentication(
        Settings::GetText("debug-account-email"), Settings::GetText("debug-account-password"),
        [](const BackendAnswer& answer) {
            // An answer with an error ends here. The player's ID is asked for only after a login
            // that worked.
            if (answer.error)
                return Log::Error("[Debugger] PlayFab failed to login or register account: {}", answer.error->message);
            Log::Error("[Debugger] Successfully logged into account with ID: {}",
                       MobileAccounts::GetAuthenticatedPlayerID());
        });
}
