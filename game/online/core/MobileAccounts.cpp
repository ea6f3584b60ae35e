/*
 * Signs players in to the backend and keeps two accounts in the settings: the latest one that
 * answered and the one linked to this device. Logins by e-mail and account queries store the
 * answer's id before they call back, so a callback already finds the new account. A Game Center
 * login stores nothing by itself; that is left to the callback it is given. Whether the linked
 * account is signed in follows from comparing the two ids.
 */
#include "game/online/core/MobileAccounts.h"

#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "game/core/Configuration.h"
#include "game/online/core/GameCenter.h"
#include "game/online/core/OnlineSettings.h"

namespace {

constexpr std::string_view LatestID = "playfab_latest_authenticated_id";
constexpr std::string_view LatestEmail = "playfab_latest_authenticated_email";
constexpr std::string_view LinkedID = "linked_account_id";
constexpr std::string_view LinkedName = "linked_account_display_name";
constexpr const char* Nobody = "<none>";
constexpr const char* UnknownEmail = "<unknown-email>";
constexpr const char* PlaceholderID = "DEBUG-ACCOUNT";
constexpr const char* PlaceholderName = "Debug account";

// An empty value removes the key, so that a later read gets its default, such as `UnknownEmail`.
void StoreOrRemove(std::string_view key, std::string_view value) {
    value.empty() ? Settings::Remove(key) : Settings::SetText(key, value);
}

// An object that is still open.
JsonWriter FieldsFor(std::string_view email) {
    JsonWriter json;
    json.BeginObject().Key("TitleId").Value(OnlineSettings::PLAYFAB_TITLE_ID).Key("Email").Value(email);
    return json;
}

// An answer without a result has no id, and so forgets the latest account.
BackendClient::Callback RecordingLogin(std::string email, std::string_view action, BackendClient::Callback callback) {
    // The answer comes after the caller has returned, so the address is owned here. `action` stays
    // a view and therefore has to be a literal.
    return [email = std::move(email), action, callback = std::move(callback)](const BackendAnswer& answer) {
        if (answer.error)
            Log::Warning("[ServiceMobile] PlayFab failed to {} account: {}", action, answer.error->message);
        MobileAccounts::ReportLatestAuthenticatedPlayFabAccount(answer.result["PlayFabId"].Text(), email);
        if (callback) callback(answer);
    };
}

void LoginWithSignature(const std::string& player, const GameCenter::Signature& signature,
                        const BackendClient::Callback& callback) {
    // Game Center signs the player's id together with salt and time stamp. The values have to come
    // from one signature and go out unchanged, or the check fails.
    JsonWriter fields;
    fields.BeginObject().Key("CreateAccount").Value(true).Key("PlayerId").Value(player);
    fields.Key("PublicKeyUrl").Value(signature.publicKeyUrl).Key("Salt").Value(signature.salt);
    fields.Key("Signature").Value(signature.signature).Key("Timestamp").Value(std::to_string(signature.timestamp));
    fields.Key("TitleId").Value(OnlineSettings::PLAYFAB_TITLE_ID).EndObject();
    BackendClient::Login("LoginWithGameCenter", fields.Text(), [callback](const BackendAnswer& answer) {
        if (answer.error) {
            Log::Warning("[ServiceMobile] Error authenticating PlayFab with Game Center: {}", answer.error->message);
        } else {
            Log::Info("[ServiceMobile] PlayFab account successfully authenticated or created with Game Center");
        }
        callback(answer);
    });
}

// Puts a Game Center failure into the form of a backend answer, so that callbacks have one kind of
// error to handle. Its result is empty and has no id.
BackendAnswer NoGameCenter(std::string message) {
    return {{}, BackendError{PlayFabErrorCode::ConnectionError, "ConnectionError", std::move(message)}};
}

}  // namespace

bool MobileAccounts::IsPlayerCurrentlyAuthenticated() {
    // The debugging switch counts as signed in without any session. The getters below then give
    // the placeholder account and leave the settings unread.
    return Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT || BackendClient::IsClientLoggedIn();
}

std::string MobileAccounts::GetAuthenticatedPlayerID() {
    if (Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT) return PlaceholderID;
    // The stored id outlasts the session, even the game's run, so it counts only while somebody is
    // logged in.
    return IsPlayerCurrentlyAuthenticated() ? Settings::GetText(LatestID) : "";
}

std::string MobileAccounts::GetAuthenticatedPlayerDisplayName() {
    if (Configuration::DEBUGGING_AUTHENTICATED_MOBILE_ACCOUNT) return PlaceholderName;
    // Two different gaps: `UnknownEmail` is an account without a stored address, `Nobody` means
    // that no one is signed in.
    return IsPlayerCurrentlyAuthenticated() ? Settings::GetText(LatestEmail, UnknownEmail) : Nobody;
}

std::string MobileAccounts::GetNameToShow() {
    const std::string name = GetAuthenticatedPlayerDisplayName();
    // With the id "A1" and no address the screen shows "A1". Without a login it shows `Nobody`,
    // not an empty text.
    return name == UnknownEmail ? GetAuthenticatedPlayerID() : name;
}

