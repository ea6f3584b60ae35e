/*
 * Renders people from the book into contact sheets, one of whole figures and one of faces. Both
 * functions choose people first, settle the full list of pictures next, and only then render.
 * Rendering runs in parallel, with each task writing the slot of its own index, so the order on
 * the sheet doesn't depend on which finishes first. The sheet itself is filled afterwards in a
 * plain loop and written last.
 */
#include "tools/people/PeopleSheet.h"

#include <cstdio>
#include <optional>

#include "tools/art/Contact.h"
#include "tools/builder/Parallel.h"
#include "tools/people/PeopleBook.h"
#include "tools/people/PersonPicture.h"
#include "tools/people/PersonPortrait.h"

namespace {

// Points into the book, so the PeopleBook has to outlive the shots.
struct Shot {
    const PeopleBook::Person* person;
    std::string_view direction;
    PersonPose pose;
};

}  // namespace

bool PeopleSheet::Draw(const std::filesystem::path& file, const std::vector<std::string>& names,
                       const std::filesystem::path& content) {
    constexpr size_t Few = 6;
    const float Density = names.empty() ? 1.5f : 2;
    const PeopleBook book(content);
    std::vector<const PeopleBook::Person*> chosen;
    for (const auto& person : book.All()) {
        // No names means everybody. People come in the book's order, not in that of the names, and
        // a name that fits nobody is passed over as long as another one fits.
        if (names.empty() || std::ranges::find(names, person.body) != names.end()) chosen.push_back(&person);
    }
    if (chosen.empty()) {
        std::puts("there is nobody of that name");
        return false;
    }
    std::vector<Shot> shots;
    for (const auto* person : chosen) {
        for (const auto direction : {"down", "right", "up"}) shots.push_back({person, direction, {}});
        // A small group gets 3 + 6 + 3 = 12 pictures each, which fills two rows of six. A larger
        // one gets 3 each, so four people share a row of twelve.
        if (chosen.size() <= Few) {
            for (const auto direction : {"down", "right", "up"}) {
                shots.push_back({person, direction, PersonMotions::Walk().frames.front()});
                shots.push_back({person, direction, PersonMotions::Run().frames.back()});
            }
            shots.push_back({person, "down", PersonMotions::Victory().frames.back()});
            shots.push_back({person, "down", PersonMotions::Defeat().frames.front()});
            shots.push_back({person, "right", PersonMotions::Mine().frames[4]});
        }
        // Breathing shows what changes places from one picture to the next.
        if (chosen.size() > 1) continue;
        for (const auto direction : {"down", "right"}) {
            for (const PersonPose& pose : PersonMotions::Idle().frames) shots.push_back({person, direction, pose});
        }
    }
    // A cell grows with the density: 231 pixels at 1.5 and 308 at 2.
    Contact sheet(static_cast<int>(154 * Density), chosen.size() <= Few ? 6 : 12, static_cast<int>(shots.size()));
    std::vector<std::optional<StandingFrame>> pictures(shots.size());
    Parallel::ForEach(shots.size(), [&](size_t i) {
        pictures[i] = PersonPicture::Take(shots[i].person->Look(), shots[i].pose, shots[i].direction, Density);
    });
    for (size_t i = 0; i < pictures.size(); i++) {
        sheet.PutFitted(static_cast<int>(i), pictures[i]->Pixels(), pictures[i]->Width(), pictures[i]->Height());
    }
    return sheet.Write(file);
}

bool PeopleSheet::DrawFaces(const std::filesystem::path& file, const std::vector<std::string>& names,
                            const std::filesystem::path& content) {
    constexpr int Moods = static_cast<int>(std::size(PersonPortrait::Moods));
    const int Cell = names.empty() ? 190 : 270;
    const PeopleBook book(content);
    std::vector<const PeopleBook::Person*> chosen;
    for (const auto& person : book.All()) {
        if (names.empty() || std::ranges::find(names, person.body) != names.end()) chosen.push_back(&person);
    }
    // With names, a row is one person and a column one mood; without, everybody is shown calm.
    const int columns = names.empty() ? 12 : Moods;
    std::vector<PersonPortrait::Picture> pictures(names.empty() ? chosen.size() : chosen.size() * Moods);
    Parallel::ForEach(pictures.size(), [&](size_t i) {
        // With names, the quotient picks the person and the remainder the mood: index Moods + 2 is
        // the second person's third mood.
        const auto* person = chosen[names.empty() ? i : i / Moods];
        pictures[i] = PersonPortrait::Mini(person->Look(), names.empty() ? "calm" : PersonPortrait::Moods[i % Moods]);
    });
    Contact sheet(Cell, columns, static_cast<int>(pictures.size()));
    for (size_t i = 0; i < pictures.size(); i++) {
        sheet.PutFitted(static_cast<int>(i), pictures[i].pixels, pictures[i].width, pictures[i].height);
    }
    return sheet.Write(file);
}
