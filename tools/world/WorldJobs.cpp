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
        std::vector<std::filesystem::path> sources;
    };
    static const Table tables[] = {
        {"species", SpeciesTable::Make, {"species", "skills/skills.json", "data/languages.json"}},
        {"skills", SkillTable::Make, {"skills", "data/languages.json"}},
        {"items", ItemTable::Make, {"items", "data/languages.json"}},
        {"texts", TextFolders::Make, {"texts", "data/languages.json"}},
        {"tamers", TamerTable::Make, {"tamers"}},
        {"tables", DataTables::Make, {"data"}},
    };
    for (const Table& table : tables) {
        auto make = [content = jobs.Content(), make = table.make](JobOutput& output) {
            ContentSource source(content, output);
            make(source);
        };
        jobs.Add({.name = table.name, .sources = table.sources, .make = make});
    }
}
