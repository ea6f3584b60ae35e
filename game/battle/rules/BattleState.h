#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "game/battle/rules/BattleEvent.h"
#include "game/battle/rules/BattleRewards.h"
#include "game/battle/rules/BattleSide.h"
#include "game/battle/rules/CustomBattleState.h"
#include "game/battle/rules/InitializationProfile.h"
#include "game/battle/rules/SceneInfo.h"
#include "game/battle/rules/UnitSnapshot.h"

// Everything that a battle knows while it goes on. The rules read and change it; the screen may read it between turns.
struct BattleState {
    struct Side {
        std::shared_ptr<Party> party;
        int32_t current = 0;  // who is on the field, by place in the party; changes with Enter
        const DatabaseMonsters::Entry* species = nullptr;  // that one's
        int32_t lastSkill = 0;                             // 0: none since the last exchange
    };

    std::shared_ptr<SaveData> game;  // always there
    InitializationProfile profile;
    std::array<Side, 2> sides;
    SceneInfo infoScene;
    CustomBattleState currentCustomBattleState;
    BattleRewards rewards;
    std::vector<UnitPtr> playerUnitsThatWereAlreadyFainted;
    DatabaseItems::List foodFedForCapture;  // each as often as it was thrown
    int32_t turnsWithoutNews = 0;           // in which nobody has fallen, and nothing was thrown
    int32_t timesThePlayerMissed = 0;
    int32_t timesAttemptedToFlee = 0;
    int32_t timesFailedToCapture = 0;
    bool debugCaptureSuccess = false;

    Side& Of(BattleSide side) { return sides[static_cast<size_t>(side)]; }
    const Side& Of(BattleSide side) const { return sides[static_cast<size_t>(side)]; }

    const UnitPtr& FieldedPtr(BattleSide side) const {
        return Of(side).party->units[static_cast<size_t>(Of(side).current)];
    }
    Unit& Fielded(BattleSide side) const { return *FieldedPtr(side); }
    // None for a place that doesn't exist.
    Unit* At(BattleSide side, int32_t index) const;

    // Someone else comes to the field, who has used no skill yet. Opponents are known from then on.
    void Enter(BattleSide side, int32_t index);
    // Whether the creature on the field only seems to faint, since the story still needs it.
    bool GetsUpAgain(BattleSide side) const;
    // Bosses of the story don't run out of breath.
    void RefreshBoss();

    // Adds an event about the creature on the field of a side, the second one with its status box. It is complete with
    // what the caller writes into it.
    BattleEvent& Tell(BattleEvents& events, BattleEvent::Kind kind, BattleSide side) const;
    BattleEvent& TellWithBox(BattleEvents& events, BattleEvent::Kind kind, BattleSide side) const;

    // How the creature on the field is now, for its status box; or both.
    using BoxPair = std::array<std::optional<UnitSnapshot>, 2>;
    UnitSnapshot Box(BattleSide side) const;
    BoxPair Boxes() const { return {Box(BattleSide::Player), Box(BattleSide::Enemy)}; }

    // The element that the creature on the field has at the moment: bosses of the story change theirs.
    std::string_view ElementOf(BattleSide side) const;

  private:
    bool areNamesakes_ = false;  // the two on the field
};
