/*
 * Leads from the options to the first scene. ChooseEdition settles the platform, the delivery of
 * packs and the frame rate; it has to run first, because EnterFirstScene picks the scene by that
 * platform. EnterFirstScene then sets the scene builder, makes its checks and loads a scene, and
 * both return false when the start has to stop. A game that the options ask for is not entered
 * here but left to BootScreens as a callback.
 */
#include "game/Boot.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "engine/app/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/gallery/Gallery.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/scene/World.h"
#include "game/core/AssetPackDelivery.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/ServiceResources.h"
#include "game/devtools/DevTools.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/start/BootScreens.h"
#include "game/foundation/start/FullscreenSetting.h"
#include "game/foundation/start/PhoneAccounts.h"
#include "game/frontend/UIContentProblem.h"
#include "game/frontend/UIOpenAlready.h"
#include "game/save/format/EditionSettings.h"
#include "game/save/SaveData.h"
#include "game/showcase/EffectStage.h"
#include "game/showcase/Exhibits.h"
#include "game/showcase/Showcase.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* Preloader = "ScenePreloader";
constexpr int32_t CountOfSlots = 4;
constexpr std::string_view Editions[] = {"mobile-android", "mobile-ios",       "standalone-win", "standalone-osx",
                                         "console-ps4",    "console-xbox-one", "console-switch"};

// On Android phones the packs are fetched first; elsewhere they are there, and the makers introduce themselves.
std::string FirstScene() {
    if (Configuration::PLATFORM != "mobile-android") return "SceneSplash";
    return GameLayouts::HasScene(Preloader) ? Preloader : "SceneInitialization";
}

// The first scene has to be there, and all others have to be as they were made.
bool IsWhole(std::string_view first) {
    const auto base = ServiceResources::BasePack();
    // Without a base pack there is nothing to look through for damage, and the presence of the
    // first scene is enough.
    return GameLayouts::HasScene(first) && (base == nullptr || GameLayouts::FindDamaged(*base, "scenes/").empty());
}

// The order decides who gets a name: what the effect stage or the developers' tools build hides a
// layout of the same name. The showcase gets only names without a layout, and is not tried when a
// layout fails to build.
bool BuildScene(std::string_view name) {
    if (name == "gallery") return Gallery::Build();
    if (EffectStage::Build(name) || DevTools::BuildScene(name)) return true;
    return GameLayouts::HasScene(name) ? GameLayouts::BuildScene(name) : Showcase::BuildScene(name);
}

// A new game takes the first free slot, and the developers' own when there is none.
std::shared_ptr<SaveData> MakeGame() {
    // With slots 1 and 2 taken this stops at 3. With all four taken it stops at 5, which is past
    // the last, and the save gets slot 0.
    int32_t slot = 1;
    while (slot <= CountOfSlots && SaveData::DoesSaveDataExist(slot)) ++slot;
    auto save = std::make_shared<SaveData>(slot <= CountOfSlots ? slot : 0);
    if (const auto* language = GameStrings::GetCurrentLanguage()) save->languageID = language->id;
    return save;
}

// What the command line has asked for; the title when there is no such game or something has to be said first.
bool EnterGame() {
    if (UIContentProblem::IsThere()) return false;
    const Options& options = Application::GetOptions();
    // A new game wins over a slot. Slot 0 means that none was asked for, so an overlay that is
    // shown by itself gets a new game as well.
    auto save = options.newGame || options.loadSlot == 0 ? MakeGame() : SaveData::RetrieveSaveData(options.loadSlot);
    if (save == nullptr || save->HasErrors()) {
        Log::Error("[Boot] There is no game in slot {} that could be played", options.loadSlot);
        return false;
    }
    // The move empties the local pointer; from here on the game is reached through
    // SaveData::current.
    SaveData::current = std::move(save);
    if (DevTools::IsOverlay(options.show)) UIPrefabLoader::SpawnObject(options.show);
    PhoneAccounts::link->creditPendingPurchases();
    World::Load("SceneMap");
    return true;
}

AssetPackDelivery::Mode ModeOf(Options::Delivery delivery) {
    // Without a default, compilers can warn when a new delivery has no case here. A value outside
    // the enumeration ends up as Ready.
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

// A game that nobody sees would go on for ever.
bool HasPlayer(const Options& options, std::string_view first) {
    // For an overlay, first has already been replaced by the initialization scene and differs from
    // what was asked for, so it does not count as a picture and needs a display or a script.
    const bool isPicture = first == options.show && !Exhibits::IsPage(first);
    if (isPicture || options.IsScripted() || Window::HasDisplay()) return true;
    Log::Error("[Boot] There is no display here to play on");
    return false;
}

}  // namespace

bool Boot::ChooseEdition(const Options& options) {
    if (!options.edition.empty()) Configuration::PLATFORM = options.edition;
    // This comes after the option is applied, so it also tests a platform that was set beforehand
    // when no edition is given.
    if (std::ranges::find(Editions, Configuration::PLATFORM) == std::end(Editions)) {
        fmt::print(stderr, "There is no edition {}. These are known:\n  {}\n", options.edition,
                   fmt::join(Editions, "\n  "));
        return false;
    }
    AssetPackDelivery::SetMode(ModeOf(options.delivery));
    Time::SetTargetRate(Configuration::GetDesiredFrameRate());
    return true;
}

bool Boot::EnterFirstScene(const Options& options) {
    const bool isOpenAlready = !EditionSettings::Choose();
    ManagerInput::Initialize();
    // Has to be set before either of the loads below, as the scenes are built through it.
    World::SetSceneBuilder(BuildScene);
    if (isOpenAlready) {
        ServiceResources::MountFolder();
        World::Load(UIOpenAlready::Scene);
        return true;
    }
    // A size that was asked for is that of a window.
    if (Configuration::IsSystemPlatformStandalone() && options.width == 0) FullscreenSetting::Restore();
    std::string first = options.show.empty() ? FirstScene() : options.show;
    // Each of these needs a game to be entered, so the start goes through initialization whatever
    // was to be shown. EnterGame reads the options again and spawns the overlay itself.
    if (options.newGame || options.loadSlot > 0 || DevTools::IsOverlay(options.show)) {
        BootScreens::enterGame = EnterGame;
        first = "SceneInitialization";
    }
    // Under the preloader the packs are still to be fetched, so the folder is not mounted here.
    if (first != Preloader) ServiceResources::MountFolder();
    // Asks for the name in the options and not for first, so that an overlay's name is checked
    // too.
    if (!options.show.empty() && !Exhibits::Know(options.show)) {
        Screen::Quit();
        return false;
    }
    if (!HasPlayer(options, first)) {
        Screen::Quit();
        return false;
    }
    // A scene asked for by name is exempt: it may come from another builder and have no layout,
    // which IsWhole would take for damage.
    if (options.show.empty() && !IsWhole(first)) {
        Application::TellProblem("This game is damaged. Please install it again. Your stories are safe.");
        Screen::Quit();
        return false;
    }
    World::Load(first);
    return true;
}
