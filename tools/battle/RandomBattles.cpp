/*
 * Fights battles in which nearly everything is drawn at random, and checks after each answer that
 * the state still keeps its rules. Fight gives each battle its own seed; FightOnce then prepares
 * the game, begins the battle and answers until it ends or a limit is reached. Record notes which
 * events, skills, items, effects and ends have come up, and Check looks at parties, rewards and
 * bag. The first broken rule is kept in problem_ with its seed, and stops the run.
 */
#include "tools/battle/RandomBattles.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/battle/rules/Dice.h"
#include "game/battle/rules/PostBattle.h"
#include "game/battle/rules/Vitals.h"
#include "game/save/creature/ItemUsage.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::string_view Scenes[] = {"tutorial-dragon",
                                       "tutorial-capture",
                                       "post-game-capture-zurov",
                                       "post-game-capture-dragon,1900",
                                       "post-game-capture-primordial,1901",
                                       "zurov-final-showdown",
                                       "zurov-final-showdown-durez",
                                       "zurov-final-showdown-vezizev",
                                       "zurov-airship-durez",
                                       "zurov-airship-regular",
                                       "frosmere-weakened"};

// Rolls a position in the table and steps to it, rather than rolling an id, so gaps between the
// ids do no harm. Both bounds of the roll can come up, hence the size less one.
int32_t AnySkill() {
    return std::next(DatabaseSkills::data.begin(), Dice::Roll(0, int32_t(DatabaseSkills::data.size()) - 1))->first;
}

const DatabaseItems::Entry* AnyItem() {
    // Most things in a bag are no use in a battle.
    const DatabaseItems::List medicine = DatabaseItems::GetEntriesForCategory(Dice::Chance(50) ? "consumable" : "");
    // An empty list can't be picked from, so the whole table serves instead.
    if (!medicine.empty()) return Dice::Pick(medicine);
    return &std::next(DatabaseItems::data.begin(), Dice::Roll(0, int32_t(DatabaseItems::data.size()) - 1))->second;
}

// Four skills of any kind, one of which can hurt: battles between those who can't would never end.
std::vector<int32_t> AnySkills() {
    std::vector<int32_t> skills = {AnySkill(), AnySkill(), AnySkill()};
    // Draws until one fits, so the table must hold at least one skill that damages its target.
    // Nothing keeps the four from being the same.
    int32_t hurting = AnySkill();
    while (!DatabaseSkills::GetEntry(hurting)->damageTarget) hurting = AnySkill();
    skills.push_back(hurting);
    return skills;
}

UnitPtr Anyone() {
    // Three in a hundred may go far beyond the usual levels, up to 999.
    const int32_t level = Dice::Chance(3) ? Dice::Roll(1, 999) : Dice::Roll(1, 99);
    const UnitPtr unit = Unit::Create(Dice::Pick(DatabaseMonsters::data)->name, level, Dice::Chance(10));
    unit->skills = AnySkills();
    // Ends at the first chance that fails: the first slot is tried in 30 of 100 cases, the second
    // in 9. A drawn item that is no core leaves its slot empty, and the next slot still gets its
    // chance.
    for (int32_t slot = 0; slot < Unit::MostCores && Dice::Chance(30); ++slot) {
        const DatabaseItems::Entry* item = AnyItem();
        if (item->category == "core") unit->EquipCore(item, slot);
    }
    // Some have fallen before the battle begins, perhaps the first of the party or all of it.
    if (Dice::Chance(5)) unit->hp = 0;
    if (Dice::Chance(30)) {
        // Some effects need a sleeper.
        const EffectType illness = EffectType::Primary(Dice::Chance(60) ? 0 : Dice::Roll(1, 5));
        unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>(illness, Dice::Roll(1, 4)));
    }
    return unit;
}

std::shared_ptr<Party> AnyParty() {
    auto party = std::make_shared<Party>();
    // About half of the parties have one member: 40 in 100 by the first chance, and a sixth of the
    // other 60 by the roll.
    const int32_t count = Dice::Chance(40) ? 1 : Dice::Roll(1, 6);
    for (int32_t i = 0; i < count; ++i) party->units.push_back(Anyone());
    return party;
}

// All battles of a run share one game, so whatever is set here must be set anew each time, or the
// battle before would show through. The party has to be in place before AnyProfile points to it.
void PrepareGame() {
    const std::shared_ptr<SaveData> game = SaveData::current;
    game->party = std::move(*AnyParty());
    game->mapID = Dice::Chance(20) ? Dice::Roll(477, 530) : Dice::Roll(1, 476);
    for (const int32_t id : {13, 40, 56}) game->SetSwitch(id, Dice::Chance(50));
    game->inventory.content.clear();
    for (int i = 0; i < 60; ++i) game->inventory.EnsureItem(AnyItem()->id, Dice::Roll(1, 3));
    game->custom.active = Dice::Chance(20);
    // Drawn even when the custom story is off, so that battles also meet settings that are there
    // but not active.
    for (const auto setting : {Custom::SETTING_ID::disable_level_cap, Custom::SETTING_ID::permadeath}) {
        game->custom.toggles[setting] = Dice::Chance(30);
    }
}

