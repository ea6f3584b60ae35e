#pragma once

#include <vector>

#include "game/battle/scene/BattlePart.h"
#include "game/data/DatabaseSkills.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/widgets/WidgetInfoSkill.h"

// The four skills of the creature on the field, with what each costs and the card of the one under the cursor. On
// phones the card shows while a finger rests on a skill.
class SkillsMenu : public Registered<SkillsMenu, BattlePart> {
  public:
    static void Declare(Fields<SkillsMenu>& fields);

    void SkillsButtonPressed();
    void UpdateControl();
    void SkillButtonPressed(int32_t slot);
    void CancelSkillsMenu();
    bool IsShown() const { return Panel::IsShown(*skillsBox); }
    int32_t GetCursorIndex() const { return optionSkillIndex_; }

    Ref<Object> skillsBox, skillCursor, skillKey;
    std::vector<Ref<Object>> skillButtons;
    Ref<WidgetInfoSkill> widget_infoSkill;
    SpritePtr sprite_skillSlotNormal, sprite_skillSlotHighlighted;
    Color costColor, tooCostlyColor;

  private:
    const DatabaseSkills::Entry* SkillIn(int32_t slot) const;  // none for an empty one
    bool FollowFinger();
    void RefreshSkillsBox();
    void RefreshSkillsBoxCursor();
    // Shows the card, or hides it for an empty slot.
    void PopulateSkillInfo(int32_t slot);
    void Hide(float backButtonSeconds);

    int32_t optionSkillIndex_ = 0;
    int32_t lastSkillSlotIndex_ = 0;
    int32_t heldSlot_ = -1;  // under a finger in the last frame; beyond the slots for none
    double heldSince_ = 0;
};
