/*
 * Runs one report by its name, or all of them, on the loaded game and inside a folder that the
 * caller names. Verbs::Reports checks the name before it loads the game, then makes that folder
 * the working directory, so that the relative paths of the reports end up in it. KnownReports ties
 * the names to functions, and its order is the order of a run with "all". A listener counts the
 * logged errors, and that count decides the exit code.
 */
#include <algorithm>
#include <atomic>
#include <cstdio>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/save/tables/GameTables.h"
#include "tools/builder/Verbs.h"
#include "tools/reports/AnalyzerLeads.h"
#include "tools/reports/AnalyzerPeople.h"
#include "tools/reports/AnalyzerTrail.h"
#include "tools/reports/MapAnalyzers.h"
#include "tools/reports/Report.h"
#include "tools/reports/ScriptExporters.h"
#include "tools/reports/SpeciesAnalyzers.h"
#include "tools/reports/StagingGeneratorSkilltrees.h"

namespace {

// Gives a report without an argument the signature that KnownReport::execute wants. The function
// is a template parameter, so that a plain function pointer comes out, which a constexpr table can
// hold.
template <void (*Execute)()>
void Plain(const std::string&) {
    Execute();
}

// The project's own pools are laid out where the folder has none yet.
void ProposeSkilltrees() {
    std::error_code problem;
    std::filesystem::create_directories(StagingGeneratorSkilltrees::Folder, problem);
    std::filesystem::copy(Files::SourceFolder() / "staging/skilltrees", StagingGeneratorSkilltrees::Folder,
                          std::filesystem::copy_options::skip_existing | std::filesystem::copy_options::recursive,
                          problem);
    StagingGeneratorSkilltrees::Execute();
}

// A report and what it gets when the command line ends after the folder. Reports that are wrapped
// in Plain drop the argument.
struct KnownReport {
    std::string_view name;
    void (*execute)(const std::string& argument);
    const char* usualArgument = "";
};

// The last two change the tables and the texts that the others read.
constexpr KnownReport KnownReports[] = {
    {"AnalyzerAssetBundleIntegrity", AnalyzerAssetBundleIntegrity::Execute, "mobile-android"},
    {"AnalyzerBaseStats", Plain<AnalyzerBaseStats::Execute>},
    {"AnalyzerBodies", Plain<AnalyzerBodies::Execute>},
    {"AnalyzerDistribution", Plain<AnalyzerDistribution::Execute>},
    {"AnalyzerFoundItems", AnalyzerFoundItems::Execute, "potion"},
    {"AnalyzerLeads", Plain<AnalyzerLeads::Execute>},
    {"AnalyzerMinimalDamagingSkills", Plain<AnalyzerMinimalDamagingSkills::Execute>},
    {"AnalyzerMonsterStats", Plain<AnalyzerMonsterStats::Execute>},
    {"AnalyzerMonsterSummary", Plain<AnalyzerMonsterSummary::Execute>},
    {"AnalyzerPeople", Plain<AnalyzerPeople::Execute>},
    {"AnalyzerSkilltreeNames", Plain<AnalyzerSkilltreeNames::Execute>},
    {"AnalyzerTraderBodies", Plain<AnalyzerTraderBodies::Execute>},
    {"AnalyzerTrail", Plain<AnalyzerTrail::Execute>},
    {"EventNameExtractor", Plain<EventNameExtractor::Execute>},
    {"EventStringChecker", Plain<EventStringChecker::Execute>},
    {"StagingGeneratorSkilltrees", Plain<ProposeSkilltrees>},
    {"AnalyzerMapBGMs", Plain<AnalyzerMapBGMs::Execute>},
    {"DialogueExporter", Plain<DialogueExporter::Execute>},
};

// Returns 2 for a wrong call, which a script can tell from the 1 of a run that failed.
int ExplainReports() {
    std::puts("usage: lumoran-tool report NAME FOLDER [ITEM or PLATFORM], with one of these names:\n  all");
    for (const KnownReport& report : KnownReports) fmt::print("  {}\n", report.name);
    return 2;
}

}  // namespace

int Verbs::Reports(const std::vector<std::string>& words) {
    if (words.size() < 2) return ExplainReports();
    const auto isWanted = [&words](const KnownReport& report) { return words[0] == "all" || words[0] == report.name; };
    // A mistyped name ends here, before the game is loaded and before a folder is made.
    if (std::ranges::none_of(KnownReports, isWanted)) return ExplainReports();
    if (!LoadGame()) return 1;

    // Static, because the listener captures nothing and stays set after this method has returned,
    // when a local counter would be gone.
    static std::atomic<int> errors = 0;
    Log::SetListener([](Log::Level level, std::string_view) { errors += level == Log::Level::Error; });
    Log::SetPrintedLevel(Log::Level::Info);
    Configuration::WRITE_LOGS = true;
    std::error_code problem;
    std::filesystem::create_directories(words[1], problem);
    if (!problem) std::filesystem::current_path(words[1], problem);
    if (problem) {
        Log::Error("[Report] The folder {} can't be used: {}", words[1], problem.message());
        return 1;
    }
    for (const KnownReport& report : KnownReports) {
        try {
            // "report AnalyzerFoundItems out" has two words and so searches for "potion"; a third
            // word replaces that. With "all", a third word goes to every report alike.
            if (isWanted(report)) report.execute(words.size() > 2 ? words[2] : report.usualArgument);
        } catch (const ReportFailure& failure) {
            // One failed report doesn't keep the next ones from running. Logged as an error, it
            // still makes the exit code 1.
            Log::Error("[{}] {}", report.name, failure.what());
        }
    }
    return errors == 0 ? 0 : 1;
}
