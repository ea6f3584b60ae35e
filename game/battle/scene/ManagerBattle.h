#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/battle/rules/Battle.h"
#include "game/battle/scene/BattleHost.h"
#include "game/battle/scene/BattleUIStatus.h"
#include "game/foundation/PlaytimeClock.h"

class BattleExits;
class Battlefield;
class BattleMenus;
class BattleStory;
class BattleThrows;
class CommentLine;
class Fighter;
class FloatingLabels;
class TurnPlayer;

// A battle on the screen: the root of "ui-battle". It brings its own view and look. The rules decide; it has their
// events played and the player asked, each by one of its parts.
//
//     battleInstance = UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
//     battleInstance->Initialize(profile);
class ManagerBattle : public Registered<ManagerBattle> {
  public:
    static void Declare(Fields<ManagerBattle>& fields);
    using InitializationProfile = ::InitializationProfile;
    using UIStatus = BattleUIStatus;

    // Has workers fetch the backdrop and the first bodies. Call it when the transition begins.
    static void Prefetch(const InitializationProfile& profile);
    void Initialize(InitializationProfile profile);

    // ---- Turns
    // Asks the player for an action, or for a replacement when that is due.
    void BeginDecisionMaking();
    void PlayerActionReady(const BattleAction& action);
    // Plays what the rules have answered. When they refused, and so answered nothing, the player is asked again.
    void Show(BattleEvents events);
    // Tells a story battle what the player did.
    void ReportMoment(StoryMoment moment);

    void SetComment(std::string_view text, float secondsShown = 0);  // 0: until the next one
    void RefreshStatusBoxes();                                       // from the living creatures
    void ShowStatusBoxes(bool areShown);
    void ReleaseMemory();

    // ---- For the inventory's page of the menu when it is opened over a battle, as `ui_inventory`
    void InventoryItemUsed(const DatabaseItems::Entry& item, int32_t partyIndex);
    void RequestInventoryClose(float seconds);

    // ---- For whoever watches
    // The rules, with both parties and the story's state. None before Initialize.
    Battle* GetBattle() const { return battle_.get(); }
    // A line of the story is shown; ACTION confirms it once it has stood for a second.
    bool IsLineWaiting() const;
    // In the open menu: the skill's slot, the place in the party, or 0 for traps and 1 for food.
    int32_t GetCursorIndex() const;
    // Under the cursor of the open list of items, traps or food.
    const DatabaseItems::Entry* GetCurrentItem() const;

    // ---- For developers (ManagerBattleHooks.cpp)
    void NearDeathEnemyParty();
    void NearDeathEntireEnemyParty();
    std::string GetEnemySkillsString() const;
    std::string GetEnemyCoresString() const;
    void PrintEnemySkills() const;
    void PrintEnemyCores() const;
    void ApplyEffectToPlayer(const BattleStatus::EffectPtr& effect);
    void ApplyEffectToEnemy(const BattleStatus::EffectPtr& effect);
    // Where a species stands and casts its shadow, as the placement tool has it.
    struct Placement {
        DatabaseMonsters::Entry::BodyInfo body;
        DatabaseMonsters::Entry::ShadowInfo shadow;
    };
    void Test_Summon(std::string_view species, const Placement& placement);
    void Test_UpdateTransforms(const Placement& placement);
    void Test_ForceSummon(BattleSide side, int32_t index);
    // That side uses the skill, known or not, and the other one waits. False unless the battle waits for a turn.
    bool TestAttack(BattleSide side, int32_t skill = 45);
    void TestAttackPlayer() { TestAttack(BattleSide::Player); }
    void TestAttackEnemy() { TestAttack(BattleSide::Enemy); }

    static inline Ref<ManagerBattle> Test_Instance;  // the last one that began

    UIStatus currentUIStatus = UIStatus::TRANSITIONING;
    bool allowLowHealthSound = true;
    Ref<Object> BATTLE_SETTER;  // the placement tool, when the profile asks for it
    Ref<Object> ui_inventory;

    Fighter& FighterOf(BattleSide side) const;
    Ref<Battlefield> battlefield;
    Ref<Fighter> playerFighter, enemyFighter;
    Ref<FloatingLabels> labels;
    Ref<CommentLine> comment;
    Ref<BattleMenus> menus;
    Ref<BattleThrows> throws;
    Ref<BattleStory> story;
    Ref<BattleExits> exits;
    Ref<TurnPlayer> turns;

    void Update() override;

  private:
    void OpenSetter();
    void BeginShowdown();
    void UpdatePlaytimeSeconds() { playtimeClock_.Tick(); }
    void UpdateShadows();
    void UpdateLowHealthSound();
    void UpdateDeveloperChords();

    std::unique_ptr<Battle> battle_;
    PlaytimeClock playtimeClock_;
    float lowHealthSoundTimer_ = 0;
};
