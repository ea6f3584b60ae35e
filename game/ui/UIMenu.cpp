/*
 * Runs the pause menu as a small state machine around CURRENT_MODE. Show slides the sides in and,
 * after a delay, GoHomeIn sets Home; only in that mode does Update let the player move the cursor,
 * open an entry or leave. Opening a tab moves the buttons away, and the tab reports back through
 * an OnSubmenu...Closing call, which brings them back and leads to Home after another delay. Idle
 * covers the transitions, so that menu input can't interrupt them. Initialize comes before Show,
 * as it spawns the visor and the tabs.
 */
#include "game/ui/UIMenu.h"

#include <algorithm>
#include <utility>

#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Switches.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/start/DeveloperTools.h"
#include "game/save/SaveData.h"
#include "game/ui/MapBehindMenus.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIMenuShortcuts.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr const char* SidesId = "ui_menu_sides";
constexpr const char* ButtonsId = "ui_menu_buttons";
constexpr Vec2 CursorPlace{500, 0};  // from the middle of a button
constexpr int32_t PhoneColumns = 3;
constexpr float PhoneButtonScale = 1.2f;
constexpr float CoverAlpha = 0.5f;
constexpr float RightCoverWay = -620;
constexpr double SecondsAfterOpening = 0.5;
constexpr double SecondsAfterTab = 0.6;
constexpr double SecondsAfterSettings = 0.75;

// In their drawing order.
struct Tab {
    UIMenu::HomeButton button;
    const char* prefab;
};
constexpr Tab Tabs[] = {
    {UIMenu::Inventory, "ui-menu-inventory"}, {UIMenu::Database, "ui-menu-database"},
    {UIMenu::Team, "ui-menu-team"},           {UIMenu::Profile, "ui-menu-profile"},
    {UIMenu::Journal, "ui-menu-journal"},     {UIMenu::Settings, "ui-menu-settings"},
};

// Works for buttons with a row in Tabs. CustomMode has none, and for it the search would end past
// the table.
const char* PrefabOf(UIMenu::HomeButton button) {
    return std::ranges::find(Tabs, button, &Tab::button)->prefab;
}

}  // namespace

Ref<UIMenu> UIMenu::instance;

void UIMenu::Declare(Fields<UIMenu>& fields) {
    fields("homeButtonsSafeArea", &UIMenu::homeButtonsSafeArea);
    fields("homeButtonsSafeAreaMobile", &UIMenu::homeButtonsSafeAreaMobile);
    // The counts let a position in either list be read as a HomeButton. The phone list is one
    // shorter, so its last index, 5, is CustomMode.
    fields("buttonsHome", &UIMenu::buttonsHome).Count(HomeButtons, HomeButtons);
    fields("buttonsHomeMobile", &UIMenu::buttonsHomeMobile).Count(HomeButtons - 1, HomeButtons - 1);
    fields("leftCovers", &UIMenu::leftCovers);
    fields("rightCovers", &UIMenu::rightCovers);
    fields("backgroundCover", &UIMenu::backgroundCover);
    fields("cursor", &UIMenu::cursor);
    fields("buttonSprites", &UIMenu::buttonSprites).Count(2, 2);
    fields("section_egg", &UIMenu::section_egg);
    fields("egg", &UIMenu::egg);
    fields("shell", &UIMenu::shell);
    fields("fragments_egg", &UIMenu::fragments_egg).Count(Switches::EggFragments.size(), Switches::EggFragments.size());
    fields("section_currencies", &UIMenu::section_currencies);
    fields("label_coins", &UIMenu::label_coins);
    fields("label_reputation", &UIMenu::label_reputation).Optional();
    fields("ui_state_showing", &UIMenu::ui_state_showing);
    fields("ui_state_hidden", &UIMenu::ui_state_hidden);
    fields("ui_state_buttons_up", &UIMenu::ui_state_buttons_up);
}

void UIMenu::Initialize() {
    if (std::exchange(initialized_, true)) return;
    visor = UIPrefabLoader::Spawn<UIVisor>("ui-visor", &Owner());
    if (visor) visor->SetSortingOrder(3);
    instance = this;
    for (const Tab& tab : Tabs) SpawnTab(tab.button);
    const bool isPhone = Configuration::IsGameplayPlatformMobile();
    homeButtonsSafeAreaMobile->SetActive(isPhone);
    homeButtonsSafeArea->SetActive(!isPhone);
}

