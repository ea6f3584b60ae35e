/*
 * Runs the overworld scene: sets it up, sends the hero from map to map, and gives each part its
 * turn in a frame. Update goes from the strongest claim to the weakest, and the end of the story,
 * loading, screens and whatever else holds the map each end the frame early. Pressed buttons
 * become a wish that waits until the hero has finished his step. FollowMovements then brings
 * camera, picture and signs after him at the end of the frame. LoadMap and warps both go through
 * GoTo, which clears away what belongs to the old map.
 */
#include "game/overworld/ManagerMap.h"

#include "engine/core/Time.h"
#include "engine/graphics/Window.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseMaps.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/start/DeveloperTools.h"
#include "game/overworld/dialogue/UINotifications.h"
#include "game/overworld/ManagerPostProcessing.h"
#include "game/overworld/MapDeveloperHooks.h"
#include "game/save/Achievements.h"
#include "game/save/format/OwnRules.h"
#include "game/save/format/Safeguard.h"
#include "game/save/SaveData.h"
#include "game/save/VariableKeys.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float SecondsBetweenLooks = 0.5f;
constexpr int32_t SecondsUntilRemembered = 300;
constexpr float SecondsUntilLoadingShows = 0.6f;  // usually the map is there before
constexpr int32_t LockedGameLine = 154;
constexpr int32_t LostChallengeLine = 157;
constexpr float SecondsToRead = 7;
constexpr Vec2 OverHisHead{0, 104}, BesideHisHead{30, 70};

void Show(const Ref<Object>& sign, bool isShown) {
    // Several signs are declared optional, so a scene may lack them.
    if (sign) Panel::Show(*sign, isShown);
}

// Under permadeath, whoever loses a whole team loses the rule with it.
void TellAboutLostChallenge(SaveData& save) {
    if (save.GetVariable(VariableKeys::LostChallenge) <= 0) return;
    // Put back to 0 at once, or the next look half a second later would tell it again.
    save.SetVariable(VariableKeys::LostChallenge, 0);
    UINotifications::Add({GameStrings::Get("ui-patch-112/custom", LostChallengeLine), SecondsToRead, "info"});
}

void UpdateNotifications() {
    if (UINotifications::instance) UINotifications::instance->UpdateControl();
}

}  // namespace

Ref<ManagerMap> ManagerMap::instance;

void ManagerMap::Declare(Fields<ManagerMap>& fields) {
    fields("stage", &ManagerMap::stage);
    fields("joystickLayer", &ManagerMap::joystickLayer);
    fields("actionButton", &ManagerMap::actionButton);
    fields("actionButtonAside", &ManagerMap::actionButtonAside);
    fields("menuHint", &ManagerMap::menuHint).Optional();
    fields("containerUICanvas", &ManagerMap::containerUICanvas);
    fields("indicatorPermadeath", &ManagerMap::indicatorPermadeath).Optional();
    fields("indicatorBeta", &ManagerMap::indicatorBeta).Optional();
    fields("indicatorCaptureAvailableCM", &ManagerMap::indicatorCaptureAvailableCM).Optional();
    fields("_loadingCanvas", &ManagerMap::_loadingCanvas);
}

void ManagerMap::Created() {
    instance = this;
    // Set before the first frame, so that Update gets no further than the loading sign while there
    // is no map to play on.
    IsBusyLoadingMap = true;
    ManagerPostProcessing::Setup(*stage->mainVirtualCamera);
}

void ManagerMap::Started() {
    SaveData* save = SaveData::current.get();
    // Everything below uses save without asking again, so a missing or faulty game has to leave
    // for the title first.
    if (save == nullptr || save->HasErrors()) {
        Log::Error("[ManagerMap] There is no game to be played");
        return World::Load("SceneTitle");
    }
    // The script that lent a party has ended with the scene in which it ran.
    save->GiveOwnPartyBack();
    screens.CreateMenu();
    dialogueManager = UIPrefabLoader::Spawn<Dialogue>("ui-dialogue", containerUICanvas.Get());
    UIPrefabLoader::Spawn<UINotifications>("ui-notifications", containerUICanvas.Get());
    // Elsewhere _mobileInterface stays empty, which is why its users test it first.
    if (Configuration::IsGameplayPlatformMobile())
        _mobileInterface =
            UIPrefabLoader::Spawn<UITouchInterfaceMobile>("ui-touch-interface-mobile", containerUICanvas.Get());
    // This may start before there is a map, since the routine passes over frames without a hero.
    Start([this] { return FollowMovements(); });
    LoadMap(save->mapID, save->playerX, save->playerY, save->playerDirection);
    Safeguard::DeepAnalyzeAllUnitsForReportingSeenAndOwned(save);
    save->achievements.CheckForAllAchievements();
}

