/*
 * Turns touches into a walking direction and button states for the map. Each UpdateControl call
 * shows the layer, then either looks for a finger that may start a press or follows the one
 * already held in press_, writing currentDirection as it goes. Update works against it: it counts
 * frames since the last such call and resets the layer when there are too many, unless the lesson
 * is open. The action button has one place but two meanings, chosen by _expectedActionButton.
 */
#include "game/overworld/dialogue/UITouchInterfaceMobile.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/interface/Pointer.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseRewardsCollection.h"
#include "game/ui/parts/Panel.h"

namespace {

constexpr float JoystickThumbDisplacementDistance = 65;
constexpr float LeastDrag = 70;  // pixels, until it has a direction
constexpr int FramesUntilHidden = 5;
constexpr float SecondsBetweenCounts = 1;

}  // namespace

void UITouchInterfaceMobile::Declare(Fields<UITouchInterfaceMobile>& fields) {
    fields("touchMovementAreaRT", &UITouchInterfaceMobile::touchMovementAreaRT);
    fields("joystickRT", &UITouchInterfaceMobile::joystickRT);
    fields("joystickThumbRT", &UITouchInterfaceMobile::joystickThumbRT);
    fields("_buttonMenu", &UITouchInterfaceMobile::_buttonMenu);
    fields("_buttonShop", &UITouchInterfaceMobile::_buttonShop);
    fields("_buttonBoxes", &UITouchInterfaceMobile::_buttonBoxes);
    fields("_buttonAction", &UITouchInterfaceMobile::_buttonAction);
    fields("_buttonRewardsCollection", &UITouchInterfaceMobile::_buttonRewardsCollection);
    fields("_canvas", &UITouchInterfaceMobile::_canvas);
    fields("_actionButtonSprite", &UITouchInterfaceMobile::_actionButtonSprite);
    fields("_sprintButtonSprite", &UITouchInterfaceMobile::_sprintButtonSprite);
    fields("actionIcon", &UITouchInterfaceMobile::actionIcon);
    fields("_labelRewardsCollection", &UITouchInterfaceMobile::_labelRewardsCollection);
    fields("_tutorialOverlayRewardsCollection", &UITouchInterfaceMobile::_tutorialOverlayRewardsCollection);
}

// Until the hero can walk.
void UITouchInterfaceMobile::Created() {
    Owner().SetActive(false);
}

// --- The stick

void UITouchInterfaceMobile::UpdateControl() {
    // Update raises this count each frame and hides the layer when it passes 5, so the sixth
    // Update without a call here does it.
    framesElapsedWithoutControlUpdate_ = 0;
    // Counted anew just before the layer appears, so that it doesn't come up with an old number.
    if (!Panel::IsShown(Owner())) RefreshCollectionLabel();
    Panel::Show(Owner(), true);
    // A new press takes up this call; its direction follows from the next one on.
    if (!press_) return BeginPress();
    if (const auto point = TrackedPoint())
        Follow(*point);
    else
        Release();
}

std::optional<Vec2> UITouchInterfaceMobile::TrackedPoint() const {
    for (const Touch& touch : Input::Touches()) {
        // Needs press_ to be set. A finger that has ended or is missing from the list gives no
        // point, which makes UpdateControl release the stick.
        if (touch.finger == press_->finger && !touch.ended) return touch.position;
    }
    return std::nullopt;
}

void UITouchInterfaceMobile::Follow(Vec2 point) {
    const Vec2 drag = point - press_->start;
    Vec2 thumb;
    currentDirection = Direction::NONE;
    // A shorter drag gives no direction and leaves the thumb centred: (30, 40) is 50 pixels long.
    // A drag of (80, -60) is 100 long and wider than high, so it means EAST with the thumb at (65,
    // 0). Equal sides count as vertical.
    if (drag.Length() >= LeastDrag) {
        if (std::abs(drag.x) > std::abs(drag.y)) {
            currentDirection = drag.x > 0 ? Direction::EAST : Direction::WEST;
            thumb.x = std::copysign(JoystickThumbDisplacementDistance, drag.x);
        } else {
            currentDirection = drag.y > 0 ? Direction::NORTH : Direction::SOUTH;
            thumb.y = std::copysign(JoystickThumbDisplacementDistance, drag.y);
        }
    }
    joystickThumbRT->Rect().SetPosition(thumb);
}

void UITouchInterfaceMobile::Release() {
    press_.reset();
    currentDirection = Direction::NONE;
    joystickRT->SetActive(false);
}

