/*
 * Keeps a container's names sorted in lower case, with a hash table over them, and answers
 * look-ups in any case. A read goes from the table to the entry, and from there to the derived
 * class with the original spelling and place. Both are filled in the constructor and not changed
 * afterwards.
 */
#include "engine/core/IndexedArchive.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/QuickPicture.h"
#include "engine/core/Text.h"

IndexedArchive::IndexedArchive(const std::filesystem::path& path, std::vector<std::string> names)
    : name_(path.stem().string()) {
    entries_.reserve(names.size());
    for (std::string& name : names) {
        std::string lower = Text::LowerAscii(name);
        // The size before the push is the name's place in `names`, which has to be kept because
        // sorting moves the entries.
        entries_.push_back({std::move(lower), std::move(name), static_cast<uint32_t>(entries_.size())});
    }
    if (!std::ranges::is_sorted(entries_)) std::ranges::sort(entries_);
    const auto isDouble = [](const Entry& a, const Entry& b) { return a.lowerName == b.lowerName; };
    entries_.erase(std::unique(entries_.begin(), entries_.end(), isDouble), entries_.end());

    table_.reserve(entries_.size());
    // The keys are views into `entries_`, so this must wait until sorting and erasing are done.
    for (uint32_t i = 0; i < entries_.size(); ++i) table_.emplace(entries_[i].lowerName, i);
}

Blob IndexedArchive::ReadAsKept(std::string_view name) const {
    const auto found = table_.find(name);
    if (found == table_.end()) return {};
    const Entry& entry = entries_[found->second];
    std::string reason;
    Blob bytes = ReadEntry(entry.name, entry.place, reason);
    if (!bytes) Log::Error("[Archive] {} of \"{}\" can't be read: {}", found->first, name_, reason);
    return bytes;
}

Blob IndexedArchive::Read(std::string_view name) const {
    Blob bytes = ReadAsKept(name);
    const std::string_view original = QuickPicture::OriginalOf(bytes.view);
    if (original.empty()) return bytes;
    Blob picture = ReadAsKept(original);
    // The original is fetched as it is kept, so a reference inside it would not be followed in
    // turn.
    return QuickPicture::HasOwnColors(bytes.view) ? Blob::Of(QuickPicture::Join(bytes.view, picture.view)) : picture;
}

std::vector<std::string> IndexedArchive::List(std::string_view prefix) const {
    const std::string lower = Text::LowerAscii(prefix);
    std::vector<std::string> names;
    // Sorted names with one beginning stand in a row, so the first that differs ends the list. An
    // empty prefix lists everything.
    for (auto entry = std::ranges::lower_bound(entries_, lower, {}, &Entry::lowerName);
         entry != entries_.end() && entry->lowerName.starts_with(lower); ++entry) {
        names.push_back(entry->lowerName);
    }
    return names;
}

size_t IndexedArchive::FoldedHash::operator()(std::string_view name) const {
    uint64_t sum = 0xcbf29ce484222325;
    for (const char c : name) {
        sum = (sum ^ static_cast<uint8_t>(c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c)) * 0x100000001b3;
    }
    return sum ^ (sum >> 32);
}

bool IndexedArchive::FoldedEqual::operator()(std::string_view a, std::string_view b) const {
    return Text::EqualsIgnoringCase(a, b);
}
