/*
 * Fills a settings row with its icon, its localized text and the colour that marks the selected
 * entry, and on phones fits the icon's scale to the row's height.
 */
#include "game/ui/lists/OSAUIMenuSettings.h"

#include <algorithm>

#include "game/core/Configuration.h"
#include "game/ui/lists/RowColors.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr float PhoneIconScale = 1.23f;
constexpr float LargestPartOfRow = 0.75f;

// Larger on phones, most of all where the screen is nearly square, but never larger than its row.
void ScaleIcon(UIMenuSettingsViewHolder& views) {
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    // Without a phone or a profile the icon keeps the scale of its layout.
    if (!Configuration::IsGameplayPlatformMobile() || profile == nullptr) return;
    Rectangle& icon = views.displayIcon->Rect();
    // With a row 100 high and an icon 60 high the limit is 0.75 * 100 / 60 = 1.25. A multiplier of
    // 1 gives 1.23 and stands; one of 1.2 would give 1.476 and is cut to 1.25.
    const float largest = LargestPartOfRow * views.buttonBase->Rect().Size().y / icon.Size().y;
    icon.SetScale(std::min(profile->settingsOSASlotIconScaleMultiplier * PhoneIconScale, largest));
}

}  // namespace

void OSAUIMenuSettings::UpdateViewsHolder(UIMenuSettingsViewHolder& views, const OSA_ItemModel_UIMenuSettings& model) {
    views.displayIcon->SetSprite(model.icon);
    views.displayIcon->SetEnabled(model.icon != nullptr);
    ScaleIcon(views);
    views.localization->targetFile = model.textTargetFile;
    views.localization->targetLine = model.textTargetLine;
    views.localization->RefreshLocalization();
    views.buttonBase->SetColor(RowColors::Of(model.selected));
}
