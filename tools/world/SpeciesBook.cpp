/*
 * Loads the families from the JSON files of the species folder, then numbers their members by the
 * lines of the order file. The two steps can't be swapped: the species hold pointers into
 * families_, which must not grow once ReadOrder has begun. The lookup by id goes through
 * positions_ to a place in all_. A member has to stand in the order file exactly once, and what
 * doesn't fit is reported.
 */
#include "tools/world/SpeciesBook.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr const char* OrderFile = "species/order.txt";

}  // namespace

SpeciesBook::SpeciesBook(ContentSource& source) {
    for (const std::string& file : source.List("species", ".json"))
        if (file != RulesFile) ReadFamilies(source, file);
    ReadOrder(source);
}

const Species* SpeciesBook::Find(std::string_view id) const {
    auto found = positions_.find(std::string(id));
    return found == positions_.end() ? nullptr : &all_[found->second];
}

void SpeciesBook::ReadFamilies(ContentSource& source, const std::string& file) {
    for (auto [id, record] : source.ReadJson(file).Members()) {
        SpeciesFamily family{.id = std::string(id),
                             .element = record["element"].String(),
                             .secondElement = record["knows"].String(),
                             .plan = record["plan"].String(),
                             .build = record["build"].String(),
                             .rarity = record["rarity"].Int(),
                             .concept_ = record["concept"].String(),
                             .file = file,
                             .line = record.Line(),
                             .record = record};
        for (const Json& name : record["stages"]) family.stages.push_back(name.String());
        // A family with "Pippo" as its first stage must have the key "pippo"; one without stages
        // is reported, too.
        if (family.stages.empty() || Text::LowerAscii(family.stages[0]) != id)
            source.Fail(file, family.line, fmt::format("family \"{}\" is not named after its first stage", id));
        families_.push_back(std::move(family));
    }
}

void SpeciesBook::ReadOrder(ContentSource& source) {
    struct Member {
        const SpeciesFamily* family;
        int stage;
    };
    std::unordered_map<std::string, Member> members;
    for (const SpeciesFamily& family : families_)
        for (size_t i = 0; i < family.stages.size(); i++)
            if (!members.emplace(Text::LowerAscii(family.stages[i]), Member{&family, static_cast<int>(i)}).second)
                source.Fail(family.file, family.line, fmt::format("a second species is called {}", family.stages[i]));

    int line = 0;
    for (const std::string& id : Text::Split(Text::Trim(source.ReadText(OrderFile)), '\n')) {
        line++;
        auto found = members.find(id);
        if (found == members.end()) {
            source.Fail(OrderFile, line, fmt::format("no family has a species \"{}\", or it stands here twice", id));
            continue;
        }
        const auto& [family, stage] = found->second;
        positions_[id] = all_.size();
        all_.push_back({line, id, family->stages[stage], family, stage});
        // Erasing makes a repeated line fail the lookup and leaves in members just what the order
        // file lacks. It has to come last, as family and stage refer into the entry.
        members.erase(found);
    }
    for (const auto& [id, member] : members)
        source.Fail(member.family->file, member.family->line, fmt::format("\"{}\" is missing in {}", id, OrderFile));
}
