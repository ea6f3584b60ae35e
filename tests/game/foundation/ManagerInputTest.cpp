#include "Input.h"
#include "ManagerInput.h"
#include "SmallGame.h"

using Direction = ManagerInput::Direction;

class ManagerInputTest : public SmallGame {
  protected:
    void SetUp() override {
        SmallGame::SetUp();
        Input::Reset();
        Input::IgnoreDevices(true);
        Object::Create("ManagerInput").Add<ManagerInput>();
        ManagerInput::timer_joystick_to_dpad = 0;
    }
    void TearDown() override {
        Input::Reset();
        SmallGame::TearDown();
    }

    // What a key means, in one word for each query that answers.
    static std::string Meaning(const char* key) {
        Input::ScriptKey(key, true);
        Run(0.025);
        std::string meaning;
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
    constexpr Row rows[] = {
        {"K", "action A skills ", "action B skills ", "action B skills "},
        {"L", "back B run ", "back A run ", "back A run "},
        {"Space", "action ", "action ", "action B skills "},
        {"Return", "action ", "action ", "action B skills "},
        {"Escape", "", "back ", "back A run "},
        {"Tab", "menu ", "menu ", "menu "},
        {"I", "menu X ", "menu X ", "menu X "},
        {"J", "Y ", "Y ", "Y "},
        {"O", "plus ", "plus ", "plus "},
    };
    Configuration::PLATFORM = "console-switch";
    ManagerInput::Initialize();
    EXPECT_EQ(Meaning("K"), "action A skills ");
    EXPECT_EQ(Meaning("L"), "back B run ");
    for (const Row& row : rows) {
        const std::pair<const char*, const char*> editions[] = {
            {"mobile-android", row.phone}, {"standalone-win", row.desktop}, {"console-xbox-one", row.console}};
        for (const auto& [edition, meaning] : editions) {
            Configuration::PLATFORM = edition;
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
        EXPECT_FALSE(ManagerInput::DPAD_JUST_PRESSED(Direction::Down));
        presses += ManagerInput::DPAD_JUST_PRESSED(Direction::Up) ? "X" : ".";
        EXPECT_FALSE(ManagerInput::DPAD_JUST_PRESSED(Direction::Up));
    }
    EXPECT_EQ(presses, "X.......X.......X.");
    Input::ScriptAxis("JOYSTICK-LEFT-Y", 0.09f);
    Run(0.5);
    EXPECT_FALSE(ManagerInput::DPAD_JUST_PRESSED(Direction::Up));
}

TEST_F(ManagerInputTest, AStickCountsByItsLongerWay) {
    ManagerInput::Initialize();
    struct Row {
        float x, y;
        Direction expected;
    };
    constexpr Row rows[] = {{0.9f, -0.5f, Direction::Right},
                            {-0.9f, 0.8f, Direction::Left},
                            {0.3f, -0.4f, Direction::Down},
                            {-0.2f, 0.9f, Direction::Up}};
    for (const auto& [x, y, expected] : rows) {
        Input::ScriptAxis("JOYSTICK-LEFT-X", x);
        Input::ScriptAxis("JOYSTICK-LEFT-Y", y);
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
    Input::ScriptAxis("JOYSTICK-LEFT-X", 0);
    Input::ScriptTouch(1, {10, 10}, true);
    Run(0.05);
    EXPECT_FALSE(ManagerInput::IsCursorWanted());
}
