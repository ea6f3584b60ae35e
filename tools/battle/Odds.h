#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "game/data/DatabaseTamers.h"
#include "tools/battle/Duel.h"

// How hard every tamer and boss is for the parties and bags that really come to him: fights again and again from the
// games that tours have kept with their step `chronicle`, one folder a journey.
class Odds {
  public:
    struct Row {
        std::string tamer;
        std::vector<double> shares;  // of battles that a careful player doesn't lose, for each journey's first meeting
        double hastyShares = 0;      // the same for a player who doesn't think much, summed
        double levels = 0;           // of the party's best three, summed over those meetings
        int32_t meetings = 0;        // also the later ones
    };

    // `harder`: as in a custom story in which everybody, the party too, is so many levels stronger.
    explicit Odds(int32_t battlesAGame, int32_t harder = 0) : battles_(battlesAGame), harder_(harder) {}

    // Changes `SaveData::current`. Tells what can't be read; empty when all went well.
    std::string AddJourney(const std::filesystem::path& folder);
    // In the order in which they were met.
    const std::vector<Row>& GetRows() const { return rows_; }

  private:
    Row& RowOf(const std::string& tamer);
    bool Resume(const std::string& bytes) const;
    double Rate(const std::string& game, const DatabaseTamers::Entry& tamer, Duel::Sides sides) const;

    int32_t battles_;
    int32_t harder_;
    std::vector<Row> rows_;
};