void ManagerMap::LoadMap(int32_t mapID, int32_t playerX, int32_t playerY, const std::string& playerDirection) {
    GoTo({mapID, playerX, playerY, playerDirection});
}

void ManagerMap::GoTo(MapLoader::Request request) {
    // A warp still waiting in the dark would otherwise lead away from the map that is requested
    // now.
    warp_.Kill();
    arrival_.Kill();
    if (Configuration::IsGameplayPlatformMobile())
        SaveData::current->temp_isAcceptingLumoBoxOpeningAnimationEnqueues = false;
    // A button pressed on the old map must not take effect on the new one.
    ForgetWish();
    screens.CloseForMapLoad();
    // Screens and events are ended before the loader gets the request, so that neither goes on
    // with people of the old map.
    events.Drop();
    loader_.Load(std::move(request));
}

void ManagerMap::WarpTriggered(const DatabaseWarpstones::Location& destination) {
    constexpr float UntilDark = 0.5f, DarkSeconds = 1, InTheDark = 0.5f;
    if (MapScreen* warpstones = screens.Find(MapScreens::Warpstones)) screens.WarpRequestsClose(*warpstones);
    events.Drop();
    if (dialogueManager) dialogueManager->targetMiniPortraitFile.clear();
    SFX::Play("teleport-out");
    for (const int32_t traveller : {Entity::Player, Entity::Pet}) worldEffects.VanishEntity(traveller, 1, {});
    // The map is requested 0.5 + 1 + 0.5 = 2 seconds after the call. Only the address of
    // destination is kept for that, so the location has to live until then. A GoTo from elsewhere
    // in the meantime kills the sequence.
    warp_ = Sequence(*this)
                .Wait(UntilDark)
                .Call([this] {
                    fader.Fade(Color{0, 0, 0, 1}, DarkSeconds);
                })
                .Wait(DarkSeconds + InTheDark)
                .Call([this, to = &destination] {
                    GoTo({.mapID = to->mapID, .x = to->x, .y = to->y, .direction = "down", .isWarp = true});
                });
}

// Nobody walks before he can be seen.
void ManagerMap::ArriveByWarpstone() {
    worldEffects.SpawnEntity(Entity::Player, 1, {}, MapWorldEffects::Through::Warpstone);
    worldEffects.ShowSoon(Entity::Pet);
    SFX::Play("teleport-in");
    // The action is empty because only the running time matters: UpdateWhatHolds asks for it and
    // lets events go on while the hero is still appearing.
    arrival_ = Tween::After(*this, MapWorldEffects::SecondsUntilSeen, [] {});
}

void ManagerMap::PlayOwnMusic(MusicCause cause) {
    const SaveData& save = *SaveData::current;
    const DatabaseMaps::Entry& map = DatabaseMaps::GetMap(save.mapID);
    // The last place's music comes back, should its script have faded it out.
    if (map.autobgm.empty() && cause == MusicCause::Arrival) return AudioManager::RefreshVolumeBGM();
    std::string track = map.autobgm;
    for (const auto& other : map.smartAutoBGMs) {
        // There is no break, so the last active entry wins: if the first and the third of three
        // are active, the third one's track is played.
        if (!other.file.empty() && other.IsActive(save)) track = other.file;
    }
    // With no track found, the music is left as it is.
    if (!track.empty()) AudioManager::PlayMapBGM(track);
}

// --- A frame of the overworld

