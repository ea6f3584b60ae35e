#pragma once

#include <string_view>
#include <vector>

#include "game/map/script/MovementAction.h"
#include "game/overworld/events/Entity.h"

// The little round that an event walks while nobody talks to it: "4-wait,2-6-wait,2". The numbers are directions as on
// a keypad.
class Entity::Walker {
  public:
    Walker(Entity& entity, std::string_view program);
    void Update();
    // The next command, if it is time.
    void GoOn();

  private:
    bool Do(const VerbLine& command);
    bool Step(std::string_view direction);

    Entity& entity_;
    std::vector<VerbLine> commands_;
    size_t index_ = 0;
    float waitTimer_ = 0;
    MovementAction::Pace pace_ = MovementAction::Pace::Walk;
};
