#include "Boot.h"

#include "Application.h"
#include "AssetPackDelivery.h"
#include "BootScreens.h"
#include "Configuration.h"
#include "DevTools.h"
#include "EffectStage.h"
#include "Gallery.h"
#include "GameLayouts.h"
#include "GameStrings.h"
#include "Log.h"
#include "ManagerInput.h"
#include "SaveData.h"
#include "Screen.h"
#include "ServiceResources.h"
#include "Showcase.h"
#include "Time.h"
#include "UIPrefabLoader.h"
#include "Window.h"
#include "World.h"

namespace {

constexpr const char* Preloader = "ScenePreloader";
constexpr int32_t CountOfSlots = 4;

// On Android phones the packs are fetched first; elsewhere they are there, and the makers introduce themselves.
std::string FirstScene() {
    if (Configuration::PLATFORM != "mobile-android") return "SceneSplash";
    return GameLayouts::HasScene(Preloader) ? Preloader : "SceneInitialization";
}

bool BuildScene(std::string_view name) {
    if (name == "gallery") return Gallery::Build();
    if (EffectStage::Build(name) || DevTools::BuildScene(name)) return true;
    return GameLayouts::HasScene(name) ? GameLayouts::BuildScene(name) : Showcase::BuildScene(name);
}

// A new game takes the first free slot, and the developers' own when there is none.
std::shared_ptr<SaveData> MakeGame() {
    int32_t slot = 1;
    while (slot <= CountOfSlots && SaveData::DoesSaveDataExist(slot)) ++slot;
    auto save = std::make_shared<SaveData>(slot <= CountOfSlots ? slot : 0);
    if (const auto* language = GameStrings::GetCurrentLanguage()) save->languageID = language->id;
    return save;
}

// What the command line has asked for; the title when there is no such game.
bool EnterGame() {
    const Options& options = Application::GetOptions();
    auto save = options.newGame || options.loadSlot == 0 ? MakeGame() : SaveData::RetrieveSaveData(options.loadSlot);
    if (save == nullptr || save->HasErrors()) {
        Log::Error("[Boot] There is no game in slot {} that could be played", options.loadSlot);
        return false;
    }
    SaveData::current = std::move(save);
    if (DevTools::IsOverlay(options.show)) UIPrefabLoader::SpawnObject(options.show);
    if (Configuration::IsGameplayPlatformMobile()) BootScreens::Call(BootScreens::creditPendingPremiumPurchases);
    World::Load("SceneMap");
    return true;
}

AssetPackDelivery::Mode ModeOf(Options::Delivery delivery) {
    switch (delivery) {
        case Options::Delivery::Ready:
            return AssetPackDelivery::Mode::Ready;
        case Options::Delivery::Slow:
            return AssetPackDelivery::Mode::Slow;
        case Options::Delivery::Wifi:
            return AssetPackDelivery::Mode::Wifi;
        case Options::Delivery::Fail:
            return AssetPackDelivery::Mode::Fail;
    }
    return AssetPackDelivery::Mode::Ready;
}

}  // namespace

void Boot::ChooseEdition(const Options& options) {
    if (!options.edition.empty()) Configuration::PLATFORM = options.edition;
    AssetPackDelivery::SetMode(ModeOf(options.delivery));
    Time::SetTargetRate(Configuration::GetDesiredFrameRate());
}

bool Boot::EnterFirstScene(const Options& options) {
    ManagerInput::Initialize();
    World::SetSceneBuilder(BuildScene);
    std::string first = options.show.empty() ? FirstScene() : options.show;
    if (options.newGame || options.loadSlot > 0 || DevTools::IsOverlay(options.show)) {
        BootScreens::enterGame = EnterGame;
        first = "SceneInitialization";
    }
    if (first != Preloader) ServiceResources::MountFolder();
    if (options.show.empty() && !GameLayouts::HasScene(first)) {
        Window::ShowProblem("This game is damaged. Please install it again. Your stories are safe.");
        Screen::Quit();
        return false;
    }
    World::Load(first);
    return true;
}
