/*
 * Runs the chosen benchmarks one after another, each in a forked child, and prints their lines as
 * one table. The parent reads the flags, lists the names and prints the heading; the child
 * prepares its folders and logging, measures, and tells by its exit code whether all went well.
 * The program succeeds only if there was something to run and every child succeeded.
 */
#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <iostream>
#include <sstream>

#include "engine/app/CrashReport.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/ScratchFolder.h"

namespace {

constexpr size_t NameWidth = 52;

std::atomic<int> errorLines = 0;

// A benchmark during which an error was logged has measured work that failed, and gets no figure.
class HonestReporter : public benchmark::ConsoleReporter {
  public:
    HonestReporter() : ConsoleReporter(OO_None) {}

    bool ReportContext(const Context&) override {
        // Each child knows just its own name, so a width fitted to it would put the columns of
        // every line elsewhere.
        name_field_width_ = NameWidth;
        return true;
    }
    void PrintHeader(const Run&) override {}

    void ReportRuns(const std::vector<Run>& runs) override {
        // Reading also clears the count, so these errors aren't held against a later report.
        if (errorLines.exchange(0) > 0) {
            hasFailed = true;
            GetOutputStream() << runs.front().benchmark_name() << ": its work logged errors" << std::endl;
            return;
        }
        // A benchmark that was skipped with an error has no measured time.
        const auto hasMeasured = [](const Run& run) { return run.real_accumulated_time > 0; };
        hasFailed = hasFailed || !std::ranges::all_of(runs, hasMeasured);
        ConsoleReporter::ReportRuns(runs);
    }

    bool hasFailed = false;
};

void SetFlag(std::string flag) {
    char name[] = "bench";
    char* words[] = {name, flag.data()};
    int count = 2;
    benchmark::Initialize(&count, words);
}

// Those that --benchmark_filter asks for.
std::vector<std::string> ListBenchmarks() {
    std::stringstream list;
    benchmark::ConsoleReporter reporter;
    reporter.SetOutputStream(&list);
    SetFlag("--benchmark_list_tests=true");
    benchmark::RunSpecifiedBenchmarks(&reporter);
    // The children inherit the flags; left on, this one would make them list instead of measure.
    SetFlag("--benchmark_list_tests=false");
    std::vector<std::string> names;
    for (std::string name; std::getline(list, name);) names.push_back(name);
    return names;
}

bool Measure(const std::string& name) {
    const ScratchFolder scratch;
    scratch.HoldAllTemporaryFiles();
    Files::SetPersistentFolder(scratch.Path() / "saves");
    Log::SetPrintedLevel(Log::Level::Error);
    Log::SetListener([](Log::Level level, std::string_view) { errorLines += level == Log::Level::Error; });
    HonestReporter reporter;
    // The filter is a pattern that may match anywhere: without the anchors, OpenPackOf5000 would
    // also run OpenPackOf5000AndReadOne.
    return benchmark::RunSpecifiedBenchmarks(&reporter, "^" + name + "$") > 0 && !reporter.hasFailed;
}

// Each benchmark has a process of its own: it finds cold caches, and nothing that another one has left behind.
bool MeasureApart(const std::string& name) {
    const pid_t child = fork();
    if (child == 0) {
        const bool isGood = Measure(name);
        // _Exit leaves streams unflushed.
        std::cout.flush();
        std::_Exit(isGood ? 0 : 1);
    }
    int status = 0;
    if (child > 0 && waitpid(child, &status, 0) == child && status == 0) return true;
    std::cout << name << " FAILED" << std::endl;
    return false;
}

}  // namespace

int main(int count, char** words) {
    CrashReport::Install();
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    const std::vector<std::string> names = ListBenchmarks();
    std::cout << fmt::format("{:<{}}{:>14}{:>16}{:>13}", "Benchmark", NameWidth, "Time", "CPU", "Iterations")
              << std::endl;
    // Counting, unlike all_of, goes on after a failure, so the remaining benchmarks still run.
    return !names.empty() && std::ranges::count_if(names, MeasureApart) == std::ssize(names) ? 0 : 1;
}
