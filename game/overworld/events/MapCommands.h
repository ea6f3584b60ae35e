/*
 * Acts out one command of a script on the map, with a call operator for each kind that has
 * something to do there. MapEvents::Perform makes a MapCommands from the map and the running
 * script and hands it to std::visit, which picks the operator by the kind that the command holds.
 * It owns nothing, so the map and the run need to outlive only that one visit.
 */
#pragma once

#include <string>
#include <string_view>

#include "game/map/script/EventCommand.h"
#include "game/map/script/ScriptRun.h"

class Entity;
class ManagerMap;

// What each command of a script does on the map. Those that steer the script itself are not among them.
struct MapCommands {
    ManagerMap& map;
    ScriptRun& run;

    void operator()(const EventCommand::ShowMessage& command) const;
    void operator()(const EventCommand::ShowChoices& command) const;
    void operator()(const EventCommand::ShowNotification& command) const;
    void operator()(const EventCommand::ShowBubble& command) const;
    void operator()(const EventCommand::ControlSwitches& command) const;
    void operator()(const EventCommand::MoveEvent& command) const;
    void operator()(const EventCommand::EventPosition& command) const;
    void operator()(const EventCommand::FadeEvent& command) const;
    void operator()(const EventCommand::KillEvent& command) const;
    void operator()(const EventCommand::Transfer& command) const;
    void operator()(const EventCommand::FadeScreen& command) const;
    void operator()(const EventCommand::FlashScreen& command) const;
    void operator()(const EventCommand::ShakeScreen& command) const;
    void operator()(const EventCommand::PlayMusic& command) const;
    void operator()(const EventCommand::PlaySound& command) const;
    // Lets std::visit compile for kinds without an operator of their own. They do nothing here,
    // and so would a new kind until it gets one.
    template <class Other>
    void operator()(const Other&) const {}

  private:
    Entity* Find(int32_t target) const;
    std::string ResolveTamer(const std::string& message) const;
};