void UIMenu::SpawnTab(HomeButton button) {
    auto* tab = UIPrefabLoader::Spawn<UIMenuTab>(PrefabOf(button), &Owner());
    // The slot stays empty then, which Show, OpenTab and OpenSettings check before they use a tab.
    if (tab == nullptr) return;
    tabs_[button] = tab;
    tab->Initialize(*this);
    tab->Owner().SetActive(false);
}

// --- What the sides show

void UIMenu::RefreshTyrantEgg() {
    const SaveData* save = SaveData::current.get();
    section_egg->SetActive(save != nullptr && save->GetSwitch(Switches::EggReceived));
    const bool hasHatched = save != nullptr && save->GetSwitch(Switches::StoryWon);
    egg->SetActive(!hasHatched);
    shell->SetActive(hasHatched);
    for (size_t i = 0; i < Switches::EggFragments.size(); ++i) {
        // A fragment is shown while its switch is still off; without a save none is.
        fragments_egg[i]->SetActive(save != nullptr && !save->GetSwitch(Switches::EggFragments[i]));
    }
}

void UIMenu::RefreshCoinsLabel() {
    if (SaveData::current) label_coins->SetText(fmt::format("x {}", SaveData::current->wallet.GetCoins()));
}

void UIMenu::RefreshReputationLabel() {
    if (label_reputation && SaveData::current) {
        label_reputation->SetText(std::to_string(SaveData::current->ComputeReputation()));
    }
}

void UIMenu::RefreshVisor() {
    SetHeader("menu", "ui/menu", 1);
    SetHints({{"A", {"ui/menu", 2}}, {"B", {"ui/menu", 3}}});
}

void UIMenu::SetHeader(std::string_view icon, std::string_view file, int32_t line) {
    if (visor) visor->SetHeader(icon, file, line);
}

void UIMenu::SetHints(const std::vector<UIVisor::BlockDefinition>& hints) {
    if (visor) visor->SetBottomBlocks(hints);
}

void UIMenu::SwitchRightCover(bool extended) {
    if (std::exchange(isRightCoverExtended_, extended) == extended) return;
    Object& cover = *rightCovers.front();
    const Vec2 way{extended ? RightCoverWay : 0, 0};
    Tween::Move(cover, ui_state_showing->GetAnchoredPosition(cover) + way, 0.4f);
    for (const Ref<Object>& section : {section_egg, section_currencies}) {
        // What lies in their place meanwhile is still on its way out when they come back.
        extended ? Panel::Leave(*section) : Panel::Appear(*section, 0.2, 0.15);
    }
    if (extended) return;
    RefreshTyrantEgg();
    RefreshCoinsLabel();
    RefreshReputationLabel();
}

// --- Motion

void UIMenu::SetButtonSprites(int32_t chosen) {
    // An index that no button has, such as -1, leaves them all plain.
    for (size_t i = 0; i < buttonsHome.size(); ++i) {
        buttonsHome[i]->SetSprite(buttonSprites[static_cast<int32_t>(i) == chosen]);
    }
}

void UIMenu::SelectButton(int32_t index) {
    SetButtonSprites(index);
    if (index < 0 || index >= static_cast<int32_t>(buttonsHome.size())) return;
    Object& button = buttonsHome[static_cast<size_t>(index)]->Owner();
    // A button can be chosen before it has landed. In ShowSides, Journal at index 4 arrives after
    // 4 * 0.08 + 0.3 = 0.62 seconds, while ReturnFrom marks it after 0.6. Its motion is stopped
    // and its place restored first, because the cursor's position is read from it below.
    Tween::Kill(button);
    ui_state_showing->RestoreTargets({&button});  // it may still have been on its way
    const Vec2 place = button.Rect().Position() + CursorPlace;
    cursor->Reset(place.x, place.y);
    // Pressed, it comes back to the size in which all of them rest.
    button.Rect().SetScale(1);
    Sequence(button).Append(Tween::Scale(button, 0.75f, 0.08f)).Append(Tween::Scale(button, 0.9f, 0.08f));
}

