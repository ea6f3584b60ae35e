/*
 * Carries the game from the map into a battle and back. A request builds a profile, holds the map
 * and closes the shutters; their callback prepares the party and enters, which spawns the battle
 * and switches the map's object off. The battle gets this object as its host and returns either by
 * the plain exit, which shows the map again, or by a checkpoint, which loads one. The counts taken
 * when the map is held are compared on the plain exit, so the hold must come before anything
 * changes the party.
 */
#include "game/overworld/battles/BattleHandOff.h"

#include <algorithm>
#include <utility>

#include "engine/core/Text.h"
#include "engine/graphics/PicturesArrive.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/Opponents.h"
#include "game/battle/rules/SpecialMaps.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/data/DatabaseMaps.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/format/Safeguard.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr double SecondsUntilShuttersGo = 1;
constexpr float FadeInSeconds = 0.35f;
constexpr double LongestWaitForPictures = 1;
constexpr float SecondsToRead = 7;
constexpr int32_t LastOneLine = 155, LastHopeLine = 156;

bool IsMapMusicPlaying() {
    // Without an audio manager nothing counts as playing, so no music is marked to be resumed.
    return AudioManager::Singleton() != nullptr && AudioManager::Singleton()->MapBGM().IsPlaying();
}

bool IsBattleThemePlaying() {
    return AudioManager::Singleton() != nullptr && AudioManager::Singleton()->BattleBGM().IsPlaying();
}

void TakeRulesOf(const DatabaseTamers::Entry& tamer, InitializationProfile& profile) {
    // Points at the entry instead of copying it, so the entry must outlive the profile and its
    // copies.
    profile.tamerData = &tamer;
    profile.bgm = tamer.bgm.empty() ? "marlo/battle-tamer" : tamer.bgm;
    profile.canEscape = tamer.allowedEscape;
    profile.canUseItems = tamer.allowedItems;
    profile.canUseParty = tamer.allowedParty;
    profile.canCapture = tamer.allowedCapture;
    profile.allowDefeat = tamer.allowedDefeat;
    profile.wildBattle = tamer.isWild;
    profile.instantlyShowFirstEnemy = tamer.instantEnemySpawn;
    profile.hideEnemyLevels = tamer.hideEnemyLevels;
    profile.scene = tamer.scene;
}

int32_t CountFriends(const SaveData& save) {
    return static_cast<int32_t>(save.party.units.size()) + save.storage.CountUnits();
}

// Under permadeath the next battle could be the last one, however many wait in the boxes.
void WarnAboutLastOneStanding(const SaveData& save) {
    if (save.storedParty || !save.custom.ShouldPermanentlyFaintLumoran()) return;
    const std::vector<UnitPtr>& team = save.party.units;
    const auto isStanding = [](const UnitPtr& unit) { return unit->GetHP() > 0; };
    const bool hasCompany = team.size() > 1 || save.storage.CountUnits() > 0;
    // Warns when exactly one can still fight and others exist, fallen in the team or waiting in
    // the boxes. A team with 0, 12 and 0 HP qualifies; a lone creature with empty boxes does not.
    if (!hasCompany || std::ranges::count_if(team, isStanding) != 1) return;
    const std::string text =
        GameStrings::Get("ui-patch-112/custom", save.custom.ShouldLockFileOnGameOver() ? LastHopeLine : LastOneLine);
    const std::string name = (*std::ranges::find_if(team, isStanding))->GetNickname();
    UINotifications::Add({Text::Replace(text, "[name]", name), SecondsToRead, "info"});
}

}  // namespace

// --- The way in

void BattleHandOff::Prefetch() {
    for (const char* name : {"sunburst", "shutter-", "versus-", "battle-", "pedestal", "far-hills"}) {
        pictures_.FetchInterface(name);
    }
    pictures_.FetchSound("sfx-common/p1-transition-battle-enter");
}

bool BattleHandOff::BattleRequestedByEntity(const DatabaseTamers::Entry& tamer, std::string_view overridingBackground) {
    SaveData& save = *SaveData::current;
    map_.player.stepsTakenInThisMapSinceLastEncounter = 0;
    save.SetSwitch(Switches::BattleOver, true);
    std::shared_ptr<Party> enemyParty = Opponents::PartyOf(tamer, save);
    if (enemyParty == nullptr) {
        Log::Error("[ManagerMap] The tamer {} has no party", tamer.id);
        return false;
    }
    InitializationProfile profile = MakeProfile(std::move(enemyParty));
    TakeRulesOf(tamer, profile);
    // Has to follow MakeProfile, which puts in the map's own background.
    if (!overridingBackground.empty() && SpecialMaps::IsInTheAbyssOrBeyond(save))
        profile.background = overridingBackground;

    Hold(profile);
    // Wild tamers come without the versus picture, like creatures met on the map.
    const auto versus = tamer.isWild ? std::nullopt : std::optional(UITransitionBattle::VersusProfile());
    // The callback runs after this function has returned, so it holds its own copy of the profile.
    PerformTransitionBattle(versus, [this, profile] {
        SaveData::current->SetSwitch(Switches::BattleOver, false);
        // A tamer whose track is "null" fights to the music of the map.
        if (!Text::EqualsIgnoringCase(profile.bgm, "null")) AudioManager::TryPauseMapBGM();
        // Done before entering, so that the battle starts with the healed party and the weakened
        // boss. It reads tamerData, which TakeRulesOf has set.
        AbyssalRules::PrepareForScaldur(*profile.tamerData, *profile.enemyParty);
        Enter(profile);
    });
    return true;
}

