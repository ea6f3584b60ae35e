#pragma once

#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIMenuTab.h"
#include "game/ui/widgets/WidgetContainerItemsOSA.h"
#include "game/ui/widgets/WidgetContainerSkills.h"
#include "game/ui/widgets/WidgetContainerTeam.h"
#include "game/ui/widgets/WidgetInfoItem.h"
#include "game/ui/widgets/WidgetInfoUnit.h"

// The pause menu's page of the party: six cards, and beside them all about the chosen creature. Here the player orders
// its skills, changes its cores, puts it first, renames it or lets it go. All about cores is in UIMenuTeamCores.cpp.
class UIMenuTeam : public Registered<UIMenuTeam, UIMenuTab> {
  public:
    static void Declare(Fields<UIMenuTeam>& fields);

    void Initialize(UIMenu& parentMenu) override;
    void Prefetch(ReadAhead& into) const override;
    void Show() override;
    void Hide();

    // Each is about the creature under the party's cursor, and does nothing without one.
    void ViewChangeShowSkills();
    void ViewChangeShowCores();
    void TriggerSetPrimaryLumoran();
    void TriggerRenameSelectedUnit();
    void TriggerReleaseSelectedUnit();
    void PromptCoreUnequip();
    // The card shows the core of the chosen slot, or else the one under the list's cursor.
    void RefreshCoreInfoWindow(bool usingEquippedCores);

    enum class Mode {
        NONE,
        HOME,
        CONTROLLING_INFO,
        SHOWING_SKILLS,
        SHOWING_CORES,
        REPLACING_CORE,
        CONFIRMING_RELEASE,
        TRANSITIONING,
        TEXT_INPUT,
        CONFIRMING_UNEQUIP_ALL_CORES,
        MOBILE_CONTEXT_MENU,
    };
    Mode CURRENT_MODE = Mode::NONE;

    Ref<UIMenu> ui_menu;
    Ref<WidgetContainerTeam> ui_team;
    Ref<WidgetInfoUnit> ui_info;
    Ref<WidgetContainerSkills> ui_skills;
    Ref<WidgetContainerItemsOSA> ui_cores;
    Ref<WidgetInfoItem> ui_core_info;
    Ref<Object> ui_core_window;  // holds that card, and what shows while there is none
    Ref<Label> ui_core_words;
    Ref<Object> ui_title_team, ui_title_info, ui_title_cores;
    Ref<UITransformStateStorage> state_visible, state_invisible;
    Ref<UITransformStateStorage> state_core_list;  // card and title make room for the list

    void Update() override;

  private:
    UnitPtr SelectedUnit() const;
    void ShowSelectedUnit();
    void RefreshParty(int32_t cursor);
    void ShowStandardHints();
    void ShowViewHints();
    void GoHome();
    void ReturnToPanel(WidgetInfoUnit::HomeButton button);

    void UpdateHome();
    bool TakeTaps();
    void UpdatePanel();
    void UpdateSkills();
    void CloseSkills();
    void OpenContextMenu();

    void HookCores();
    void UpdateCores();
    void UpdateCoreList();
    void CloseCores();
    void OpenCoreList();
    void CloseCoreList();
    void FillCoreList(WidgetContainerItemsOSA::Options options);
    void ReplaceCore();

    ScreenDialogs dialogs_{*this};
    int32_t mobileTriggerCoreViewActionFrames_ = 0;  // for so long a tapped slot counts as confirmed
};
