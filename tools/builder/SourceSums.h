#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

// The sums of source files. A file is read again only when its size or its time has changed since the last build.
class SourceSums {
  public:
    explicit SourceSums(std::filesystem::path memory);  // the file in which the sums are kept

    // Of a file, or of all files in a folder with their names; 0 for what is not there.
    uint64_t Of(const std::filesystem::path& source);
    void Save() const;

  private:
    struct Known {
        uint64_t size = 0;
        int64_t time = 0;
        uint64_t sum = 0;
        bool isUsed = false;
    };
    uint64_t OfFile(const std::filesystem::path& file);

    std::filesystem::path memory_;
    std::map<std::string, Known> known_;
};
