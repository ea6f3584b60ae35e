#include "MapScreens.h"

#include <algorithm>

#include "Configuration.h"
#include "DatabaseQuests.h"
#include "Dialogue.h"
#include "ManagerMap.h"
#include "SaveData.h"
#include "SFX.h"
#include "UIMenu.h"
#include "UIPrefabLoader.h"

namespace {

constexpr double SecondsUntilGone = 1;

// While the first big lesson about them is due, the collected rewards explain themselves.
constexpr int32_t TutorialMap = 12, TutorialBegun = 11, TutorialDone = 12;

}  // namespace

bool MapScreens::Open(std::string_view id, const std::string& subject) {
    if (!UIPrefabLoader::Exists(id)) {
        Log::Info("[ManagerMap] There is no screen {} yet{}{}", id, subject.empty() ? "" : ": ", subject);
        return false;
    }
    if (Find(id) != nullptr) {
        waiting_.push_back({std::string(id), subject});
        return true;
    }
    return Spawn(id, subject);
}

bool MapScreens::Spawn(std::string_view id, const std::string& subject) {
    auto* screen = UIPrefabLoader::Spawn<MapScreen>(id);
    if (screen == nullptr) return false;
    open_.push_back({std::string(id), screen});
    map_.player.Settle();
    screen->Show(map_, subject);
    return true;
}

void MapScreens::Close(MapScreen& screen) {
    const auto found =
        std::ranges::find_if(open_, [&screen](const OpenScreen& open) { return open.screen == &screen; });
    if (found == open_.end()) return;
    const std::string id = found->id;
    open_.erase(found);
    screen.Owner().SetActive(false);
    screen.Owner().DestroyAfter(SecondsUntilGone);
    Configuration::UnloadUnusedAssetsIfPossible(false);

    const auto next = std::ranges::find(waiting_, id, &Waiting::id);
    if (next == waiting_.end()) return;
    const Waiting request = *next;
    waiting_.erase(next);
    Spawn(request.id, request.subject);
}

MapScreen* MapScreens::Find(std::string_view id) const {
    const auto found = std::ranges::find(open_, id, &OpenScreen::id);
    return found == open_.end() ? nullptr : found->screen.Live();
}

MapScreen* MapScreens::FindHolding() const {
    const auto found = std::ranges::find_if(
        open_, [](const OpenScreen& open) { return open.screen.Live() != nullptr && open.screen->IsBlocking(); });
    return found == open_.end() ? nullptr : found->screen.Live();
}

bool MapScreens::IsHoldingMap() const {
    return FindHolding() != nullptr;
}

bool MapScreens::UpdateControl() {
    std::erase_if(open_, [](const OpenScreen& open) { return open.screen.Live() == nullptr; });
    MapScreen* screen = FindHolding();
    if (screen != nullptr) screen->UpdateControl();
    return screen != nullptr;
}

// --- The pause menu

void MapScreens::CreateMenu() {
    if (!UIPrefabLoader::Exists("ui-menu")) return;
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
    if (map_.dialogue) map_.dialogue->ClearFaces();
}

// --- Phones

void MapScreens::RequestPremiumShopOpen(const std::string& category) {
    if (!Open(Premium, category)) return;
    SaveData::current->temp_isAcceptingLumoBoxOpeningAnimationEnqueues = true;
    map_.HideIndicators();
    SFX::PlayGenericMenuOpen();
}

void MapScreens::RequestLumoboxesSceneOpen() {
    if (!Open(Lumoboxes)) return;
    map_.HideIndicators();
    SFX::PlayGenericMenuOpen();
}

void MapScreens::OpenRewardsCollection() {
    if (!Configuration::IsGameplayPlatformMobile()) return;
    const SaveData& save = *SaveData::current;
    const bool isLesson = save.mapID == TutorialMap && save.GetSwitch(TutorialBegun) && !save.GetSwitch(TutorialDone);
    if (Open(RewardsCollection, isLesson ? "tutorial" : ""))
        SaveData::current->temp_isAcceptingLumoBoxOpeningAnimationEnqueues = true;
}

void MapScreens::PopupQuest(int32_t quest, bool giveRewards) {
    const auto* entry = DatabaseQuests::GetEntry(quest);
    if (entry == nullptr) return;
    Open(QuestPopup, std::to_string(quest));
    if (giveRewards) entry->GiveRewardsToPlayer();
}
