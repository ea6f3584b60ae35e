/*
 * Compares the encyclopedia's leads with the encounters the game itself computes. MeetAll goes
 * through every block of every map and notes which species can appear where, and CheckAll holds
 * the text for each species against that. Both work on the current save, so its story switches and
 * custom rules have to be set first.
 */
#include <map>
#include <set>

#include "engine/core/Text.h"
#include "game/core/Switches.h"
#include "game/data/PlaceNames.h"
#include "game/save/Algorithms.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "game/save/Whereabouts.h"
#include "tests/game/FullPacks.h"

// What the encyclopedia tells of where somebody lives, beside whom one meets on the maps.
class LeadsTest : public FullPacks {
  protected:
    using Species = const DatabaseMonsters::Entry*;

    static SaveData& Save() { return *SaveData::current; }

    // Everybody is out, and nobody drives the others away.
    void BeginAfterTheStory() {
        SaveData::current = std::make_shared<SaveData>(1);
        Save().SetSwitches(true, 1, Switches::AbyssalStoryWon + 10);
        Save().custom.active = true;
    }

    static std::map<Species, std::set<std::string>> MeetAll() {
        std::map<Species, std::set<std::string>> met;
        for (const auto& [map, entry] : DatabaseDistribution::data) {
            // The encounter depends on the save's current map, which therefore changes here and is
            // not put back.
            Save().mapID = map;
            for (const auto& [block, ordinary] : entry.blocks) {
                Algorithms::ComputeWildEncounter(Save(), block, true);
                // The computation leaves its candidates in a shared list, which has to be read
                // before the next block is computed.
                for (const auto& [species, weight] : Algorithms::lastWildEncounterComputationWeights)
                    met[species].insert(PlaceNames::Of(map));
            }
        }
        return met;
    }

    static void CheckAll() {
        constexpr std::string_view Begin = "Seen in: ";
        const auto met = MeetAll();
        for (const Species species : DatabaseMonsters::data) {
            const std::string lead = Whereabouts::Of(*species, Save());
            const bool isSeen = lead.starts_with(Begin);
            const auto homes = met.find(species);
            // There must be a lead exactly when the species is met somewhere or has a lower tier
            // to come from.
            EXPECT_EQ(!lead.empty(), homes != met.end() || !species->GetLowerTierEntries().empty()) << species->name;
            if (!isSeen) continue;
            // Takes "Seen in: A, B" apart at the commas. Each named place must be one where the
            // species is met, but a place left out is no failure.
            for (const std::string& place : Text::Split(lead.substr(Begin.size()), ',')) {
                EXPECT_TRUE(homes != met.end() && homes->second.contains(std::string(Text::Trim(place))))
                    << species->name << " is not met there: " << lead;
            }
        }
    }
};

TEST_F(LeadsTest, NameThePlacesWhereSomebodyIsMet) {
    BeginAfterTheStory();
    CheckAll();
    EXPECT_EQ(Whereabouts::Of(*DatabaseMonsters::GetEntry("grinnet"), Save()), "Seen in: Shadow Dell");
}

TEST_F(LeadsTest, FollowOnesOwnRules) {
    using Id = Custom::SETTING_ID;
    // Each rule gets a new save, so the two are tested apart.
    for (const Id rule : {Id::randomize_wild_distributions, Id::allow_high_tier_encounters}) {
        BeginAfterTheStory();
        // A fixed seed makes the shuffled encounters the same in every run.
        Save().custom.SetSeed(31415);
        Save().custom.toggles[rule] = true;
        CheckAll();
    }
    BeginAfterTheStory();
    Save().custom.toggles[Id::randomize_wild_encounters_completely] = true;
    const auto* anybody = DatabaseMonsters::GetEntry("cinderhorn");
    // When anybody may appear anywhere, a list of places would say nothing, so one general
    // sentence takes its place.
    EXPECT_EQ(Whereabouts::Of(*anybody, Save()), "Seen in: wherever there is grass");
    EXPECT_NE(Whereabouts::NextLead(Save(), Whereabouts::Among::Missing), nullptr);
}
