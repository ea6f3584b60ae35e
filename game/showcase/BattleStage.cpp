/*
 * Ties the life of a battle to a stage object, so that clearing the stage also clears the battle.
 * Open spawns the battle and gives it a Host, through which the battle's exits come back to Close.
 * Close reports and destroys the stage's object, and Destroyed then removes the battle and
 * restores the surroundings.
 */
#include "game/showcase/BattleStage.h"

#include "game/battle/scene/ManagerBattle.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

// It would lie above the battle's view.
void ShowBackdrop(bool isShown) {
    const Object* scene = Showcase::instance ? Showcase::instance->Owner().Parent() : nullptr;
    if (Object* backdrop = scene != nullptr ? scene->Find("Backdrop") : nullptr) backdrop->SetActive(isShown);
}

}  // namespace

class BattleStage::Host : public BattleHost {
  public:
    explicit Host(BattleStage& stage) : stage_(&stage) {}
    void ExecuteBattleExit() override {
        // The battle shares ownership of this host, so a call can come when the stage is already
        // gone. Then there is nothing left to close.
        if (stage_) stage_->Close("The battle is over");
    }
    void ExecuteBattleCheckpointLoad(const BattleEnd::Checkpoint&, float) override {
        if (stage_) stage_->Close("Back to the checkpoint");
    }

  private:
    Ref<BattleStage> stage_;
};

ManagerBattle* BattleStage::Open(Showcase& stage, InitializationProfile profile) {
    ManagerBattle* battle = UIPrefabLoader::Spawn<ManagerBattle>("ui-battle");
    if (battle == nullptr) return nullptr;
    // The stage is made only after the battle was spawned, so a failed spawn leaves no empty stage
    // and the backdrop as it was.
    BattleStage& self = Object::Create("BattleStage", &stage.Stage()).Add<BattleStage>();
    self.battle_ = battle;
    ShowBackdrop(false);
    profile.playerParty = {SaveData::current, &SaveData::current->party};
    profile.mapManager = std::make_shared<Host>(self);
    battle->Initialize(std::move(profile));
    return battle;
}

void BattleStage::Close(std::string_view report) {
    Showcase::instance->Report(report);
    Owner().Destroy();
}

void BattleStage::Destroyed() {
    // Another battle may have taken the stage in this very frame.
    const bool isLast = !ManagerBattle::Test_Instance || ManagerBattle::Test_Instance == battle_;
    if (battle_) battle_->Owner().Destroy();
    // When a newer battle is the current one, the theme and the hidden backdrop belong to it and
    // must stay as they are.
    if (!isLast) return;
    AudioManager::StopBattleTheme();
    ShowBackdrop(true);
}