void ManagerMap::Update() {
    // This stands before all the early returns, so that the hint also disappears when a map loads
    // or the story ends.
    Show(menuHint, IsQuiet());
    // The end of the story comes before loading and screens, and while it has control nothing else
    // in the frame moves.
    if (endOfStory_.UpdateControl()) return;
    if (IsBusyLoadingMap) return UpdateLoadingSign();
    screens.ForgetDestroyed();
    // A screen that stops the playtime ends the frame here, before UpdatePlaytimeSeconds. Other
    // screens get their turn in UpdateWhatHolds, after the clock has run.
    if (screens.IsStoppingPlaytime() && screens.UpdateControl()) return;
    if (SaveData::current->custom.IsThisSaveFileLockedDueToPermadeath())
        return EndStory(GameStrings::Get("ui-patch-112/custom", LockedGameLine));
    UpdateIndicators();
    UpdatePlaytimeSeconds();
    RememberWhenPutAway();
    // Signs, clock and the look at the window come before this line, so they go on while the map
    // is held. Movement, events and encounters come after it and stand still.
    if (UpdateWhatHolds()) return;
    events.UpdateEventExecution(Time::Delta());
    // The automata pause while there is something to read.
    if (!events.IsReading()) automata.Update();
    // Asked a second time because an event may just have sent the hero to another map. The steps
    // below would still work on the old one.
    if (IsBusyLoadingMap) return;
    player.UpdatePlayerMovement();
    UpdatePlayerInput();
    HideTouchInterface();
    UpdateNotifications();
    encounters.UpdateEncounterDistribution();
    pet.UpdatePet();
    UpdateActionButtonVisibility();
    MapDeveloperHooks::current->Update(*this);
}

// The picture follows once everybody has moved; otherwise the hero would tremble in it, and whoever comes out from
// behind him would flash up in front.
Routine ManagerMap::FollowMovements() {
    for (;;) {
        // Waiting comes first, so that the movements made in Update are done before anything is
        // placed by them. The continue below also returns to this wait.
        co_await EndOfFrame();
        // Depths are sorted even without a hero, but only when somebody has asked for it.
        if (entities.needEntityDepthUpdate) entities.UpdateEntityDepths();
        const Entity* hero = player.Hero();
        if (hero == nullptr) continue;
        camera.UpdatePlayerCamera();
        camera.MakeRoomFor(events.Speaker());
        camera.MakeRoomForWords(events.IsReading(), events.Speaker());
        camera.UpdateDarkness();
        picture.Update();
        // Both signs are moved whether shown or not, so that the one that is switched on already
        // has its place.
        actionButton->Rect().SetPosition(hero->Rect().Position() + OverHisHead);
        actionButtonAside->Rect().SetPosition(hero->Rect().Position() + BesideHisHead);
    }
}

bool ManagerMap::IsHeld() const {
    return IsHeroAway() || powers.IsHoldingMap() || screens.IsHoldingMap() || scenes.IsHoldingMap() ||
           screens.IsMenuOpen() || DeveloperTools::link->isMenuOpen() ||
           (_mobileInterface && _mobileInterface->IsShowingTutorialOverlayRewardsCollection());
}

bool ManagerMap::IsQuiet() const {
    // This asks for more than not being held: a running event or an open text leaves the map
    // unheld but not quiet.
    return !IsBusyLoadingMap && !endOfStory_.IsOpen() && !IsHeld() && !events.IsRunning() && !events.IsReading();
}

// True when the rest of the map has to stand still.
bool ManagerMap::UpdateWhatHolds() {
    if (!IsHeld()) return false;
    // Dropped, or a press from before would be fulfilled as soon as a screen closes.
    wish_ = Wish::Nothing;
    // While the hero is away no action is possible, so this call takes the signs and the touch
    // button off.
    if (IsHeroAway()) UpdateActionButtonVisibility();
    // Update ends after this method, so events that have to go on during an arrival get their time
    // here.
    if (arrival_.IsRunning()) events.UpdateEventExecution(Time::Delta());
    // Screens have the first claim on the input. The lesson is looked at only when none of them
    // took it, and neither while the hero is away.
    if (!IsHeroAway() && !screens.UpdateControl()) UpdateTouchLesson();
    return true;
}

void ManagerMap::UpdateTouchLesson() {
    if (!_mobileInterface || !_mobileInterface->IsShowingTutorialOverlayRewardsCollection()) return;
    if (!_mobileInterface->CheckTriggerRewardsCollection()) return;
    // The lesson itself holds the map, as IsHeld shows, so it is closed before the collection
    // opens.
    _mobileInterface->CloseTutorialsOverlay();
    screens.OpenRewardsCollection();
}

