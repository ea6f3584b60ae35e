/*
 * Sets up the jobs for people: emotes, pets, the sheet of avatars, and for each person in the book
 * one job for the body's films and one for the faces. A film is a motion seen from one direction,
 * drawn frame by frame, reduced to few colors and packed. Faces take the same path through
 * AddPicture, and which of them are drawn depends on the body's prefix and on what the person's
 * line says.
 */
#include "tools/people/PeopleJobs.h"

#include <fmt/format.h>

#include <memory>

#include "engine/core/Digest.h"
#include "engine/core/QuickPicture.h"
#include "engine/core/Text.h"
#include "tools/art/FewColors.h"
#include "tools/art/MapScale.h"
#include "tools/builder/Job.h"
#include "tools/builder/Pack.h"
#include "tools/people/AvatarSheet.h"
#include "tools/people/EmoteJobs.h"
#include "tools/people/PeopleBook.h"
#include "tools/people/PersonPicture.h"
#include "tools/people/PersonPortrait.h"
#include "tools/people/PetJobs.h"

namespace {

constexpr float CloseUpDensity = 4;  // scenes show the defeated hero from close by
constexpr size_t FewestColors = 72;  // so small a picture needs no more
constexpr size_t ColorsOfFace = 128;

// The game reads the frames of some bodies as sprites, those of all others as plain bytes.
std::string_view EndingFor(std::string_view body) {
    // "_avatars" without a slash also covers the bodies under "_avatars_mining/".
    const bool isSprite = body.find('$') != body.npos || body.starts_with("_pets") || body.starts_with("_avatars");
    return isSprite ? ".png" : ".bytes";
}

bool CanDo(const PeopleBook::Person& person, const PersonMotion& motion) {
    constexpr std::string_view Everybodys[] = {"idle", "walk", "run"};
    // Avatars have every motion; the others only stand, walk and run.
    return person.body.starts_with(PeopleBook::Avatars) ||
           std::ranges::find(Everybodys, motion.name) != std::end(Everybodys);
}

// Whoever rests for a while does so in one picture, which is kept once.
void AddFilm(const Recipe& recipe, const PersonMotion& motion, std::string_view direction, float density,
             const std::string& folder, std::string_view ending, JobOutput& output) {
    std::string latest;
    for (size_t i = 0; i < motion.frames.size(); i++) {
        const std::string name = fmt::format("{}{}{}", folder, i + 1, ending);
        // Only the frame directly before is compared, so a picture that returns later in the film
        // is drawn again.
        if (i > 0 && motion.frames[i] == motion.frames[i - 1]) {
            // `latest` names the last frame that was drawn, not a repeat, so a long rest refers to
            // one picture throughout. It can't be empty here, since the first frame is always
            // drawn.
            output.Add(name, QuickPicture::PackAgain(Pack::Find(latest).name));
            continue;
        }
        StandingFrame frame = PersonPicture::Take(recipe, motion.frames[i], direction, density);
        // Has to come before packing, as it changes the frame's pixels in place.
        UseFewColors(frame.Pixels(), frame.Width(), FewestColors);
        output.Add(name, QuickPicture::Pack(frame.Pixels().data(), frame.Width(), frame.Height(), density));
        latest = name;
    }
}

void MakePerson(const PeopleBook::Person& person, JobOutput& output) {
    const Recipe recipe = person.Look();
    // The remainder lies between 0 and 7 and comes from the body's name, so that people who stand
    // together needn't all breathe alike.
    const PersonMotion own = PersonMotions::Idle(static_cast<int>(Digest::Fast(person.body) % 8));
    for (const PersonMotion& usual : PersonMotions::All()) {
        // The person's own idle takes the place of the usual one; the other motions are shared.
        const PersonMotion& motion = usual.name == own.name ? own : usual;
        if (!CanDo(person, motion)) continue;
        // Those who dig for ore have bodies of their own.
        const std::string body =
            motion.name == "mine" ? Text::Replace(person.body, PeopleBook::Avatars, "_avatars_mining/") : person.body;
        // These two motions get the finer density, which is also packed with the picture.
        const float density = motion.name == "defeat" || motion.name == "fall" ? CloseUpDensity : MapScale::Density;
        for (const std::string_view direction : motion.directions) {
            // With frame number and ending this gives, for example,
            // "migrated/bodies/oswin/down/idle/1.bytes".
            const std::string folder = fmt::format("migrated/bodies/{}/{}/{}/", body, direction, motion.name);
            AddFilm(recipe, motion, direction, density, folder, EndingFor(body), output);
        }
    }
}

// Returns its bytes.
std::string AddPicture(const std::string& name, PersonPortrait::Picture picture, JobOutput& output) {
    // The picture was passed by value, so the caller's pixels aren't touched.
    UseFewColors(picture.pixels, picture.width, ColorsOfFace);
    std::string bytes = QuickPicture::Pack(picture.pixels.data(), picture.width, picture.height, picture.density);
    output.Add("migrated/" + name + ".png", bytes);
    return bytes;
}

// The faces beside what people say. Tamers only ever have one.
void MakeMinis(const PeopleBook::Person& person, JobOutput& output) {
    constexpr std::string_view Tamers = "_tamers/";
    const Recipe recipe = person.Look();
    std::string calm;  // also the face of those whose mood isn't told
    // Tamers get one firm face under their name without the prefix. Other bodies that begin with
    // an underscore get no face here, and `calm` stays empty for them.
    if (person.body.starts_with(Tamers)) {
        const std::string name = person.body.substr(Tamers.size());
        AddPicture("minis-tamers/" + name, PersonPortrait::Mini(recipe, "firm", "tamers/" + name), output);
    } else if (!person.body.starts_with('_')) {
        calm = AddPicture("minis-common/" + person.body, PersonPortrait::Mini(recipe, "calm", person.body), output);
    }
    // Independent of the prefix: whoever speaks gets a face for each mood. The calm one reuses the
    // bytes from above if they exist and AreAlike finds that the two names give the same picture;
    // otherwise it is drawn.
    if (person.line["speaks"].Bool()) {
        for (const std::string_view mood : PersonPortrait::Moods) {
            const std::string name = fmt::format("{}-{}", person.body, mood);
            if (mood == "calm" && !calm.empty() && PersonPortrait::AreAlike(person.body, name))
                output.Add("migrated/minis-common/" + name + ".png", calm);
            else
                AddPicture("minis-common/" + name, PersonPortrait::Mini(recipe, mood, name), output);
        }
        // Large ones stand at the edge of the screen in great moments.
        AddPicture("portraits/" + person.body, PersonPortrait::Bust(recipe, "calm", person.body), output);
        // Calm has no ending, as it was added above under the plain name. Portraits join the mood
        // with an underscore, the small faces with a hyphen.
        for (const std::string_view mood : {"happy", "sad", "angry", "surprised"}) {
            const std::string name = fmt::format("{}_{}", person.body, mood);
            AddPicture("portraits/" + name, PersonPortrait::Bust(recipe, mood, name), output);
        }
    }
    for (const Json& circle : person.line["circles"]) {  // [name, mood]
        // The file is named by the entry itself and not by the body, so one person can have
        // several circles.
        AddPicture("minis-common/" + circle[0].String(), PersonPortrait::Circle(recipe, circle[1].Text()), output);
    }
}

}  // namespace

void AddPeopleJobs(JobList& jobs) {
    AddEmoteJobs(jobs);
    AddPetJobs(jobs);
    // Shared, because the jobs run after this function has returned. Making the book also fills
    // Props, which happens here before the jobs are made.
    const auto book = std::make_shared<const PeopleBook>(jobs.Content());
    AvatarSheet::AddJob(jobs, *book);
    for (const auto& person : book->All()) {
        Job job;
        job.name = "person " + person.body;
        job.sources = {"art/creatures/outlines.json", "art/creatures/parts.json", "people/parts.json"};
        // The person's own line stands in for people.json, which isn't among the sources; a change
        // to one person then leaves the settings of the others as they were.
        job.settings = person.line.Write();
        // `person` is a reference into the book's list, and the captured `book` keeps that list
        // alive. Without it the reference would dangle.
        job.make = [book, &person](JobOutput& output) { MakePerson(person, output); };
        // Added as a copy, since the same job gets a new name and a new task below and keeps its
        // sources and settings.
        jobs.Add(job);
        job.name = "face " + person.body;
        job.make = [book, &person](JobOutput& output) { MakeMinis(person, output); };
        jobs.Add(std::move(job));
    }
}
