/*
 * Puts a report's gathered text on disk and turns a reason that Files::ReplaceWith gives into a
 * ReportFailure.
 */
#include "tools/reports/Report.h"

#include "engine/core/Files.h"

void Report::Write(const std::string& path) const {
    const Files::Path file(path);
    std::error_code problem;
    // A problem isn't looked at here, because the write below brings its own reason.
    std::filesystem::create_directories(file.parent_path(), problem);
    const std::string reason = Files::ReplaceWith(file, text_);
    if (!reason.empty()) throw ReportFailure(fmt::format("{} can't be written: {}", path, reason));
}
