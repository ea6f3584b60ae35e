#include "game/online/core/KeptStories.h"

#include <ctime>

#include "engine/core/Log.h"
#include "game/online/core/CloudBlob.h"
#include "game/save/format/SlotFiles.h"

namespace {

namespace fs = std::filesystem;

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

}  // namespace

// It gets its name once it is whole.
std::optional<Files::Path> KeptStories::Keep(Of side, const Put& put) {
    const Files::Path folder = NewFolder(side), unfinished = folder.string() + ".new";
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

void KeptStories::ForgetAllBut(Of side, const Files::Path& folder) {
    if (folder.empty()) return;
    std::error_code error;
    std::vector<Files::Path> earlier;
    for (fs::directory_iterator file(Files::PersistentFolder(), error), end; !error && file != end;
         file.increment(error)) {
        const std::string name = file->path().filename().string();
        if (name.starts_with(BeginningOf(side)) && name != folder.filename()) earlier.push_back(file->path());
    }
    for (const Files::Path& path : earlier) fs::remove_all(path, error);
}

bool KeptStories::Link(const Files::Path& from, const Files::Path& to) {
    std::error_code error;
    fs::create_hard_link(from, to, error);
    if (!error) return true;
    const auto bytes = Files::Read(from);
    return bytes && Files::ReplaceWith(to, *bytes).empty();
}
