/*
 * Keeps the people, creatures and things of painted scenes ready for several jobs, and works out
 * what a job depends on. For that it collects the texts in a scene's file and tries each of them
 * as the name of a thing, a person or a detail picture.
 */
#include "tools/places/Company.h"

#include <fmt/format.h>

#include <set>

#include "engine/core/Text.h"

namespace {

// The parts have to be loaded before the scenery is built. Whatever this reading reports is
// dropped with `unheard`.
Scenery ReadScenery(const std::filesystem::path& content) {
    JobOutput unheard;
    ContentSource source(content, unheard);
    ThingBook::LoadParts(source);
    return Scenery(source, 1);
}

// Takes texts at any depth, names or not; the set keeps each of them once.
void GatherTexts(const Json& value, std::set<std::string>& texts) {
    if (value.IsText()) texts.insert(value.String());
    for (const Json& inner : value) GatherTexts(inner, texts);
}

}  // namespace

Company::Company(const std::filesystem::path& content)
    : content_(content), cast_(content), scenery_(ReadScenery(content)) {
    JobOutput unheard;
    people_ = ContentSource(content, unheard).ReadJson("people/people.json");
}

void Company::AddSources(Job& job, const std::string& file) const {
    job.sources.insert(job.sources.end(), {file, "places/parts.json", "art/creatures", "people/parts.json"});
    JobOutput unheard;
    std::set<std::string> names;
    GatherTexts(ContentSource(content_, unheard).ReadJson(file), names);
    for (const std::string& name : names) {
        if (const auto* thing = scenery_.Things().Find(name)) job.settings += thing->text.Write();
        // Puts descriptions themselves into the settings, so these change with the people and
        // things that the scene names.
        job.settings += people_[name].Write();
        // Only what stands before the first colon names the file: "lamp:2" leads to
        // places/details/lamp.svg.
        const std::string detail = fmt::format("places/details/{}.svg", Text::Split(name, ':')[0]);
        std::error_code problem;
        if (std::filesystem::exists(content_ / detail, problem)) job.sources.push_back(detail);
    }
}
