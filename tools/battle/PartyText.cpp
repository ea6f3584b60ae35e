#include "PartyText.h"

#include <fmt/format.h>

#include "DatabaseTamers.h"
#include "Dice.h"
#include "Numbers.h"
#include "Text.h"

namespace {

constexpr int32_t UsualLevel = 50;

UnitPtr Make(const std::string& species, int32_t level) {
    const UnitPtr unit = Unit::Create(species, level, false);
    unit->SetupRandomSkills(2);
    return unit;
}

std::shared_ptr<Party> OfTamer(const DatabaseTamers::Entry& tamer) {
    for (const auto& party : {tamer.partyREGULAR, tamer.partyMAIN, tamer.partyEARLY, tamer.partyLATE}) {
        if (party && !party->units.empty()) return std::make_shared<Party>(*party);
    }
    return nullptr;
}

}  // namespace

std::shared_ptr<Party> PartyText::MakeRandom(int32_t count, int32_t level) {
    auto party = std::make_shared<Party>();
    for (int32_t i = 0; i < count; ++i) party->units.push_back(Make(Dice::Pick(DatabaseMonsters::data)->name, level));
    return party;
}

std::shared_ptr<Party> PartyText::Read(std::string_view text, std::string& problem) {
    if (const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(text)) {
        auto party = OfTamer(*tamer);
        if (party == nullptr) problem = fmt::format("{} has no party", text);
        return party;
    }
    auto party = std::make_shared<Party>();
    for (const std::string& piece : Text::Split(text, ',')) {
        const std::vector<std::string> words = Text::Split(Text::Trim(piece), ' ');
        const int32_t level = words.size() > 1 ? Numbers::IntOr(words.back(), 0) : UsualLevel;
        if (words.front() == "random" && level > 0) return MakeRandom(Party::MostUnits, level);
        if (words.size() > 2 || level < 1 || !DatabaseMonsters::Exists(words.front())) {
            problem = fmt::format("\"{}\" is no creature with a level", Text::Trim(piece));
            return nullptr;
        }
        party->units.push_back(Make(words.front(), level));
    }
    return party;
}

std::string PartyText::Describe(const Party& party) {
    std::vector<std::string> members;
    for (const UnitPtr& unit : party.units) members.push_back(fmt::format("{} {}", unit->GetNickname(), unit->level));
    return Text::Join(members, ", ");
}
