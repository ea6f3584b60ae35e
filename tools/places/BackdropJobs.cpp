/*
 * Turns the JSON files of "backgrounds" into finished battle backdrops, one job for each.
 * AddBackdropJobs only lists the files and what they depend on; the painting waits in the job's
 * function, which calls MakeBackdrop. That paints the layers of one file and puts a body and a
 * sheet for each into the job's output.
 */
#include "tools/places/BackdropJobs.h"

#include <fmt/format.h>

#include "tools/builder/Job.h"
#include "tools/places/BattleLook.h"
#include "tools/places/Company.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr std::string_view End = ".json";
constexpr float Overlap = 8;

void MakeBackdrop(const std::string& file, const std::string& name, const Company& company, ContentSource source) {
    const Json layers = source.ReadJson(file);
    BackdropPainter painter = company.Painter(source);
    const bool isOfBattle = !layers.Has("movement");
    const std::string movement = isOfBattle ? "idle" : layers["movement"].String();
    // Painted ahead of the loop, wherever it stands in the file, because the sky's floor depends
    // on it.
    Backdrop ground = painter.Paint(layers["ground"], "content/" + file);
    // In a battle the two keep together, so nobody sees the sky behind the ground.
    const float horizon = isOfBattle ? ground.SolidFrom() - Overlap : -Backdrop::HalfHeight;
    for (const auto& [layer, parts] : layers.Members()) {
        if (parts.GetKind() != Json::Kind::Array) continue;
        Backdrop backdrop = layer == "ground" ? std::move(ground)
                                              : painter.Paint(parts, "content/" + file,
                                                              layer == "sky" ? horizon : -Backdrop::HalfHeight);
        if (isOfBattle) backdrop.Paint(BattleLook(source.ReadJson("looks/battles.json"), name));
        const std::string path = fmt::format("migrated/backgrounds/{}/{}", name, layer);
        // Body goes before Sheet, which merely hands out a string the backdrop has stored.
        source.Output().Add(path + ".asset", backdrop.Body(fmt::format("{}.png", layer), movement));
        source.Output().Add(path + ".png", backdrop.Sheet());
    }
}

}  // namespace

void AddBackdropJobs(JobList& jobs, const std::shared_ptr<const Company>& company) {
    JobOutput output;
    ContentSource found(jobs.Content(), output);
    for (const std::string& file : found.List("backgrounds", End)) {
        // "backgrounds/meadow.json" becomes "meadow": 23 letters less 11, the slash and 5 for the
        // ending leave 6.
        const std::string name = file.substr(file.find('/') + 1, file.size() - file.find('/') - 1 - End.size());
        Job job;
        job.name = "backdrop " + name;
        company->AddSources(job, file);
        job.sources.emplace_back("looks/battles.json");
        // Captured by value, since the loop's strings are gone once this function returns.
        job.make = [file, name, company, content = jobs.Content()](JobOutput& result) {
            MakeBackdrop(file, name, *company, ContentSource(content, result));
        };
        jobs.Add(std::move(job));
    }
}
