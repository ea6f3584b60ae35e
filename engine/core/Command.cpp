/*
 * Runs a program without a shell and collects its output and error text through one pipe. Run
 * reads until the pipe closes and only then waits for the exit, because a program that has filled
 * the pipe can't end until somebody reads.
 */
#include "engine/core/Command.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <cstring>

namespace {

// Everything up to the other end's closing.
std::string ReadAll(int pipe) {
    std::string text;
    std::array<char, 4096> piece;
    while (true) {
        const ssize_t count = read(pipe, piece.data(), piece.size());
        if (count > 0) text.append(piece.data(), static_cast<size_t>(count));
        if (count == 0 || (count < 0 && errno != EINTR)) return text;
    }
}

bool EndsWell(pid_t program) {
    int status = 0;
    while (waitpid(program, &status, 0) < 0) {
        if (errno != EINTR) return false;
    }
    // A program ended by a signal counts as failed, as does any exit code but 0.
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

}  // namespace

Command::Result Command::Run(const std::vector<std::string>& words) {
    std::vector<char*> arguments;
    for (const std::string& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return {false, std::strerror(errno)};
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDERR_FILENO);
    pid_t program = 0;
    const int problem = posix_spawn(&program, arguments[0], &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    // This process must give up its own writing end, or ReadAll would never see the pipe close.
    close(ends[1]);

    Result result;
    if (problem == 0) {
        result.output = ReadAll(ends[0]);
        result.isGood = EndsWell(program);
    } else {
        result.output = std::strerror(problem);
    }
    close(ends[0]);
    return result;
}
