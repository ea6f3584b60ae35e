#include "tools/battle/Odds.h"

#include <algorithm>
#include <set>

#include "engine/core/Files.h"
#include "game/battle/rules/Opponents.h"
#include "game/foundation/core/Switches.h"
#include "game/save/format/BinaryReader.h"
#include "game/save/SaveData.h"
#include "tools/battle/Duel.h"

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

// Every battle begins with the bag and the party of the kept game, which has had a rest.
void Odds::Measure(const std::string& game, const DatabaseTamers::Entry& tamer, Row& row) const {
    Resume(game);
    row.levels += SaveData::current->GetAverageOfSpecificTopLevelsInParty(BestOfParty);
    row.coins += SaveData::current->wallet.GetCoins();
    row.shares.resize(styles_.size());
    for (size_t i = 0; i < styles_.size(); ++i) {
        const PlayStyle& style = *styles_[i];
        const auto setup = [&] {
            Resume(game);
            SaveData::current->party.RestoreAllUnits(true);
            if (style.prepare != nullptr) {
                style.prepare(SaveData::current->party);
                SaveData::current->inventory.content.clear();
            }
            return Meet(tamer);
        };
        Duel duel(setup, style);
        duel.Fight(battles_);
        row.shares[i].push_back(duel.FirstSidesShare());
        if (i == 0) row.turns += duel.GetUsualTurns();
    }
}

void Odds::MeasureRematches(const std::string& game) {
    for (const DatabaseTamers::Entry* tamer : DatabaseTamers::GetAllCommonTamers(false)) {
        const DatabaseTamers::Entry* grown = DatabaseTamers::GetEntry("grown" + tamer->id.substr(tamer->id.find('-')));
        if (grown != nullptr) Measure(game, *grown, RowOf(grown->id));
    }
}

std::string Odds::AddJourney(const std::filesystem::path& folder, Whom whom) {
    std::error_code error;
    std::set<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error)) files.insert(entry.path());
    if (error) return folder.string() + " can't be read";

    std::set<const DatabaseTamers::Entry*> met;
    std::string afterTheStory;  // the first game behind the credits
    for (const std::filesystem::path& file : files) {
        // "012_tamer-5-11.dat"
        const std::string name = file.stem().string();
        const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(name.substr(name.find('_') + 1));
        const std::string bytes = Files::Read(file).value_or("");
        if (tamer == nullptr || !Resume(bytes)) return file.string() + " is no game before a battle";
        if (whom == Whom::AfterTheStory) {
            if (!SaveData::current->GetSwitch(Switches::StoryWon)) continue;
            if (afterTheStory.empty()) MeasureRematches(afterTheStory = bytes);
        }
        ++RowOf(tamer->id).meetings;
        if (met.insert(tamer).second) Measure(afterTheStory.empty() ? bytes : afterTheStory, *tamer, RowOf(tamer->id));
    }
    return "";
}

Odds::Row& Odds::RowOf(const std::string& tamer) {
    const auto found = std::ranges::find(rows_, tamer, &Row::tamer);
    return found != rows_.end() ? *found : rows_.emplace_back(Row{.tamer = tamer});
}
