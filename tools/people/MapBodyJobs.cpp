/*
 * Writes a prefab for each species, in which a shadow and a jointed body are scaled to the height
 * that the species has on maps. Heights are given in tiles, with a usual one for species that
 * aren't listed. Two further prefabs leave the skeleton open, and listed heights that belong to no
 * species are reported.
 */
#include "tools/people/MapBodyJobs.h"

#include <fmt/format.h>

#include <algorithm>

#include "tools/art/MapScale.h"
#include "tools/builder/Job.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SpeciesBook.h"

namespace {

constexpr const char* Heights = "people/creatures.json";
constexpr float BodyHeight = 4;  // in canvas units, as the bodies of battles are made
constexpr float ShadowWidth = 0.8f, ShadowHeight = 0.24f;
constexpr float Ground = 31;  // above the lower edge of an event, as for people

// Without a species the game adds the skeleton.
std::string Layout(const std::string& species, float tiles) {
    // A body 80 units tall gets a shadow of 64 by 19.2 and a scale of 20, as it is made 4 units
    // tall.
    const float height = tiles * MapScale::Tile;
    // The text ends with a comma because "animation" follows it in the same object; left empty, it
    // leaves valid JSON too.
    const std::string data =
        species.empty() ? "" : fmt::format(R"("data": "monsters-front/{0}/{0}_SkeletonData", )", species);
    // Doubled braces print a single one, and only the numbered ones are filled in.
    return fmt::format(R"({{"anchor": "bottom", "pos": [0, {0}], "size": 0, "children": [)"
                       R"({{"name": "shadow", "size": [{1}, {2}], "image": "pictures/world/shadow"}},)"
                       R"({{"name": "body", "size": 0, "scale": {3}, "skeleton": )"
                       R"({{{4}"animation": "idle"}}}}]}})",
                       Ground, height * ShadowWidth, height * ShadowHeight, height / BodyHeight, data);
}

void MakeBodies(ContentSource source) {
    const Json heights = source.ReadJson(Heights);
    ContentSource unheard = source.Unheard();
    const SpeciesBook book(unheard);
    for (const Species& species : book.All()) {
        // The usual height steps in where the species has none of its own.
        const float tiles = heights["species"][species.id].Float(heights["usual"].Float());
        source.Output().Add(fmt::format("migrated/bodies-spine/{}/prefab.prefab", species.id),
                            Layout(species.id, tiles));
    }
    for (const char* firstFriend : {"companion", "guest"}) {
        source.Output().Add(fmt::format("migrated/bodies-spine/{}/prefab.prefab", firstFriend),
                            Layout("", heights["usual"].Float()));
    }
    // Goes the other way round, from the heights to the species, so that a misspelled id is
    // reported at its own line and doesn't silently leave a creature at the usual height.
    for (const auto& [id, height] : heights["species"].Members()) {
        if (std::ranges::find(book.All(), id, &Species::id) == book.All().end())
            source.Fail(Heights, height.Line(), fmt::format("there is no species \"{}\"", id));
    }
}

}  // namespace

void AddMapBodyJobs(JobList& jobs) {
    jobs.Add({.name = "creatures on maps",
              .sources = {Heights, "species"},
              .make = [content = jobs.Content()](JobOutput& output) { MakeBodies(ContentSource(content, output)); }});
}
