/*
 * Changes or reads a running battle from outside the usual flow of turns. Most methods write
 * straight into the BattleState, and the picture follows only where a method sees to it: the
 * summons set up the fighter anew and the chords refresh the boxes, while the near-death and
 * effect calls touch the state alone. TestAttack is the one that goes through the rules and has
 * their events played. Whatever uses battle_ needs Initialize to have run.
 */
#include "engine/core/Log.h"
#include "game/battle/menus/ActionMenu.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/TurnPlayer.h"
#include "game/foundation/input/ManagerInput.h"

// What the developer's menu, the placement tool and the developer's chords do to a running battle.

namespace {

constexpr int32_t TestLevel = 10;

// Leaves 1 HP and not 0, so the creature still counts as living and can be finished by the next
// hit.
void Weaken(Unit& unit) {
    unit.hp = 1;
    unit.sta = 0;
}

}  // namespace

void ManagerBattle::NearDeathEnemyParty() {
    Weaken(battle_->GetState().Fielded(BattleSide::Enemy));
}

void ManagerBattle::NearDeathEntireEnemyParty() {
    for (const UnitPtr& unit : battle_->GetState().profile.enemyParty->units) {
        // Those who have fainted are left out, since 1 HP would bring them back.
        if (unit->GetHP() > 0) Weaken(*unit);
    }
}

std::string ManagerBattle::GetEnemySkillsString() const {
    std::string text;
    for (const int32_t id : battle_->GetState().Fielded(BattleSide::Enemy).skills) {
        // Ids without an entry are skipped. The separator follows each name, the last one too, so
        // two skills read "A - B - ".
        if (const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(id))
            text += skill->GetLocalizedName() + " - ";
    }
    return text;
}

std::string ManagerBattle::GetEnemyCoresString() const {
    std::string text;
    for (const DatabaseItems::Entry* core : battle_->GetState().Fielded(BattleSide::Enemy).cores) {
        if (core != nullptr) text += core->id + " - ";
    }
    return text;
}

void ManagerBattle::PrintEnemySkills() const {
    Log::Info("{}", GetEnemySkillsString());
}

void ManagerBattle::PrintEnemyCores() const {
    Log::Info("{}", GetEnemyCoresString());
}

void ManagerBattle::ApplyEffectToPlayer(const BattleStatus::EffectPtr& effect) {
    battle_->GetState().Fielded(BattleSide::Player).battleStatus.ApplyEffect(effect);
}

void ManagerBattle::ApplyEffectToEnemy(const BattleStatus::EffectPtr& effect) {
    battle_->GetState().Fielded(BattleSide::Enemy).battleStatus.ApplyEffect(effect);
}

void ManagerBattle::Test_Summon(std::string_view species, const Placement& placement) {
    if (!DatabaseMonsters::Exists(species)) return;
    BattleState& state = battle_->GetState();
    for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
        std::vector<UnitPtr>& units = state.Of(side).party->units;
        if (units.empty()) return;
        // The first creature of each party is overwritten, not put aside, and the new one stands
        // in its place from then on.
        units.front() = Unit::Create(species, TestLevel, true);
        // Entering comes before the box is read, so that the fighter is given the newcomer.
        state.Enter(side, 0);
        FighterOf(side).SummonLumoran(state.Box(side), Fighter::Entrance::AtOnce);
    }
    // Comes after both summons, so that the placement being tried has the last word on where the
    // bodies stand.
    Test_UpdateTransforms(placement);
}

void ManagerBattle::Test_UpdateTransforms(const Placement& placement) {
    playerFighter->Place(placement.body, placement.shadow);
    enemyFighter->Place(placement.body, placement.shadow);
}

void ManagerBattle::Test_ForceSummon(BattleSide side, int32_t index) {
    BattleState& state = battle_->GetState();
    // A place in the party with nobody in it leaves the field as it is.
    if (state.At(side, index) == nullptr) return;
    state.Enter(side, index);
    FighterOf(side).SummonLumoran(state.Box(side), Fighter::Entrance::Animated);
}

bool ManagerBattle::TestAttack(BattleSide side, int32_t skill) {
    const bool isBusy = turns->IsPlaying() || battle_->WaitingFor() != Battle::Waiting::Action;
    // Checked before BeginShowdown, so a refused test neither hides the menu nor clears the
    // comment.
    if (isBusy || DatabaseSkills::GetEntry(skill) == nullptr) return false;
    const BattleAction attack = BattleAction::Skill(skill);
    const bool isPlayers = side == BattleSide::Player;
    BeginShowdown();
    // The player's action is the first argument and the enemy's the second. The side that waits
    // gets an empty BattleAction: for an enemy's attack the pair is (empty, attack).
    Show(battle_->ExecuteShowdown(isPlayers ? attack : BattleAction(), isPlayers ? BattleAction() : attack));
    return true;
}

void ManagerBattle::UpdateDeveloperChords() {
    using Direction = ManagerInput::Direction;
    // Both buttons have to be held while a direction is newly pressed, so holding the direction
    // does its work once.
    if (!ManagerInput::SHOULDER_RIGHT_IS_PRESSING() || !ManagerInput::PLUS_IS_PRESSING()) return;
    BattleState& state = battle_->GetState();
    if (battle_->GetEnd()) return;
    if (ManagerInput::DPAD_JUST_PRESSED(Direction::Up)) {
        state.profile.playerParty->RestoreAllUnits(false);
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Down)) {
        state.Fielded(BattleSide::Enemy).hp = 1;
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Right)) {
        // The order matters: all go to 0 first, then the one on the field gets its 1 HP, which
        // leaves it as the last one standing.
        for (const UnitPtr& unit : state.profile.playerParty->units) unit->hp = 0;
        state.Fielded(BattleSide::Player).hp = 1;
    } else {
        // This direction only sets a flag, and with no direction pressed nothing has changed, so
        // both leave without refreshing the boxes.
        if (ManagerInput::DPAD_JUST_PRESSED(Direction::Left)) state.debugCaptureSuccess = true;
        return;
    }
    RefreshStatusBoxes();
}
