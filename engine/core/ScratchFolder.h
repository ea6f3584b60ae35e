#pragma once

#include <filesystem>

// An empty temporary folder that no other process shares. It is removed with all that it holds.
class ScratchFolder {
  public:
    ScratchFolder();
    ~ScratchFolder();
    ScratchFolder(const ScratchFolder&) = delete;
    ScratchFolder& operator=(const ScratchFolder&) = delete;

    // Empty when none could be made.
    const std::filesystem::path& Path() const { return path_; }
    // From now on it is the temporary folder of this process and its children.
    void HoldAllTemporaryFiles() const;

  private:
    std::filesystem::path path_;
};
