#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "game/save/tables/DatabaseTamers.h"
#include "tools/battle/PlayStyle.h"

// How hard tamers and bosses are for the parties and bags that really come to them: fights again and again from the
// games that tours have kept with their step `chronicle`, one folder a journey.
class Odds {
  public:
    // Those whom the journey met, with the party that it had then; or with the party that has just seen the credits,
    // all who bring a grown-up team to a rematch, and whom the journey met later.
    enum class Whom { Met, AfterTheStory };

    struct Row {
        std::string tamer;
        // Of battles that the player doesn't lose: for each style, those of each journey's first meeting.
        std::vector<std::vector<double>> shares;
        double levels = 0;     // of the party's best three, summed over those meetings
        double coins = 0;      // in the purse, summed likewise
        double turns = 0;      // that most battles of the first style take, summed likewise
        int32_t meetings = 0;  // also the later ones
    };

    Odds(int32_t battlesAGame, std::vector<const PlayStyle*> styles)
        : battles_(battlesAGame), styles_(std::move(styles)) {}
    // As in a custom story in which everybody, the party too, is so many levels stronger.
    void SetHarder(int32_t levels) { harder_ = levels; }

    // Changes `SaveData::current`. Tells what can't be read; empty when all went well.
    std::string AddJourney(const std::filesystem::path& folder, Whom whom = Whom::Met);
    // In the order in which they were met.
    const std::vector<Row>& GetRows() const { return rows_; }

  private:
    Row& RowOf(const std::string& tamer);
    void Measure(const std::string& game, const DatabaseTamers::Entry& tamer, Row& row) const;
    void MeasureRematches(const std::string& game);

    int32_t battles_;
    std::vector<const PlayStyle*> styles_;
    int32_t harder_ = 0;
    std::vector<Row> rows_;
};
