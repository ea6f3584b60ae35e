#include "game/online/core/KeptStories.h"

#include <algorithm>
#include <ctime>
#include <functional>
#include <set>

#include "engine/core/Log.h"
#include "game/online/core/CloudBlob.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/SaveData.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* Unfinished = ".new";

std::string BeginningOf(KeptStories::Of side) {
    return side == KeptStories::Of::Device ? "before-restore-" : "before-upload-";
}

// With the time in its name, so that players know which evening it holds.
Files::Path NewFolder(KeptStories::Of side) {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    char text[32] = "";
    if (localtime_r(&now, &local) != nullptr) std::strftime(text, sizeof text, "%Y-%m-%d-%H%M%S", &local);
    const Files::Path first = Files::PersistentFolder() / (BeginningOf(side) + text);
    Files::Path folder = first;
    for (int number = 2; Files::Exists(folder); ++number) folder = first.string() + "-" + std::to_string(number);
    return folder;
}

bool Fill(const Files::Path& folder, const KeptStories::Put& put) {
    for (int32_t slot = 1; slot <= static_cast<int32_t>(CloudBlob::CountOfSlots); ++slot) {
        if (!put(slot, folder / SlotFiles::PathOf(slot).filename())) return false;
    }
    return true;
}

bool IsUnfinished(const Files::Path& folder) {
    return folder.extension() == Unfinished;
}

// The latest first, however the clock went.
std::vector<Files::Path> ListFolders(KeptStories::Of side, const Files::Path& latest) {
    std::vector<Files::Path> folders;
    std::error_code error;
    for (fs::directory_iterator file(Files::PersistentFolder(), error), end; !error && file != end;
         file.increment(error)) {
        if (file->path().filename().string().starts_with(BeginningOf(side)) && file->path() != latest)
            folders.push_back(file->path());
    }
    std::ranges::sort(folders, std::greater());
    folders.insert(folders.begin(), latest);
    return folders;
}

// What can't be read, perhaps not yet, is like nothing else.
std::string ReadStory(const Files::Path& file) {
    const auto bytes = Files::Read(file);
    return bytes ? SaveData::ContentOf(*bytes) : file.string();
}

std::set<std::string> ReadSlots() {
    std::set<std::string> stories;
    for (int32_t slot = 1; slot <= static_cast<int32_t>(CloudBlob::CountOfSlots); ++slot)
        stories.insert(ReadStory(SlotFiles::PathOf(slot)));
    return stories;
}

// Also those to which players have given other names.
std::set<std::string> ReadFolder(const Files::Path& folder) {
    std::set<std::string> stories;
    std::error_code error;
    for (fs::directory_iterator file(folder, error), end; !error && file != end; file.increment(error))
        stories.insert(ReadStory(file->path()));
    if (error) stories.insert(folder.string());
    return stories;
}

}  // namespace

// It gets its name once it is whole.
std::optional<Files::Path> KeptStories::Keep(Of side, const Put& put) {
    const Files::Path folder = NewFolder(side), unfinished = folder.string() + Unfinished;
    std::error_code error;
    fs::remove_all(unfinished, error);
    fs::create_directory(unfinished, error);
    const bool isFilled = !error && Fill(unfinished, put);
    if (isFilled && fs::is_empty(unfinished, error) && fs::remove(unfinished, error)) return Files::Path();
    if (isFilled) fs::rename(unfinished, folder, error);
    if (isFilled && !error) return folder;
    Log::Error("[ServiceMobile] [Cloud] What is to be replaced can't be kept in {}", folder.string());
    fs::remove_all(unfinished, error);
    return std::nullopt;
}

void KeptStories::ForgetEarlier(Of side, const Files::Path& latest) {
    if (latest.empty()) return;
    std::set<std::string> elsewhere = ReadSlots();
    std::error_code error;
    for (const Files::Path& folder : ListFolders(side, latest)) {
        std::set<std::string> stories = ReadFolder(folder);
        const bool isNeeded = folder == latest || (!IsUnfinished(folder) && !std::ranges::includes(elsewhere, stories));
        if (isNeeded)
            elsewhere.merge(stories);
        else
            fs::remove_all(folder, error);
    }
}

bool KeptStories::Link(const Files::Path& from, const Files::Path& to) {
    std::error_code error;
    fs::create_hard_link(from, to, error);
    if (!error) return true;
    const auto bytes = Files::Read(from);
    return bytes && Files::ReplaceWith(to, *bytes).empty();
}
