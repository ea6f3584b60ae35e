#pragma once

#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/UIMenu.h"
#include "game/ui/widgets/WidgetCategoriesItems.h"
#include "game/ui/widgets/WidgetContainerItemsOSA.h"
#include "game/ui/widgets/WidgetContainerTeam.h"
#include "game/ui/widgets/WidgetInfoItem.h"

class ManagerBattle;

// The pause menu's page of the bag: items by their kinds, and the party that medicine is given to. Charms are switched
// on and off here, and the portable warpstone and storage lead out of the menu.
class UIMenuInventory : public Registered<UIMenuInventory, UIMenuTab> {
  public:
    static void Declare(Fields<UIMenuInventory>& fields);

    void Initialize(UIMenu& parentMenu) override;
    void Prefetch(ReadAhead& into) const override;
    void Show() override { Show(Opening{}); }
    // Inside a battle only medicine is listed, and the battle is told what to use instead of the page using it.
    struct Opening {
        bool insideBattle = false;
        int32_t sortOrder = -1;  // below 0: as it is
        ManagerBattle* battleInstance = nullptr;
    };
    void Show(const Opening& opening);
    void Hide();

    void ResetState();
    void LoadCategory(std::string_view category);
    // On phones the party is dimmed while it can't be tapped.
    void SetTeamWindowMobileActivation(bool active, double delay = 0);

    enum class Mode { TRANSITIONING, HOME, SELECTING_TARGET, CONFIRMATION };
    Mode CURRENT_MODE = Mode::TRANSITIONING;
    bool INSIDE_BATTLE = false;

    Ref<UIMenu> ui_menu;
    Ref<ManagerBattle> ui_battle;
    Ref<WidgetContainerItemsOSA> ui_items;
    Ref<WidgetContainerTeam> ui_team;
    Ref<WidgetInfoItem> ui_info_item;
    Ref<Object> ui_item_window;  // holds that card, and what shows while there is none
    Ref<WidgetCategoriesItems> ui_categories;
    Ref<Object> ui_title_party;
    Ref<Canvas> ui_canvas_content;
    Ref<UITransformStateStorage> state_visible, state_invisible;

    void Created() override;
    void Update() override;

  private:
    void RefreshCard();
    void ShowHints();
    void UpdateHome();
    void UpdateTarget();
    void Leave(UIMenu::InventoryCloseIntent intent);
    bool CanUse(const DatabaseItems::Entry* item) const;
    void UseCurrentItem();
    void BeginTargeting(const DatabaseItems::Entry& item);
    void EndTargeting();
    void Toggle(const DatabaseItems::Entry& item);
    void ApplyToTarget();
    void Give(int32_t slot);
    void BeginDialog();
    void EndDialog();
    void ShowNotice(const std::string& text);

    ScreenDialogs dialogs_{*this};
    const DatabaseItems::Entry* itemToUse_ = nullptr;  // while it waits for its target
};
