/*
 * Keeps stories that are to be replaced as files in a folder of their own, unless the same content
 * is already in a slot or in that folder. Keep writes a story from memory and Take moves a file
 * in; both ask IsThere first and get a free name from NewFile. True means that nothing more needs
 * keeping, not that a file was added.
 */
#include "game/online/core/KeptStories.h"

#include <unistd.h>

#include <ctime>
#include <filesystem>

#include "engine/core/Log.h"
#include "game/online/core/CloudBlob.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/SaveData.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* Ending = ".dat";

Files::Path Folder() {
    return Files::PersistentFolder() / "replaced-stories";
}

bool Holds(const Files::Path& file, const std::string& content) {
    const auto bytes = Files::Read(file);
    return bytes && SaveData::ContentOf(*bytes) == content;
}

// In a slot, or among those that are kept, whatever name its player has given to it since.
bool IsThere(const std::string& story) {
    const std::string content = SaveData::ContentOf(story);
    // A story without content counts as there, so Keep writes nothing and Take removes the file.
    if (content.empty()) return true;
    for (int32_t slot = 1; slot <= static_cast<int32_t>(CloudBlob::CountOfSlots); ++slot) {
        if (Holds(SlotFiles::PathOf(slot), content)) return true;
    }
    // With the error code, a folder that doesn't exist ends the search instead of throwing.
    std::error_code error;
    for (fs::directory_iterator file(Folder(), error), end; !error && file != end; file.increment(error)) {
        if (file->path().extension() == Ending && Holds(file->path(), content)) return true;
    }
    return false;
}

// With the time and the page in its name, so that players know which one it is.
Files::Path NewFile(size_t page) {
    KeptStories::HasFolder();
    Files::RemoveLeftovers(Folder());
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    char time[32] = "";
    if (localtime_r(&now, &local) != nullptr) std::strftime(time, sizeof time, "%Y-%m-%d-%H%M%S", &local);
    const std::string name = (Folder() / time).string() + "-page-" + std::to_string(page);
    Files::Path file = name + Ending;
    // A second file for the same second and page gets "-2" before the ending, the next "-3", so
    // none is overwritten.
    for (int number = 2; Files::Exists(file); ++number) file = name + "-" + std::to_string(number) + Ending;
    return file;
}

}  // namespace

bool KeptStories::HasFolder() {
    std::error_code error;
    fs::create_directory(Folder(), error);
    // The error above is ignored, as this check decides: the folder must be there and be writable.
    return access((Folder() / ".").c_str(), W_OK) == 0;
}

bool KeptStories::Keep(size_t page, const std::string& story) {
    if (IsThere(story)) return true;
    const std::string reason = Files::ReplaceWith(NewFile(page), story);
    if (!reason.empty()) Log::Error("[ServiceMobile] [Cloud] A replaced story can't be kept: {}", reason);
    return reason.empty();
}

bool KeptStories::Take(size_t page, const Files::Path& file) {
    const auto story = Files::Read(file);
    // `file` must be neither a slot's own file nor one in the folder: IsThere would find the file
    // itself, and it would be removed.
    if (story && IsThere(*story)) return Files::Remove(file);
    std::error_code error;
    // A file that couldn't be read is moved as well. If the move fails, it stays where it was.
    fs::rename(file, NewFile(page), error);
    if (error) Log::Error("[ServiceMobile] [Cloud] {} can't be kept: {}", file.string(), error.message());
    return !error;
}
