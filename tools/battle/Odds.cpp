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

// What comes to a rematch after the story: a grown-up team, if the tamer has one.
const DatabaseTamers::Entry& AfterTheStory(const DatabaseTamers::Entry& tamer) {
    const DatabaseTamers::Entry* grown = DatabaseTamers::GetEntry("grown" + tamer.id.substr(tamer.id.find('-')));
    return grown != nullptr ? *grown : tamer;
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
void Odds::Measure(const std::string& game, const DatabaseTamers::Entry& tamer, Row& row) const {
    Resume(game);
    row.levels += SaveData::current->GetAverageOfSpecificTopLevelsInParty(BestOfParty);
    row.shares.resize(styles_.size());
    for (size_t i = 0; i < styles_.size(); ++i) {
        const PlayStyle& style = *styles_[i];
        const auto setup = [&] {
            Resume(game);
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
        Row& row = RowOf(tamer->id);
        ++row.meetings;
        Measure(game, AfterTheStory(*tamer), row);
    }
}

std::string Odds::AddJourney(const std::filesystem::path& folder, Whom whom) {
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
        if (whom == Whom::Rematches) {
            if (!SaveData::current->GetSwitch(Switches::StoryWon)) continue;
            MeasureRematches(bytes);
            return "";
        }
        Row& row = RowOf(tamer->id);
        ++row.meetings;
        if (met.insert(tamer).second) Measure(bytes, *tamer, row);
    }
    return whom == Whom::Met ? "" : folder.string() + " ends before the story does";
}

Odds::Row& Odds::RowOf(const std::string& tamer) {
    const auto found = std::ranges::find(rows_, tamer, &Row::tamer);
    return found != rows_.end() ? *found : rows_.emplace_back(Row{.tamer = tamer});
}