// The stick appears where the finger came down, or where one that comes from elsewhere reaches the area.
void UITouchInterfaceMobile::BeginPress() {
    currentDirection = Direction::NONE;
    for (const Touch& touch : Input::Touches()) {
        // The place before this frame's motion is both tested and kept as the start, so that this
        // motion already counts towards the drag in Follow. The first finger that qualifies is
        // taken.
        const Vec2 before = touch.position - touch.moved;
        if (touch.ended || !CheckIfValidPointer(before)) continue;
        press_ = {touch.finger, before};
        joystickRT->SetActive(true);
        joystickRT->Rect().SetWorldPosition(_canvas->FromScreen(before));
        joystickThumbRT->Rect().SetPosition({});
        return;
    }
}

bool UITouchInterfaceMobile::CheckIfValidPointer(Vec2 point) const {
    const std::vector<Object*> there = Pointer::AllAt(point);
    const auto holds = [&there](const Ref<Object>& object) {
        return std::ranges::find(there, object.Get()) != there.end();
    };
    // The action button may lie over the movement area, and a finger on it must not start the
    // stick.
    return holds(touchMovementAreaRT) && !holds(_buttonAction);
}

// --- The buttons

bool UITouchInterfaceMobile::CheckTriggerMenu() const {
    return MobileButtonController::WasTapped(_buttonMenu) || Input::KeyPressed("Escape");
}

bool UITouchInterfaceMobile::CheckTriggerAction() const {
    // One button answers two questions: a tap counts while Trigger is expected, and holding counts
    // while Sprint is. The expected type keeps both from being true at once.
    return _expectedActionButton == ActionButtonType::Trigger && MobileButtonController::WasTapped(_buttonAction);
}

bool UITouchInterfaceMobile::CheckHoldingSprint() const {
    return _expectedActionButton == ActionButtonType::Sprint && MobileButtonController::IsBeingHeld(_buttonAction);
}

bool UITouchInterfaceMobile::AreUIButtonsBeingHeld() const {
    return std::ranges::any_of(std::initializer_list<Ref<Object>>{_buttonMenu, _buttonShop, _buttonBoxes, _buttonAction,
                                                                  _buttonRewardsCollection},
                               [](const Ref<Object>& button) { return MobileButtonController::IsBeingHeld(button); });
}

// While the buttons fade away, this one keeps the face that was tapped.
void UITouchInterfaceMobile::SetActionButton(ActionButtonType type) {
    // The meaning changes at once, even when the return below leaves the old picture on a layer
    // that is active but no longer shown.
    _expectedActionButton = type;
    if (Owner().IsActive() && !Panel::IsShown(Owner())) return;
    const SpritePtr& sprite = type == ActionButtonType::Trigger ? _actionButtonSprite : _sprintButtonSprite;
    if (actionIcon->GetSprite() != sprite) actionIcon->SetSprite(sprite);
}

// --- The lesson

void UITouchInterfaceMobile::ShowTutorialOverlayRewardsCollection() {
    // The map need not call UpdateControl meanwhile: Update spares the layer from hiding as long
    // as the overlay is shown.
    Panel::Show(Owner(), true);
    Panel::Show(*_tutorialOverlayRewardsCollection, true);
    Panel::Show(*_buttonAction, false);
    RefreshCollectionLabel();
    SFX::PlayGenericMenuOpen();
}

bool UITouchInterfaceMobile::IsShowingTutorialOverlayRewardsCollection() const {
    return Panel::IsShown(*_tutorialOverlayRewardsCollection);
}

void UITouchInterfaceMobile::CloseTutorialsOverlay() {
    Panel::Show(*_tutorialOverlayRewardsCollection, false);
    Panel::Show(*_buttonAction, true);
}

void UITouchInterfaceMobile::ResetState() {
    Release();
    // Also brings back the action button, which the lesson had hidden.
    CloseTutorialsOverlay();
    Panel::Show(Owner(), false);
}

// --- By itself

void UITouchInterfaceMobile::Update() {
    // Past the limit ResetState runs again on each Update, so its steps must bear being repeated.
    if (++framesElapsedWithoutControlUpdate_ > FramesUntilHidden && !IsShowingTutorialOverlayRewardsCollection())
        ResetState();
    timeSinceLastCollectionUpdate_ += Time::Delta();
    // The timer starts at 5, above the limit of 1, so the first Update with a save counts at once.
    // Without a save it keeps growing, and the count follows as soon as there is one.
    if (timeSinceLastCollectionUpdate_ >= SecondsBetweenCounts && SaveData::current) {
        timeSinceLastCollectionUpdate_ = 0;
        RefreshCollectionLabel();
    }
}

void UITouchInterfaceMobile::RefreshCollectionLabel() {
    if (!SaveData::current) return;
    const std::string text =
        fmt::format("{} / {}", SaveData::current->ownedMonsters.size(), DatabaseRewardsCollection::knownTotalLumoran);
    // The text is compared first, so an unchanged count doesn't set the label again.
    if (_labelRewardsCollection->GetText() != text) _labelRewardsCollection->SetText(text);
}
