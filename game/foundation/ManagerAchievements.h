#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Looks for achievements that were met, at most once a second: whoever changes something that one may depend on only
// asks for the look. A burst of requests is answered one second after the last of them.
class ManagerAchievements : public Registered<ManagerAchievements> {
  public:
    static void WantToCheckSwitches() { Want(&ManagerAchievements::wantToCheckSwitches_); }
    static void WantToCheckVariables() { Want(&ManagerAchievements::wantToCheckVariables_); }
    static void WantToCheckMonsters() { Want(&ManagerAchievements::wantToCheckMonsters_); }

    void Created() override;
    void Update() override;

  private:
    static void Want(bool ManagerAchievements::*what);
    static Ref<ManagerAchievements> instance;
    bool wantToCheckSwitches_ = false;
    bool wantToCheckVariables_ = false;
    bool wantToCheckMonsters_ = false;
    float timer_ = 0;
};
