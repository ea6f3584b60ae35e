/*
 * Lets an event repeat a small program of steps, turns, paces and waits, separated by '-'. Update
 * counts down the wait and calls GoOn, which does one command if the entity is neither moving nor
 * talking. Movement calls GoOn as well when a timed action ends, so steps follow each other
 * without a lost frame.
 */
#include "game/overworld/events/EntityWalker.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/events/EntityHost.h"
#include "game/overworld/events/EntityMovement.h"

Entity::Walker::Walker(Entity& entity, std::string_view program) : entity_(entity) {
    for (const std::string& command : Text::Split(program, '-')) commands_.emplace_back(command);
}

void Entity::Walker::Update() {
    waitTimer_ -= Time::Delta();
    GoOn();
}

void Entity::Walker::GoOn() {
    if (waitTimer_ > 0 || entity_.movement->IsRunning()) return;
    if (entity_.host->IsTalking(entity_)) return;
    const VerbLine& command = commands_[index_];
    if (command.Verb() == "killwalker") {
        // No member may be touched after this, hence the return.
        entity_.walker = nullptr;  // this very walker
        return;
    }
    // A step blocked by the hero keeps its index and is tried again next time. After the last
    // command the round starts over.
    if (Do(command)) index_ = (index_ + 1) % commands_.size();
}

// False while the way is not clear.
bool Entity::Walker::Do(const VerbLine& command) {
    const std::string& verb = command.Verb();
    if (const std::string_view direction = MapGeometry::DirectionOfKey(verb); !direction.empty())
        return Step(direction);
    if (MapGeometry::StepTowards(verb) != MapGeometry::Step{}) {
        entity_.movement->AddAction({MovementAction::Idle{verb}});
    } else if (verb == "walk" || verb == "run") {
        pace_ = verb == "run" ? MovementAction::Pace::Run : MovementAction::Pace::Walk;
    } else if (verb == "wait") {
        waitTimer_ = command.Float(1).value_or(0);
    }
    return true;
}

bool Entity::Walker::Step(std::string_view direction) {
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    if (entity_.host->IsHeroAt(entity_.x + step.x, entity_.y + step.y)) return false;
    entity_.movement->AddAction({MovementAction::Steps{std::string(direction), 1, pace_}});
    return true;
}