void BattleHandOff::StartWildBattle(const UnitPtr& creature) {
    InitializationProfile profile = MakeProfile(std::make_shared<Party>());
    profile.enemyParty->units.push_back(creature);
    wildCreature_ = creature;
    profile.bgm = SpecialMaps::IsInTheAbyss(*SaveData::current) ? "marlo/abyssal-battle-wild" : "marlo/battle-wild";
    profile.wildBattle = profile.instantlyShowFirstEnemy = true;
    // Asking can use up the map's one chance, so this must be called once per encounter.
    profile.canCapture = UseChanceToCapture();
    if (map_.encounters.isCaptureTutorialSceneActive) profile.scene = "tutorial-capture";

    // Must come before the pause below: Hold notes whether the map's music is playing, and after
    // the pause it would find silence and not bring the music back.
    Hold(profile);
    AudioManager::TryPauseMapBGM();
    PerformTransitionBattle(std::nullopt, [this, profile] {
        AbyssalRules::InflictScaldurCaveBurnEffectOnParty();
        Enter(profile);
    });
}

InitializationProfile BattleHandOff::MakeProfile(std::shared_ptr<Party> enemyParty) {
    InitializationProfile profile;
    // Shares ownership of the whole save while pointing at the party inside it, so the battle
    // works on the real units and keeps the save alive.
    profile.playerParty = {SaveData::current, &SaveData::current->party};
    profile.enemyParty = std::move(enemyParty);
    // Not owned: the battle and its screens belong to the map's scene and end with it.
    profile.mapManager = {std::shared_ptr<void>(), this};
    const std::string& background = DatabaseMaps::GetMap(SaveData::current->mapID).background;
    if (!background.empty()) profile.background = background;
    profile.light = map_.picture.Light();
    return profile;
}

// A custom game may grant one chance a map, with the first creature that is met there.
bool BattleHandOff::UseChanceToCapture() const {
    SaveData& save = *SaveData::current;
    if (!save.custom.ShouldAllowCaptureOnlyOnFirstMapEncounter() || map_.encounters.isCaptureTutorialSceneActive)
        return true;
    // The map is marked as soon as a creature is met, whether or not a capture is tried. The next
    // encounter there gets false. The tutorial returns earlier and uses nothing up.
    if (!save.custom.CanUseCapture(save.mapID)) return false;
    save.custom.DisableMapFromCapturing(save.mapID);
    return true;
}

void BattleHandOff::Hold(const InitializationProfile& profile) {
    isInProgress_ = true;
    // Both counts are kept for ExecuteBattleExit, which uses them to tell who fell and whether
    // somebody joined.
    standingBefore_ = SaveData::current->party.CountLivingUnits();
    friendsBefore_ = CountFriends(*SaveData::current);
    map_.ForgetWish();
    map_.player.Settle();
    // The fanfare pauses the music too, so it has to come back even when the battle itself lets it play.
    resumeBGMWhenReturningFromBattle = resumeBGMWhenReturningFromBattle || IsMapMusicPlaying();
    ManagerBattle::Prefetch(profile);
}

void BattleHandOff::PerformTransitionBattle(std::optional<UITransitionBattle::VersusProfile> versus,
                                            std::function<void()> closed) {
    if (map_.dialogueManager) {
        map_.dialogueManager->MakeWay();
        map_.dialogueManager->ClearFaces();
    }
    SFX::PlayGenericTransitionEnterBattle();
    currentBattleTransition = UIPrefabLoader::Spawn<UITransitionBattle>("ui-transition-battle");
    if (currentBattleTransition) return currentBattleTransition->Execute(versus, std::move(closed));
    // Without shutters the callback still has to run, because the battle is entered only from
    // there and the map is already held.
    Tween::After(map_, 0, std::move(closed));
}

