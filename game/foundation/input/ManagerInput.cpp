/*
 * Answers questions about the player's buttons by asking Input for the names that Controls binds.
 * Where the name differs between editions, a Question holds the buttons for three kinds of
 * editions and picks among them when asked. The left stick also serves as direction buttons, with
 * one shared timer between its presses. Initialize binds the controls; Update then counts that
 * timer down each frame, brings PlayerDevice and HeldDirection up to date and, on phones, notes
 * whether a key or a finger came last.
 */
#include "game/foundation/input/ManagerInput.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/core/Configuration.h"
#include "game/foundation/input/Controls.h"
#include "game/foundation/input/HeldDirection.h"
#include "game/foundation/input/PlayerDevice.h"

namespace {

using Direction = ManagerInput::Direction;

constexpr float SecondsBetweenStickPresses = 0.2f;

// One question, as the three kinds of editions understand it: either of two buttons.
struct Question {
    struct Buttons {
        std::string_view first;
        std::string_view second = "";
    };
    Buttons desktop;
    Buttons console;  // with the maker's layout of PS4 and Xbox One
    Buttons other;

    // Whatever is neither a desktop nor one of the two named consoles, such as phones and the
    // Switch, falls to `other`.
    const Buttons& Now() const {
        if (Configuration::IsGameplayPlatformStandalone()) return desktop;
        const std::string& platform = Configuration::PLATFORM;
        return platform == "console-ps4" || platform == "console-xbox-one" ? console : other;
    }
    bool Pressed() const {
        const Buttons& now = Now();
        return Input::Pressed(now.first) || (!now.second.empty() && Input::Pressed(now.second));
    }
    bool Held() const {
        const Buttons& now = Now();
        return Input::Held(now.first) || (!now.second.empty() && Input::Held(now.second));
    }
};

// Confirming lies below on desktops, PS4 and Xbox One and at the right on phones and the Switch,
// as Controls binds ACTION. Back takes the other of the two places.
constexpr Question Action{{"ACTION", "RPAD-B"}, {"RPAD-B"}, {"ACTION", "RPAD-A"}};
constexpr Question Back{{"BACK", "RPAD-A"}, {"RPAD-A"}, {"BACK", "RPAD-B"}};
// These two leave ACTION and BACK out: on desktops K asks for the skills by RPAD-B, while Space
// and Return, which also confirm, do not.
constexpr Question BattleSkills{{"RPAD-B"}, {"RPAD-B"}, {"RPAD-A"}};
constexpr Question BattleRun{{"RPAD-A"}, {"RPAD-A"}, {"RPAD-B"}};
// On the two consoles MINUS would answer to the controller's back part as well; L3 has the left
// stick alone.
constexpr Question Minus{{"MINUS"}, {"L3"}, {"MINUS"}};
constexpr Question Plus{{"PLUS"}, {"R3"}, {"PLUS"}};

// Nothing for a value that is no direction.
std::string_view ButtonOf(Direction direction) {
    // In the order of Direction, whose value is the index.
    constexpr std::string_view Names[] = {"DPAD-DOWN", "DPAD-UP", "DPAD-LEFT", "DPAD-RIGHT"};
    const auto index = static_cast<size_t>(direction);
    return index < std::size(Names) ? Names[index] : "";
}

}  // namespace

bool ManagerInput::ACTION_JUST_PRESSED() {
    return Action.Pressed();
}
bool ManagerInput::ACTION_IS_PRESSING() {
    return Action.Held();
}
bool ManagerInput::BACK_JUST_PRESSED() {
    return Back.Pressed();
}
bool ManagerInput::BACK_IS_PRESSING() {
    return Back.Held();
}
bool ManagerInput::MENU_JUST_PRESSED() {
    return Input::Pressed("MENU");
}

bool ManagerInput::DPAD_JUST_PRESSED(Direction direction) {
    // A pressed button answers at once, so the stick is not asked and its press is not used up.
    return Input::Pressed(ButtonOf(direction)) || GET_DPAD_FROM_JOYSTICK(direction);
}
bool ManagerInput::DPAD_IS_PRESSING(Direction direction) {
    return Input::Held(ButtonOf(direction));
}

