/*
 * Joins families, rules, skills and texts into the species table, the list of cries and the string
 * files. Make reads its sources first, merges texts and former names into one list of
 * descriptions, checks that list and only then writes. The list is shared by reading, checking and
 * writing: a species' entry is at its number less one, and an empty file in it marks a species
 * without texts. SpeciesWriter turns the species into records, working out values, body and
 * evolution from the rules and leaving the skills to SkillChooser.
 */
#include "tools/world/SpeciesTable.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Digest.h"
#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SkillBook.h"
#include "tools/world/SkillChooser.h"
#include "tools/world/SpeciesBook.h"
#include "tools/world/StringFile.h"
#include "tools/world/TextBlocks.h"

namespace {

constexpr const char* SpeciesTexts = "species/texts";
constexpr const char* FormerNames = "species/former-names.txt";

// A pixel of a body is 1/100 unit, and the game shows creatures 30 times as large as their scale: at this scale a body
// has the size of its pictures.
constexpr float OwnSize = 100 / 30.0f;
constexpr int HighestCommonRarity = 5;

// Species from this number on have their texts in a folder of their own.
constexpr int FirstLaterNumber = 382;

constexpr const char* Values[] = {"hp", "sta", "atk", "def", "spd"};

// What the text sources say about a species, by language.
struct Description {
    std::string file;  // empty: nothing yet
    int line = 0;
    std::vector<std::string> names;  // an empty one is that of the species
    std::vector<std::string> texts;
    std::vector<std::string> formerNames;
};

// Writes the records of the table, one species after the other.
class SpeciesWriter {
  public:
    // Keeps references to the book, descriptions, skills and rules, which must therefore outlive
    // it; Make uses it as a temporary within one statement.
    SpeciesWriter(const SpeciesBook& book, const std::vector<Description>& descriptions, const SkillBook& skills,
                  const Json& rules)
        : book_(book), descriptions_(descriptions), rules_(rules), chooser_(skills, rules["skills"]) {}

    std::string Write() {
        writer_.BeginObject();
        for (const Species& species : book_.All()) {
            writer_.Key(species.id).BeginObject();
            WriteRecord(species);
            writer_.EndObject();
        }
        writer_.EndObject();
        return writer_.Text();
    }

  private:
    void WriteRecord(const Species& species) {
        const SpeciesFamily& family = *species.family;
        bool isLast = species.stage + 1 == static_cast<int>(family.stages.size());
        bool isLone = family.stages.size() == 1;
        // The raised value goes into the record's rarity alone: 3 becomes 4, 5 stays 5. Strength,
        // foods and evolution go by family.rarity.
        int rarity = family.rarity;
        // The last of a line is seen less often than the others.
        if (isLast && !isLone) rarity = std::min(rarity + 1, HighestCommonRarity);

        writer_.Key("element").Value(family.element).Key("rarity").Value(rarity);
        WriteForeignNames(descriptions_[species.number - 1]);
        WriteValues(species);
        WriteFoods(family);
        WriteBody(species);
        WriteEvolution(species, isLast);
        if (isLone) writer_.Key("tier").Value(rules_["lone tiers"][std::to_string(rarity)].Int(1));
        // Anything that a later stage needs too must be written before this return.
        if (species.stage > 0) return;  // it learns what the first stage learns
        writer_.Key("skill_tree").BeginObject();
        for (auto [level, skill] : chooser_.Choose(family)) writer_.Key(std::to_string(level)).Value(skill);
        writer_.EndObject();
    }

    void WriteForeignNames(const Description& description) {
        writer_.Key("foreign_names").BeginArray();
        // An empty name means that the language uses the species' own, which is not foreign, so it
        // is skipped.
        for (const std::string& name : description.names) {
            if (!name.empty()) writer_.Value(name);
        }
        for (const std::string& name : description.formerNames) writer_.Value(name);
        writer_.EndArray();
    }

