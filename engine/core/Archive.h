#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

// A container of files: a folder, or a zip file mapped into memory. Names are matched without regard to case and are
// never used as paths of the machine, so a request can't leave the container. Reading is safe from any thread.
class Archive {
  public:
    virtual ~Archive() = default;

    // None, with one log line, when the container is missing or damaged.
    static std::shared_ptr<Archive> Open(const std::filesystem::path& path);

    // Its own name: the file's or folder's, without extension.
    virtual const std::string& Name() const = 0;
    virtual bool Has(std::string_view name) const = 0;
    // An empty Blob when the name is not there (costs no log line) or can't be read (one log line).
    virtual Blob Read(std::string_view name) const = 0;
    // All names in lower case, sorted; those that begin with `prefix`.
    virtual std::vector<std::string> List(std::string_view prefix = "") const = 0;
};
