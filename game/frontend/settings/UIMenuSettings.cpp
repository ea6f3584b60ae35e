/*
 * Runs the settings list of the pause menu and shares out the player's input between the list, its
 * panels and the dialog. CURRENT_MODE decides who gets it in each frame, and modes that Update
 * doesn't name ignore it, which covers animations and work in progress. Show fills the list once
 * from Entries and then calls Open; a chosen row is found again by its tag and runs its entry.
 * Panels frame their work with BeginPanel and EndPanel, and Ask, Tell and TellAndLeave take over
 * the mode until the player answers.
 */
#include "game/frontend/settings/UIMenuSettings.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"
#include "engine/interface/LayoutFile.h"
#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/start/FullscreenSetting.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIMenu.h"

namespace {

constexpr const char* Texts = "ui/menu-settings";
constexpr const char* OnlineTexts = "ui-patch-114/settings";
constexpr const char* DesktopTexts = "ui-patch-4/settings-pc";

constexpr float FadedAlpha = 0.5f;
// With the delay below, the list arrives 0.3 + 0.38 = 0.68 seconds after Open.
constexpr double ComeSeconds = 0.38, LeaveSeconds = 0.2;
constexpr double SecondsBehindHub = 0.3;  // the list follows the hub's buttons up, and covers none
constexpr float DarkSeconds = 0.25f;

// This is a function because an Entry holds a pointer to one, so rows with and without a condition
// are treated alike.
bool IsAlwaysThere() {
    return true;
}

}  // namespace

void UIMenuSettings::Declare(Fields<UIMenuSettings>& fields) {
    fields("ui_state_showing", &UIMenuSettings::ui_state_showing);
    fields("ui_state_hidden", &UIMenuSettings::ui_state_hidden);
    fields("ui_submenu_save", &UIMenuSettings::ui_submenu_save);
    fields("ui_submenu_save_cover", &UIMenuSettings::ui_submenu_save_cover);
    fields("ui_submenu_sfx", &UIMenuSettings::ui_submenu_sfx);
    fields("ui_submenu_bgm", &UIMenuSettings::ui_submenu_bgm);
    fields("ui_submenu_language", &UIMenuSettings::ui_submenu_language);
    fields("ui_submenu_sfx_slot", &UIMenuSettings::ui_submenu_sfx_slot);
    fields("ui_submenu_bgm_slot", &UIMenuSettings::ui_submenu_bgm_slot);
    // SettingsSlots makes one card for each of these and clamps its first cursor to 0 to 3, so the
    // two numbers belong together.
    fields("placeholder_slots", &UIMenuSettings::placeholder_slots).Count(4, 4);
    fields("osa_settings", &UIMenuSettings::osa_settings);
    fields("osa_languages", &UIMenuSettings::osa_languages);
    fields("fader", &UIMenuSettings::fader);
    fields("mobileSFXLeft", &UIMenuSettings::mobileSFXLeft);
    fields("mobileSFXRight", &UIMenuSettings::mobileSFXRight);
    fields("mobileBGMLeft", &UIMenuSettings::mobileBGMLeft);
    fields("mobileBGMRight", &UIMenuSettings::mobileBGMRight);
}

// The order here is the order on the screen. A tag ties an entry to its row in the list, and
// searches take the first match, so tags have to be unique. The text lines of "autosave" and
// "fullscreen" are only a start, since Open replaces them according to the present state.
const std::vector<UIMenuSettings::Entry>& UIMenuSettings::Entries() {
    using Tab = UIMenuSettings;
    static const std::vector<Entry> entries{
        {"save", Texts, 4, "setting-save", IsAlwaysThere,
         [](Tab& tab) { tab.slots.Open(SettingsSlots::Purpose::Save); }},
        {"load", Texts, 5, "setting-load", IsAlwaysThere,
         [](Tab& tab) { tab.slots.Open(SettingsSlots::Purpose::Load); }},
        {"sfx", Texts, 6, "setting-sounds", IsAlwaysThere, [](Tab& tab) { tab.sounds.Open(); }},
        {"bgm", Texts, 7, "setting-music", IsAlwaysThere, [](Tab& tab) { tab.music.Open(); }},
        {"autosave", Texts, 8, "setting-autosave", IsAlwaysThere, [](Tab& tab) { tab.ToggleAutoSave(); }},
        {"language", Texts, 10, "setting-language", IsAlwaysThere, [](Tab& tab) { tab.languages.Open(); }},
        {"checkpoint", Texts, 11, "setting-checkpoint", IsAlwaysThere, [](Tab& tab) { tab.exits.AskForCheckpoint(); }},
        {"title", Texts, 12, "setting-title", IsAlwaysThere, [](Tab& tab) { tab.exits.AskForTitle(); }},
        {"discord", OnlineTexts, 10, "setting-community", SettingsExits::HasCommunityPage,
         [](Tab&) { SettingsExits::OpenCommunityPage(); }},
        {"voucher", OnlineTexts, 2, "setting-voucher", SettingsExits::HasVouchers,
         [](Tab& tab) { tab.exits.AskForVouchers(); }},
        {"fullscreen", DesktopTexts, 1, "setting-screen", Configuration::IsSystemPlatformStandalone,
         [](Tab& tab) { tab.ToggleFullscreen(); }},
        {"exit", DesktopTexts, 5, "setting-exit", Configuration::IsSystemPlatformStandalone,
         [](Tab& tab) { tab.exits.AskForExit(); }},
    };
    return entries;
}

