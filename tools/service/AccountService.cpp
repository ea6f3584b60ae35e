/*
 * Answers requests about accounts and their data with a status and a JSON text. Answer looks up
 * the request, settles who asks, checks the body and calls one handler. The handlers work on the
 * accounts and entries in store_, the tickets in sessions_ and the tries in pauses_, and return a
 * refusal as an ordinary reply. For a forgotten password, LetterTo makes a word and stores its
 * hash, and LoginWithWord accepts that word in place of the password.
 */
#include "tools/service/AccountService.h"

#include <fmt/chrono.h>

#include <algorithm>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "tools/service/Secrets.h"

namespace {

using Reply = AccountService::Reply;

// Passwords are measured in characters, the email address in bytes.
constexpr size_t ShortestPassword = 6, LongestPassword = 100, LongestEmail = 254;
constexpr size_t MostKeys = 10;  // in one request
// RandomHex writes two digits for a byte, so an ID has 16 digits and a salt 32.
constexpr size_t IDBytes = 8, SaltBytes = 16;
// The constructor multiplies this by the largest value to get the store's limit: with values of up
// to 1000 bytes, the store gets 2000.
constexpr size_t LargestValuesOfAccount = 2;  // as many as large as can be
constexpr std::chrono::minutes LongestPause(15);
constexpr std::time_t SecondsBetweenLetters = 5 * 60;

// A word of a letter has three groups of letters: 3F9A-07BC-D21E.
constexpr size_t GroupsOfWord = 3, LettersOfGroup = 4;

// An answer for a request that fails. The code and the name are for the client's program; the
// status is the reply's own and defaults to 400.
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
constexpr Refusal TooManyTries{1199, "TooManyTries", "Wait a little before the next one", 429};
constexpr Refusal GameCenterFailed{1429, "GameCenterAuthenticationFailed", "Signatures can't be verified here"};

Reply Refuse(const Refusal& refusal) {
    JsonWriter json;
    json.BeginObject().Key("code").Value(refusal.status);
    // The word must fit the number: a status other than these three reads "BadRequest", so a new
    // one needs its own case here.
    json.Key("status").Value(refusal.status == 401   ? "Unauthorized"
                             : refusal.status == 404 ? "NotFound"
                             : refusal.status == 429 ? "TooManyRequests"
                                                     : "BadRequest");
    json.Key("error").Value(refusal.name).Key("errorCode").Value(refusal.code);
    return {refusal.status, json.Key("errorMessage").Value(refusal.message).EndObject().Text()};
}

// Its object "data" is still open.
JsonWriter BeginResult() {
    // Opens two objects, the reply and its "data". EndResult closes just these two, so a handler
    // has to close whatever it opens in between.
    JsonWriter json;
    json.BeginObject().Key("code").Value(200).Key("status").Value("OK").Key("data").BeginObject();
    return json;
}

Reply EndResult(JsonWriter json) {
    return {200, json.EndObject().EndObject().Text()};
}

// Accounts are stored and looked up in this form, so capitals or blanks at the ends don't make a
// second account. WriteLetter brings its argument into the same form.
std::string EmailOf(const Json& fields) {
    return Text::LowerAscii(Text::Trim(fields["Email"].Text()));
}

bool IsEmail(std::string_view email) {
    // With the @ at position 1, the dot is sought from 3 on, so at least one letter stands between
    // them. In a text of five letters a dot at 3 passes, as 3 < 4; in one of four it would be the
    // last letter and fails, as 3 < 3. A missing dot gives npos, which fails too. The count of @
    // is checked first, so an empty text is out before size() - 1 could wrap around.
    const size_t at = email.find('@');
    // Taken as unsigned, bytes above 0x7f count as visible; as a signed char they would be
    // negative and fail.
    const auto isVisible = [](unsigned char letter) { return letter > ' ' && letter != 0x7f; };
    return email.size() <= LongestEmail && std::ranges::count(email, '@') == 1 && at > 0 &&
           email.find('.', at + 2) < email.size() - 1 && std::ranges::all_of(email, isVisible);
}

bool IsPassword(std::string_view password) {
    // Counted in code points, since a letter beyond ASCII takes several bytes in UTF-8.
    const size_t letters = Text::ToUtf32(password).size();
    return letters >= ShortestPassword && letters <= LongestPassword;
}

std::string NewWord() {
    // Six bytes give the twelve digits of three groups.
    std::string word = Secrets::RandomHex(GroupsOfWord * LettersOfGroup / 2);
    // From the back, at 8 and then at 4, so that a dash doesn't shift the place of the next one.
    for (size_t group = GroupsOfWord - 1; group > 0; --group) word.insert(group * LettersOfGroup, 1, '-');
    return word;
}

// As it stands in the letter, however it was typed. Empty for what can't be one.
std::string ReadWord(std::string_view typed) {
    // "3f9a07bcd21e" and "3F9A-07BC-D21E" both become "3F9A07BCD21E". The hash is made from this
    // form, here and in LetterTo.
    const std::string word = Text::Upper(Text::Replace(typed, "-", ""));
    const bool isWord =
        word.size() == GroupsOfWord * LettersOfGroup && word.find_first_not_of("0123456789ABCDEF") == std::string::npos;
    return isWord ? word : "";
}

}  // namespace

