#pragma once

#include <functional>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Opens a screen in a fresh scene of its own.
class SceneUIAutoLoader : public Registered<SceneUIAutoLoader> {
  public:
    // The action runs once, when the new scene has come to life.
    static void Execute(std::function<void()> action);
    void Created() override;

  private:
    static std::function<void()> SpawnAction;
};
