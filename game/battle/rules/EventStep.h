#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/battle/rules/BattleEvent.h"

// How an event is shown: a wait, what is said and seen, another wait. One table for all of them, so that the screen and
// whoever tells a battle in words agree.
struct EventStep {
    // The word that jumps out of the creature.
    struct Label {
        int line = 0;  // of "ui/battle", like all lines here; 0: none
        int size = 50;
        int height = 20;
    };

    BattleEvent::Kind kind;
    std::optional<BattleSide> side = {};  // none: either
    EffectType effect = {};               // none: whatever it is
    float before = 0;                     // seconds
    int comment = 0;                      // under the field
    int commentOfEnemy = 0;               // when it is about the other side; 0: the same
    Label label = {};
    bool showsEffect = false;  // the animation of the event's lasting effect
    std::string_view sound = "";
    float after = 0;

    static const EventStep& Of(const BattleEvent& event);

    // Empty when there is none. An item says itself what it does.
    static std::string CommentOn(const BattleEvent& event);
    static std::string LabelOn(const BattleEvent& event);
    // A line of "ui/battle" with the names of those whom the event is about.
    static std::string Fill(int line, const BattleEvent& event);
    // The same for a line that speaks of somebody else than the event does, such as the target of a skill.
    static std::string Fill(int line, const BattleEvent& event, BattleSide subject);
};
