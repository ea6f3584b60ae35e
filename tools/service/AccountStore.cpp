/*
 * Keeps accounts, their entries and their one-use words in three tables of one SQLite file. The
 * public methods hold mutex_ while they use the database: they share one connection, and a
 * statement of another thread would otherwise fall into an open transaction. Work of several
 * statements that belong together goes through RunAsOne, where an exception undoes it. A word ends
 * when UseWord or SetPassword deletes it, or when it is a day old.
 */
#include "tools/service/AccountStore.h"

#include "engine/core/Numbers.h"

namespace {

constexpr std::time_t LifeOfWord = 24 * 60 * 60;

// What the disk needs for an entry besides its texts, so that many small ones can't fill it either.
constexpr const char* BytesOfEntries =
    "SELECT SUM(LENGTH(CAST(key AS BLOB)) + LENGTH(CAST(value AS BLOB)) + 100) FROM data WHERE account = ?";

// A word with exactly this time is over: AddWord deletes up to and including it, UseWord wants a
// later one. It is text because Run binds nothing else; the INTEGER column makes SQLite compare it
// as a number.
std::string OldestWord() {
    return std::to_string(std::time(nullptr) - LifeOfWord);
}

// Thrown within the transaction of Change, so that RunAsOne rolls back. It is no std::exception,
// which keeps it apart from failures of the database.
struct TooMuch {};

}  // namespace

AccountStore::AccountStore(const std::filesystem::path& folder, size_t mostBytes)
    : database_(folder / "accounts.db"), mostBytes_(mostBytes) {
    database_.Run("CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, email TEXT UNIQUE, salt TEXT, hash TEXT)");
    database_.Run("CREATE TABLE IF NOT EXISTS data (account TEXT, key TEXT, value TEXT, PRIMARY KEY (account, key))");
    database_.Run("CREATE TABLE IF NOT EXISTS words (account TEXT, hash TEXT, time INTEGER)");
}

std::optional<AccountStore::Account> AccountStore::Find(std::string_view email) {
    const std::lock_guard lock(mutex_);
    const auto rows = database_.Run("SELECT id, email, salt, hash FROM accounts WHERE email = ?", {email});
    if (rows.empty()) return std::nullopt;
    return Account{rows[0][0], rows[0][1], rows[0][2], rows[0][3]};
}

std::string AccountStore::EmailOf(std::string_view account) {
    const std::lock_guard lock(mutex_);
    const auto rows = database_.Run("SELECT email FROM accounts WHERE id = ?", {account});
    return rows.empty() ? "" : rows[0][0];
}

bool AccountStore::Add(const Account& account) {
    const std::lock_guard lock(mutex_);
    // A row comes back only when one was inserted, so an address that is taken gives none. An id
    // that is taken throws instead.
    return !database_
                .Run("INSERT INTO accounts VALUES (?, ?, ?, ?) ON CONFLICT (email) DO NOTHING RETURNING id",
                     {account.id, account.email, account.salt, account.hash})
                .empty();
}

void AccountStore::SetPassword(std::string_view account, std::string_view salt, std::string_view hash) {
    const std::lock_guard lock(mutex_);
    database_.RunAsOne([&] {
        database_.Run("UPDATE accounts SET salt = ?, hash = ? WHERE id = ?", {salt, hash, account});
        database_.Run("DELETE FROM words WHERE account = ?", {account});
    });
}

// --- Words for one use

void AccountStore::AddWord(std::string_view account, std::string_view hash, const std::function<void()>& tell) {
    // Held during `tell` too, which therefore must not call this store: one thread can't take the
    // mutex twice.
    const std::lock_guard lock(mutex_);
    database_.RunAsOne([&] {
        database_.Run("DELETE FROM words WHERE time <= ?", {OldestWord()});
        database_.Run("INSERT INTO words VALUES (?, ?, ?)", {account, hash, std::to_string(std::time(nullptr))});
        tell();
    });
}

bool AccountStore::HasWord(std::string_view account) {
    const std::lock_guard lock(mutex_);
    return !database_.Run("SELECT 1 FROM words WHERE account = ?", {account}).empty();
}

bool AccountStore::HasRecentWord(std::string_view account, std::time_t seconds) {
    const std::time_t now = std::time(nullptr);
    const std::lock_guard lock(mutex_);
    // With 60 seconds at a time of 1000, words from 941 to 1000 count, and 940 and 1001 don't.
    return !database_
                .Run("SELECT 1 FROM words WHERE account = ? AND time > ? AND time <= ?",
                     {account, std::to_string(now - seconds), std::to_string(now)})
                .empty();
}

bool AccountStore::UseWord(std::string_view account, std::string_view hash) {
    const std::lock_guard lock(mutex_);
    // Test and removal are one statement, so a word can't be good for two callers.
    return !database_
                .Run("DELETE FROM words WHERE account = ? AND hash = ? AND time > ? RETURNING account",
                     {account, hash, OldestWord()})
                .empty();
}

// --- What they keep

AccountStore::Entries AccountStore::ReadAll(std::string_view account) {
    const std::lock_guard lock(mutex_);
    Entries entries;
    for (Database::Row& row : database_.Run("SELECT key, value FROM data WHERE account = ?", {account}))
        entries.emplace_back(std::move(row[0]), std::move(row[1]));
    return entries;
}

AccountStore::Entries AccountStore::Read(std::string_view account, const std::set<std::string, std::less<>>& keys) {
    const std::lock_guard lock(mutex_);
    Entries entries;
    for (const std::string& key : keys) {
        for (Database::Row& row : database_.Run("SELECT value FROM data WHERE account = ? AND key = ?", {account, key}))
            entries.emplace_back(key, std::move(row[0]));
    }
    return entries;
}

bool AccountStore::Change(std::string_view account, const Entries& written, const std::vector<std::string>& removed) {
    const std::lock_guard lock(mutex_);
    try {
        database_.RunAsOne([&] {
            for (const auto& [key, value] : written)
                database_.Run("INSERT OR REPLACE INTO data VALUES (?, ?, ?)", {account, key, value});
            for (const std::string& key : removed)
                database_.Run("DELETE FROM data WHERE account = ? AND key = ?", {account, key});
            // Removing alone can't add to the sum, so an account that is over the limit may still
            // remove.
            if (written.empty()) return;
            // Measured after the changes, so that a replaced value doesn't count beside the new
            // one. A key of 4 bytes with a value of 96 makes 200.
            const auto kept = Numbers::ParseLong(database_.Run(BytesOfEntries, {account}).at(0).at(0));
            if (kept.value_or(0) > static_cast<int64_t>(mostBytes_)) throw TooMuch();
        });
        return true;
    } catch (const TooMuch&) {
        return false;
    }
}
