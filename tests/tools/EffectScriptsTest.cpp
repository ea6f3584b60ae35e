/*
 * Reads the text scripts of the effects and checks what becomes of them. All scripts of the source
 * content are read into one collection, must give no complaint, and those in the table must end at
 * the listed time. Two short texts then try the format itself: one line that uses nearly
 * everything a layer can have, and a list of lines with one mistake each.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "game/data/EffectScripts.h"
#include "tests/tools/SourceContent.h"
#include "tools/world/ContentSource.h"

namespace {

// One expected time, in seconds from the start of the effect.
struct End {
    const char* name;
    float seconds;
};
// When the last step of an effect ends or its last sound begins: one wrong digit in its text shows here.
constexpr End Ends[] = {
    {"fx_map_burn", 1.2},
    {"fx_map_explosion", 0},
    {"fx_map_fire_clear", 0},
    {"fx_map_freeze", 0},
    {"fx_map_giant_boulder", 3},
    {"fx_map_heal", 0},
    {"fx_map_impact", 0},
    {"fx_map_impact_blue", 0},
    {"fx_map_impact_green", 0},
    {"fx_map_impact_normal", 0},
    {"fx_map_impact_purple", 0},
    {"fx_map_impact_red", 0},
    {"fx_map_impact_yellow", 0},
    {"fx_map_ore", 0},
    {"fx_map_power_fire", 0},
    {"fx_map_power_freeze", 0},
    {"fx_map_power_smash", 0},
    {"fx_map_summon", 0},
    {"fx_map_thunder", 0},
    {"fx_map_warpstone_in", 0.1},
    {"fx_map_wind_jump", 0},
    {"fx_status_bound", 1},
    {"fx_status_burned", 1.8},
    {"fx_status_confused", 1},
    {"fx_status_cursed", 1.6},
    {"fx_status_demotivated", 0.55},
    {"fx_status_frail", 1.2},
    {"fx_status_freezed", 1.7},
    {"fx_status_hexed", 0.8},
    {"fx_status_inception", 1.3},
    {"fx_status_invincible", 0.8},
    {"fx_status_leech_in", 3},
    {"fx_status_leech_out", 2},
    {"fx_status_nervous", 2},
    {"fx_status_paralyzed", 0.3},
    {"fx_status_planted", 1.6},
    {"fx_status_poisoned", 2.5},
    {"fx_status_provoked", 1.2},
    {"fx_status_puzzled", 1},
    {"fx_status_recover", 0.7},
    {"fx_status_resting", 1.2},
    {"fx_status_sick", 0.2},
    {"fx_status_sleep", 3.1},
    {"fx_status_survive", 1},
    {"fx_sunshine", 3.6},
    {"fx_super_charge", 2.5},
    {"fx_super_slam", 2.9},
    {"fx_survive", 1},
    {"fx_tackle", 0.6},
    {"fx_telepathy", 1.8},
    {"fx_thorn", 2.6},
    {"fx_thorn_pit", 2.9},
    {"fx_thunder", 0.5},
    {"fx_thunder_blast", 0.45},
    {"fx_tornado", 4},
    {"fx_tornado_kick", 2.7},
    {"fx_toxic_splash", 1.9},
    {"fx_tropical_rain", 2.7},
    {"fx_tsunami", 2.3},
    {"fx_vine_attack", 0.5},
    {"fx_vine_shield", 1.2},
    {"fx_water_blast", 1.6},
    {"fx_wave", 1.1},
    {"fx_whirlpool", 1.7},
    {"fx_wind_barrier", 0.2},
    {"fx_wind_pellet", 1},
    {"fx_wind_siphon", 2.6},
    {"fx_wind_song", 3.1},
    {"fx_wind_strike", 1},
};

// Scripts and complaints are kept from one Read to the next, so many files can be gathered in one
// object.
struct Reading {
    EffectScripts::ByName scripts;
    std::vector<std::string> complaints;

    void Read(std::string_view text) {
        EffectScripts::Read(text, scripts, [this](int line, const std::string& reason) {
            // The line number is put in front as "3: ...", which lets a test check the place
            // without knowing the wording.
            complaints.push_back(std::to_string(line) + ": " + reason);
        });
    }
};

}  // namespace

TEST(EffectScriptsTest, AllEffectsCanBeReadAndLastAsLongAsMeant) {
    JobOutput output;
    ContentSource source(Content, output);
    Reading all;
    for (const std::string& name : source.List("effects/scripts/", ".txt")) all.Read(source.ReadText(name));
    EXPECT_EQ(all.complaints, std::vector<std::string>());
    // A lower limit, so that new effects can be added without a change here. The table above names
    // only part of them.
    EXPECT_GE(all.scripts.size(), 262u);
    // The listed times have at most two decimals, so a slip in even the last digit is ten times
    // larger than the tolerance, which only covers the rounding of floats.
    for (const End& end : Ends) EXPECT_NEAR(all.scripts[end.name].End(), end.seconds, 0.001) << end.name;
}

TEST(EffectScriptsTest, EveryPartOfALineIsRead) {
    Reading reading;
    // The layer is spread over two literals here, but there is no line break between them, so the
    // reader gets a single line.
    reading.Read(
        "# A comment.\n"
        "fx_all\n"
        "  \"_wind explosion\" 0.5 250,90|-80 0.35/1 pivot=0.5 flipx flipy=!player reverse loop life=1.5 angle=-45 "
        "tint=0,1,0.5 opacity=0.7 frame=0.03 : Jump 0 10 20 100 3 0.7; Shake 1 40 2; Fade 0 1.2 0.5\n"
        "  sound \"spawn\" 0.1 common\n");
    EXPECT_TRUE(reading.complaints.empty());
    const EffectScript& script = reading.scripts["fx_all"];
    ASSERT_EQ(script.layers.size(), 1u);
    const EffectScript::Layer& layer = script.layers[0];
    EXPECT_EQ(layer.name, "_wind explosion");
    // In "250,90|-80" the x is shared, and the y is given twice: first for an effect on the
    // player, then for one on the enemy.
    EXPECT_EQ(layer.yOnPlayer, 90);
    EXPECT_EQ(layer.yOnEnemy, -80);
    EXPECT_EQ(layer.scale, (Vec2{0.35f, 1}));
    EXPECT_TRUE(EffectScript::Holds(layer.flipX, true) && EffectScript::Holds(layer.flipX, false));
    // "flipy=!player" holds only when the effect is not on the player, while a bare "flipx" holds
    // in both cases.
    EXPECT_TRUE(!EffectScript::Holds(layer.flipY, true) && EffectScript::Holds(layer.flipY, false));
    EXPECT_TRUE(layer.reverse && layer.loop);
    EXPECT_EQ(layer.tint, (std::array<float, 3>{0, 1, 0.5f}));
    ASSERT_EQ(layer.steps.size(), 3u);
    // The first and last number of a step are not among its values: "Jump 0 10 20 100 3 0.7" keeps
    // the four in between. "Shake 1 40 2" has just the 40, with 2 as its duration.
    EXPECT_EQ(layer.steps[0].values, (std::array<float, 4>{10, 20, 100, 3}));
    EXPECT_EQ(layer.steps[1].count, 1);
    EXPECT_EQ(layer.steps[1].duration, 2);
    EXPECT_TRUE(script.sounds.at(0).isCommon);
}

TEST(EffectScriptsTest, MistakesAreToldWithTheirLine) {
    Reading reading;
    reading.Read(
        "fx_one\n"
        "  \"_box\" 0 0,0 1\n"
        "  \"_box\" 0 0,0 1 : Spin 0 1 2\n"
        "  \"_box\" 0 0,0 1 : Jump 0 1 2\n"
        "  \"_box\" 0 0 one\n"
        "  \"_box 0 0,0 1\n"
        "  \"_box\" 0 0,0 1 flipz\n"
        "  noise \"a\" 0\n"
        "fx_one\n");
    EXPECT_EQ(reading.complaints.size(), 7u);
    EXPECT_TRUE(reading.complaints.at(0).starts_with("3: "));
    EXPECT_EQ(reading.scripts["fx_one"].layers.size(), 1u);
}
