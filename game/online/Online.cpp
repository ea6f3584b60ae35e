/*
 * Ties the online part to the rest of the game. Register makes the component classes known, puts
 * the HTTP transport in place and fills tables of functions, through which other code reaches the
 * helpers here. The work of starting is left to StartServices, which the start-up runs as its
 * Services step. The store is set up there for phones alone, while settings and interrupted
 * restores or purchases are seen to everywhere.
 */
#include "game/online/Online.h"

#include "engine/app/Application.h"
#include "engine/core/Settings.h"
#include "engine/graphics/Screen.h"
#include "game/core/Configuration.h"
#include "game/core/Startup.h"
#include "game/foundation/start/DeveloperTools.h"
#include "game/foundation/start/PhoneAccounts.h"
#include "game/frontend/PhoneServices.h"
#include "game/online/core/LocalStore.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/OnlineSettings.h"
#include "game/online/core/PurchaseLog.h"
#include "game/online/core/RunningGame.h"
#include "game/online/core/SlotRestore.h"
#include "game/online/core/VoucherRedemption.h"
#include "game/online/HttpTransport.h"
#include "game/online/platforms/FsSaveData.h"
#include "game/online/platforms/RewiredNintendoSwitchAdapter.h"
#include "game/online/platforms/ServiceDiscord.h"
#include "game/online/platforms/ServiceEpicGames.h"
#include "game/online/platforms/ServiceSteam.h"
#include "game/online/platforms/ServiceXboxOne.h"
#include "game/online/screens/UILumoboxes.h"
#include "game/online/screens/UIMobileAccount.h"
#include "game/online/screens/UIMobileCloud.h"
#include "game/online/screens/UIPremium.h"
#include "game/online/screens/UIRating.h"
#include "game/online/screens/UIRewardsCollection.h"
#include "game/online/screens/UIShortcutCloud.h"
#include "game/online/screens/UIVoucher.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/FreeBoxSeeds.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// The test below lets this many openings pass, so the fifteenth is the first that may bring the
// question.
constexpr int32_t OpeningsBeforeRating = 14;

// Unless the player is in the shop, or the hero merely walks about with his own party: a save made in a battle, a scene
// or a menu could not be played on.
bool MustPurchasesWait() {
    const ManagerMap* map = ManagerMap::instance.Live();
    // With no live map or no save loaded, nothing can tell that the moment is right, so the answer
    // is to wait.
    if (map == nullptr || SaveData::current == nullptr || SaveData::current->storedParty) return true;
    // An open shop is enough by itself, even when the map is not quiet.
    return map->screens.Find(MapScreens::Premium) == nullptr && !map->IsQuiet();
}

void StartServices() {
    const Options& options = Application::GetOptions();
    // Comes first, because BackendClient refuses every request while the account address is empty.
    OnlineSettings::Read(options.service);
    FreeBoxSeeds::deviceIdentifier = Screen::DeviceId();
    // This and the next call finish what an earlier run left half done. They stand above the
    // return for other platforms, so they run on all of them.
    SlotRestore::UndoInterrupted();
    PurchaseLog::SettleInterrupted();
    if (!Configuration::IsGameplayPlatformMobile()) return;
    // An option that names no mode of the store falls back to Sell.
    const LocalStore::Mode mode = LocalStore::ModeNamed(options.store).value_or(LocalStore::Mode::Sell);
    PremiumStore::Initialize(std::make_unique<LocalStore>(mode));
    if (Configuration::PLATFORM == "mobile-android" && BackendClient::IsClientLoggedIn())
        MobileAccounts::RetrievePlayFabAccountInfo(nullptr);
}

// Not part of StartServices: it waits until the phone's account code calls it through its link.
void SetUpAccounts() {
    MobileAccounts::SetupMobileGameCenterAuthenticationHandler();
    MobileAccounts::SetupMobileAppDelegates();
}

void FollowDebuggerSetting() {
    // Closes first in either case, so the menu ends up as the setting says however often this is
    // called.
    DeveloperTools::link->closeMenu();
    if (Settings::GetBool("debugger")) DeveloperTools::link->openMenu();
}

