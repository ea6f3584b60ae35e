#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/frontend/settings/SettingsExits.h"
#include "game/frontend/settings/SettingsLanguages.h"
#include "game/frontend/settings/SettingsSlots.h"
#include "game/frontend/settings/SettingsVolume.h"
#include "game/ui/lists/OSAUIMenuSettings.h"
#include "game/ui/lists/OSAUIMenuSettingsLanguages.h"
#include "game/ui/parts/FaderLayer.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/parts/UITransformStateStorage.h"
#include "game/ui/UIMenuTab.h"

// The settings of the pause menu: a list from which the player saves and loads, sets volumes and language, and leaves
// the map for the last safe place or the title. What is set here belongs to the game that is being played, and reaches
// the disk with it. Each panel that opens beside the list is a part of its own.
class UIMenuSettings : public Registered<UIMenuSettings, UIMenuTab> {
  public:
    static void Declare(Fields<UIMenuSettings>& fields);
    static std::string Text(int32_t line);
    static std::string OnlineText(int32_t line);

    void Initialize(UIMenu& hub) override;  // once
    void Show() override;
    void Hide();

    enum class Mode {
        TRANSITIONING,
        HOME,
        SUBMENU_SAVE,
        SUBMENU_LOAD,
        SUBMENU_SFX,
        SUBMENU_BGM,
        SUBMENU_LANGUAGE,
        CONFIRMATION,
        PERFORMING_SAVE,
        PERFORMING_LOAD,
        PERFORMING_LOAD_SCENE_EXIT,
        LEAVING_TO_TITLESCREEN,
        TELEPORTING_CHECKPOINT,
        SAVING_BEFORE_VOUCHER_MENU,
        GOING_TO_VOUCHER_MENU,
        LOADING_LANGUAGE,
        EXITING_GAME,
    };
    Mode CURRENT_MODE = Mode::TRANSITIONING;  // only the first ones, up to the dialog, read the player's input
    int32_t cursorIndex = 0;

    OSA_ItemModel_UIMenuSettings* GetSettingButtonByTag(std::string_view tag) const;  // none when it is not there
    int32_t GetButtonCount() const { return static_cast<int32_t>(osa_settings->Data.size()); }
    void RunEntry(std::string_view tag);
    void RefreshHeader();

    // A panel opens beside the list, which fades, and closes again.
    void BeginPanel();
    void EndPanel();

    // One dialog at a time. It closes with the answer; then the action runs, or the screen goes on in the mode `after`.
    struct Question {
        std::string text, yes, no;
        std::function<void()> action;
        Mode after = Mode::HOME;
        bool leavesMap = false;  // the screen turns dark with the answer
        bool isWarning = false;  // yes gives something up for good
        bool leadsOn = false;    // the action opens another dialog
    };
    void Ask(Question question);
    void Tell(const std::string& text, Mode after);
    void TellAndLeave(const std::string& text, std::function<void()> leave);
    void TurnLight();  // for somebody who has to stay after all

    SettingsVolume sounds{*this, SettingsVolume::Kind::Sounds};
    SettingsVolume music{*this, SettingsVolume::Kind::Music};
    SettingsLanguages languages{*this};
    SettingsSlots slots{*this};
    SettingsExits exits{*this};

    Ref<UIMenu> ui_menu;

    Ref<UITransformStateStorage> ui_state_showing, ui_state_hidden;
    Ref<Object> ui_submenu_save, ui_submenu_save_cover;
    Ref<Object> ui_submenu_sfx, ui_submenu_bgm, ui_submenu_language;
    Ref<Object> ui_submenu_sfx_slot, ui_submenu_bgm_slot;  // each with a child "slider"
    std::vector<Ref<Object>> placeholder_slots;
    Ref<OSAUIMenuSettings> osa_settings;
    Ref<OSAUIMenuSettingsLanguages> osa_languages;
    Ref<FaderLayer> fader;
    Ref<Object> mobileSFXLeft, mobileSFXRight, mobileBGMLeft, mobileBGMRight;

    void Update() override;

  private:
    // One line of the list: what it is called, where it exists, and what it does.
    struct Entry {
        const char* tag;
        const char* textFile;
        int32_t textLine;
        const char* icon;
        bool (*isPresent)();
        void (*run)(UIMenuSettings& tab);
    };
    static const std::vector<Entry>& Entries();

    void FitToPhone();
    void InitializeOSA_Settings(std::function<void()> ready);
    void Open();
    void RefreshCursor(int32_t index);
    void SetLabel(std::string_view tag, int32_t line);
    void RefreshAutoSaveSetting();
    void RefreshFullscreenSetting(bool isFullscreen);
    void UpdateHome();

    void ToggleAutoSave();
    void ToggleFullscreen();
    void TakeDeveloperShortcuts();

    void TurnDark();

    ScreenDialogs ui_confirmation{*this};
    bool initializedOSA_Settings_ = false;
};
