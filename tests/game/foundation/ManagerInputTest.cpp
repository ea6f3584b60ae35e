/*
 * Feeds scripted keys, buttons, sticks and touches into Input and checks what the game makes of
 * them. ManagerInput turns them into meanings such as action or back, HeldDirection turns a held
 * direction into repeated steps, and PlayerDevice chooses the words shown for buttons. Input is
 * scripted first, Run then lets a frame pass, and the queries come after that. What keys mean
 * depends on the platform, so ManagerInput is initialized again whenever a test changes it.
 */
#include <algorithm>
#include <map>

#include "engine/input/Input.h"
#include "game/foundation/input/HeldDirection.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/input/PlayerDevice.h"
#include "tests/game/SmallGame.h"

using Direction = ManagerInput::Direction;

class ManagerInputTest : public SmallGame {
  protected:
    void SetUp() override {
        SmallGame::SetUp();
        Input::Reset();
        // Keeps real devices out, so that the scripted input alone decides the results.
        Input::IgnoreDevices(true);
        Object::Create("ManagerInput").Add<ManagerInput>();
        // This timer is static, and a value left by an earlier test could delay the first press of
        // a stick here.
        ManagerInput::timer_joystick_to_dpad = 0;
    }
    void TearDown() override {
        Input::Reset();
        SmallGame::TearDown();
    }

    // What a key means, in one word for each query that answers.
    static std::string Meaning(const char* key) {
        // One frame after the press the "just pressed" queries can answer. The release gets a
        // frame of its own further down, so that the next key counts as newly pressed.
        Input::ScriptKey(key, true);
        Run(0.025);
        std::string meaning;
        // The order of these checks fixes the order of the words, and each word ends in a space,
        // which is why the expected texts end in one too.
        if (ManagerInput::ACTION_JUST_PRESSED()) meaning += "action ";
        if (ManagerInput::BACK_JUST_PRESSED()) meaning += "back ";
        if (ManagerInput::MENU_JUST_PRESSED()) meaning += "menu ";
        if (ManagerInput::RPAD_JUST_PRESSED_A()) meaning += "A ";
        if (ManagerInput::RPAD_JUST_PRESSED_B()) meaning += "B ";
        if (ManagerInput::RPAD_JUST_PRESSED_X()) meaning += "X ";
        if (ManagerInput::RPAD_JUST_PRESSED_Y()) meaning += "Y ";
        if (ManagerInput::PLUS_JUST_PRESSED()) meaning += "plus ";
        if (ManagerInput::SHORTCUT_JUST_PRESSED_BATTLE_SKILLS_BUTTON()) meaning += "skills ";
        if (ManagerInput::SHORTCUT_JUST_PRESSED_BATTLE_RUN_BUTTON()) meaning += "run ";
        Input::ScriptKey(key, false);
        Run(0.025);
        return meaning;
    }
};

TEST_F(ManagerInputTest, KeysMeanWhatTheEditionSays) {
    struct Row {
        const char* key;
        const char* phone;
        const char* desktop;
        const char* console;
    };
    constexpr Row Rows[] = {
        {"K", "action A skills ", "action B skills ", "action B skills "},
        {"L", "back B run ", "back A run ", "back A run "},
        {"Space", "action ", "action ", "action B skills "},
        {"Return", "action ", "action ", "action B skills "},
        {"Escape", "back ", "back ", "back A run "},
        {"Tab", "menu ", "menu ", "menu "},
        {"I", "menu X ", "menu X ", "menu X "},
        {"J", "Y ", "Y ", "Y "},
        {"O", "plus ", "plus ", "plus "},
    };
    // This console is tested apart from the table because it follows the phone column: K is A
    // here, while the other consoles have it as B.
    Configuration::PLATFORM = "console-switch";
    ManagerInput::Initialize();
    EXPECT_EQ(Meaning("K"), "action A skills ");
    EXPECT_EQ(Meaning("L"), "back B run ");
    for (const Row& row : Rows) {
        const std::pair<const char*, const char*> editions[] = {
            {"mobile-android", row.phone}, {"standalone-win", row.desktop}, {"console-xbox-one", row.console}};
        for (const auto& [edition, meaning] : editions) {
            Configuration::PLATFORM = edition;
            // Needed after each change of platform, before the keys are asked about.
            ManagerInput::Initialize();
            EXPECT_EQ(Meaning(row.key), meaning) << row.key << " on " << edition;
        }
    }
}

