/*
 * Gives each test a private copy of the content in a temporary folder, where it can spoil a file
 * and see what the checks say. A test changes files with Read and Write and then calls Check,
 * which runs the jobs on the copy. The copy is made anew before each test and removed after it, so
 * changes do not reach the sources or the next test.
 */
#pragma once

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "tests/tools/SourceContent.h"
#include "tools/builder/Job.h"
#include "tools/checks/WorldCheck.h"
#include "tools/places/PlacesCheck.h"
#include "tools/world/LayoutJobs.h"
#include "tools/world/WorldJobs.h"

// A copy of the content's sources, in which a test writes.
class CopiedContent : public testing::Test {
  protected:
    void SetUp() override {
        std::filesystem::remove_all(root_);
        std::filesystem::create_directories(root_);
        std::filesystem::copy(Content, folder_, std::filesystem::copy_options::recursive);
    }
    void TearDown() override { std::filesystem::remove_all(root_); }

    // A file that cannot be opened gives an empty text, just like an empty one.
    std::string Read(const char* file) const {
        std::stringstream text;
        text << std::ifstream(folder_ / file).rdbuf();
        return text.str();
    }
    void Write(const char* file, std::string_view text) const {
        std::filesystem::create_directories((folder_ / file).parent_path());
        std::ofstream(folder_ / file) << text;
    }

    // What the quick checks find, as "file:line: text".
    std::vector<std::string> Check() const {
        std::vector<std::string> findings;
        JobList jobs(folder_, folder_);
        // The jobs are called directly and without a builder: the files they make are dropped with
        // each output, and only the findings are kept.
        for (const auto add : {AddWorldJobs, AddWorldChecks, AddPlacesCheck, AddLayoutJobs}) add(jobs);
        for (const Job& job : jobs.Jobs()) {
            JobOutput output;
            job.make(output);
            for (const auto& finding : output.Findings())
                findings.push_back(fmt::format("{}:{}: {}", finding.file, finding.line, finding.text));
        }
        return findings;
    }

    // Has to stay above folder_, which is made from it, as members are initialised in the order of
    // their declaration.
    const std::filesystem::path root_ = std::filesystem::temp_directory_path() / fmt::format("lumoran-{}", getpid());
    const std::filesystem::path folder_ = root_ / "content";
};
