/*
 * Looks for rounds of deals that a player could repeat for endless gain, in a made-up village of
 * one shop, one crafting bench and three trades. The helpers put map events together as JSON text,
 * and the deal book reads from them which deals are on offer and under which switches. One test
 * has a round that pays, and the others take away one condition each: repeating, being open at the
 * same time, or gaining at all.
 */
#include <gtest/gtest.h>

#include "tools/checks/DealBook.h"
#include "tools/checks/DealRounds.h"

namespace {

// Cheese costs 30 coins; three of it are worth two diamonds, and five diamonds a golden trap and 250 coins.
DealBook Village(const std::string& events) {
    // The whistle costs five shards at the bench and trader-902 gives five shards for it, so that
    // pair just comes out even.
    DealBook::Tables tables;
    tables.shops = Json::Parse(R"({"stall": {"products": {"cheese": 30}}})", "shops");
    tables.crafters = Json::Parse(R"({"bench": {"products": {"whistle": {"shard-fire": 5}}}})", "crafters");
    tables.trades = Json::Parse(R"({
        "trader-900": {"player": ["item,cheese,3"], "npc": ["diamonds,2"], "auto-trader-switch": true},
        "trader-901": {"player": ["diamonds,5"], "npc": ["item,trap,1", "coins,250"]},
        "trader-902": {"player": ["item,whistle,1"], "npc": ["item,shard-fire,5"]}})",
                                "trades");
    return DealBook(std::move(tables), {Json::Parse(events, "events")});
}

std::string Page(const char* conditions, const char* commands) {
    return std::string(R"({"CONDITIONS": [)") + conditions + R"(], "COMMANDS": [)" + commands + "]}";
}
// Every event carries trader-900 in its properties, because the "autotrader" call does not name a
// trade itself. The other calls name theirs in the text and do not need it.
std::string Event(const char* number, const std::string& pages) {
    return std::string("\"") + number + R"(": {"PROPERTIES": "trader-900", "PAGES": [)" + pages + "]}";
}

constexpr const char* Shop = R"({"TYPE": "NATIVE-CALL", "TEXT": "shop,stall"})";
constexpr const char* Cheese = R"({"TYPE": "NATIVE-CALL", "TEXT": "autotrader"})";
// In a raw string the \n reaches the JSON parser as an escape and becomes a line break there, so
// this one text holds two calls, and the trade has to be found behind the sound.
constexpr const char* Diamonds = R"({"TYPE": "NATIVE-CALL", "TEXT": "sfx,bell\ntrade,trader-901"})";
constexpr const char* Bench = R"({"TYPE": "NATIVE-CALL", "TEXT": "crafting,bench"})";
constexpr const char* Whistles = R"({"TYPE": "NATIVE-CALL", "TEXT": "trade,trader-902"})";
constexpr const char* TurnOn50 = R"({"TYPE": "CONTROL-SWITCHES", "ID": 50, "VALUE": true})";
constexpr const char* Since50 = R"({"ID": 50, "VALUE": true})";
constexpr const char* Since900 = R"({"ID": 900, "VALUE": true})";

}  // namespace

TEST(DealRounds, EndlessCheeseIsFound) {
    const DealBook book = Village("{" + Event("1", Page("", Shop)) + "," + Event("2", Page("", Cheese)) + "," +
                                  Event("3", Page("", Diamonds)) + "}");
    EXPECT_EQ(book.EndlessSwaps(), std::set<std::string>{"trader-900"});
    const auto round = DealRounds::Find(book.Deals());
    ASSERT_TRUE(round);
    // 15 pieces of cheese become 10 diamonds, and these two traps and the 450 coins and 50 more.
    std::map<std::string, int64_t> times;
    // Added up by name, since a round may list deals of the same name more than once.
    for (const auto& [deal, count] : round->deals) times[deal->name] += count;
    // The diamonds must balance: five swaps bring 5 * 2 and two trades take 2 * 5. Comparing the
    // ratio also accepts any multiple of this round.
    EXPECT_EQ(times["trader-900"] * 2, times["trader-901"] * 5);
    EXPECT_GT(round->gain.at("trap"), 0);
    for (const auto& [thing, amount] : round->gain) EXPECT_GT(amount, 0) << thing;
}

TEST(DealRounds, WhatCanBeDoneOnceOrNeverTogetherIsNoRound) {
    // The page for switch 900 comes first and has no commands. Once the swap has turned that
    // switch on, this page hides the cheese for good, so the deal cannot be repeated.
    const std::string once = Page(Since900, "") + "," + Page("", Cheese);
    const DealBook book =
        Village("{" + Event("1", Page("", Shop)) + "," + Event("2", once) + "," + Event("3", Page("", Diamonds)) + "}");
    EXPECT_TRUE(book.EndlessSwaps().empty());
    EXPECT_FALSE(DealRounds::Find(book.Deals()));

    // The stall closes on the day when diamonds are wanted.
    const std::string stall = Page(Since50, "") + "," + Page("", Shop);
    // Before switch 50 the stall sells cheese but nobody takes diamonds; after it the trade is
    // open but the stall's empty page comes first. Nothing turns the switch off again, so the
    // deals never stand open together.
    const std::string events = "{" + Event("1", stall) + "," + Event("2", Page("", Cheese)) + "," +
                               Event("3", Page(Since50, Diamonds)) + "," + Event("4", Page("", TurnOn50)) + "}";
    EXPECT_FALSE(DealRounds::Find(Village(events).Deals()));
}

TEST(DealRounds, ComingOutEvenIsNoGain) {
    const std::string events = "{" + Event("1", Page("", Bench)) + "," + Event("2", Page("", Whistles)) + "}";
    EXPECT_FALSE(DealRounds::Find(Village(events).Deals()));
}
