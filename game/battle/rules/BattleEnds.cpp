/*
 * Handles throws of food and traps, and settles each way in which a battle ends. Food and a failed
 * trap cost the player's turn, so both go on to Resolve with no action of the player's. A trap
 * takes two steps: ThrowCaptureTrap parks it in trapInTheAir_, which blocks other actions, and
 * DecideCaptureSuccess rolls for it. Win, Lose and Catch write to the save first and then call
 * End, which clears the effects and sets end_; from then on nothing more is accepted.
 */
#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/battle/rules/Battle.h"
#include "game/battle/rules/CoinReward.h"
#include "game/battle/rules/Dice.h"
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/data/BattleEffects.h"
#include "game/save/SaveData.h"

// How a battle ends: won, lost, fled, or with a new friend. Food and traps belong here, since they lead there.

namespace {

using Item = DatabaseItems::Entry;

// In the bag, and of that category.
bool IsAtHand(const Item& item, std::string_view category, const Inventory& bag) {
    return item.category == category && bag.GetQuantity(&item) > 0;
}

// An id of 0 or less means that there is no switch to turn on.
void TurnOn(SaveData& game, int32_t id) {
    if (id > 0) game.SetSwitch(id, true);
}

// Who owns the endless trap loses no golden ones on phones.
void TakeTrap(const Item& trap, Inventory& bag) {
    constexpr std::string_view Golden = "lumotrap-golden";
    bag.Consume(trap.id, 1);
    const bool isEndless = Configuration::IsGameplayPlatformMobile() && trap.id == Golden &&
                           bag.GetQuantity("special-infinite-lumotrap-golden") > 0;
    if (isEndless) bag.AddItem(&trap, 1);
}

}  // namespace

// Holds for food as well: where nothing may be caught, no food can be thrown either.
bool Battle::AllowsThrows() const {
    return WaitingFor() == Waiting::Action && state_.profile.wildBattle && state_.profile.canCapture;
}

BattleEvents Battle::ThrowFood(const Item& food) {
    BattleEvents events;
    if (!AllowsThrows() || state_.infoScene.is_tutorial_capture || !IsAtHand(food, "food", state_.game->inventory))
        return events;

    state_.game->inventory.Consume(food.id, 1);
    state_.game->achievements.IncrementVariable("total_meals_tossed", 1);
    // The address is kept beyond this call, so the entry has to outlive the battle.
    state_.foodFedForCapture.push_back(&food);
    state_.turnsWithoutNews = 0;
    state_.Tell(events, Kind::FoodThrown, BattleSide::Enemy).item = &food;

    // Comes before the turn is resolved, so a poison from the food is already there when the
    // opponent acts.
    DecideFoodSuccess(food, events);
    Resolve(BattleAction::Nothing(), events);
    return events;
}

void Battle::DecideFoodSuccess(const Item& food, BattleEvents& events) {
    constexpr int32_t SpoiltFood = 9065;  // its code
    Unit& guest = state_.Fielded(BattleSide::Enemy);
    const DatabaseMonsters::Entry* species = guest.GetData();
    BattleEvent& event = state_.Tell(events, Kind::FoodTasted, BattleSide::Enemy);
    event.item = &food;
    // Without a species entry, the food counts as not liked.
    event.isLiked = species && species->LikesFood(&food);
    if (food.serializationID == SpoiltFood && guest.name == "grubbo") {
        guest.battleStatus.ApplyEffect(
            std::make_shared<BattleStatus::Effect>(BattleEffects::Poison, BattleStatus::Effect::Lasting));
    }
}

