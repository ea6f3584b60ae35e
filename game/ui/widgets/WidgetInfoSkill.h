#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseSkills.h"
#include "game/ui/widgets/UIWidget.h"

// The card of one skill: its name, numbers, description, element and icons. The list of skills to be learned again also
// has the level and the price on it.
class WidgetInfoSkill : public Registered<WidgetInfoSkill, UIWidget> {
  public:
    static void Declare(Fields<WidgetInfoSkill>& fields);

    // Without a level above 0 the card shows neither level nor price. The same skill again changes nothing, unless the
    // language has changed; no skill leaves the texts as they are.
    void Populate(const DatabaseSkills::Entry* skill, int32_t showRequiredLevel = -1, int32_t showPrice = -1);
    void Clear();
    bool HasDisplayInfo() const { return currentSkillBeingDisplayed_ != nullptr; }

    Ref<Label> ui_name, ui_pow, ui_acc, ui_sta, ui_spd, ui_crit, ui_description;
    Ref<Label> labelEffect;  // the caption of the effect's icon; may be missing
    Ref<Image> ui_effect;
    Ref<Object> labelsContainer;         // all numbers
    std::vector<SpritePtr> slotSprites;  // of the card itself: empty and filled
    Ref<Image> iconDisplay, elementDisplay;

  private:
    void WriteTexts(const DatabaseSkills::Entry& skill);
    void ShowEffect(const DatabaseSkills::Entry& skill);
    void SetBackground(size_t index);
    void WriteChild(const char* name, const std::string& text);

    const DatabaseSkills::Entry* currentSkillBeingDisplayed_ = nullptr;
    int32_t knownUpdateFlag_ = 0;  // of the texts that it shows
};
