#pragma once

#include "engine/scene/Image.h"
#include "game/battle/results/StatLabels.h"
#include "game/save/creature/Unit.h"
#include "game/ui/widgets/UIWidget.h"

// A card with a creature's name, picture, element and five values.
class InfoStats_PostBattleCapture : public Registered<InfoStats_PostBattleCapture, UIWidget> {
  public:
    static void Declare(Fields<InfoStats_PostBattleCapture>& fields);

    using Stats = StatLabels::Stats;
    void Populate(Unit& unit, Stats stats);

    Ref<Label> labelNickname, label_hp, label_sta, label_atk, label_def, label_spd;
    Ref<Image> displayPreview, displayElement;
};
