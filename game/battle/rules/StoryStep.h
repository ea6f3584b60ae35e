#pragma once

#include <cstdint>
#include <string_view>

struct BattleState;

// What has to happen for a story to go on.
enum class StoryMoment : uint8_t {
    TurnBegins,
    LineConfirmed,
    // What the player does in the menus, which only the lesson in catching follows.
    SkillsOpened,
    SkillsLeft,
    SkillChosen,
    CaptureOpened,
    TrapsOpened,
    TrapsLeft,
    TrapChosen,
};

// One row of a story battle: where the script stands, what it waits for, and what then changes, is said and follows.
// The rules read the left part, the screen the right one.
struct StoryStep {
    enum class Inputs : uint8_t { AsBefore, Off, On };
    // The story waits for its next moment, the turn goes on, another one begins, or the battle is over.
    enum class Then : uint8_t { Wait, Turn, NewTurn, End };
    enum class Arrow : uint8_t { AsBefore, None, Skill, Capture, Trap };

    // A change of scenery and element, with a flash, in which the boss gets its stamina back.
    struct Phase {
        std::string_view background;
        std::string_view element;       // empty: its own
        bool restoresTheFirst = false;  // the player's first creature comes back healthy, at once
    };
    struct Line {
        int number = 0;  // 0: nothing is said
        std::string_view portrait;
        int forGirls = 0;             // another line for them; 0: the same
        bool isContinuation = false;  // of a conversation
        int position = 0;             // of the box; 1: low in the middle, 2: low on the left, else high on the left
        std::string_view file = "";   // empty: that of the script
        int overrideX = -1;
        int overrideY = -1;
    };

    int32_t step;
    StoryMoment moment;
    int32_t next;
    float enemyHealth = 1;  // only while the boss has at most this part of its hit points
    Inputs inputs = Inputs::AsBefore;
    void (*change)(BattleState& battle) = nullptr;
    Phase phase = {};
    Then then = Then::Wait;

    Line line = {};
    bool closesLine = false;
    Arrow arrow = Arrow::AsBefore;
};
