#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/DatabaseMonsters.h"
#include "tools/battle/Journey.h"
#include "tools/battle/Upkeep.h"

// Looks for the one creature that could beat the story's bosses all alone: whoever lives in early grass, as strong as
// the party's best when a journey met the boss, without a bag, with each choice of skills that it can know then.
class Loners {
  public:
    struct Loner {
        const DatabaseMonsters::Entry* family = nullptr;
        std::vector<double> shares;                // of battles won, for each boss with the skills that suit it best
        std::vector<DatabaseSkills::List> skills;  // those
        double sum = 0;
    };

    // Families live on maps up to that number.
    Loners(int32_t battles, int32_t lastMap);

    std::string AddJourney(const std::filesystem::path& folder);
    void Search();
    const std::vector<const DatabaseTamers::Entry*>& GetBosses() const { return bosses_; }
    const std::vector<Loner>& GetLoners() const { return loners_; }  // after the search the strongest first

  private:
    // One way to play one choice of skills.
    struct Way {
        DatabaseSkills::List skills;
        Upkeep::Thrift thrift;
        int32_t wins = 0;
    };
    // Games before the same boss, and the levels of the party's best in them.
    struct Stage {
        std::string game;
        std::vector<int32_t> levels;
    };

    void Search(const DatabaseTamers::Entry& boss, const Stage& stage, Loner& loner) const;
    static std::vector<Way> WaysOf(const DatabaseMonsters::Entry& family, int32_t level);
    static int32_t CountWins(const DatabaseTamers::Entry& boss, const Stage& stage,
                             const DatabaseMonsters::Entry& family, const Way& way, int32_t battles);

    int32_t battles_;
    std::vector<const DatabaseTamers::Entry*> bosses_;
    std::vector<Stage> stages_;  // by boss
    std::vector<Loner> loners_;
};
