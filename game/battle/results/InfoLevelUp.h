#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/creature/Unit.h"
#include "game/ui/widgets/UIWidget.h"

// A creature's level and values before and after a battle, side by side and without its cores.
class InfoLevelUp : public Registered<InfoLevelUp, UIWidget> {
  public:
    static void Declare(Fields<InfoLevelUp>& fields);

    void Populate(Unit& unit, const Unit::ExperienceApplicationResult& progress);

    Ref<Label> labelNickname;
    Ref<Label> label_old_level, label_old_hp, label_old_sta, label_old_atk, label_old_def, label_old_spd;
    Ref<Label> label_new_level, label_new_hp, label_new_sta, label_new_atk, label_new_def, label_new_spd;
    Ref<Image> displayPreview, displayElement;
};
