#include "ZipArchive.h"

#include <physfs.h>

#include <algorithm>
#include <atomic>
#include <optional>

#include "Files.h"
#include "Log.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace {

constexpr size_t MostBytes = size_t{1} << 29;

// Whether a name stays inside its container: "a/b", and not "/a", "a/../b", "a\\b" or a folder's "a/".
bool IsPlain(std::string_view name) {
    if (name.find('\\') != std::string_view::npos) return false;
    while (true) {
        const size_t end = name.find('/');
        const std::string_view piece = name.substr(0, end);
        if (piece.empty() || piece == "." || piece == "..") return false;
        if (end == std::string_view::npos) return true;
        name.remove_prefix(end + 1);
    }
}

size_t ReadShort(ByteReader& reader) {
    const int low = reader.Byte();
    return static_cast<size_t>(low | reader.Byte() << 8);
}

// The part of the file that lists its entries. It ends where the last record begins, which tells its size.
std::optional<std::string_view> FindDirectory(std::string_view zip) {
    constexpr std::string_view EndMark = "PK\5\6";
    constexpr size_t EndSize = 22;
    constexpr size_t MostCommentSize = 0xffff;
    if (zip.size() < EndSize) return std::nullopt;

    const std::string_view tail = zip.substr(zip.size() - std::min(zip.size(), EndSize + MostCommentSize));
    const size_t mark = tail.rfind(EndMark, tail.size() - EndSize);
    if (mark == std::string_view::npos) return std::nullopt;
    const size_t end = zip.size() - tail.size() + mark;
    const auto size = static_cast<uint32_t>(ByteReader(zip.substr(end + 12)).Int());
    if (size > end) return std::nullopt;
    return zip.substr(end - size, size);
}

// The names in a zip file; none when its directory is damaged. Asking PhysicsFS for them takes ten times as long.
std::optional<std::vector<std::string>> ReadNames(std::string_view zip) {
    constexpr int EntryMark = 0x02014b50;
    const auto directory = FindDirectory(zip);
    if (!directory) return std::nullopt;

    std::vector<std::string> names;
    for (ByteReader reader(*directory); reader.Left() > 0;) {
        if (reader.Int() != EntryMark) return std::nullopt;
        reader.Raw(24);
        const size_t nameSize = ReadShort(reader);
        const size_t extraSize = ReadShort(reader);
        const size_t commentSize = ReadShort(reader);
        reader.Raw(12);
        const std::string_view name = reader.Raw(nameSize);
        reader.Raw(extraSize + commentSize);
        if (reader.Failed()) return std::nullopt;
        if (IsPlain(name)) names.emplace_back(name);
    }
    return names;
}

// Zip files are all that PhysicsFS shall take our bytes for.
bool Prepare() {
    if (PHYSFS_init(nullptr) == 0) return false;
    std::vector<std::string> others;
    for (const PHYSFS_ArchiveInfo** type = PHYSFS_supportedArchiveTypes(); *type != nullptr; ++type) {
        if (std::string_view((*type)->extension) != "ZIP") others.emplace_back((*type)->extension);
    }
    for (const std::string& extension : others) PHYSFS_deregisterArchiver(extension.c_str());
    return true;
}

std::string LastReason() {
    const PHYSFS_ErrorCode code = PHYSFS_getLastErrorCode();
    return code == PHYSFS_ERR_OK ? "damaged" : PHYSFS_getErrorByCode(code);
}

// A damaged directory may promise any size, so memory beyond `packSize` is taken only as bytes arrive.
std::optional<std::string> ReadFile(PHYSFS_File* file, size_t packSize) {
    const auto size = static_cast<size_t>(PHYSFS_fileLength(file));
    if (size > MostBytes) return std::nullopt;
    std::string bytes(std::min(size, packSize), '\0');
    size_t filled = 0;
    while (filled < size) {
        if (filled == bytes.size()) bytes.resize(std::min(size, filled * 2));
        const PHYSFS_sint64 count = PHYSFS_readBytes(file, bytes.data() + filled, bytes.size() - filled);
        if (count <= 0) return std::nullopt;
        filled += static_cast<size_t>(count);
    }
    return bytes;
}

}  // namespace

std::shared_ptr<Archive> ZipArchive::Open(const std::filesystem::path& path) {
    const Blob zip = Files::Map(path);
    auto names = zip ? ReadNames(zip.view) : std::nullopt;
    if (!names) {
        Log::Error("[Archive] {} is {}", path.string(), zip ? "damaged, or no zip file" : "missing");
        return nullptr;
    }
    return std::shared_ptr<Archive>(new ZipArchive(path, zip, std::move(*names)));
}

ZipArchive::ZipArchive(const std::filesystem::path& path, Blob zip, std::vector<std::string> names)
    : IndexedArchive(path, std::move(names)), zip_(std::move(zip)) {}

ZipArchive::~ZipArchive() {
    if (isMounted_) PHYSFS_unmount(mount_.c_str());
}

void ZipArchive::Mount() const {
    static std::atomic<int> count{0};
    static const bool isReady = Prepare();
    if (!isReady) return;
    mount_ = "archive-" + std::to_string(count++) + ".zip";
    const char* name = mount_.c_str();
#ifdef __SANITIZE_ADDRESS__
    // The library keeps 128 bytes of every pack that it has mounted.
    const __lsan::ScopedDisabler disabler;
#endif
    isMounted_ = PHYSFS_mountMemory(zip_.view.data(), zip_.Size(), nullptr, name, name, 1) != 0;
}

Blob ZipArchive::ReadEntry(const std::string& name, std::string& reason) const {
    std::call_once(mounting_, [this] { Mount(); });
    PHYSFS_File* file = isMounted_ ? PHYSFS_openRead((mount_ + "/" + name).c_str()) : nullptr;
    auto bytes = file != nullptr ? ReadFile(file, zip_.Size()) : std::nullopt;
    if (!bytes) reason = LastReason();
    if (file != nullptr) PHYSFS_close(file);
    return bytes ? Blob::Of(std::move(*bytes)) : Blob();
}
