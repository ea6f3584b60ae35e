#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "Job.h"
#include "Json.h"
#include "SourceContent.h"
#include "WorldCheck.h"
#include "WorldJobs.h"

namespace {

namespace fs = std::filesystem;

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
        if (files)
            for (JobOutput::File& file : output.Files()) (*files)[file.name] = std::move(file.bytes);
    }
    return findings;
}

// A copy of the sources in which a test can break something.
class BrokenWorld : public testing::Test {
  protected:
    void SetUp() override {
        folder_ = fs::temp_directory_path() / fmt::format("lumoran-world-{}", getpid());
        fs::remove_all(folder_);
        fs::create_directories(folder_);
        for (const char* part : {"species", "skills", "items", "tamers", "data", "texts"})
            fs::copy(CONTENT / part, folder_ / part, fs::copy_options::recursive);
    }
    void TearDown() override { fs::remove_all(folder_); }

    void Replace(const char* file, std::string_view what, std::string_view with) {
        std::stringstream text;
        text << std::ifstream(folder_ / file).rdbuf();
        std::string changed = text.str();
        size_t at = changed.find(what);
        ASSERT_NE(at, std::string::npos) << what;
        std::ofstream(folder_ / file) << changed.replace(at, what.size(), with);
    }

    fs::path folder_;
};

}  // namespace

TEST(World, HoldsTogether) {
    std::map<std::string, std::string> files;
    EXPECT_EQ(MakeAll(CONTENT, AddWorldJobs, &files), std::vector<std::string>());
    EXPECT_EQ(MakeAll(CONTENT, AddWorldChecks), std::vector<std::string>());
    for (const char* language : {"english", "spanish", "japanese"})
        EXPECT_TRUE(files.contains(fmt::format("migrated/strings/{}/ui/generic.txt", language)));
}

TEST(World, EveryCreatureLearnsToFightAndNothingTwice) {
    std::map<std::string, std::string> files;
    MakeAll(CONTENT, AddWorldJobs, &files);
    Json skills = Json::Parse(files["migrated/metadata/skills.json"], "skills");
    for (auto [name, species] : Json::Parse(files["migrated/metadata/monsters.json"], "monsters").Members()) {
        if (!species.Has("skill_tree")) continue;
        Json tree = species["skill_tree"];
        EXPECT_GE(tree.Size(), 16u) << name;
        EXPECT_TRUE(skills[tree["1"].Text()]["damage_target"].Bool()) << name;
        std::set<std::string> learnt;
        for (const Json& skill : tree) EXPECT_TRUE(learnt.insert(skill.String()).second) << name;
    }
}

TEST_F(BrokenWorld, IsReportedWithFileAndLine) {
    struct Case {
        const char* file;
        const char* what;
        const char* with;
        const char* finding;
    };
    const Case cases[] = {
        {"texts/ui/screens.txt", "es Sí\n", "", "content/texts/ui/screens.txt:6: \"2\" has no text in spanish"},
        {"species/order.txt", "pippo\nsnoozel", "snoozel\npippo", "content/species/order.txt:1: one of the first"},
        {"species/order.txt", "grubbo\n", "", "content/species/plant.json:3: \"grubbo\" is missing in"},
        {"species/texts/starters.txt", "ja キンドルキャット | ", "ja ",
         "starters.txt:13: Kindlekat has no name in japanese"},
        {"items/items.json", "\"code\": 1002", "\"code\": 1001", "potion-super has the code 1001 of potion"},
        {"data/shops.json", "\"potion\": 60", "\"lotion\": 60", "there is no item \"lotion\""},
        {"data/quests.json", "{\"line\": 6", "{\"line\": 66", "there is no text \"quests/lantern\" line 66"},
        {"tamers/tamers.json", "\"grubbo\"", "\"grumbo\"", "there is no species \"grumbo\""},
        {"skills/skills.json", "\"burn\"", "\"born\"", "there is no effect \"born\""},
    };
    for (const Case& broken : cases) {
        Replace(broken.file, broken.what, broken.with);
        std::vector<std::string> findings = MakeAll(folder_, AddWorldJobs);
        for (std::string& finding : MakeAll(folder_, AddWorldChecks)) findings.push_back(std::move(finding));
        bool isFound = std::ranges::any_of(
            findings, [&](const std::string& finding) { return finding.find(broken.finding) != std::string::npos; });
        EXPECT_TRUE(isFound) << broken.finding << "\namong\n" << testing::PrintToString(findings);
        fs::copy_file(CONTENT / broken.file, folder_ / broken.file, fs::copy_options::overwrite_existing);
    }
}