AccountService::AccountService(const std::filesystem::path& folder, size_t largestValue)
    : store_(folder, LargestValuesOfAccount * largestValue),
      outbox_(folder / "outbox.txt"),
      largestValue_(largestValue),
      pauses_(LongestPause) {}

// The order of the checks decides which refusal a request gets: an unknown name comes first, then
// a missing session, then a body that doesn't fit. Handlers can therefore rely on fields being an
// object.
Reply AccountService::Answer(std::string_view request, const std::string& ticket, std::string_view body) {
    enum class Who { Anybody, SignedIn };
    struct Route {
        std::string_view name;
        Who who;
        Reply (AccountService::*answer)(const Call&);
    };
    // A new request needs a row here. With SignedIn its handler finds the account in call.account;
    // with Anybody that is empty.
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
    Call call;
    if (route->who == Who::SignedIn) {
        // Whose data is meant follows from the ticket alone, not from anything in the body.
        call.account = sessions_.AccountOf(ticket);
        if (call.account.empty()) return Refuse(NotAuthenticated);
    }
    if (!body.empty()) call.fields = Json::Parse(body, request);
    if (!call.fields.IsObject()) return Refuse(InvalidParams);
    if (route->who == Who::Anybody && call.fields["TitleId"].Text().empty()) return Refuse(InvalidParams);
    return (this->*route->answer)(call);
}

// --- Accounts

Reply AccountService::BeginSession(const std::string& account) {
    const std::string ticket = sessions_.Begin(account);
    return EndResult(BeginResult().Key("PlayFabId").Value(account).Key("SessionTicket").Value(ticket));
}

// The pause is asked about before the password is hashed, so a try that comes too early costs no
// hash and is refused even if the password is right. Tries are kept by email address, so Login and
// Register share the pauses of an account.
AccountService::Verdict AccountService::Check(const AccountStore::Account& account, std::string_view password) {
    if (!pauses_.Begin(account.email)) return Verdict::TooManyTries;
    if (Secrets::AreEqual(Secrets::HashPassword(password, account.salt), account.hash)) {
        pauses_.Forget(account.email);
        return Verdict::Right;
    }
    Log::Warning("[Service] Somebody tried a wrong password for {}", account.email);
    return Verdict::Wrong;
}

