/*
 * Turns a line of text into a party, and a party into a line. Read tries the id of a tamer first,
 * then the word for wild ones, and then a list of creatures parted by commas. The first two need a
 * current game, which decides who comes and how strong. All creatures but those of tamers are
 * built by Make.
 */
#include "tools/battle/PartyText.h"

#include <fmt/format.h>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/battle/rules/Dice.h"
#include "game/battle/rules/Opponents.h"
#include "game/save/Algorithms.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"

namespace {

constexpr int32_t UsualLevel = 50;
constexpr int32_t DamagingSkills = 2;
constexpr int32_t GrassBlocks = 8;

// From any block of the map's grass in which somebody lives.
std::shared_ptr<Party> MakeWild(const SaveData& save) {
    // Asks each block for one encounter and then picks among the answers. A species that came up
    // in three blocks is in the list three times, and so is three times as likely as one that came
    // up once.
    DatabaseMonsters::List met;
    for (int32_t block = 1; block <= GrassBlocks; ++block) {
        if (const auto* species = Algorithms::ComputeWildEncounter(save, block, true)) met.push_back(species);
    }
    if (met.empty()) return nullptr;
    const DatabaseMonsters::Entry& species = *Dice::Pick(met);
    auto party = std::make_shared<Party>();
    party->units.push_back(PartyText::Make(species.name, Opponents::RollWildLevel(species, save)));
    return party;
}

}  // namespace

// The species has to exist: Read checks the name before it calls this, and the other callers take
// it from the database.
UnitPtr PartyText::Make(const std::string& species, int32_t level) {
    const UnitPtr unit = Unit::Create(species, level, false);
    unit->SetupRandomSkills(DamagingSkills);
    return unit;
}

// Each member is picked on its own, so a species can come more than once.
std::shared_ptr<Party> PartyText::MakeRandom(int32_t count, int32_t level) {
    auto party = std::make_shared<Party>();
    for (int32_t i = 0; i < count; ++i) party->units.push_back(Make(Dice::Pick(DatabaseMonsters::data)->name, level));
    return party;
}

// On failure it returns none and sets the problem; on success it leaves the problem as it was, so
// the caller should pass an empty one.
std::shared_ptr<Party> PartyText::Read(std::string_view text, std::string& problem) {
    if (const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(text)) {
        auto party = Opponents::PartyOf(*tamer, *SaveData::current);
        if (party == nullptr) problem = fmt::format("{} has no party", text);
        return party;
    }
    if (text == Wild) {
        auto party = MakeWild(*SaveData::current);
        if (party == nullptr) problem = fmt::format("nobody lives on map {}", SaveData::current->mapID);
        return party;
    }
    auto party = std::make_shared<Party>();
    for (const std::string& piece : Text::Split(text, ',')) {
        const std::vector<std::string> words = Text::Split(Text::Trim(piece), ' ');
        // "grubbo" alone gets level 50. In "grubbo x" the level becomes 0, which the check below
        // refuses.
        const int32_t level = words.size() > 1 ? Numbers::IntOr(words.back(), 0) : UsualLevel;
        // Stands for the whole party: creatures named before it are dropped, and what follows
        // isn't read. "random 0" goes on to the check below and is refused.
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
