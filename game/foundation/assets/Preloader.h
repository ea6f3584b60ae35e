#pragma once

#include <functional>

#include "engine/core/Routine.h"

// Fetches the bodies that the hero can have, so that a choice among them shows without delay.
class Preloader {
  public:
    // To be started on a component. Does its work once a run, and calls `done` every time.
    static Routine Execute(std::function<void()> done);

  private:
    static inline bool executed = false;
};
