/*
 * Fights each chosen tamer with every style and gathers the results in one row a tamer. AddJourney
 * decides which meetings count and with which game, Measure fights them, and RowOf finds or adds
 * the row. Levels, coins and turns are plain sums over the measurements, while the shares are kept
 * one by one. The order of the styles matters, since the first one also gives the turns.
 */
#include "tools/battle/Odds.h"

#include <algorithm>
#include <set>

#include "game/core/Switches.h"
#include "game/save/SaveData.h"
#include "tools/battle/Duel.h"
#include "tools/battle/Journey.h"

namespace {

constexpr int32_t BestOfParty = 3;

}  // namespace

// Every battle begins with the bag and the party of the kept game, which has had a rest.
void Odds::Measure(const std::string& game, const DatabaseTamers::Entry& tamer, Row& row) const {
    // Levels and coins are read before any style has changed the party or the bag, and with the
    // harder levels already added.
    Journey::Resume(game, harder_);
    row.levels += SaveData::current->GetAverageOfSpecificTopLevelsInParty(BestOfParty);
    row.coins += SaveData::current->wallet.GetCoins();
    row.shares.resize(styles_.size());
    for (size_t i = 0; i < styles_.size(); ++i) {
        const PlayStyle& style = *styles_[i];
        const auto setup = [&] {
            // Loaded anew at each call, so that neither wounds nor used items reach the next
            // battle.
            Journey::Resume(game, harder_);
            SaveData::current->party.RestoreAllUnits(true);
            // A prepare that does nothing still empties the bag, which is all that sets Average
            // apart from Careful. The bag is emptied first, so that what prepare buys stays in it.
            if (style.prepare != nullptr) {
                SaveData::current->inventory.content.clear();
                style.prepare(SaveData::current->party);
            }
            return Journey::Meet(tamer);
        };
        Duel duel(setup, style);
        duel.Fight(battles_);
        row.shares[i].push_back(duel.FirstSidesShare());
        if (i == 0) row.turns += duel.GetUsualTurns();
    }
}

void Odds::MeasureRematches(const std::string& game) {
    for (const DatabaseTamers::Entry* tamer : DatabaseTamers::GetAllCommonTamers(false)) {
        // From "tamer-5-11" comes "grown-5-11"; tamers without such an entry have no rematch.
        const DatabaseTamers::Entry* grown = DatabaseTamers::GetEntry("grown" + tamer->id.substr(tamer->id.find('-')));
        if (grown != nullptr) Measure(game, *grown, RowOf(grown->id));
    }
}

std::string Odds::AddJourney(const std::filesystem::path& folder, Whom whom) {
    Journey journey;
    if (std::string problem = journey.Read(folder); !problem.empty()) return problem;

    std::set<const DatabaseTamers::Entry*> met;
    std::string afterTheStory;  // the first game behind the credits
    for (const auto& [tamer, game] : journey.meetings) {
        if (whom == Whom::AfterTheStory) {
            Journey::Resume(game);
            if (!SaveData::current->GetSwitch(Switches::StoryWon)) continue;
            // The assignment fills the string, so the rematches are measured once, at the first
            // game with the switch set. Later meetings in the journey use that game too.
            if (afterTheStory.empty()) MeasureRematches(afterTheStory = game);
        }
        ++RowOf(tamer->id).meetings;
        // A tamer met three times in a journey counts three meetings but is measured once.
        if (met.insert(tamer).second) Measure(afterTheStory.empty() ? game : afterTheStory, *tamer, RowOf(tamer->id));
    }
    return "";
}

// The reference holds until another new tamer makes the list grow, so it shouldn't be kept.
Odds::Row& Odds::RowOf(const std::string& tamer) {
    const auto found = std::ranges::find(rows_, tamer, &Row::tamer);
    return found != rows_.end() ? *found : rows_.emplace_back(Row{.tamer = tamer});
}
