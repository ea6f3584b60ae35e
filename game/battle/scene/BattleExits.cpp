/*
 * Leads from the last event of a battle to whoever takes over. Leave picks one route by the kind
 * of end; a route fades the screen or shows its own screens, and goes on in their callbacks. After
 * a victory the results fill the queue evolving_, and ShowNextEvolution works it off one scene at
 * a time. Exit is the common way out: it settles the music, frees memory and calls the host, or
 * destroys the battle if there is no host.
 */
#include "game/battle/scene/BattleExits.h"

#include "engine/tween/Tween.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/results/UIPostBattle.h"
#include "game/battle/results/UIPostBattleCapture.h"
#include "game/battle/results/UIPostBattleEvolution.h"
#include "game/battle/rules/CapturedUnit.h"
#include "game/battle/scene/BattleAssets.h"
#include "game/battle/scene/BattleStory.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float StrengthAfterDefeat = 0.5f;
constexpr double LongFade = 3, AfterLongFade = 0.1;

}  // namespace

void BattleExits::Leave(const BattleEnd& end) {
    using Kind = BattleEnd::Kind;
    // The flag is set and tested in one step, so a second call cannot start another route and the
    // host is not called twice.
    if (std::exchange(isLeaving_, true)) return;
    switch (end.kind) {
        case Kind::Victory:
            return ShowPostBattle();
        case Kind::Defeat:
            return ShowDefeat(end);
        case Kind::Story:
            return EndStory();
        case Kind::Capture:
            // The callback keeps its own copy of the captured member: it runs 1.7 + 1.2 + 0.5 =
            // 3.4 seconds later, when the end passed in by reference may be gone.
            return FadeOut({.color = {1, 1, 1, 1}, .before = 1.7, .seconds = 1.2, .after = 0.5},
                           [this, captured = end.captured] { StartCaptureScene(*captured); });
        case Kind::PlayerEscaped:
        case Kind::EnemyEscaped:
        case Kind::NobodyThere:
            return EscapeFromBattle();
    }
}

// Returns at once, before the screen is dark. Whatever has to wait for the darkness belongs in the
// callback.
void BattleExits::FadeOut(const Fade& fade, std::function<void()> then) {
    Sequence(*this)
        .Wait(fade.before)
        .Append(screenFader->FadeOut(fade.seconds, fade.color))
        .Wait(fade.after)
        .Call(std::move(then));
}

void BattleExits::Exit(Music music) {
    const InitializationProfile& profile = Rules().GetState().profile;
    const bool hasOwnTrack = !BattleAssets::TrackOf(profile).empty();
    if (music == Music::Stops || (music == Music::StopsIfItsOwn && hasOwnTrack)) AudioManager::StopBattleTheme();
    Manager().ReleaseMemory();
    // The local pointer keeps the host alive through the call, even if the battle and its profile
    // go meanwhile. Nothing of this object is used after it.
    const std::shared_ptr<BattleHost> host = profile.mapManager;
    if (host != nullptr) return host->ExecuteBattleExit();
    Manager().Owner().Destroy();
}

// ---- Victory. Its screens lie in the battle's object, since they must not outlive its ledger.

void BattleExits::ShowPostBattle() {
    SetStatus(BattleUIStatus::POST_BATTLE_VICTORY);
    Manager().menus->FadeAway();
    Manager().playerFighter->Cheer();
    const Ref<UIPostBattle> screen = UIPrefabLoader::Spawn<UIPostBattle>("ui-post-battle", &Manager().Owner());
    if (!screen) {
        // What was won is not lost with the screen.
        PostBattle results(Rules().GetState().rewards);
        while (results.Next()) continue;
        return Exit(Music::Stops);
    }
    // The order in the callback matters: the fader covers the field before the results vanish, and
    // the evolving creatures are copied out before their screen is destroyed.
    screen->Show(Rules().GetState().rewards, [this, screen] {
        screenFader->Cover();
        for (const UnitPtr& unit : screen->GetEvolving()) evolving_.push_back(unit);
        screen->Owner().Destroy();
        ShowNextEvolution();
    });
}

