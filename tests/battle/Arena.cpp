/*
 * Builds a small game for battle tests: the constructor sets up tables and texts, loads them and
 * puts a new save in SaveData::current. A test then makes creatures with Make and hands both
 * parties to Start, which has to come before Turn and Compute, as they use the battle that it
 * creates. Find and Count search the events that a turn returns.
 */
#include "tests/battle/Arena.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "engine/core/Random.h"

namespace {

// Gives one entry without a comma after it, so the caller has to join them. Doubled braces come
// out single, since fmt reads this string.
std::string Damaging(int32_t id, const char* element, int32_t cost = 5) {
    return fmt::format(R"("{}": {{"element": "{}", "damage_target": true, "damage_target_power": 60, "accuracy": 1000,
                                  "target_hurt_animation": true, "cost": {}}})",
                       id, element, cost);
}

// The extra fields go in just before the closing brace, so they have to begin with a comma. Their
// own braces stay single, as fmt does not parse its arguments.
std::string Helping(int32_t id, const char* more = "") {
    return fmt::format(R"("{}": {{"element": "normal", "cost": 5, "accuracy": -1 {}}})", id, more);
}

std::string Skills() {
    std::string all = fmt::format(
        "{}",
        fmt::join(
            std::vector<std::string>{
                Damaging(Arena::Hit, "normal"), Damaging(Arena::Flame, "fire"), Damaging(Arena::Splash, "water"),
                Damaging(Arena::Gust, "wind"), Damaging(Arena::Costly, "normal", 90), Helping(Arena::Stare),
                Helping(Arena::Poison,
                        R"(, "target_hurt_animation": true, "target_effect_dependent": true, "target_effects":
            {"poison": {"chance": 100, "duration": [3, 3], "needs_to_hurt_target": true}})"),
                Helping(Arena::BadDream, R"(, "target_effects": {"inception": {"chance": 100, "duration": [3, 3]}})")},
            ","));
    // The join above leaves no comma at the end, so each further entry brings its own in front.
    for (const int32_t id : {19, 24, 58, 64, 90, 98, 115, 116, 125, 133, 137, 141, 160})
        all += "," + Damaging(id, "normal");
    for (const int32_t id : {31, 32, 34, 78, 82, 87, 113, 129, 130, 150}) all += "," + Helping(id);
    return "{" + all + "}";
}

}  // namespace