    void WriteValues(const Species& species) {
        const SpeciesFamily& family = *species.family;
        Json strength = rules_["strength"][std::to_string(family.stages.size())];
        // With 300 for the stage and 20 per step of rarity, a family of rarity 3 has 300 + 20 * 2
        // = 340 to share out.
        int total = strength["stages"][species.stage].Int() + strength["rarity"].Int() * (family.rarity - 1);
        Json shares = rules_["builds"][family.build];
        int variety = rules_["variety"].Int();
        for (const char* value : Values) {
            // The digest of id and value name gives each value a deviation of its own: a variety
            // of 5 yields a remainder of 0 to 10, less 5, so -5 to 5. Being a digest, not a random
            // number, it is the same at each run.
            int difference = static_cast<int>(Digest::Fast(species.id + value) % (2 * variety + 1)) - variety;
            // A share of 22 percent of 340 gives 74, as the division drops the fraction before the
            // deviation is added.
            writer_.Key(value).Value(total * shares[value].Int() / 100 + difference);
        }
    }

    void WriteFoods(const SpeciesFamily& family) {
        writer_.Key("foods");
        // A family's own list replaces the whole list of the rules instead of adding to it.
        if (family.record.Has("foods")) {
            writer_.Value(family.record["foods"]);
            return;
        }
        Json foods = rules_["foods"];
        writer_.BeginArray();
        writer_.Value(foods["element"][family.element]).Value(foods["plan"][family.plan]);
        if (const Json meal = foods["rarity"][std::to_string(family.rarity)]) writer_.Value(meal);
        writer_.EndArray();
    }

    void WriteBody(const Species& species) {
        Json sizes = rules_["sizes"];
        const SpeciesFamily& family = *species.family;
        // A lone species is sized by rarity, one of a line by its stage; without an entry the size
        // is 1.
        float size = family.stages.size() > 1 ? sizes["stages"][species.stage].Float(1)
                                              : sizes["lone"][std::to_string(family.rarity)].Float(1);
        writer_.Key("body").BeginObject();
        WritePlace();
        writer_.Key("back_scale").Value(size * OwnSize).Key("front_scale").Value(size * OwnSize).EndObject();
        writer_.Key("shadow").BeginObject();
        WritePlace();
        // 1 / 3.33 = 0.3, whatever the size of the body.
        for (const char* scale : {"back_scale_x", "back_scale_y", "front_scale_x", "front_scale_y"})
            writer_.Key(scale).Value(1.0f / OwnSize);
        writer_.EndObject();
    }

    // Creatures stand where the battle screen has its marks.
    void WritePlace() {
        for (const char* place : {"back_x", "back_y", "front_x", "front_y"}) writer_.Key(place).Value(0);
    }

    void WriteEvolution(const Species& species, bool isLast) {
        // Zeros stand for no evolution; the last stage keeps both.
        int level = 0;
        int next = 0;
        if (!isLast) {
            const SpeciesFamily& family = *species.family;
            Json rule = rules_["evolves"][std::to_string(family.stages.size())];
            // Levels of the family's own are taken as they are; those of the rules rise with
            // rarity, such as 16 + 2 * 2 = 20 for a family of rarity 3.
            level = family.record.Has("evolves")
                        ? family.record["evolves"][species.stage].Int()
                        : rule["levels"][species.stage].Int() + rule["rarity"].Int() * (family.rarity - 1);
            // The next stage is found by its name in lower case, which is its id. If the order
            // file lacks it, next stays 0; SpeciesBook has reported that.
            if (const Species* target = book_.Find(Text::LowerAscii(family.stages[species.stage + 1])))
                next = target->number;
        }
        writer_.Key("evolves_at").Value(level).Key("evolves_to").Value(next);
    }

