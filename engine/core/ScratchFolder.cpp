/*
 * Makes a temporary folder on construction and deletes it on destruction; when none could be made,
 * path_ stays empty and nothing is deleted or redirected.
 */
#include "engine/core/ScratchFolder.h"

#include <cstdlib>
#include <string>

#include "engine/core/Log.h"

ScratchFolder::ScratchFolder() {
    std::error_code problem;
    std::string name = (std::filesystem::temp_directory_path(problem) / "lumoran-XXXXXX").string();
    // mkdtemp() writes the final name over the six X, so the buffer must be writable.
    if (!problem && mkdtemp(name.data()) != nullptr) {
        path_ = name;
    } else {
        Log::Error("[Files] No temporary folder can be made");
    }
}

ScratchFolder::~ScratchFolder() {
    std::error_code problem;
    if (!path_.empty()) std::filesystem::remove_all(path_, problem);
}

void ScratchFolder::HoldAllTemporaryFiles() const {
    if (!path_.empty()) setenv("TMPDIR", path_.c_str(), 1);
}