TEST_F(ManagerInputTest, AHeldStickPressesAgainAndAgain) {
    ManagerInput::Initialize();
    Input::ScriptAxis("JOYSTICK-LEFT-Y", 0.5f);
    std::string presses;
    for (int frame = 0; frame < 18; ++frame) {
        Run(0.025);
        // Asking for Down first shows that a query for another direction does not use up the
        // press.
        EXPECT_FALSE(ManagerInput::DPAD_JUST_PRESSED(Direction::Down));
        presses += ManagerInput::DPAD_JUST_PRESSED(Direction::Up) ? "X" : ".";
        // The query for Up uses the press up: a second one in the same frame gets false, so one
        // caller alone can act on it.
        EXPECT_FALSE(ManagerInput::DPAD_JUST_PRESSED(Direction::Up));
    }
    // Presses come in frames 0, 8 and 16, which is 0.2 s apart at 0.025 s a frame.
    EXPECT_EQ(presses, "X.......X.......X.");
    // A tilt of 0.09 is too small to count, even after half a second.
    Input::ScriptAxis("JOYSTICK-LEFT-Y", 0.09f);
    Run(0.5);
    EXPECT_FALSE(ManagerInput::DPAD_JUST_PRESSED(Direction::Up));
}

// One letter a frame of 0.025 s.
TEST_F(ManagerInputTest, AHeldDirectionGoesOnUntilSomethingElseIsPressed) {
    using Pace = Repetition::Pace;
    ManagerInput::Initialize();
    // Asks once a frame and writes X for a step and a dot for none, so the pattern shows the
    // timing.
    const auto count = [](Pace pace, int frames) {
        std::string steps;
        for (int frame = 0; frame < frames; ++frame) {
            Run(0.025);
            steps += HeldDirection::Counts(Direction::Right, pace) ? "X" : ".";
        }
        return steps;
    };
    const auto steps = [&count](Pace pace, int frames) { return std::ranges::count(count(pace, frames), 'X'); };

    Input::ScriptButton("DPAD-RIGHT", true);
    // The first step comes at once and the next in frame 14, after a pause of 0.35 s.
    EXPECT_EQ(count(Pace::Steady, 16), "X.............X.");
    // Once repeating, 40 frames or 1 s bring 13 to 15 steps, about one in three frames.
    EXPECT_NEAR(steps(Pace::Steady, 40), 14, 1);
    Input::ScriptButton("ACTION", true);
    EXPECT_EQ(steps(Pace::Steady, 40), 0) << "another screen may have begun";
    // The direction has to be released and pressed anew before it counts again.
    Input::ScriptButton("DPAD-RIGHT", false);
    Run(0.025);

    Input::ScriptButton("DPAD-RIGHT", true);
    // The two values are worked out from left to right: the first second, then half a second that
    // is not counted, then another second, by which time the pace has more than doubled.
    const auto slow = steps(Pace::Growing, 40), fast = (Run(0.5), steps(Pace::Growing, 40));
    EXPECT_GT(fast, 2 * slow);
    Input::ScriptButton("DPAD-RIGHT", false);
    EXPECT_EQ(steps(Pace::Growing, 4), 0);

    Input::ScriptAxis("JOYSTICK-LEFT-X", 0.9f);
    // The stick presses again by itself after 8 frames, which adds a step there. The repetition in
    // frame 14 comes as it does with the button.
    EXPECT_EQ(count(Pace::Steady, 16), "X.......X.....X.");
    EXPECT_NEAR(steps(Pace::Steady, 40), 14, 1);
}

TEST_F(ManagerInputTest, AStickCountsByItsLongerWay) {
    ManagerInput::Initialize();
    struct Row {
        float x, y;
        Direction expected;
    };
    // The larger amount wins whatever its sign: 0.3 against -0.4 is Down, and 0.9 against -0.5 is
    // Right. A positive y means Up.
    constexpr Row Rows[] = {{0.9f, -0.5f, Direction::Right},
                            {-0.9f, 0.8f, Direction::Left},
                            {0.3f, -0.4f, Direction::Down},
                            {-0.2f, 0.9f, Direction::Up}};
    for (const auto& [x, y, expected] : Rows) {
        Input::ScriptAxis("JOYSTICK-LEFT-X", x);
        Input::ScriptAxis("JOYSTICK-LEFT-Y", y);
        // Longer than the 0.2 s between the presses of a held stick, so one row does not hold back
        // the press of the next.
        Run(0.25);
        for (const Direction direction : {Direction::Down, Direction::Up, Direction::Left, Direction::Right})
            EXPECT_EQ(ManagerInput::DPAD_JUST_PRESSED(direction), direction == expected) << x << " " << y;
    }
}

TEST_F(ManagerInputTest, OnPhonesButtonsAndSticksBringTheCursor) {
    ManagerInput::Initialize();
    EXPECT_FALSE(ManagerInput::IsCursorWanted());
    Input::ScriptAxis("JOYSTICK-LEFT-X", 0.5f);
    Run(0.05);
    EXPECT_TRUE(ManagerInput::IsCursorWanted());
    // The stick is let go first, so that the touch is the input that counts.
    Input::ScriptAxis("JOYSTICK-LEFT-X", 0);
    Input::ScriptTouch(1, {10, 10}, true);
    Run(0.05);
    EXPECT_FALSE(ManagerInput::IsCursorWanted());
}