bool ManagerInput::SHOULDER_LEFT_JUST_PRESSED() {
    return Input::Pressed("SHOULDER-LEFT");
}
bool ManagerInput::SHOULDER_LEFT_IS_PRESSING() {
    return Input::Held("SHOULDER-LEFT");
}
bool ManagerInput::SHOULDER_RIGHT_JUST_PRESSED() {
    return Input::Pressed("SHOULDER-RIGHT");
}
bool ManagerInput::SHOULDER_RIGHT_IS_PRESSING() {
    return Input::Held("SHOULDER-RIGHT");
}

bool ManagerInput::RPAD_JUST_PRESSED_A() {
    return Input::Pressed("RPAD-A");
}
bool ManagerInput::RPAD_JUST_PRESSED_B() {
    return Input::Pressed("RPAD-B");
}
bool ManagerInput::RPAD_IS_PRESSING_B() {
    return Input::Held("RPAD-B");
}
bool ManagerInput::RPAD_JUST_PRESSED_X() {
    return Input::Pressed("RPAD-X");
}
bool ManagerInput::RPAD_IS_PRESSING_X() {
    return Input::Held("RPAD-X");
}
bool ManagerInput::RPAD_JUST_PRESSED_Y() {
    return Input::Pressed("RPAD-Y");
}
bool ManagerInput::RPAD_IS_PRESSING_Y() {
    return Input::Held("RPAD-Y");
}

bool ManagerInput::SHORTCUT_JUST_PRESSED_BATTLE_SKILLS_BUTTON() {
    return BattleSkills.Pressed();
}
bool ManagerInput::SHORTCUT_JUST_PRESSED_BATTLE_RUN_BUTTON() {
    return BattleRun.Pressed();
}

bool ManagerInput::MINUS_JUST_PRESSED() {
    return Minus.Pressed();
}
bool ManagerInput::MINUS_IS_PRESSING() {
    return Minus.Held();
}
bool ManagerInput::PLUS_JUST_PRESSED() {
    return Plus.Pressed();
}
bool ManagerInput::PLUS_IS_PRESSING() {
    return Plus.Held();
}

bool ManagerInput::DEVELOPER_CONSOLE_JUST_PRESSED() {
    return Input::Pressed("DEVELOPER-CONSOLE");
}

bool ManagerInput::ANY_BUTTON_JUST_PRESSED() {
    const bool isConsole = Configuration::PLATFORM.starts_with("console-");
    return Input::AnyPressed() || (!isConsole && Input::AnyKeyPressed());
}

float ManagerInput::JOYSTICK_LEFT_X() {
    return Input::Axis("JOYSTICK-LEFT-X");
}
float ManagerInput::JOYSTICK_LEFT_Y() {
    return Input::Axis("JOYSTICK-LEFT-Y");
}

// One timer serves all four directions, and a yes restarts it: a second question in the same frame
// gets no, even for the same direction.
bool ManagerInput::GET_DPAD_FROM_JOYSTICK(Direction direction) {
    if (timer_joystick_to_dpad > 0 || !HeldDirection::IsStickPushed(direction)) return false;
    timer_joystick_to_dpad = SecondsBetweenStickPresses;
    return true;
}

bool ManagerInput::IsCursorWanted() {
    return wasKeyLast_ || !Configuration::IsGameplayPlatformMobile();
}

Routine ManagerInput::OpenControllerAppletAppletAtEndOfFrame() {
    co_await EndOfFrame();
}

void ManagerInput::Initialize() {
    wasKeyLast_ = false;
    Input::SetBindings(Controls());
    // The signs are made from Controls too, so the old ones go when the bindings are set.
    PlayerDevice::Reset();
}

void ManagerInput::Update() {
    // May run far below 0; whatever is not above 0 lets the stick press.
    timer_joystick_to_dpad -= Time::Delta();
    PlayerDevice::Update();
    HeldDirection::Update();
    if (!Configuration::IsGameplayPlatformMobile()) return;
    constexpr Direction Ways[] = {Direction::Down, Direction::Up, Direction::Left, Direction::Right};
    const bool isStickPushed = std::ranges::any_of(Ways, HeldDirection::IsStickPushed);
    if (Input::AnyPressed() || isStickPushed) wasKeyLast_ = true;
    // Looked at last, so that a touch wins over a key in the same frame.
    if (!Input::Touches().empty()) wasKeyLast_ = false;
}
