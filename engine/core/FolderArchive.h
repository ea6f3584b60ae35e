#pragma once

#include "engine/core/IndexedArchive.h"

// A folder as a container, for content that is being worked on. Its names are those it had when it was opened; what
// stands in a file is read anew each time.
class FolderArchive : public IndexedArchive {
  public:
    explicit FolderArchive(const std::filesystem::path& path);

  protected:
    Blob ReadEntry(const std::string& name, uint32_t, std::string& reason) const override;

  private:
    std::filesystem::path path_;
};
