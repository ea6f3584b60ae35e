/*
 * Wraps one SQLite connection. Opening checks the file with Examine before anybody can use it;
 * afterwards Run carries out one statement, with text going in and coming out, and RunAsOne puts
 * several into one transaction. The transaction belongs to the connection and there is no lock
 * here, so threads that share an object must take turns themselves.
 */
#include "tools/service/Database.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sqlite3.h>
#include <unistd.h>

#include <memory>
#include <stdexcept>

#include "engine/core/Text.h"

namespace {

// While another program writes.
constexpr int MillisecondsOfPatience = 5000;

}  // namespace

Database::Database(const std::filesystem::path& file) {
    // SQLite keeps the mode of a file that is there, and gives it to its journal.
    if (const int made = open(file.c_str(), O_CREAT | O_WRONLY | O_CLOEXEC, 0600); made >= 0) close(made);
    try {
        if (sqlite3_open(file.c_str(), &handle_) != SQLITE_OK)
            throw std::runtime_error(file.string() + ": " + sqlite3_errmsg(handle_));
        sqlite3_busy_timeout(handle_, MillisecondsOfPatience);
        Examine(file);
    } catch (...) {
        // The destructor doesn't run when the constructor throws.
        sqlite3_close(handle_);
        throw;
    }
}

// A damaged page shows only when somebody needs it, and what is written until then makes the damage worse.
void Database::Examine(const std::filesystem::path& file) {
    std::string finding;
    try {
        finding = Run("PRAGMA integrity_check(1)").at(0).at(0);
    } catch (const std::exception& exception) {
        finding = exception.what();
        const int code = sqlite3_errcode(handle_);
        // Other errors, such as a file that stays locked, are no damage and must not lead to the
        // advice below.
        if (code != SQLITE_CORRUPT && code != SQLITE_NOTADB) throw std::runtime_error(file.string() + ": " + finding);
    }
    if (finding == "ok") return;
    throw std::runtime_error(
        fmt::format("{} is damaged ({}). Put a copy of it in its place, or save what can be read: "
                    "sqlite3 {} .recover | sqlite3 rescued.db, then give rescued.db its name",
                    file.string(), Text::Split(finding, '\n').back(), file.filename().string()));
}

Database::~Database() {
    sqlite3_close(handle_);
}

std::vector<Database::Row> Database::Run(const char* statement, std::initializer_list<std::string_view> values) {
    sqlite3_stmt* prepared = nullptr;
    if (sqlite3_prepare_v2(handle_, statement, -1, &prepared, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(handle_));
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(prepared, sqlite3_finalize);
    int place = 0;
    for (const std::string_view value : values) {
        // SQLite makes no copy of the text, so the values must live until the statement is
        // finalized. An empty view may hold a null pointer, which would be bound as NULL instead
        // of an empty text.
        sqlite3_bind_text64(prepared, ++place, value.empty() ? "" : value.data(), value.size(), SQLITE_STATIC,
                            SQLITE_UTF8);
    }
    std::vector<Row> rows;
    int status = SQLITE_OK;
    while ((status = sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
            // Asked for before the length, which then is that of the UTF-8 text. NULL becomes an
            // empty string.
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
            row.emplace_back(text ? text : "", static_cast<size_t>(sqlite3_column_bytes(prepared, column)));
        }
    }
    if (status != SQLITE_DONE) throw std::runtime_error(sqlite3_errmsg(handle_));
    return rows;
}

void Database::RunAsOne(const std::function<void()>& work) {
    Run("BEGIN");
    try {
        work();
        // Within the try, so that a failing COMMIT is rolled back too.
        Run("COMMIT");
    } catch (...) {
        // Not through Run, which could throw and replace the exception under way.
        sqlite3_exec(handle_, "ROLLBACK", nullptr, nullptr, nullptr);  // after some failures it is done already
        throw;
    }
}
