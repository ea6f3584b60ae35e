/*
 * Builds small packs in a temporary folder and reads them back, to check which pack and name a
 * file gets, which jobs run again, and what happens to old packs when a job reports a fault. The
 * fixture's two jobs serve the tests about repeated builds, with a counter and a fault switch that
 * the tests turn. Other tests bring their own jobs, or write a pack directly, for compression,
 * repeated pictures and names that cannot be used.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "engine/core/Archive.h"
#include "engine/core/Files.h"
#include "engine/core/QuickPicture.h"
#include "tools/builder/ContentBuilder.h"
#include "tools/builder/Pack.h"

namespace {

class ContentBuilderTest : public testing::Test {
  protected:
    void SetUp() override {
        // The process number keeps test programs that run side by side out of each other's folder.
        // Within one process the tests share it, so it is emptied before and after each.
        root_ = std::filesystem::temp_directory_path() / ("content-builder-" + std::to_string(getpid()));
        std::filesystem::remove_all(root_);
        std::filesystem::create_directories(root_ / "content/notes");
        Files::ReplaceWith(root_ / "content/notes/a.txt", "first");
    }
    void TearDown() override { std::filesystem::remove_all(root_); }

    // One job that copies its sources into a file of the fourth pack, and one without sources for the base tree.
    ContentBuilder::Result Build(const std::string& settings = "") {
        // Job list and builder are new on each call, so what a second build skips must follow from
        // the folders that the first one left behind.
        JobList jobs(root_ / "content", root_ / "parts");
        jobs.Add({.name = "notes", .sources = {"notes"}, .settings = settings, .make = [&](JobOutput& output) {
                      // Counts this job alone, not the icon's. It is atomic because a job need not
                      // run on the test's own thread.
                      runs_++;
                      output.Add("migrated/strings/en/Notes.txt",
                                 Files::Read(root_ / "content/notes/a.txt").value_or("none"));
                      // The fault comes after the file was added, so a faulty run has an output
                      // too, and the builder has to hold it back.
                      if (isFaulty_) output.Fail("content/notes/a.txt", 3, "is wrong");
                  }});
        jobs.Add({.name = "icon", .make = [&](JobOutput& output) { output.Add("headicons/quest.png", "icon"); }});
        return ContentBuilder({root_ / "content", root_ / "parts", root_ / "packs"}).Build(jobs);
    }
    std::string ReadPacked(const std::string& pack, const std::string& name) const {
        const auto archive = Archive::Open(root_ / "packs" / (pack + ".zip"));
        // The bytes are copied before the archive goes out of scope. "no pack" tells a pack that
        // cannot be opened from a name that is not in it.
        return archive ? std::string(archive->Read(name).view) : "no pack";
    }

    std::filesystem::path root_;
    std::atomic<int> runs_ = 0;
    bool isFaulty_ = false;
};

}  // namespace

TEST_F(ContentBuilderTest, PutsFilesWhereTheGameLooks) {
    EXPECT_TRUE(Build().IsGood());
    // The job said "migrated/strings/en/Notes.txt": the first folder is dropped and the name is in
    // small letters. The icon below has no such folder and goes to the base pack under the name it
    // was given.
    EXPECT_EQ(ReadPacked("resources_4", "strings/en/notes.txt"), "first");
    EXPECT_EQ(ReadPacked("base", "headicons/quest.png"), "icon");
}

TEST_F(ContentBuilderTest, RunsAgainOnlyWhatHasChanged) {
    Build();
    const auto first = Files::Read(root_ / "packs/resources_4.zip");
    // This number covers both jobs, so the icon, which has no sources, must not be made again
    // either.
    EXPECT_EQ(Build().made, 0);
    EXPECT_EQ(runs_, 1);

    Files::ReplaceWith(root_ / "content/notes/a.txt", "second");
    EXPECT_EQ(Build().made, 1);
    EXPECT_EQ(ReadPacked("resources_4", "strings/en/notes.txt"), "second");
    // The sources stay as they were here; the changed settings alone make the job run.
    EXPECT_EQ(Build("other").made, 1);
    // The job never reads b.txt, but names the whole folder as its source, so a new file in it
    // counts as a change.
    Files::ReplaceWith(root_ / "content/notes/b.txt", "a new file in the folder");
    EXPECT_EQ(Build("other").made, 1);

    // Sources and settings are again those of the first build, so the pack must be the same byte
    // for byte and may not depend on when it was written or on what was built in between.
    std::filesystem::remove(root_ / "content/notes/b.txt");
    Files::ReplaceWith(root_ / "content/notes/a.txt", "first");
    Build();
    EXPECT_EQ(Files::Read(root_ / "packs/resources_4.zip"), first);
}

TEST_F(ContentBuilderTest, KeepsTheOldPacksWhileAFaultIsFound) {
    Build();
    // The builder cannot see the fault switch, which is neither a source nor a setting. The new
    // text is what makes the job run.
    Files::ReplaceWith(root_ / "content/notes/a.txt", "bad");
    isFaulty_ = true;
    for (int i = 0; i < 2; i++) {  // told each time until it is mended
        const auto result = Build();
        ASSERT_EQ(result.findings.size(), 1u);
        EXPECT_EQ(result.findings[0].file, "content/notes/a.txt");
        EXPECT_EQ(result.findings[0].line, 3);
    }
    EXPECT_EQ(ReadPacked("resources_4", "strings/en/notes.txt"), "first");
    isFaulty_ = false;
    // Nothing in the sources has changed since the faulty builds, so this passes only if a job
    // with findings is run again and not taken as done.
    EXPECT_TRUE(Build().IsGood());
    EXPECT_EQ(ReadPacked("resources_4", "strings/en/notes.txt"), "bad");
}

TEST_F(ContentBuilderTest, DeflatesTheTextsOfBodies) {
    const std::string body(5000, 'b');
    JobList jobs(root_ / "content", root_ / "parts");
    jobs.Add({.name = "body", .make = [&](JobOutput& output) {
                  output.Add("migrated/monsters-front/a/a_SkeletonData.asset", body);
                  output.Add("migrated/monsters-front/a/a.png", "picture");
              }});
    EXPECT_TRUE(ContentBuilder({root_ / "content", root_ / "parts", root_ / "packs"}).Build(jobs).IsGood());
    EXPECT_EQ(ReadPacked("resources_2", "monsters-front/a/a_skeletondata.asset"), body);
    EXPECT_EQ(ReadPacked("resources_2", "monsters-front/a/a.png"), "picture");
    // The body alone has 5000 bytes, so a pack below 1000 shows that it was deflated, while the
    // reads above show that it comes back whole.
    EXPECT_LT(std::filesystem::file_size(root_ / "packs/resources_2.zip"), 1000u);
}

// Frames that are shown for longer than others neither take room nor are unpacked again.
TEST_F(ContentBuilderTest, KeepsARepeatedPictureOnce) {
    const std::string picture = QuickPicture::Pack(std::vector<uint32_t>(12, 0xff00ff00).data(), 4, 3);
    Pack pack;
    pack.Add("rest/1.png", Blob::Of(picture));
    // The second entry holds no pixels of its own, only the name of the first one in the same
    // pack.
    pack.Add("rest/2.png", Blob::Of(QuickPicture::PackAgain("rest/1.png")));
    Files::ReplaceWith(root_ / "rest.zip", pack.Write());
    const auto archive = Archive::Open(root_ / "rest.zip");
    EXPECT_EQ(archive->Read("rest/2.png").view, picture);
    // The same address, not just equal bytes: both names lead to one unpacked picture.
    EXPECT_EQ(archive->Read("rest/2.png").view.data(), archive->Read("rest/1.png").view.data());
}

TEST_F(ContentBuilderTest, NamesFilesThatNobodyWouldFind) {
    JobList jobs(root_ / "content", root_ / "parts");
    jobs.Add({.name = "one", .make = [](JobOutput& output) { output.Add("migrated/pictures/a.png", "1"); }});
    jobs.Add({.name = "two", .make = [](JobOutput& output) { output.Add("migrated/pictures/A.png", "2"); }});
    jobs.Add({.name = "three", .make = [](JobOutput& output) { output.Add("migrated/elsewhere/b.png", "3"); }});
    const auto result = ContentBuilder({root_ / "content", root_ / "parts", root_ / "packs"}).Build(jobs);
    // One for a.png and A.png, which become the same name in small letters, and one for a folder
    // that belongs to no pack.
    EXPECT_EQ(result.findings.size(), 2u);
}
