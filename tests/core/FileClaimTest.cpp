/*
 * Forks real processes to check that a mark file can be claimed by one program at a time. The
 * parent holds or loses its claim while children try the same mark and report through their exit
 * status. Along the way the holder is called, tells a number, is killed, and has the folder of its
 * mark replaced.
 */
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
    // The child leaves by _exit, so it runs neither the rest of the test nor the destructors of
    // objects copied by the fork. Its answer must fit an exit status, 0 to 255; -1 means that it
    // did not end normally.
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
    // The claim is a temporary, gone again once the question is answered.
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
        // Asking takes the call away, so the second answer is false.
        EXPECT_FALSE(FileClaim::WasCalled());
        const auto heard = [&mark] { return FileClaim(mark).Heard(); };
        // 0 stands for nothing told yet.
        EXPECT_EQ(InAnotherProgram(heard), 0);
        claim.Tell(77);
        EXPECT_EQ(InAnotherProgram(heard), 77);
    }
    EXPECT_EQ(InAnotherProgram(isElsewhere), 0);

    // The child writes one byte once its claim is made. Without waiting for it, the parent could
    // look too early.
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
    // SIGKILL runs no destructor, so here the end of the process alone has to free the claim.
    kill(killed, SIGKILL);
    waitpid(killed, nullptr, 0);
    EXPECT_EQ(isElsewhere(), 0);
    // A mark that can't be created does not count as held elsewhere.
    EXPECT_FALSE(FileClaim(folder.Path() / "no" / "folder").IsElsewhere());
}

// A folder that is moved away and copied back has another mark.
TEST(FileClaimTest, OfTwoProgramsWithACopiedFolderOneHasTheClaim) {
    const ScratchFolder folder;
    const Files::Path saves = folder.Path() / "saves", mark = saves / "settings.lock";
    auto copyBack = [&, count = 0]() mutable {
        const Files::Path away = folder.Path() / std::to_string(++count);
        std::filesystem::rename(saves, away);
        std::filesystem::copy(away, saves);
    };
    std::filesystem::create_directory(saves);
    FileClaim claim(mark);
    copyBack();
    // Holds() also takes the claim on the new mark, as the next check from another process shows.
    EXPECT_TRUE(claim.Holds());
    EXPECT_EQ(InAnotherProgram([&] { return FileClaim(mark).IsElsewhere() ? 1 : 0; }), 1);

    copyBack();
    EXPECT_EQ(InAnotherProgram([&] {
                  const FileClaim quicker(mark);
                  // While quicker has the new mark, the older claim must not hold: 1 would mean
                  // that both hold it, 2 that quicker was refused. The inner process asks a forked
                  // copy of claim, so the parent's object stays as it was.
                  return InAnotherProgram([&claim] { return claim.Holds() ? 1 : 0; }) + 2 * quicker.IsElsewhere();
              }),
              0);
    // The quicker program has ended, so the older claim can take the mark.
    EXPECT_TRUE(claim.Holds());
}