// Adds flat bonuses to the sum of the chances. With a sum of 30, one failure behind, the first
// steps done, neither early nor middle game and 4 bonus points, it is 30 + 3 + 15 + 8 = 56.
int32_t Battle::ComputeCaptureThreshold(const Item& trap, int32_t bonusPoints) const {
    const int32_t failures = state_.timesFailedToCapture;
    const SaveData& game = *state_.game;
    int32_t threshold = ComputeCaptureChances(&trap, nullptr).Sum() + 3 * failures;
    // Replaces the sum; what follows only adds to it, so it stays beyond any roll of 1 to 100.
    if (state_.debugCaptureSuccess) threshold = 300;
    // Comes on top of the bonus for failures below: in the early game, a second throw with a sum
    // of 20 on a later map reaches 20 + 3 + 45 + 25 = 93.
    if (!game.GetSwitch(Switches::FirstStepsDone))
        threshold += (failures == 0 ? 25 : 45) + (game.mapID <= Maps::CaptureTutorial ? 15 : 0);
    if (failures > 0) {
        const bool isFirst = failures == 1;
        if (game.IsEarlyGame()) {
            threshold += isFirst ? 25 : 35;
        } else if (game.GetSwitch(Switches::MiddleGame)) {
            threshold += isFirst ? 6 : 12;
        } else {
            threshold += isFirst ? 15 : 25;
        }
    }
    // Points outside 1 to 10 aren't clamped but ignored: 10 give 20, while 11 give nothing.
    return threshold + (bonusPoints >= 1 && bonusPoints <= 10 ? 2 * bonusPoints : 0);
}

BattleEvents Battle::ThrowCaptureTrap(const Item& trap, int32_t bonusPoints) {
    BattleEvents events = ThrowCaptureTrap(trap);
    std::ranges::move(DecideCaptureSuccess(bonusPoints), std::back_inserter(events));
    return events;
}

BattleEvents Battle::ThrowCaptureTrap(const Item& trap) {
    BattleEvents events;
    if (!AllowsThrows() || !IsAtHand(trap, "trap", state_.game->inventory)) return events;

    // The trap is spent here, before the roll, and so is used up whether it holds or not.
    TakeTrap(trap, state_.game->inventory);
    state_.turnsWithoutNews = 0;
    state_.Tell(events, Kind::TrapThrown, BattleSide::Enemy).item = &trap;
    trapInTheAir_ = &trap;
    return events;
}

BattleEvents Battle::DecideCaptureSuccess(int32_t bonusPoints) {
    BattleEvents events;
    // Emptied before anything else: WaitingFor answers Nothing as long as it is set, and a second
    // call finds no trap to roll for.
    const Item* trap = std::exchange(trapInTheAir_, nullptr);
    if (trap == nullptr) return events;
    const bool isCaught = Dice::Chance(ComputeCaptureThreshold(*trap, bonusPoints));
    // The lesson in catching succeeds whatever the roll says, but the roll is made all the same.
    if (isCaught || state_.infoScene.is_tutorial_capture) {
        Catch(events);
        return events;
    }
    // Raised after the roll, so this failure helps only the next throw.
    ++state_.timesFailedToCapture;
    state_.Tell(events, Kind::BrokeFree, BattleSide::Enemy);
    Resolve(BattleAction::Nothing(), events);
    return events;
}

void Battle::Catch(BattleEvents& events) {
    constexpr int32_t FirstCatch = 2;  // an achievement
    const SceneInfo& scene = state_.infoScene;
    SaveData& game = *state_.game;
    if (scene.is_post_game_capture_zurov) TurnOn(game, Switches::ZurovCaught);
    if (scene.is_post_game_capture_dragon) TurnOn(game, scene.post_game_dragon_switch_id);
    if (scene.is_post_game_capture_primordial) TurnOn(game, scene.post_game_primordial_switch_id);
    if (scene.is_post_game_capture_dragon || scene.is_post_game_capture_primordial)
        TurnOn(game, Switches::LegendCaught);
    if (scene.is_tutorial_capture) game.achievements.QueueUnlock(FirstCatch, true);
    state_.Tell(events, Kind::Caught, BattleSide::Enemy);
    // A duplicate goes to the player; the fielded unit itself stays in the opponent's party, which
    // End still goes through.
    End({.kind = BattleEnd::Kind::Capture,
         .captured = Unit::Duplicate(state_.Fielded(BattleSide::Enemy), false, &game)});
}

// Running from a tamer counts as having been there, whether it succeeds or not.
void Battle::RecordRun() const {
    TurnOn(*state_.game, Switches::BattleOver);
    const DatabaseTamers::Entry* tamer = state_.profile.tamerData;
    if (tamer == nullptr) return;
    state_.game->beatenTamers.AddDefeat(*tamer);
    TurnOn(*state_.game, tamer->switchID);
}

