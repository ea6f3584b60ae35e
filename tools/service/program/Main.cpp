/*
 * Runs the service on this machine in one of three ways: it prints a letter for an account whose
 * owner needs a new password, serves until a signal comes, or becomes another program that is told
 * the service's address. For the last it looks for a running service in the folder and otherwise
 * forks one off, which reports its address through a pipe and ends itself once its wait for the
 * last window is over. Options are read from a table up to --for; what follows is left to the
 * program.
 */
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <thread>

#include "engine/core/Files.h"
#include "engine/core/Numbers.h"
#include "engine/core/StandardStreams.h"
#include "tools/service/LoopbackServer.h"
#include "tools/service/OpenWindows.h"

namespace {

struct Setup : LoopbackServer::Setup {
    std::string forgetful;  // the address of somebody who needs a new password
};
using Answers = LoopbackServer::Answers;

bool TakeFolder(Setup& setup, const std::string& value) {
    setup.folder = value;
    return true;
}

bool TakePort(Setup& setup, const std::string& value) {
    // What isn't a number becomes -1 and fails the check below, as in the other options with
    // numbers.
    setup.port = Numbers::ParseInt(value).value_or(-1);
    return setup.port >= 0 && setup.port <= UINT16_MAX;
}

bool TakeCodes(Setup& setup, const std::string& value) {
    const auto codes = Files::Read(value);
    setup.codes = codes.value_or("");
    return codes.has_value();
}

bool TakeAnswers(Setup& setup, const std::string& value) {
    const std::map<std::string, Answers> named = {{"silent", Answers::Silent},
                                                  {"empty", Answers::Empty},
                                                  {"garbled", Answers::Garbled},
                                                  {"error", Answers::Error},
                                                  {"expired", Answers::Expired}};
    if (named.contains(value)) setup.answers = named.at(value);
    return named.contains(value);
}

bool TakeDelay(Setup& setup, const std::string& value) {
    constexpr double Longest = 3600;
    setup.delay = Numbers::ParseDouble(value).value_or(-1);
    return setup.delay >= 0 && setup.delay <= Longest;
}

bool TakeLimit(Setup& setup, const std::string& value) {
    const int32_t bytes = Numbers::ParseInt(value).value_or(-1);
    setup.largestValue = static_cast<size_t>(bytes);
    return bytes >= 0;
}

bool TakeAddress(Setup& setup, const std::string& value) {
    setup.forgetful = value;
    return !value.empty();
}

struct Option {
    std::string_view name;
    const char* help;
    bool (*take)(Setup& setup, const std::string& value);
};
constexpr Option Options[] = {
    {"--folder", "DIR      keeps accounts, their data and the used codes", TakeFolder},
    {"--port", "N        a free one unless told", TakePort},
    {"--codes", "FILE     the vouchers, in place of content/vouchers.txt", TakeCodes},
    {"--new-password", "EMAIL  says how the owner of that account gets in again, and ends", TakeAddress},
    {"--answers", "HOW      silent, empty, garbled, error or expired: a server that doesn't work", TakeAnswers},
    {"--delay", "SECONDS  before each answer", TakeDelay},
    {"--limit", "BYTES    of one value of an account's data", TakeLimit},
};

bool ReadOptions(int count, char** words, Setup& setup) {
    // Options come in pairs of name and value: with count 5 the names are at 1 and 3. A name
    // without a value is at count - 1 and is refused.
    for (int i = 1; i < count; i += 2) {
        const auto option = std::ranges::find(Options, words[i], &Option::name);
        if (option == std::end(Options) || i + 1 == count || !option->take(setup, words[i + 1])) return false;
    }
    return !setup.folder.empty();
}

int Explain() {
    std::puts("Usage: lumoran-service --folder DIR [option ...]");
    std::puts("       lumoran-service --folder DIR [option ...] --for PROGRAM [argument ...]\n");
    std::puts("Answers for accounts, cloud copies and vouchers on this machine. Its first line is its address.\n");
    for (const Option& option : Options) std::printf("  %-16s%s\n", option.name.data(), option.help);
    std::puts("\n--for becomes that program, with --service and the address before its arguments. All programs that");
    std::puts("are started so share one service, which ends with the last of them.");
    return 2;
}

// Another service may be at work in the folder.
void HelpOut(const Setup& setup) {
    const auto letter = AccountService(setup.folder, setup.largestValue).WriteLetter(setup.forgetful);
    if (!letter) throw std::runtime_error("There is no account of " + setup.forgetful);
    std::fputs(letter->c_str(), stdout);
}

// Until somebody ends it.
int Serve(Setup setup, const std::function<void(const std::string& address)>& begun) {
    // Blocked before there are threads, so that this one alone hears them.
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
    // Threads inherit this mask. Without it a signal could end the process before sigwait hears
    // it, and the server's destructor wouldn't run.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    // Writing to somebody who has gone then fails with an error instead of ending the process.
    std::signal(SIGPIPE, SIG_IGN);
    const LoopbackServer server(std::move(setup));
    begun(server.Address());
    int heard = 0;
    sigwait(&ends, &heard);
    return 0;
}

int Guard(const std::function<int()>& work) {
    try {
        return work();
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "lumoran-service: %s\n", exception.what());
        return 1;
    }
}

