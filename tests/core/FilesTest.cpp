/*
 * Exercises whole-file replacement, reading, mapping and removal in a folder made for each test.
 * ReplaceWith gives an empty text on success and a reason otherwise. Beside the contents, the
 * tests count the entries of the folder, so a temporary file left behind by success, failure or
 * parallel writers would show.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <thread>
#include <vector>

#include "engine/core/Files.h"

namespace {

namespace fs = std::filesystem;

// Makes the folder before each test and removes it with its contents afterwards. The process id in
// its name keeps test programs that run at the same time apart.
class FilesTest : public testing::Test {
  protected:
    FilesTest() { fs::create_directories(folder); }
    ~FilesTest() override { fs::remove_all(folder); }
    int CountFiles() const { return static_cast<int>(std::distance(fs::directory_iterator(folder), {})); }

    // Must stay above file, which is built from it: members are set up in the order of their
    // declaration.
    const fs::path folder = fs::temp_directory_path() / ("files-test-" + std::to_string(getpid()));
    const fs::path file = folder / "data-1.dat";
};

}  // namespace

TEST_F(FilesTest, ReplacesReadsAndMaps) {
    // The length is given because the text would otherwise end at the zero byte.
    const std::string bytes("a\0b", 3);
    EXPECT_EQ(Files::ReplaceWith(file, "a longer old text"), "");
    EXPECT_EQ(Files::ReplaceWith(file, bytes), "");
    EXPECT_EQ(Files::Read(file), bytes);
    const Blob mapped = Files::Map(file);
    EXPECT_EQ(Files::ReplaceWith(file, "", true), "");
    // The Blob still shows the old bytes after the file was replaced, and also after ForgetMapped.
    EXPECT_EQ(mapped.view, bytes);
    Files::ForgetMapped();
    EXPECT_EQ(mapped.view, bytes);
    EXPECT_EQ(Files::Read(file), "");
    // An empty file maps to a Blob that counts as present, unlike a failed mapping.
    EXPECT_TRUE(Files::Map(file));
    EXPECT_EQ(CountFiles(), 1);

    struct stat info;
    ASSERT_EQ(stat(file.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
}

TEST_F(FilesTest, AFullDiskLeavesTheOldFileWhole) {
    ASSERT_EQ(Files::ReplaceWith(file, "old"), "");
    // Ignoring the signal turns a write beyond the limit into an error; by default it would end
    // the test program.
    const auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit goes down, to 1000 bytes against the 5000 to be written. The hard limit
    // stays, so the old value can be put back.
    const rlimit small = {1000, limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const std::string reason = Files::ReplaceWith(file, std::string(5000, 'x'));
    // The limit holds for the whole process, so it is lifted before anything else is checked.
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, oldHandler);

    EXPECT_NE(reason, "");
    EXPECT_EQ(Files::Read(file), "old");
    EXPECT_EQ(CountFiles(), 1);
}

TEST_F(FilesTest, APathThatCanNotBeWrittenGivesTheReason) {
    EXPECT_NE(Files::ReplaceWith(folder / "missing" / "file", "x"), "");
    // A folder with something in it can't be replaced by a file. It is itself the one entry
    // counted below.
    fs::create_directory(file);
    std::ofstream(file / "inside") << "x";
    EXPECT_NE(Files::ReplaceWith(file, "x"), "");
    EXPECT_EQ(CountFiles(), 1);
    EXPECT_FALSE(Files::Read(file));
    EXPECT_FALSE(Files::Map(file));
}

TEST_F(FilesTest, OnlyAMissingFileIsAbsent) {
    EXPECT_FALSE(Files::Exists(file));
    // Removing what is not there counts as success.
    EXPECT_TRUE(Files::Remove(file));
    fs::create_symlink(file, file);  // can't be reached, yet something is there
    EXPECT_TRUE(Files::Exists(file));
    EXPECT_FALSE(Files::Read(file));
    EXPECT_TRUE(Files::Remove(file));
    EXPECT_FALSE(Files::Exists(file));
}

TEST_F(FilesTest, WritersAtTheSameTimeNeverMix) {
    std::vector<std::thread> writers;
    for (char letter : {'a', 'b', 'c', 'd'}) {
        writers.emplace_back([this, letter] {
            for (int i = 0; i < 10; ++i) Files::ReplaceWith(file, std::string(20000, letter));
        });
    }
    for (std::thread& writer : writers) writer.join();
    const auto bytes = Files::Read(file);
    ASSERT_TRUE(bytes);
    // Each writer uses a single letter, so a mixture of two would differ from 20000 times the
    // first letter.
    EXPECT_EQ(*bytes, std::string(20000, (*bytes)[0]));
    EXPECT_EQ(CountFiles(), 1);
}
