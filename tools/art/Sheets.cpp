/*
 * Looks up a kind of sheet by its name in one table and calls the function that draws it; all of
 * them are called with the same three arguments. The creature sheets are put together here:
 * creatures are chosen, each gets one or more poses, the poses are pictured in parallel, and the
 * pictures are then put into a contact sheet in order. Most other kinds are handed on to the
 * classes that draw them.
 */
#include "tools/art/Sheets.h"

#include <algorithm>
#include <cstdio>
#include <functional>

#include "engine/core/Digest.h"
#include "tools/art/Contact.h"
#include "tools/art/CosmicDye.h"
#include "tools/art/CreatureArt.h"
#include "tools/art/PackedSheets.h"
#include "tools/art/Silhouette.h"
#include "tools/art/Studio.h"
#include "tools/builder/Parallel.h"
#include "tools/effects/EffectSheet.h"
#include "tools/people/PeopleSheet.h"
#include "tools/places/PlacesSheet.h"
#include "tools/sound/SoundSheet.h"

namespace {

// Which creatures a sheet shows, and how.
enum class Cast { All, Backs, Young, Shapes };

// Points into the list of a CreatureArt, which has to outlive the pose.
struct Pose {
    const CreatureArt::Creature* creature;
    bool fromBehind = false;
    bool isCosmic = false;
    bool isBlack = false;  // whoever is known by his outline needs no colours
};

// Models the creature, fits it into 92 % of the cell (about 304 of 330 pixels) and flattens it to
// a square. The view alone does not decide where it ends up: the box around what was really drawn
// is measured, and its centre is moved to the middle of the cell.
std::vector<uint32_t> TakePicture(const Pose& pose, int cell) {
    const Sculpture sculpture = CreatureArt::Model(*pose.creature, pose.fromBehind);
    const float inside = static_cast<float>(cell) * 0.92f;
    const auto view = Studio::Fit(sculpture, pose.fromBehind ? Studio::FromBehind : Studio::FromFront, inside, inside);
    // The number comes from the family's name, not the creature's, so all stages of a family get
    // the same one, from 0 to 999.
    const Studio::Dye dye =
        pose.isCosmic ? CosmicDye(static_cast<int>(Digest::Fast(pose.creature->family) % 1000)) : Studio::Dye();
    const auto picture = Studio::Take(sculpture, view, {dye})[0];
    const Vec2 center = Studio::Around(picture).Center();
    const float half = static_cast<float>(cell) / 2;
    std::vector<uint32_t> pixels = Studio::Flatten(picture, cell, cell, Vec2{half, half} - center);
    if (pose.isBlack) {
        // Keeps the alpha in the top byte and clears the three colours, which leaves a black shape
        // with its soft edges.
        for (uint32_t& pixel : pixels) pixel &= 0xff000000;
    }
    return pixels;
}

// Species, families and recipe files can be named. Few creatures are shown from all sides, many from the front.
bool DrawCreatures(const std::filesystem::path& file, const std::vector<std::string>& names,
                   const std::filesystem::path& content, Cast cast) {
    constexpr size_t Few = 4;
    const bool fromBehind = cast == Cast::Backs;
    const bool isOfYoung = cast == Cast::Young || cast == Cast::Shapes;
    // The chosen creatures and the poses are pointers into this object, so it must stay until the
    // pictures are taken.
    const CreatureArt art(content);
    std::vector<const CreatureArt::Creature*> chosen;
    for (const auto& creature : art.All()) {
        // A name can match in three ways, and one match is enough. A family's name therefore
        // brings in all its stages, and the name of a recipe file, without its extension, whatever
        // is written in it.
        const auto isNamed = [&](const std::string& name) {
            return name == creature.name || name == creature.family || name == creature.recipeFile.stem().string();
        };
        if (isOfYoung && creature.stage > 1) continue;
        // Creatures without a recipe line are left out even when they are named. No names at all
        // means everyone.
        if (creature.line && (names.empty() || std::ranges::any_of(names, isNamed))) chosen.push_back(&creature);
    }
    if (chosen.empty()) {
        std::puts("there is no such creature");
        return false;
    }
    std::vector<Pose> poses;
    for (const auto* creature : chosen) {
        poses.push_back({creature, fromBehind, false, cast == Cast::Shapes});
        // Up to four creatures get four poses each: the side asked for, the other side, and both
        // sides in the cosmic dye. Three creatures make 12 pictures, five make only 5. Sheets of
        // the young stay at one pose however few there are.
        if (chosen.size() > Few || isOfYoung) continue;
        poses.push_back({creature, !fromBehind});
        poses.push_back({creature, false, true});
        poses.push_back({creature, true, true});
    }
    // The whole cast is drawn in cells of 200, a selection in cells of 330. The number after it
    // falls from 20 to 8, 6 and 4 as fewer are chosen; 4 is also the number of poses that each of
    // a few creatures gets.
    const int cell = names.empty() ? 200 : 330;
    Contact sheet(cell,
                  names.empty()         ? 20
                  : chosen.size() > 32  ? 8
                  : chosen.size() > Few ? 6
                                        : 4,
                  static_cast<int>(poses.size()));
    // Sized beforehand, so that each parallel task writes to an element of its own and needs no
    // lock. The sheet is filled only afterwards, by one thread and in the order of the poses.
    std::vector<std::vector<uint32_t>> pictures(poses.size());
    Parallel::ForEach(poses.size(), [&](size_t i) { pictures[i] = TakePicture(poses[i], cell); });
    for (size_t i = 0; i < pictures.size(); i++) sheet.Put(static_cast<int>(i), pictures[i]);
    return sheet.Write(file);
}

// Pairs of which one could be taken for the other, side by side.
bool DrawClose(const std::filesystem::path& file, const std::vector<std::string>&,
               const std::filesystem::path& content) {
    // Names are ignored here: the comparison runs over all creatures.
    const CreatureArt art(content);
    const std::vector<std::vector<uint32_t>> pictures = Silhouette::DrawAll(art);
    const auto pairs = Silhouette::FindClose(art, pictures);
    Contact sheet(Silhouette::Size, 16, static_cast<int>(pairs.size()) * 2);
    for (size_t i = 0; i < pairs.size() * 2; i++) {
        // Two cells belong to each pair: pair 3 fills cells 6 and 7.
        const auto* creature = i % 2 == 0 ? pairs[i / 2].one : pairs[i / 2].other;
        // The pair points into art.All(), so the distance from its start is the creature's index.
        // This relies on DrawAll keeping its pictures in the same order as that list.
        std::vector<uint32_t> pixels = pictures[static_cast<size_t>(creature - art.All().data())];
        for (uint32_t& pixel : pixels) pixel &= 0xff000000;
        sheet.Put(static_cast<int>(i), pixels);
    }
    for (const auto& pair : pairs)
        std::printf("%s %s %.0f %%\n", pair.one->name.c_str(), pair.other->name.c_str(), pair.shared * 100);
    // Finding no pair is a success too, and then no file is written.
    return pairs.empty() || sheet.Write(file);
}

struct SheetKind {
    const char* name;
    std::function<bool(const std::filesystem::path& file, const std::vector<std::string>& names,
                       const std::filesystem::path& content)>
        draw;
};

const std::vector<SheetKind>& AllSheets() {
    using Path = std::filesystem::path;
    using Names = std::vector<std::string>;
    // Built at the first call and kept. The order here is the order in which the names are listed
    // when a kind is unknown. Functions that take no content folder are wrapped in a lambda that
    // drops it.
    static const std::vector<SheetKind> kinds = {
        {"creatures", [](const Path& file, const Names& names,
                         const Path& content) { return DrawCreatures(file, names, content, Cast::All); }},
        {"backs", [](const Path& file, const Names& names,
                     const Path& content) { return DrawCreatures(file, names, content, Cast::Backs); }},
        {"young", [](const Path& file, const Names& names,
                     const Path& content) { return DrawCreatures(file, names, content, Cast::Young); }},
        {"shapes", [](const Path& file, const Names& names,
                      const Path& content) { return DrawCreatures(file, names, content, Cast::Shapes); }},
        {"close", DrawClose},
        {"models", PeopleSheet::Draw},
        {"faces", PeopleSheet::DrawFaces},
        {"map", PlacesSheet::DrawMap},
        {"things", PlacesSheet::DrawThings},
        {"backdrop", PlacesSheet::DrawBackdrop},
        {"people",
         [](const Path& file, const Names& names, const Path&) { return PackedSheets::DrawPeople(file, names); }},
        {"icons",
         [](const Path& file, const Names& names, const Path&) { return PackedSheets::DrawIcons(file, names); }},
        {"interface",
         [](const Path& file, const Names& names, const Path&) { return PackedSheets::DrawInterface(file, names); }},
        {"effects",
         [](const Path& file, const Names& names, const Path&) { return PackedSheets::DrawEffects(file, names); }},
        {"frames", EffectSheet::Draw},
        {"folder",
         [](const Path& file, const Names& names, const Path&) { return PackedSheets::DrawFolder(file, names); }},
        {"sounds", [](const Path& file, const Names& names, const Path&) { return SoundSheet::Draw(file, names); }},
        {"maps", [](const Path& file, const Names& names, const Path&) { return PackedSheets::DrawMaps(file, names); }},
    };
    return kinds;
}

}  // namespace

bool Sheets::Draw(const std::string& kind, const std::filesystem::path& file, const std::vector<std::string>& names,
                  const std::filesystem::path& content) {
    // Collects the names passed over on the way, each with a space in front, which is why the
    // message has none after its colon. It is complete only when nothing matched, the one case in
    // which it is printed.
    std::string known;
    for (const SheetKind& sheet : AllSheets()) {
        if (sheet.name == kind) return sheet.draw(file, names, content);
        known += std::string(" ") + sheet.name;
    }
    std::printf("there is no sheet \"%s\", only:%s\n", kind.c_str(), known.c_str());
    return false;
}
