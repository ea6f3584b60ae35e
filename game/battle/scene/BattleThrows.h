#pragma once

#include <functional>

#include "engine/audio/AudioSource.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/BattleEvent.h"
#include "game/battle/scene/BattlePart.h"
#include "game/battle/scene/ThrowingLumotrap.h"

class UIHand;

// What the player throws at a wild creature: food and how it tastes, and a trap from the hand that holds it until the
// creature has made up its mind.
class BattleThrows : public Registered<BattleThrows, BattlePart> {
  public:
    static void Declare(Fields<BattleThrows>& fields);

    void ThrowFood(const DatabaseItems::Entry& food);
    // `read` runs when the player has closed the dialog.
    void ShowTaste(const BattleEvent& event, std::function<void()> read);

    // The hand takes the place of the player's creature while a trap is chosen.
    void ShowHand();
    void DressHand(const DatabaseItems::Entry* trap);
    void HideHand();
    // Has the rules roll when the hand's game is over.
    void ThrowCaptureTrap(const DatabaseItems::Entry& trap);
    void ShowCaught();
    void ShowBrokeFree();

    Ref<Image> throwingFoodTemplate, templateCaptureBlob;
    Ref<ThrowingLumotrap> captureThrowingDevice;
    Ref<AudioSource> captureEnergyLoopSFX;
    Ref<Object> handLayer;
    Ref<UIHand> ViewHand;  // only while a trap is chosen or thrown

  private:
    Sequence Toss(Object& thing, Vec2 from, float scale);
    void LetGo(const DatabaseItems::Entry& trap);
    void StartBlob();
    void StartKicks(Object& blob);
    void EndBlob();
    void ShowLantern();
    void FinishHand();

    Ref<Object> currentTempCaptureBlob_;
};
