/*
 * Checks how map settings and checkpoints are read into one entry per map, and how the switches of
 * a save decide which parts of an entry apply. The fixture loads one set of maps with deliberately
 * incomplete parts, which both tests share, and each test gets its own save. Conditional lists are
 * searched in file order, and the first entry whose switches fit is used.
 */
#include <gtest/gtest.h>

#include "game/data/DatabaseMaps.h"
#include "game/save/SaveData.h"
#include "tests/world/SmallWorld.h"

class DatabaseMapsTest : public testing::Test, protected SmallWorld {
  protected:
    void SetUp() override {
        // Maps "7" and "07" are merged into one entry. Map 12 appears only among the checkpoints
        // and must still get an entry.
        Set("maps", R"({
            "7": {"parallax": " Clouds ", "autobgm": " Rudo/Calm ", "weather": "  ", "allowed_pet": false,
                  "allow_checkpoint": "", "smart_autobgms": [{"file": " sad "}],
                  "repositions": [{"entity": 5, "target": [1, 2, "up"]}, {"entity": 4, "target": [1, 2]},
                                  {"entity": 4, "target": [3, 4, " LEFT "], "on_switches": [50]},
                                  {"entity": 4, "target": [5, 6, "down"]}],
                  "auto_fades": [{"color": [0.2, 0.4, 0.6]}, {"color": [1]}]},
            "07": {"liquid": "swamp"},
            "8": {"autosave": {"on_switches": []}},
            "9": {"autosave": {"possible": true, "on_switches": [50], "off_switches": [51],
                               "disablecases": [{"on_switches": [52]}]}},
            "10": {"autosave": {"possible": true, "disablecases": [{}]}}, "11": 5, "x": {}})")
            .Set("checkpoints", R"({"7": [{"coords": [1]}, {"coords": [1, 2], "on_switches": [50]},
                                          {"coords": [3, 4], "override_map_target": -3}],
                                    "12": [{"coords": [5, 6], "override_map_target": 7}]})")
            .Load();
    }
    void Switch(int32_t id, bool value = true) { save.SetSwitch(id, value); }

    SaveData save{1};
};

TEST_F(DatabaseMapsTest, ReadsSettingsAndLeavesOutWhatIsNotWhole) {
    const DatabaseMaps::Entry& map = DatabaseMaps::GetMap(7);
    // The parallax name is trimmed and put in lower case, while the music name is only trimmed and
    // keeps its case.
    EXPECT_EQ(map.parallax, "clouds");
    EXPECT_EQ(map.autobgm, "Rudo/Calm");
    EXPECT_EQ(map.weather, "");
    EXPECT_EQ(map.liquid, "swamp");
    EXPECT_EQ(map.smartAutoBGMs[0].file, "sad");
    EXPECT_FALSE(map.arePetsAllowed);
    // An empty string is not a yes or no, so the setting keeps its default of true.
    EXPECT_TRUE(map.checkpointAllowed);
    ASSERT_EQ(map.autoFades.size(), 1u);
    // Three numbers are enough for a colour and the alpha becomes 1. The fade with a single number
    // is left out.
    EXPECT_EQ(map.autoFades[0].color, Color({0.2f, 0.4f, 0.6f, 1}));
    // The reposition without a direction is dropped, and so is the checkpoint with one coordinate.
    EXPECT_EQ(map.repositions.size(), 3u);
    EXPECT_EQ(map.checkpoints.size(), 2u);

    const DatabaseMaps::Entry& unknown = DatabaseMaps::GetMap(400);
    // A map without settings allows everything: pets, checkpoints and autosave.
    EXPECT_TRUE(unknown.arePetsAllowed && unknown.checkpointAllowed && unknown.autosave.IsPossible(save));
    EXPECT_EQ(&DatabaseMaps::GetMap(400), &unknown);
    for (const int32_t id : {117, 125, 385, 497, 510}) EXPECT_TRUE(DatabaseMaps::GetMap(id).IsCave()) << id;
    // These ids lie directly beside the caves above, so a limit that is off by one shows up.
    for (const int32_t id : {116, 126, 386, 498, 509}) EXPECT_FALSE(DatabaseMaps::GetMap(id).IsCave()) << id;
}

TEST_F(DatabaseMapsTest, FollowsTheStory) {
    const DatabaseMaps::Entry& map = DatabaseMaps::GetMap(7);
    // Switch 50 is off, so the conditional entry at 3, 4 is passed over and the later one at 5, 6
    // applies.
    EXPECT_EQ(map.GetActiveRepositionData(4, save)->x, 5);
    EXPECT_EQ(map.GetActiveRepositionData(6, save), nullptr);
    EXPECT_EQ(map.GetActiveCheckpoint(save)->x, 3);
    // An override of -3 is no map, so the checkpoint points to its own map, 7.
    EXPECT_EQ(map.GetActiveCheckpoint(save)->targetMapID, 7);
    EXPECT_EQ(DatabaseMaps::GetMap(12).GetActiveCheckpoint(save)->targetMapID, 7);
    Switch(50);
    // Now both entries for entity 4 fit, and the earlier one wins.
    EXPECT_EQ(map.GetActiveRepositionData(4, save)->direction, "left");
    EXPECT_EQ(map.GetActiveCheckpoint(save)->x, 1);

    const auto isSaved = [this](int32_t id) { return DatabaseMaps::GetMap(id).autosave.IsPossible(save); };
    EXPECT_TRUE(isSaved(7));
    // Map 7 has no autosave section and may be saved. Map 8 has one without "possible", which
    // counts as no.
    EXPECT_FALSE(isSaved(8));
    // A disable case without switches is fulfilled at once, so map 10 can never be autosaved.
    EXPECT_FALSE(isSaved(10));
    EXPECT_TRUE(isSaved(9));
    Switch(52);
    EXPECT_FALSE(isSaved(9));
    // Switch 52 goes off again so that 51 alone is responsible for the last refusal.
    Switch(52, false);
    Switch(51);
    EXPECT_FALSE(isSaved(9));
}
