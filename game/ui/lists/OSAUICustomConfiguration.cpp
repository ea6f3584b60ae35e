/*
 * Draws one rule of the custom game mode into a row: texts, icon, background, and the indicator of
 * arrows and dots. The rules come from the current save on each fill, while the screen that owns
 * the model decides whether the rule can be changed now.
 */
#include "game/ui/lists/OSAUICustomConfiguration.h"

#include "game/foundation/HxUtils.h"
#include "game/save/SaveData.h"

namespace {

constexpr Color Chosen{1, 0, 0, 1};

// One for every option, and the first for none of them.
void MakeDots(OSA_ViewHolder_UICustomConfiguration& views, const CustomSettingSlot& rule, const Custom& rules) {
    // Moves the index up by one, as dot 0 stands for none. With three options and the second in
    // effect, the index is 1 and dot 2 of 0 to 3 turns red.
    const int32_t chosen = rule.ComputeOptionIndex(rules) + 1;
    for (int32_t i = 0; i <= static_cast<int32_t>(rule.options.size()); ++i) {
        Object& dot = views.templateIndicatorDot->Clone(views.containerIndicators.Get());
        if (Image* picture = dot.Get<Image>()) picture->SetColor(i == chosen ? Chosen : Color{});
        dot.SetActive(true);
    }
}

void ShowIndicators(OSA_ViewHolder_UICustomConfiguration& views, const OSA_ItemModel_UICustomConfiguration& model,
                    const Custom& rules) {
    // Dots from the last fill must go first, or they would pile up. The template and the arrows
    // live in the same container and are spared.
    HxUtils::RemoveAllChildren(
        *views.containerIndicators,
        {views.templateIndicatorDot.Get(), views.indicatorArrowLeft.Get(), views.indicatorArrowRight.Get()});
    const bool canChange = model.owner->IsSettingSlotToggable(*model.settingSlot);
    views.indicatorArrowLeft->SetActive(canChange);
    views.indicatorArrowRight->SetActive(canChange);
    // A rule that is fixed at this moment shows neither arrows nor dots.
    if (!canChange) return;
    MakeDots(views, *model.settingSlot, rules);
    // The new dots were added to the container next to the arrows, so the arrows are moved back to
    // its two ends.
    views.indicatorArrowLeft->MoveFirst();
    views.indicatorArrowRight->MoveLast();
}

}  // namespace

void OSAUICustomConfiguration::UpdateViewsHolder(OSA_ViewHolder_UICustomConfiguration& views,
                                                 const OSA_ItemModel_UICustomConfiguration& model) {
    if (SaveData::current == nullptr) return;
    const Custom& rules = SaveData::current->custom;
    const CustomSettingSlot& rule = *model.settingSlot;
    views.labelTitle->SetText(rule.GetTitle());
    views.labelDescription->SetText(rule.GetCurrentLocalizedDescription(rules));
    const SpritePtr icon = model.owner->GetIconSprite(rule.iconName);
    // Hides the whole object when there is no icon, so a refilled row doesn't keep the one before.
    views.displayIcon->Owner().SetActive(icon != nullptr);
    if (icon != nullptr) {
        views.displayIcon->SetSprite(icon);
        views.displayIcon->UseNativeSize();
    }
    ShowIndicators(views, model, rules);
    views.cursor->SetActive(model.isSelected);
    views.displayBackground->SetSprite(model.isSelected ? model.owner->selectedSlotSprite
                                                        : model.owner->unselectedSlotSprite);
}
