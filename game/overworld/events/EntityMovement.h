#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/map/script/MovementAction.h"
#include "game/overworld/events/Entity.h"

// What an entity is still to do, one thing after another. The hero's keys, his pet, scripts and walkers all move people
// this way. A walk from tile to tile keeps an even pace: what a frame was too long for one tile counts for the next.
class Entity::Movement {
  public:
    explicit Movement(Entity& entity) : entity_(entity) {}

    // Both begin at once when nothing else is being done.
    void AddAction(MovementAction action);
    void AddActions(const std::vector<MovementAction>& actions);
    // As scripts write it: "move,up,3".
    void AddScriptedAction(const VerbLine& action);
    // Takes up the next one, if it is time.
    void Update();
    // What is under way comes to its end.
    void Reset() { movementQueue.clear(); }
    // Stands still where it is at this moment.
    void Stop();
    // Breathes, in its own way, from the next refresh on.
    void Idle();
    bool IsRunning() const { return performingAction || !movementQueue.empty(); }

    std::deque<MovementAction> movementQueue;
    bool performingAction = false;  // something that takes time
    bool runningMode = true;
    float walkSpeed = 0.3f;  // seconds a tile
    float runSpeed = 0.2f;
    float runSpeedPet = 0.26f;
    bool isPetHurryingUp = false;

    static constexpr const char* TweenGroup = "entity_movement";

  private:
    using Action = MovementAction;
    struct Gait {
        float seconds = 0;  // a tile
        bool raisesDust = false;
    };

    void Perform(const Action::Steps& steps);
    void Perform(const Action::Jump& jump);
    void Perform(const Action::Wait& wait);
    void Perform(const Action::Idle& idle);
    void Perform(const Action::Face& face);
    void Perform(const Action::Show& show);
    void Perform(const Action::LockDirection& lock);
    void Perform(const Action::ChangePace& change);
    void Perform(Action::Pose pose);
    // What takes no time.
    void EndAtOnce();
    void Turn(const std::string& direction);
    Gait ChooseGait(Action::Pace pace);
    void Walk(const Action::Steps& steps, const Gait& gait);
    void SetAnimation(std::string_view name, float speed, bool reversible, bool stopsOnEnd = false);
    void EndAction();
    void EndTimedAction();
    void Begin(Sequence& action);

    Entity& entity_;
    Tween timedAction_;
    int64_t endedInFrame_ = -1;  // the last timed action
    double leftOver_ = 0;        // what that frame was too long for it, in seconds
};
