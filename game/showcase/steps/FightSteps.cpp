/*
 * Adds the steps that start battles, play them and check their outcome. "fight" and "scuffle" wait
 * for a battle and then repeat single moves for as long as BattlePilot says that it is needed,
 * which includes the screens after the battle. "meet" puts a wild battle on the showcase's stage,
 * and "use" plays one skill in a live battle. The remaining steps change or check the present game
 * between battles: rules, levels, health, time played and memory.
 */
#include <algorithm>

#include "engine/app/Gestures.h"
#include "engine/app/ScreenReader.h"
#include "engine/app/Tour.h"
#include "engine/core/Heap.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/BattleStage.h"
#include "game/showcase/Showcase.h"
#include "game/showcase/steps/BattlePilot.h"
#include "game/showcase/steps/GameSteps.h"
#include "game/showcase/steps/MapPilot.h"

namespace {

using Aim = BattlePilot::Aim;

// In seconds. It catches a battle that no longer gets anywhere, not one that is merely long.
constexpr double LongestBattle = 3600;
constexpr int MostScreensToLeave = 10;
// "catch" and "recruit" share an aim. They differ in what becomes of the newcomer when the party
// is full, which Fight decides by the name.
constexpr std::pair<std::string_view, Aim> Aims[] = {
    {"catch", Aim::Catch}, {"recruit", Aim::Catch}, {"flee", Aim::Flee}, {"lose", Aim::Lose}};

// Of the custom game mode. What a new game brings along from another one has no name here.
using Setting = Custom::SETTING_ID;
constexpr std::pair<std::string_view, Setting> CustomRules[] = {
    {"items", Setting::item_limit_per_battle},
    {"no-running", Setting::disable_run_from_battles},
    {"first-catch", Setting::allow_capture_once_per_map_first_encounter},
    {"permadeath", Setting::permadeath},
    {"game-over", Setting::permadeath_and_lock_file_on_game_over},
    {"wild-coins", Setting::multiplier_income_wild},
    {"tamer-coins", Setting::multiplier_income_tamers},
    {"experience", Setting::multiplier_experience},
    {"no-level-cap", Setting::disable_level_cap},
    {"random-tamers", Setting::randomize_tamer_parties_completely},
    {"random-bosses", Setting::randomize_bosses},
    {"new-teams", Setting::mutate_tamer_teams_per_defeat},
    {"moved-grass", Setting::randomize_wild_distributions},
    {"random-grass", Setting::randomize_wild_encounters_completely},
    {"grown-ups", Setting::allow_high_tier_encounters},
    {"difficulty", Setting::difficulty_extra_weight},
    {"random-finds", Setting::randomize_overworld_items},
    {"random-ores", Setting::randomize_ore_boulders},
    {"random-skills", Setting::randomize_skilltrees_completely},
    {"no-shops", Setting::disable_shops},
};

bool IsShown(const TourLine::Word& wanted) {
    // A quoted word is looked for as text on the screen, a bare one as the name of something that
    // is there.
    return wanted.isQuoted ? ScreenReader::FindText(wanted.text) != nullptr : ScreenReader::IsThere(wanted.text);
}

Routine Fight(TourLine line) {
    const auto* named =
        std::ranges::find(Aims, line.Count() > 0 ? line.Text(0) : "", &std::pair<std::string_view, Aim>::first);
    const bool hasAim = named != std::end(Aims);
    // The index of the first word after the aim. "fight catch until X" has three words and rest is
    // 1, "fight until X" has two and rest is 0. Anything else that follows the aim, as in "fight
    // catch now", ends with the usage.
    const size_t rest = hasAim ? 1 : 0;
    const bool stopsEarly = line.Count() == rest + 2 && line.Text(rest) == "until";
    if (line.Count() != rest && !stopsEarly) throw TourFailure(fmt::format("usage: {}", line.usage));

    using Newcomer = BattlePilot::Newcomer;
    const Newcomer newcomer = hasAim && named->first == "recruit" ? Newcomer::ReplacesWeakest : Newcomer::IntoTheBoxes;

    Routine waiting = MapPilot::AwaitBattle();
    co_await waiting;
    // Taken after the wait, so the time before the battle doesn't count.
    const double end = Time::Now() + LongestBattle;
    while (BattlePilot::IsNeeded()) {
        // Looked at before each move, so the battle stays as it is when the wanted thing appears,
        // and the tour's next step finds it there.
        if (stopsEarly && IsShown(line.words.back())) co_return;
        if (Time::Now() > end) throw TourFailure("the battle doesn't end; " + ScreenReader::Describe());
        Routine move = BattlePilot::Move(hasAim ? named->second : Aim::Win, newcomer);
        co_await move;
    }
    // With "until", reaching the end of the battle means that the wanted thing was never seen.
    if (stopsEarly) throw TourFailure(fmt::format("the battle ended without {}", line.words.back().text));
}

// Random moves for as long as the battle lasts; what is left of it after that time is played properly.
Routine FumbleThrough(TourLine line) {
    Routine waiting = MapPilot::AwaitBattle();
    co_await waiting;
    // From this moment on the moves are chosen with sense. The limit below is counted from here
    // too, so a long time of fumbling doesn't use it up.
    const double sober = Time::Now() + line.Number(0);
    while (BattlePilot::IsNeeded()) {
        if (Time::Now() > sober + LongestBattle)
            throw TourFailure("the battle doesn't end; " + ScreenReader::Describe());
        // The fumbling is cut into very short pieces so that the loop can ask after each one
        // whether the battle is still going on.
        Routine move = Time::Now() < sober ? Gestures::Fumble(0.001) : BattlePilot::Move(Aim::Catch);
        co_await move;
    }
    // The last move may have reached the map and opened something there.
    for (int tries = 0; tries < MostScreensToLeave; ++tries) {
        // The pause lets a screen that has just been left disappear before the next look. BACK is
        // pressed only while something holds the map and no new battle has begun, and ten times at
        // most.
        co_await Seconds(1);
        if (!ManagerMap::instance || !ManagerMap::instance->IsHeld() || BattlePilot::IsNeeded()) break;
        Routine leaving = Gestures::Press(Input::ScriptButton, "BACK");
        co_await leaving;
    }
}

// A battle on the showcase's stage, with the party as it is.
Routine Meet(TourLine line) {
    co_await GameSteps::WaitForStage();
    // Checked before the stage is touched, so a misspelt species leaves the present scene
    // standing.
    if (!DatabaseMonsters::Exists(line.Text(0))) throw TourFailure("there is no species " + line.Text(0));
    InitializationProfile profile{
        .enemyParty = std::make_shared<Party>(), .instantlyShowFirstEnemy = true, .wildBattle = true};
    profile.enemyParty->units.push_back(Unit::Create(line.Text(0), line.Integer(1), false));
    if (line.Count() > 2) profile.background = line.Text(2);
    if (line.Count() > 3) profile.scene = line.Text(3);
    // The stage must be emptied first, or the new battle would share it with what was shown
    // before.
    Showcase::instance->Stage().DestroyChildren();
    BattleStage::Open(*Showcase::instance, std::move(profile));
    co_await NextFrame();
}

// One turn, in which the other side waits.
void UseSkill(const TourLine& line) {
    const BattleSide side = line.Count() > 1 && line.Text(1) == "enemy" ? BattleSide::Enemy : BattleSide::Player;
    ManagerBattle* battle = ManagerBattle::Test_Instance.Live();
    // TestAttack may refuse the skill, which fails the step just as a missing battle does.
    if (battle == nullptr || !battle->TestAttack(side, line.Integer(0)))
        throw TourFailure(fmt::format("skill {} can't be used now", line.Text(0)));
}

void SetRule(const TourLine& line) {
    const auto* rule = std::ranges::find(CustomRules, line.Text(0), &std::pair<std::string_view, Setting>::first);
    if (rule == std::end(CustomRules)) throw TourFailure("there is no rule " + line.Text(0));
    Custom& custom = GameSteps::PresentGame().custom;
    custom.SetActive(true);
    // The table doesn't tell numbers from switches, so the line has to: "rule experience 2" sets a
    // variable, "rule permadeath" sets a toggle to true. Either way the custom mode has been
    // switched on above.
    if (line.Count() > 1) {
        custom.variables[rule->second] = line.Integer(1);
    } else {
        custom.toggles[rule->second] = true;
    }
}

// Each member by its species, or by its nickname, and perhaps with its level.
void ExpectTeam(const TourLine& line) {
    const std::vector<std::string> wanted = Text::Split(line.Rest(0), ',');
    const std::vector<UnitPtr>& units = GameSteps::PresentGame().party.units;
    // The order counts as well as the number, since each wanted entry is compared with the member
    // in the same position.
    bool isRight = wanted.size() == units.size();
    std::vector<std::string> found;
    // The loop runs through the whole party even after a mismatch, because the failure lists every
    // member.
    for (size_t i = 0; i < units.size(); ++i) {
        found.push_back(fmt::format("{} {}", units[i]->name, units[i]->level));
        const std::string_view one = isRight ? Text::Trim(wanted[i]) : "";
        // For a Fenn of level 12, "Fenn 12", "Fenn", its nickname or "any" will do, but "Fenn 11"
        // won't. A nickname can't be combined with a level.
        isRight = one == "any" || one == found.back() || one == units[i]->name || one == units[i]->nickname;
    }
    if (!isRight) throw TourFailure("the team is " + Text::Join(found, ", "));
}

// The leader is one point of experience short of its next level.
void Ripen(const TourLine&) {
    if (GameSteps::PresentGame().party.units.empty()) throw TourFailure("there is no party");
    Unit& leader = *SaveData::current->party.units.front();
    leader.exp = leader.nextEXP - 1;
}

// Tamers come back and ores grow again by the time that has been played.
void PassTime(const TourLine& line) {
    // Minutes become whole seconds, so "later 0.5" adds 30.
    GameSteps::PresentGame().playtimeSeconds += static_cast<int32_t>(line.Number(0) * 60);
}

void WatchMemory(const TourLine& line) {
    // A line without a number notes the present use, one with a number compares with it and leaves
    // the note alone. Growth is thus measured from the same point each time. Without a note it is
    // measured from 0.
    static int64_t noted = 0;
    const int64_t megabytes = Heap::BytesInUse() >> 20;
    if (line.Count() == 0) {
        noted = megabytes;
    } else if (static_cast<double>(megabytes - noted) > line.Number(0)) {
        throw TourFailure(fmt::format("the memory in use has grown from {} MB to {} MB", noted, megabytes));
    }
    Log::Info("[Tour] {} MB are in use, {} MB resident", megabytes, Heap::ResidentBytes() >> 20);
}

}  // namespace

void GameSteps::AddFights() {
    Tour::AddStep("fight", "fight [catch|recruit|flee|lose] [until NAME | until \"text\"]", Fight);
    Tour::AddStep("meet", "meet SPECIES LEVEL [BACKDROP [SCENE]]", Meet);
    Tour::AddStep("use", "use SKILL [enemy]", UseSkill);
    Tour::AddStep("rule", "rule NAME [VALUE]", SetRule);
    Tour::AddStep("scuffle", "scuffle SECONDS", FumbleThrough);
    Tour::AddStep("hunt", "hunt [SPECIES]",
                  [](TourLine line) { return MapPilot::Hunt(line.Count() > 0 ? line.Text(0) : ""); });
    Tour::AddStep("team", "team SPECIES [LEVEL], ...", ExpectTeam);
    Tour::AddStep("ripen", "ripen", Ripen);
    Tour::AddStep("heal", "heal", [](const TourLine&) { GameSteps::PresentGame().party.RestoreAllUnits(false); });
    Tour::AddStep("later", "later MINUTES", PassTime);
    Tour::AddStep("memory", "memory [MEGABYTES]", WatchMemory);
}
