/*
 * Fills the card of an evolved creature with its name, values and element, and leaves the
 * creature's picture to others, since this card has no preview.
 */
#include "game/battle/results/InfoStats_PostBattleEvolution.h"

#include "game/battle/results/ResultScreens.h"
#include "game/battle/results/StatLabels.h"

void InfoStats_PostBattleEvolution::Declare(Fields<InfoStats_PostBattleEvolution>& fields) {
    fields("labelNickname", &InfoStats_PostBattleEvolution::labelNickname);
    fields("label_hp", &InfoStats_PostBattleEvolution::label_hp);
    fields("label_sta", &InfoStats_PostBattleEvolution::label_sta);
    fields("label_atk", &InfoStats_PostBattleEvolution::label_atk);
    fields("label_def", &InfoStats_PostBattleEvolution::label_def);
    fields("label_spd", &InfoStats_PostBattleEvolution::label_spd);
    fields("displayElement", &InfoStats_PostBattleEvolution::displayElement);
}

void InfoStats_PostBattleEvolution::Populate(Unit& unit) {
    labelNickname->SetText(ResultScreens::NameOf(unit));
    // No kind of value is passed, so the default applies and the card shows raw values without
    // bonuses.
    StatLabels{*label_hp, *label_sta, *label_atk, *label_def, *label_spd}.Show(unit);
    ResultScreens::ShowElement(*displayElement, unit, "", 64);
}
