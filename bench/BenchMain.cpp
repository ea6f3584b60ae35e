#include <benchmark/benchmark.h>

#include <atomic>

#include "Files.h"
#include "Log.h"
#include "ScratchFolder.h"

namespace {

std::atomic<int> errorLines = 0;

// A benchmark during which an error was logged has measured work that failed, and gets no figure.
class HonestReporter : public benchmark::ConsoleReporter {
  public:
    HonestReporter() : ConsoleReporter(OO_None) {}

    void ReportRuns(const std::vector<Run>& runs) override {
        std::vector<Run> checked = runs;
        const bool hasLoggedErrors = errorLines.exchange(0) > 0;
        for (Run& run : checked) {
            if (hasLoggedErrors && !run.error_occurred) run.error_message = "its work logged errors";
            run.error_occurred = run.error_occurred || hasLoggedErrors;
            hasFailed = hasFailed || run.error_occurred;
        }
        ConsoleReporter::ReportRuns(checked);
    }

    bool hasFailed = false;
};

}  // namespace

int main(int count, char** words) {
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    const ScratchFolder scratch;
    scratch.HoldAllTemporaryFiles();
    Files::SetPersistentFolder(scratch.Path() / "saves");
    Log::SetPrintedLevel(Log::Level::Error);
    Log::SetListener([](Log::Level level, std::string_view) { errorLines += level == Log::Level::Error; });
    HonestReporter reporter;
    const size_t runs = benchmark::RunSpecifiedBenchmarks(&reporter);
    return runs > 0 && !reporter.hasFailed ? 0 : 1;
}
