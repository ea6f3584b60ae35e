#pragma once

#include <optional>
#include <vector>

#include "engine/input/Input.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/ui/MobileButtonController.h"

// What a finger can do on the map: a stick appears where it presses, and buttons open the menus. The button of the
// right thumb talks to people, and lets the hero run where there is nobody to talk to. The map asks it once a frame;
// when the map stops asking, it hides.
class UITouchInterfaceMobile : public Registered<UITouchInterfaceMobile> {
  public:
    static void Declare(Fields<UITouchInterfaceMobile>& fields);
    enum class Direction { NONE, NORTH, SOUTH, EAST, WEST };
    enum class ActionButtonType { Trigger, Sprint };

    void UpdateControl();
    Direction GetDesiredDirection() const { return currentDirection; }
    // Taps of this frame
    bool CheckTriggerMenu() const;
    bool CheckTriggerShop() const { return MobileButtonController::WasTapped(_buttonShop); }
    bool CheckTriggerBoxes() const { return MobileButtonController::WasTapped(_buttonBoxes); }
    bool CheckTriggerRewardsCollection() const { return MobileButtonController::WasTapped(_buttonRewardsCollection); }
    bool CheckTriggerAction() const;
    bool CheckHoldingSprint() const;
    bool AreUIButtonsBeingHeld() const;
    void ShowActionButton() { SetActionButton(ActionButtonType::Trigger); }
    void HideActionButton() { SetActionButton(ActionButtonType::Sprint); }

    // A lesson about the collected rewards lies over the map until their button is tapped.
    void ShowTutorialOverlayRewardsCollection();
    bool IsShowingTutorialOverlayRewardsCollection() const;
    void CloseTutorialsOverlay();

    // Lets go of the stick and hides until the map asks again.
    void ResetState();

    Direction currentDirection = Direction::NONE;

    Ref<Object> touchMovementAreaRT;
    Ref<Object> joystickRT, joystickThumbRT;
    Ref<Object> _buttonMenu, _buttonShop, _buttonBoxes, _buttonAction, _buttonRewardsCollection;
    Ref<Canvas> _canvas;
    SpritePtr _actionButtonSprite, _sprintButtonSprite;
    Ref<Image> actionIcon;
    Ref<Label> _labelRewardsCollection;
    Ref<Object> _tutorialOverlayRewardsCollection;

    void Created() override;
    void Update() override;

  private:
    struct Press {
        int finger = 0;
        Vec2 start;  // pixels
    };
    std::optional<Vec2> TrackedPoint() const;
    void Follow(Vec2 point);
    void Release();
    void BeginPress();
    bool CheckIfValidPointer(Vec2 point) const;
    void SetActionButton(ActionButtonType type);
    void RefreshCollectionLabel();

    std::optional<Press> press_;
    ActionButtonType _expectedActionButton = ActionButtonType::Trigger;
    int framesElapsedWithoutControlUpdate_ = 0;
    float timeSinceLastCollectionUpdate_ = 5;
};
