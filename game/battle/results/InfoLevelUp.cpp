/*
 * Fills the two columns of a level-up panel. The old numbers come from the unit kept in the
 * experience result and the new ones from the unit as it is now, and both pass through StatLabels
 * in the same raw form, so they can be compared.
 */
#include "game/battle/results/InfoLevelUp.h"

#include "game/battle/results/ResultScreens.h"
#include "game/battle/results/StatLabels.h"

void InfoLevelUp::Declare(Fields<InfoLevelUp>& fields) {
    fields("labelNickname", &InfoLevelUp::labelNickname);
    fields("label_old_level", &InfoLevelUp::label_old_level);
    fields("label_old_hp", &InfoLevelUp::label_old_hp);
    fields("label_old_sta", &InfoLevelUp::label_old_sta);
    fields("label_old_atk", &InfoLevelUp::label_old_atk);
    fields("label_old_def", &InfoLevelUp::label_old_def);
    fields("label_old_spd", &InfoLevelUp::label_old_spd);
    fields("label_new_level", &InfoLevelUp::label_new_level);
    fields("label_new_hp", &InfoLevelUp::label_new_hp);
    fields("label_new_sta", &InfoLevelUp::label_new_sta);
    fields("label_new_atk", &InfoLevelUp::label_new_atk);
    fields("label_new_def", &InfoLevelUp::label_new_def);
    fields("label_new_spd", &InfoLevelUp::label_new_spd);
    fields("displayPreview", &InfoLevelUp::displayPreview);
    fields("displayElement", &InfoLevelUp::displayElement);
}

void InfoLevelUp::Populate(Unit& unit, const Unit::ExperienceApplicationResult& progress) {
    // Without a kept unit both columns show the present one, so a creature of level 7 reads 7 and
    // 7.
    Unit& before = progress.originalUnitBeforeLevelUp ? *progress.originalUnitBeforeLevelUp : unit;
    labelNickname->SetText(ResultScreens::NameOf(unit));
    label_old_level->SetText(std::to_string(before.level));
    label_new_level->SetText(std::to_string(unit.level));
    // The labels bind by position, in the order hp, sta, atk, def, spd; two swapped ones would
    // still compile and show each other's value.
    StatLabels{*label_old_hp, *label_old_sta, *label_old_atk, *label_old_def, *label_old_spd}.Show(before);
    StatLabels{*label_new_hp, *label_new_sta, *label_new_atk, *label_new_def, *label_new_spd}.Show(unit);
    ResultScreens::ShowPreview(*displayPreview, unit, 0.4f);
    ResultScreens::ShowElement(*displayElement, unit, "", 64);
}
