#pragma once

#include <filesystem>

// Keeps a folder for one service alone, for as long as it exists; made when missing. The system lets go of it however
// the program ends.
class FolderClaim {
  public:
    // Throws std::runtime_error when another one has it.
    explicit FolderClaim(const std::filesystem::path& folder);
    ~FolderClaim();
    FolderClaim(const FolderClaim&) = delete;
    FolderClaim& operator=(const FolderClaim&) = delete;

  private:
    int file_ = -1;
};
