#pragma once

#include <string>
#include <string_view>

#include "game/map/script/EventScheduler.h"
#include "game/map/script/ScriptCast.h"
#include "game/overworld/events/Entity.h"

class ManagerMap;

// The story on the present map: who speaks and acts, and what makes him begin. The hero presses the button before
// somebody, pushes against something, steps onto a tile, or is seen. Scripts change the game through here.
class MapEvents : public ScriptHost {
  public:
    explicit MapEvents(ManagerMap& map) : map_(map), scheduler_(*this) {}

    void UpdateEventExecution(float seconds);
    // A step out of turn, unless the map stands still.
    void Wake();
    void Drop();
    // Commands that nobody on the map has, as the hero's own. Nothing happens while somebody's script runs.
    void Perform(std::vector<EventCommand> commands);
    bool IsRunning() const { return scheduler_.IsRunning(); }
    bool IsExecuting(const Entity& entity) const { return entity.script && scheduler_.IsCurrent(*entity.script); }
    // The running script is his own, or lets him speak or act.
    bool TakesPart(const Entity& entity) const;
    // Follows when the running one ends.
    void Queue(const Entity& entity) { scheduler_.Queue(entity.script); }
    // Whether the dialogue box stays until the player has read it.
    bool IsReading() const;
    // Whose words it shows; none between them.
    const Entity* Speaker() const;

    // What the hero can do something with from where he stands.
    std::vector<Entity*> ActionableEventsInFrontOfPlayer() const;
    bool CheckForActionableEvents() const;
    void ActionButtonPressed();
    void PlayerPushingInto(int32_t x, int32_t y);
    bool PlayerEntered(int32_t x, int32_t y);  // true when something begins
    // An answer, counted from the first one.
    void ChoicePressed(size_t answer) { scheduler_.ChoiceSelected(answer); }

    // For scripts: -1 is the event that runs.
    Entity* Find(int32_t target, const ScriptRun& run) const;

    bool GetSwitch(int32_t id) const override;
    void Perform(const EventCommand& command, ScriptRun& run) override;
    After Perform(const VerbLine& line, ScriptRun& run) override;
    bool IsWaitingForPlayer() const override;
    ScriptRunPtr FindAutomatic() override;
    ScriptRunPtr FindWatcher() override;
    bool CanStart(const ScriptRun& run) const override;
    void HasStarted(ScriptRun& run) override;
    void HasTakenOver() override;
    void HasEnded(ScriptRun& run) override;

  private:
    static bool Sees(const Entity& event, const Entity& hero);
    static bool MindsHero(const Entity& event);
    void TurnToHero(Entity& event);
    void ComeToRest();
    Entity* FindTouched(int32_t x, int32_t y) const;
    Entity* FindSpeaker(std::string_view name, const ScriptRun& run) const;

    ManagerMap& map_;
    EventScheduler scheduler_;
    ScriptCast cast_;  // of the script that began last
    Ref<Entity> speaker_;
    std::string originalDirectionOfExecutingEvent_;
    bool wasDropped_ = false;  // a script in its middle; the map has not come to rest since
};
