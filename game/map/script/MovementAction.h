#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "game/map/script/VerbLine.h"

// One thing that somebody on the map is to do. Scripts write it as a word and what belongs to it: "move,up,3",
// "idle,left", "wait,0.5". Directions are words, too; without one he keeps his own.
struct MovementAction {
    enum class Pace { Own, Walk, Run };  // his own follows from ChangePace, and from who he is
    struct Steps {
        std::string direction;
        int32_t count = 1;
        Pace pace = Pace::Own;
        bool operator==(const Steps&) const = default;
    };
    struct Jump {
        int32_t x = 0;  // in tiles, from where he stands
        int32_t y = 0;
        float height = 0;
        int32_t hops = 1;
        float seconds = 0;
        bool operator==(const Jump&) const = default;
    };
    struct Wait {
        float seconds = 0;
        bool operator==(const Wait&) const = default;
    };
    struct Idle {
        std::string direction;
        bool operator==(const Idle&) const = default;
    };
    struct Face {
        std::string direction;
        bool operator==(const Face&) const = default;
    };
    struct Show {
        bool isVisible = true;
        bool operator==(const Show&) const = default;
    };
    struct LockDirection {
        bool isLocked = true;
        bool operator==(const LockDirection&) const = default;
    };
    struct ChangePace {
        bool runs = true;
        bool operator==(const ChangePace&) const = default;
    };
    // Pictures that he simply takes on.
    enum class Pose { Defeat, Frozen, Climb, Battle, Victory, Mine };
    static constexpr std::array<std::string_view, 6> PoseNames{"defeat", "frozen",  "climb",
                                                               "battle", "victory", "mine"};

    using Kind = std::variant<Steps, Jump, Wait, Idle, Face, Show, LockDirection, ChangePace, Pose>;
    Kind what;
    bool operator==(const MovementAction&) const = default;

    // In small letters or capitals. None when the word has no meaning.
    static std::optional<MovementAction> Read(const VerbLine& written);
};
