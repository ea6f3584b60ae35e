/*
 * Lets the player set one of the two volumes of the present game, in steps or, on phones, also by
 * dragging the slider. The same code serves both, as kind_ chooses the field, the panel and the
 * box. A change is stored in SaveData::current first, then shown on the slider and applied to what
 * is heard. Open gives the panel input only after its animation, and Close returns it to the list.
 */
#include "game/frontend/settings/SettingsVolume.h"

#include <algorithm>

#include "engine/interface/Slider.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/AmountInput.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/UIMenu.h"

namespace {

constexpr int32_t Loudest = 10;
constexpr int32_t Quieter = 52, Louder = 53;  // lines
constexpr double SecondsUntilBox = 0.2, SecondsUntilBoxWorks = 0.6;
constexpr double BoxGrowSeconds = 0.2, SecondsUntilClosed = 0.5;

}  // namespace

// This refers into SaveData::current and is fetched anew for each use, because loading a game
// replaces that object.
int32_t& SettingsVolume::Volume() const {
    return kind_ == Kind::Sounds ? SaveData::current->volumeSFX : SaveData::current->volumeBGM;
}

Object& SettingsVolume::Panel() const {
    return kind_ == Kind::Sounds ? *tab_.ui_submenu_sfx : *tab_.ui_submenu_bgm;
}

Object& SettingsVolume::Box() const {
    return kind_ == Kind::Sounds ? *tab_.ui_submenu_sfx_slot : *tab_.ui_submenu_bgm_slot;
}

Slider& SettingsVolume::Bar() const {
    return *Box().Find("slider")->Get<Slider>();
}

// No number is passed on, so the new volume has to be stored before this call.
void SettingsVolume::Refresh() const {
    kind_ == Kind::Sounds ? AudioManager::RefreshVolumeBGS() : AudioManager::RefreshVolumeBGM();
}

void SettingsVolume::Show() const {
    // The listener from Initialize calls Show, so the value is set silently to keep the two from
    // calling each other.
    Bar().SetValueSilently(static_cast<float>(Volume()));
    Bar().handle->Find("value")->Get<Label>()->SetText(std::to_string(Volume()));
}

// Only phones have a finger to drag it; elsewhere it shows the volume.
void SettingsVolume::Initialize() {
    Slider& bar = Bar();
    bar.wholeNumbers = true;
    bar.ClearListeners();
    if (!Configuration::IsGameplayPlatformMobile()) return bar.SetEnabled(false);
    bar.OnChange([this](float value) {
        Volume() = static_cast<int32_t>(value);
        Show();
        SFX::PlayGenericItemFound();
        Refresh();
    });
}

void SettingsVolume::Open() {
    tab_.BeginPanel();
    constexpr const char* Texts = "ui/menu-settings";
    tab_.ui_menu->SetHints({{"LEFT", {Texts, Quieter}}, {"RIGHT", {Texts, Louder}}, {"B", {"ui/menu", 3}}});
    Panel().SetActive(false);
    Box().Rect().SetScale(0);
    Show();
    Sequence(tab_)
        .CallAt(SecondsUntilBox, [this] { Panel().SetActive(true); })
        .Insert(SecondsUntilBox, Tween::Scale(Box(), 1, BoxGrowSeconds))
        .CallAt(SecondsUntilBoxWorks, [this] {
            using Mode = UIMenuSettings::Mode;
            tab_.CURRENT_MODE = kind_ == Kind::Sounds ? Mode::SUBMENU_SFX : Mode::SUBMENU_BGM;
        });
}

void SettingsVolume::Update() {
    if (ScreenInput::Back()) return Close();
    const bool areSounds = kind_ == Kind::Sounds;
    const Ref<Object>& less = areSounds ? tab_.mobileSFXLeft : tab_.mobileBGMLeft;
    const Ref<Object>& more = areSounds ? tab_.mobileSFXRight : tab_.mobileBGMRight;
    if (const int step = AmountInput::Step(less.Get(), more.Get()); step != 0) Change(step);
}

// At 10 a step of 1 is clamped back to 10, equals the stored volume and ends here without a sound.
// Music that plays can be heard changing, while sounds need a sample.
void SettingsVolume::Change(int32_t step) {
    const int32_t volume = std::clamp(Volume() + step, 0, Loudest);
    if (volume == Volume()) return;
    Volume() = volume;
    Show();
    if (kind_ == Kind::Sounds) SFX::PlayGenericItemFound();
    Refresh();
}

// The box shrinks for 0.2 seconds; at 0.5 the panel is switched off and the list gets its input
// back.
void SettingsVolume::Close() {
    tab_.EndPanel();
    tab_.ui_menu->SwitchRightCover(false);
    Box().Rect().SetScale(1);
    Sequence(tab_).Append(Tween::Scale(Box(), 0, BoxGrowSeconds)).CallAt(SecondsUntilClosed, [this] {
        Panel().SetActive(false);
        tab_.CURRENT_MODE = UIMenuSettings::Mode::HOME;
    });
}
