/*
 * Carries out the tool's commands and returns 0 when all is well, 1 for faults and 2 for missing
 * words. Content and Check share Build, which runs the jobs of all kinds and prints the findings
 * and a summary. Check goes on only after a good build, because the layouts are checked by a game
 * that needs the packs. LoadGame instead readies the game's own data from packs built earlier.
 */
#include "tools/builder/Verbs.h"

#include <algorithm>
#include <cstdio>

#include "engine/core/Log.h"
#include "engine/core/Stopwatch.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceResources.h"
#include "game/core/Startup.h"
#include "game/save/tables/GameTables.h"
#include "tools/art/CreatureChecks.h"
#include "tools/art/Sheets.h"
#include "tools/builder/ContentBuilder.h"
#include "tools/builder/LayoutCheck.h"

namespace {

void Tell(const std::vector<JobOutput::Finding>& findings) {
    for (const auto& finding : findings) {
        if (finding.line > 0) {
            std::printf("%s:%d: %s\n", finding.file.c_str(), finding.line, finding.text.c_str());
        } else {
            std::printf("%s: %s\n", finding.file.c_str(), finding.text.c_str());
        }
    }
}

// A long build says how far it is, in the manner of the compiler's: "[240/960]".
class ProgressLines {
  public:
    void operator()(size_t done, size_t all) {
        constexpr double Patience = 1;  // seconds
        // At most one line a second, and none for a build that ends sooner. The builder makes
        // these calls one at a time, so watch_ needs no lock.
        if (watch_.Seconds() < Patience) return;
        watch_ = {};
        std::printf("[%zu/%zu]\n", done, all);
        // Output into a pipe is held back in a buffer, and the progress would show up late.
        std::fflush(stdout);
    }

  private:
    Stopwatch watch_;
};

bool Build(const ContentBuilder::Folders& folders, bool fresh) {
    const Stopwatch watch;
    const auto result = ContentBuilder(folders, ProgressLines()).BuildAll(fresh);
    Tell(result.findings);
    std::printf("%d of %d jobs done in %.1f s, packs of %.1f MB\n", result.made, result.jobs, watch.Seconds(),
                static_cast<double>(result.bytes) / 1e6);
    return result.IsGood();
}

}  // namespace

int Verbs::Content(const std::vector<std::string>& words) {
    // The flag counts only as the first word.
    const bool fresh = !words.empty() && words[0] == "--fresh";
    return Build(ContentBuilder::Folders::Find(), fresh) ? 0 : 1;
}

int Verbs::Check(const std::vector<std::string>&) {
    const auto folders = ContentBuilder::Folders::Find();
    if (!Build(folders, false)) return 1;
    std::vector<JobOutput::Finding> findings = CreatureChecks::FindAlike(folders.content);
    // Both checks run before anything is told, so one look shows the faults of both.
    std::ranges::move(LayoutCheck::Find(), std::back_inserter(findings));
    Tell(findings);
    return findings.empty() ? 0 : 1;
}

int Verbs::Sheet(const std::vector<std::string>& words) {
    if (words.size() < 2) {
        std::puts("which sheet, and into which file?");
        return 2;
    }
    const auto folders = ContentBuilder::Folders::Find();
    // The words after the first two are passed on as they are; the test above makes sure that
    // begin() + 2 exists.
    return Sheets::Draw(words[0], words[1], {words.begin() + 2, words.end()}, folders.content) ? 0 : 1;
}

bool Verbs::LoadGame() {
    Log::SetPrintedLevel(Log::Level::Error);
    GameTables::AddToStartup();
    // The texts are tried only once the packs are mounted, and RunNow is reached only when both
    // have worked.
    if (!ServiceResources::MountFolder() || !GameStrings::LoadNow("english")) {
        std::puts("there are no packs yet: lumoran-tool content");
        return false;
    }
    Startup::RunNow();
    return true;
}
