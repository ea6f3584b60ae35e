#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/AnimatedImage.h"
#include "engine/scene/View.h"
#include "engine/skeleton/SkeletonGraphic.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseItems.h"
#include "game/foundation/assets/ReadAhead.h"

// The player's arm with a trap in it ("ui-hand"). It shows the trap under the cursor, throws it, and but for phones
// then asks for eight buttons in a row: each one that is met makes the capture likelier.
class UIHand : public Registered<UIHand> {
  public:
    static void Declare(Fields<UIHand>& fields);
    using Action = std::function<void()>;

    static void Prefetch(ReadAhead& into);
    // The actions run when it has arrived, and when it has left.
    void Show(Action arrived = nullptr);
    void Hide(float seconds, Action left = nullptr);
    // No trap: an empty hand. `body` is the player's.
    void RefreshHandSkins(const DatabaseItems::Entry* trap, std::string_view body, bool activated);
    // A fair arm with the bare frame of a trap.
    void UpdateLumotrap(const DatabaseItems::Entry* trap);
    // `thrown` runs when the trap leaves the hand, `finished` when the score stands and the hand is out of sight.
    void Throw(const DatabaseItems::Entry& trap, std::string_view body, Action thrown, Action finished);
    int32_t GetScore() const { return successPoints; }
    void ClearHandSkeleton();

    struct LumotrapSkins {
        std::string body, bandsOff, bandsOn;
    };
    LumotrapSkins GetLumotrapSkinsForItem(const DatabaseItems::Entry* trap) const;
    std::string GetArmSkinForBody(std::string_view body) const;
    std::string GetSleeveSkinForBody(std::string_view body) const;
    static SpritePtr IconSpriteForOption(std::string_view option);
    // "A", "B", "X" or "Y"; empty while it doesn't listen.
    std::string_view GetWantedButton() const;

    int32_t successPoints = 0;  // which is also the place of the next prompt

    Ref<Object> timerBox, handRT, circle;
    Ref<SkeletonGraphic> handSkeleton;
    std::vector<Ref<Object>> slots;  // each with an "icon", the sign of a button
    Ref<Label> labelTimer;
    Ref<View> camera;
    Ref<Object> stage;  // the canvas that the camera looks at
    Ref<Image> renderDisplay;
    Ref<AnimatedImage> animation_energy, animation_launch;
    float basePositionHand_x = 440, basePositionHand_y = -240;

    void Update() override;
    void Destroyed() override;

  private:
    enum class State { Idle, Listening, Animating };
    Vec2 RestingPlace() const { return {basePositionHand_x, basePositionHand_y}; }
    std::string SkinOr(std::string wanted, std::string fallback) const;
    void Wear(const std::vector<std::string>& skins);
    void DrawPrompts();
    void Listen();
    bool UpdateCountdown();
    void Answer(std::string_view button);
    void KeepIconsUpright();
    void Finish();

    std::vector<std::string_view> sequence;
    float timer = 0;
    Action finishCallback;
    State state = State::Idle;
};