void UIMenu::ShowSides() {
    areButtonsUp_ = false;
    // Stops a slide that is still under way and starts from the hidden places, so the covers and
    // buttons enter the same way however the last slide ended.
    Tween::Kill(SidesId);
    ui_state_hidden->RestoreAllTargets();
    Sequence sides(*this);
    sides.SetId(SidesId);
    const auto bring = [&](Object& target, double at, float seconds) {
        sides.Insert(at, Tween::Move(target, ui_state_showing->GetAnchoredPosition(target), seconds));
    };
    for (size_t i = 0; i < leftCovers.size(); ++i) bring(*leftCovers[i], static_cast<double>(i) * 0.1, 0.5f);
    bring(*rightCovers.front(), 0, 0.5f);
    // Each button starts a little after the one before: the seventh sets off at 6 * 0.08 = 0.48
    // and arrives at 0.78 seconds.
    for (size_t i = 0; i < buttonsHome.size(); ++i) {
        bring(buttonsHome[i]->Owner(), static_cast<double>(i) * 0.08, 0.3f);
    }
    if (Configuration::IsGameplayPlatformMobile()) {
        for (size_t i = 0; i < buttonsHomeMobile.size(); ++i) {
            buttonsHomeMobile[i]->Rect().SetScale(0);
            sides.Insert(static_cast<double>(i) * 0.08, Tween::Scale(*buttonsHomeMobile[i], PhoneButtonScale, 0.3f));
        }
    }
}

void UIMenu::HideSides() {
    Tween::Kill(SidesId);
    cursor->Disable();
    // The reverse of ShowSides: what slides is put at its shown place first, so it leaves from
    // there even if it was still arriving.
    ui_state_showing->RestoreAllTargets();
    Sequence sides(*this);
    sides.SetId(SidesId);
    const auto send = [&](Object& target, double at, float seconds) {
        sides.Insert(at, Tween::Move(target, ui_state_hidden->GetAnchoredPosition(target), seconds));
    };
    for (size_t i = 0; i < leftCovers.size(); ++i) send(*leftCovers[i], static_cast<double>(i) * 0.1, 0.3f);
    send(*rightCovers.front(), 0, 0.3f);
    for (size_t i = 0; i < buttonsHome.size(); ++i) {
        send(buttonsHome[i]->Owner(), static_cast<double>(i) * 0.04, 0.2f);
    }
    if (!Configuration::IsGameplayPlatformMobile()) return;
    for (size_t i = 0; i < buttonsHomeMobile.size(); ++i) {
        sides.Insert(static_cast<double>(i) * 0.04, Tween::Scale(*buttonsHomeMobile[i], 0, 0.2f));
    }
}

// The settings want the middle of the screen, so the buttons leave upwards, and come back from the last to the first.
void UIMenu::MoveButtons(bool up) {
    // Idle keeps Update from handling menu input during the move. Nothing here ends it:
    // OpenSettings leaves it so while the settings are open, and OnSubmenuSettingsClosing calls
    // GoHomeIn afterwards.
    CURRENT_MODE = Idle;
    cursor->Disable();
    Tween::Kill(ButtonsId);  // whoever turns round at once finds them still leaving
    Sequence motion(*this);
    motion.SetId(ButtonsId);
    areButtonsUp_ = up;
    const UITransformStateStorage& to = up ? *ui_state_buttons_up : *ui_state_showing;
    if (!up) SetButtonSprites(Settings);
    for (size_t step = 0; step < buttonsHome.size(); ++step) {
        // On the way back Settings, index 6, is step 0 and starts at 0.2 seconds; Team is step 6,
        // starts at 6 * 0.05 + 0.2 = 0.5 and lands at 0.8.
        Object& button = buttonsHome[up ? step : buttonsHome.size() - 1 - step]->Owner();
        const double at = static_cast<double>(step) * 0.05 + (up ? 0 : 0.2);
        motion.Insert(at, Tween::Move(button, to.GetAnchoredPosition(button), up ? 0.5f : 0.3f));
    }
    if (!Configuration::IsGameplayPlatformMobile()) return;
    for (size_t i = 0; i < buttonsHomeMobile.size(); ++i) {
        motion.Insert(static_cast<double>(i) * 0.05,
                      Tween::Scale(*buttonsHomeMobile[i], up ? 0 : PhoneButtonScale, 0.3f));
    }
}

// --- Opening and closing

void UIMenu::Show() {
    CURRENT_MODE = Idle;
    MapBehindMenus::link->blur(1, 0.5f);
    Owner().SetActive(true);
    RefreshTyrantEgg();
    SetButtonSprites(-1);
    cursorIndex_ = 0;
    MarkPhoneButton();
    ShowSides();
    Tween::Kill(*backgroundCover);
    backgroundCover->SetColor({0, 0, 0, 0});
    Tween::Fade(*backgroundCover, CoverAlpha, 0.4f);
    if (visor) visor->Show();
    RefreshVisor();
    GoHomeIn(SecondsAfterOpening);
    section_currencies->SetActive(true);
    RefreshCoinsLabel();
    RefreshReputationLabel();
    SFX::PlayGenericMenuOpen();
    ScreenInput::ShowBackButton(0.3f);
    // What the tabs fetch is collected in upcoming_, which is held until Hide's delayed call
    // clears it.
    for (const Ref<UIMenuTab>& tab : tabs_) {
        if (tab && SaveData::current) tab->Prefetch(upcoming_);
    }
}

