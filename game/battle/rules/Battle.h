#pragma once

#include <optional>

#include "game/battle/rules/AIBot.h"
#include "game/battle/rules/BattleAction.h"
#include "game/battle/rules/BattleEnd.h"
#include "game/battle/rules/BattleEvent.h"
#include "game/battle/rules/BattleState.h"
#include "game/battle/rules/CaptureChances.h"
#include "game/battle/rules/Showdown.h"
#include "game/battle/rules/StoryScript.h"

// A battle as it is decided, without a picture of it. It takes what the player does and answers with the list of
// everything that follows until the player is asked again:
//
//     Battle battle(game, profile);
//     Show(battle.Begin());
//     while (!battle.GetEnd()) Show(battle.PlayerActionReady(AskPlayer(battle)));
//
// The game that it is given lends it the rules, the bag, the switches and the records, and keeps what comes of it. All
// randomness comes from the stream of the rules, so the same seed gives the same battle, whoever watches.
class Battle {
  public:
    // What the player is asked for.
    enum class Waiting : uint8_t {
        Action,       // the turn's
        Replacement,  // a summon: the creature on the field has fainted
        Line,         // a word of the story has to be confirmed
        Nothing,      // it hasn't begun, a trap is in the air, or it is over
    };

    Battle(std::shared_ptr<SaveData> game, InitializationProfile profile);
    Battle(const Battle&) = delete;
    Battle& operator=(const Battle&) = delete;

    Waiting WaitingFor() const;
    const std::optional<BattleEnd>& GetEnd() const { return end_; }
    const BattleState& GetState() const { return state_; }
    // For the screen's developer hooks, and for the ledger at the end.
    BattleState& GetState() { return state_; }

    BattleEvents Begin();
    // Whether the battle, the custom game mode and the moment permit it. What isn't permitted does nothing.
    bool Allows(const BattleAction& action) const;
    BattleEvents PlayerActionReady(const BattleAction& action);
    // The one that is thrown leaves the bag; both take the turn.
    BattleEvents ThrowFood(const DatabaseItems::Entry& food);
    // A trap is in the air until the roll, which waits for `bonusPoints`: how many prompts of the hand were met.
    BattleEvents ThrowCaptureTrap(const DatabaseItems::Entry& trap);
    BattleEvents DecideCaptureSuccess(int32_t bonusPoints);
    BattleEvents ThrowCaptureTrap(const DatabaseItems::Entry& trap, int32_t bonusPoints);  // both at once
    CaptureChances ComputeCaptureChances(const DatabaseItems::Entry* trap,
                                         const DatabaseItems::Entry* extraFood) const {
        return CaptureChances::Compute(state_, trap, extraFood);
    }
    // How far a throw reaches: it succeeds when a roll of 1 to 100 doesn't go beyond.
    int32_t ComputeCaptureThreshold(const DatabaseItems::Entry& trap, int32_t bonusPoints) const;

    // The story's part: a line was read, or the lesson in catching sees a menu open.
    BattleEvents ReportMoment(StoryMoment moment);

    // One turn with both actions given, for developers.
    BattleEvents ExecuteShowdown(const BattleAction& player, const BattleAction& enemy);

  private:
    using Kind = BattleEvent::Kind;

    // The beginning
    void Prepare();
    void PrepareScene();
    void PreparePlayer();
    void PrepareEnemy();
    void Appear(BattleSide side, int32_t index, bool isQuick, BattleEvents& events);

    // Turns
    void BeginTurn(BattleEvents& events);
    void Follow(StoryStep::Then then, BattleEvents& events);
    void Resolve(const BattleAction& player, BattleEvents& events);
    void Resolve(const BattleAction& player, const BattleAction& enemy, BattleEvents& events);
    bool CanSummon(int32_t index) const;

    // Who has fainted, and what follows
    void VerifyLivingLumoran(BattleEvents& events);
    void JudgePlayer(BattleEvents& events);
    void JudgeEnemy(BattleEvents& events);
    void EnemyChoosingReplacement(int32_t index, BattleEvents& events);
    void GetUp(BattleSide side, BattleEvents& events);

    // The ends
    void RecordRun() const;
    void Win(BattleEvents& events);
    void Lose(BattleEvents& events);
    void RestorePlayerPartyThatWasOriginallyAliveIfTamerDataRequiresIt_CustomMode();
    std::optional<BattleEnd::Checkpoint> FindCheckpoint() const;
    bool AllowsThrows() const;
    void DecideFoodSuccess(const DatabaseItems::Entry& food, BattleEvents& events);
    void Catch(BattleEvents& events);
    void End(BattleEnd end);

    BattleState state_;
    StoryScript story_;
    AIBot localAI_;
    const DatabaseItems::Entry* trapInTheAir_ = nullptr;
    bool isReplacementNeeded_ = false;
    bool hasBegun_ = false;
    std::optional<BattleEnd> end_;
};