void ManagerMap::UpdateLoadingSign() {
    // Time adds up only while a map loads. A call at any other moment sets it to 0, and since 0 is
    // not above 0.6 the canvas goes off in the same call.
    loadingTimer_ = IsBusyLoadingMap ? loadingTimer_ + Time::Delta() : 0;
    _loadingCanvas->SetActive(loadingTimer_ > SecondsUntilLoadingShows);
}

void ManagerMap::UpdatePlaytimeSeconds() {
    // What follows runs once per tick of the clock and not once per frame.
    if (!playtimeClock_.Tick()) return;
    // An open menu stops the luring, while the count below goes on.
    if (!screens.IsMenuOpen()) SaveData::current->luring.Tick(1);
    // Whoever waits for a rare visitor stays on one map for long.
    if (++secondsSinceRemembered_ < SecondsUntilRemembered) return;
    // The count is raised before it is compared: 299 still returns above, and the 300th tick
    // arrives here and starts anew.
    secondsSinceRemembered_ = 0;
    Remember();
}

// Phones end a game that is out of sight without a word.
void ManagerMap::RememberWhenPutAway() {
    // exchange gives the state of the last frame. Only the change from visible to minimized saves;
    // frames spent out of sight do not save again.
    const bool wasPutAway = std::exchange(isPutAway_, Window::IsMinimized());
    if (isPutAway_ && !wasPutAway && Configuration::IsGameplayPlatformMobile()) Remember();
}

// --- Buttons

ManagerMap::Wish ManagerMap::ReadButtons() const {
    const UITouchInterfaceMobile* touch = _mobileInterface.Live();
    // The order is the rank: with action and menu pressed in the same frame, only the action
    // counts.
    if (ManagerInput::ACTION_JUST_PRESSED() || (touch && touch->CheckTriggerAction())) return Wish::Act;
    if (ManagerInput::MENU_JUST_PRESSED() || (touch && touch->CheckTriggerMenu())) return Wish::Menu;
    if (touch && touch->CheckTriggerShop()) return Wish::Shop;
    if (touch && touch->CheckTriggerBoxes()) return Wish::Boxes;
    if (touch && touch->CheckTriggerRewardsCollection()) return Wish::Rewards;
    return Wish::Nothing;
}

// What is pressed between two tiles counts on the next one.
void ManagerMap::UpdatePlayerInput() {
    // A step against a door may have led to another map in this very frame.
    if (!player.CanAct() || Configuration::DEBUG_POSTPROCESSING_MODE) return ForgetWish();
    // A frame without a press keeps the wish, and a later press replaces it. If Act and then Menu
    // are pressed during one step, Menu alone is fulfilled at its end.
    if (const Wish pressed = ReadButtons(); pressed != Wish::Nothing) wish_ = pressed;
    if (!player.IsPlayerEntityCurrentlyPerfomingAMovementAction()) FulfilWish();
}

// Not while somebody speaks or acts.
void ManagerMap::HideTouchInterface() {
    if (_mobileInterface && events.IsRunning() && !_mobileInterface->IsShowingTutorialOverlayRewardsCollection())
        _mobileInterface->ResetState();
}

void ManagerMap::Fulfil(Wish wish) {
    switch (wish) {
        case Wish::Nothing:
            return;
        case Wish::Act:
            return events.ActionButtonPressed();
        case Wish::Menu:
            return screens.RequestMenuOpen();
        case Wish::Shop:
            return screens.RequestPremiumShopOpen();
        case Wish::Boxes:
            return screens.RequestLumoboxesSceneOpen();
        case Wish::Rewards:
            return screens.OpenRewardsCollection();
    }
}

bool ManagerMap::HasRoomForSignOver(const Entity& hero) const {
    // The pivot offset and the height of the sign are added to the hero's place. With him at 500
    // and a sign 40 high, its end is 500 + 104 + 40 = 644, which does not fit a picture that ends
    // at 640.
    const float end = hero.Rect().WorldPosition().y + OverHisHead.y + actionButton->Rect().Size().y;
    return end <= stage->mainVirtualCamera->Shown().max.y;
}

