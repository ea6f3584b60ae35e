/*
 * Puts the styles together from two kinds of functions: one prepares the party before a battle,
 * the other answers when the battle asks. The answers read the battle and return an action without
 * carrying it out. The simple tricks attack or use one fixed skill and rest when they can't; those
 * that put an effect on the opponent leave the rest to the tactician while it lasts. A trick's
 * skill must be the same in both of its functions.
 */
#include "tools/battle/PlayStyle.h"

#include <algorithm>

#include "game/battle/rules/SkillCost.h"
#include "game/data/BattleEffects.h"
#include "game/data/DatabaseShops.h"
#include "game/save/SaveData.h"
#include "tools/battle/Tactician.h"

namespace {

// BringSinger teaches this skill and KeepAsleep uses it; the next one links BringMushroom and
// KeepDraining in the same way.
constexpr int32_t SleepSkill = 74;
constexpr int32_t DrainingSkill = 97;
constexpr std::string_view DrainingSpecies = "buttoncap";
constexpr const char* DearPotion = "potion-ultra";
constexpr const char* ShopOfDearPotions = "wickmoor";

Unit& Fielded(const Battle& battle, BattleSide side) {
    return battle.GetState().Fielded(side);
}

BattleAction Careful(const Battle& battle) {
    // A new tactician for every decision, so nothing is remembered from one turn to the next.
    return Tactician(battle).Decide(Tactician::Aim::Win).action;
}

// Those who can't pay for it catch their breath.
BattleAction UseIfPossible(const Battle& battle, int32_t skill) {
    Unit& unit = Fielded(battle, BattleSide::Player);
    // Stamina that just equals the cost is enough.
    const bool canPay = SkillCost::For(unit, *DatabaseSkills::GetEntry(skill)) <= unit.GetSTA();
    return canPay && battle.Allows(BattleAction::Skill(skill)) ? BattleAction::Skill(skill) : BattleAction::Rest();
}

BattleAction UseFirstAttack(const Battle& battle) {
    const BattleState& state = battle.GetState();
    // Has to come before the look at the skills, because a request for a replacement can't be
    // answered with one.
    if (battle.WaitingFor() == Battle::Waiting::Replacement)
        return BattleAction::Summon(state.Of(BattleSide::Player).party->FirstLivingUnitIndex());
    const std::vector<int32_t>& known = Fielded(battle, BattleSide::Player).skills;
    const auto isAttack = [](int32_t id) {
        const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(id);
        return skill != nullptr && skill->IsDamagingSkill();
    };
    // The order of the creature's own list decides, not strength. Whoever knows no attack rests.
    const auto first = std::ranges::find_if(known, isAttack);
    return first != known.end() ? UseIfPossible(battle, *first) : BattleAction::Rest();
}

// Whoever has lost half of its hit points drinks first.
BattleAction UseFirstAttackAndDrink(const Battle& battle) {
    Unit& unit = Fielded(battle, BattleSide::Player);
    const BattleAction drink =
        BattleAction::Item(DatabaseItems::GetEntry(DearPotion), battle.GetState().Of(BattleSide::Player).current);
    // With 100 hit points at most, 49 are few enough and 50 are not. When a replacement is wanted,
    // the first test fails and UseFirstAttack sends one.
    const bool isThirsty = battle.WaitingFor() == Battle::Waiting::Action && 2 * unit.GetHP() < unit.GetMaxHP() &&
                           SaveData::current->inventory.GetQuantity(drink.item) > 0 && battle.Allows(drink);
    return isThirsty ? drink : UseFirstAttack(battle);
}

BattleAction KeepAsleep(const Battle& battle) {
    // The skill is used again as soon as the effect is gone, so nothing else is done to an
    // opponent that is awake.
    const bool sleeps = Fielded(battle, BattleSide::Enemy).battleStatus.Has(BattleEffects::Sleep);
    return sleeps ? Careful(battle) : UseIfPossible(battle, SleepSkill);
}

BattleAction KeepDraining(const Battle& battle) {
    const bool drains = Fielded(battle, BattleSide::Enemy).battleStatus.Has(BattleEffects::Leech);
    return drains ? Careful(battle) : UseIfPossible(battle, DrainingSkill);
}

// The party must not be empty. Among equals the first one is taken.
UnitPtr Strongest(const Party& party) {
    return *std::ranges::max_element(party.units, {}, [](const UnitPtr& unit) { return unit->level; });
}

// In the place of what it would miss least.
void Teach(Unit& unit, int32_t id) {
    // Leaves a skill that is known already, fills a free place if there is one, and else replaces
    // one. If the tactician names none to forget, the last place is used, index 3 with room for
    // four.
    const DatabaseSkills::Entry& skill = *DatabaseSkills::GetEntry(id);
    if (std::ranges::count(unit.skills, id) > 0) return;
    if (std::ssize(unit.skills) < Unit::MostSkills) return unit.skills.push_back(id);
    const auto place = Tactician::ChooseSkillToForget(unit, skill).value_or(Unit::MostSkills - 1);
    unit.skills[static_cast<size_t>(place)] = id;
}

// The unit may come from the party that is replaced here. Strongest returns a pointer of its own,
// so the unit outlives the old list.
void ComeAlone(Party& party, const UnitPtr& unit, int32_t skill) {
    Teach(*unit, skill);
    unit->Restore(true);
    party.units = {unit};
}

void BringSinger(Party& party) {
    ComeAlone(party, Strongest(party), SleepSkill);
}

void BringMushroom(Party& party) {
    const UnitPtr mushroom = Unit::Create(DrainingSpecies, Strongest(party)->level, false);
    mushroom->RevertEvolutionStageToMatchCurrentLevel();
    // Comes before ComeAlone teaches the draining skill, which random skills could otherwise push
    // out.
    mushroom->SetupRandomSkills(2);
    ComeAlone(party, mushroom, DrainingSkill);
}

void BuyDearPotions(Party&) {
    SaveData& game = *SaveData::current;
    for (const DatabaseShops::Entry::Product& product : DatabaseShops::GetEntry(ShopOfDearPotions)->products) {
        // A purse of 1000 at a price of 300 buys 3; the remainder buys nothing.
        if (product.data->id == DearPotion)
            game.inventory.EnsureItem(DearPotion, game.wallet.GetCoins() / product.price);
    }
}

}  // namespace

// The colons name the function above, since Careful alone would mean the member that is being
// defined. Without a prepare the bag of the kept game stays.
const PlayStyle PlayStyle::Careful{"careful", ::Careful};
// The empty prepare isn't idle: its presence makes Odds clear the bag.
const PlayStyle PlayStyle::Average{"average", ::Careful, [](Party&) {}};
const PlayStyle PlayStyle::Hasty{"hasty"};
const PlayStyle PlayStyle::FirstSkill{"first skill", UseFirstAttack, [](Party&) {}};
const PlayStyle PlayStyle::Lullaby{"lullaby", KeepAsleep, BringSinger};
const PlayStyle PlayStyle::Freeloader{"freeloader", KeepDraining, BringMushroom};
const PlayStyle PlayStyle::Spender{"spender", UseFirstAttackAndDrink, BuyDearPotions};