// Puts things together without asking whether the story ever does: the enemy's party isn't that of
// the tamer, and a scene can come with wild ones too.
InitializationProfile AnyProfile() {
    InitializationProfile profile;
    profile.playerParty = {SaveData::current, &SaveData::current->party};
    profile.enemyParty = AnyParty();
    profile.wildBattle = Dice::Chance(50);
    profile.instantlyShowFirstEnemy = Dice::Chance(50);
    // A wild battle has no tamer, and without a table there is none to take.
    if (!profile.wildBattle && !DatabaseTamers::data.empty()) {
        profile.tamerData =
            &std::next(DatabaseTamers::data.begin(), Dice::Roll(0, int32_t(DatabaseTamers::data.size()) - 1))->second;
    }
    if (Dice::Chance(20)) profile.scene = Dice::Pick(Scenes);
    return profile;
}

// Mostly one that helps, which is then in the bag.
BattleAction UseAnyItem(const BattleState& battle, BattleSide side, int32_t index) {
    DatabaseItems::List helpful;
    // In one case of ten no unit is looked at. The list then stays empty, and any item is tried,
    // whether it is in the bag or not.
    Unit* unit = Dice::Chance(90) ? battle.At(side, index) : nullptr;
    for (const auto& [id, item] : DatabaseItems::data) {
        if (unit && ItemUsage::DoesUnitNeedItem(*unit, item)) helpful.push_back(&item);
    }
    if (helpful.empty()) return BattleAction::Item(AnyItem(), index);
    const DatabaseItems::Entry* item = Dice::Pick(helpful);
    SaveData::current->inventory.EnsureItem(item->id, 1);
    return BattleAction::Item(item, index);
}

BattleAction AnyAction(const BattleState& battle, BattleSide side) {
    const std::vector<int32_t>& own = battle.Fielded(side).skills;
    const auto count = static_cast<int32_t>(battle.Of(side).party->units.size());
    // Mostly a place in the party, but one time in ten perhaps none: with three members, -1 and 3
    // to 6 are wrong, and the battle has to cope with them.
    const int32_t index = Dice::Chance(90) ? Dice::Roll(0, count - 1) : Dice::Roll(-1, 6);
    // Of twenty rolls one summons, two use an item, one rests or flees, one takes a skill that the
    // creature may not know, and fifteen take one of its own. Fleeing is a fifth of its roll, so
    // one action in a hundred, as it could cut battles short.
    switch (Dice::Roll(0, 19)) {
        case 0:
            return BattleAction::Summon(index);
        case 1:
        case 2:
            return UseAnyItem(battle, side, index);
        case 3:
            return Dice::Chance(20) ? BattleAction::Escape() : BattleAction::Rest();
        case 4:
            return BattleAction::Skill(AnySkill());
        default:
            return own.empty() ? BattleAction::Nothing() : BattleAction::Skill(Dice::Pick(own));
    }
}

BattleEvents Answer(Battle& battle) {
    const BattleState& state = battle.GetState();
    // A line and a replacement are dealt with first, as the battle waits for that answer and not
    // for an action.
    if (battle.WaitingFor() == Battle::Waiting::Line) return battle.ReportMoment(StoryMoment::LineConfirmed);
    if (battle.WaitingFor() == Battle::Waiting::Replacement) {
        return battle.PlayerActionReady(BattleAction::Summon(Dice::Roll(-1, 6)));
    }
    // Drawn before the roll, although the first three cases don't use it. The drawing can already
    // change the bag, as UseAnyItem adds what it picks.
    const BattleAction action = AnyAction(state, BattleSide::Player);
    // In 26 of 30 cases the action is simply played. The others throw things, report a moment of
    // the story whether or not it is awaited, or settle the actions of both sides at once.
    switch (Dice::Roll(0, 29)) {
        case 0:
            return battle.ThrowFood(*AnyItem());
        case 1:
            return battle.ThrowCaptureTrap(*AnyItem(), Dice::Roll(0, 12));
        case 2:
            return battle.ReportMoment(static_cast<StoryMoment>(Dice::Roll(0, 8)));
        case 3:
            return battle.ExecuteShowdown(action, AnyAction(state, BattleSide::Enemy));
        default:
            return battle.PlayerActionReady(action);
    }
}

}  // namespace

