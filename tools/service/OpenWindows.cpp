#include "tools/service/OpenWindows.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>

namespace {

// Locks of single bytes, of which none has to exist. A child doesn't inherit them, and another program in the same
// process goes on with them.
constexpr off_t Turn = 0, Presence = 1;

bool Lock(int file, off_t byte, short type) {
    struct flock range = {};
    range.l_type = type;
    range.l_whence = SEEK_SET;
    range.l_start = byte;
    range.l_len = 1;
    int status = 0;
    do {
        status = fcntl(file, F_SETLKW, &range);
    } while (status != 0 && errno == EINTR);
    return status == 0;
}

}  // namespace

OpenWindows::OpenWindows(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    file_ = open((folder / "windows.lock").c_str(), O_RDWR | O_CREAT, 0600);
}

void OpenWindows::Join(const std::function<void()>& work) const {
    Lock(file_, Turn, F_WRLCK);
    Lock(file_, Presence, F_RDLCK);
    work();
    Lock(file_, Turn, F_UNLCK);
}

// Some file systems know no locks. There each window has a service of its own.
void OpenWindows::WaitForLast() const {
    const pid_t starter = getppid();
    if (Lock(file_, Presence, F_WRLCK)) return;
    while (getppid() == starter) sleep(1);
}