bool ManagerMap::HasRoomForSignBeside(const Entity& hero) const {
    // A note on a door has none, and isn't in the way either.
    const auto isFaceAt = [this](int32_t x, int32_t y) {
        return std::ranges::any_of(entities.GetActiveEventsAt(x, y), [](const Entity* it) {
            return it->HasBodyAnimation() && it->bodyVisible && it->eventCollision;
        });
    };
    // For a hero at (4, 7), somebody at (5, 7) forbids the place beside him while (4, 8) is free.
    // If both are taken, only the room in the picture decides.
    if (isFaceAt(hero.x + 1, hero.y) && !isFaceAt(hero.x, hero.y + 1)) return false;
    const float end = hero.Rect().WorldPosition().x + BesideHisHead.x + actionButtonAside->Rect().Size().x;
    return end <= stage->mainVirtualCamera->Shown().max.x;
}

// A sign tells that there is something to do: over the hero, or beside him when it would hide the face of whoever
// stands above him or leave the picture, unless the picture ends there, too, or somebody has his face there while
// nobody stands above. On phones the touch button tells it.
void ManagerMap::UpdateActionButtonVisibility() {
    const bool isSprinting = _mobileInterface && _mobileInterface->CheckHoldingSprint();
    // Sprinting takes the offer away, even when there is something to act on.
    const bool isPossible = !IsHeroAway() && events.CheckForActionableEvents() && !isSprinting;
    if (_mobileInterface) isPossible ? _mobileInterface->ShowActionButton() : _mobileInterface->HideActionButton();
    const bool isSignWanted = isPossible && !_mobileInterface;
    const Entity* hero = player.Hero();
    // A hero who looks up gets the sign beside him if there is room. If there is none, it goes
    // over his head after all, even when it leaves the picture there.
    const bool isBeside =
        hero != nullptr && (hero->directionName == "up" || !HasRoomForSignOver(*hero)) && HasRoomForSignBeside(*hero);
    Show(actionButton, isSignWanted && !isBeside);
    // Both signs are set on each call, so that changing sides switches the other one off.
    Show(actionButtonAside, isSignWanted && isBeside);
}

// --- What the rules of a custom game show

void ManagerMap::HideIndicators() {
    Show(indicatorPermadeath, false);
    Show(indicatorBeta, false);
}

void ManagerMap::UpdateIndicators() {
    indicatorTimer_ += Time::Delta();
    // The rules are looked at twice a second instead of in every frame, so a sign may lag behind
    // by up to half a second.
    if (indicatorTimer_ < SecondsBetweenLooks) return;
    indicatorTimer_ = 0;
    TellAboutLostChallenge(*SaveData::current);
    UpdatePermadeathIndicator();
    UpdateCaptureAvailableIndicator();
    UpdateBetaIndicator();
}

bool ManagerMap::IsShowingRules() const {
    // Events, texts and held maps hide the signs of the rules, as does a game without custom
    // rules.
    return IsQuiet() && SaveData::current->custom.IsActive();
}

void ManagerMap::UpdatePermadeathIndicator() {
    Show(indicatorPermadeath, IsShowingRules() && SaveData::current->custom.ShouldPermanentlyFaintLumoran());
}

void ManagerMap::UpdateCaptureAvailableIndicator() {
    const SaveData& save = *SaveData::current;
    // The rule alone is not enough: the sign also needs CanUseCapture to agree for the map on
    // which the hero is.
    Show(indicatorCaptureAvailableCM, IsShowingRules() && save.custom.ShouldAllowCaptureOnlyOnFirstMapEncounter() &&
                                          save.custom.CanUseCapture(save.mapID));
}

void ManagerMap::UpdateBetaIndicator() {
    Show(indicatorBeta, IsShowingRules() && Configuration::BETA_BUILD);
}

void ManagerMap::EndStory(const std::string& reason) {
    const auto leave = [] {
        AudioManager::Reset();
        Configuration::UnloadUnusedAssetsIfPossible(false);
        // The rules are read from the current game, so this has to come before the game is let go
        // in the next line.
        OwnRules::Remember(*SaveData::current);
        SaveData::current = nullptr;
        World::Load("SceneTitle");
    };
    // From now on Update returns before UpdateLoadingSign, so nobody else would take the canvas
    // off.
    _loadingCanvas->SetActive(false);
    // Leaving is handed over and not done here, so the game is still there while the reason is
    // being told.
    endOfStory_.Tell(reason, {.leadsTo = leave});
}
