#include "EffectJobs.h"

#include "ContentSource.h"
#include "EffectScripts.h"
#include "Job.h"

namespace {

// All texts as one, without their comments.
void PackScripts(ContentSource source) {
    std::string all;
    EffectScripts::ByName scripts;
    for (const std::string& name : source.List("effects/scripts/", ".txt")) {
        const std::string text = source.ReadText(name);
        EffectScripts::Read(text, scripts,
                            [&](int line, const std::string& reason) { source.Fail(name, line, reason); });
        all += text + "\n";
    }
    source.Output().Add("effects/scripts.txt", std::move(all));
}

}  // namespace

void AddEffectJobs(JobList& jobs) {
    jobs.Add({.name = "effect scripts",
              .sources = {"effects/scripts"},
              .make = [content = jobs.Content()](JobOutput& output) { PackScripts(ContentSource(content, output)); }});
}
