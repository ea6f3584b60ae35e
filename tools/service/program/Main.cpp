#include <algorithm>
#include <csignal>
#include <cstdio>

#include "engine/core/Files.h"
#include "engine/core/Numbers.h"
#include "tools/service/LoopbackServer.h"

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
    for (int i = 1; i < count; i += 2) {
        const auto option = std::ranges::find(Options, words[i], &Option::name);
        if (option == std::end(Options) || i + 1 == count || !option->take(setup, words[i + 1])) return false;
    }
    return !setup.folder.empty();
}

int Explain() {
    std::puts("Usage: lumoran-service --folder DIR [option ...]\n");
    std::puts("Answers for accounts, cloud copies and vouchers on this machine. Its first line is its address.\n");
    for (const Option& option : Options) std::printf("  %-16s%s\n", option.name.data(), option.help);
    return 2;
}

// Another service may be at work in the folder.
void HelpOut(const Setup& setup) {
    const auto letter = AccountService(setup.folder, setup.largestValue).WriteLetter(setup.forgetful);
    if (!letter) throw std::runtime_error("There is no account of " + setup.forgetful);
    std::fputs(letter->c_str(), stdout);
}

}  // namespace

int main(int count, char** words) {
    Setup setup;
    setup.codes = Files::Read(Files::SourceFolder() / "vouchers.txt").value_or("");
    if (!ReadOptions(count, words, setup)) return Explain();

    // Blocked before there are threads, so that this one alone hears them.
    sigset_t ends;
    sigemptyset(&ends);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);
    std::signal(SIGPIPE, SIG_IGN);
    try {
        if (!setup.forgetful.empty()) return HelpOut(setup), 0;
        const LoopbackServer server(std::move(setup));
        std::puts(server.Address().c_str());
        std::fflush(stdout);
        int heard = 0;
        sigwait(&ends, &heard);
    } catch (const std::exception& exception) {
        std::fprintf(stderr, "lumoran-service: %s\n", exception.what());
        return 1;
    }
}
