/*
 * Runs the jobs that make and check the world straight from the checkout's content and expects no
 * findings. MakeAll carries out the listed jobs in turn, gathers what they complain about and, on
 * request, the files they make. The tests then look into those files by name.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

#include "engine/core/Json.h"
#include "tests/tools/SourceContent.h"
#include "tools/builder/Job.h"
#include "tools/checks/WorldCheck.h"
#include "tools/world/WorldJobs.h"

namespace {

namespace fs = std::filesystem;

// Findings come back as "file:line: text", so a failed comparison with an empty list prints what
// is wrong and where.
std::vector<std::string> MakeAll(const fs::path& content, void (*addJobs)(JobList&),
                                 std::map<std::string, std::string>* files = nullptr) {
    JobList jobs(content, content);
    addJobs(jobs);
    std::vector<std::string> findings;
    for (const Job& job : jobs.Jobs()) {
        JobOutput output;
        job.make(output);
        for (const JobOutput::Finding& finding : output.Findings())
            findings.push_back(fmt::format("{}:{}: {}", finding.file, finding.line, finding.text));
        // The bytes are moved, as the output ends with this round. A later file of the same name
        // replaces an earlier one.
        if (files)
            for (JobOutput::File& file : output.Files()) (*files)[file.name] = std::move(file.bytes);
    }
    return findings;
}

}  // namespace

TEST(World, HoldsTogether) {
    std::map<std::string, std::string> files;
    EXPECT_EQ(MakeAll(Content, AddWorldJobs, &files), std::vector<std::string>());
    EXPECT_EQ(MakeAll(Content, AddWorldChecks), std::vector<std::string>());
    for (const char* language : {"english", "spanish", "japanese"})
        EXPECT_TRUE(files.contains(fmt::format("migrated/strings/{}/ui/generic.txt", language)));
}

TEST(World, EveryCreatureLearnsToFightAndNothingTwice) {
    std::map<std::string, std::string> files;
    MakeAll(Content, AddWorldJobs, &files);
    Json skills = Json::Parse(files["migrated/metadata/skills.json"], "skills");
    for (auto [name, species] : Json::Parse(files["migrated/metadata/monsters.json"], "monsters").Members()) {
        if (!species.Has("skill_tree")) continue;
        Json tree = species["skill_tree"];
        EXPECT_GE(tree.Size(), 16u) << name;
        // What stands under "1" is a skill's key in the skills table.
        EXPECT_TRUE(skills[tree["1"].Text()]["damage_target"].Bool()) << name;
        std::set<std::string> learnt;
        // `second` is false if the set already had the skill.
        for (const Json& skill : tree) EXPECT_TRUE(learnt.insert(skill.String()).second) << name;
    }
}
