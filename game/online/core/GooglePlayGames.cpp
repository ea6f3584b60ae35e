/*
 * Signs in to Google Play Games through the replaceable `client` and remembers the current
 * player's id. A sign-in is first tried silently and then, if that fails, with the player's help.
 * The two requests don't depend on each other: signing in leaves the cached id alone, and only
 * RefreshCachedGPSAccount sets it.
 */
#include "game/online/core/GooglePlayGames.h"

#include "engine/core/Log.h"

namespace {

constexpr int32_t ApiNotConnected = 17;
constexpr GooglePlayGames::Client::Options Wanted{.id = true, .email = true, .profile = true};

GooglePlayGames::Result NoPlayGames() {
    return {.errorCode = ApiNotConnected, .errorMessage = "Google Play Games is not on this device"};
}

}  // namespace

void GooglePlayGames::Client::SilentSignIn(const Options&, Answered answered) {
    answered(NoPlayGames());
}

void GooglePlayGames::Client::SignIn(const Options&, Answered answered) {
    answered(NoPlayGames());
}

void GooglePlayGames::Client::GetCurrentPlayer(Answered answered) {
    answered(NoPlayGames());
}

std::string_view GooglePlayGames::NameOf(GPSAvailabilityStatus status) {
    // In the order of the enum, whose value is the index: NotAvailable is 1. A new status needs
    // its name at the same place.
    constexpr std::string_view Names[] = {"Available", "NotAvailable", "NotRelevantPlatform"};
    return Names[static_cast<size_t>(status)];
}

void GooglePlayGames::AttemptGooglePlayServicesAuthentication(GPSAuthenticationCompleted callback) {
    // Both ways end here, so the caller hears only the final result; a failed silent try is logged
    // but not passed on.
    const auto finish = [callback = std::move(callback)](const Result& result) {
        if (!result.success)
            Log::Warning("[ServiceMobile] GPS Default Sign-In failed with code: {}", result.errorMessage);
        if (callback) callback(result);
    };
    client->SilentSignIn(Wanted, [finish](const Result& result) {
        if (result.success) return finish(result);
        Log::Warning("[ServiceMobile] GPS Silent Sign-In failed with code: {} - will start default Sign-In flow.",
                     result.errorCode);
        client->SignIn(Wanted, finish);
    });
}

void GooglePlayGames::RefreshCachedGPSAccount(GPSAccountRefreshCallback callback) {
    client->GetCurrentPlayer([callback = std::move(callback)](const Result& result) {
        if (result.success) {
            Log::Info("[ServiceMobile] Loaded Current Player with ID: {}", result.id);
            // After a failure the id loaded earlier stays.
            cachedGPSPlayer = result.id;
        } else {
            Log::Warning("[ServiceMobile] Failed Refresh Current Player: {}", result.errorMessage);
        }
        if (callback) callback(result.success);
    });
}
