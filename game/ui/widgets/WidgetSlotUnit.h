#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/creature/Unit.h"
#include "game/ui/widgets/UIWidget.h"
#include "game/ui/widgets/WidgetBar.h"

// The card of one creature of the party: who it is and how it fares.
class WidgetSlotUnit : public Registered<WidgetSlotUnit, UIWidget> {
  public:
    static void Declare(Fields<WidgetSlotUnit>& fields);

    void Populate(const UnitPtr& unit);  // none: the card of an empty place
    bool HasEffectContainer() const { return containerEffect && labelEffect; }
    // The illness that it has, if any.
    void RefreshEffectDisplay(Unit& unit);
    void ClearEffectDisplay();

    Ref<Object> ui_RT;  // the card's frame, which is tinted
    Ref<Label> ui_nickname, ui_level, ui_hp, ui_sta, ui_exp;
    Ref<Image> ui_preview, ui_element, ui_rarity;
    Ref<WidgetBar> ui_hpBar, ui_staBar, ui_expBar;
    Ref<Object> tagLevel;
    Ref<Label> titleHP, titleSTA, titleLevel;
    SpritePtr spriteFilled, spriteEmpty;  // of the card itself

    // These may be missing.
    Ref<Object> containerEffect;
    Ref<Label> labelEffect;
    Ref<Image> displayEffect, cosmicBorder;

  private:
    void ShowContents(bool areShown);
    void WriteTexts(Unit& unit);
    void ShowPictures(Unit& unit);
    void RefreshBars(Unit& unit);
    void Tint(bool isFainted);
};
