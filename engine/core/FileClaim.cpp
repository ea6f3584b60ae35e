#include "engine/core/FileClaim.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <utility>
#include <vector>

namespace {

constexpr int CallSignal = SIGUSR1;
volatile std::sig_atomic_t wasCalled = 0;

std::vector<FileClaim*>& AllClaims() {
    static auto& claims = *new std::vector<FileClaim*>;  // static objects have some
    return claims;
}

int Open(const Files::Path& mark) {
    return open(mark.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
}

// The first byte stands for the claim, and from the third one on each for a number that can be told. None has to exist.
constexpr off_t ByteOfZero = 1;

struct flock Bytes(off_t first, off_t count) {
    struct flock range = {};
    range.l_type = F_WRLCK;
    range.l_whence = SEEK_SET;
    range.l_start = first;
    range.l_len = count;
    return range;
}

bool IsTaken(int file) {
    struct flock claim = Bytes(0, 1);
    return file >= 0 && fcntl(file, F_SETLK, &claim) != 0 && (errno == EACCES || errno == EAGAIN);
}

bool IsSameFile(int file, const Files::Path& path) {
    struct stat held, found;
    return fstat(file, &held) == 0 && stat(path.c_str(), &found) == 0 && held.st_dev == found.st_dev &&
           held.st_ino == found.st_ino;
}

// What another program has locked of these bytes. One on another machine, which shares the folder, has no number here.
struct flock FindOther(int file, struct flock range) {
    const bool isFound = file >= 0 && fcntl(file, F_GETLK, &range) == 0 && range.l_type != F_UNLCK && range.l_pid > 0;
    return isFound ? range : (struct flock){};
}

}  // namespace

// Whoever has a claim can be called, so this program listens before it has one: unheard, the call would end it.
FileClaim::FileClaim(Files::Path mark) : mark_(std::move(mark)), file_(Open(mark_)) {
    std::signal(CallSignal, [](int) { wasCalled = 1; });
    isElsewhere_ = IsTaken(file_);
    AllClaims().push_back(this);
}

FileClaim::~FileClaim() {
    std::erase(AllClaims(), this);
    if (file_ >= 0) close(file_);
}

bool FileClaim::Holds() {
    if (isElsewhere_ || file_ < 0 || IsSameFile(file_, mark_)) return !isElsewhere_;
    const int file = Open(mark_);
    const bool isTaken = IsTaken(file);
    if (file >= 0) close(isTaken ? file : std::exchange(file_, file));
    return !isTaken;
}

bool FileClaim::AreAllHeld() {
    return std::ranges::all_of(AllClaims(), &FileClaim::Holds);
}

void FileClaim::Tell(int32_t number) const {
    struct flock told = Bytes(ByteOfZero + number, 1);
    if (file_ >= 0) fcntl(file_, F_SETLK, &told);
}

int32_t FileClaim::Heard() const {
    const off_t found = FindOther(file_, Bytes(ByteOfZero + 1, INT32_MAX)).l_start;
    return found > ByteOfZero ? static_cast<int32_t>(found - ByteOfZero) : 0;
}

void FileClaim::CallOther() const {
    const pid_t other = FindOther(file_, Bytes(0, 1)).l_pid;
    if (isElsewhere_ && other > 0) kill(other, CallSignal);
}

bool FileClaim::WasCalled() {
    const bool was = wasCalled != 0;
    wasCalled = 0;
    return was;
}
