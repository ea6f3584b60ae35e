/*
 * Keeps each slot in one file of the persistent folder, for example slot 3 in data-3.dat. Writing
 * and removing require that all claims are held; reading does not.
 */
#include "game/save/format/SlotFiles.h"

#include <sys/stat.h>
#include <utime.h>

#include "engine/core/FileClaim.h"
#include "engine/core/Files.h"

namespace {

// Eight times as much as a game in which everything is owned, seen and beaten.
constexpr uintmax_t LargestSave = 1 << 20;

}  // namespace

std::filesystem::path SlotFiles::PathOf(int32_t slot) {
    return Files::PersistentFolder() / ("data-" + std::to_string(slot) + ".dat");
}

bool SlotFiles::Exists(int32_t slot) {
    return Files::Exists(PathOf(slot));
}

std::string SlotFiles::Write(int32_t slot, std::string_view bytes) {
    // 1048576 bytes still pass. Read has the same limit, so whatever is written here can be read
    // back.
    if (bytes.size() > LargestSave) return "It is larger than any game";
    if (!FileClaim::AreAllHeld()) return "Another window plays with this folder";
    return Files::ReplaceWith(PathOf(slot), bytes);
}

std::optional<std::string> SlotFiles::Read(int32_t slot) {
    // With this, a missing file gives no result instead of an exception.
    std::error_code error;
    const uintmax_t size = std::filesystem::file_size(PathOf(slot), error);
    if (error || size > LargestSave) return std::nullopt;
    return Files::Read(PathOf(slot));
}

bool SlotFiles::Remove(int32_t slot) {
    return FileClaim::AreAllHeld() && Files::Remove(PathOf(slot));
}

int64_t SlotFiles::TimeOf(int32_t slot) {
    struct stat info;
    return stat(PathOf(slot).c_str(), &info) == 0 ? info.st_mtime : 0;
}

void SlotFiles::SetTime(int32_t slot, int64_t time) {
    const utimbuf both{time, time};
    // 0 is what TimeOf answers for an unknown time, and setting it would date the file to 1970.
    if (time > 0) utime(PathOf(slot).c_str(), &both);
}
