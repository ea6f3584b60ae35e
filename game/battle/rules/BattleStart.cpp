/*
 * Sets up a battle in two steps: the constructor fills the shared state, and Begin makes it ready
 * and puts the first creatures on the field. Begin works once. It runs Prepare, which settles the
 * limits of the game mode and then goes through scene, player and enemy, and which ends the battle
 * if either party is empty. Otherwise the enemy appears, then the player, and the first turn
 * starts. What the screen has to show is gathered in the list that Begin returns.
 */
#include "engine/core/Log.h"
#include "game/battle/rules/Battle.h"
#include "game/battle/rules/Vitals.h"
#include "game/core/Configuration.h"
#include "game/core/Switches.h"
#include "game/save/SaveData.h"

// How a battle begins: the scene is set, and both sides send someone.

namespace {

// An id of 0 stands for no switch and is skipped, so ids can be passed on from the scene without a
// check.
void TurnOff(SaveData& game, std::initializer_list<int32_t> switches) {
    for (const int32_t id : switches) {
        if (id != 0) game.SetSwitch(id, false);
    }
}

BattleState MakeState(std::shared_ptr<SaveData> game, InitializationProfile profile) {
    BattleState state;
    // A missing party becomes an empty one, so the code after this can follow the pointer; Prepare
    // then finds it empty and ends the battle.
    if (profile.playerParty == nullptr) profile.playerParty = std::make_shared<Party>();
    if (profile.enemyParty == nullptr) profile.enemyParty = std::make_shared<Party>();
    state.Of(BattleSide::Player).party = profile.playerParty;
    state.Of(BattleSide::Enemy).party = profile.enemyParty;
    state.infoScene = SceneInfo(profile.scene);
    // Has to come before `game` is moved away below. The side, the rewards and the profile all
    // share one party object, so a change to a unit shows in each of them.
    state.rewards = BattleRewards(game, profile.playerParty);
    state.game = std::move(game);
    state.profile = std::move(profile);
    return state;
}

}  // namespace

// story_ and localAI_ are built from state_, so state_ has to be declared before them in the
// class.
Battle::Battle(std::shared_ptr<SaveData> game, InitializationProfile profile)
    : state_(MakeState(std::move(game), std::move(profile))), story_(state_), localAI_(state_) {}

BattleEvents Battle::Begin() {
    BattleEvents events;
    if (hasBegun_) return events;
    hasBegun_ = true;
    Prepare();
    // Entering the field needs a unit at the given place, so nobody may appear once Prepare has
    // found an empty party.
    if (end_ || state_.profile.developer_setter) return events;

    const bool isQuick = state_.profile.instantlyShowFirstEnemy;
    const int32_t living = state_.profile.enemyParty->FirstLivingUnitIndex();
    // A quick start sends the first enemy still living, any other start sends place 0. The search
    // gives a negative number when nobody lives; max turns that into 0, which exists because
    // neither party is empty here.
    Appear(BattleSide::Enemy, isQuick ? std::max(living, 0) : 0, isQuick, events);
    // Each entry compares the two names anew, so after this one the namesake mark fits the pair
    // that is really on the field.
    Appear(BattleSide::Player, std::max(state_.profile.playerParty->FirstLivingUnitIndex(), 0), false, events);
    BeginTurn(events);
    return events;
}

void Battle::Prepare() {
    state_.currentCustomBattleState = {
        .remainingItemsAllowed = state_.game->custom.GetHowManyItemsCanBeUsedPerBattle(),
        .isFleeDisabled = state_.game->custom.ShouldDisableFlee(),
    };
    TurnOff(*state_.game, {Switches::BattleOver});
    PrepareScene();
    PreparePlayer();
    PrepareEnemy();
    // PreparePlayer and PrepareEnemy both cope with an empty party, so this check can wait until
    // they are done.
    if (!state_.profile.playerParty->units.empty() && !state_.profile.enemyParty->units.empty()) return;
    Log::Error("[BATTLE] There is nobody to fight, so the battle is over");
    End({.kind = BattleEnd::Kind::NobodyThere});
}

