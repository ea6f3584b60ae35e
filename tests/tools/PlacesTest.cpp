/*
 * Feeds small scripts, maps and books of JSON to the tools behind the maps and compares what comes
 * out: events, tables, pictures, outlines and findings. Tests on the Places fixture write their
 * sources into a scratch folder, read them through a ContentSource and find results and complaints
 * in a JobOutput. Files have to be written before the object that reads them is made. BrokenPlaces
 * starts from a copy of the real content instead, changes a few texts and runs the check over it.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "engine/core/Json.h"
#include "engine/core/Numbers.h"
#include "game/core/SwitchNumbers.h"
#include "tests/tools/SourceContent.h"
#include "tools/builder/Job.h"
#include "tools/places/HiddenTiles.h"
#include "tools/places/MapLife.h"
#include "tools/places/MapPainter.h"
#include "tools/places/MapScript.h"
#include "tools/places/MapTables.h"
#include "tools/places/PlacesCheck.h"
#include "tools/places/Scenery.h"
#include "tools/places/ScriptLine.h"
#include "tools/places/SettableSwitches.h"
#include "tools/places/Shoreline.h"
#include "tools/places/WayEnds.h"
#include "tools/world/ContentSource.h"

namespace {

namespace fs = std::filesystem;

// A folder of content in which a test writes what it needs.
class Places : public testing::Test {
  protected:
    void SetUp() override {
        // The process number keeps test programs that run at the same time apart. Tests of one
        // program share the folder, so it is emptied before and after each.
        folder_ = fs::temp_directory_path() / fmt::format("lumoran-places-{}", getpid());
        fs::remove_all(folder_);
        fs::create_directories(folder_ / "maps/7");
    }
    void TearDown() override { fs::remove_all(folder_); }

    // Makes the file but no folders: without the folder the stream fails in silence and nothing is
    // written, so a test creates folders such as places/lands first. The stream is closed at the
    // end of the statement, before a reader comes.
    void Write(const char* file, std::string_view text) { std::ofstream(folder_ / file) << text; }

    // The events of a script, and what is wrong with it.
    Json Compile(std::string_view script, std::string& findings) {
        Write("maps/7/events.txt", script);
        // A script that maps share: $1 is the first word after the name, so "use present potion"
        // runs "gives potion 2".
        Write("maps/common.txt", "script present\n    gives $1 2\n");
        fs::create_directories(folder_ / "tamers");
        Write("tamers/tamers.json", R"({"tamer-7-11": {"switch": 1600}})");
        JobOutput output;
        ContentSource source(folder_, output);
        const std::vector<Language> languages{{"english", "english", "en"}, {"spanish", "spanish", "es"}};
        const std::string events = MapScript(source, "maps/7/events.txt", languages).Events();
        findings.clear();
        for (const auto& finding : output.Findings()) findings += fmt::format("{}: {}\n", finding.line, finding.text);
        return Json::Parse(events, "events");
    }

    fs::path folder_;
};

// The events are read by position: "when" and "otherwise" become pages in their order, and a box
// of words becomes two commands, the face and the message.
TEST_F(Places, ScriptsBecomeEvents) {
    std::string findings;
    const Json events = Compile(R"(words npcs/test
person 3 ada 4,5 left
    walks 2 wait,1 8
    when 1301 !1302
        Ada happy:
            en Hello?
            es ¿Hola?
        choice yes
            set 1302 !1303
        choice
            en Maybe
            es Quizá
            wait 0.5
        if 1305
            use present potion
        else
            vanish
    otherwise
        hidden
door 20 0,2-3 > 4 9,6 right
tamer 11 bo 1,1 down tamer-7-11
thing 12 stone 2,2
    Ada:
        en Hard
        es Dura
)",
                                findings);
    EXPECT_EQ(findings, "");
    const Json ada = events["3"], page = ada["PAGES"][0], commands = page["COMMANDS"];
    EXPECT_EQ(ada["WALKER"].Text(), "2-wait,1-8");
    EXPECT_EQ(page["CONDITIONS"].Write(),
              R"([{"TYPE":"SWITCH","ID":1301,"VALUE":true},{"TYPE":"SWITCH","ID":1302,"VALUE":false}])");
    EXPECT_EQ(page["BODY"].String() + " " + page["DEFAULT-DIRECTION"].String(), "ada left");
    // Both stand in the way, and only people turn to whoever talks to them.
    const Json stone = events["12"]["PAGES"][0];
    EXPECT_TRUE(page["COLLISION"].Bool() && stone["COLLISION"].Bool());
    EXPECT_TRUE(page["FACE-ON-TRIGGER"].Bool() && !stone["FACE-ON-TRIGGER"].Bool(true));
    EXPECT_EQ(commands[0]["TEXT"].Text(), "mini,ada-happy");
    EXPECT_EQ(commands[1]["MESSAGE"].Text(), "npcs/test>1");
    const Json branches = commands[2]["BRANCHES"];
    // "yes" is a ready text of the interface; "Maybe" is the script's second own text after
    // "Hello?", hence npcs/test>2.
    EXPECT_EQ(branches[0]["TEXT"].String() + branches[1]["TEXT"].String(), "ui/generic>2npcs/test>2");
    EXPECT_EQ(branches[0]["ACTIONS"][1]["VALUE"].Text(), "false");
    EXPECT_EQ(branches[1]["ACTIONS"][0]["TYPE"].Text(), "DELAY");
    EXPECT_TRUE(commands[3]["ELSE"].Bool());
    EXPECT_EQ(commands[3]["TRUE-ACTIONS"][0]["TEXT"].Text(), "reward,potion,2,loot_notification_duration");
    EXPECT_EQ(commands[3]["FALSE-ACTIONS"][0]["TYPE"].Text(), "KILL-EVENT");
    EXPECT_FALSE(ada["PAGES"][1]["VISIBLE"].Bool(true));
    // One door for each tile, side by side on both maps.
    EXPECT_EQ(events["11"]["PAGES"][0]["BODY"].Text(), "_tamers/bo");
    // The door covers 0,2 and 0,3 and so takes two numbers, 20 and 21. The second tile lies one
    // further along, and so does its goal: 6 + 1 = 7.
    EXPECT_EQ(events["21"]["PAGES"][0]["COMMANDS"][2].Write(),
              R"({"TYPE":"TRANSFER","ID":4,"X":9,"Y":7,"DIRECTION":"right"})");
}

// Pages with conditions come before the page that a door or a tamer has by itself, so that one is
// found at index 1.
TEST_F(Places, ScenesAndPagesOfDoorsAndTamers) {
    std::string findings;
    const Json events = Compile(R"(words npcs/test
door 1 0,0 > 4 9,6 right
    when !6
        Ada sad right:
            en Not yet
            es Aún no, amigo
            es-she Aún no, amiga
        send hero left*2 jump:1,-2
        remove 11
tamer 11 bo 1,1 down tamer-7-11
    sees 2 3
    when 40
        hidden
)",
                                findings);
    EXPECT_EQ(findings, "");
    const Json shut = events["1"]["PAGES"][0], commands = shut["COMMANDS"];
    EXPECT_EQ(shut["TRIGGER"].Text(), "COLLISION");
    // The extra "es-she" wording gives the box a second text, so it names 1+2, not 1 alone.
    EXPECT_EQ(commands[1]["MESSAGE"].String() + commands[1]["SIDE"].String(), "npcs/test>1+2right");
    EXPECT_FALSE(commands[2]["WAIT-FOR-COMPLETION"].Bool(true));
    EXPECT_EQ(commands[2]["SEQUENCE"][2]["Y"].Int(), -2);
    EXPECT_EQ(commands[3]["KILL-TYPE"].Int(), 1);
    EXPECT_EQ(events["1"]["PAGES"][1]["COMMANDS"][2]["TYPE"].Text(), "TRANSFER");
    // The tamer's own switch says whether he wants a battle, since that is the one that goes off again.
    const Json challenge = events["11"]["PAGES"][1];
    EXPECT_EQ(challenge["FLAGS"].Text(), "vision,2,3");
    // 1600 comes from the tamers.json that Compile writes; the script itself never names it.
    EXPECT_EQ(challenge["COMMANDS"][1]["CONDITIONS"][0]["ID"].Int(), 1600);
}

// A land changes what the common signs mean; what a map doesn't show can change without its being painted again.
TEST_F(Places, LandsChangeTheScenery) {
    fs::create_directories(folder_ / "places/lands");
    Write("places/grounds.json", R"({"meadow": {"signs": "."}, "water": {"signs": "~", "blocked": true}})");
    Write("places/life.json", "{}");
    Write("places/grasses.json", "{}");
    // On the map "~" still is the sign of water, which this land replaces by ice that one can walk
    // on; "T" becomes a fir, a tree with its green dyed blue.
    Write("places/lands/cold.json", R"({"grounds": {"ice": {"instead": "water", "blocked": false, "tag": 6}},
        "things": {"fir": {"like": "tree", "dye": "00ff00>0000ff"}}, "signs": {"T": "fir"}})");
    Write("maps/7/map.txt", "land cold\n==\n.T~ . \n==\ntag-2 2,0\n");
    JobOutput output;
    ContentSource source(folder_, output);
    const MapSource map(source, "maps/7/map.txt");
    // Rewrites the things, loads the scenery anew and gives its fingerprint, so two calls differ
    // by the colours alone. Only the tree stands on the map; the rock is there to change without
    // effect.
    const auto print = [&](std::string_view tree, std::string_view rock) {
        Write("places/things.json", fmt::format(R"({{"tree": {{"sign": "T", "pieces": ["c={}", "c=ff0000"]}},
            "rock": {{"pieces": ["c={}"]}}}})",
                                                tree, rock));
        return Scenery(source, map, 1).Fingerprint(source, map);
    };
    EXPECT_NE(print("00ff00", "111111"), print("008000", "111111"));
    EXPECT_EQ(print("008000", "111111"), print("008000", "222222"));
    const Scenery scenery(source, map, 1);
    // Both calls just above left the tree at 008000, whichever ran last. The dye turns pure green
    // into pure blue, so half that green, 008000, becomes half that blue, 000080. Red isn't in the
    // dye and stays.
    EXPECT_EQ(scenery.Things().Find('T')->text["pieces"].Write(), R"(["c=000080","c=ff0000"])");
    MapTables(map, scenery.Grounds(), scenery.Things()).Write("", 1, output);
    // 0 is blocked and -1 free: the fir stands on the first tile, the ice and the meadow let one
    // through.
    EXPECT_EQ(output.Files()[0].bytes, R"({"DATA":[0,-1,-1]})");
    // 6 is the tag of the ice, and 2 comes from the line "tag-2 2,0" of the map.
    EXPECT_EQ(output.Files()[3].bytes, R"({"DATA":[0,6,2]})");
}

TEST_F(Places, ScriptsSayWhatIsWrong) {
    std::string findings;
    Compile(R"(words npcs/test
person 3 ada 4,5
    Ada:
        en Only English
    dance wildly
    choice yes
        Ada:
            en 1
            es 1
        Ada:
            en 2
            es 2
        Ada:
            en 3
            es 3
        Ada:
            en 4
            es 4
person 3 bo 4,6
door 5 1,1 4 2,2 up
spot 6 quiz 1,2
    choice yes
    choice yes
    choice yes
    choice yes
    choice yes
    choice yes
    choice yes
tamer 11 bo 1,1 up tamer-7-11
)",
            findings);
    EXPECT_EQ(findings,
              "3: has no text in spanish\n5: there is no command \"dance\"\n"
              "6: says yes to no question: the last words before it ask nothing\n"
              "16: nobody talks for longer than three boxes\n"
              "19: the number 3 is taken by line 2\n20: a door is written like \"door 21 39,9-11 > 4 0,7 right\"\n"
              "22: a question has no more than 6 answers\n"
              "29: whoever calls from 4 tiles below stands behind his own words\n");
}

TEST_F(Places, TilesComeFromTheTopRowOn) {
    // Two characters make a tile, the ground and what stands on it, so this is 4 tiles by 2. The
    // tables run row by row from the top, while the coordinates count from the bottom: 0,0 is the
    // thicket in the lower left corner.
    Write("maps/7/map.txt", "ground meadow\n==\n.T. . . \n1 ~ . 1T\n==\n");
    JobOutput output;
    ContentSource source(folder_, output);
    const MapSource map(source, "maps/7/map.txt");
    const GroundBook grounds(Json::Parse(
        R"({"meadow":{"signs":"."},"thicket":{"signs":"12"},"water":{"signs":"~","blocked":true}})", "grounds"));
    const ThingBook things(Json::Parse(R"({"tree":{"sign":"T"}})", "things"), 1);
    const MapTables tables(map, grounds, things);
    tables.Write("", 1, output);
    std::map<std::string, std::string> files;
    for (const auto& file : output.Files()) files[file.name] = file.bytes;
    // 0 marks the tree at the top left, the water and the tree in the lower right corner.
    EXPECT_EQ(files["collisions.json"], R"({"DATA":[0,-1,-1,-1,-1,0,-1,0]})");
    // Index 4 is the thicket at 0,0. The last tile is thicket as well, but a tree stands on it, so
    // it counts as none.
    EXPECT_EQ(files["grasses.json"], R"({"DATA":[0,0,0,0,96,0,0,0]})");
    EXPECT_EQ(files["grassblocks.json"], R"({"DATA":[0,0,0,0,1,0,0,0]})");
    EXPECT_TRUE(tables.IsFree(0, 0));
    EXPECT_FALSE(tables.IsFree(0, 1));
    EXPECT_FALSE(tables.IsFree(-1, 0));
}

// A terrace: one gets up by the steps alone.
TEST_F(Places, HeightsAreLeftBySteps) {
    Write("maps/7/map.txt", "==\n. ^ ^ \n. S # \n. . . \n==\n");
    JobOutput output;
    ContentSource source(folder_, output);
    const MapSource map(source, "maps/7/map.txt");
    const GroundBook grounds(Json::Parse(
        R"({"meadow":{"signs":"."},"rock":{"signs":"#^S","blocked":true},"high":{"signs":"^","height":1},"steps":{"signs":"S","ramp":true}})",
        "grounds"));
    const ThingBook things(Json::Parse("{}", "things"), 1);
    const MapTables tables(map, grounds, things);
    // The whole way up: from 1,0 onto the steps at 1,1, from them to the terrace, and along it.
    // Straight over the edge between 0,2 and 1,2 it goes neither way.
    EXPECT_TRUE(tables.CanStep(1, 0, 1, 1) && tables.CanStep(1, 1, 1, 2) && tables.CanStep(1, 2, 2, 2));
    EXPECT_FALSE(tables.CanStep(0, 2, 1, 2) || tables.CanStep(1, 2, 0, 2));
    tables.Write("", 1, output);
    // The tile beside the terrace can't be entered from its right, the terrace not from its left.
    EXPECT_EQ(output.Files()[0].bytes, R"({"DATA":[613,677,-1,-1,-1,0,-1,-1,-1]})");
}

// Who stands on ice, or where a slide over it ends, is run into. Behind a rock, or off the line, one stands well.
TEST_F(Places, SlidesLeadOverIceToWhatFollows) {
    Write("maps/7/map.txt", "==\n. . . . . \n. * * . . \n. .r. . . \n==\n");
    JobOutput output;
    ContentSource source(folder_, output);
    const MapSource map(source, "maps/7/map.txt");
    const GroundBook grounds(Json::Parse(R"({"snow":{"signs":"."},"ice":{"signs":"*","tag":6}})", "grounds"));
    const ThingBook things(Json::Parse(R"({"rock":{"sign":"r"}})", "things"), 1);
    const MapTables tables(map, grounds, things);
    std::string onSlides;
    for (int y = 2; y >= 0; y--) {
        for (int x = 0; x < map.Width(); x++) onSlides += tables.IsOnSlide(x, y) ? 'x' : '.';
        onSlides += '|';
    }
    // Along the middle row slides end at 0,1 and 3,1. In column 2 they run from 2,0 to 2,2 and
    // back. 1,2 is not hit, as the rock at 1,0 leaves nobody to start a slide up to it.
    EXPECT_EQ(onSlides, "..x..|xxxx.|..x..|");
}

// Ripples lie on water alone, each somewhere else in its round, and the game finds them under the name it looks for.
TEST_F(Places, WhatMovesStandsInTheCatalog) {
    Write("maps/7/map.txt", "==\n. . . . \n~ ~ ~ ~ \n~ ~ ~ ~ \n~ ~ ~ ~ \n==\n");
    JobOutput output;
    ContentSource source(folder_, output);
    const MapSource map(source, "maps/7/map.txt");
    const GroundBook grounds(
        Json::Parse(R"({"meadow":{"signs":"."},"lava":{"signs":"!"},"water":{"signs":"~"}})", "grounds"));
    const ThingBook things(Json::Parse("{}", "things"), 1);
    const auto detail = [](const std::string&) {
        return std::string(
            R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"><rect width="4" height="4"/></svg>)");
    };
    const Json kinds = Json::Parse(R"({
        "spark": {"pictures": ["dot"], "over": "lava", "from": -50, "clear": -500},
        "ripple": {"pictures": ["dot"], "over": "water", "spacing": 40, "share": 1, "from": 5, "seconds": 4,
            "move": [[0, 0, 0], [0.5, 8, 0], [1, 20, 0]], "fade": [[0, 0], [0.5, 1], [1, 0]]}})",
                                   "life");
    MapPainter painter(map, grounds, things, 1, detail);
    painter.Paint();
    MapLife(kinds, things, detail).Write("7", painter, output);
    std::map<std::string, std::string> files;
    for (const auto& file : output.Files()) files[file.name] = file.bytes;

    const Json layer = Json::Parse(files["migrated/vfx/containers/7/bottom.json"], "layer");
    ASSERT_EQ(layer["children"].Size(), 1u);  // there is no lava here
    const Json shown = layer["children"][0]["skeleton"];
    const Json catalog = Json::Parse(files["migrated/vfx/catalogs/map-7/manifest.prefab"], "catalog")["skeletons"];
    EXPECT_EQ(catalog[shown["data-index"].Int()].Text(), shown["data-name"].Text());
    const Json body = Json::Parse(files["migrated/vfx/catalogs/map-7/skeletons/map-7-ripple.asset"], "body");
    ASSERT_GT(body["slots"].Size(), 3u);
    std::set<float> beginnings;
    // Each key is a time, then a place: times may not go back, the last is the 4 seconds of the
    // round, and the first coordinate ends within 0.1 of where it began, or the loop would jump.
    for (const auto& [bone, changes] : body["animations"]["idle"].Members()) {
        const Json keys = changes["move"];
        if (!keys) continue;
        beginnings.insert(keys[0][1].Float());
        for (size_t i = 1; i < keys.Size(); i++) EXPECT_LE(keys[i - 1][0].Float(), keys[i][0].Float()) << bone;
        EXPECT_NEAR(keys[0][1].Float(), keys[keys.Size() - 1][1].Float(), 0.1) << bone;
        EXPECT_EQ(keys[keys.Size() - 1][0].Float(), 4) << bone;
    }
    EXPECT_GT(beginnings.size(), 2u);
}

// A crown can only move by itself when nothing lies over it; the others stay in the picture.
TEST_F(Places, TheWindTakesCrownsThatNothingStillStandsBefore) {
    // Swaying trees stand at 4,3, 2,2, 2,1 and 0,2, and the pine, which doesn't sway, at 0,1.
    Write("maps/7/map.txt", "==\n. . . . . . \n. . . . .T. \n.T. .T. . . \n.P. .T. . . \n. . . . . . \n==\n");
    JobOutput output;
    ContentSource source(folder_, output);
    const MapSource map(source, "maps/7/map.txt");
    const GroundBook grounds(Json::Parse(R"({"meadow":{"signs":"."}})", "grounds"));
    const ThingBook things(
        Json::Parse(R"({"tree": {"sign": "T", "sways": 2, "pieces": ["egg r=.5,.9,.4 at=0,.9,0 c=5cab42"]},
                        "pine": {"sign": "P", "pieces": ["egg r=.5,.9,.4 at=0,.9,0 c=2b6a42"]}})",
                    "things"),
        1);
    MapPainter painter(map, grounds, things, 1, {});
    painter.Paint({.crowns = true});
    // The tree at 0,2 is the one left out, because the pine stands before it. The one at 2,2
    // counts, though a tree stands before it too: that one sways itself.
    ASSERT_EQ(painter.Crowns().size(), 3u);
    const auto alphaAt = [&](int x, int y) {  // of what lies above people in the middle of a tile
        // Rows of pixels run from the top, tiles from the bottom, with 64 pixels to a tile and 6
        // tiles to a row. For 4,4 that is row 24 and column 288, so pixel 24 * 384 + 288 = 9504;
        // the top byte is its alpha.
        const auto pixels = painter.Top().Pixels();
        return pixels[static_cast<size_t>((4 - y) * 64 + 24) * 6 * 64 + static_cast<size_t>(x * 64 + 32)] >> 24;
    };
    EXPECT_EQ(alphaAt(4, 4), 0u);
    EXPECT_EQ(alphaAt(2, 3), 0u);
    EXPECT_GT(alphaAt(0, 3), 0u);
}

// On the front tiles of a house one stands before it, with all of one's head; behind it one is hidden.
TEST_F(Places, NothingCoversWhoStandsBeforeIt) {
    Write("maps/7/map.txt", "==\n. . . \n. . . \n. . . \n. . . \n==\nhouse 0,0\n");
    JobOutput output;
    ContentSource source(folder_, output);
    const MapSource map(source, "maps/7/map.txt");
    const GroundBook grounds(Json::Parse(R"({"meadow":{"signs":"."}})", "grounds"));
    const ThingBook things(Json::Parse(R"({"house": {"tiles": [3, 2], "free": "0,0 2,0", "foot": [96, 26],
                                                     "pieces": ["box r=1.4,1.4,.3 at=0,1.4,0 c=8fc0e0"]}})",
                                       "things"),
                           1);
    MapPainter painter(map, grounds, things, 1, {});
    painter.Paint();
    const auto alphaAt = [&](int height) {  // of what lies above people, over the middle of the left tile
        // The height is measured from the lower edge of the map, which is 256 pixels high: 112 is
        // row 144, in the second tile from below, and 150 is row 106, in the third.
        return painter.Top().Pixels()[static_cast<size_t>(4 * 64 - height) * 3 * 64 + 32] >> 24;
    };
    EXPECT_EQ(alphaAt(112), 0u);
    EXPECT_GT(alphaAt(150), 0u);
}

// Ways lead on a little where they end in the open, and only there.
TEST_F(Places, WaysFrayWhereTheyEndInTheOpen) {
    struct Case {
        const char* name;
        const char* rows;
        bool frays;
    };
    // Each way begins at the left edge of the map, which is no end in the open, as the case with a
    // way from edge to edge shows. So the result hangs on the other end alone.
    constexpr Case Cases[] = {
        {"an end in the open", ". . . . . . \n= = = . . . \n. . . . . . \n==\n", true},
        {"as broad as three", ". . . . . . \n= = = . . . \n= = = . . . \n= = = . . . \n. . . . . . \n==\n", true},
        {"through the whole map", ". . . . . . \n= = = = = = \n. . . . . . \n==\n", false},
        {"a bend", ". . . . . . \n= = = . . . \n. . = . . . \n. . = . . . \n==\n", false},
        {"up to a rock", ". . . . . . \n= = = # . . \n. . . . . . \n==\n", false},
        {"up to a house", ". . . . . . \n= = = . . . \n. . . . . . \n==\nhouse 3,1\n", false},
        {"before tall grass", ". . . . . . \n= = = . 1 . \n. . . . . . \n==\n", false},
        {"beside water", ". . . ~ ~ . \n= = = . . . \n. . . . . . \n==\n", false},
        {"below a terrace", "^ ^ ^ ^ ^ ^ \n= = = . . . \n. . . . . . \n==\n", false},
        {"on a terrace", "^ ^ ^ ^ ^ ^ \n% % % ^ ^ ^ \n^ ^ ^ ^ ^ ^ \n==\n", true},
    };
    const GroundBook grounds(
        Json::Parse(R"({"meadow":{"signs":"."},"rock":{"signs":"#","blocked":true},"terrace":{"signs":"^%","height":1},
            "thicket":{"signs":"1"},"path":{"signs":"=%"},"water":{"signs":"~","blocked":true}})",
                    "grounds"));
    const ThingBook things(Json::Parse(R"({"house": {}})", "things"), 1);
    for (const Case& one : Cases) {
        Write("maps/7/map.txt", fmt::format("==\n{}", one.rows));
        JobOutput output;
        ContentSource source(folder_, output);
        const MapSource map(source, "maps/7/map.txt");
        EXPECT_EQ(!WayEnds::Find(map, grounds, things, *grounds.Find("path")).empty(), one.frays) << one.name;
    }
}

// No ground spills over its neighbour's tiles, and where nobody can go, something stands, though not two things.
TEST_F(Places, TilesAreWhatTheyLookLike) {
    fs::create_directories(folder_ / "places");
    Write("places/life.json", "{}");
    Write("places/grasses.json", "{}");
    Write("maps/7/map.txt", "==\n. . . . . . \n. . . . . . \n. 1 = = = = \n. . . . . . \n==\nhut 1,2\n");
    const auto find = [&](int wobble, std::string_view free) {
        Write("places/grounds.json", fmt::format(R"({{"meadow": {{"signs": "."}}, "thicket": {{"signs": "1"}},
            "path": {{"signs": "=", "wobble": {}}}}})",
                                                 wobble));
        Write("places/things.json", fmt::format(R"({{"hut": {{"tiles": [2, 2], "foot": [64, 0], "free": "{}",
            "pieces": ["box r=1,.45,.1 at=0,.45,0 c=5cab42"]}}}})",
                                                free));
        JobOutput output;
        ContentSource source(folder_, output);
        const MapSource map(source, "maps/7/map.txt");
        const Scenery scenery(source, map, 1);
        MapPainter painter(map, scenery.Grounds(), scenery.Things(), 1, scenery.Details(source));
        painter.Paint();
        EXPECT_TRUE(HiddenTiles::FindShared(map, scenery).empty());
        Write("maps/7/hut.txt", "==\n. . . . \n. . . . \n. . . . \n==\nhut 0,0 1,1\n");
        // Huts at 0,0 and 1,1, each two tiles by two, meet on 1,1. That counts in both calls, even
        // where the first hut leaves this tile free.
        EXPECT_EQ(HiddenTiles::FindShared(MapSource(source, "maps/7/hut.txt"), scenery), (HiddenTiles::Tiles{{1, 1}}));
        return std::pair(HiddenTiles::FindOverlaid(map, scenery, painter).size(),
                         HiddenTiles::FindBare(map, scenery, 1));
    };
    // Counted from the hut at 1,2, the free tiles are 1,3 and 2,3: exactly those its low box
    // doesn't reach.
    EXPECT_EQ(find(0, "0,1 1,1"), std::pair(size_t{0}, HiddenTiles::Tiles()));
    const auto [overlaid, bare] = find(200, "");
    EXPECT_GT(overlaid, 0u);
    // Now nothing is free, so the hut blocks its upper two tiles as well, while its low box
    // doesn't show on them.
    EXPECT_EQ(bare, (HiddenTiles::Tiles{{1, 3}, {2, 3}}));
}

TEST(ShorelineTest, FollowsTheTilesWithRoundCorners) {
    const auto isPond = [](float column, float row) { return column >= 2 && column < 6 && row >= 2 && row < 5; };
    const Shoreline shore(8, 7, isPond, 0, 1);
    // Depth is above 0 inside, 0 on the outline and below 0 outside. The middle is 1.5 tiles, or
    // 96 pixels, from the nearest edge.
    EXPECT_GT(shore.DepthAt({4 * 64, 3.5f * 64}), 64);
    EXPECT_NEAR(shore.DepthAt({4 * 64, 2 * 64}), 0, 3);
    EXPECT_LT(shore.DepthAt({2 * 64, 2 * 64}), -8);  // the corner is cut
    EXPECT_LT(shore.DepthAt({0, 0}), -64);
    const auto curves = shore.CurvesAt(0);
    ASSERT_EQ(curves.size(), 1u);
    for (const Vec2 place : curves[0]) EXPECT_NEAR(shore.DepthAt(place), 0, 1);
    EXPECT_TRUE(shore.CurvesAt(1000).empty());

    // A spot beside it runs into it, one far away is an islet.
    const Shoreline spotted(8, 7, isPond, 0, 1, Shoreline::Course::Close, {{{6.2f * 64, 224}, 24}, {{64, 64}, 20}});
    // The pond ends at 6 * 64 = 384. The first spot has its middle at 396.8, 12.8 beyond, and its
    // radius of 24 reaches back over the edge. The second lies alone, and its edge is at 64 + 20 =
    // 84.
    EXPECT_GT(spotted.DepthAt({6.2f * 64, 224}), 12);
    EXPECT_NEAR(spotted.DepthAt({84, 64}), 0, 4);
    EXPECT_EQ(spotted.CurvesAt(0).size(), 2u);
}

// Whoever stands on a tile must be seen on its ground: a narrow path, an islet and a hole survive the smoothing.
TEST(ShorelineTest, AFlowingOutlineLeavesEveryTileOnItsSide) {
    // Counted from the top left corner, the lone sign at 1,1 is the islet, the gap at 6,2 the
    // hole, and the single tile at 2,5 a narrow path.
    constexpr std::string_view Rows[] = {"..........", ".#...#####", "....##.###", "...#######",
                                         "..##......", "..#.......", "..#######.", ".........."};
    const auto covers = [&](float column, float row) {
        return Rows[static_cast<int>(row)][static_cast<size_t>(column)] == '#';
    };
    const Shoreline shore(10, 8, covers, 0, 1, Shoreline::Course::Flowing);
    // Asks at the middle of each tile, half a tile from its edges: covered ones must be more than
    // 8 pixels inside and the others more than 8 outside.
    for (float row = 0.5f; row < 8; row++) {
        for (float column = 0.5f; column < 10; column++) {
            const float depth = shore.DepthAt({column * 64, row * 64});
            EXPECT_GT(covers(column, row) ? depth : -depth, 8) << column << "," << row;
        }
    }
}

// All parts lie on one shelf, where the later of two with one name would replace the other.
TEST(PartsTest, NoNameIsUsedTwice) {
    JobOutput output;
    ContentSource source(Content, output);
    // One set for all three files, so a name is also caught when its two parts are in different
    // files.
    std::set<std::string> names;
    for (const char* file : {"art/creatures/parts.json", "people/parts.json", "places/parts.json"}) {
        const Json parts = source.ReadJson(file);
        for (const auto& [name, part] : parts.Members()) EXPECT_TRUE(names.emplace(name).second) << name;
    }
}

TEST_F(Places, SwitchesCanBeSetOnlyWhereTheirConditionsCan) {
    std::string findings;
    SettableSwitches switches;
    switches.AddEvents(Compile(R"(words npcs/test
spot 1 ring 0,0
    when 5
        set 4
    when 4
        set 5
    when 2 !3
        if won
            choice yes
                set 3 !9
            choice no
        if 4
            set 6
        else
            set 7
    otherwise
        set 2
)",
                               findings));
    EXPECT_EQ(findings, "");
    // The last page sets 2 freely; with 2 on and 3 still off, 3 can be set. 4 and 5 wait for each
    // other, so neither is ever set, nor is 6 behind "if 4", while its "else" gives 7. 9 is only
    // turned off, which doesn't count.
    EXPECT_EQ(switches.Find(), (std::set{2, 3, 7}));
}

TEST(ScriptLine, TabsSetInLikeFourBlanks) {
    const std::vector<ScriptLine> lines =
        ScriptLine::Read("spot\n\twhen 1\n\t    set 2\n    otherwise\n", "events.txt");
    // "when" and "otherwise" both stand 4 in, one by a tab and one by blanks, so they are
    // siblings; "set" stands 8 in and belongs to "when".
    ASSERT_EQ(lines.size(), 1u);
    ASSERT_EQ(lines[0].inner.size(), 2u);
    EXPECT_EQ(lines[0].inner[0].inner.size(), 1u);
    EXPECT_FALSE(lines[0].inner[1].isCrooked);
}

// What others add would change the story otherwise.
TEST(FreeSwitches, AreUsedByNoScriptOfTheGame) {
    // All numbers of such a line count, whatever they are for: "use moves-in 70 1805" gives 70 and
    // 1805.
    const std::regex uses(R"(^\s*(when|if|set|use)\s.*)"), number(R"(\d+)");
    for (const auto& entry : fs::recursive_directory_iterator(Content / "maps")) {
        std::ifstream script(entry.path());
        for (std::string line; entry.path().extension() == ".txt" && std::getline(script, line);) {
            if (!std::regex_match(line, uses)) continue;
            for (auto it = std::sregex_iterator(line.begin(), line.end(), number); it != std::sregex_iterator(); ++it) {
                const int id = Numbers::IntOr(it->str());
                EXPECT_TRUE(id < SwitchNumbers::FirstFree || id > SwitchNumbers::LastFree)
                    << entry.path() << line << ": that one is kept for the additions of others; see \"Switches\" in "
                    << "content/maps/README.md";
            }
        }
    }
}

// A copy of the sources, in which a test breaks something.
class BrokenPlaces : public Places {
  protected:
    void SetUp() override {
        Places::SetUp();
        fs::remove_all(folder_ / "maps");
        for (const char* part : {"maps", "places", "people", "data", "texts", "items", "species", "tamers", "pictures",
                                 "popups", "weathers", "music", "sounds"}) {
            fs::copy(Content / part, folder_ / part, fs::copy_options::recursive);
        }
    }

    // The first thing that matches.
    void Change(const char* file, const char* pattern, const char* replacement) {
        std::stringstream text;
        text << std::ifstream(folder_ / file).rdbuf();
        const std::regex wanted(pattern);
        // Without this a pattern that no longer fits the content would change nothing, and the
        // test would go on with content that isn't broken.
        ASSERT_TRUE(std::regex_search(text.str(), wanted)) << pattern;
        // The replacement may name groups as $1. "." matches no line break, so "door .*" takes a
        // single line.
        Write(file, std::regex_replace(text.str(), wanted, replacement, std::regex_constants::format_first_only));
    }

    // Runs the check as a job without a builder. The list holds what AddPlacesCheck put in, and
    // its first job is taken. It reads the folder anew with each call, so changes made in between
    // count.
    std::string Check() {
        JobList jobs(folder_, folder_);
        AddPlacesCheck(jobs);
        JobOutput output;
        jobs.Jobs()[0].make(output);
        std::string findings;
        for (const auto& finding : output.Findings()) findings += finding.text + "\n";
        return findings;
    }
};

TEST_F(BrokenPlaces, TheCheckFindsWhatLeadsNowhere) {
    // Silent before the changes, so what is found later comes from them.
    EXPECT_EQ(Check(), "");
    Change("maps/4/events.txt", "\ndoor .*", "");
    Change("maps/2/events.txt", "Mum calm:", "Mum lost:");
    const std::string findings = Check();
    EXPECT_NE(findings.find("nobody can leave map 4"), std::string::npos) << findings;
    EXPECT_NE(findings.find("there is no face \"mum-lost\""), std::string::npos) << findings;
}

TEST_F(BrokenPlaces, TheCheckNamesWhomNobodyCanGet) {
    Change("data/distribution.json", R"("hattit")", R"("thinkle")");  // but a boy trades one
    Change("data/distribution.json", R"("compup")", R"("thinkle")");
    // The pattern holds a bracket followed by a quote, which would end a plain raw string, so this
    // one has the mark ~. $1 puts back what stood between the two.
    Change("data/distribution.json", R"~("solumi"(.*)"solumi")~", R"("thinkle"$1"thinkle")");  // two in one dream
    // Solumi could also be had by a trade, so that way is closed too.
    Change("data/trades.json", "monster,solumi", "monster,pippo");
    // The switch that brings the four siblings waits for itself.
    Change("maps/458/events.txt", "!1064", "1064");
    const std::string findings = Check();
    for (const char* lost : {"Compup", "Solumi", "Voltessa", "Agita"})
        EXPECT_NE(findings.find(fmt::format("nobody can get a {}", lost)), std::string::npos) << lost << findings;
    // Hattit has left the table as well, but the trade still gives it, so its name may not appear.
    for (const char* kept : {"Hattit", "Miasmord"}) EXPECT_EQ(findings.find(kept), std::string::npos) << findings;
}

}  // namespace