// Out of reach of what ends the starter's terminal or its group of processes, and nobody who reads what the game writes
// has to wait for it.
int ServeWindows(const Setup& setup, const OpenWindows& windows, int output) {
    setsid();
    const int nothing = open("/dev/null", O_RDWR);
    for (const int file : {STDIN_FILENO, STDOUT_FILENO}) dup2(nothing, file);
    return Serve(setup, [&](const std::string& address) {
        // Started inside this callback, after the signals are blocked, so SIGTERM stays pending
        // until sigwait takes it and Serve returns in the regular way. The reference to windows
        // holds because the frame that owns it stays until _exit.
        std::thread([&windows] {
            windows.WaitForLast();
            kill(getpid(), SIGTERM);
        }).detach();
        if (write(output, address.data(), address.size()) < 0) std::perror("lumoran-service");
        // The reader takes the end of the pipe for the end of the address.
        close(output);
    });
}

// The address, or nothing when it ends at once.
std::string StartService(const Setup& setup, const OpenWindows& windows) {
    int output[2];
    if (pipe2(output, O_CLOEXEC) != 0) return "";
    const pid_t service = fork();
    if (service == 0) {
        close(output[0]);
        // Not exit, nor a return: the child has a copy of the starter's stack and buffers, which
        // must not be unwound or flushed a second time.
        _exit(Guard([&] { return ServeWindows(setup, windows, output[1]); }));
    }
    // While this end is open here, the loop below would wait for more even after the child has
    // closed its own.
    close(output[1]);
    std::string address;
    for (char letter = 0; read(output[0], &letter, 1) == 1;) address += letter;
    close(output[0]);
    // An empty address means that the service failed, so its end is collected; one that runs is
    // left alone. When fork has failed, service is -1 and there is nobody to wait for.
    if (address.empty() && service > 0) waitpid(service, nullptr, 0);
    return address;
}

// Without a service, the game says so where one is needed.
int Become(char** program, const Setup& setup) {
    std::string address;
    // The result isn't used: if this fails before an address is known, the program starts without
    // --service.
    Guard([&] {
        const OpenWindows windows(setup.folder);
        windows.Join([&] {
            address = LoopbackServer::FindAddress(setup.folder);
            if (address.empty()) address = StartService(setup, windows);
        });
        return 0;
    });
    // "--for game -x" becomes "game --service ADDRESS -x". The loop below copies the null at the
    // end too, which execv needs. name and address must live until then, as words just points into
    // them.
    std::vector<char*> words = {program[0]};
    std::string name = "--service";
    if (!address.empty()) words.insert(words.end(), {name.data(), address.data()});
    while (*program != nullptr) words.push_back(*++program);
    execv(words[0], words.data());
    std::fprintf(stderr, "lumoran-service: %s can't be started: %s\n", words[0], std::strerror(errno));
    return 1;
}

}  // namespace

int main(int count, char** words) {
    StandardStreams::ReplaceClosed();
    Setup setup;
    setup.codes = Files::Read(Files::SourceFolder() / "vouchers.txt").value_or("");
    const auto isProgram = [](const char* word) { return std::string_view(word) == "--for"; };
    char** const program = std::find_if(words, words + count, isProgram);
    const auto own = static_cast<int>(program - words);
    // Without --for, own equals count. With it as the last word, there is no program to become.
    if (!ReadOptions(own, words, setup) || own + 1 == count) return Explain();
    if (own < count) return Become(program + 1, setup);
    return Guard([&setup] {
        if (!setup.forgetful.empty()) return HelpOut(setup), 0;
        return Serve(std::move(setup), [](const std::string& address) {
            std::puts(address.c_str());
            // Output to a pipe is buffered in full, so whoever reads the address there would
            // otherwise wait until the service ends.
            std::fflush(stdout);
        });
    });
}
