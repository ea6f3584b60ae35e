/*
 * Gathers the species that a player can come by and tells which of the book are left over. Grass,
 * battles and trades all end in Add, which turns one id into stages of its family and puts them in
 * had_. Missing is what the book holds beyond that set, so it means something only once every
 * source has been added.
 */
#include "tools/places/SpeciesSources.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/save/tables/SpecialLocations.h"

void SpeciesSources::AddGrass(int map, const Json& names) {
    for (const Json& name : names) Add(name.Text(), Stages::All);
    const auto canBeOn = [this](int32_t id) { return switches_.contains(id); };
    for (const SpecialLocations::Visitor& visitor : SpecialLocations::VisitorsOf(map)) {
        // A visitor without switches passes too, since all_of holds for an empty list.
        if (std::ranges::all_of(visitor.switches, canBeOn)) Add(visitor.species, Stages::FromThisOn);
    }
}

void SpeciesSources::AddVerb(std::string_view line, const Json& tamers, const Json& trades) {
    const auto words = Text::Split(line, ',');
    if (words.empty()) return;
    if (words[0] == "receive_durez_endgame") Add("durez", Stages::FromThisOn);
    if (words.size() < 2) return;
    if (words[0] == "trade") AddTrade(trades[words[1]]);
    if (words[0] != "battle" || !tamers[words[1]]["allowed_capture"].Bool()) return;
    // A member is either a text whose first word is the species, or a record with a name.
    for (const Json& member : tamers[words[1]]["party"])
        Add(member.IsText() ? Text::Split(member.Text(), ' ')[0] : member["name"].String(), Stages::FromThisOn);
}

void SpeciesSources::AddTrade(const Json& trade) {
    for (const Json& offer : trade["npc"]) {
        const auto words = Text::Split(offer.Text(), ',');
        if (words.size() > 1 && words[0] == "monster") Add(words[1], Stages::FromThisOn);
    }
}

std::vector<const Species*> SpeciesSources::Missing() const {
    std::vector<const Species*> missing;
    for (const Species& species : book_.All()) {
        if (!had_.contains(&species)) missing.push_back(&species);
    }
    return missing;
}

void SpeciesSources::Add(std::string_view id, Stages stages) {
    const Species* found = book_.Find(id);
    if (found == nullptr) return;
    for (const std::string& name : found->family->stages) {
        const Species* stage = book_.Find(Text::Lower(name));
        // A second stage of three brings the second and the third, but the first only when all
        // stages are asked for.
        if (stage && (stages == Stages::All || stage->stage >= found->stage)) had_.insert(stage);
    }
}