// Whoever never heard that he has an account now may try again.
Reply AccountService::Register(const Call& call) {
    const std::string email = EmailOf(call.fields);
    const std::string_view password = call.fields["Password"].Text();
    if (email.empty() || password.empty()) return Refuse(InvalidParams);
    if (!IsEmail(email)) return Refuse(InvalidEmailAddress);
    if (!IsPassword(password)) return Refuse(InvalidPassword);
    auto account = store_.Find(email);
    if (!account) {
        const std::string salt = Secrets::RandomHex(SaltBytes);
        account = {Secrets::RandomHex(IDBytes), email, salt, Secrets::HashPassword(password, salt)};
        // Add can fail although Find has just found nobody, when another request registers the
        // same address in between. The account is then looked up again and treated like one that
        // was there from the start.
        if (store_.Add(*account)) return BeginSession(account->id);
        account = store_.Find(email);
    }
    // A wrong password, a pause and an account that can't be found get the same answer here: the
    // address isn't available.
    if (!account || Check(*account, password) != Verdict::Right) return Refuse(EmailAddressNotAvailable);
    return BeginSession(account->id);
}

Reply AccountService::Login(const Call& call) {
    const std::string email = EmailOf(call.fields);
    const std::string_view password = call.fields["Password"].Text();
    // The password's length isn't checked, as the field may hold a word, a blank and a new
    // password, together more than 100 characters.
    if (!IsEmail(email) || password.empty()) return Refuse(InvalidParams);
    const auto account = store_.Find(email);
    if (!account) return Refuse(AccountNotFound);
    // The word goes first. No reply means that the text isn't a word that works, and it is then
    // checked as an ordinary password.
    if (auto reply = LoginWithWord(*account, password)) return *std::move(reply);
    const Verdict verdict = Check(*account, password);
    if (verdict == Verdict::TooManyTries) return Refuse(TooManyTries);
    return verdict == Verdict::Right ? BeginSession(account->id) : Refuse(InvalidEmailOrPassword);
}

// Only Apple's keys could tell whether the player is who the request says.
Reply AccountService::LoginWithGameCenter(const Call&) {
    return Refuse(GameCenterFailed);
}

// --- Forgotten passwords

// A word can't be guessed, so it also works while others guess the password. Behind it, after a blank, may stand the
// password that its owner wants from now on.
std::optional<Reply> AccountService::LoginWithWord(const AccountStore::Account& account, std::string_view password) {
    // Without a blank, find gives npos, on which the second substr would throw. The smaller value
    // makes the whole text the word and leaves the wanted password empty.
    const size_t blank = std::min(password.find(' '), password.size());
    const std::string word = ReadWord(password.substr(0, blank));
    // An ordinary password of twelve hex digits looks like a word as well. Unless the account has
    // a word waiting, it goes on to the usual check without being hashed here.
    if (word.empty() || !store_.HasWord(account.id)) return std::nullopt;
    const std::string_view wanted = Text::Trim(password.substr(blank));
    // Checked before UseWord, which spends the word: with a wanted password that is too short, the
    // owner can still use the same letter again.
    if (!wanted.empty() && !IsPassword(wanted)) return Refuse(InvalidPassword);
    // The account's ID serves as the salt, just as in LetterTo. Both must stay alike, or no word
    // would match.
    if (!store_.UseWord(account.id, Secrets::HashPassword(word, account.id))) return std::nullopt;
    if (!wanted.empty()) {
        const std::string salt = Secrets::RandomHex(SaltBytes);
        store_.SetPassword(account.id, salt, Secrets::HashPassword(wanted, salt));
        // A new password ends the sessions begun with the old one. This has to come before
        // BeginSession, whose ticket would otherwise end as well.
        sessions_.EndAll(account.id);
    }
    // Earlier wrong tries shouldn't hold up the owner's next login.
    pauses_.Forget(account.email);
    return BeginSession(account.id);
}

// Returns the letter instead of putting it into the outbox, or none where nobody has that address.
std::optional<std::string> AccountService::WriteLetter(std::string_view email) {
    const auto account = store_.Find(Text::LowerAscii(Text::Trim(email)));
    return account ? std::optional(LetterTo(*account, "")) : std::nullopt;
}

