#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "MapScreen.h"
#include "Ref.h"

// The screens over the map: opens them from their templates, holds the map while one is open, and takes them away
// again. One whose template is not there is passed over with a line in the log, and the story goes on.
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
    void Close(MapScreen& screen);
    MapScreen* Find(std::string_view id) const;
    // Whether the map stands still for one of them; that one gets this frame's input.
    bool UpdateControl();
    bool IsHoldingMap() const;
    // Whether scripts wait for one that leaves the map running.
    bool IsHoldingEvents() const { return Find(QuestPopup) != nullptr; }

    // The pause menu.
    void CreateMenu();
    void RequestMenuOpen();
    bool IsMenuOpen() const;

    // Screens of phones
    void RequestPremiumShopOpen(const std::string& category = "");
    void RequestLumoboxesSceneOpen();
    void OpenRewardsCollection();

    void PopupQuest(int32_t quest, bool giveRewards);

  private:
    struct OpenScreen {
        std::string id;
        Ref<MapScreen> screen;
    };
    struct Waiting {
        std::string id;
        std::string subject;
    };
    MapScreen* FindHolding() const;
    bool Spawn(std::string_view id, const std::string& subject);

    ManagerMap& map_;
    std::vector<OpenScreen> open_;
    std::deque<Waiting> waiting_;
};
