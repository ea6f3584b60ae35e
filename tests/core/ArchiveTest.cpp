/*
 * Opens folders and zip files through the same Archive and checks that both give the same answers:
 * names regardless of case, no way out of the archive, and the contents as they were written.
 * Further tests cover how long read data lives, reading from several threads, and packs that are
 * empty, missing or damaged. The fixture writes its files to a temporary folder, which it removes
 * at the end.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>
#include <set>
#include <thread>

#include "engine/core/Archive.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace {

namespace fs = std::filesystem;

// Holds "maps/", "maps/1/Bottom.txt" (200 times "grass ", compressed), "maps/1/top.txt", "empty.txt", "../evil.txt".
constexpr std::string_view SampleZip =
    "UEsDBBQAAAAAAAAAIVAAAAAAAAAAAAAAAAAFAAAAbWFwcy9QSwMEFAAAAAgAAAAhUMBaLPoSAAAAsAQAABEAAABtYXBzLzEvQm90dG9tLnR4"
    "dEsvSiwuVkgfJUfJUXKUHPQkAFBLAwQUAAAAAAAAACFQX61GnQYAAAAGAAAADgAAAG1hcHMvMS90b3AudHh0bGVhdmVzUEsDBBQAAAAAAAAA"
    "IVAAAAAAAAAAAAAAAAAJAAAAZW1wdHkudHh0UEsDBBQAAAAAAAAAIVCm/eq1BwAAAAcAAAALAAAALi4vZXZpbC50eHRvdXRzaWRlUEsBAhQD"
    "FAAAAAAAAAAhUAAAAAAAAAAAAAAAAAUAAAAAAAAAAAAAAIABAAAAAG1hcHMvUEsBAhQDFAAAAAgAAAAhUMBaLPoSAAAAsAQAABEAAAAAAAAA"
    "AAAAAIABIwAAAG1hcHMvMS9Cb3R0b20udHh0UEsBAhQDFAAAAAAAAAAhUF+tRp0GAAAABgAAAA4AAAAAAAAAAAAAAIABZAAAAG1hcHMvMS90"
    "b3AudHh0UEsBAhQDFAAAAAAAAAAhUAAAAAAAAAAAAAAAAAkAAAAAAAAAAAAAAIABlgAAAGVtcHR5LnR4dFBLAQIUAxQAAAAAAAAAIVCm/eq1"
    "BwAAAAcAAAALAAAAAAAAAAAAAACAAb0AAAAuLi9ldmlsLnR4dFBLBQYAAAAABQAFAB4BAADtAAAAAAA=";

class ArchiveTest : public testing::Test {
  protected:
    ArchiveTest() { fs::create_directories(folder); }
    ~ArchiveTest() override { fs::remove_all(folder); }
    static void Write(const fs::path& path, std::string_view bytes) {
        fs::create_directories(path.parent_path());
        fs::remove(path);  // a file written over would be flushed to the disk each time
        std::ofstream(path, std::ios::binary) << bytes;
    }

    // Throws if the text can't be decoded, which fails the tests at once instead of giving them an
    // empty pack.
    const std::string zip = Digest::FromBase64(SampleZip).value();
    // The process number keeps test programs that run at the same time out of each other's files.
    const fs::path folder = fs::temp_directory_path() / ("archive-test-" + std::to_string(getpid()));
};

std::string Grass() {
    std::string text;
    for (int i = 0; i < 200; ++i) text += "grass ";
    return text;
}

}  // namespace

TEST_F(ArchiveTest, AFolderAndAPackAnswerAlike) {
    Write(folder / "Forest" / "maps" / "1" / "Bottom.txt", Grass());
    Write(folder / "Forest" / "maps" / "1" / "top.txt", "leaves");
    Write(folder / "Forest" / "empty.txt", "");
    Write(folder / "Forest.zip", zip);
    // Lies beside the archive and not in it. Neither "../secret.txt" nor the link may reach it.
    Write(folder / "secret.txt", "outside");
    fs::create_symlink(folder / "secret.txt", folder / "Forest" / "link.txt");

    for (const char* file : {"Forest", "Forest.zip"}) {
        SCOPED_TRACE(file);
        LogCapture log;
        const auto archive = Archive::Open(folder / file);
        ASSERT_TRUE(archive);
        EXPECT_EQ(archive->Name(), "Forest");
        // The names come back in lower case and in order, without an entry for the folder itself.
        EXPECT_EQ(archive->List("Maps/"), (std::vector<std::string>{"maps/1/bottom.txt", "maps/1/top.txt"}));
        EXPECT_EQ(archive->Read("MAPS/1/bottom.TXT").view, Grass());
        EXPECT_EQ(archive->Read("maps/1/top.txt").view, "leaves");
        // An empty file still counts as read, which tells it from a missing one.
        EXPECT_TRUE(archive->Read("empty.txt"));
        EXPECT_TRUE(archive->Has("Empty.txt"));
        // Names of folders, absolute paths, doubled slashes, dots and backslashes are all refused,
        // even where they would lead to an existing file. "../evil.txt" is really in the pack and
        // still can't be had.
        for (const char* name : {"", "maps", "maps/", "/maps/1/top.txt", "maps//1/top.txt", "maps/1/../1/top.txt",
                                 "../secret.txt", "../evil.txt", "link.txt", "maps\\1\\top.txt"}) {
            EXPECT_FALSE(archive->Has(name) || archive->Read(name)) << name;
        }
        // Asking for something that isn't there is no reason for a message.
        EXPECT_TRUE(log.Lines().empty());
    }
}

TEST_F(ArchiveTest, WhatWasReadOutlivesTheArchive) {
    Write(folder / "pack.zip", zip);
    auto first = Archive::Open(folder / "pack.zip");
    auto second = Archive::Open(folder / "pack.zip");
    const Blob top = first->Read("maps/1/top.txt");
    // The blob has to keep its bytes by itself from here on, and the second archive on the same
    // file must not notice.
    first = nullptr;
    EXPECT_EQ(top.view, "leaves");
    EXPECT_EQ(second->Read("maps/1/top.txt").view, "leaves");
}

TEST_F(ArchiveTest, APackMayBeEmpty) {
    // The smallest zip file there is: the end record alone, four bytes of signature and 18 of
    // zeros, with no entries.
    Write(folder / "pack.zip", "PK\5\6" + std::string(18, '\0'));
    const auto archive = Archive::Open(folder / "pack.zip");
    ASSERT_TRUE(archive);
    EXPECT_TRUE(archive->List().empty());
}

TEST_F(ArchiveTest, ThreadsReadAtTheSameTime) {
    Write(folder / "pack.zip", zip);
    const auto archive = Archive::Open(folder / "pack.zip");
    std::atomic<int> good = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        threads.emplace_back([&] {
            // Reads the compressed entry, so that unpacking is also done by four threads at once.
            // 4 * 100 correct reads make 400.
            for (int n = 0; n < 100; ++n) good += archive->Read("maps/1/bottom.txt").view == Grass();
        });
    }
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(good, 400);
}

TEST_F(ArchiveTest, AMissingOrDamagedPackGivesOneLine) {
    Write(folder / "text.zip", "this is no zip file at all");
    // Cuts off the end record of 22 bytes, without which the directory can't be found.
    Write(folder / "short.zip", zip.substr(0, zip.size() - 30));
    Write(folder / "none.zip", "");
    for (const char* file : {"text.zip", "short.zip", "none.zip", "missing.zip"}) {
        LogCapture log;
        EXPECT_FALSE(Archive::Open(folder / file));
        // One line for each failure, and it names the file.
        EXPECT_EQ(log.Lines().size(), 1u);
        EXPECT_TRUE(log.Contains(file));
    }
}

TEST_F(ArchiveTest, DamagedPacksGiveWhatWasWrittenOrNothing) {
    const std::string grass = Grass();
    // All that a read may return: the four contents, where the empty one also stands for a read
    // that failed. The views point into grass, which has to outlive the set.
    const std::set<std::string_view> written{"", "leaves", grass, "outside"};
    const LogCapture log;
    // A fixed seed, so that a failure comes back with the same number i.
    Random random(1);
    int opened = 0;
    for (int i = 0; i < 3000; ++i) {
        std::string damaged = zip;
        // The upper limit is excluded, so one to four bytes are changed. About half of them become
        // 255, the others a random value.
        for (int changes = random.Int(1, 5); changes > 0; --changes) {
            damaged[random.Int(0, static_cast<int32_t>(zip.size()))] =
                static_cast<char>(random.Int(0, 2) == 0 ? random.Int(0, 256) : 255);
        }
        Write(folder / "damaged.zip", damaged);
        const auto archive = Archive::Open(folder / "damaged.zip");
        if (archive == nullptr) continue;
        ++opened;
        for (const std::string& name : archive->List()) EXPECT_TRUE(written.contains(archive->Read(name).view)) << i;
    }
    // If nearly all packs were refused at opening, the loop above would prove little.
    EXPECT_GT(opened, 1000);
}
