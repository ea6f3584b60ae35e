/*
 * Gathers the resting frames of every avatar on one sheet, with a list that tells where each frame
 * lies. AddJob picks the avatars from the book and copies what the job needs; the job then draws
 * them, arranges the sheet and writes list and picture. Frames that equal the one before them
 * aren't drawn again but only listed a second time, at the same place.
 */
#include "tools/people/AvatarSheet.h"

#include <fmt/format.h>

#include <algorithm>

#include "tools/art/SpriteSheet.h"
#include "tools/builder/Job.h"
#include "tools/people/PeopleBook.h"
#include "tools/people/PersonPicture.h"

namespace {

constexpr std::string_view SheetName = "migrated/spritesheets/previews-avatars";

// Frames during which somebody rests show the picture before them.
struct Repeat {
    // `original` names a frame that was really drawn, so its place can be looked up in the sheet's
    // own list.
    std::string name, original;
};

void AddAvatar(const std::string& body, const Recipe& look, SpriteSheet& sheet, std::vector<Repeat>& repeats) {
    const auto& motions = PersonMotions::All();
    const auto idle = std::ranges::find(motions, "idle", &PersonMotion::name);
    if (idle == std::end(motions)) return;
    std::string latest;
    for (size_t i = 0; i < idle->frames.size(); ++i) {
        // The prefix is cut off and frames count from 1: "_avatars/male-default" gives
        // "male-default-down-idle-1".
        const std::string name = fmt::format("{}-down-idle-{}", body.substr(PeopleBook::Avatars.size()), i + 1);
        // `latest` stays at the last drawn frame. For the frames A A A B, the second and third
        // both refer to the first, and the fourth is drawn.
        if (i > 0 && idle->frames[i] == idle->frames[i - 1]) {
            repeats.push_back({name, latest});
            continue;
        }
        StandingFrame frame = PersonPicture::Take(look, idle->frames[i], "down", 1);
        sheet.Add({name, frame.Width(), frame.Height(), frame.Pixels(), {0.5f, 0}});
        latest = name;
    }
}

std::string ListOf(const SpriteSheet& sheet, const std::vector<Repeat>& repeats) {
    JsonWriter drawn, all;
    sheet.WriteList(drawn, "previews-avatars.png");
    // The sheet's list is parsed again because the repeats need the places that it gave to the
    // drawn frames.
    const Json list = Json::Parse(drawn.Text(), SheetName);
    all.BeginObject().Key("picture").Value(list["picture"]).Key("sprites").BeginObject();
    for (const auto& [name, place] : list["sprites"].Members()) all.Key(name).Value(place);
    for (const Repeat& repeat : repeats) all.Key(repeat.name).Value(list["sprites"][repeat.original]);
    all.EndObject().EndObject();
    return all.Text();
}

}  // namespace

void AvatarSheet::AddJob(JobList& jobs, const PeopleBook& book) {
    std::vector<std::pair<std::string, Recipe>> avatars;
    std::string settings;
    for (const auto& person : book.All()) {
        if (!person.body.starts_with(PeopleBook::Avatars)) continue;
        avatars.emplace_back(person.body, person.Look());
        // The sources below don't include people.json, so what it says of the avatars enters the
        // job through its settings.
        settings += person.body + person.line.Write();
    }
    Job job;
    job.name = "avatars to choose from";
    job.sources = {"art/creatures/outlines.json", "art/creatures/parts.json", "people/parts.json"};
    job.settings = settings;
    // The recipes are captured as copies, so the job doesn't depend on the book still being there.
    job.make = [avatars](JobOutput& output) {
        SpriteSheet sheet;
        std::vector<Repeat> repeats;
        for (const auto& [body, look] : avatars) AddAvatar(body, look, sheet, repeats);
        // The frames are arranged when the last has been added, and before the list and the
        // picture are asked for.
        sheet.Arrange();
        output.Add(std::string(SheetName) + ".sprite", ListOf(sheet, repeats));
        output.Add(std::string(SheetName) + ".png", sheet.Picture());
    };
    jobs.Add(std::move(job));
}
