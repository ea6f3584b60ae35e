#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/overworld/events/Entity.h"

// What an entity is still to do: short texts such as "move,up,3", "idle,left" or "wait,0.5", one after another. The
// hero's keys, his pet, scripts and walkers all move people this way. A walk from tile to tile keeps an even pace: what
// a frame was too long for one tile counts for the next.
class Entity::Movement {
  public:
    explicit Movement(Entity& entity) : entity_(entity) {}

    // Both begin at once when nothing else is being done.
    void AddAction(std::string_view action);
    void AddActions(const std::vector<std::string>& actions);
    // Takes up the next text, if it is time.
    void Update();
    // What is under way comes to its end.
    void Reset() { movementQueue.clear(); }
    // Stands still where it is at this moment.
    void Stop();
    bool IsRunning() const { return performingAction || !movementQueue.empty(); }

    std::deque<std::string> movementQueue;
    bool performingAction = false;  // something that takes time
    bool runningMode = true;
    float walkSpeed = 0.3f;  // seconds a tile
    float runSpeed = 0.2f;
    float runSpeedPet = 0.26f;
    bool isPetHurryingUp = false;

    static constexpr const char* TweenGroup = "entity_movement";

  private:
    struct Pose;
    struct Pace {
        float seconds = 0;  // a tile
        bool raisesDust = false;
    };
    static const std::vector<Pose>& Poses();

    void Perform(const std::string& text);
    bool TakePose(const VerbLine& action);
    void TakeSteps(const VerbLine& action, const std::string& text);
    Pace ChoosePace(std::string_view verb);
    void Walk(std::string_view direction, int32_t count, const Pace& pace);
    void Jump(const VerbLine& action);
    void Idle();
    void SetAnimation(std::string_view name, float speed, bool reversible, bool stopsOnEnd = false);
    void EndAction();
    void EndTimedAction();
    void Begin(Sequence& action);

    Entity& entity_;
    Tween timedAction_;
    int64_t endedInFrame_ = -1;  // the last timed action
    double leftOver_ = 0;        // what that frame was too long for it, in seconds
};
