/*
 * Checks how a map is built from its JSON texts, how moves are turned into actions, and from which
 * sides a tile can be entered. A helper supplies a valid map of three by two tiles, so that each
 * test only writes the collisions or events it is about. MapData::Read returns null for a map it
 * refuses and adds what it noticed to a list of findings, which the tests count.
 */
#include <gtest/gtest.h>

#include "game/map/CollisionChecker.h"
#include "game/map/MapData.h"
#include "game/map/script/EventScriptReader.h"

namespace {

MapData::Texts Texts(std::string_view collisions, std::string_view events = "{}") {
    const auto read = [](std::string_view text) { return Json::Parse(text, "map"); };
    // The third and fourth text describe the grass, tile by tile: its type and its block. The
    // fifth is left empty, which Read accepts.
    return {read(R"({"WIDTH": 3, "HEIGHT": 2})"),    read(collisions), read(R"({"DATA": [0, 95, 96, 100, 0, 0]})"),
            read(R"({"DATA": [0, 1, 2, 9, 0, 0]})"), Json(),           read(events)};
}

}  // namespace

TEST(MapDataTest, CountsTilesFromTheLowerLeft) {
    std::vector<std::string> findings;
    const auto map = MapData::Read(Texts(R"({"DATA": [1, 2, 3, 4, 5, 6]})"), findings);
    ASSERT_NE(map, nullptr);
    EXPECT_TRUE(findings.empty());
    // The data starts with the top row, but y counts from the bottom. With a height of 2, the
    // first value is at (0, 1) and the fourth at (0, 0). Outside the map each tile is blocked.
    EXPECT_EQ(map->collisions.At(0, 1), 1);
    EXPECT_EQ(map->collisions.At(2, 1), 3);
    EXPECT_EQ(map->collisions.At(0, 0), 4);
    EXPECT_EQ(map->collisions.At(-1, 0), MapData::Blocked);
    EXPECT_EQ(map->collisions.At(0, 2), MapData::Blocked);
    // Grass starts above 95, and the type is what exceeds it: 96 gives 1 and 100 gives 5, while 95
    // gives none. The 100 is the fourth value, hence y 0 and block 9.
    ASSERT_EQ(map->grasses.size(), 2u);
    EXPECT_EQ(map->grasses[0].type, 1);
    EXPECT_EQ(map->grasses[1].type, 5);
    EXPECT_EQ(map->grasses[1].y, 0);
    EXPECT_EQ(map->grasses[1].block, 9);
}

TEST(MapDataTest, RefusesWhatNobodyCouldWalkOn) {
    std::vector<std::string> findings;
    // Two values for six tiles, no texts at all, and events that are a list instead of an object.
    // Each refusal adds one finding to the shared list, which makes three.
    EXPECT_EQ(MapData::Read(Texts(R"({"DATA": [1, 2]})"), findings), nullptr);
    EXPECT_EQ(MapData::Read({}, findings), nullptr);
    EXPECT_EQ(MapData::Read(Texts(R"({"DATA": [0, 0, 0, 0, 0, 0]})", "[]"), findings), nullptr);
    EXPECT_EQ(findings.size(), 3u);
}

