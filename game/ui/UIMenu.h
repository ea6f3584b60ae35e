#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/ui/lists/CustomRulesScreen.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UICursor.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIMenuTab.h"
#include "game/ui/UIVisor.h"

// The pause menu: a column of buttons between decorated sides, from which its tabs open. The map makes one, shows it on
// request, and asks each frame whether it is open. Tabs report back when they close.
class UIMenu : public Registered<UIMenu> {
  public:
    static void Declare(Fields<UIMenu>& fields);
    static Ref<UIMenu> instance;  // of the present map

    // The buttons from top to bottom. Phones have no rules of the custom mode: their sixth button opens the settings.
    enum HomeButton { Team, Inventory, Database, Profile, Journal, CustomMode, Settings, HomeButtons };
    enum class InventoryCloseIntent { None, UsingPortableWarpstone, UsingPortableStorage };

    void Initialize();  // once
    void Show();
    void Hide(InventoryCloseIntent intent = InventoryCloseIntent::None);
    bool IsOpen() const { return Owner().IsActiveInTree(); }

    // Does what the button stands for.
    void Open(int32_t index);

    // Called by tabs that begin to close.
    void OnSubmenuTeamClosing() { ReturnFrom(Team); }
    void OnSubmenuDatabaseClosing() { ReturnFrom(Database); }
    void OnSubmenuProfileClosing() { ReturnFrom(Profile); }
    void OnSubmenuJournalClosing() { ReturnFrom(Journal); }
    void OnSubmenuInventoryClosing(InventoryCloseIntent intent);
    void OnSubmenuSettingsClosing();

    // For tabs: what the visor shows while they are open, and whether the developer's menu has all input.
    void SetHeader(std::string_view icon, std::string_view file, int32_t line);
    void SetHints(const std::vector<UIVisor::BlockDefinition>& hints);
    static bool IsInputTaken();

    // Slides the right panel away for a tab that needs its place.
    void SwitchRightCover(bool extended);
    void RefreshCoinsLabel();
    void RefreshReputationLabel();
    void RefreshTyrantEgg();
    void RefreshVisor();
    void SelectButton(int32_t index);
    void MoveButtons(bool up);
    void ShowSides();
    void HideSides();

    enum Mode { Idle, Home, InTab, InConfirmation, InCustomRules };
    int32_t CURRENT_MODE = Idle;
    Ref<UIVisor> visor;

    Ref<Object> homeButtonsSafeArea, homeButtonsSafeAreaMobile;  // one of them is shown
    std::vector<Ref<Image>> buttonsHome;
    std::vector<Ref<Object>> buttonsHomeMobile;
    std::vector<Ref<Object>> leftCovers, rightCovers;
    Ref<Image> backgroundCover;
    Ref<UICursor> cursor;
    std::vector<SpritePtr> buttonSprites;  // plain and chosen
    Ref<Object> section_egg, egg, shell;   // after the story only the shell is left
    std::vector<Ref<Object>> fragments_egg;
    Ref<Object> section_currencies;
    Ref<Label> label_coins;
    Ref<Label> label_reputation;  // may be missing
    Ref<UITransformStateStorage> ui_state_showing, ui_state_hidden, ui_state_buttons_up;

    void Update() override;

  private:
    void SpawnTab(HomeButton button);
    void UpdateHome();
    bool TakeTaps();
    void MarkPhoneButton();
    void MoveCursor(int32_t step);
    void OpenTab(HomeButton button);
    void OpenCustomRules();
    void OpenSettings();
    void ShowNotice(const std::string& text);
    void ReturnFrom(HomeButton button, std::function<void()> done = nullptr);
    void GoHomeIn(double seconds, std::function<void()> done = nullptr);
    void SetButtonSprites(int32_t chosen);

    ScreenDialogs dialogs_{*this};
    bool areButtonsUp_ = false;  // while the settings are open
    std::array<Ref<UIMenuTab>, HomeButtons> tabs_;
    Ref<CustomRulesScreen> customModeUI_;
    ReadAhead upcoming_;
    bool initialized_ = false;
    bool isRightCoverExtended_ = false;
    int32_t cursorIndex_ = 0;
};
