#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "game/battle/scene/BattleHost.h"
#include "game/foundation/assets/ReadAhead.h"
#include "game/overworld/battles/AbyssalRules.h"
#include "game/overworld/battles/UITransitionBattle.h"
#include "game/save/tables/DatabaseTamers.h"

class ManagerBattle;
class ManagerMap;
struct InitializationProfile;

// The map's way into a battle and back. It holds the map from the request on, closes the shutters, puts the battle in
// the map's place, and is the host to which that battle returns.
class BattleHandOff : public BattleHost {
  public:
    explicit BattleHandOff(ManagerMap& map) : map_(map) {}

    // Has workers read the pictures of the shutters and of what follows them, once a map is shown.
    void Prefetch();
    // False when the tamer has nobody to send. A background of one's own counts from the abyss on.
    bool BattleRequestedByEntity(const DatabaseTamers::Entry& tamer, std::string_view overridingBackground);
    void StartWildBattle(const UnitPtr& creature);
    // From the request until the map is shown again.
    bool IsInProgress() const { return isInProgress_; }
    // Who was met in the grass or the cave, for as long as its battle lasts.
    const Unit* GetWildCreature() const { return wildCreature_.get(); }

    void ExecuteBattleExit() override;
    void ExecuteBattleCheckpointLoad(const BattleEnd::Checkpoint& checkpoint, float restoredShare) override;
    // The map is shown again and no longer held, be it after the battle or after the load that followed it.
    void OnExitingBattle();

    AbyssalRules abyss;
    Ref<ManagerBattle> battleInstance;
    Ref<UITransitionBattle> currentBattleTransition;

  private:
    InitializationProfile MakeProfile(std::shared_ptr<Party> enemyParty);
    bool UseChanceToCapture() const;
    void Hold(const InitializationProfile& profile);
    void PerformTransitionBattle(std::optional<UITransitionBattle::VersusProfile> versus, std::function<void()> closed);
    void Enter(InitializationProfile profile);
    void OnEnteringBattle();
    Routine OpenShutters();
    void DestroyBattle();

    ManagerMap& map_;
    ReadAhead pictures_;
    UnitPtr wildCreature_;
    int32_t standingBefore_ = 0;  // how many of the party could fight when the battle began
    int32_t friendsBefore_ = 0;   // in the party and the boxes
    bool isInProgress_ = false;
    bool resumeBGMWhenReturningFromBattle = false;
};
