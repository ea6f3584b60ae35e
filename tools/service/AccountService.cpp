#include "tools/service/AccountService.h"

#include <algorithm>

#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "tools/service/Secrets.h"

namespace {

using Reply = AccountService::Reply;

constexpr size_t ShortestPassword = 6, LongestPassword = 100, LongestEmail = 254;
constexpr size_t MostKeys = 10;  // in one request
constexpr size_t IDBytes = 8, SaltBytes = 16, TicketBytes = 32;

struct Refusal {
    int32_t code;
    const char* name;
    const char* message;
    int32_t status = 400;
};
constexpr Refusal InvalidParams{1000, "InvalidParams", "Invalid input parameters"};
constexpr Refusal AccountNotFound{1001, "AccountNotFound", "User not found"};
constexpr Refusal InvalidEmailAddress{1005, "InvalidEmailAddress", "Invalid email address"};
constexpr Refusal EmailAddressNotAvailable{1006, "EmailAddressNotAvailable", "Email address not available"};
constexpr Refusal InvalidPassword{1008, "InvalidPassword", "A password has 6 to 100 characters"};
constexpr Refusal NotAuthenticated{1074, "NotAuthenticated", "This request needs a session", 401};
constexpr Refusal InvalidEmailOrPassword{1142, "InvalidEmailOrPassword", "Invalid email address or password"};
constexpr Refusal DataLengthExceeded{1146, "DataLengthExceeded", "The value is too long"};
constexpr Refusal APINotFound{1355, "APINotFound", "There is no such request", 404};
constexpr Refusal GameCenterFailed{1429, "GameCenterAuthenticationFailed", "Signatures can't be verified here"};

Reply Refuse(const Refusal& refusal) {
    JsonWriter json;
    json.BeginObject().Key("code").Value(refusal.status);
    json.Key("status").Value(refusal.status == 401   ? "Unauthorized"
                             : refusal.status == 404 ? "NotFound"
                                                     : "BadRequest");
    json.Key("error").Value(refusal.name).Key("errorCode").Value(refusal.code);
    return {refusal.status, json.Key("errorMessage").Value(refusal.message).EndObject().Text()};
}

// Its object "data" is still open.
JsonWriter BeginResult() {
    JsonWriter json;
    json.BeginObject().Key("code").Value(200).Key("status").Value("OK").Key("data").BeginObject();
    return json;
}

Reply EndResult(JsonWriter json) {
    return {200, json.EndObject().EndObject().Text()};
}

std::string EmailOf(const Json& fields) {
    return Text::LowerAscii(Text::Trim(fields["Email"].Text()));
}

bool IsEmail(std::string_view email) {
    const size_t at = email.find('@');
    const auto isVisible = [](unsigned char letter) { return letter > ' ' && letter != 0x7f; };
    return email.size() <= LongestEmail && std::ranges::count(email, '@') == 1 && at > 0 &&
           email.find('.', at + 2) < email.size() - 1 && std::ranges::all_of(email, isVisible);
}

}  // namespace

AccountService::AccountService(const std::filesystem::path& folder, size_t largestValue)
    : database_(folder / "accounts.db"), outbox_(folder / "outbox.txt"), largestValue_(largestValue) {
    database_.Run("CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, email TEXT UNIQUE, salt TEXT, hash TEXT)");
    database_.Run("CREATE TABLE IF NOT EXISTS data (account TEXT, key TEXT, value TEXT, PRIMARY KEY (account, key))");
}

Reply AccountService::Answer(std::string_view request, const std::string& ticket, std::string_view body) {
    enum class Who { Anybody, SignedIn };
    struct Route {
        std::string_view name;
        Who who;
        Reply (AccountService::*answer)(const Call&);
    };
    static constexpr Route Routes[] = {
        {"RegisterPlayFabUser", Who::Anybody, &AccountService::Register},
        {"LoginWithEmailAddress", Who::Anybody, &AccountService::Login},
        {"LoginWithGameCenter", Who::Anybody, &AccountService::LoginWithGameCenter},
        {"SendAccountRecoveryEmail", Who::Anybody, &AccountService::SendRecoveryMail},
        {"GetAccountInfo", Who::SignedIn, &AccountService::GetAccountInfo},
        {"GetUserData", Who::SignedIn, &AccountService::GetUserData},
        {"UpdateUserData", Who::SignedIn, &AccountService::UpdateUserData},
    };
    const auto route = std::ranges::find(Routes, request, &Route::name);
    if (route == std::end(Routes)) return Refuse(APINotFound);
    Call call{Json::Parse(body, request)};
    if (!call.fields.IsObject()) return Refuse(InvalidParams);
    if (route->who == Who::SignedIn) {
        const auto session = sessions_.find(ticket);
        if (session == sessions_.end()) return Refuse(NotAuthenticated);
        call.account = session->second;
    } else if (call.fields["TitleId"].Text().empty()) {
        return Refuse(InvalidParams);
    }
    return (this->*route->answer)(call);
}

