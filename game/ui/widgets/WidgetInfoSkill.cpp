/*
 * Writes one skill onto its card and remembers which skill, and which state of the game's texts,
 * the card was written for. Populate compares both to skip work when the same skill is asked for
 * again, and leaves texts and effect to helpers. Clear empties the card and forgets the skill, so
 * that HasDisplayInfo turns false and the next Populate writes anew.
 */
#include "game/ui/widgets/WidgetInfoSkill.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float BadgeSize = 50;

// The one that the card can tell of: an effect that a player sees on a creature.
const DatabaseSkills::Entry::EffectInfo* FindShownEffect(const DatabaseSkills::Entry& skill) {
    // The first fitting effect wins, in the order of the container. The pointer leads into the
    // skill's own data and lasts no longer than that.
    for (const auto& [id, effect] : skill.targetEffects) {
        if (effect.IsPrimary() || effect.IsSecondary()) return &effect;
    }
    return nullptr;
}

}  // namespace

void WidgetInfoSkill::Declare(Fields<WidgetInfoSkill>& fields) {
    fields("ui_name", &WidgetInfoSkill::ui_name);
    fields("ui_pow", &WidgetInfoSkill::ui_pow);
    fields("ui_acc", &WidgetInfoSkill::ui_acc);
    fields("ui_sta", &WidgetInfoSkill::ui_sta);
    fields("ui_spd", &WidgetInfoSkill::ui_spd);
    fields("ui_crit", &WidgetInfoSkill::ui_crit);
    fields("ui_description", &WidgetInfoSkill::ui_description);
    fields("labelEffect", &WidgetInfoSkill::labelEffect).Optional();
    fields("ui_effect", &WidgetInfoSkill::ui_effect);
    fields("labelsContainer", &WidgetInfoSkill::labelsContainer);
    fields("slotSprites", &WidgetInfoSkill::slotSprites).Count(2, 2);
    fields("iconDisplay", &WidgetInfoSkill::iconDisplay);
    fields("elementDisplay", &WidgetInfoSkill::elementDisplay);
}

void WidgetInfoSkill::Populate(const DatabaseSkills::Entry* skill, int32_t showRequiredLevel, int32_t showPrice) {
    const bool isSame = skill == currentSkillBeingDisplayed_ && knownUpdateFlag_ == GameStrings::updateFlag;
    // Level and price must both be at their default for the shortcut, since they are not
    // remembered: a call with level 12 writes the card again even for the same skill.
    const bool isKnown = isSame && showRequiredLevel == -1 && showPrice == -1;
    currentSkillBeingDisplayed_ = skill;
    knownUpdateFlag_ = GameStrings::updateFlag;
    // Skill and flag are stored before this exit, so after a null skill HasDisplayInfo is false
    // although the texts remain.
    if (skill == nullptr || isKnown) return;
    WriteTexts(*skill);
    labelsContainer->SetActive(true);
    SetBackground(1);
    const SpritePtr icon = Cache::GetSkillIconSprite(*skill);
    iconDisplay->SetSprite(icon);
    iconDisplay->SetEnabled(icon != nullptr);
    const DatabaseElements::Entry* element = skill->GetElementData();
    IconDisplay::Show(*elementDisplay, element ? Cache::GetElementIconSprite(*element, "stroke") : nullptr, BadgeSize);
    ShowEffect(*skill);
    if (showRequiredLevel < 1) return;
    WriteChild("value-level",
               Text::Replace(GameStrings::Get("ui/battle-ui", 3), "[value]", std::to_string(showRequiredLevel)));
    WriteChild("value-price", std::to_string(showPrice));
}

void WidgetInfoSkill::WriteTexts(const DatabaseSkills::Entry& skill) {
    ui_name->SetText(skill.GetLocalizedName());
    ui_description->SetText(skill.GetLocalizedDescription());
    ui_pow->SetText(std::to_string(skill.damageTargetPower));
    // An accuracy below 0 counts as certain: -1 reads "100%", while 0 reads "0%".
    ui_acc->SetText(fmt::format("{}%", skill.accuracy < 0 ? 100 : skill.accuracy));
    ui_sta->SetText(std::to_string(skill.cost));
    ui_spd->SetText(std::to_string(skill.speed));
    ui_crit->SetText(fmt::format("{}%", skill.criticalChance));
}

void WidgetInfoSkill::ShowEffect(const DatabaseSkills::Entry& skill) {
    // Without a caption the icon is left out too, whatever effects the skill has.
    const auto* effect = labelEffect ? FindShownEffect(skill) : nullptr;
    if (labelEffect) labelEffect->SetEnabled(effect != nullptr);
    if (effect == nullptr) return IconDisplay::Clear(*ui_effect);
    IconDisplay::Show(*ui_effect, Cache::GetEffectIconSprite(Text::LowerAscii(effect->id.Id())), BadgeSize);
}

void WidgetInfoSkill::Clear() {
    for (const Ref<Label>& label : {ui_name, ui_pow, ui_acc, ui_sta, ui_spd, ui_crit, ui_description}) {
        label->SetText("");
    }
    labelsContainer->SetActive(false);
    SetBackground(0);
    for (const Ref<Image>& icon : {ui_effect, iconDisplay, elementDisplay}) IconDisplay::Clear(*icon);
    if (labelEffect) labelEffect->SetEnabled(false);
    currentSkillBeingDisplayed_ = nullptr;
}

void WidgetInfoSkill::SetBackground(size_t index) {
    Image* background = Owner().Get<Image>();
    // The image sits on the card's own object; a card without one is left as it is.
    if (background != nullptr && index < slotSprites.size()) background->SetSprite(slotSprites[index]);
}

void WidgetInfoSkill::WriteChild(const char* name, const std::string& text) {
    const Object* child = Owner().FindDeep(name);
    // A card without such a child, or whose child has no label, is passed over.
    if (Label* label = child != nullptr ? child->Get<Label>() : nullptr) label->SetText(text);
}