std::string UIMenuSettings::Text(int32_t line) {
    return GameStrings::Get(Texts, line);
}

std::string UIMenuSettings::OnlineText(int32_t line) {
    return GameStrings::Get(OnlineTexts, line);
}

// Only the volumes are prepared here. The slot cards and the list wait for Show, where each has a
// guard against being filled twice.
void UIMenuSettings::Initialize(UIMenu& hub) {
    ui_menu = &hub;
    sounds.Initialize();
    music.Initialize();
}

// --- Opening and closing

void UIMenuSettings::Show() {
    CURRENT_MODE = Mode::TRANSITIONING;
    Owner().SetActive(true);
    cursorIndex = 0;
    // This comes before the list is filled, because it changes the template of the rows.
    FitToPhone();
    slots.Initialize();
    InitializeOSA_Settings([this] { Open(); });
}

void UIMenuSettings::FitToPhone() {
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::PhoneProfile();
    if (profile == nullptr) return;
    // An override of 0 leaves the layout as it is, for the width here and for the height below.
    if (profile->settingsOSAWidthOverride > 0) {
        osa_settings->Rect().SetWidth(static_cast<float>(profile->settingsOSAWidthOverride));
    }
    if (profile->settingsOSASlotHeightOverride > 0) {
        const auto height = static_cast<float>(profile->settingsOSASlotHeightOverride);
        Object& row = *osa_settings->List().rowTemplate;
        row.Rect().SetHeight(height);
        row.Find("button")->Rect().SetHeight(height);
    }
}

void UIMenuSettings::InitializeOSA_Settings(std::function<void()> ready) {
    if (initializedOSA_Settings_) return ready();
    // The captures live in the closure and not in the coroutine's frame, so the closure itself
    // goes to Start and has to last until the routine ends. When the list is already filled, ready
    // runs at once; otherwise it runs in a later step, and Show may have returned by then.
    const auto fill = [this, ready = std::move(ready)]() -> Routine {
        co_await Until([this] { return osa_settings->IsInitialized(); });
        // The flag is set only at the end, so a second Show during the wait can lead here again;
        // clearing keeps the rows from doubling.
        osa_settings->Data.clear();
        for (const Entry& entry : Entries()) {
            if (!entry.isPresent()) continue;
            SpritePtr icon = LayoutFile::Assets().sprite(entry.icon);
            // A missing picture is logged, but the row still comes, without an icon.
            if (icon == nullptr) Log::Error("[UIMenuSettings] There is no picture \"{}\"", entry.icon);
            osa_settings->Data.push_back({entry.textFile, entry.textLine, std::move(icon), false, entry.tag});
        }
        osa_settings->NotifyChanged();
        initializedOSA_Settings_ = true;
        ready();
    };
    Start(fill, "settings");
}

void UIMenuSettings::Open() {
    // Both labels are read anew at every opening, since another game may have been loaded or the
    // window changed in the meantime.
    RefreshAutoSaveSetting();
    RefreshFullscreenSetting(Screen::IsFullscreen());
    ui_state_hidden->RestoreAllTargets();
    Object& list = osa_settings->Owner();
    Tween::Move(list, ui_state_showing->GetAnchoredPosition(list), ComeSeconds).SetDelay(SecondsBehindHub);
    // Input works from here on, while the list is still on its way; Hide therefore has to stop
    // that movement first.
    CURRENT_MODE = Mode::HOME;
    RefreshHeader();
    RefreshCursor(cursorIndex);
    ScreenInput::ShowBackButton(0);
}

