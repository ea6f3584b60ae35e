#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/overworld/MapScreen.h"
#include "game/save/Algorithms.h"
#include "game/ui/parts/FaderLayer.h"

// Opens the boxes that wait in the current save, one after the other, and then offers more. It is only a show: the
// creatures were drawn and given to the player when the boxes were credited.
class UILumoboxes : public Registered<UILumoboxes, MapScreen> {
  public:
    static void Declare(Fields<UILumoboxes>& fields);
    using Action = std::function<void()>;
    using OpeningDefinition = LumoboxOpening;

    void Show(Action onShown, Action onClosed);
    void Show(ManagerMap& map, const std::string& subject) override;
    void UpdateControl() override;
    void Closed(CloseReason reason) override;
    void OpenNextBox();

    enum class State {
        None,
        AnimatingBoxOpening,
        TransitioningToPurchaseButton,
        ShowingPurchaseButton,
        TransitioningToPremiumShopMenu,
        Closing
    };
    State currentState = State::None;

    Ref<Object> platform;
    std::vector<Ref<SkeletonGraphic>> boxes;  // silver, gold, cosmic
    Ref<SkeletonGraphic> creature, explosion;
    Ref<Object> window;
    Ref<Label> windowLabel;
    Ref<Object> buttonBuy;
    Ref<FaderLayer> blackOverlay;

  private:
    SkeletonGraphic& SetStage(Algorithms::LumoboxType type);
    float PrepareCreature(const Algorithms::LumoboxReward& reward);
    void Play(const OpeningDefinition& opening);
    void Explode(SkeletonGraphic& box, float creatureScale);
    void AppendLeaving(Sequence& opening);
    void OfferMore();
    void FadeToBlack(State state, Action then);

    Action onClosed_;
    bool hasOpenedBox_ = false;
    Tween opening_, jump_, nudge_;
};