void MobileAccounts::ReportLatestAuthenticatedPlayFabAccount(std::string_view accountID, std::string_view email) {
    StoreOrRemove(LatestID, accountID);
    // The address never stays without its id. An account without an address also removes the old
    // one, which would otherwise be shown for the wrong account.
    StoreOrRemove(LatestEmail, accountID.empty() ? "" : email);
    Settings::Save();
}

// --- The linked account

std::string MobileAccounts::RetrieveLinkedAccountID() {
    return Settings::GetText(LinkedID);
}

std::string MobileAccounts::RetrieveLinkedAccountDisplayName() {
    return Settings::GetText(LinkedName, Nobody);
}

void MobileAccounts::RegisterLinkedMobileAccountID(std::string_view playerID, std::string_view displayName) {
    // Unlike the latest account, these are stored as they come. An empty id would read as no link
    // at all.
    Settings::SetText(LinkedID, playerID);
    Settings::SetText(LinkedName, displayName);
    Settings::Save();
}

void MobileAccounts::ClearLinkedMobileAccount() {
    Settings::Remove(LinkedID);
    Settings::Remove(LinkedName);
    Settings::Save();
}

bool MobileAccounts::IsLinkedAccountSignedIn() {
    const std::string linked = RetrieveLinkedAccountID();
    // Without the first test, no linked account and no login would be two empty ids and count as a
    // match.
    return !linked.empty() && linked == GetAuthenticatedPlayerID();
}

// --- Requests

void MobileAccounts::AttemptPlayFabAuthentication(const std::string& email, std::string_view password,
                                                  PlayFabAuthenticationCallback callback) {
    // The password goes into the request only; what is recorded afterwards is the id and the
    // address.
    BackendClient::Login("LoginWithEmailAddress", FieldsFor(email).Key("Password").Value(password).EndObject().Text(),
                         RecordingLogin(email, "authenticate", std::move(callback)));
}

void MobileAccounts::AttemptPlayFabRegistration(const std::string& email, std::string_view password,
                                                PlayFabRegistrationCallback callback) {
    JsonWriter fields = FieldsFor(email);
    // PlayFab asks for a user name as well unless told otherwise, and this request has only an
    // address.
    fields.Key("Password").Value(password).Key("RequireBothUsernameAndEmail").Value(false).EndObject();
    BackendClient::Login("RegisterPlayFabUser", fields.Text(), RecordingLogin(email, "register", std::move(callback)));
}

void MobileAccounts::AttemptSendResetEmail(std::string_view email, PlayFabSendRecoveryEmailCallback callback) {
    // Leaves the stored account as it is, since a recovery e-mail signs nobody in.
    const auto answered = [callback = std::move(callback)](const BackendAnswer& answer) {
        if (answer.error)
            Log::Warning("[ServiceMobile] PlayFab failed to send recovery email: {}", answer.error->message);
        if (callback) callback(answer);
    };
    BackendClient::Call("SendAccountRecoveryEmail", FieldsFor(email).EndObject().Text(), answered);
}

void MobileAccounts::RetrievePlayFabAccountInfo(PlayFabAccountRetrievalCallback callback) {
    BackendClient::Call("GetAccountInfo", "{}", [callback = std::move(callback)](const BackendAnswer& answer) {
        if (answer.error) Log::Warning("[Debugger] PlayFab failed to retrieve account info: {}", answer.error->message);
        const Json info = answer.result["AccountInfo"];
        // The account's own address replaces whatever was stored as such, including the player's
        // name from a Game Center login. A failed query forgets both.
        ReportLatestAuthenticatedPlayFabAccount(info["PlayFabId"].Text(), info["PrivateInfo"]["Email"].Text());
        if (callback) callback(answer);
    });
}

// --- Game Center

void MobileAccounts::AttemptGameCenterAuthentication(PlayFabAuthenticationCallback callback) {
    const std::string player = GameCenter::current->LocalPlayerID();
    if (player.empty()) {
        Log::Warning("[ServiceMobile] No local Game Center account for upload!");
        // Here the callback runs before this method returns, whereas a signature is answered
        // through a callback of its own.
        return callback(NoGameCenter("Nobody is signed in to Game Center"));
    }
    GameCenter::current->GenerateIdentityVerificationSignature(
        [player, callback](const GameCenter::Signature& signature, const GameCenter::Failure& failure) {
            if (!failure) return LoginWithSignature(player, signature, callback);
            Log::Warning("[ServiceMobile] Failed to create Game Center verification signature: {}", failure->message);
            callback(NoGameCenter(failure->message));
        });
}

void MobileAccounts::SetupMobileGameCenterAuthenticationHandler() {
    // `IsUsed` is asked before `current` is touched. When this returns, the stored account stays
    // as it was.
    if (!GameCenter::IsUsed() || GameCenter::current->LocalPlayerID().empty()) return;
    AttemptGameCenterAuthentication([](const BackendAnswer& answer) {
        // Game Center gives no e-mail address, so the player's name takes its place. After a
        // failure the id is empty and the latest account is forgotten.
        ReportLatestAuthenticatedPlayFabAccount(answer.result["PlayFabId"].Text(),
                                                GameCenter::current->LocalPlayerName());
    });
}
