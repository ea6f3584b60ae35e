#pragma once

#include <mutex>

#include "IndexedArchive.h"

// A pack: an ordinary zip file, mapped into memory.
class ZipArchive : public IndexedArchive {
  public:
    // None, with one log line, when the file is missing or its directory is damaged.
    static std::shared_ptr<Archive> Open(const std::filesystem::path& path);
    ~ZipArchive() override;

  protected:
    Blob ReadEntry(const std::string& name, std::string& reason) const override;

  private:
    ZipArchive(const std::filesystem::path& path, Blob zip, std::vector<std::string> names);
    void Mount() const;

    Blob zip_;
    // PhysicsFS goes through the whole directory when it mounts a pack: that waits until something is read, which
    // mostly happens in the background.
    mutable std::once_flag mounting_;
    mutable std::string mount_;
    mutable bool isMounted_ = false;
};
