#pragma once

#include <optional>

#include "engine/core/IndexedArchive.h"

// A pack: an ordinary zip file, mapped into memory. What is read is compared with the checksum that the pack has of it.
class ZipArchive : public IndexedArchive {
  public:
    // None, with one log line, when the file is missing or its directory is damaged.
    static std::shared_ptr<Archive> Open(const std::filesystem::path& path);

  protected:
    // What isn't compressed is not copied either.
    Blob ReadEntry(const std::string& name, uint32_t place, std::string& reason) const override;

  private:
    // What the directory says of a file.
    struct Listed {
        size_t method = 0;
        uint32_t checksum = 0;
        uint32_t packedSize = 0;
        uint32_t size = 0;
        uint32_t begin = 0;
    };
    struct Directory {
        std::vector<std::string> names;
        std::vector<Listed> files;  // in the order of their names
    };
    ZipArchive(const std::filesystem::path& path, Blob zip, Directory directory);
    static std::optional<Directory> ReadDirectory(std::string_view zip);
    std::string_view FindPacked(const Listed& file) const;

    Blob zip_;
    std::vector<Listed> files_;
};
