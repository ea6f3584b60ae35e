#include "engine/core/FileClaim.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>

namespace {

constexpr int CallSignal = SIGUSR1;
volatile std::sig_atomic_t wasCalled = 0;

struct flock WholeFile() {
    struct flock range = {};
    range.l_type = F_WRLCK;
    range.l_whence = SEEK_SET;
    return range;
}

}  // namespace

// Whoever has a claim can be called, so this program listens before it has one: unheard, the call would end it.
FileClaim::FileClaim(const Files::Path& mark) : file_(open(mark.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0666)) {
    std::signal(CallSignal, [](int) { wasCalled = 1; });
    struct flock range = WholeFile();
    isElsewhere_ = file_ >= 0 && fcntl(file_, F_SETLK, &range) != 0 && (errno == EACCES || errno == EAGAIN);
}

FileClaim::~FileClaim() {
    if (file_ >= 0) close(file_);
}

// A program on another machine, which shares the folder, has no number here.
void FileClaim::CallOther() const {
    struct flock range = WholeFile();
    if (isElsewhere_ && fcntl(file_, F_GETLK, &range) == 0 && range.l_type != F_UNLCK && range.l_pid > 0)
        kill(range.l_pid, CallSignal);
}

bool FileClaim::WasCalled() {
    const bool was = wasCalled != 0;
    wasCalled = 0;
    return was;
}
