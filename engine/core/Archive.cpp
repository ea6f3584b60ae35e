#include "Archive.h"

#include <physfs.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <mutex>
#include <optional>
#include <unordered_map>

#include "Files.h"
#include "Log.h"
#include "Text.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace {

constexpr size_t MostBytes = size_t{1} << 29;

// Hashes and compares names as if they were written in lower case, so that a request needs no copy.
struct FoldedHash {
    using is_transparent = void;
    size_t operator()(std::string_view name) const {
        uint64_t sum = 0xcbf29ce484222325;
        for (const char c : name) {
            sum = (sum ^ static_cast<uint8_t>(c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c)) * 0x100000001b3;
        }
        return sum ^ (sum >> 32);
    }
};
struct FoldedEqual {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return Text::EqualsIgnoringCase(a, b); }
};

// What both kinds of containers share: the table of names. Only what stands in it is ever asked of the machine.
class IndexedArchive : public Archive {
  public:
    const std::string& Name() const override { return name_; }
    bool Has(std::string_view name) const override { return table_.find(name) != table_.end(); }

    Blob Read(std::string_view name) const override {
        const auto found = table_.find(name);
        if (found == table_.end()) return {};
        std::string reason;
        Blob bytes = ReadEntry(entries_[found->second].name, reason);
        if (!bytes) Log::Error("[Archive] {} of \"{}\" can't be read: {}", found->first, name_, reason);
        return bytes;
    }

    std::vector<std::string> List(std::string_view prefix) const override {
        const std::string lower = Text::LowerAscii(prefix);
        std::vector<std::string> names;
        for (auto entry = std::ranges::lower_bound(entries_, lower, {}, &Entry::lowerName);
             entry != entries_.end() && entry->lowerName.starts_with(lower); ++entry) {
            names.push_back(entry->lowerName);
        }
        return names;
    }

  protected:
    // `names` as the container writes them. Of two that differ only in case the first in order counts.
    IndexedArchive(const std::filesystem::path& path, std::vector<std::string> names) : name_(path.stem().string()) {
        entries_.reserve(names.size());
        for (std::string& name : names) {
            std::string lower = Text::LowerAscii(name);
            entries_.push_back({std::move(lower), std::move(name)});
        }
        if (!std::ranges::is_sorted(entries_)) std::ranges::sort(entries_);
        const auto doubles = std::ranges::unique(entries_, {}, &Entry::lowerName);
        entries_.erase(doubles.begin(), doubles.end());

        table_.reserve(entries_.size());
        for (uint32_t i = 0; i < entries_.size(); ++i) table_.emplace(entries_[i].lowerName, i);
    }

    virtual Blob ReadEntry(const std::string& name, std::string& reason) const = 0;

  private:
    struct Entry {
        std::string lowerName;
        std::string name;
        auto operator<=>(const Entry&) const = default;
    };
    std::string name_;
    std::vector<Entry> entries_;
    std::unordered_map<std::string_view, uint32_t, FoldedHash, FoldedEqual> table_;
};

class FolderArchive : public IndexedArchive {
  public:
    static std::shared_ptr<Archive> Open(const std::filesystem::path& path) {
        return std::shared_ptr<Archive>(new FolderArchive(path));
    }

  private:
    explicit FolderArchive(const std::filesystem::path& path) : IndexedArchive(path, FindNames(path)), path_(path) {}

    // Links are left out: they could lead anywhere.
    static std::vector<std::string> FindNames(const std::filesystem::path& path) {
        std::vector<std::string> names;
        std::error_code error;
        for (std::filesystem::recursive_directory_iterator entry(path, error), end; !error && entry != end;
             entry.increment(error)) {
            if (entry->symlink_status(error).type() == std::filesystem::file_type::regular) {
                names.push_back(entry->path().lexically_relative(path).generic_string());
            }
        }
        if (error) Log::Error("[Archive] The folder {} can't be listed: {}", path.string(), error.message());
        return names;
    }

    Blob ReadEntry(const std::string& name, std::string& reason) const override {
        auto bytes = Files::Read(path_ / name);
        if (bytes) return Blob::Of(std::move(*bytes));
        reason = std::strerror(errno);
        return {};
    }

    std::filesystem::path path_;
};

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