// What is printed on each kind of controller, from the lower button round to the right, and then the others.
TEST_F(ManagerInputTest, SignsNameButtonsThatDoWhatIsSaid) {
    using Device = Input::Device;
    struct Question {
        const char* button;
        // A plain function pointer: the queries fit as they are, and the one that needs a
        // direction is wrapped in a lambda without captures.
        bool (*isPressed)();
    };
    constexpr Question Questions[] = {
        {"ACTION", ManagerInput::ACTION_JUST_PRESSED},
        {"BACK", ManagerInput::BACK_JUST_PRESSED},
        {"MENU", ManagerInput::MENU_JUST_PRESSED},
        {"RPAD-A", ManagerInput::RPAD_JUST_PRESSED_A},
        {"RPAD-B", ManagerInput::RPAD_JUST_PRESSED_B},
        {"RPAD-X", ManagerInput::RPAD_JUST_PRESSED_X},
        {"RPAD-Y", ManagerInput::RPAD_JUST_PRESSED_Y},
        {"SHOULDER-LEFT", ManagerInput::SHOULDER_LEFT_JUST_PRESSED},
        {"SHOULDER-RIGHT", ManagerInput::SHOULDER_RIGHT_JUST_PRESSED},
        {"MINUS", ManagerInput::MINUS_JUST_PRESSED},
        {"PLUS", ManagerInput::PLUS_JUST_PRESSED},
        {"DPAD-UP", [] { return ManagerInput::DPAD_JUST_PRESSED(Direction::Up); }},
    };
    using Print = std::map<std::string_view, const char*>;
    // Leads from the sign on a controller to the pad button beneath it. The same letter can sit
    // elsewhere: "A" is the button "a" on Xbox but "b" on Switch.
    const std::map<Device, Print> prints = {
        {Device::Xbox,
         {{"A", "a"},
          {"B", "b"},
          {"X", "x"},
          {"Y", "y"},
          {"LB", "leftshoulder"},
          {"RB", "rightshoulder"},
          {"LS", "leftstick"},
          {"RS", "rightstick"},
          {"↑", "dpup"}}},
        {Device::PlayStation,
         {{"×", "a"},
          {"○", "b"},
          {"□", "x"},
          {"△", "y"},
          {"L1", "leftshoulder"},
          {"R1", "rightshoulder"},
          {"L3", "leftstick"},
          {"R3", "rightstick"},
          {"↑", "dpup"}}},
        {Device::Switch,
         {{"B", "a"},
          {"A", "b"},
          {"Y", "x"},
          {"X", "y"},
          {"L", "leftshoulder"},
          {"R", "rightshoulder"},
          {"LS", "leftstick"},
          {"RS", "rightstick"},
          {"-", "back"},
          {"+", "start"},
          {"↑", "dpup"}}},
    };
    struct Row {
        const char* edition;
        Device used, shown;
        const char* confirm;
    };
    // Desktops show the device that was used, while consoles show their own kind whatever was
    // used. With Switch signs, confirming is "B" on a desktop but "A" on the console itself.
    constexpr Row Rows[] = {
        {"standalone-win", Device::Keyboard, Device::Keyboard, "K"},
        {"standalone-osx", Device::Xbox, Device::Xbox, "A"},
        {"standalone-win", Device::PlayStation, Device::PlayStation, "×"},
        {"standalone-win", Device::Switch, Device::Switch, "B"},
        {"console-ps4", Device::Xbox, Device::PlayStation, "×"},
        {"console-xbox-one", Device::Keyboard, Device::Xbox, "A"},
        {"console-switch", Device::PlayStation, Device::Switch, "A"},
    };
    for (const Row& row : Rows) {
        Configuration::PLATFORM = row.edition;
        ManagerInput::Initialize();
        Input::ScriptDevice(row.used);
        Input::ScriptButton("RPAD-Y", true);
        // Released before a frame passes, so nothing is held down when the questions begin.
        Input::ScriptButton("RPAD-Y", false);
        Run(0.05);
        EXPECT_EQ(PlayerDevice::Shown(), row.shown) << row.edition;
        EXPECT_EQ(PlayerDevice::WordOf("ACTION"), row.confirm) << row.edition;
        for (const auto& [button, isPressed] : Questions) {
            const std::string word(PlayerDevice::WordOf(button));
            const bool isKey = row.shown == Device::Keyboard;
            const auto press = isKey ? Input::ScriptKey : Input::ScriptPad;
            // On a keyboard the word is itself the name of the key. For a controller, at() throws
            // if the word is not printed on that kind, so a wrong sign cannot pass unnoticed.
            const std::string part = isKey ? word : prints.at(row.shown).at(word);
            press(part, true);
            Run(0.025);
            // Closes the circle: the sign shown for a button is pressed, and the query for that
            // same button must answer.
            EXPECT_TRUE(isPressed()) << row.edition << ": " << word << " is no " << button;
            press(part, false);
            Run(0.025);
        }
    }
}