TEST(MapDataTest, ReadsEventsAndTellsWhatHasNoMeaning) {
    std::vector<std::string> findings;
    const auto map = MapData::Read(Texts(R"({"DATA": [0, 0, 0, 0, 0, 0]})", R"({
        "7": {"X": 1, "Y": 2, "PROPERTIES": "Right2;GLOW,2", "WALKER": " 4-WAIT,2 ", "PAGES": [
            {"CONDITIONS": [{"TYPE": "switch", "ID": 5, "VALUE": true}, {"TYPE": "MOON"}], "TRIGGER": "action",
             "FLAGS": "vision,4,1", "COMMANDS": [
                {"TYPE": "SHOW-MESSAGE", "MESSAGE": "a>1\n\na>3", "PROPERTIES": "EVIL"}, {"TYPE": " delay ", "DURATION": 2},
                {"TYPE": "DANCE"}, {"TYPE": "SHOW-CHOICES", "BRANCHES": [{"TEXT": "a>4"}, {"TEXT": " "}, {"TEXT": "a>5"}]}]}]},
        "7": {}, "0": {}, "hero": {}})"),
                                   findings);
    // Of the four entries only the first "7" becomes an event; its repetition, "0" and "hero" add
    // none.
    ASSERT_EQ(map->events.size(), 1u);
    const EventScript& event = map->events[0];
    EXPECT_EQ(event.properties[1].Int(1), 2);
    EXPECT_EQ(event.walker, "4-wait,2");
    const EventPage& page = event.pages[0];
    EXPECT_EQ(page.trigger, EventPage::Trigger::None);  // only "ACTION" in capitals counts
    EXPECT_EQ(page.conditions.size(), 1u);
    // The message splits at its line break into two commands and its blank line is dropped. The
    // delay follows at 2 and the choices at 4, so the unknown "DANCE" still takes up a place
    // between them. The blank answer is dropped as well, leaving two.
    ASSERT_EQ(page.commands->size(), 5u);
    EXPECT_EQ(std::get<EventCommand::ShowMessage>(page.commands->at(1).what).message, "a>3");
    EXPECT_EQ(std::get<EventCommand::ShowMessage>(page.commands->at(1).what).style, "evil");
    EXPECT_EQ(std::get<EventCommand::Delay>(page.commands->at(2).what).duration, 2);
    EXPECT_EQ(std::get<EventCommand::ShowChoices>(page.commands->at(4).what).answers.size(), 2u);
    EXPECT_EQ(findings.size(), 5u);
}

TEST(MapDataTest, TurnsMovesIntoActions) {
    const Json moves = Json::Parse(R"([{"TYPE": "move-up"}, {"TYPE": "Turn-Left"}, {"TYPE": "wait", "DURATION": 0.5},
        {"TYPE": "jump", "JUMPTYPE": "A", "X": 1, "Y": -2, "HEIGHT": 30, "JUMPS": 1, "DURATION": 0.4},
        {"TYPE": "change-speed", "SPEED": 0}, {"TYPE": "visibility-off"}, {"TYPE": "sing"}])",
                                   "moves");
    std::vector<MovementAction> expected;
    // Seven moves give seven actions although "sing" gives none, because turning and waiting
    // together make three: "idle,left", "idle" and "wait,0.5". Speed 0 reads as walking.
    for (const char* text :
         {"move,up,1", "idle,left", "idle", "wait,0.5", "jump,a,1,-2,30,1,0.4", "speed,walk", "visible,false"})
        expected.push_back(MovementAction::Read(VerbLine(text)).value());
    EXPECT_TRUE(EventScriptReader::ReadMoves(moves) == expected);
    EXPECT_TRUE(MovementAction::Read(VerbLine("IDLE,Left")) == expected[1]);
    // A misspelt verb yields no action at all instead of a default one.
    EXPECT_FALSE(MovementAction::Read(VerbLine("idel,left")));
}

TEST(CollisionCheckerTest, KnowsFromWhichSidesATileIsOpen) {
    struct Case {
        int32_t code;
        const char* open;
    };
    for (const Case& it : {Case{-1, "down up left right"},
                           {0, ""},
                           {609, "down right"},
                           {545, "up"},
                           {481, "down"},
                           {512, "right"},
                           {514, "left"},
                           {646, "down left right"},
                           {1234, ""}}) {
        for (const std::string heading : {"down", "up", "left", "right"}) {
            // Searching the text is enough, because none of the four words is part of another.
            const bool isOpen = std::string(it.open).find(heading) != std::string::npos;
            EXPECT_EQ(CollisionChecker::IsOpen(heading, it.code), isOpen) << it.code << " " << heading;
        }
    }
}
