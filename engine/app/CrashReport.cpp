/*
 * Prints the calls that led to a fatal signal and then lets that signal end the process. Install
 * sets up a separate stack and one handler for five signals; on a crash ReportCrash walks the
 * stack with libbacktrace, which hands each call to PrintCall.
 */
#include "engine/app/CrashReport.h"

#include <backtrace.h>
#include <cxxabi.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <initializer_list>

namespace {

#ifdef HAS_SANITIZERS
constexpr bool HasSanitizers = true;
#else
constexpr bool HasSanitizers = false;
#endif

constexpr int MostCalls = 30;
constexpr unsigned SecondsToReport = 10;

// A stack of its own, for crashes that come from an overflowing one.
alignas(16) char reportStack[512 * 1024];

int PrintCall(void* count, uintptr_t, const char* file, int line, const char* function) {
    // Returning 0 goes on to the next call; calls without a known file are neither printed nor
    // counted.
    if (file == nullptr) return 0;
    const char* name = function != nullptr ? abi::__cxa_demangle(function, nullptr, nullptr, nullptr) : "";
    const char* slash = std::strrchr(file, '/');
    dprintf(STDERR_FILENO, "  %s:%d  %.100s\n", slash != nullptr ? slash + 1 : file, line, name ? name : function);
    // Anything but 0 stops the walk, here after the 30th printed call.
    return ++*static_cast<int*>(count) >= MostCalls;
}

void ReportCrash(int signal) {
    alarm(SecondsToReport);  // a damaged heap may hang the report
    dprintf(STDERR_FILENO, "The program has crashed (%s) in:\n", strsignal(signal));
    const auto ignore = [](void*, const char*, int) {};
    int count = 0;
    if (backtrace_state* state = backtrace_create_state(nullptr, 0, ignore, nullptr))
        backtrace_full(state, 1, PrintCall, ignore, &count);
    std::raise(signal);
}

}  // namespace

void CrashReport::Install() {
    if (HasSanitizers) return;
    const stack_t stack{.ss_sp = reportStack, .ss_flags = 0, .ss_size = sizeof reportStack};
    sigaltstack(&stack, nullptr);
    struct sigaction action = {};
    action.sa_handler = ReportCrash;
    // SA_RESETHAND has restored the default action by the time the handler runs, and SA_NODEFER
    // leaves the signal unblocked, so raising it again ends the process with the original signal.
    action.sa_flags = static_cast<int>(SA_ONSTACK | SA_RESETHAND | SA_NODEFER);
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(signal, &action, nullptr);
}