void UIMenuSettings::Hide() {
    CURRENT_MODE = Mode::TRANSITIONING;
    Object& list = osa_settings->Owner();
    Tween::Kill(list);  // it may still be about to come
    Tween::Move(list, ui_state_hidden->GetAnchoredPosition(list), LeaveSeconds).SetEase(Ease::InQuad).OnEnd([this] {
        Owner().SetActive(false);
    });
    SFX::PlayGenericMenuClose();
}

void UIMenuSettings::RefreshHeader() {
    if (ui_menu->visor) ui_menu->visor->SetHeader("settings", Texts, 1);
}

// The mode stays at TRANSITIONING until the panel sets its own, so a panel that never did so would
// leave the tab without input.
void UIMenuSettings::BeginPanel() {
    CURRENT_MODE = Mode::TRANSITIONING;
    Panel::Dim(osa_settings->Owner(), FadedAlpha);
    ScreenInput::ShowBackButton(0);
    ui_menu->SwitchRightCover(true);
    SFX::PlayGenericSelect();
}

// This undoes the fading and the hints, but not the right cover and not the mode: the panel
// switches the cover off and returns to HOME when its own animation is over.
void UIMenuSettings::EndPanel() {
    CURRENT_MODE = Mode::TRANSITIONING;
    Panel::Dim(osa_settings->Owner(), 1);
    ui_menu->SetHints({{"A", {"ui/menu", 2}}, {"B", {"ui/menu", 3}}});
    ScreenInput::ShowBackButton(0);
    SFX::PlayGenericBack();
}

// --- The list

OSA_ItemModel_UIMenuSettings* UIMenuSettings::GetSettingButtonByTag(std::string_view tag) const {
    // The pointer leads into Data and holds only until the list is filled again. An entry whose
    // isPresent said no has no row and gives null.
    const auto found = std::ranges::find(osa_settings->Data, tag, &OSA_ItemModel_UIMenuSettings::tag);
    return found == osa_settings->Data.end() ? nullptr : &*found;
}

// The search goes through Entries and not through the rows, so an entry runs even if it isn't
// shown. An unknown tag does nothing.
void UIMenuSettings::RunEntry(std::string_view tag) {
    const auto found = std::ranges::find(Entries(), tag, &Entry::tag);
    if (found != Entries().end()) found->run(*this);
}

void UIMenuSettings::RefreshCursor(int32_t index) {
    // The list has the last word: at row 0 a step of -1 asks for -1, and cursorIndex takes
    // whatever Select returns.
    cursorIndex = osa_settings->Select(index);
    osa_settings->ScrollTo(cursorIndex);
}

// Only the line changes and the text file stays, so both labels of a row must lie in the same
// file. Without such a row, as for "fullscreen" on a phone, nothing happens.
void UIMenuSettings::SetLabel(std::string_view tag, int32_t line) {
    OSA_ItemModel_UIMenuSettings* entry = GetSettingButtonByTag(tag);
    if (entry == nullptr) return;
    entry->textTargetLine = line;
    osa_settings->NotifyChanged();
}

void UIMenuSettings::RefreshAutoSaveSetting() {
    // Without storage the label says off, but the player's own choice in the save data is left
    // alone.
    const bool isOn = SaveData::current->autoSaveEnabled && SlotStorage::Current().IsAvailable();
    SetLabel("autosave", isOn ? 8 : 9);
}

void UIMenuSettings::RefreshFullscreenSetting(bool isFullscreen) {
    SetLabel("fullscreen", isFullscreen ? 1 : 2);
}

void UIMenuSettings::ToggleAutoSave() {
    // The setting isn't flipped here, and the player is told why.
    if (!SlotStorage::Current().IsAvailable()) {
        SFX::PlayGenericBack();
        return Tell(SlotStorage::TextAboutFailure(), Mode::HOME);
    }
    bool& isEnabled = SaveData::current->autoSaveEnabled;
    isEnabled = !isEnabled;
    RefreshAutoSaveSetting();
    SFX::PlayGenericSelect();
    Tell(Text(isEnabled ? 37 : 36), Mode::HOME);
}

void UIMenuSettings::ToggleFullscreen() {
    // This is the state to reach, not the present one; the label below takes it without asking the
    // screen again.
    const bool isFullscreen = !Screen::IsFullscreen();
    Screen::SetFullscreen(isFullscreen);
    FullscreenSetting::Remember();
    RefreshFullscreenSetting(isFullscreen);
    SFX::PlayGenericSelect();
}