void UIMenu::Hide(InventoryCloseIntent intent) {
    CURRENT_MODE = Idle;
    MapBehindMenus::link->unblur(0.5f);
    SetButtonSprites(-1);
    HideSides();
    // GoHomeIn registers its delayed call under this object, so closing soon after opening drops
    // it; otherwise it would set Home on a menu that is on its way out.
    Tween::Kill(*this);
    Tween::Kill(*backgroundCover);
    // Full shade first, so the fade out starts from the same value even when the fade in was cut
    // short.
    backgroundCover->SetColor({0, 0, 0, CoverAlpha});
    Tween::Fade(*backgroundCover, 0, 0.4f);
    // Waits out the 0.4 second fade and the buttons, the last of which is gone at 6 * 0.04 + 0.2 =
    // 0.44 seconds. The warpstone or storage menu opens only after this one is inactive.
    Tween::After(*this, 0.5, [this, intent] {
        Owner().SetActive(false);
        upcoming_ = {};
        if (intent == InventoryCloseIntent::UsingPortableWarpstone) {
            MapBehindMenus::link->openWarpstoneMenu();
        } else if (intent == InventoryCloseIntent::UsingPortableStorage) {
            MapBehindMenus::link->openStorageMenu();
        }
    }).SetId(*this);
    if (visor) visor->Hide();
    SFX::PlayGenericMenuClose();
    UICancellationOverlayMobile::Hide(0);
}

// From then on a button is marked, and the player can choose it.
void UIMenu::GoHomeIn(double seconds, std::function<void()> done) {
    CURRENT_MODE = Idle;
    Tween::After(*this, seconds, [this, done = std::move(done)] {
        CURRENT_MODE = Home;
        SelectButton(cursorIndex_);
        // Runs last, after Home is set and the button marked, so that it may change the mode
        // again, as the inventory's callback does through Hide or ShowNotice.
        if (done) done();
    }).SetId(*this);
}

// --- Tabs that close

void UIMenu::ReturnFrom(HomeButton button, std::function<void()> done) {
    // GoHomeIn marks the button at cursorIndex_, so the player finds the cursor on the tab just
    // left.
    cursorIndex_ = button;
    ShowSides();
    RefreshVisor();
    GoHomeIn(SecondsAfterTab, std::move(done));
    ScreenInput::ShowBackButton(0.3f);
}

void UIMenu::OnSubmenuInventoryClosing(InventoryCloseIntent intent) {
    ReturnFrom(Inventory, [this, intent] {
        if (intent == InventoryCloseIntent::None) return;
        const bool canWarp = SaveData::current != nullptr && SaveData::current->CanUsePortableWarpstone();
        // Portable storage needs no check, the warpstone does: if it can't be used, the menu stays
        // open and a notice appears. All this waits until the menu is home again, since Hide
        // slides out what ReturnFrom brings in.
        if (intent == InventoryCloseIntent::UsingPortableStorage || canWarp) return Hide(intent);
        SFX::PlayGenericBack();
        ShowNotice(GameStrings::Get("ui-patch-114/portable-errors", 2));
    });
}

void UIMenu::OnSubmenuSettingsClosing() {
    // OpenSettings sent the buttons up with MoveButtons and left the sides alone, so ShowSides
    // isn't needed here. The right cover moves back only if it was extended.
    MoveButtons(false);
    SwitchRightCover(false);
    RefreshVisor();
    GoHomeIn(SecondsAfterSettings);
    ScreenInput::ShowBackButton(0.3f);
}

// --- The player's input

bool UIMenu::IsInputTaken() {
    return DeveloperTools::link->isMenuOpen();
}

void UIMenu::Update() {
    // The edge beyond which they wait is another one once the game fills the screen.
    if (areButtonsUp_ && !Tween::IsRunning(ButtonsId)) {
        for (const Ref<Image>& button : buttonsHome)
            button->Owner().Rect().SetPosition(ui_state_buttons_up->GetAnchoredPosition(button->Owner()));
    }
    if (IsInputTaken()) return;
    // Idle and InTab match no branch, as open tabs read their own input.
    if (CURRENT_MODE == Home) {
        UpdateHome();
    } else if (CURRENT_MODE == InConfirmation) {
        dialogs_.UpdateControl();
    } else if (CURRENT_MODE == InCustomRules && customModeUI_) {
        customModeUI_->UpdateControl();
    }
    if (Configuration::DEBUG_ALLOW_SHORTCUTS && UIMenuShortcuts::Take()) RefreshCoinsLabel();
}