void Battle::Win(BattleEvents& events) {
    TurnOn(*state_.game, Switches::BattleOver);
    if (const DatabaseTamers::Entry* tamer = state_.profile.tamerData) {
        state_.game->beatenTamers.AddDefeat(*tamer);
        state_.game->rematcher.AddReloadTimestamp(*tamer);
        TurnOn(*state_.game, tamer->switchID);
    }
    state_.profile.enemyParty->ReportAsDefeatedByPlayer(state_.game.get());
    // Computed before the event is told, since the event carries the amount.
    state_.rewards.coins = CoinReward::Compute(state_);
    state_.Tell(events, Kind::Won, BattleSide::Player).amount = state_.rewards.coins;
    End({.kind = BattleEnd::Kind::Victory});
}

void Battle::Lose(BattleEvents& events) {
    state_.Tell(events, Kind::Lost, BattleSide::Player);
    // Whoever tried to run counted as gone already.
    state_.game->SetSwitch(Switches::BattleOver, false);
    BattleEnd end = {.kind = BattleEnd::Kind::Defeat};
    if (Configuration::GODMODE) state_.profile.playerParty->RestoreAllUnits(false, state_.game.get());
    // Has to come before ConsiderPermadeadParty, so that the creatures a mild tamer spares are
    // restored by the time the party is looked at.
    RestorePlayerPartyThatWasOriginallyAliveIfTamerDataRequiresIt_CustomMode();
    // A defeat that the profile allows is neither reported nor given a checkpoint.
    if (!state_.profile.allowDefeat && !Configuration::GODMODE) {
        state_.game->ReportDefeat();
        state_.game->custom.ConsiderPermadeadParty();
        end.checkpoint = FindCheckpoint();
    }
    End(std::move(end));
}

// Some tamers don't take a life for good under permadeath, whoever wins.
void Battle::RestorePlayerPartyThatWasOriginallyAliveIfTamerDataRequiresIt_CustomMode() {
    const DatabaseTamers::Entry* tamer = state_.profile.tamerData;
    const Custom& custom = state_.game->custom;
    const bool isMild = tamer && tamer->autoHealOnExitIfInitiallyAlive;
    if (!isMild || !custom.IsActive() || !custom.ShouldPermanentlyFaintLumoran()) return;
    const std::vector<UnitPtr>& fainted = state_.playerUnitsThatWereAlreadyFainted;
    for (const UnitPtr& unit : state_.profile.playerParty->units) {
        // Compared by pointer, so whoever had already fainted before the battle stays down. All
        // others are restored, including those still standing.
        if (std::ranges::find(fainted, unit) == fainted.end()) unit->Restore(true);
    }
}

std::optional<BattleEnd::Checkpoint> Battle::FindCheckpoint() const {
    SaveData& game = *state_.game;
    const DatabaseTamers::Entry* tamer = state_.profile.tamerData;
    // The tamer's own checkpoint goes before the one in the save, and only it changes switches.
    // Off comes before on, so a switch in both lists ends up on.
    if (tamer && tamer->checkpoint && tamer->checkpoint->mapID > 0) {
        game.SetSwitches(false, tamer->checkpoint->turn_switches_off);
        game.SetSwitches(true, tamer->checkpoint->turn_switches_on);
        return BattleEnd::Checkpoint{tamer->checkpoint->mapID, tamer->checkpoint->x, tamer->checkpoint->y};
    }
    if (game.HasValidCheckpoint()) {
        return BattleEnd::Checkpoint{game.checkpointMapID, game.checkpointX, game.checkpointY};
    }
    Log::Error("No valid checkpoints");
    return std::nullopt;
}

void Battle::End(BattleEnd end) {
    for (const BattleState::Side& side : state_.sides) side.party->ClearSecondaryAndBackgroundEffectsForAllUnits();
    // Covers victory, escape and capture too; after Lose it runs for the second time.
    RestorePlayerPartyThatWasOriginallyAliveIfTamerDataRequiresIt_CustomMode();
    isReplacementNeeded_ = false;
    end_ = std::move(end);
}
