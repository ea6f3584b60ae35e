#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Waits until the game is ready to be played, and then leads to the title. Those who work on the game can set it to go
// straight into a saved game or a battle.
class ManagerInitialization : public Registered<ManagerInitialization> {
  public:
    static void Declare(Fields<ManagerInitialization>& fields);

    bool battle = false;  // starts a battle in place of all else
    bool developerSetter = false;
    bool QuickLoad = false;
    int32_t QuickLoadSlot = -1;
    bool verboseCache = false;

    void Started() override;
    void Update() override;

  private:
    void Leave();
    void StartTestBattle() const;
    void ShowSaveNotice();

    bool doneWithBaseInitialization_ = false;
    bool doneWithDatabaseInitialization_ = false;
    bool leavingScene_ = false;
    Ref<Object> saveNotice_;
};
