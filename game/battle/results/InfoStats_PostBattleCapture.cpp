/*
 * Fills the card of a captured creature from the unit, with the pictures and the name made by
 * ResultScreens and the numbers by StatLabels.
 */
#include "game/battle/results/InfoStats_PostBattleCapture.h"

#include "game/battle/results/ResultScreens.h"

void InfoStats_PostBattleCapture::Declare(Fields<InfoStats_PostBattleCapture>& fields) {
    fields("labelNickname", &InfoStats_PostBattleCapture::labelNickname);
    fields("label_hp", &InfoStats_PostBattleCapture::label_hp);
    fields("label_sta", &InfoStats_PostBattleCapture::label_sta);
    fields("label_atk", &InfoStats_PostBattleCapture::label_atk);
    fields("label_def", &InfoStats_PostBattleCapture::label_def);
    fields("label_spd", &InfoStats_PostBattleCapture::label_spd);
    fields("displayPreview", &InfoStats_PostBattleCapture::displayPreview);
    fields("displayElement", &InfoStats_PostBattleCapture::displayElement);
}

void InfoStats_PostBattleCapture::Populate(Unit& unit, Stats stats) {
    labelNickname->SetText(ResultScreens::NameOf(unit));
    // The caller chooses between raw values and those with bonuses; the choice holds for all five
    // labels, so a card never mixes the two.
    StatLabels{*label_hp, *label_sta, *label_atk, *label_def, *label_spd}.Show(unit, stats);
    ResultScreens::ShowPreview(*displayPreview, unit, 0.5f);
    ResultScreens::ShowElement(*displayElement, unit, "circular", 64);
}
