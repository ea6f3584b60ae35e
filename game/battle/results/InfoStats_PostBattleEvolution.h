#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/creature/Unit.h"
#include "game/ui/widgets/UIWidget.h"

// A card with the name, the element and the five values of a creature that has just evolved.
class InfoStats_PostBattleEvolution : public Registered<InfoStats_PostBattleEvolution, UIWidget> {
  public:
    static void Declare(Fields<InfoStats_PostBattleEvolution>& fields);

    void Populate(Unit& unit);

    Ref<Label> labelNickname, label_hp, label_sta, label_atk, label_def, label_spd;
    Ref<Image> displayElement;
};
