/*
 * Runs programs from a list of words and checks the success flag and the gathered output, for a
 * script and for a program that does not exist.
 */
#include <gtest/gtest.h>

#include "engine/core/Command.h"
#include "engine/core/Files.h"
#include "engine/core/ScratchFolder.h"

TEST(CommandTest, KeepsWordsAsTheyAreAndTellsWhatWasPrinted) {
    const ScratchFolder scratch;
    const std::filesystem::path path = scratch.Path() / "Ann's \"old\" $HOME; games";
    // The script writes to both output streams and ends with the status it is given, so 0 and 3
    // tell success from failure.
    ASSERT_EQ(Files::ReplaceWith(path, "echo \"$1\"; echo trouble >&2; exit $2"), "");
    const auto good = Command::Run({"/bin/sh", path, "a  b*", "0"});
    EXPECT_TRUE(good.isGood);
    EXPECT_EQ(good.output, "a  b*\ntrouble\n");
    EXPECT_FALSE(Command::Run({"/bin/sh", path, "", "3"}).isGood);
}

TEST(CommandTest, SaysWhyAProgramCannotStart) {
    const auto result = Command::Run({"/no/such/program"});
    EXPECT_FALSE(result.isGood);
    EXPECT_EQ(result.output, "No such file or directory");
}
