#pragma once

#include <memory>

#include "Battle.h"
#include "BattleHost.h"
#include "Fields.h"
#include "Object.h"

// A battle on the screen: the root of "ui-battle". It brings its own view and look. The rules decide; it shows what
// they report and asks the player.
//
//     battleInstance = UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
//     battleInstance->Initialize(profile);
class ManagerBattle : public Registered<ManagerBattle> {
  public:
    using InitializationProfile = ::InitializationProfile;

    enum class UIStatus : int32_t {
        NONE,  // the action menu
        TRANSITIONING,
        SKILLS_MENU,
        PARTY_MENU_OPTIONAL,
        PARTY_MENU_FORCED,
        INVENTORY_MENU,
        INVENTORY_APPLY_MENU,
        CAPTURE_MENU,
        CAPTURE_BROWSING_TRAPS,
        CAPTURE_BROWSING_FOOD,
        CAPTURE_ANIMATION,
        THROWING_FOOD,
        RUN_CONFIRMATION,
        RUNNING,
        POST_BATTLE_VICTORY,
        DEFEAT,
        SHOWDOWN,
        CONFIRMATION,
    };

    // Has workers fetch the backdrop and the first bodies. Call it when the transition begins.
    static void Prefetch(const InitializationProfile&) {}
    void Initialize(InitializationProfile profile) { battle_ = std::make_shared<Battle>(std::move(profile)); }

    // The rules, with both parties and the story's state. None before Initialize.
    const Battle* GetBattle() const { return battle_.get(); }
    // A line of the story is shown; ACTION confirms it once it has stood for a second.
    bool IsLineWaiting() const { return false; }
    // In the open menu: the skill's slot, the place in the party, or 0 for traps and 1 for food.
    int32_t GetCursorIndex() const { return 0; }
    // Under the cursor of the open list of items, traps or food.
    const DatabaseItems::Entry* GetCurrentItem() const { return nullptr; }

    UIStatus currentUIStatus = UIStatus::TRANSITIONING;
    static inline Ref<ManagerBattle> Test_Instance;  // the last one that began

  private:
    std::shared_ptr<Battle> battle_;
};
