/*
 * Gathers all names of a kind and tells whether a given name is one of them. Check asks Names,
 * which builds the set of a kind on first use and keeps it in names_, so later questions don't
 * read the content again. Items, species and skills come from their books, speakers and directions
 * have branches of their own, and the other kinds are found through Homes, whose places AddFrom
 * takes apart.
 */
#include "tools/world/NameBook.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/ItemBook.h"
#include "tools/world/SkillBook.h"
#include "tools/world/SpeciesBook.h"

namespace {

// Where names of a kind stand: as keys of a table ("data/shops.json") or of all tables in a folder ("art/creatures/"),
// as files ("music/*.txt"), or at the margin of texts ("sounds/+.txt").
struct Home {
    // A kind may have several rows, as "body" does; their names end up in one set.
    std::string_view kind;
    std::string_view place;
};
constexpr Home Homes[] = {
    {"backdrop", "backgrounds/*.json"},
    {"banner", "pictures/banners/*.json"},
    {"body", "people/objects.json"},
    {"body", "people/people.json"},
    {"body", "people/pets.json"},
    {"bubble", "people/emotes.json"},
    {"build", "species/rules.json>builds"},
    {"crafter", "data/crafters.json"},
    {"effect", "effects/scripts/+.txt"},
    {"element", "data/elements.json"},
    {"head icon", "people/headicons/*.svg"},
    {"land", "places/lands/*.json"},
    {"liquid", "liquids/*.ui.json"},
    {"parallax", "pictures/parallaxes/*.json"},
    {"plan", "species/rules.json>foods>plan"},
    {"popup", "popups/*.ui.json"},
    {"quest", "data/quests.json"},
    {"rarity", "data/rarity.json"},
    {"recipe", "art/creatures/"},
    {"shop", "data/shops.json"},
    {"sound", "sounds/+.txt"},
    {"tamer", "tamers/tamers.json"},
    {"track", "music/*.txt"},
    {"trade", "data/trades.json"},
    {"weather", "weathers/*.ui.json"},
};
constexpr std::string_view EffectMark = "fx_";  // tables leave it out

// These have books of their own, or none.
constexpr std::string_view OtherKinds[] = {"item", "species", "skill", "speaker", "direction"};

// Adds the names of one place. The form of the text decides how: a slash at the end means all
// tables of a folder, "*" names of files, "+" first words of lines, and neither sign a single
// table.
template <class Names>
void AddFrom(ContentSource& source, std::string_view place, Names& names) {
    if (place.ends_with('/')) {
        // List gives names relative to the content folder, so each can serve as a place itself; it
        // ends with ".json", and the call goes no deeper.
        for (const std::string& table : source.List(place, ".json")) AddFrom(source, table, names);
        return;
    }
    const size_t sign = place.find_first_of("*+");
    if (sign == place.npos) {
        const std::vector<std::string> path = Text::Split(place, '>');
        Json table = source.ReadJson(path[0]);
        // "species/rules.json>foods>plan" opens the file, steps into "foods", then "plan", and
        // takes the keys found there.
        for (size_t i = 1; i < path.size(); i++) table = table[path[i]];
        for (const auto& [key, value] : table.Members()) names.emplace(key);
        return;
    }
    const std::string_view folder = place.substr(0, sign), ending = place.substr(sign + 1);
    for (const std::string& file : source.List(folder, ending)) {
        if (place[sign] == '*') {
            names.insert(file.substr(folder.size(), file.size() - folder.size() - ending.size()));
            continue;
        }
        for (const std::string& line : Text::Split(source.ReadText(file), '\n')) {
            // The name reaches to the first blank, or over the whole line without one. "fx_spark
            // 3" gives "spark"; indented lines give an empty name and are skipped below, as are
            // those that start with "#".
            std::string name = line.substr(0, line.find(' '));
            if (name.starts_with(EffectMark)) name.erase(0, EffectMark.size());
            if (!name.empty() && name[0] != '#') names.insert(name);
        }
    }
}

}  // namespace

// A kind with a row in Homes is known without further work; any other needs an entry in OtherKinds
// and, to have names, a branch in Names.
bool NameBook::KnowsKind(std::string_view kind) {
    return std::ranges::find(OtherKinds, kind) != std::end(OtherKinds) ||
           std::ranges::find(Homes, kind, &Home::kind) != std::end(Homes);
}

const NameBook::Set& NameBook::Names(std::string_view kind) {
    const auto known = names_.find(kind);
    if (known != names_.end()) return known->second;
    Set names;
    if (kind == "item") {
        const ItemBook book(source_);
        for (const ItemBook::Item& item : book.Items()) names.insert(item.id);
    } else if (kind == "species") {
        const SpeciesBook book(source_);
        for (const Species& species : book.All()) names.insert(species.id);
    } else if (kind == "skill") {
        const SkillBook book(source_);
        for (const SkillBook::Skill& skill : book.Skills()) names.insert(std::to_string(skill.id));
    }
    if (kind == "speaker") {
        // Scripts write the English names.
        for (const std::string& line : Text::Split(source_.ReadText("texts/ui-patch-112/nameboxes.txt"), '\n')) {
            // In "en Old Man | ..." the separator is at 10, so 7 characters from position 3 give
            // "Old Man". Without a separator the rest of the line is taken.
            for (const std::string_view language : {"en ", "all "}) {
                if (line.starts_with(language))
                    names.emplace(Text::Trim(line.substr(language.size(), line.find(" | ") - language.size())));
            }
        }
    }
    if (kind == "track") names.insert("null");  // silence
    if (kind == "direction") names = {"up", "down", "left", "right"};
    // Kinds without a row pass through unchanged. An unknown kind ends with an empty set, so Check
    // then rejects every name.
    for (const Home& home : Homes) {
        if (home.kind == kind) AddFrom(source_, home.place, names);
    }
    return names_.emplace(kind, std::move(names)).first->second;
}

// An empty result means that the name is known. Otherwise it is the text of a finding, which the
// caller has to report, as no file or line is known here.
std::string NameBook::Check(std::string_view kind, std::string_view name) {
    const Set& names = Names(kind);
    if (names.contains(name)) return "";
    return fmt::format("there is no {} \"{}\"{}", kind, name, Spelling::Hint(name, {names.begin(), names.end()}));
}
