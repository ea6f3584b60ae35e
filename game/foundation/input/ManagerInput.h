#pragma once

#include "engine/core/Routine.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// How everyone reads the player's buttons. Each query asks one logical question (was "confirm" pressed in this frame,
// is "left" held) and hides which button of which device means it on the present edition. Touches are read elsewhere.
class ManagerInput : public Registered<ManagerInput> {
  public:
    enum class Direction { Down, Up, Left, Right };

    static bool ACTION_JUST_PRESSED();
    static bool ACTION_IS_PRESSING();
    static bool BACK_JUST_PRESSED();
    static bool BACK_IS_PRESSING();
    static bool MENU_JUST_PRESSED();
    // The left stick counts as well: held, it gives a press every fifth of a second. A press that was reported is gone.
    static bool DPAD_JUST_PRESSED(Direction direction);
    static bool DPAD_IS_PRESSING(Direction direction);
    static bool SHOULDER_LEFT_JUST_PRESSED();
    static bool SHOULDER_LEFT_IS_PRESSING();
    static bool SHOULDER_RIGHT_JUST_PRESSED();
    static bool SHOULDER_RIGHT_IS_PRESSING();
    // The four buttons on the right, by their place: A right, B below, X above, Y left.
    static bool RPAD_JUST_PRESSED_A();
    static bool RPAD_JUST_PRESSED_B();
    static bool RPAD_IS_PRESSING_B();
    static bool RPAD_JUST_PRESSED_X();
    static bool RPAD_IS_PRESSING_X();
    static bool RPAD_JUST_PRESSED_Y();
    static bool RPAD_IS_PRESSING_Y();
    static bool SHORTCUT_JUST_PRESSED_BATTLE_SKILLS_BUTTON();
    static bool SHORTCUT_JUST_PRESSED_BATTLE_RUN_BUTTON();
    static bool MINUS_JUST_PRESSED();
    static bool MINUS_IS_PRESSING();
    static bool PLUS_JUST_PRESSED();
    static bool PLUS_IS_PRESSING();
    static bool DEVELOPER_CONSOLE_JUST_PRESSED();
    // Touches and keys without a meaning count too, but on consoles.
    static bool ANY_BUTTON_JUST_PRESSED();
    static float JOYSTICK_LEFT_X();
    static float JOYSTICK_LEFT_Y();

    // Whether a cursor is to be shown where fingers need none: on phones from the first key, button or push of the
    // stick on, until the next touch.
    static bool IsCursorWanted();

    static bool GET_DPAD_FROM_JOYSTICK(Direction direction);
    // Sets which keys and controller parts mean what on the present edition.
    static void Initialize();

    static Routine OpenControllerAppletAppletAtEndOfFrame();  // no edition has such a dialog: it only waits

    void Created() override { Owner().Keep(); }
    void Update() override;
    static constexpr int UpdateOrder = -100;  // before anyone asks

    static inline float timer_joystick_to_dpad = 0;  // seconds until the stick may press again

  private:
    static inline bool wasKeyLast_ = false;
};
