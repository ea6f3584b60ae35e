#pragma once

#include <string_view>

#include "engine/text/Label.h"
#include "game/battle/rules/BattleSide.h"
#include "game/battle/scene/BattlePart.h"

// The numbers and words that jump out of a creature. Each is a copy of a template with a group and a label inside.
class FloatingLabels : public Registered<FloatingLabels, BattlePart> {
  public:
    static void Declare(Fields<FloatingLabels>& fields);

    struct Style {
        float seconds = 0.5f;  // for which it stands
        int size = 0;          // of its letters; 0: the template's
        int distance = 150;    // toward the middle of the field
        int height = 0;
    };
    void ShowGeneric(BattleSide side, std::string_view text, const Style& style);
    void ShowDamage(BattleSide side, int32_t amount);
    void ShowHeal(BattleSide side, int32_t amount);  // above 0
    void ShowCritical(BattleSide side);
    void ShowEvasion(BattleSide side);

    Ref<Object> labelDamageTemplate, labelEvasionTemplate, labelCriticalTemplate, labelHealTemplate,
        labelGenericTemplate;

  private:
    void Show(const Object& pattern, BattleSide side, std::string_view text, const Style& style);
    static void SetupSpecialFontForGenericLabel(Label& label);
};
