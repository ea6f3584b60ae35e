#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/map/script/EventCommand.h"

// One way in which an event can look and act. The first page whose switches hold is the event's present one.
struct EventPage {
    enum class Trigger {
        None,       // only other events start it
        Action,     // the hero stands before it and presses the button
        Collision,  // he steps on its tile, or pushes against it
        Automatic   // it starts by itself
    };

    std::vector<SwitchCondition> conditions;
    Trigger trigger = Trigger::None;
    std::string body;              // empty: nothing to be seen
    std::string defaultDirection;  // in lower case; may be empty
    bool visible = false;
    bool collision = false;  // nobody walks over its tile
    bool directionLocked = false;
    bool facesOnTrigger = false;
    bool restoresDirection = false;  // after it has turned to the hero
    std::vector<VerbLine> flags;
    EventCommand::List commands;
};

// Somebody or something that acts on a map, as its script tells it.
struct EventScript {
    int32_t id = 0;
    int32_t x = 0;
    int32_t y = 0;
    std::vector<VerbLine> properties;  // in lower case
    std::string walker;                // its own little walk, in lower case; may be empty
    std::vector<EventPage> pages;
};