    const SpeciesBook& book_;
    const std::vector<Description>& descriptions_;
    const Json& rules_;
    SkillChooser chooser_;
    JsonWriter writer_;
};

// A text is the description; a name before it replaces that of the stage.
std::vector<Description> ReadDescriptions(ContentSource& source, const SpeciesBook& book,
                                          const std::vector<Language>& languages) {
    // Places count in the order of all species, of which some may not have been read.
    int last = 0;
    for (const Species& species : book.All()) last = std::max(last, species.number);
    std::vector<Description> all(static_cast<size_t>(last));
    for (const std::string& name : source.List(SpeciesTexts, ".txt")) {
        for (const TextBlock& block : ReadTextBlocks(source, name, languages)) {
            const Species* species = book.Find(block.key);
            if (!species || !all[species->number - 1].file.empty()) {
                source.Fail(name, block.line, fmt::format("\"{}\" is no species, or has its texts already", block.key));
                continue;
            }
            Description& description = all[species->number - 1];
            // This assignment resets the whole entry, former names included, so those may only be
            // added after all texts are read.
            description = {.file = name, .line = block.line};
            for (const std::string& text : block.texts) {
                std::vector<std::string> fields = SplitFields(text);
                // The place in names and texts is the language's, so a missing name still gets an
                // empty string.
                description.names.push_back(fields.size() > 1 ? fields[0] : "");
                description.texts.push_back(fields.back());
            }
        }
    }
    return all;
}

// Whoever was never given a name of his own still bears that of his species in an old saved game, as it was then.
void ReadFormerNames(ContentSource& source, const SpeciesBook& book, std::vector<Description>& descriptions) {
    int number = 0;
    for (const std::string& line : Text::Split(Text::Trim(source.ReadText(FormerNames)), '\n')) {
        number++;
        // The first space ends the id and the rest are names parted by commas: "pippo Pip, Pipo"
        // gives "Pip" and "Pipo". A line without a space is refused before the second substr could
        // throw.
        const size_t space = line.find(' ');
        const Species* species = book.Find(line.substr(0, space));
        if (!species || space == line.npos) {
            source.Fail(FormerNames, number, "a line is a species and what it was called, parted by commas");
            continue;
        }
        for (const std::string& name : Text::Split(line.substr(space), ','))
            descriptions[species->number - 1].formerNames.emplace_back(Text::Trim(name));
    }
}

// A language that names most species names them all; others may name a few.
void CheckDescriptions(ContentSource& source, const SpeciesBook& book, const std::vector<Description>& descriptions,
                       const std::vector<Language>& languages) {
    for (const Species& species : book.All()) {
        if (descriptions[species.number - 1].file.empty())
            source.Fail(species.family->file, species.family->line, fmt::format("{} has no description", species.name));
    }
    for (size_t i = 0; i < languages.size(); i++) {
        // The check of file comes first because an entry without texts has an empty names list
        // that must not be indexed.
        const auto isNamed = [i](const Description& one) { return !one.file.empty() && !one.names[i].empty(); };
        // Of 10 entries, 4 named ones let the language off (8 < 10), while 5 oblige it to name
        // them all. Places without a species count in the total.
        if (std::ranges::count_if(descriptions, isNamed) * 2 < std::ssize(descriptions)) continue;
        for (const Species& species : book.All()) {
            const Description& one = descriptions[species.number - 1];
            if (!one.file.empty() && one.names[i].empty())
                source.Fail(one.file, one.line, fmt::format("{} has no name in {}", species.name, languages[i].id));
        }
    }
}

void WriteTexts(ContentSource& source, const SpeciesBook& book, const std::vector<Description>& descriptions,
                const std::vector<Language>& languages) {
    // The order matters: names and descriptions of the earlier species, then the same pair for the
    // later ones, chosen by index below.
    StringFile files[] = {{"monsters/names", languages},
                          {"monsters/descriptions", languages},
                          {"monsters-patch-200/names", languages},
                          {"monsters-patch-200/descriptions", languages}};
    for (const Species& species : book.All()) {
        const Description& one = descriptions[species.number - 1];
        if (one.file.empty()) continue;
        const bool isLater = species.number >= FirstLaterNumber;
        const int line = isLater ? species.number - FirstLaterNumber + 1 : species.number;
        for (size_t i = 0; i < languages.size(); i++) {
            files[isLater ? 2 : 0].Set(i, line, one.names[i].empty() ? species.name : one.names[i]);
            files[isLater ? 3 : 1].Set(i, line, one.texts[i]);
        }
    }
    for (const StringFile& file : files) file.Write(source.Output());
}

}  // namespace

void SpeciesTable::Make(ContentSource& source) {
    SpeciesBook book(source);
    ContentSource others = source.Unheard();
    SkillBook skills(others);
    Json rules = source.ReadJson(SpeciesBook::RulesFile);
    const std::vector<Language> languages = ReadLanguages(source);
    std::vector<Description> descriptions = ReadDescriptions(source, book, languages);
    ReadFormerNames(source, book, descriptions);
    CheckDescriptions(source, book, descriptions, languages);
    source.Output().Add("migrated/metadata/monsters.json", SpeciesWriter(book, descriptions, skills, rules).Write());

    // Every species has a cry of its own, named after it.
    std::vector<std::string> cries;
    for (const Species& species : book.All()) cries.push_back(species.id);
    source.Output().Add("migrated/metadata/grunts.txt", Text::Join(cries, "\n"));
    WriteTexts(source, book, descriptions, languages);
}
