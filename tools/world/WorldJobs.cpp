/*
 * Adds one job for each table of the world, all from one list that pairs a maker with the sources
 * it reads. When a job runs, it opens a ContentSource on the content and the job's output and
 * hands it to the maker.
 */
#include "tools/world/WorldJobs.h"

#include "tools/builder/Job.h"
#include "tools/world/ContentSource.h"
#include "tools/world/DataTables.h"
#include "tools/world/ItemTable.h"
#include "tools/world/SkillTable.h"
#include "tools/world/SpeciesTable.h"
#include "tools/world/TamerTable.h"
#include "tools/world/TextFolders.h"

void AddWorldJobs(JobList& jobs) {
    struct Table {
        const char* name;
        void (*make)(ContentSource& source);
        // Includes what a maker reads beyond its own folder: the tamer table needs the skills to
        // check the parties.
        std::vector<std::filesystem::path> sources;
    };
    static const Table tables[] = {
        {"species table", SpeciesTable::Make, {"species", "skills/skills.json", "data/languages.json"}},
        {"skill table", SkillTable::Make, {"skills", "data/languages.json"}},
        {"item table", ItemTable::Make, {"items", "data/languages.json"}},
        {"text table", TextFolders::Make, {"texts", "data/languages.json"}},
        {"tamer table", TamerTable::Make, {"tamers", "skills/skills.json"}},
        {"data table", DataTables::Make, {"data"}},
    };
    for (const Table& table : tables) {
        // Takes the content and the function pointer as copies of its own, so the job doesn't
        // depend on the loop's variables when it runs.
        auto make = [content = jobs.Content(), make = table.make](JobOutput& output) {
            ContentSource source(content, output);
            make(source);
        };
        jobs.Add({.name = table.name, .sources = table.sources, .make = make});
    }
}
