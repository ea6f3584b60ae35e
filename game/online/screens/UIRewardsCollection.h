#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/overworld/MapScreen.h"
#include "game/ui/lists/OSAUIRewardsCollection.h"
#include "game/ui/parts/ScreenDialogs.h"

// The presents for having owned so many species, and the choice between two cosmic creatures at their end. What is
// redeemed here reaches the disk with the next save.
class UIRewardsCollection : public Registered<UIRewardsCollection, MapScreen>, public TutorialArrowTarget {
  public:
    static void Declare(Fields<UIRewardsCollection>& fields);
    using OnExit = std::function<void(bool expectingLumoBoxOpening)>;
    using Reward = DatabaseRewardsCollection::Reward;

    // In the tutorial there is no way back until the first reward is redeemed.
    enum class Mode { Free, Tutorial };
    void Show(OnExit onExit, Mode mode);
    void Show(ManagerMap& map, const std::string& subject) override;
    void UpdateControl() override;
    void Closed(CloseReason reason) override;
    void Update() override;
    void TriggerExit(bool expectingLumoBoxOpening);
    SpritePtr GetRewardIcon(const Reward* reward) const;

    enum class State {
        None,
        LoadingShow,
        BrowsingRewards,
        ScrollingOSA,
        Confirmation,
        Exiting,
        ChoosingCosmicDurezOrCosmicProtozurov
    };
    State _currentState = State::None;

    Ref<OSAUIRewardsCollection> _osa_rewards;
    Ref<Object> _screenFinalSelection, _buttonDurez, _buttonProtozurov;
    Ref<Label> _labelFinalSelectionWindow, _labelTotalCounter;
    Ref<Object> _barBaseTotal, _barTotal;
    std::vector<SpritePtr> _rewardIcons;  // named as the rewards' switches
    Ref<Canvas> _raycasterInterface;
    Ref<Image> _tutorialArrow;

  private:
    Routine Open();
    void ShowProgress();
    void FillRewards();
    void BlinkArrow();
    void EndTutorial();

    void Browse();
    void Choose(const Reward& reward);
    void Redeem(const Reward& reward);

    void OpenFinalSelection(const Reward& reward);
    void UpdateFinalSelection();
    void ReceiveCosmic(std::string_view species);
    void CloseFinalSelection();

    ScreenDialogs dialogs_{*this};
    OnExit onExit_;
    bool isForcingTutorialRedemption_ = false;
    const Reward* choiceReward_ = nullptr;  // while its screen is open
    Tween dt_arrowBlink;
};
