#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/core/Color.h"
#include "game/map/script/MovementAction.h"
#include "game/map/script/VerbLine.h"

// Something that holds as long as a story switch has a value.
struct SwitchCondition {
    int32_t id = 0;
    bool value = false;
};

// One command of an event's script, ready to be run. Whom it is about is told by a number: -1 the event itself, 0 the
// hero, others the event of that number. Texts of people are addressed as "folder/file>line".
struct EventCommand {
    using List = std::shared_ptr<const std::vector<EventCommand>>;

    struct ShowMessage {
        std::string name;
        std::string message;
        std::string side;
        std::string style;  // "info", "evil", or nothing
    };
    struct Answer {
        std::string text;
        List actions;
    };
    struct ShowChoices {
        std::vector<Answer> answers;
    };
    struct ShowNotification {
        std::string message;
        float duration = 0;
    };
    struct ShowBubble {
        int32_t target = 0;
        std::string bubble;
        int32_t offsetX = 0;
        int32_t offsetY = 0;
        float duration = 0;
    };
    struct ControlSwitches {
        SwitchCondition to;
        bool refresh = false;  // everybody chooses his page again
    };
    struct ConditionalBranch {
        std::vector<SwitchCondition> conditions;
        List whenTrue;
        List whenFalse;  // none: nothing happens then
    };
    struct CommandBlock {
        List actions;
    };
    struct NativeCall {
        std::vector<VerbLine> lines;
    };
    struct Delay {
        float duration = 0;
    };
    struct MoveEvent {
        int32_t target = 0;
        std::vector<MovementAction> actions;
        bool waits = false;
    };
    struct EventPosition {
        int32_t target = 0;
        int32_t x = 0;
        int32_t y = 0;
    };
    struct FadeEvent {
        int32_t target = 0;
        float alpha = 0;
        float duration = 0;
        bool waits = false;
    };
    struct KillEvent {
        int32_t target = 0;
        bool permanent = false;
    };
    struct Transfer {
        int32_t map = 0;
        int32_t x = 0;
        int32_t y = 0;
        std::string direction;
    };
    struct FadeScreen {
        std::optional<Color> color;  // none: the picture comes back
        float duration = 0;
    };
    struct FlashScreen {
        Color color;
        float fadeIn = 0;
        float fadeOut = 0;
    };
    struct ShakeScreen {
        float intensity = 0;
        float duration = 0;
    };
    struct PlayMusic {
        std::string file;  // empty: silence
    };
    struct PlaySound {
        std::string file;
    };
    // Takes its time and does nothing.
    struct Unknown {
        std::string type;
    };

    using Kind = std::variant<Unknown, ShowMessage, ShowChoices, ShowNotification, ShowBubble, ControlSwitches,
                              ConditionalBranch, CommandBlock, NativeCall, Delay, MoveEvent, EventPosition, FadeEvent,
                              KillEvent, Transfer, FadeScreen, FlashScreen, ShakeScreen, PlayMusic, PlaySound>;
    Kind what;
};