Arena::Arena() {
    // Each direction of a matchup has its own number: water on fire counts 2, fire on water 0.5.
    world.Set("elements", R"({"normal": {}, "electric": {}, "psychic": {}, "ghost": {}, "mineral": {}, "plant": {},
        "fire": {"matchups": {"water": 0.5, "plant": 1.5}}, "water": {"matchups": {"fire": 2}}, "wind": {}})");
    world.Set("skills", Skills());
    world.Set("monsters", SmallWorld::Object({
                              SmallWorld::Species("zirezu", R"("skill_tree": {"1": 45})"),
                              SmallWorld::Species("ember", R"("element": "fire", "evolves_at": 31, "evolves_to": 4,
                                  "skill_tree": {"1": 1, "31": 3, "32": 45, "33": 5, "34": 6, "35": 2})"),
                              SmallWorld::Species("drop", R"("element": "water")"),
                              SmallWorld::Species("blaze", R"("element": "fire")"),
                              SmallWorld::Species("grubbo", R"("element": "plant")"),
                          }));
    world.Set("items", R"({
        "potion": {"category": "consumable", "serialization": 1001, "effectvalues": [20]},
        "revive": {"category": "consumable", "serialization": 1002, "effectvalues": [50]},
        "lumotrap-regular": {"category": "trap", "serialization": 2001},
        "lumotrap-fire": {"category": "trap", "serialization": 2002},
        "lumotrap-water": {"category": "trap", "serialization": 2003},
        "lumotrap-golden": {"category": "trap", "serialization": 2004},
        "food-cheese": {"category": "food", "serialization": 5001},
        "food-moss": {"category": "food", "serialization": 9065},
        "food-perfect": {"category": "food", "serialization": 5002},
        "special-secret-sauce": {"category": "key", "serialization": 6001, "effectvalues": [5]},
        "special-running-shoes": {"category": "key", "serialization": 6002},
        "special-infinite-lumotrap-golden": {"category": "key", "serialization": 6003},
        "special-whistle-fire": {"category": "key", "serialization": 6004, "effectvalues": [4]},
        "special-charm-energy": {"category": "key", "serialization": 6005, "effectvalues": [100], "equippable": true,
            "equipped_by_default": true},
        "core-immunity-1": {"category": "core", "serialization": 3001, "effectvalues": [100]},
        "core-greed-1": {"category": "core", "serialization": 3002, "effectvalues": [50]},
        "core-synergy-1": {"category": "core", "serialization": 3003, "effectvalues": [10]}})");
    world.Set("tamers", R"({"tamer-1-1": {"switch": 1701},
        "boss": {"switch": 1702, "checkpoint_override": {"map_id": 7, "coords": [3, 4],
            "turn_switches_on": [1801], "turn_switches_off": [1802]}}})");
    // One name a line, in the order of the species above.
    world.SetTexts("monsters/names", "Zirezu\nEmber\nDrop\nBlaze\nGrubbo\n");
    world.Load();
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData::current->SetSwitches(true, {13, 40, 56});
    SaveData::current->mapID = 100;
    SaveData::current->wallet.coins = 5000;
    // Tests count items from nothing, whatever a new save brings along.
    SaveData::current->inventory.content.clear();
    // The same seed for each arena makes a test's random draws repeatable. It comes last, so that
    // draws during the setup cannot shift them.
    Random::SeedAll(1);
}

UnitPtr Arena::Make(const char* species, int32_t level, std::vector<int32_t> skills) {
    const UnitPtr unit = Unit::Create(species, level, false);
    // Replaces the skills that Create gave, even with an empty list.
    unit->skills = std::move(skills);
    return unit;
}

// Overwrites both parties of the profile and keeps its other settings, such as wildBattle. The
// battle returned lasts until the next Start or the end of the arena, and Begin has already run.
Battle& Arena::Start(std::vector<UnitPtr> player, std::vector<UnitPtr> enemy, InitializationProfile profile) {
    SaveData::current->party.units = std::move(player);
    // Points at the party inside the save and shares ownership of the save, so what the battle
    // does to that party shows there too.
    profile.playerParty = {SaveData::current, &SaveData::current->party};
    profile.enemyParty = std::make_shared<Party>();
    profile.enemyParty->units = std::move(enemy);
    battle = std::make_unique<Battle>(SaveData::current, std::move(profile));
    battle->Begin();
    return *battle;
}

void Arena::Apply(Unit& unit, EffectType effect, int32_t duration, int32_t value) {
    unit.battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>(effect, duration, value));
}

// Actions are written as text, such as skill,45 or summon,2.
BattleEvents Arena::Turn(std::string_view player, std::string_view enemy) {
    return battle->ExecuteShowdown(BattleAction::Parse(player), BattleAction::Parse(enemy));
}

// Works out one skill for the battle as it stands, without playing a turn. The skill has to be in
// the table.
SkillExecutionOutcome Arena::Compute(int32_t skill, BattleSide side) {
    return SkillOutcome::ComputeSkillOutcome(battle->GetState(), side, *DatabaseSkills::GetEntry(skill));
}

// Gives the first event of that kind, or null. The result points into the list, which therefore
// has to outlive it.
const BattleEvent* Arena::Find(const BattleEvents& events, BattleEvent::Kind kind) {
    const auto found = std::ranges::find(events, kind, &BattleEvent::kind);
    return found == events.end() ? nullptr : &*found;
}

int Arena::Count(const BattleEvents& events, BattleEvent::Kind kind) {
    return static_cast<int>(std::ranges::count(events, kind, &BattleEvent::kind));
}
