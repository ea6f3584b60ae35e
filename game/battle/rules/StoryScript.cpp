/*
 * Moves the story battles from step to step. At() finds the row that fits the current step, the
 * moment and the boss's health, stores the next step, applies what the row changes and tells the
 * screen through an event; its result says how the battle goes on. The airship battle has no table
 * and changes elements by a countdown instead. EnemyAction() chooses the opponent's skill where
 * the story or the element decides it.
 */
#include "game/battle/rules/StoryScript.h"

#include <algorithm>

#include "game/battle/rules/Dice.h"
#include "game/battle/rules/StoryTables.h"
#include "game/save/SaveData.h"

using Then = StoryStep::Then;

bool StoryScript::IsDragonRandomized(const SaveData& game) {
    const Custom& custom = game.custom;
    return custom.IsActive() && custom.IsRandomizingTamerPartiesInAnyWay() && custom.ShouldRandomizeStoryBosses();
}

const StoryStep* StoryScript::Find(StoryMoment moment) const {
    const StoryTables::Script* script = StoryTables::Find(battle_.infoScene);
    if (script == nullptr) return nullptr;
    Unit& boss = *battle_.At(BattleSide::Enemy, 0);
    // The maximum counts as at least 1, which keeps the division valid.
    const float health = static_cast<float>(boss.GetHP()) / static_cast<float>(std::max(boss.GetMaxHP(), 1));
    // The first fitting row wins. A row without a health limit has 1 and so also fits full health.
    const auto found = std::ranges::find_if(script->steps, [&](const StoryStep& step) {
        return step.step == battle_.infoScene.*script->step && step.moment == moment && health <= step.enemyHealth;
    });
    return found == script->steps.end() ? nullptr : &*found;
}

Then StoryScript::At(StoryMoment moment, BattleEvents& events) {
    const bool isTurn = moment == StoryMoment::TurnBegins;
    if (isTurn && battle_.infoScene.is_zurov_airship_regular) return TakeAirshipTurn(events);
    const StoryStep* step = Find(moment);
    // A turn without a row goes on as usual, while a moment in the menus without one changes
    // nothing.
    if (step == nullptr) return isTurn ? Then::Turn : Then::Wait;

    // The step moves on before the row's change runs. The row itself is a constant in the tables,
    // so the pointer stays good for the event.
    battle_.infoScene.*StoryTables::Find(battle_.infoScene)->step = step->next;
    if (step->inputs == StoryStep::Inputs::Off) DisableInputs();
    if (step->inputs == StoryStep::Inputs::On) EnableInputs();
    if (step->change) step->change(battle_);
    BattleEvent& event = battle_.Tell(events, BattleEvent::Kind::Story, BattleSide::Enemy);
    event.step = step;
    if (!step->phase.background.empty()) {
        ChangePhase(step->phase);
        // Taken after the change of phase, so the boxes show the refilled stamina and the restored
        // creature.
        event.boxes = battle_.Boxes();
    }
    return step->then;
}

void StoryScript::DisableInputs() {
    battle_.profile.canUseSkills = battle_.profile.canUseItems = battle_.profile.canUseParty = false;
}

void StoryScript::EnableInputs() {
    battle_.profile.canUseSkills = battle_.profile.canUseItems = battle_.profile.canUseParty = true;
}

void StoryScript::ChangePhase(const StoryStep::Phase& phase) {
    Unit& boss = *battle_.At(BattleSide::Enemy, 0);
    boss.sta = boss.GetMaxSTA();
    battle_.infoScene.zurov_final_showdown_vezizev_element = DatabaseElements::GetEntry(phase.element);
    if (!phase.restoresTheFirst) return;
    // Healed first, then sent in. In the last phase StoryResults lets only the creature at place 0
    // hurt the boss.
    battle_.At(BattleSide::Player, 0)->Restore(true);
    battle_.Enter(BattleSide::Player, 0);
}

// Zurov takes another element every few turns, until he has had enough.
Then StoryScript::TakeAirshipTurn(BattleEvents& events) {
    SceneInfo& scene = battle_.infoScene;
    if (scene.zurov_airship_regular_healed_himself) return Then::End;
    const auto count = static_cast<int32_t>(scene.zurov_airship_regular_element_sequence.size());
    // Counts down even when there is nothing to change to. From 3, two turns pass and the third
    // brings a new element; the check for 0 also protects the remainder below.
    if (--scene.zurov_airship_regular_turns_before_swapping > 0 || count == 0) return Then::Turn;
    scene.zurov_airship_regular_turns_before_swapping = Dice::Roll(2, 4);
    int32_t& index = scene.zurov_airship_regular_element_sequence_index;
    // Starts over at the end: with four elements, 3 is followed by 0.
    index = (index + 1) % count;
    scene.zurov_airship_regular_element = scene.zurov_airship_regular_element_sequence[static_cast<size_t>(index)];
    BattleEvent& event = battle_.Tell(events, BattleEvent::Kind::ElementChanged, BattleSide::Enemy);
    event.element = scene.zurov_airship_regular_element;
    event.boxes = battle_.Boxes();
    return Then::Turn;
}

std::optional<BattleAction> StoryScript::EnemyAction() const {
    constexpr int32_t Breath = 24;
    constexpr int32_t Rocks = 98;
    const SceneInfo& scene = battle_.infoScene;
    if (scene.is_tutorial_dragon && !IsDragonRandomized(*battle_.game)) {
        // The second attack is the one that StoryResults turns into a miss, and it gets a skill of
        // its own.
        return BattleAction::Skill(scene.tutorial_dragon_attacks == 1 ? Rocks : Breath);
    }
    if (!scene.is_zurov_final_showdown_vezizev && !scene.is_zurov_airship_regular) return std::nullopt;
    const auto* skills = StoryTables::FindSkills(battle_.ElementOf(BattleSide::Enemy));
    if (skills == nullptr) return std::nullopt;
    // A roll of 0 or 1 takes the usual skill, anything higher the other one.
    return BattleAction::Skill(Dice::Roll(0, 2) < 2 ? skills->usual : skills->other);
}
