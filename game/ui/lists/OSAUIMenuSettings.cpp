#include "OSAUIMenuSettings.h"

#include "Configuration.h"
#include "RowColors.h"
#include "ServiceMobile.h"

namespace {

constexpr float PhoneIconScale = 1.23f;

}  // namespace

void OSAUIMenuSettings::UpdateViewsHolder(UIMenuSettingsViewHolder& views, const OSA_ItemModel_UIMenuSettings& model) {
    views.displayIcon->SetSprite(model.icon);
    views.displayIcon->SetEnabled(model.icon != nullptr);
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    if (Configuration::IsGameplayPlatformMobile() && profile != nullptr) {
        views.displayIcon->Rect().SetScale(profile->settingsOSASlotIconScaleMultiplier * PhoneIconScale);
    }
    views.localization->targetFile = model.textTargetFile;
    views.localization->targetLine = model.textTargetLine;
    views.localization->RefreshLocalization();
    views.buttonBase->SetColor(RowColors::Of(model.selected));
}