// --- Accounts

Database::Row AccountService::FindAccount(std::string_view email) {
    const auto rows = database_.Run("SELECT id, salt, hash FROM accounts WHERE email = ?", {email});
    return rows.empty() ? Database::Row() : rows[0];
}

Reply AccountService::BeginSession(const std::string& account) {
    const std::string ticket = Secrets::RandomHex(TicketBytes);
    sessions_[ticket] = account;
    return EndResult(BeginResult().Key("PlayFabId").Value(account).Key("SessionTicket").Value(ticket));
}

Reply AccountService::Register(const Call& call) {
    const std::string email = EmailOf(call.fields);
    const std::string_view password = call.fields["Password"].Text();
    if (email.empty() || password.empty()) return Refuse(InvalidParams);
    if (!IsEmail(email)) return Refuse(InvalidEmailAddress);
    const size_t letters = Text::ToUtf32(password).size();
    if (letters < ShortestPassword || letters > LongestPassword) return Refuse(InvalidPassword);
    if (!FindAccount(email).empty()) return Refuse(EmailAddressNotAvailable);
    const std::string id = Secrets::RandomHex(IDBytes), salt = Secrets::RandomHex(SaltBytes);
    database_.Run("INSERT INTO accounts VALUES (?, ?, ?, ?)", {id, email, salt, Secrets::HashPassword(password, salt)});
    return BeginSession(id);
}

Reply AccountService::Login(const Call& call) {
    const std::string email = EmailOf(call.fields);
    const std::string_view password = call.fields["Password"].Text();
    if (!IsEmail(email) || password.empty()) return Refuse(InvalidParams);
    const Database::Row account = FindAccount(email);
    if (account.empty()) return Refuse(AccountNotFound);
    if (!Secrets::AreEqual(Secrets::HashPassword(password, account[1]), account[2]))
        return Refuse(InvalidEmailOrPassword);
    return BeginSession(account[0]);
}

// Only Apple's keys could tell whether the player is who the request says.
Reply AccountService::LoginWithGameCenter(const Call&) {
    return Refuse(GameCenterFailed);
}

Reply AccountService::SendRecoveryMail(const Call& call) {
    const std::string email = EmailOf(call.fields);
    if (email.empty()) return Refuse(InvalidParams);
    if (!IsEmail(email)) return Refuse(InvalidEmailAddress);
    if (FindAccount(email).empty()) return Refuse(AccountNotFound);
    const std::string mails =
        Files::Read(outbox_).value_or("") + "To " + email + ": you have asked for a new password.\n";
    const std::string reason = Files::ReplaceWith(outbox_, mails, true);
    if (!reason.empty()) throw std::runtime_error(reason);
    return EndResult(BeginResult());
}

Reply AccountService::GetAccountInfo(const Call& call) {
    const auto rows = database_.Run("SELECT email FROM accounts WHERE id = ?", {call.account});
    if (rows.empty()) return Refuse(AccountNotFound);
    JsonWriter json = BeginResult();
    json.Key("AccountInfo").BeginObject().Key("PlayFabId").Value(call.account);
    return EndResult(json.Key("PrivateInfo").BeginObject().Key("Email").Value(rows[0][0]).EndObject().EndObject());
}

// --- Their data

// Without keys, everything.
Reply AccountService::GetUserData(const Call& call) {
    const Json keys = call.fields["Keys"];
    if (keys.Size() > MostKeys) return Refuse(InvalidParams);
    JsonWriter json = BeginResult();
    json.Key("Data").BeginObject();
    for (const Database::Row& row : database_.Run("SELECT key, value FROM data WHERE account = ?", {call.account})) {
        const auto isThis = [&row](const Json& key) { return key.Text() == row[0]; };
        if (keys.Empty() || std::any_of(keys.begin(), keys.end(), isThis))
            json.Key(row[0]).BeginObject().Key("Value").Value(row[1]).EndObject();
    }
    return EndResult(json.EndObject());
}

Reply AccountService::UpdateUserData(const Call& call) {
    const Json data = call.fields["Data"], removed = call.fields["KeysToRemove"];
    if (data.Size() + removed.Size() > MostKeys) return Refuse(InvalidParams);
    for (const auto& [key, value] : data.Members()) {
        if (value.Text().size() > largestValue_) return Refuse(DataLengthExceeded);
    }
    database_.RunAsOne([&] {
        for (const auto& [key, value] : data.Members())
            database_.Run("INSERT OR REPLACE INTO data VALUES (?, ?, ?)", {call.account, key, value.Text()});
        for (const Json& key : removed)
            database_.Run("DELETE FROM data WHERE account = ? AND key = ?", {call.account, key.Text()});
    });
    return EndResult(BeginResult());
}