// Without an outbox, somebody else takes care of it.
std::string AccountService::LetterTo(const AccountStore::Account& account, const std::filesystem::path& outbox) {
    const std::string word = NewWord();
    const std::string letter = fmt::format(
        "{:%Y-%m-%d %H:%M} UTC, to {}: have you forgotten your password? Sign in with {} in its place: it works once, "
        "within a day. To choose a new password, write it behind that, after a blank.\n",
        fmt::gmtime(std::time(nullptr)), account.email, word);
    // The store gets only the hash, so the word can be read in the letter and nowhere else. The
    // letter is written inside this call, and a write that fails throws out of it.
    store_.AddWord(account.id, Secrets::HashPassword(ReadWord(word), account.id), [&] {
        if (outbox.empty()) return;
        // ReplaceWith takes a whole text, so the letters that are there already are read and
        // written again with the new one behind them. An outbox that can't be read yet counts as
        // empty.
        const std::string reason = Files::ReplaceWith(outbox, Files::Read(outbox).value_or("") + letter, true);
        if (!reason.empty()) throw std::runtime_error(reason);
    });
    return letter;
}

// Whoever asks again soon has his letter already.
Reply AccountService::SendRecoveryMail(const Call& call) {
    const std::string email = EmailOf(call.fields);
    if (email.empty()) return Refuse(InvalidParams);
    if (!IsEmail(email)) return Refuse(InvalidEmailAddress);
    const auto account = store_.Find(email);
    if (!account) return Refuse(InvalidEmailAddress);  // the game has words for that
    // Held over the question and the letter: two requests at once could otherwise both find no
    // recent word and write two letters, or both read the outbox, and one letter would be lost.
    const std::lock_guard lock(lettersMutex_);
    // The reply is the same whether a new letter was written or a recent one still counts.
    if (!store_.HasRecentWord(account->id, SecondsBetweenLetters)) LetterTo(*account, outbox_);
    return EndResult(BeginResult());
}

Reply AccountService::GetAccountInfo(const Call& call) {
    const std::string email = store_.EmailOf(call.account);
    // A session may outlast what the store knows of its account, so the address is checked and not
    // taken for granted.
    if (email.empty()) return Refuse(AccountNotFound);
    JsonWriter json = BeginResult();
    json.Key("AccountInfo").BeginObject().Key("PlayFabId").Value(call.account);
    // Closes "PrivateInfo" and "AccountInfo"; EndResult closes the rest.
    return EndResult(json.Key("PrivateInfo").BeginObject().Key("Email").Value(email).EndObject().EndObject());
}

// --- Their data

// Without keys, everything.
Reply AccountService::GetUserData(const Call& call) {
    const Json keys = call.fields["Keys"];
    if (keys.Size() > MostKeys) return Refuse(InvalidParams);
    // A set, so a key that is asked for twice is read once, though both count towards MostKeys
    // above.
    std::set<std::string, std::less<>> wanted;
    for (const Json& key : keys) wanted.insert(key.String());
    JsonWriter json = BeginResult();
    // This "Data" lies inside the reply's own "data" and needs its own end below.
    json.Key("Data").BeginObject();
    for (const auto& [key, value] : wanted.empty() ? store_.ReadAll(call.account) : store_.Read(call.account, wanted))
        json.Key(key).BeginObject().Key("Value").Value(value).EndObject();
    json.EndObject();
    return EndResult(std::move(json));
}

Reply AccountService::UpdateUserData(const Call& call) {
    const Json data = call.fields["Data"], keys = call.fields["KeysToRemove"];
    // Written and removed keys count together: six and five make 11, which is refused.
    if (data.Size() + keys.Size() > MostKeys) return Refuse(InvalidParams);
    AccountStore::Entries written;
    for (const auto& [key, value] : data.Members()) {
        // Returning from inside the loop is harmless, as nothing is stored before Change: one
        // value that is too long leaves the others unwritten too.
        if (value.Text().size() > largestValue_) return Refuse(DataLengthExceeded);
        written.emplace_back(key, value.Text());
    }
    std::vector<std::string> removed;
    for (const Json& key : keys) removed.push_back(key.String());
    // Each value may fit and the change still be refused; the client gets the same code as for a
    // single long value.
    if (!store_.Change(call.account, written, removed)) return Refuse(DataLengthExceeded);
    return EndResult(BeginResult());
}
