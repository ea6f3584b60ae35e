/*
 * Times complete runs of the lumoran program as a child process. The benchmark checks that the
 * program and the packs are there, writes a tour of a single step into the temporary folder, and
 * runs the program with it.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "bench/PackedContent.h"
#include "engine/core/Command.h"

namespace {

// The whole program, started as ./play does, to its first picture and its end.
void FirstPicture(benchmark::State& state) {
    // The link leads to the running benchmark itself, so the program is found whatever the working
    // folder is.
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lumoran";
    if (!std::filesystem::exists(program)) return state.SkipWithError("there is no lumoran beside this program");
    if (!PackedContent::Mount()) return state.SkipWithError("there are no packs");
    const auto tour = std::filesystem::temp_directory_path() / "lumoran-start-bench.tour";
    // The unnamed stream closes at the end of this statement, so the tour is complete before the
    // program reads it.
    std::ofstream(tour) << "picture first\n";
    const std::vector<std::string> command = {program,  "--fast", "--show",     "gallery",
                                              "--tour", tour,     "--pictures", tour.parent_path()};
    for (auto _ : state)
        if (!Command::Run(command).isGood) return state.SkipWithError("the program failed");
    std::filesystem::remove(tour);
}
BENCHMARK(FirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

}  // namespace
