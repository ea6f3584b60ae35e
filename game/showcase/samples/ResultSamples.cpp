/*
 * Shows what follows a battle: the rewards, evolution, capture, the hand that throws a trap, the
 * transition into a battle, and the older capture and evolution scenes. Each sample begins the
 * sample game while it spawns its template, and only then adds units to the party, because Join
 * works on whatever save is current. Units or a ledger are handed to the screen, and most of the
 * newer screens report to the stage through a callback when they are done.
 */
#include "engine/input/Input.h"
#include "game/battle/results/UIHand.h"
#include "game/battle/results/UIPostBattle.h"
#include "game/battle/results/UIPostBattleCapture.h"
#include "game/battle/results/UIPostBattleEvolution.h"
#include "game/menus/older/ManagerCapture.h"
#include "game/menus/older/ManagerEvolution.h"
#include "game/overworld/battles/UITransitionBattle.h"
#include "game/save/SaveData.h"
#include "game/showcase/SampleGame.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

template <class T>
Ref<T> SpawnInGame(Showcase& stage, const char* prefab) {
    // The game begins before the template is spawned, so the screen and the rest of the sample
    // work on the same save. Whoever reads SaveData::current has to do so after this call.
    SampleGame::Begin();
    return UIPrefabLoader::Spawn<T>(prefab, &stage.Stage());
}

void Join(const char* species, int32_t level) {
    const UnitPtr unit = Unit::Create(species, level, false);
    unit->SetupRandomSkills(2);
    // No limit is checked here. The samples count on one free place in the sample party.
    SaveData::current->party.units.push_back(unit);
}

// The last of the party grows by some levels, and has no room for what it learns with them.
void Win(Showcase& stage) {
    const Ref<UIPostBattle> screen = SpawnInGame<UIPostBattle>(stage, "ui-post-battle");
    Join("capling", 15);
    const std::shared_ptr<SaveData> game = SaveData::current;
    // This pointer leads to the party but shares ownership of the whole save, so the party can't
    // go while the ledger is there.
    const auto ledger = std::make_shared<BattleRewards>(game, std::shared_ptr<Party>(game, &game->party));
    ledger->coins = 184;
    // One amount for each place in the party. The last is for the unit that just joined and is as
    // much as its whole next level takes.
    ledger->experience = {120, 86, 0, 40, 310, ledger->party->units.back()->nextEXP};
    // Show only gets a reference, so the callback holds the ledger to keep it alive until the
    // screen is done.
    screen->Show(*ledger, [&stage, ledger] { stage.Report("finished"); });
}

void Evolve(Showcase& stage) {
    const Ref<UIPostBattleEvolution> scene = SpawnInGame<UIPostBattleEvolution>(stage, "ui-post-evolution");
    Join("capling", 20);
    const UnitPtr unit = SaveData::current->party.units.back();
    scene->Show(unit, [&stage, scene, unit] {
        scene->Owner().Destroy();
        // The name is read when the scene is over, so it is the one the unit has by then.
        stage.Report("it is a " + unit->name);
    });
}

// The party is full.
void Catch(Showcase& stage) {
    const Ref<UIPostBattleCapture> screen = SpawnInGame<UIPostBattleCapture>(stage, "ui-post-capture");
    Join("capling", 15);
    screen->Show(*Unit::Create("axowee", 12, false), [&stage, screen] {
        screen->Owner().Destroy();
        stage.Report("finished");
    });
}

// ACTION throws.
void HoldTrap(Showcase& stage) {
    const Ref<UIHand> hand = SpawnInGame<UIHand>(stage, "ui-hand");
    const DatabaseItems::Entry* trap = DatabaseItems::GetEntry("lumotrap-golden");
    hand->Show();
    hand->RefreshHandSkins(trap, SaveData::current->playerBody, false);
    stage.SetControl([&stage, hand, trap, isThrown = false]() mutable {
        // The flag is only set once ACTION is pressed. The first press throws, and later ones
        // return here.
        if (!Input::Pressed("ACTION") || std::exchange(isThrown, true)) return;
        hand->Throw(*trap, "female-0004", nullptr,
                    [&stage, hand] { stage.Report(fmt::format("score {}", hand->GetScore())); });
    });
}

void Challenge(Showcase& stage) {
    SpawnInGame<UITransitionBattle>(stage, "ui-transition-battle")
        ->Execute(UITransitionBattle::VersusProfile(), nullptr);
}

void CatchAsOfOld(Showcase& stage, bool isPartyFull) {
    const Ref<ManagerCapture> scene = SpawnInGame<ManagerCapture>(stage, "ui-scene-capture");
    // One more unit fills the party; without it the newcomer finds room. This has to follow the
    // spawning, which begins the game.
    if (isPartyFull) Join("capling", 15);
    scene->Initialize(Unit::Create("axowee", 12, false), nullptr);
}

void EvolveAsOfOld(Showcase& stage) {
    // This unit goes straight to the scene and never joins the party. It already has the species
    // that is named last.
    const UnitPtr unit = Unit::Create("capymate", 20, false);
    unit->SetNickname("BISCUIT");
    SpawnInGame<ManagerEvolution>(stage, "ui-scene-evolution")->Initialize(unit, "capling", "capymate");
}

}  // namespace

void Samples::AddResults() {
    Showcase::Add("ui-post-battle", Win);
    Showcase::Add("ui-post-evolution", Evolve);
    Showcase::Add("ui-post-capture", Catch);
    Showcase::Add("ui-hand", HoldTrap);
    Showcase::Add("ui-transition-battle", Challenge);
    Showcase::Add("ui-scene-capture", [](Showcase& stage) { CatchAsOfOld(stage, true); });
    Showcase::Add("ui-scene-capture-with-room", [](Showcase& stage) { CatchAsOfOld(stage, false); });
    Showcase::Add("ui-scene-evolution", EvolveAsOfOld);
}
