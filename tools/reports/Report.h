#pragma once

#include <fmt/format.h>

#include <iterator>
#include <stdexcept>
#include <string>
#include <utility>

// What ends a report before its file is written.
class ReportFailure : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
};

// A text that is gathered in memory and written in one piece.
class Report {
  public:
    template <class... Values>
    void Add(fmt::format_string<Values...> format, Values&&... values) {
        fmt::format_to(std::back_inserter(text_), format, std::forward<Values>(values)...);
    }
    // Replaces the file, which lies below the working directory, and makes its folders. Throws a ReportFailure.
    void Write(const std::string& path) const;

  private:
    std::string text_;
};