// The names in a zip file's directory; none when it is damaged. Asking PhysicsFS for them takes ten times as long.
std::optional<std::vector<std::string>> ReadZipDirectory(std::string_view zip) {
    constexpr std::string_view EndMark = "PK\5\6";
    constexpr int EntryMark = 0x02014b50;
    constexpr size_t EndSize = 22;
    constexpr size_t MostCommentSize = 0xffff;
    const auto readShort = [](ByteReader& reader) {
        const int low = reader.Byte();
        return static_cast<size_t>(low | reader.Byte() << 8);
    };

    if (zip.size() < EndSize) return std::nullopt;
    const std::string_view tail = zip.substr(zip.size() - std::min(zip.size(), EndSize + MostCommentSize));
    const size_t mark = tail.rfind(EndMark, tail.size() - EndSize);
    if (mark == std::string_view::npos) return std::nullopt;
    const size_t end = zip.size() - tail.size() + mark;
    ByteReader last(zip.substr(end + 12));
    const auto size = static_cast<uint32_t>(last.Int());
    if (size > end) return std::nullopt;

    std::vector<std::string> names;
    for (ByteReader reader(zip.substr(end - size, size)); reader.Left() > 0;) {
        if (reader.Int() != EntryMark) return std::nullopt;
        reader.Raw(24);
        const size_t nameSize = readShort(reader);
        const size_t extraSize = readShort(reader);
        const size_t commentSize = readShort(reader);
        reader.Raw(12);
        const std::string_view name = reader.Raw(nameSize);
        reader.Raw(extraSize + commentSize);
        if (reader.Failed()) return std::nullopt;
        if (IsPlain(name)) names.emplace_back(name);
    }
    return names;
}

class ZipArchive : public IndexedArchive {
  public:
    static std::shared_ptr<Archive> Open(const std::filesystem::path& path) {
        const Blob zip = Files::Map(path);
        auto names = zip ? ReadZipDirectory(zip.view) : std::nullopt;
        if (!names) {
            Log::Error("[Archive] {} is {}", path.string(), zip ? "damaged, or no zip file" : "missing");
            return nullptr;
        }
        return std::shared_ptr<Archive>(new ZipArchive(path, zip, std::move(*names)));
    }

    ~ZipArchive() override {
        if (isMounted_) PHYSFS_unmount(mount_.c_str());
    }

  private:
    ZipArchive(const std::filesystem::path& path, Blob zip, std::vector<std::string> names)
        : IndexedArchive(path, std::move(names)), zip_(std::move(zip)) {}

    // PhysicsFS goes through the whole directory when it mounts a pack: that waits until something is read, which
    // mostly happens in the background.
    void Mount() const {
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

    // Zip files are all it shall take our bytes for.
    static bool Prepare() {
        if (PHYSFS_init(nullptr) == 0) return false;
        std::vector<std::string> others;
        for (const PHYSFS_ArchiveInfo** type = PHYSFS_supportedArchiveTypes(); *type != nullptr; ++type) {
            if (std::string_view((*type)->extension) != "ZIP") others.emplace_back((*type)->extension);
        }
        for (const std::string& extension : others) PHYSFS_deregisterArchiver(extension.c_str());
        return true;
    }

    Blob ReadEntry(const std::string& name, std::string& reason) const override {
        std::call_once(mounting_, [this] { Mount(); });
        PHYSFS_File* file = isMounted_ ? PHYSFS_openRead((mount_ + "/" + name).c_str()) : nullptr;
        Blob bytes = file != nullptr ? ReadFile(file) : Blob();
        if (!bytes) {
            const char* message = PHYSFS_getErrorByCode(PHYSFS_getLastErrorCode());
            reason = message != nullptr ? message : "damaged";
        }
        if (file != nullptr) PHYSFS_close(file);
        return bytes;
    }

    // A damaged directory may promise any size, so memory beyond the pack's own size is taken only as bytes arrive.
    Blob ReadFile(PHYSFS_File* file) const {
        const auto size = static_cast<size_t>(PHYSFS_fileLength(file));
        if (size > MostBytes) return {};
        std::string bytes(std::min(size, zip_.Size()), '\0');
        size_t filled = 0;
        while (filled < size) {
            if (filled == bytes.size()) bytes.resize(std::min(size, filled * 2));
            const PHYSFS_sint64 count = PHYSFS_readBytes(file, bytes.data() + filled, bytes.size() - filled);
            if (count <= 0) return {};
            filled += static_cast<size_t>(count);
        }
        return Blob::Of(std::move(bytes));
    }

    Blob zip_;
    mutable std::once_flag mounting_;
    mutable std::string mount_;
    mutable bool isMounted_ = false;
};

}  // namespace

std::shared_ptr<Archive> Archive::Open(const std::filesystem::path& path) {
    std::error_code error;
    return std::filesystem::is_directory(path, error) ? FolderArchive::Open(path) : ZipArchive::Open(path);
}
