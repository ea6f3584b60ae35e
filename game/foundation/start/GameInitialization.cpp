/*
 * Runs the start-up steps in two ranges, each in a routine whose `Status` other scenes poll to
 * learn when it has completed.
 */
#include "game/foundation/start/GameInitialization.h"

#include "engine/app/Application.h"

Ref<GameInitialization> GameInitialization::instance;

void GameInitialization::Created() {
    // A later copy removes itself and leaves the first one's progress alone.
    if (instance) return Owner().Destroy();
    instance = this;
    Owner().Keep();
    Startup::Do(Startup::Step::Services);
}

void GameInitialization::BeginBaseInitialization() {
    Begin(base_, Startup::Step::Base, Startup::Step::FirstVolume);
}

void GameInitialization::BeginDatabaseInitialization() {
    Begin(database_, Startup::Step::LanguageSetup, Startup::Step::CollectionRewards);
}

void GameInitialization::Begin(Status& status, Startup::Step first, Startup::Step last) {
    if (status.begun) return;
    // Set before the routine starts, so a second scene asking for the same range does nothing.
    status.begun = true;
    // The picture hardly moves meanwhile, so no frame waits for its turn.
    Start([&status, first, last]() -> Routine {
        Application::SetHurried(true);
        co_await Startup::Run(first, last);
        Application::SetHurried(false);
        status.completed = true;
    });
}
