#include "tools/people/AvatarSheet.h"

#include <fmt/format.h>

#include <algorithm>

#include "tools/art/SpriteSheet.h"
#include "tools/builder/Job.h"
#include "tools/people/PeopleBook.h"
#include "tools/people/PersonPicture.h"

namespace {

constexpr std::string_view Avatars = "_avatars/";
constexpr std::string_view SheetName = "migrated/spritesheets/previews-avatars";

void AddAvatar(const std::string& body, const Recipe& look, SpriteSheet& sheet) {
    const auto& motions = PersonMotions::All();
    const auto idle = std::ranges::find(motions, "idle", &PersonMotion::name);
    if (idle == std::end(motions)) return;
    for (size_t i = 0; i < idle->frames.size(); ++i) {
        StandingFrame frame = PersonPicture::Take(look, idle->frames[i], "down", 1);
        sheet.Add({fmt::format("{}-down-idle-{}", body.substr(Avatars.size()), i + 1),
                   frame.Width(),
                   frame.Height(),
                   frame.Pixels(),
                   {0.5f, 0}});
    }
}

}  // namespace

void AvatarSheet::AddJob(JobList& jobs, const PeopleBook& book) {
    std::vector<std::pair<std::string, Recipe>> avatars;
    std::string settings;
    for (const auto& person : book.All()) {
        if (!person.body.starts_with(Avatars)) continue;
        avatars.emplace_back(person.body, person.Look());
        settings += person.body + person.line.Write();
    }
    Job job;
    job.name = "avatars to choose from";
    job.sources = {"art/creatures/outlines.json", "art/creatures/parts.json", "people/parts.json"};
    job.settings = settings;
    job.make = [avatars](JobOutput& output) {
        SpriteSheet sheet;
        for (const auto& [body, look] : avatars) AddAvatar(body, look, sheet);
        sheet.Arrange();
        JsonWriter list;
        sheet.WriteList(list, "previews-avatars.png");
        output.Add(std::string(SheetName) + ".sprite", list.Text());
        output.Add(std::string(SheetName) + ".png", sheet.Picture());
    };
    jobs.Add(std::move(job));
}