// --- The player's input

void UIMenuSettings::Update() {
    if (Configuration::DEBUG_ALLOW_LEVEL_UP_CHEAT) TakeDeveloperShortcuts();
    switch (CURRENT_MODE) {
        case Mode::HOME:
            return UpdateHome();
        case Mode::SUBMENU_SAVE:
        case Mode::SUBMENU_LOAD:
            return slots.Update();
        case Mode::SUBMENU_SFX:
            return sounds.Update();
        case Mode::SUBMENU_BGM:
            return music.Update();
        case Mode::SUBMENU_LANGUAGE:
            return languages.Update();
        case Mode::CONFIRMATION:
            ui_confirmation.UpdateControl();
            return;
        default:
            return;
    }
}

void UIMenuSettings::UpdateHome() {
    const int tapped = ScreenInput::TappedRow(*osa_settings, &UIMenuSettingsViewHolder::buttonBase);
    // A tap moves the cursor first, so the row that runs below is the tapped one.
    if (tapped >= 0) RefreshCursor(tapped);
    if (ScreenInput::Back()) {
        // Going back comes before running a row, so when both fall into one frame the menu closes
        // and nothing is started.
        ui_menu->OnSubmenuSettingsClosing();
        return Hide();
    }
    if (tapped >= 0 || ScreenInput::Confirm())
        return RunEntry(osa_settings->Data[static_cast<size_t>(cursorIndex)].tag);
    const int step = ScreenInput::ListStep();
    if (step == 0) return;
    SFX::PlayGenericCursorMove();
    RefreshCursor(cursorIndex + step);
}

// A party that is about to rise by a level.
void UIMenuSettings::TakeDeveloperShortcuts() {
    const auto& units = SaveData::current->party.units;
    // Plus prepares the first unit alone and wins if both are pressed; minus prepares the whole
    // party.
    const bool isFirstOnly = ManagerInput::PLUS_JUST_PRESSED() && !units.empty();
    if (!isFirstOnly && !ManagerInput::MINUS_JUST_PRESSED()) return;
    for (const UnitPtr& unit : units) {
        // With a nextEXP of 120 this gives 119, so one more point reaches it.
        unit->exp = unit->nextEXP - 1;
        if (isFirstOnly) break;
    }
    SFX::PlayGenericTransitionEnterBattle();
}

// --- Dialogs

void UIMenuSettings::TurnDark() {
    ScreenInput::HideBackButton();
    fader->FadeOut(DarkSeconds, {0, 0, 0, 1});
}

void UIMenuSettings::TurnLight() {
    ScreenInput::ShowBackButton(DarkSeconds);
    fader->FadeIn(DarkSeconds, {0, 0, 0, 1});
}

// The mode `after` is set only by a no. After a yes the mode stays at CONFIRMATION, so the action
// must set the next one or open a dialog that does.
void UIMenuSettings::Ask(Question question) {
    CURRENT_MODE = Mode::CONFIRMATION;
    ScreenDialogs::Reply yes{.text = question.yes};
    (question.leadsOn || question.leavesMap ? yes.leadsTo : yes.then) = std::move(question.action);
    if (question.leavesMap) yes.atOnce = [this] { TurnDark(); };
    ScreenDialogs::Reply no{.text = question.no, .then = [this, after = question.after] { CURRENT_MODE = after; }};
    if (question.isWarning) return ui_confirmation.Warn(question.text, std::move(yes), std::move(no));
    // The cursor starts on no, so a hasty press changes nothing.
    ui_confirmation.Ask(question.text, std::move(yes), std::move(no), ScreenDialogs::Choice::No);
}

void UIMenuSettings::Tell(const std::string& text, Mode after) {
    CURRENT_MODE = Mode::CONFIRMATION;
    ui_confirmation.Tell(text, {.then = [this, after] { CURRENT_MODE = after; }});
}

// There is no mode to come back to: `leave` has to set the next one, and whoever stays after all
// needs TurnLight to see the screen and the back button again.
void UIMenuSettings::TellAndLeave(const std::string& text, std::function<void()> leave) {
    CURRENT_MODE = Mode::CONFIRMATION;
    ui_confirmation.Tell(text, {.atOnce = [this] { TurnDark(); }, .leadsTo = std::move(leave)});
}
