#pragma once

#include <functional>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "game/battle/rules/CaptureChances.h"
#include "game/ui/widgets/WidgetBar.h"

// The window that tells how likely a catch is and why, above the choice between a trap and food.
class CaptureControllerBattle : public Registered<CaptureControllerBattle> {
  public:
    static void Declare(Fields<CaptureControllerBattle>& fields);
    using Action = std::function<void()>;

    enum class Place { Center, Tutorial };
    void Show(float delay, float seconds, Place place, Action done);
    void Hide(float seconds, Action done);
    void UpdateControl();
    void RefreshCaptureChancesWindow(const CaptureChances& chances);

    // Aside, while a list is open.
    void MoveAside(float seconds, Action done = nullptr);
    void MoveCenter(float seconds, Place place, Action done);
    enum class Height { Base, Up };
    void MoveVertical(Height height, float seconds, Action done);

    // The cursor and both buttons come or go. The second pair also puts the cursor on the traps.
    void ActivateWindow();
    void DeactivateWindow();
    void Allowselection();
    void DisallowSelection();
    void EnableButtons() { ShowButtons(true); }
    void DisableButtons() { ShowButtons(false); }
    void RefreshCursorIndex();

    enum Choice { Trap, Food };
    int32_t GetCursorIndex() const { return cursorIndex_; }
    Object& GetButtonTraps() const { return buttonTrap->Owner(); }
    Object& GetButtonFood() const { return buttonFood->Owner(); }

    bool dirtyChances = false;  // the choice may have changed since they were shown

    Ref<Object> windowMain, cursor;
    Ref<Image> buttonTrap, buttonFood;
    std::vector<SpritePtr> buttonSprites;  // plain and chosen
    Ref<Label> labelChanceFood, labelChanceWeary, labelChanceEffect, labelChanceTrap, labelChanceOther,
        labelChanceTotal;
    Ref<WidgetBar> barFood, barWeary, barEffect, barTrap, barOther;
    Vec2 center{0, 80}, centerDuringTutorial{0, 160};
    Vec2 baseWindowPosition{55, 130}, upWindowPosition{55, 437};

  private:
    Vec2 PositionOf(Place place) const { return place == Place::Tutorial ? centerDuringTutorial : center; }
    void MoveTo(Vec2 position, float seconds, Action done);
    void ShowButtons(bool areShown);

    int32_t cursorIndex_ = Trap;
    bool isReady_ = false;
    Tween growth_;
};
