/*
 * Turns the command line into options, then runs the engine and opens the first scene from its
 * callback.
 */
#include "engine/app/Application.h"
#include "game/Boot.h"
#include "game/devtools/DeveloperFlags.h"
#include "game/foundation/assets/Cache.h"
#include "game/showcase/Libraries.h"

int main(int count, char** words) {
    Options options;
    if (const auto status = options.Read(count, words)) return *status;
    if (!DeveloperFlags::TurnOn(options.flags) || !Boot::ChooseEdition(options)) return 2;
    // Starts as true, so that the engine's own status is returned if the callback is never
    // reached.
    bool hasBegun = true;
    const int status = Application::Run("Lumoran: Sundermoor", options, [&options, &hasBegun] {
        Libraries::Register();
        hasBegun = Boot::EnterFirstScene(options);
    });
    Cache::Reset();  // no picture may outlive the engine's own tables
    return hasBegun ? status : 1;
}
