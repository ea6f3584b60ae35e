#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/overworld/MapScreen.h"

// The screens over the map: opens them from their templates, holds the map while one is open, and takes them away
// again. One whose template is not there is passed over with an error in the log, and the story goes on.
class MapScreens {
  public:
    explicit MapScreens(ManagerMap& map) : map_(map) {}

    // Names of templates.
    static constexpr const char* Shop = "ui-shop";
    static constexpr const char* Trade = "ui-trade";
    static constexpr const char* Crafting = "ui-crafting";
    static constexpr const char* Storage = "ui-storage";
    static constexpr const char* Warpstones = "ui-warpstones";
    static constexpr const char* StarterSelection = "ui-starter";
    static constexpr const char* NumberGuessing = "ui-number-guessing";
    static constexpr const char* QuestPopup = "ui-quest-popup";
    static constexpr const char* Premium = "ui-premium";
    static constexpr const char* Lumoboxes = "ui-lumoboxes";
    static constexpr const char* RewardsCollection = "ui-rewards-collection";
    static constexpr const char* Rating = "ui-rating";
    static constexpr const char* Learning = "ui-learning";

    // False when there is no such screen. A second one with the same template waits until the first has closed.
    bool Open(std::string_view id, const std::string& subject = "");
    // The same for a screen that is the root of a viewport.
    bool OpenViewport(std::string_view name, const std::string& subject = "");
    // Lets go of the screen, which fades out if it can still be seen, and is destroyed.
    void Close(MapScreen& screen);
    // The same where another screen follows. That one is there at once, below the old one that fades out, or else the
    // map would shine through both.
    void CloseFor(MapScreen& screen, const std::function<void()>& openNext);
    // Closes all, and forgets those that wait.
    void CloseForMapLoad();
    // Once a frame: a screen that has destroyed itself makes room for the one that waits.
    void ForgetDestroyed();

    // When a map has been loaded: has workers decode what its screens show.
    void Prefetch();

    // The newest open one of that name.
    MapScreen* Find(std::string_view id) const;
    // Gives this frame's input to the screen on top. False when there is none.
    bool UpdateControl();
    bool IsHoldingMap() const { return FindTop() != nullptr; }
    bool IsStoppingPlaytime() const;

    // The pause menu.
    void CreateMenu();
    void RequestMenuOpen();
    bool IsMenuOpen() const;

    // Screens of phones
    void RequestPremiumShopOpen(const std::string& category = "");
    void RequestLumoboxesSceneOpen();
    void RequestSwitchFromLumoBoxSceneToPremiumShopScene();
    void RequestSwitchFromPremiumShopSceneToLumoBoxScene();
    void OpenRewardsCollection();
    void ShowTutorialRewardsCollection();
    // False when it isn't asked.
    bool AskForMobileRating();
    // Subjects of the premium shop and of the rewards.
    static constexpr const char* BoxesCategory = "boxes";
    static constexpr const char* RewardsTutorial = "tutorial";

    // Merchants don't open during a battle or a warp.
    void OpenShop(const std::string& shopID) { OpenUnlessAway(Shop, shopID); }
    void OpenTrade(const std::string& tradeID) { OpenUnlessAway(Trade, tradeID); }
    void OpenCrafting(const std::string& crafterID) { OpenUnlessAway(Crafting, crafterID); }
    void OpenStorageMenu() { Open(Storage); }
    void OpenWarpstoneMenu() { Open(Warpstones); }
    void OpenStarterSelectionMenu() { Open(StarterSelection); }
    void OpenNumberGuessingMenu() { Open(NumberGuessing); }
    void PopupQuest(int32_t quest, bool giveRewards);

    // What each of them asks for when it is done.
    void ShopRequestsClose(MapScreen& shop) { Close(shop); }
    void TradeRequestsClose(MapScreen& trade) { Close(trade); }
    void CraftingRequestsClose(MapScreen& crafting) { Close(crafting); }
    void StorageMenuRequestsClose(MapScreen& storage) { Close(storage); }
    void WarpRequestsClose(MapScreen& warpstones) { Close(warpstones); }
    void StarterSelectionMenuRequestsClose(MapScreen& selection) { Close(selection); }
    void NumberGuessingRequestsClose(MapScreen& lock) { Close(lock); }

    // Older screens, for a scene's button; the game itself opens none of them. The map is away behind the first two.
    void AdventureButtonPressed() { OpenInPlaceOfMap("adventure"); }
    void InventoryButtonPressed() { OpenInPlaceOfMap("inventory"); }
    void OpenRewardsPopup(int32_t quest);
    void AdventureMenuRequestsClose(MapScreen& menu) { CloseAndBringMapBack(menu); }
    void InventoryRequestsClose(MapScreen& menu) { CloseAndBringMapBack(menu); }

  private:
    struct OpenScreen {
        std::string id;
        Ref<MapScreen> screen;
    };
    enum class Source { Template, Viewport };
    struct Request {
        Source source;
        std::string id;
        std::string subject;
    };
    bool OpenOrQueue(Request request);
    void OpenUnlessAway(std::string_view id, const std::string& subject);
    void OpenInPlaceOfMap(const char* viewport);
    void CloseAndBringMapBack(MapScreen& screen);
    bool Spawn(const Request& request);
    void OpenWaiting();
    bool Forget(const MapScreen& screen);
    MapScreen* FindTop() const;

    ManagerMap& map_;
    std::vector<OpenScreen> open_;  // oldest first
    std::deque<Request> waiting_;
    ReadAhead upcoming_;
};
