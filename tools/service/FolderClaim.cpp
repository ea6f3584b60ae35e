/*
 * Holds an exclusive lock on the folder itself through an open descriptor, so that closing it, or
 * the end of the process, ends the claim.
 */
#include "tools/service/FolderClaim.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <stdexcept>

FolderClaim::FolderClaim(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    file_ = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file_ < 0) throw std::runtime_error(folder.string() + " can't be opened");
    if (flock(file_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;  // some file systems know no locks
    // The destructor won't do it after a constructor that throws.
    close(file_);
    throw std::runtime_error("Another lumoran-service works in " + folder.string() +
                             " already: use that one, or give this one a folder of its own");
}

FolderClaim::~FolderClaim() {
    close(file_);
}
