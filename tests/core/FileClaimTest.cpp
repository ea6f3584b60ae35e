#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/core/FileClaim.h"
#include "engine/core/ScratchFolder.h"

namespace {

// What a second program finds out and does.
template <class Work>
int InAnotherProgram(const Work& work) {
    const pid_t child = fork();
    if (child == 0) _exit(work());
    int status = 0;
    waitpid(child, &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

}  // namespace

TEST(FileClaimTest, OneProgramHasItUntilItEndsHoweverItEnds) {
    const ScratchFolder folder;
    const Files::Path mark = folder.Path() / "settings.lock";
    const auto isElsewhere = [&mark] { return FileClaim(mark).IsElsewhere() ? 1 : 0; };
    {
        const FileClaim claim(mark);
        EXPECT_FALSE(claim.IsElsewhere());
        EXPECT_EQ(InAnotherProgram(isElsewhere), 1);
        EXPECT_FALSE(FileClaim::WasCalled());
        InAnotherProgram([&mark] {
            FileClaim(mark).CallOther();
            return 0;
        });
        EXPECT_TRUE(FileClaim::WasCalled());
        EXPECT_FALSE(FileClaim::WasCalled());
    }
    EXPECT_EQ(InAnotherProgram(isElsewhere), 0);

    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t killed = fork();
    if (killed == 0) {
        const FileClaim claim(mark);
        if (write(ready[1], "1", 1) == 1) pause();
        _exit(0);
    }
    char byte = 0;
    ASSERT_EQ(read(ready[0], &byte, 1), 1);
    EXPECT_EQ(isElsewhere(), 1);
    kill(killed, SIGKILL);
    waitpid(killed, nullptr, 0);
    EXPECT_EQ(isElsewhere(), 0);
    EXPECT_FALSE(FileClaim(folder.Path() / "no" / "folder").IsElsewhere());
}
