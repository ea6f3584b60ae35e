#pragma once

#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "tools/service/AccountStore.h"
#include "tools/service/Pauses.h"
#include "tools/service/Sessions.h"

// Accounts and the data that each of them keeps, in the form of the account backend's client requests. Any thread may
// ask, and passwords are hashed on all of them at once. No mail leaves the machine: it is appended to outbox.txt.
class AccountService {
  public:
    AccountService(const std::filesystem::path& folder, size_t largestValue);

    struct Reply {
        int status = 0;
        std::string body;
    };
    Reply Answer(std::string_view request, const std::string& ticket, std::string_view body);
    bool HasSession(const std::string& ticket) const { return !sessions_.AccountOf(ticket).empty(); }

    // A letter with a word that lets its owner in once, whatever he has forgotten. None when there is no such account.
    std::optional<std::string> WriteLetter(std::string_view email);

  private:
    struct Call {
        Json fields;
        std::string account;  // of the ticket, for requests that need one
    };
    Reply Register(const Call& call);
    Reply Login(const Call& call);
    Reply LoginWithGameCenter(const Call& call);
    Reply SendRecoveryMail(const Call& call);
    Reply GetAccountInfo(const Call& call);
    Reply GetUserData(const Call& call);
    Reply UpdateUserData(const Call& call);

    enum class Verdict { Right, Wrong, TooManyTries };
    Verdict Check(const AccountStore::Account& account, std::string_view password);
    // None when the password doesn't begin with a word of a letter.
    std::optional<Reply> LoginWithWord(const AccountStore::Account& account, std::string_view password);
    std::string LetterTo(const AccountStore::Account& account, const std::filesystem::path& outbox);

    Reply BeginSession(const std::string& account);

    AccountStore store_;
    std::filesystem::path outbox_;
    size_t largestValue_;
    Pauses pauses_;            // for each address
    std::mutex lettersMutex_;  // one is written at a time
    Sessions sessions_;
};
