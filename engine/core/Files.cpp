#include "engine/core/Files.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <initializer_list>
#include <map>
#include <mutex>

namespace {

constexpr char BesideMark[] = ".new-";

// A file descriptor that closes itself.
class OpenFile {
  public:
    OpenFile(const char* path, int flags, mode_t mode = 0) : number_(open(path, flags | O_CLOEXEC, mode)) {}
    ~OpenFile() { Close(); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    explicit operator bool() const { return number_ >= 0; }
    int Number() const { return number_; }
    bool Close() {
        const int number = number_;
        number_ = -1;
        return number < 0 || close(number) == 0;
    }

  private:
    int number_;
};

std::string Reason() {
    return std::strerror(errno);
}

bool WriteAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        if (count >= 0) {
            bytes.remove_prefix(count);
        } else if (errno != EINTR) {
            return false;
        }
    }
    return true;
}

// A name beside the file that no other writer uses, in this process or another.
std::string NameBeside(const Files::Path& path) {
    static std::atomic<unsigned> count{0};
    std::string name;
    do {
        name = path.string() + BesideMark + std::to_string(getpid()) + "-" + std::to_string(count++);
    } while (access(name.c_str(), F_OK) == 0);  // left by an earlier process with the same id
    return name;
}

// Makes a rename last through a power failure. Some file systems can't sync folders; the new file stands there as well.
void SyncFolderOf(const Files::Path& path) {
    const Files::Path folder = path.has_parent_path() ? path.parent_path() : Files::Path(".");
    const OpenFile file(folder.c_str(), O_RDONLY | O_DIRECTORY);
    if (file) fsync(file.Number());
}

// Empty when the machine names none.
Files::Path DefaultPersistentFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data != nullptr && data[0] == '/') return Files::Path(data) / "lumoran";
    const char* home = std::getenv("HOME");
    if (home != nullptr && home[0] == '/') return Files::Path(home) / ".local/share/lumoran";
    return {};
}

// The first of `names` that lies in the program's folder or, failing that, in the nearest one above it; empty when none
// does.
Files::Path FindAbove(std::initializer_list<const char*> names) {
    std::error_code error;
    Files::Path folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
    for (; !folder.empty(); folder = folder.parent_path()) {
        for (const char* name : names) {
            if (std::filesystem::exists(folder / name, error)) return folder / name;
        }
        if (folder == folder.root_path()) break;
    }
    return {};
}

Files::Path& PersistentPath() {
    static Files::Path path = DefaultPersistentFolder();
    return path;
}

Files::Path& ContentPath() {
    // Beside the program, as a build has it, or where systems keep what installed programs bring along.
    static Files::Path path = FindAbove({"content", "share/lumoran/content"});
    return path;
}

struct MappedFiles {
    std::mutex mutex;
    std::map<void*, size_t> sizes;
};

// Never destroyed: packs in other static objects may outlive it otherwise.
MappedFiles& Mapped() {
    static MappedFiles& mapped = *new MappedFiles;
    return mapped;
}

}  // namespace

std::optional<std::string> Files::Read(const Path& path) {
    const OpenFile file(path.c_str(), O_RDONLY);
    struct stat info;
    if (!file || fstat(file.Number(), &info) != 0) return std::nullopt;

    // One byte more than the file should have: the read that meets the end needs room.
    std::string bytes(static_cast<size_t>(info.st_size) + 1, '\0');
    size_t filled = 0;
    while (true) {
        if (filled == bytes.size()) bytes.resize(bytes.size() * 2);
        const ssize_t count = read(file.Number(), bytes.data() + filled, bytes.size() - filled);
        if (count == 0) break;
        if (count > 0) {
            filled += count;
        } else if (errno != EINTR) {
            return std::nullopt;
        }
    }
    bytes.resize(filled);
    return bytes;
}

Blob Files::Map(const Path& path) {
    const OpenFile file(path.c_str(), O_RDONLY);
    struct stat info;
    if (!file || fstat(file.Number(), &info) != 0 || !S_ISREG(info.st_mode)) return {};
    const auto size = static_cast<size_t>(info.st_size);
    if (size == 0) return Blob::Of("");
    void* memory = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file.Number(), 0);
    if (memory == MAP_FAILED) return {};
    const std::lock_guard lock(Mapped().mutex);
    Mapped().sizes.emplace(memory, size);
    return {{static_cast<const char*>(memory), size}, std::shared_ptr<const void>(memory, [size](const void* mapped) {
                const std::lock_guard lock(Mapped().mutex);
                Mapped().sizes.erase(const_cast<void*>(mapped));
                munmap(const_cast<void*>(mapped), size);
            })};
}

void Files::ForgetMapped() {
    const std::lock_guard lock(Mapped().mutex);
    for (const auto& [memory, size] : Mapped().sizes) madvise(memory, size, MADV_DONTNEED);
}

std::string Files::ReplaceWith(const Path& path, std::string_view bytes, bool isPrivate) {
    const std::string beside = NameBeside(path);
    OpenFile file(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL, isPrivate ? 0600 : 0666);
    if (!file) return Reason();
    if (WriteAll(file.Number(), bytes) && fsync(file.Number()) == 0 && file.Close() &&
        rename(beside.c_str(), path.c_str()) == 0) {
        SyncFolderOf(path);
        return "";
    }
    std::string reason = Reason();
    unlink(beside.c_str());
    return reason;
}

void Files::RemoveLeftovers(const Path& folder) {
    std::error_code error;
    for (std::filesystem::directory_iterator file(folder, error), end; !error && file != end; file.increment(error)) {
        const std::string name = file->path().filename().string();
        const size_t mark = name.rfind(BesideMark);
        const pid_t writer = mark == name.npos ? 0 : std::atoi(name.c_str() + mark + std::strlen(BesideMark));
        if (writer <= 0) continue;
        if (writer == getpid() || (kill(writer, 0) != 0 && errno == ESRCH)) Remove(file->path());
    }
}

bool Files::Exists(const Path& path) {
    struct stat info;
    return stat(path.c_str(), &info) == 0 || (errno != ENOENT && errno != ENOTDIR);
}

bool Files::Remove(const Path& path) {
    return unlink(path.c_str()) == 0 || errno == ENOENT || errno == ENOTDIR;
}

const Files::Path& Files::PersistentFolder() {
    // Checked at every call: a player may have moved the folder away meanwhile.
    std::error_code error;
    std::filesystem::create_directories(PersistentPath(), error);
    return PersistentPath();
}

void Files::SetPersistentFolder(const Path& path) {
    PersistentPath() = path.empty() ? path : std::filesystem::absolute(path);
}

const Files::Path& Files::ContentFolder() {
    return ContentPath();
}

const Files::Path& Files::SourceFolder() {
    static const Path sources = FindAbove({"content/species"});
    static const Path path = sources.empty() ? ContentFolder() : sources.parent_path();
    return path;
}

void Files::SetContentFolder(const Path& path) {
    ContentPath() = std::filesystem::absolute(path);
}