void BattleExits::ShowNextEvolution() {
    // An empty queue ends the chain. With two evolving creatures this method runs three times:
    // twice for a scene, then once to exit.
    if (evolving_.empty()) return Exit(Music::Stops);
    const Ref<UIPostBattleEvolution> scene =
        UIPrefabLoader::Spawn<UIPostBattleEvolution>("ui-post-evolution", &Manager().Owner());
    if (!scene) return Exit(Music::Stops);
    // Taken off the queue before its scene starts, so that the call from the callback finds the
    // next one in front.
    UnitPtr unit = std::move(evolving_.front());
    evolving_.pop_front();
    scene->Show(std::move(unit), [this, scene] {
        scene->Owner().Destroy();
        ShowNextEvolution();
    });
}

// ---- The other ends

void BattleExits::EscapeFromBattle() {
    FadeOut({.before = 0.6, .seconds = 0.6, .after = 0.2}, [this] { Exit(Music::Stops); });
}

void BattleExits::ShowDefeat(const BattleEnd& end) {
    SetStatus(BattleUIStatus::DEFEAT);
    Manager().SetComment("");
    FadeOut({.seconds = LongFade, .after = AfterLongFade}, [this, checkpoint = end.checkpoint] {
        const std::shared_ptr<BattleHost> host = Rules().GetState().profile.mapManager;
        // Without a checkpoint or a host a defeat leaves by the usual exit, and a track borrowed
        // from the battle before plays on. Otherwise the host loads the checkpoint and is told to
        // give back half the strength.
        if (!checkpoint || host == nullptr) return Exit(Music::StopsIfItsOwn);
        host->ExecuteBattleCheckpointLoad(*checkpoint, StrengthAfterDefeat);
    });
}

// On the airship the boss leaves after a moment. The last fight leads into a scene that keeps its music.
void BattleExits::EndStory() {
    const bool isAirship = Rules().GetState().infoScene.is_zurov_airship_regular;
    SetStatus(BattleUIStatus::DEFEAT);
    Manager().story->HideElement();
    if (!isAirship) Manager().SetComment("");
    // On the airship 2 + 3 + 0.1 = 5.1 seconds pass before the exit, elsewhere 3.1.
    FadeOut({.before = isAirship ? 2.0 : 0.0, .seconds = LongFade, .after = AfterLongFade},
            [this, isAirship] { Exit(isAirship ? Music::StopsIfItsOwn : Music::GoesOn); });
}

// The screen outlives the battle, and leads to the host by itself.
void BattleExits::StartCaptureScene(const Unit& captured) {
    const Ref<UIPostBattleCapture> screen = UIPrefabLoader::Spawn<UIPostBattleCapture>("ui-post-capture");
    if (!screen) {
        // Without its screen the creature is still handed over: to the party, or to storage if it
        // cannot join.
        CapturedUnit newcomer(captured, Rules().GetState().game);
        if (!newcomer.JoinParty()) newcomer.GoToStorage();
        return Exit(Music::Stops);
    }
    Manager().ReleaseMemory();
    // The host is copied into the callback because the battle and its profile may be gone when the
    // screen closes. For the same reason the callback must not use this object or its manager.
    screen->Show(captured, [screen, host = Rules().GetState().profile.mapManager] {
        AudioManager::StopVictoryFanfare();
        screen->Owner().Destroy();
        if (host != nullptr) host->ExecuteBattleExit();
    });
    // This frame has enough to do.
    Manager().Owner().SetActive(false);
    // Already switched off above, the battle is destroyed only later, so its destruction does not
    // fall into this frame as well.
    Tween::DestroyAfter(Manager().Owner(), 1);
}
