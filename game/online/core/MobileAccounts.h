#pragma once

#include <string>
#include <string_view>

#include "game/online/core/BackendClient.h"

// Who is signed in, and whose account this device's saves belong to. Of both, only id and e-mail address are stored.
// An empty id means nobody. A callback may be left out.
class MobileAccounts {
  public:
    using PlayFabAuthenticationCallback = BackendClient::Callback;
    using PlayFabRegistrationCallback = BackendClient::Callback;
    using PlayFabAccountRetrievalCallback = BackendClient::Callback;
    using PlayFabSendRecoveryEmailCallback = BackendClient::Callback;

    // A failed request forgets the id, although an older session may go on.
    static bool IsPlayerCurrentlyAuthenticated();
    static std::string GetAuthenticatedPlayerID();
    static std::string GetAuthenticatedPlayerDisplayName();
    // For screens: the number of an account whose e-mail address is not known.
    static std::string GetNameToShow();
    static void ReportLatestAuthenticatedPlayFabAccount(std::string_view accountID, std::string_view email);

    static std::string RetrieveLinkedAccountID();
    static std::string RetrieveLinkedAccountDisplayName();
    static void RegisterLinkedMobileAccountID(std::string_view playerID, std::string_view displayName);
    static void ClearLinkedMobileAccount();
    static bool IsLinkedAccountSignedIn();

    static void AttemptPlayFabAuthentication(const std::string& email, std::string_view password,
                                             PlayFabAuthenticationCallback callback);
    // The new account is signed in.
    static void AttemptPlayFabRegistration(const std::string& email, std::string_view password,
                                           PlayFabRegistrationCallback callback);
    static void AttemptSendResetEmail(std::string_view email, PlayFabSendRecoveryEmailCallback callback);
    static void RetrievePlayFabAccountInfo(PlayFabAccountRetrievalCallback callback);

    // As the player of Game Center, who gets an account at his first time. The callback is needed.
    static void AttemptGameCenterAuthentication(PlayFabAuthenticationCallback callback);

    // Called at the start on phones. On iPhones it signs in the player of Game Center, so that his account can be
    // linked.
    static void SetupMobileGameCenterAuthenticationHandler();
    static void SetupMobileAppDelegates() {}
};
