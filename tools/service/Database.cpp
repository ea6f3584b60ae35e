#include "tools/service/Database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <memory>
#include <stdexcept>

Database::Database(const std::filesystem::path& file) {
    // SQLite keeps the mode of a file that is there, and gives it to its journal.
    if (const int made = open(file.c_str(), O_CREAT | O_WRONLY | O_CLOEXEC, 0600); made >= 0) close(made);
    if (sqlite3_open(file.c_str(), &handle_) == SQLITE_OK) return;
    const std::string reason = sqlite3_errmsg(handle_);
    sqlite3_close(handle_);
    throw std::runtime_error(file.string() + ": " + reason);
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
        sqlite3_bind_text64(prepared, ++place, value.empty() ? "" : value.data(), value.size(), SQLITE_STATIC,
                            SQLITE_UTF8);
    }
    std::vector<Row> rows;
    int status = SQLITE_OK;
    while ((status = sqlite3_step(prepared)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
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
        Run("COMMIT");
    } catch (...) {
        sqlite3_exec(handle_, "ROLLBACK", nullptr, nullptr, nullptr);  // after some failures it is done already
        throw;
    }
}
