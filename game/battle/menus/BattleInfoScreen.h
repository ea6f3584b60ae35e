#pragma once

#include "game/battle/results/InfoStats_PostBattleCapture.h"

// The values of both creatures on the field side by side, with all that cores and effects add.
class BattleInfoScreen : public Registered<BattleInfoScreen> {
  public:
    static void Declare(Fields<BattleInfoScreen>& fields) {
        fields("playerStatsBox", &BattleInfoScreen::playerStatsBox);
        fields("enemyStatsBox", &BattleInfoScreen::enemyStatsBox);
    }

    void Populate(Unit& player, Unit& enemy) {
        playerStatsBox->Populate(player, InfoStats_PostBattleCapture::Stats::WithBonuses);
        enemyStatsBox->Populate(enemy, InfoStats_PostBattleCapture::Stats::WithBonuses);
    }

    Ref<InfoStats_PostBattleCapture> playerStatsBox, enemyStatsBox;
};
