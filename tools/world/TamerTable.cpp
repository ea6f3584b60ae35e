/*
 * Copies the tamers into the game's table, with party members in their long form, and gives each
 * tamer a seed computed from the id. Both tables are built side by side in one pass over the
 * records, and are added to the output once all tamers are through. On the way, each party is
 * checked for skills that can't take effect without another one.
 */
#include "tools/world/TamerTable.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Digest.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SkillBook.h"

namespace {

constexpr const char* TamersFile = "tamers/tamers.json";
constexpr uint64_t LowestSeed = 100000;
// The remainder runs from 0 to 899999, so seeds lie between 100000 and 999999 and fit an int32_t.
constexpr uint64_t Seeds = 900000;

// "pippo" or, where levels are fixed, "pippo 12".
void WriteMember(JsonWriter& writer, std::string_view member) {
    // "pippo 12" becomes a name and the number 12 as "difficulty"; plain "pippo" gets no
    // difficulty at all. Words after the second are ignored.
    std::vector<std::string> words = Text::Split(member, ' ');
    writer.BeginObject().Key("name").Value(words[0]);
    if (words.size() > 1) writer.Key("difficulty").Value(Numbers::IntOr(words[1]));
    writer.EndObject();
}

void WriteParty(JsonWriter& writer, std::string_view key, const Json& party) {
    writer.Key(key).BeginArray();
    // Members may be written in short or in full, even within one party; those in full are copied
    // unchanged.
    for (const Json& member : party) {
        if (member.IsText())
            WriteMember(writer, member.Text());
        else
            writer.Value(member);
    }
    writer.EndArray();
}

// A party that is a list keeps its key. One split into parts is flattened: "early" and "late"
// inside "party" become "party-early" and "party-late" beside the tamer's other keys.
void WriteTamer(JsonWriter& writer, const Json& record) {
    writer.BeginObject();
    for (auto [key, value] : record.Members()) {
        if (key != "party")
            writer.Key(key).Value(value);
        else if (value.IsArray())
            WriteParty(writer, key, value);
        else
            for (auto [part, party] : value.Members()) WriteParty(writer, "party-" + std::string(part), party);
    }
    writer.EndObject();
}

// Who can't put anybody to sleep would only waste his turns with what works on sleepers.
void CheckSkills(ContentSource& source, std::string_view tamer, const Json& party, const SkillBook& book) {
    for (const Json& member : party) {
        const auto brings = [&](std::string_view effect) {
            // A skill that the book doesn't have counts as bringing nothing.
            return std::ranges::any_of(member["skills"], [&](const Json& id) {
                const SkillBook::Skill* skill = book.Find(id.Int());
                return skill != nullptr && !skill->record["target"][effect].Empty();
            });
        };
        // Looks at each member alone: a companion who brings sleep doesn't help.
        if (brings("inception") && !brings("sleep"))
            source.Fail(TamersFile, member.Line(),
                        fmt::format("{} of {} knows a skill for sleepers, and none that puts anybody to sleep",
                                    member["name"].Text(), tamer));
    }
}

}  // namespace

void TamerTable::Make(ContentSource& source) {
    JsonWriter tamers;
    JsonWriter seeds;
    tamers.BeginObject();
    seeds.BeginObject();
    ContentSource unheard = source.Unheard();
    const SkillBook skills(unheard);
    for (auto [id, record] : source.ReadJson(TamersFile).Members()) {
        tamers.Key(id);
        WriteTamer(tamers, record);
        CheckSkills(source, id, record["party"], skills);
        // Depends on nothing but the id, so other tamers may come, go or move without changing it.
        // Two ids may share a seed.
        seeds.Key(id).Value(static_cast<int32_t>(LowestSeed + Digest::Fast(id) % Seeds));
    }
    tamers.EndObject();
    seeds.EndObject();
    source.Output().Add("migrated/metadata/tamers.json", tamers.Text());
    source.Output().Add("migrated/metadata/tamers-seeds.json", seeds.Text());
}
