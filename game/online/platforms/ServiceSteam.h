#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/input/Input.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/save/format/DesktopSlots.h"

// The adapter of the desktop editions: saved games, the kind of controller, the mouse cursor and the window's shape.
// It isn't linked to Steam itself, so there are no achievements and no remote storage.
class ServiceSteam : public Registered<ServiceSteam>, public DesktopSlots {
  public:
    // Made once; it outlives its scene.
    static void Initialize();
    static inline Ref<ServiceSteam> instance;

    enum class ControllerType { UNKNOWN, KEYBOARD, PLAYSTATION, XBOX, JOYSTICK_UNKNOWN };
    static const std::vector<std::string> playstationControllerIDs;
    static const std::vector<std::string> xboxControllerIDs;
    // An Xbox pad wins over a PlayStation pad.
    static ControllerType GetControllerType(std::span<const Input::Controller> joysticks);
    static ControllerType GetControllerType() { return GetControllerType(Input::Controllers()); }

    static bool UnlockAchievement(int32_t /*achievementID*/) { return false; }
    static bool LockAchievement(int32_t /*achievementID*/) { return false; }
    static std::string AchievementNameFromID(int32_t achievementID) {
        return "TROPHY_" + std::to_string(achievementID);
    }

    // Both are meant for once a frame. The cursor shows while the mouse is used; a window goes back to 16:9 once the
    // player has let go of it.
    void UpdateMouseCursorVisibility();
    void UpdateWindowResolution();
    bool IsCursorVisible() const { return isCursorVisible_; }

  private:
    void ShowCursor(bool isVisible);
    void KeepWindowShape();

    bool isCursorVisible_ = true;
    Vec2 lastMousePosition_;
    int32_t mouseMovedFrames_ = 0;
    float mouseStillTime_ = 0;

    float timeSinceLastChange_ = -0.5f;
    float updatePrefsTimer_ = 0;
    Vec2 lastSize_;     // as seen in the last call
    Vec2 appliedSize_;  // after the last request
};
