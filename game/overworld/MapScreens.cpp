/*
 * Opens, queues and closes the screens that lie over the map. A request is spawned from its
 * template or viewport, or waits in waiting_ while a live screen with the same id is in open_.
 * Closing takes the entry out of open_ first, then tells the screen, then lets waiting requests
 * in. Screens may also destroy themselves, so open_ can hold dead references and has to be read
 * through Live(). The pause menu stands outside this list, in UIMenu::instance.
 */
#include "game/overworld/MapScreens.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/dialogue/Dialogue.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/ScreensOfMap.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/screen/ViewportLoader.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float SecondsToBrighten = 0.25f;

}  // namespace

bool MapScreens::Open(std::string_view id, const std::string& subject) {
    return OpenOrQueue({Source::Template, std::string(id), subject});
}

bool MapScreens::OpenViewport(std::string_view name, const std::string& subject) {
    return OpenOrQueue({Source::Viewport, std::string(name), subject});
}

// While the hero is away the request is dropped; it does not wait for his return.
void MapScreens::OpenUnlessAway(std::string_view id, const std::string& subject) {
    if (!map_.IsHeroAway()) Open(id, subject);
}

bool MapScreens::OpenOrQueue(Request request) {
    // Dead entries are not found, so a screen that destroyed itself blocks nobody. For a queued
    // request, true means only that it waits.
    if (Find(request.id) == nullptr) return Spawn(request);
    waiting_.push_back(std::move(request));
    return true;
}

bool MapScreens::Spawn(const Request& request) {
    Object* root = request.source == Source::Viewport ? ViewportLoader::Create(request.id)
                                                      : UIPrefabLoader::SpawnObject(request.id);
    if (root == nullptr) return false;
    MapScreen* screen = root->Get<MapScreen>();
    if (screen == nullptr) {
        Log::Error("[ManagerMap] {} is no screen of the map", request.id);
        root->Destroy();
        return false;
    }
    // Listed before Show, since a screen may close at once from there, and Close ignores one that
    // is not in open_.
    open_.push_back({request.id, screen});
    map_.player.Settle();
    if (map_.dialogueManager) map_.dialogueManager->MakeWay();
    Panel::Appear(*root);
    screen->Show(map_, request.subject);
    return true;
}

// What the last map has in common with this one is handed over.
void MapScreens::Prefetch() {
    ReadAhead next;
    if (map_.stage->data != nullptr) ScreensOfMap::Prefetch(*map_.stage->data, next);
    const Inventory& bag = SaveData::current->inventory;
    if (bag.GetQuantity("special-portable-storage") > 0) ScreensOfMap::Prefetch(Storage, next);
    if (bag.GetQuantity("special-portable-warpstone") > 0) ScreensOfMap::Prefetch(Warpstones, next);
    upcoming_ = std::move(next);
}

// --- Closing

bool MapScreens::Forget(const MapScreen& screen) {
    // The result tells whether the screen was still listed. Close relies on it, so closing the
    // same screen twice does nothing the second time.
    return std::erase_if(open_, [&screen](const OpenScreen& open) { return open.screen == &screen; }) > 0;
}

void MapScreens::Close(MapScreen& screen) {
    if (!Forget(screen)) return;
    Panel::Discard(screen.Owner());
    Configuration::UnloadUnusedAssetsIfPossible(false);
    // The entry is already gone, so Closed may open the same template again and gets it directly,
    // ahead of requests that have been waiting for it.
    screen.Closed(MapScreen::CloseReason::Requested);
    OpenWaiting();
}

void MapScreens::CloseFor(MapScreen& screen, const std::function<void()>& openNext) {
    // Closed first, so that a successor with the same id is spawned and not queued behind this
    // one.
    Close(screen);
    openNext();
    // A duration of 0 makes the new top screen stand there at once; MoveLast then puts the old one
    // in front of it to fade out.
    if (MapScreen* next = FindTop()) Panel::Appear(next->Owner(), 0);
    screen.Owner().MoveLast();
}

void MapScreens::CloseForMapLoad() {
    waiting_.clear();
    // A copy, because Forget changes open_ during the walk. Closed may also take other screens
    // along, so each is looked up again before it is told.
    const std::vector<OpenScreen> before = open_;
    for (auto open = before.rbegin(); open != before.rend(); ++open) {
        MapScreen* screen = open->screen.Live();
        if (screen == nullptr || !Forget(*screen)) continue;
        screen->Closed(MapScreen::CloseReason::MapLoad);
        screen->Owner().Destroy();  // its timers must not act on the next map
    }
}

void MapScreens::OpenWaiting() {
    for (;;) {
        // Not just the front one: with the shop open, and a shop and a quest popup waiting, the
        // popup is opened and the second shop stays.
        const auto next = std::ranges::find_if(waiting_, [this](const Request& one) { return !Find(one.id); });
        if (next == waiting_.end()) return;
        // Taken out before Spawn, whose Show may open or close screens and so change waiting_. A
        // request that fails to spawn is dropped, not tried again.
        const Request request = std::move(*next);
        waiting_.erase(next);
        Spawn(request);
    }
}

// --- Who is on top

MapScreen* MapScreens::Find(std::string_view id) const {
    for (auto open = open_.rbegin(); open != open_.rend(); ++open) {
        if (open->id == id && open->screen.Live() != nullptr) return open->screen.Live();
    }
    return nullptr;
}

