#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "tools/builder/Job.h"

// Makes the game's packs from the readable sources in content/. It runs the jobs of every kind of content on all cores,
// keeps what each of them gave, and runs again only those whose sources have changed.
class ContentBuilder {
  public:
    struct Folders {
        std::filesystem::path content;  // the sources
        std::filesystem::path build;    // what is kept between builds
        std::filesystem::path packs;    // where the packs are written
        // A cache of finished jobs for several checkouts, named by LUMORAN_CONTENT_CACHE; nothing in it is removed.
        std::filesystem::path shared;
        // Those of the working copy at or above the present folder.
        static Folders Find();
    };

    struct Result {
        int jobs = 0;
        int made = 0;  // jobs that had to run
        std::vector<JobOutput::Finding> findings;
        uint64_t bytes = 0;  // of all packs
        bool IsGood() const { return findings.empty(); }
    };

    // Told after each job that had to run: how many of them are done. From any thread, one call at a time.
    using Progress = std::function<void(size_t done, size_t all)>;

    explicit ContentBuilder(Folders folders, Progress progress = {})
        : folders_(std::move(folders)), progress_(std::move(progress)) {}

    // Nothing is written when a job finds a fault. `fresh`: as if nothing had been built before.
    Result Build(const JobList& jobs, bool fresh = false);
    // With the jobs of all kinds.
    Result BuildAll(bool fresh = false);

  private:
    struct Made;
    std::filesystem::path KeptFile(uint64_t key) const;
    void Run(const Job& job, Made& made) const;
    void AddFindings(const std::vector<JobOutput::Finding>& findings, Result& result) const;
    void WritePacks(const std::vector<Made>& all, Result& result) const;
    void Forget(const std::vector<Made>& all) const;

    Folders folders_;
    Progress progress_;
};
