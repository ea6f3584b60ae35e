/*
 * Gives each source a sum that follows its contents, and remembers the sums of files between runs.
 * The constructor loads them from a text file, Of looks up a file or mixes a folder's files into
 * one sum, and Save, called last, writes back those that were asked for. The lookups change known_
 * without a lock, so they must not run side by side.
 */
#include "tools/builder/SourceSums.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <vector>

#include "engine/core/Digest.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"

namespace {

// Text that doesn't begin with a number gives 0; as a sum, that makes OfFile read the source
// again.
template <class Number>
Number Read(const std::string& text, int base) {
    Number number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number, base);
    return number;
}

}  // namespace

SourceSums::SourceSums(std::filesystem::path memory) : memory_(std::move(memory)) {
    for (const std::string& line : Text::Split(Files::Read(memory_).value_or(""), '\n')) {
        const auto words = Text::Split(line, '\t');
        if (words.size() != 4) continue;
        known_[words[3]] = {Read<uint64_t>(words[0], 10), Read<int64_t>(words[1], 10), Read<uint64_t>(words[2], 16)};
    }
}

void SourceSums::Save() const {
    std::string text;
    for (const auto& [name, known] : known_) {
        // Entries nobody asked for in this run are dropped, so deleted sources don't pile up.
        if (known.isUsed) text += fmt::format("{}\t{}\t{:x}\t{}\n", known.size, known.time, known.sum, name);
    }
    if (Files::Read(memory_) != text) Files::ReplaceWith(memory_, text);
}

uint64_t SourceSums::OfFile(const std::filesystem::path& file) {
    std::error_code problem;
    const uint64_t size = std::filesystem::file_size(file, problem);
    if (problem) return 0;
    const int64_t time = std::filesystem::last_write_time(file, problem).time_since_epoch().count();
    Known& known = known_[file.string()];
    // Once used, a sum holds for the rest of the run, even if the file changes meanwhile. The
    // lowest bit is set because 0 stands for a missing file.
    if (!known.isUsed && (known.size != size || known.time != time || known.sum == 0)) {
        known = {size, time, Digest::Fast(Files::Map(file).view, 1) | 1};
    }
    known.isUsed = true;
    return known.sum;
}

uint64_t SourceSums::Of(const std::filesystem::path& source) {
    std::error_code problem;
    if (!std::filesystem::is_directory(source, problem)) return OfFile(source);
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source, problem)) {
        if (entry.is_regular_file(problem)) files.push_back(entry.path());
    }
    // Folders are listed in no fixed order, and the sum depends on it.
    std::sort(files.begin(), files.end());
    uint64_t sum = 1;
    for (const auto& file : files) {
        // The relative path makes a renaming count, but not the place of the checkout. An empty
        // folder keeps the 1.
        sum = Digest::Fast(fmt::format("{} {:x}", file.lexically_relative(source).string(), OfFile(file)), sum);
    }
    return sum;
}
