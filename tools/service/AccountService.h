#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "tools/service/Database.h"

// Accounts and the data that each of them keeps, in the form of the account backend's client requests. Sessions live in
// memory, so a restart signs everybody out. No mail leaves the machine: it is appended to outbox.txt.
class AccountService {
  public:
    AccountService(const std::filesystem::path& folder, size_t largestValue);

    struct Reply {
        int status = 0;
        std::string body;
    };
    Reply Answer(std::string_view request, const std::string& ticket, std::string_view body);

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

    // Its id, salt and hash; empty when there is none.
    Database::Row FindAccount(std::string_view email);
    Reply BeginSession(const std::string& account);

    Database database_;
    std::filesystem::path outbox_;
    size_t largestValue_;
    std::map<std::string, std::string> sessions_;  // accounts by ticket
};