// With a first seed of 100 and a count of 3 the seeds are 100, 101 and 102. To see one battle
// again, pass its seed with a count of 1. Once a problem is known, further calls fight nothing and
// return false.
bool RandomBattles::Fight(int32_t count, uint64_t firstSeed) {
    SaveData::current = std::make_shared<SaveData>(1);
    for (int32_t i = 0; i < count && problem_.empty(); ++i) FightOnce(firstSeed + static_cast<uint64_t>(i));
    return problem_.empty();
}

void RandomBattles::FightOnce(uint64_t seed) {
    // Comes before anything is drawn, so that party, bag and profile depend on the seed as well.
    Random::SeedAll(seed);
    PrepareGame();
    Battle battle(SaveData::current, AnyProfile());
    Record(battle.Begin());
    // Two limits guard the loop below: one on turns, and a wider one on answers, for a battle that
    // takes none of them and so never counts a turn.
    int32_t turns = 0;
    // Answers that aren't allowed lead nowhere and cost no turn.
    for (int32_t answers = 0; !battle.GetEnd() && answers < 100 * MostTurns && turns < MostTurns; ++answers) {
        const BattleEvents events = Answer(battle);
        Record(events);
        // An answer counts as one turn at most, however many such events it brings.
        turns += std::ranges::find(events, BattleEvent::Kind::ActionsDone, &BattleEvent::kind) != events.end() ? 1 : 0;
        Check(battle.GetState());
        if (!problem_.empty()) break;
    }
    turns_ += turns;
    // If the loop stopped because of a broken rule, this changes nothing, since Expect keeps the
    // first problem.
    Expect(battle.GetEnd().has_value(), "the battle doesn't end");
    if (battle.GetEnd()) ends_.insert(battle.GetEnd()->kind);
    if (battle.GetEnd() && battle.GetEnd()->kind == BattleEnd::Kind::Victory) {
        // What follows a victory is played too: each prompt gets a random answer, and those who
        // are due evolve once no prompt is left.
        PostBattle after(battle.GetState().rewards);
        while (const auto prompt = after.Next()) PostBattle::Replace(*prompt, Dice::Roll(0, 3));
        for (const UnitPtr& unit : after.GetEvolving()) PostBattle::Evolve(*unit, *SaveData::current);
        // The prompts and the evolving change skills and stats after the last check in the loop.
        Check(battle.GetState());
    }
    // Added once, because Fight begins no further battle after a problem.
    if (!problem_.empty()) problem_ += fmt::format(" (seed {})", seed);
}

void RandomBattles::Record(const BattleEvents& events) {
    for (const BattleEvent& event : events) {
        events_.insert(event.kind);
        // Skill, outcome and boxes are missing from many events, so each is tested first; an item
        // is read just from the kind that brings one.
        if (event.skill) skills_.insert(event.skill->id);
        if (event.outcome) {
            for (const auto* effect : event.outcome->userEffectsToApply) effects_.insert(effect->id.Id());
            for (const auto* effect : event.outcome->oppositeEffectsToApply) effects_.insert(effect->id.Id());
        }
        if (event.kind == BattleEvent::Kind::ItemUsed) items_.insert(event.item->id);
        for (const auto& box : event.boxes) {
            // Stamina has no upper bound here; the check of the units has one.
            if (box) Expect(box->hp >= 0 && box->hp <= box->maxHP && box->sta >= 0, "a status box is out of range");
        }
    }
}

void RandomBattles::Check(const BattleState& battle) {
    for (const BattleState::Side& side : battle.sides) {
        // An empty party fails here too, as 0 isn't less than 0. A fallen creature on the field is
        // fine, since its hit points aren't looked at.
        Expect(side.current >= 0 && side.current < int32_t(side.party->units.size()), "nobody is on the field");
        for (const UnitPtr& unit : side.party->units) Check(*unit);
    }
    for (const int32_t experience : battle.rewards.experience) Expect(experience >= 0, "experience is lost");
    Expect(battle.rewards.coins >= 0, "coins are lost");
    // An item that is used up must leave the bag altogether: an entry with 0 counts as broken,
    // just like a negative one.
    for (const auto& [id, quantity] : SaveData::current->inventory.content) Expect(quantity > 0, "the bag owes items");
}

void RandomBattles::Check(Unit& unit) {
    // The limits are asked from the unit each time, so a fall in its maximum that leaves too many
    // hit points is found as well.
    Expect(unit.hp >= 0 && unit.hp <= unit.GetMaxHP(), "hit points are out of range");
    Expect(unit.sta >= 0 && unit.sta <= unit.GetMaxSTA(), "stamina is out of range");
    Expect(!unit.skills.empty() && unit.skills.size() <= Unit::MostSkills, "skills are lost");
    Expect(unit.battleStatus.secondaryEffects.size() <= 16, "effects pile up");
}

// Keeps the first failure, since later ones may just follow from it. It doesn't stop anything
// itself; the loops look at problem_.
void RandomBattles::Expect(bool isRight, std::string_view what) {
    if (!isRight && problem_.empty()) problem_ = what;
}
