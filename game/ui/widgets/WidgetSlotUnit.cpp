/*
 * Draws the card of one creature, or that of an empty place. Populate switches the contents on or
 * off, then fills in texts, pictures, bars, tint and effect from the unit. The card does not keep
 * the unit, so a change to the creature shows only after another call. RefreshEffectDisplay can
 * also be called alone, to renew just the effect.
 */
#include "game/ui/widgets/WidgetSlotUnit.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/ui/widgets/HealthColor.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr Color StaminaColor{1, 0.92156863f, 0.015686275f, 1};
constexpr Color ExperienceColor{1, 0, 1, 1};
constexpr Color FaintedFrame{1, 0.16f, 0, 1};
constexpr float FaintedPreviewAlpha = 0.65f;
constexpr float RoundElementSize = 50;
constexpr float PreviewSize = 240;
constexpr float PreviewScale = 0.5f;

std::string OutOf(int32_t value, int32_t max) {
    return fmt::format("{}/{}", value, max);
}

}  // namespace

void WidgetSlotUnit::Declare(Fields<WidgetSlotUnit>& fields) {
    fields("ui_RT", &WidgetSlotUnit::ui_RT);
    fields("ui_nickname", &WidgetSlotUnit::ui_nickname);
    fields("ui_level", &WidgetSlotUnit::ui_level);
    fields("ui_hp", &WidgetSlotUnit::ui_hp);
    fields("ui_sta", &WidgetSlotUnit::ui_sta);
    fields("ui_exp", &WidgetSlotUnit::ui_exp);
    fields("ui_preview", &WidgetSlotUnit::ui_preview);
    fields("ui_element", &WidgetSlotUnit::ui_element);
    fields("ui_rarity", &WidgetSlotUnit::ui_rarity).Optional();
    fields("ui_hpBar", &WidgetSlotUnit::ui_hpBar);
    fields("ui_staBar", &WidgetSlotUnit::ui_staBar);
    fields("ui_expBar", &WidgetSlotUnit::ui_expBar);
    fields("tagLevel", &WidgetSlotUnit::tagLevel);
    fields("titleHP", &WidgetSlotUnit::titleHP);
    fields("titleSTA", &WidgetSlotUnit::titleSTA);
    fields("titleLevel", &WidgetSlotUnit::titleLevel);
    fields("spriteFilled", &WidgetSlotUnit::spriteFilled);
    fields("spriteEmpty", &WidgetSlotUnit::spriteEmpty);
    fields("containerEffect", &WidgetSlotUnit::containerEffect).Optional();
    fields("labelEffect", &WidgetSlotUnit::labelEffect).Optional();
    fields("displayEffect", &WidgetSlotUnit::displayEffect).Optional();
    fields("cosmicBorder", &WidgetSlotUnit::cosmicBorder).Optional();
}

void WidgetSlotUnit::Populate(const UnitPtr& unit) {
    ui_RT->SetActive(true);
    // The card's own image tells filled from empty; the frame that Tint colours is another one, on
    // ui_RT.
    if (Image* card = Owner().Get<Image>()) card->SetSprite(unit ? spriteFilled : spriteEmpty);
    ShowContents(unit != nullptr);
    if (cosmicBorder) cosmicBorder->Owner().SetActive(unit && unit->IsCosmic());
    if (unit == nullptr) {
        // The card may have shown a fainted creature before, whose red frame and effect must not
        // stay on an empty place.
        Tint(false);
        ClearEffectDisplay();
        return;
    }
    WriteTexts(*unit);
    ShowPictures(*unit);
    RefreshBars(*unit);
    Tint(unit->GetHP() <= 0);
    RefreshEffectDisplay(*unit);
}

void WidgetSlotUnit::ShowContents(bool areShown) {
    for (const Ref<Label>& label : {ui_nickname, ui_level, ui_hp, ui_sta, ui_exp, titleHP, titleSTA, titleLevel}) {
        label->SetEnabled(areShown);
    }
    ui_preview->SetEnabled(areShown);
    ui_element->SetEnabled(areShown);
    // Bars are switched through their objects, while the labels and pictures above are only
    // disabled and their objects stay active.
    for (const Ref<WidgetBar>& bar : {ui_hpBar, ui_staBar, ui_expBar}) bar->Owner().SetActive(areShown);
    tagLevel->SetActive(areShown);
}

void WidgetSlotUnit::WriteTexts(Unit& unit) {
    ui_nickname->SetText(Text::Upper(unit.GetNickname()));
    ui_level->SetText(std::to_string(unit.level));
    ui_hp->SetText(OutOf(unit.GetHP(), unit.GetMaxHP()));
    ui_sta->SetText(OutOf(unit.GetSTA(), unit.GetMaxSTA()));
    // The text from the table holds the place for the numbers: with 120 of 300 points, [amount]
    // becomes 120/300.
    ui_exp->SetText(
        Text::Replace(GameStrings::Get("ui/team", 34), "[amount]", OutOf(unit.GetEXP(), unit.GetNextEXP())));
}

void WidgetSlotUnit::ShowPictures(Unit& unit) {
    const DatabaseMonsters::Entry* species = unit.GetData();
    // The element hangs on the species, so without a species both pictures get no sprite.
    const DatabaseElements::Entry* element = species ? species->GetElementData() : nullptr;
    IconDisplay::Show(*ui_element, element ? element->GetIcon("circular") : nullptr, RoundElementSize);
    IconDisplay::Show(*ui_preview, species ? Cache::GetPreview(*species) : nullptr, PreviewSize);
    // The preview is laid out at 240 and then halved, which makes it 120 on the card.
    ui_preview->Rect().SetScale(PreviewScale);
}

void WidgetSlotUnit::RefreshBars(Unit& unit) {
    // Only the health bar's colour depends on how full it is; the other two keep theirs.
    ui_hpBar->Refresh(unit.GetHP(), unit.GetMaxHP(), HealthColor(unit.GetHP(), unit.GetMaxHP()), 0);
    ui_staBar->Refresh(unit.GetSTA(), unit.GetMaxSTA(), StaminaColor, 0);
    ui_expBar->Refresh(unit.GetEXP(), unit.GetNextEXP(), ExperienceColor, 0);
}

void WidgetSlotUnit::Tint(bool isFainted) {
    // Color{} stands for no tint, so the same call also undoes an earlier one.
    if (Image* frame = ui_RT->Get<Image>()) frame->SetColor(isFainted ? FaintedFrame : Color{});
    ui_preview->SetColor(Color{}.WithAlpha(isFainted ? FaintedPreviewAlpha : 1));
}

void WidgetSlotUnit::RefreshEffectDisplay(Unit& unit) {
    const BattleStatus::EffectPtr effect = unit.GetBattleStatus().GetPrimaryEffect();
    // ClearEffectDisplay checks for the container itself, so both cases can go through it.
    if (!HasEffectContainer() || effect == nullptr) return ClearEffectDisplay();
    containerEffect->SetActive(true);
    labelEffect->SetText(fmt::format("[ {} ]", effect->GetLocalizedName()));
    // The icon may be missing even where the container and its label exist; then the name alone is
    // shown.
    if (!displayEffect) return;
    displayEffect->SetSprite(effect->GetIcon());
    displayEffect->SetEnabled(displayEffect->GetSprite() != nullptr);
}

void WidgetSlotUnit::ClearEffectDisplay() {
    if (!HasEffectContainer()) return;
    containerEffect->SetActive(false);
    labelEffect->SetText("");
    if (displayEffect) IconDisplay::Clear(*displayEffect);
}
