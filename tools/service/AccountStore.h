#pragma once

#include <ctime>
#include <filesystem>
#include <functional>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "tools/service/Database.h"

// Everything that is written down about accounts. Any thread may ask, and none waits for longer than the disk takes.
// Failures throw std::runtime_error.
class AccountStore {
  public:
    // `mostBytes`: of all that one account keeps.
    AccountStore(const std::filesystem::path& folder, size_t mostBytes);

    struct Account {
        std::string id, email, salt, hash;
    };
    std::optional<Account> Find(std::string_view email);
    std::string EmailOf(std::string_view account);  // empty when there is no such account
    // False when the address has an account already.
    bool Add(const Account& account);
    // Also makes the words void that were waiting to be used.
    void SetPassword(std::string_view account, std::string_view salt, std::string_view hash);

    // A word lets its owner in once, for a day, in place of a forgotten password. It counts only if `tell` doesn't
    // throw.
    void AddWord(std::string_view account, std::string_view hash, const std::function<void()>& tell);
    bool HasWord(std::string_view account);
    // One that the clock, set back since then, puts into the future is not recent.
    bool HasRecentWord(std::string_view account, std::time_t seconds);
    // False when it is not good, or not any more.
    bool UseWord(std::string_view account, std::string_view hash);

    using Entries = std::vector<std::pair<std::string, std::string>>;
    Entries ReadAll(std::string_view account);
    Entries Read(std::string_view account, const std::set<std::string, std::less<>>& keys);
    // Both or neither. False when the account would keep too much.
    bool Change(std::string_view account, const Entries& written, const std::vector<std::string>& removed);

  private:
    std::mutex mutex_;
    Database database_;
    size_t mostBytes_;
};
