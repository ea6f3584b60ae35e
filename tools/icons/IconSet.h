#pragma once

#include <filesystem>

class JobList;
class JobOutput;

// The drawings from which icons are put together. They are no part of the sources: a package holds them, which is
// fetched once for all builds.
class IconSet {
  public:
    explicit IconSet(const JobList& jobs);

    const std::filesystem::path& File() const { return file_; }
    // Names the package and its hash, so it changes whenever the set does.
    const std::filesystem::path& Script() const { return script_; }
    // Waits until the set is there. False, and said so, when it can't be had.
    bool Fetch(JobOutput& output) const;

  private:
    std::filesystem::path file_;
    std::filesystem::path script_;
};

// Adds the job that fetches the set, so that other jobs run meanwhile.
void AddIconSetJob(JobList& jobs);