void Battle::PrepareScene() {
    const SceneInfo& scene = state_.infoScene;
    SaveData& game = *state_.game;
    InitializationProfile& profile = state_.profile;
    if (scene.is_post_game_capture_zurov) TurnOff(game, {Switches::ZurovCaught});
    if (scene.is_post_game_capture_dragon) TurnOff(game, {scene.post_game_dragon_switch_id, Switches::LegendCaught});
    if (scene.is_post_game_capture_primordial)
        TurnOff(game, {scene.post_game_primordial_switch_id, Switches::LegendCaught});
    if (!scene.is_tutorial_capture) return;
    profile.canEscape = profile.canUseItems = profile.canUseParty = profile.canCapture = false;
    // Written through state_ because `scene` is a read-only view of the same object.
    state_.infoScene.tutorial_capture_step = 1;
    game.SetSwitch(Switches::CaptureTutorialBegun, true);
}

void Battle::PreparePlayer() {
    Party& party = *state_.profile.playerParty;
    if (Configuration::GODMODE) party.RestoreAllUnits(false, state_.game.get());
    if (party.FirstLivingUnitIndex() < 0) {
        Log::Error("[BATTLE] Player party has no living units!");
        if (party.units.empty()) {
            Log::Error("[BATTLE] Player party is null or empty!");
        } else {
            // With everyone fainted the first unit gets 1 HP, so that there is someone to send. An
            // empty party can't be helped this way and is left to Prepare.
            party.units.front()->hp = 1;
        }
        if (party.FirstLivingUnitIndex() < 0) Log::Error("[BATTLE] Player party still has no living units!");
    }
    party.ClearSecondaryAndBackgroundEffectsForAllUnits();
    // Runs after the rescue above, so a first unit that was just raised to 1 HP is not listed as
    // fainted.
    for (const UnitPtr& unit : party.units) {
        if (!Vitals::IsAlive(*unit)) state_.playerUnitsThatWereAlreadyFainted.push_back(unit);
    }
}

void Battle::PrepareEnemy() {
    const DatabaseTamers::Entry* tamer = state_.profile.tamerData;
    Party& party = *state_.profile.enemyParty;
    if (party.units.empty()) return;
    Unit& first = *party.units.front();
    if (state_.infoScene.is_tutorial_dragon && StoryScript::IsDragonRandomized(*state_.game))
        first.SetupRandomSkills(4, state_.game.get());
    party.ClearSecondaryAndBackgroundEffectsForAllUnits();
    if (tamer) {
        if constexpr (Configuration::USE_LEGACY_STAT_PERCENTAGE_MODIFIERS) {
            for (const UnitPtr& unit : party.units) {
                // A modifier of 0.1 or less counts as not set and leaves the unit's own value.
                // Both are written ahead of the restore below, which then already sees them.
                if (tamer->hp_percentage_modifier > 0.1f) unit->_hpPercentageModifier = tamer->hp_percentage_modifier;
                if (tamer->sta_percentage_modifier > 0.1f) {
                    unit->_staminaPercentageModifier = tamer->sta_percentage_modifier;
                }
            }
        }
        party.RestoreAllUnits(false, state_.game.get());
    }
    // Stays behind the restore, which could overwrite the HP. A maximum of 75 gives 37, and a
    // maximum of 1 still gives 1 instead of 0.
    if (state_.infoScene.is_frosmere_weakened) first.hp = std::max(first.GetMaxHP() / 2, 1);
}

void Battle::Appear(BattleSide side, int32_t index, bool isQuick, BattleEvents& events) {
    state_.Enter(side, index);
    // Enter comes first, since the event takes its name and status box from whoever is on the
    // field by then. The event is a reference into the list, so it is filled before another one is
    // added.
    BattleEvent& event = state_.TellWithBox(events, Kind::Appeared, side);
    event.index = index;
    event.isQuick = isQuick;
}