MapScreen* MapScreens::FindTop() const {
    for (auto open = open_.rbegin(); open != open_.rend(); ++open) {
        if (MapScreen* screen = open->screen.Live()) return screen;
    }
    return nullptr;
}

bool MapScreens::IsStoppingPlaytime() const {
    return std::ranges::any_of(open_, [](const OpenScreen& open) {
        const MapScreen* screen = open.screen.Live();
        return screen != nullptr && screen->StopsPlaytime();
    });
}

bool MapScreens::UpdateControl() {
    MapScreen* screen = FindTop();
    if (screen != nullptr) screen->UpdateControl();
    // The pointer is only compared here, as the screen may have closed itself while it handled the
    // input. The frame still counts as taken.
    return screen != nullptr;
}

void MapScreens::ForgetDestroyed() {
    if (std::erase_if(open_, [](const OpenScreen& open) { return open.screen.Live() == nullptr; }) > 0) OpenWaiting();
}

// --- The pause menu

void MapScreens::CreateMenu() {
    UIMenu::instance = UIPrefabLoader::Spawn<UIMenu>("ui-menu");
    if (!UIMenu::instance) return;
    UIMenu::instance->Owner().SetActive(false);
    UIMenu::instance->Initialize();
}

bool MapScreens::IsMenuOpen() const {
    return UIMenu::instance && UIMenu::instance->IsOpen();
}

void MapScreens::RequestMenuOpen() {
    if (!UIMenu::instance) return;
    map_.HideIndicators();
    map_.player.Settle();
    UIMenu::instance->Show();
    if (map_.dialogueManager) map_.dialogueManager->ClearFaces();
}

// --- Phones

// The shop and the rewards stop accepting boxes when they are closed.
void MapScreens::RequestPremiumShopOpen(const std::string& category) {
    if (!Open(Premium, category)) return;
    SaveData::current->temp_isAcceptingLumoBoxOpeningAnimationEnqueues = true;
    map_.HideIndicators();
    SFX::PlayGenericMenuOpen();
    if (map_.dialogueManager) map_.dialogueManager->ClearFaces();
}

void MapScreens::RequestLumoboxesSceneOpen() {
    if (!Open(Lumoboxes)) return;
    map_.HideIndicators();
    SFX::PlayGenericMenuOpen();
    if (map_.dialogueManager) map_.dialogueManager->ClearFaces();
}

void MapScreens::RequestSwitchFromLumoBoxSceneToPremiumShopScene() {
    if (MapScreen* boxes = Find(Lumoboxes)) CloseFor(*boxes, [this] { RequestPremiumShopOpen(BoxesCategory); });
}

void MapScreens::RequestSwitchFromPremiumShopSceneToLumoBoxScene() {
    if (MapScreen* shop = Find(Premium)) CloseFor(*shop, [this] { RequestLumoboxesSceneOpen(); });
}

bool MapScreens::AskForMobileRating() {
    return Configuration::IsGameplayPlatformMobile() && ServiceMobile::CanAskForRating() && Open(Rating);
}

void MapScreens::OpenRewardsCollection() {
    if (!Configuration::IsGameplayPlatformMobile()) return;
    const SaveData& save = *SaveData::current;
    const bool isLesson = save.mapID == Maps::CaptureTutorial && save.GetSwitch(Switches::CaptureTutorialBegun) &&
                          !save.GetSwitch(Switches::CaptureTutorialDone);
    if (Open(RewardsCollection, isLesson ? RewardsTutorial : ""))
        SaveData::current->temp_isAcceptingLumoBoxOpeningAnimationEnqueues = true;
}

void MapScreens::ShowTutorialRewardsCollection() {
    if (map_._mobileInterface) map_._mobileInterface->ShowTutorialOverlayRewardsCollection();
}

void MapScreens::PopupQuest(int32_t quest, bool giveRewards) {
    const auto* entry = DatabaseQuests::GetEntry(quest);
    if (entry == nullptr) return Log::Error("There is no quest \"{}\"", quest);
    Open(QuestPopup, std::to_string(quest));
    // Given whether the popup came up, waits or has no template: the rewards do not hang on it.
    if (giveRewards) entry->GiveRewardsToPlayer(*SaveData::current);
}

// --- Older screens

void MapScreens::OpenInPlaceOfMap(const char* viewport) {
    constexpr float SecondsToDarken = 0.2f;
    if (map_.IsHeld()) return;
    map_.fader.Fade(Color{0, 0, 0, 1}, SecondsToDarken);
    // Something may have taken hold of the map while it darkened, so IsHeld is asked again. The
    // viewport's name is kept as a bare pointer until then, which suits string literals such as
    // the callers pass.
    Tween::After(map_, SecondsToDarken, [this, viewport] {
        if (map_.IsHeld() || !OpenViewport(viewport)) return map_.fader.Fade(std::nullopt, SecondsToBrighten);
        // The screen may have closed within Show; then it is not found and the map stays on.
        map_.Owner().SetActive(Find(viewport) == nullptr);
    }).SetId(MapStage::OfThisMap);
}

void MapScreens::CloseAndBringMapBack(MapScreen& screen) {
    Close(screen);
    map_.Owner().SetActive(true);
    map_.fader.Fade(std::nullopt, SecondsToBrighten);
}

void MapScreens::OpenRewardsPopup(int32_t quest) {
    if (DatabaseQuests::Exists(quest)) OpenViewport("rewardspopup", std::to_string(quest));
}
