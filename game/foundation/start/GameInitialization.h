#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "game/core/Startup.h"

// Brings the program from an empty process to the state in which the title can open, while the boot scenes go on. It
// lives for the whole run; each of its two routines runs once.
class GameInitialization : public Registered<GameInitialization> {
  public:
    static Ref<GameInitialization> instance;

    struct Status {
        bool begun = false;
        bool completed = false;
        bool operator==(const Status&) const = default;
    };
    // The languages, and what the packs need to be read.
    void BeginBaseInitialization();
    const Status& GetBaseInitializationStatus() const { return base_; }
    // Everything else. The base has to be complete.
    void BeginDatabaseInitialization();
    const Status& GetDatabaseInitializationStatus() const { return database_; }

    static void StartStopwatch() { Startup::StartStopwatch(); }
    static void KillStopwatch() { Startup::KillStopwatch(); }
    static void PingStopwatch(std::string_view message) { Startup::PingStopwatch(message); }

    void Created() override;

  private:
    void Begin(Status& status, Startup::Step first, Startup::Step last);
    Status base_;
    Status database_;
};
