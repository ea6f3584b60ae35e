#pragma once

#include <filesystem>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

// One SQLite file, readable by its owner alone. Values are always bound, never written into a statement. Every failure
// throws std::runtime_error, and so does opening a damaged file.
class Database {
  public:
    explicit Database(const std::filesystem::path& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    using Row = std::vector<std::string>;
    // Each "?" takes the next value.
    std::vector<Row> Run(const char* statement, std::initializer_list<std::string_view> values = {});
    // All that the work runs is written as a whole, or not at all when it throws.
    void RunAsOne(const std::function<void()>& work);

  private:
    void Examine(const std::filesystem::path& file);

    sqlite3* handle_ = nullptr;
};
