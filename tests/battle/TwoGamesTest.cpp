/*
 * Shows that a battle follows the rules of the save it was made with and not those of
 * SaveData::current. Two games with different rules go through the same steps, which are an item,
 * a winning hit, the rewards and a deposit, and must end differently.
 */
#include <gtest/gtest.h>

#include <optional>

#include "game/battle/rules/PostBattle.h"
#include "tests/battle/Arena.h"

namespace {

using Id = Custom::SETTING_ID;

std::shared_ptr<SaveData> MakeGame(std::initializer_list<Id> rules) {
    auto game = std::make_shared<SaveData>(1);
    // Active even without any rules, so the two games differ by their toggles and not by this.
    game->custom.SetActive(true);
    for (const Id rule : rules) game->custom.toggles[rule] = true;
    return game;
}

// A game with a battle in it: a strong creature, just before its next level, and one that has fallen meet a weak one.
struct Story {
    explicit Story(std::initializer_list<Id> rules) : game(MakeGame(rules)) {
        // One point short, so that the smallest gain would bring the next level.
        strong->exp = strong->nextEXP - 1;
        strong->sta = 20;
        fallen->hp = 0;
        game->party.units = {strong, fallen};
        auto enemies = std::make_shared<Party>();
        enemies->units = {Arena::Make("zirezu", 1)};
        // The party is a member of the game, so its pointer shares the ownership of the whole
        // game.
        battle.emplace(game, InitializationProfile{.playerParty = {game, &game->party}, .enemyParty = enemies});
        battle->Begin();
    }

    UnitPtr strong = Arena::Make("zirezu", 99), fallen = Arena::Make("zirezu", 20);
    std::shared_ptr<SaveData> game;
    std::optional<Battle> battle;
};

}  // namespace

TEST(TwoGamesTest, GamesSideBySideKeepTheirOwnRules) {
    Arena arena;
    // Neither is played, whether another one is or not.
    for (const auto& played : {std::shared_ptr<SaveData>(), MakeGame({Id::disable_level_cap, Id::permadeath})}) {
        SaveData::current = played;
        Story hard({Id::disable_level_cap, Id::permadeath}), usual({});
        // Only this game gets the charm, and only its creature has full stamina in the end.
        usual.game->inventory.AddItem("special-charm-energy", 1);
        for (Story* story : {&hard, &usual}) {
            const BattleAction revive = BattleAction::Item(DatabaseItems::GetEntry("revive"), 1);
            story->battle->PlayerActionReady(revive);
        }
        // Permadeath refuses the revival, and the item isn't spent. The other game uses up its
        // only one.
        EXPECT_EQ(hard.fallen->hp, 0);
        EXPECT_GT(usual.fallen->hp, 0);
        EXPECT_EQ(hard.game->inventory.GetQuantity("revive"), 1);
        EXPECT_EQ(usual.game->inventory.GetQuantity("revive"), 0);

        for (Story* story : {&hard, &usual}) {
            story->battle->PlayerActionReady(BattleAction::Skill(Arena::Hit));
            ASSERT_EQ(story->battle->GetEnd()->kind, BattleEnd::Kind::Victory);
            PostBattle after(story->battle->GetState().rewards);
            // Storing heals the fallen creature, except where permadeath holds.
            story->game->storage.DepositAnywhere(story->fallen, true);
        }
        EXPECT_EQ(hard.strong->level, 100);
        EXPECT_EQ(usual.strong->level, 99);
        EXPECT_LT(hard.strong->sta, hard.strong->GetMaxSTA());
        EXPECT_EQ(usual.strong->sta, usual.strong->GetMaxSTA());
        EXPECT_EQ(hard.fallen->hp, 0);
        EXPECT_EQ(usual.fallen->hp, usual.fallen->GetMaxHP());
    }
}
