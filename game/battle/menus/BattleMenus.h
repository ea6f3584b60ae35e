#pragma once

#include <functional>

#include "engine/scene/Image.h"
#include "game/battle/menus/ActionMenu.h"
#include "game/battle/menus/BattleDialogs.h"
#include "game/battle/menus/BattleInfoScreen.h"
#include "game/battle/menus/CaptureControllerBattle.h"
#include "game/battle/menus/CaptureMenu.h"
#include "game/battle/menus/CurtainsBattle.h"
#include "game/battle/menus/ItemsControllerBattle.h"
#include "game/battle/menus/ItemsMenu.h"
#include "game/battle/menus/SkillsMenu.h"
#include "game/battle/menus/TeamControllerBattle.h"
#include "game/battle/menus/TeamMenu.h"
#include "game/battle/scene/BattlePart.h"

// Everything in which the player chooses what to do. It hands each frame's input to the menu that is open, and holds
// what they share: their windows, the dimmer and the curtains behind them.
//
// Whatever opens or closes a menu first sets the status to TRANSITIONING, and the next one when the motion has ended.
class BattleMenus : public Registered<BattleMenus, BattlePart> {
  public:
    static void Declare(Fields<BattleMenus>& fields);
    using Action = std::function<void()>;

    void Prepare();
    void AskForAction();
    void AskForReplacement();
    // The screens after a victory take their place.
    void FadeAway();

    void UpdateInformationSystem();
    void UpdateControl();
    int32_t GetCursorIndex() const;

    // ---- For the menus
    // The action menu and the status boxes make room, or come back.
    void LeaveActionMenu();
    void ReturnToActionMenu();
    void SayWhatNow();
    // The curtains and the back button go.
    void ClearStage();
    void ShowUIFader(float seconds, float opacity, Action done = nullptr);
    void HideUIFader(float seconds, Action done = nullptr);
    void RemoveUIFader();
    // For a close button in a window.
    void CloseSubMenuButtonPressed();

    static constexpr float CurtainSeconds = 0.3f;
    static constexpr float Dimmed = 0.85f;

    Ref<ActionMenu> actions;
    Ref<SkillsMenu> skills;
    Ref<TeamMenu> team;
    Ref<ItemsMenu> items;
    Ref<CaptureMenu> capture;
    Ref<BattleDialogs> dialogs;
    Ref<ItemsControllerBattle> ViewItems;
    Ref<TeamControllerBattle> ViewTeam;
    Ref<CaptureControllerBattle> ViewCapture;
    Ref<CurtainsBattle> curtains;
    Ref<Image> UIFader;
    Ref<Object> backButton, informationButton;
    Ref<BattleInfoScreen> informationScreen;

    // Of the custom game mode's rule on catching, once while the program runs.
    static inline bool warnedOnceAboutCaptureFirstEncounterInCustomMode = false;

  private:
    void WarnAboutCapture();
    void FadeUIFader(float seconds, float to, Action done);
};
