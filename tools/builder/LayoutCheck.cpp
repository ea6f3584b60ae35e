/*
 * Runs the game program once over its screens and turns what it prints into findings. Find writes
 * a short tour into a scratch folder, starts lumoran with it and returns nothing when the run
 * succeeds; otherwise ReadFinding takes apart each line that has the form of a fault. A missing
 * program, or one that doesn't know the tour's steps, is told on stdout and gives no findings.
 */
#include "tools/builder/LayoutCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "engine/core/Command.h"
#include "engine/core/Files.h"
#include "engine/core/Numbers.h"
#include "engine/core/ScratchFolder.h"
#include "engine/core/Text.h"

namespace {

// "ui-shop:12 box/label: there is no sprite x"
JobOutput::Finding ReadFinding(std::string_view line) {
    // In the example above the colon is at 7 and the blank at 10, so the number is the two
    // characters from 8 on, "12". In "ui-shop box: text" the blank comes first: the name ends
    // there and the line is 0.
    const size_t colon = line.find(':'), blank = line.find(' ');
    const std::string file = fmt::format("content/screens/{}.ui.json", line.substr(0, std::min(colon, blank)));
    const int number = colon < blank ? Numbers::IntOr(line.substr(colon + 1, blank - colon - 1)) : 0;
    return {file, number, std::string(line.substr(std::min(blank + 1, line.size())))};
}

}  // namespace

std::vector<JobOutput::Finding> LayoutCheck::Find() {
    constexpr std::string_view Begin = "the layouts have faults", Logged = "[Layout] ";
    std::error_code problem;
    const auto game = std::filesystem::read_symlink("/proc/self/exe", problem).replace_filename("lumoran");
    if (!std::filesystem::exists(game, problem)) {
        std::puts("the layouts of screens were left out: that takes the program lumoran");
        return {};
    }
    const ScratchFolder scratch;
    const std::string folder = scratch.Path(), tour = scratch.Path() / "layouts.tour";
    Files::ReplaceWith(tour, "layouts\nquit\n");
    const auto [isGood, output] = Command::Run({game, "--show", "ui-confirmation", "--tour", tour, "--fast",
                                                "--no-draw", "--saves", folder, "--pictures", folder});
    if (isGood) return {};
    // One that is shown at once tells its faults in the log, and may end the program.
    std::vector<JobOutput::Finding> findings;
    bool areListed = false;
    for (std::string_view line : Text::Split(output, '\n')) {
        const size_t logged = line.find(Logged);
        if (logged != line.npos) line.remove_prefix(logged + Logged.size());
        if ((areListed || logged != line.npos) && line.find(": ") != line.npos) findings.push_back(ReadFinding(line));
        // Set after the test, so that the list begins with the line below the heading.
        areListed = areListed || line.ends_with(Begin);
    }
    if (output.find("there is no step") != output.npos) {
        std::puts("the layouts of screens were left out: the program lumoran is older than this one");
        return {};
    }
    // A failed run must not pass for a good one just because no line of its output could be read
    // as a fault.
    if (findings.empty()) findings.push_back({"content/screens", 0, "the game can't look at them:\n" + output});
    return findings;
}
