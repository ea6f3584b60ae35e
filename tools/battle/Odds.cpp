#include "tools/battle/Odds.h"

#include <algorithm>
#include <set>

#include "engine/core/Files.h"
#include "game/battle/rules/Opponents.h"
#include "game/save/format/BinaryReader.h"
#include "game/save/SaveData.h"

namespace {

constexpr int32_t BestOfParty = 3;

InitializationProfile Meet(const DatabaseTamers::Entry& tamer) {
    const std::shared_ptr<SaveData> game = SaveData::current;
    return {.tamerData = &tamer,
            .playerParty = {game, &game->party},
            .enemyParty = Opponents::PartyOf(tamer, *game),
            .wildBattle = tamer.isWild,
            .canUseItems = tamer.allowedItems,
            .canUseParty = tamer.allowedParty,
            .scene = tamer.scene};
}

}  // namespace

bool Odds::Resume(const std::string& bytes) const {
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData& game = *SaveData::current;
    BinaryReader reader(bytes);
    if (SaveData::ExtractDataAsBINARY(1, game, reader) != SaveData::BinaryExtractionReport::SUCCESS) return false;
    if (harder_ <= 0) return true;
    game.custom.SetActive(true);
    game.custom.variables[Custom::SETTING_ID::difficulty_extra_weight] = harder_;
    for (const UnitPtr& unit : game.party.units) {
        unit->level = std::min(unit->level + harder_, game.GetLevelCap());
        unit->RecalculateInternalStats();
        unit->Restore(true);
    }
    return true;
}

// Every battle begins with the bag and the party of the kept game.
double Odds::Rate(const std::string& game, const DatabaseTamers::Entry& tamer, Duel::Sides sides) const {
    const auto setup = [&] {
        Resume(game);
        return Meet(tamer);
    };
    Duel duel(setup, sides);
    duel.Fight(battles_);
    return duel.FirstSidesShare();
}

std::string Odds::AddJourney(const std::filesystem::path& folder) {
    std::error_code error;
    std::set<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) files.insert(entry.path());
    if (error) return folder.string() + " can't be read";

    std::set<const DatabaseTamers::Entry*> met;
    for (const std::filesystem::path& file : files) {
        // "012_tamer-5-11.dat"
        const std::string name = file.stem().string();
        const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(name.substr(name.find('_') + 1));
        const std::string bytes = Files::Read(file).value_or("");
        if (tamer == nullptr || !Resume(bytes)) return file.string() + " is no game before a battle";
        Row& row = RowOf(tamer->id);
        ++row.meetings;
        if (!met.insert(tamer).second) continue;
        row.levels += SaveData::current->GetAverageOfSpecificTopLevelsInParty(BestOfParty);
        row.shares.push_back(Rate(bytes, *tamer, Duel::Sides::CarefulPlayer));
        row.hastyShares += Rate(bytes, *tamer, Duel::Sides::HastyPlayer);
    }
    return "";
}

Odds::Row& Odds::RowOf(const std::string& tamer) {
    const auto found = std::ranges::find(rows_, tamer, &Row::tamer);
    return found != rows_.end() ? *found : rows_.emplace_back(Row{.tamer = tamer});
}
