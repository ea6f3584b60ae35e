#pragma once

#include <functional>
#include <string>

#include "engine/app/Options.h"

// The running program: sets everything up as the command line asks, runs one frame after another until someone quits,
// and cleans up.
class Application {
  public:
    // `start` registers the game's classes and asks for its first scene. Gives the program's exit status: 0, or 1 when
    // it could not start or a tour failed.
    static int Run(const std::string& title, const Options& options, const std::function<void()>& start);

    static const Options& GetOptions();

    // Whether the picture stands still while something loads: then no frame is held back to keep the pace.
    static void SetHurried(bool hurried);

    // What keeps the program from going on: told in the log, and to a player also in a box, since whoever starts the
    // game from the system's menu sees no log.
    static void TellProblem(const std::string& text);

    // Writes what the screen shows at the end of this frame as a PNG into the folder for pictures.
    static void TakePicture(const std::string& name);
};