ServiceMobile::ProductTexts TextsOfProduct(std::string_view code) {
    return {PremiumStore::GetLocalizedProductName(code), PremiumStore::GetLocalizedProductDescription(code),
            PremiumStore::GetLocalizedProductPriceString(code)};
}

Object* CreateCloudShortcut(Object& screen, std::function<void()> pressed) {
    auto* shortcut = UIPrefabLoader::Spawn<UIShortcutCloud>("ui-shortcut-cloud", &screen);
    // The caller gets null when the prefab cannot be made, and then pressed is dropped.
    if (shortcut == nullptr) return nullptr;
    shortcut->Show(std::move(pressed));
    return &shortcut->Owner();
}

// Returns the prompt, or null when there is none to wait for. In that case closed is never called,
// so the caller has to go on by itself.
MapScreen* ConsiderRating(Object& screen, std::function<void()> closed) {
    // Reported before the tests, so that openings without a question are reported too.
    ServiceMobile::ReportUIDataBoot();
    if (!ServiceMobile::CanAskForRating() || ServiceMobile::HasAskedRatingUIData() ||
        ServiceMobile::GetTimesBootedUIData() <= OpeningsBeforeRating) {
        return nullptr;
    }
    // Noted before the prompt is made, so the player is not asked a second time even if the prefab
    // fails to load.
    ServiceMobile::ReportAskedRatingUIData();
    auto* prompt = UIPrefabLoader::Spawn<UIRating>(MapScreens::Rating, &screen);
    if (prompt != nullptr) prompt->Show(std::move(closed));
    return prompt;
}

void RegisterClasses() {
    // The strings are the names by which layouts ask for these classes, so renaming a class must
    // not change its string.
    ComponentClass::Register<UIPremium>("UIPremium");
    ComponentClass::Register<UILumoboxes>("UILumoboxes");
    ComponentClass::Register<UIRewardsCollection>("UIRewardsCollection");
    ComponentClass::Register<UIRating>("UIRating");
    ComponentClass::Register<UIVoucher>("UIVoucher");
    ComponentClass::Register<UIMobileAccount>("UIMobileAccount");
    ComponentClass::Register<UIPlayFabAuthenticator>("UIPlayFabAuthenticator");
    ComponentClass::Register<UIMobileCloud>("UIMobileCloud");
    ComponentClass::Register<UIShortcutCloud>("UIShortcutCloud");
    ComponentClass::Register<WidgetStorySides>("WidgetStorySides");

    // The services of other platforms are registered without a condition, so a layout that names
    // one finds its class on any platform.
    ComponentClass::Register<ServiceSteam>("ServiceSteam");
    ComponentClass::Register<ServiceXboxOne>("ServiceXboxOne");
    ComponentClass::Register<ServiceDiscord>("ServiceDiscord");
    ComponentClass::Register<ServiceEpicGames>("ServiceEpicGames");
    ComponentClass::Register<FsSaveData>("FsSaveData");
    ComponentClass::Register<RewiredNintendoSwitchAdapter>("RewiredNintendoSwitchAdapter");
}

}  // namespace

void Online::Register() {
    RegisterClasses();
    // Must be in place before the first request, since BackendClient answers with an error while
    // there is no transport.
    WebTransport::current = std::make_unique<HttpTransport>();
    RunningGame::link.Fill({.mustPurchasesWait = MustPurchasesWait, .followDebuggerSetting = FollowDebuggerSetting});
    ServiceMobile::store.Fill({.textsOf = TextsOfProduct});
    PurchaseLog::FollowSlots();

    // Only noted down here. The function needs the application's options, which it reads when the
    // step runs.
    Startup::Add(Startup::Step::Services, "", StartServices);
    // The second entry looks up SaveData::current at each call, so purchases go to the save loaded
    // then and not to the one at registration.
    PhoneAccounts::link.Fill({
        .setUp = SetUpAccounts,
        .creditPendingPurchases = [] { PurchaseLog::CreditPendingPremiumPurchases(SaveData::current); },
    });
    // Lets the title screen's code use the cloud shortcut and the rating prompt without knowing
    // their classes.
    PhoneServices::link.Fill({.createCloudShortcut = CreateCloudShortcut, .considerRating = ConsiderRating});
}