void BattleHandOff::Enter(InitializationProfile profile) {
    map_.Start([this] { return OpenShutters(); });
    battleInstance = UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
    // Leaving by the usual exit releases the map, which would otherwise stay held with no battle
    // to end it.
    if (!battleInstance) return ExecuteBattleExit();
    OnEnteringBattle();
    battleInstance->Initialize(std::move(profile));
}

// The map's interface, its view and the corrections of its picture all hang on its object.
void BattleHandOff::OnEnteringBattle() {
    map_.Owner().SetActive(false);
}

// Behind them the battle asks for its pictures, and the large ones take a moment.
Routine BattleHandOff::OpenShutters() {
    // Taken out of the member, so that the routine keeps these shutters across its waits while the
    // member is free for the next battle.
    const Ref<UITransitionBattle> transition = std::exchange(currentBattleTransition, nullptr);
    co_await NextFrame();
    co_await PicturesArrive(LongestWaitForPictures);
    if (!transition) co_return;
    transition->Open([transition] {
        // Hidden as soon as they are open, and destroyed a second later.
        transition->Owner().SetActive(false);
        Tween::DestroyAfter(transition->Owner(), SecondsUntilShuttersGo);
    });
}

// --- The ways back

void BattleHandOff::ExecuteBattleExit() {
    SaveData& save = *SaveData::current;
    if (Configuration::GODMODE) save.party.RestoreAllUnits(false);
    map_.player.stepsTakenInThisMapSinceLastEncounter = 0;
    DestroyBattle();
    // The map is switched on before its events, music and fader are touched below.
    map_.Owner().SetActive(true);
    const bool isOnTutorialMap = save.mapID == Maps::CaptureTutorial;
    map_.encounters.isCaptureTutorialSceneActive = isOnTutorialMap && !save.GetSwitch(Switches::CaptureTutorialBegun);
    if (isOnTutorialMap && save.GetSwitch(Switches::CaptureTutorialBegun) &&
        !save.GetSwitch(Switches::CaptureTutorialDone)) {
        map_.entities.RefreshEventPages();
    }
    // The story may keep a battle's theme; the map's music then waits for the end of the next battle.
    if (!IsBattleThemePlaying() && std::exchange(resumeBGMWhenReturningFromBattle, false))
        AudioManager::TryResumeMapBGM();
    Safeguard::EnsureLivingPlayerParty(&save, false);
    // Only when this battle brought the number down from two or more; otherwise the same warning
    // would come back after each fight.
    if (standingBefore_ > 1) WarnAboutLastOneStanding(save);
    OnExitingBattle();
    // Compares party and boxes together, so moving somebody between them changes nothing, while
    // going from 16 to 17 does.
    if (CountFriends(save) > friendsBefore_) map_.Remember();
    // Battles end on black. A screen that the story has covered stays as it is.
    map_.scenes.ComeOutOfTheDark(FadeInSeconds);
    // Anything above zero means that the fader already covers the map, and it is left to whoever
    // put it there. Otherwise it is set to black and faded out, to join on to the battle's black
    // end.
    if (map_.stage->faderLayer->GetColor().a > 0) return;
    map_.stage->faderLayer->SetColor({0, 0, 0, 1});
    map_.fader.Fade(std::nullopt, FadeInSeconds);
}

void BattleHandOff::ExecuteBattleCheckpointLoad(const BattleEnd::Checkpoint& checkpoint, float restoredShare) {
    Party& party = SaveData::current->party;
    DestroyBattle();
    // When the player's own party comes back from being stored, it is restored in full first,
    // whatever share the checkpoint grants.
    if (SaveData::current->GiveOwnPartyBack()) party.RestoreAllUnits(false);
    map_.encounters.isCaptureTutorialSceneActive = false;
    // A share of 1 or more restores everything; 0.5, say, goes to the partial restore.
    restoredShare >= 1 ? party.RestoreAllUnits(false) : party.PartiallyRestoreAllUnits(restoredShare, false);
    // The mark belongs to the map being left. Cleared, it lets the next battle resume only music
    // that was playing when that battle began.
    resumeBGMWhenReturningFromBattle = false;
    AudioManager::Reset();
    map_.stage->faderLayer->SetColor({0, 0, 0, 1});
    // The map stays held while it loads: IsInProgress remains true until OnExitingBattle is called
    // after the load.
    map_.LoadMap(checkpoint.mapID, checkpoint.x, checkpoint.y, "down");
}

void BattleHandOff::OnExitingBattle() {
    // The plain exit has done this already; after a checkpoint's load it is what shows the map
    // again.
    map_.Owner().SetActive(true);
    isInProgress_ = false;
    wildCreature_ = nullptr;
}

void BattleHandOff::DestroyBattle() {
    // The member is emptied before the battle is destroyed, so a second call finds nothing to do.
    if (const Ref<ManagerBattle> battle = std::exchange(battleInstance, nullptr)) battle->Owner().Destroy();
}