void UIMenu::UpdateHome() {
    // Leaving comes first: a frame with both back and action closes the menu and opens nothing.
    if (ManagerInput::BACK_JUST_PRESSED() || ManagerInput::MENU_JUST_PRESSED() ||
        UICancellationOverlayMobile::CheckForTrigger()) {
        return Hide();
    }
    const bool isTapped = TakeTaps();
    // On phones the buttons stand in two rows.
    const int32_t step =
        Configuration::IsGameplayPlatformMobile() ? ScreenInput::GridStep(PhoneColumns) : ScreenInput::ListStep();
    if (step != 0) MoveCursor(step);
    MarkPhoneButton();
    if (!isTapped && !ManagerInput::ACTION_JUST_PRESSED()) return;
    Open(cursorIndex_);
    SFX::PlayGenericSelect();
}

bool UIMenu::TakeTaps() {
    if (!Configuration::IsGameplayPlatformMobile()) return false;
    bool isTapped = false;
    for (size_t i = 0; i < buttonsHomeMobile.size(); ++i) {
        if (!MobileButtonController::WasTapped(buttonsHomeMobile[i])) continue;
        cursorIndex_ = static_cast<int32_t>(i);
        isTapped = true;
    }
    return isTapped;
}

void UIMenu::MarkPhoneButton() {
    for (size_t i = 0; i < buttonsHomeMobile.size(); ++i) {
        // Without a wanted cursor no phone button is marked. The bool picks the sprite: 0 plain, 1
        // chosen.
        const bool isMarked = ManagerInput::IsCursorWanted() && static_cast<int32_t>(i) == cursorIndex_;
        buttonsHomeMobile[i]->Get<Image>()->SetSprite(buttonSprites[isMarked]);
    }
}

void UIMenu::MoveCursor(int32_t step) {
    const bool isPhone = Configuration::IsGameplayPlatformMobile();
    const auto count = static_cast<int32_t>(isPhone ? buttonsHomeMobile.size() : buttonsHome.size());
    // Adding count before the remainder keeps it from going negative: from 0, a step of -1 among
    // seven buttons gives (0 - 1 + 7) % 7 = 6. On a phone a step of 3 from 4 gives (4 + 3 + 6) % 6
    // = 1. A step back may not be larger than count.
    cursorIndex_ = (cursorIndex_ + step + count) % count;
    SFX::PlayGenericCursorMove();
    SelectButton(cursorIndex_);
}

void UIMenu::Open(int32_t index) {
    cursorIndex_ = index;
    // The sixth phone button shares index 5 with CustomMode, so the platform decides. cursorIndex_
    // keeps that 5, and the mark returns to the same phone button afterwards.
    if (index == Settings || (index == CustomMode && Configuration::IsGameplayPlatformMobile())) return OpenSettings();
    if (index == CustomMode) return OpenCustomRules();
    OpenTab(static_cast<HomeButton>(index));
}

void UIMenu::OpenTab(HomeButton button) {
    if (!tabs_[button]) return;
    CURRENT_MODE = InTab;
    HideSides();
    tabs_[button]->Show();
}

void UIMenu::OpenSettings() {
    if (!tabs_[Settings]) return;
    MoveButtons(true);
    tabs_[Settings]->Show();
}

void UIMenu::OpenCustomRules() {
    if (SaveData::current == nullptr || !SaveData::current->custom.IsActive()) {
        return ShowNotice(GameStrings::Get("ui-patch-112/menu", 4));
    }
    // Made anew each time and discarded when it closes. The home buttons stay in place meanwhile,
    // so Home can be set at once, without GoHomeIn.
    customModeUI_ = UIPrefabLoader::Spawn<CustomRulesScreen>("ui-custom-configuration", &Owner());
    if (!customModeUI_) return;
    CURRENT_MODE = InCustomRules;
    customModeUI_->Show(
        nullptr, [] {}, false,
        [this] {
            if (customModeUI_) Panel::Discard(customModeUI_->Owner());
            customModeUI_ = nullptr;
            CURRENT_MODE = Home;
        });
}

void UIMenu::ShowNotice(const std::string& text) {
    // Update drives the dialog only in InConfirmation. The callbacks take the mode to Idle and
    // back to Home, so UpdateHome doesn't run again until `then` has been called.
    CURRENT_MODE = InConfirmation;
    dialogs_.Tell(text, {.atOnce = [this] { CURRENT_MODE = Idle; }, .then = [this] { CURRENT_MODE = Home; }});
}
