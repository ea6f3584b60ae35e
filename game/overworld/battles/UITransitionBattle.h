#pragma once

#include <functional>
#include <optional>

#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/tween/Tween.h"
#include "game/ui/parts/UITransformStateStorage.h"

// The shutters that slam shut over the map and open on a battle. A tamer is announced with a banner first.
class UITransitionBattle : public Registered<UITransitionBattle> {
  public:
    static void Declare(Fields<UITransitionBattle>& fields);
    using Action = std::function<void()>;
    struct VersusProfile {};

    // `covered` runs when nothing of the map is seen any more.
    void Execute(std::optional<VersusProfile> versusProfile, Action covered);
    void Open(Action opened);
    void Finish();

    Ref<Object> leftVersusRT, rightVersusRT;  // the halves of the banner
    Ref<Object> versusLeftRT, versusRightRT;  // and its letters
    Ref<UITransformStateStorage> stateVersusShowing, stateVersusHidden;
    Ref<Canvas> canvasChallenge;
    Ref<Object> scalingChallenge, scalingShutters;
    Ref<Object> leftRT, rightRT, versusShutterLeftRT, versusShutterRightRT;
    Ref<Image> blink, black;

  private:
    void FitPhone();
    void ShowBanner();
    void Blink(double delay, int times);
    void Slam(double delay, float leftShut, float rightShut);
    Object& LeftShutter() const { return isVersusScene ? *versusShutterLeftRT : *leftRT; }
    Object& RightShutter() const { return isVersusScene ? *versusShutterRightRT : *rightRT; }

    Tween sequenceBlink, sequenceShutterLeft, sequenceShutterRight, sequenceMain;
    Action finishCallback;
    bool isVersusScene = false;
};
