#pragma once

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "tests/online/WebClient.h"

// The program lumoran-service, as somebody starts it who lets his friends use it.
class ServiceProcess {
  public:
    // `log` takes what it complains about.
    ServiceProcess(const std::vector<std::string>& options, const std::filesystem::path& log) {
        int output[2];
        if (pipe(output) != 0) return;
        process_ = fork();
        if (process_ == 0) {
            dup2(output[1], STDOUT_FILENO);
            close(output[0]);
            close(output[1]);
            if (std::freopen(log.c_str(), "a", stderr) == nullptr) _exit(1);
            std::signal(SIGXFSZ, SIG_IGN);  // a full disk is no reason to die
            Run(options);
        }
        close(output[1]);
        char letter;
        while (read(output[0], &letter, 1) == 1 && letter != '\n') firstLine_ += letter;
        close(output[0]);
    }
    ~ServiceProcess() {
        if (process_ > 0) kill(process_, SIGTERM);  // any other number would mean many processes
        WaitForEnd();
    }
    ServiceProcess(const ServiceProcess&) = delete;
    ServiceProcess& operator=(const ServiceProcess&) = delete;

    const std::string& FirstLine() const { return firstLine_; }
    // Only for one that ends by itself.
    int WaitForEnd() {
        int status = 0;
        if (process_ > 0) waitpid(std::exchange(process_, -1), &status, 0);
        return WEXITSTATUS(status);
    }

    // No file of his can grow any more.
    void FillDisk(bool isFull) const {
        const rlimit limit{isFull ? 0 : RLIM_INFINITY, RLIM_INFINITY};
        prlimit(process_, RLIMIT_FSIZE, &limit, nullptr);
    }
    // A number that the system keeps about the process.
    int64_t Count(const char* file, std::string_view name) const {
        const std::string text = Files::Read(fmt::format("/proc/{}/{}", process_, file)).value_or("");
        const size_t at = text.find(name);
        return at == std::string::npos ? -1 : std::atoll(text.c_str() + at + name.size());
    }

  private:
    [[noreturn]] static void Run(const std::vector<std::string>& options) {
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("lumoran-service");
        std::vector<char*> words = {const_cast<char*>(program.c_str())};
        for (const std::string& option : options) words.push_back(const_cast<char*>(option.c_str()));
        words.push_back(nullptr);
        execv(program.c_str(), words.data());
        _exit(127);
    }

    pid_t process_ = -1;
    std::string firstLine_;
};
