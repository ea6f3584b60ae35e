/*
 * Holds an action over a world load, for the next created component to take out and run once.
 */
#include "SceneUIAutoLoader.h"

#include <utility>

#include "World.h"

void SceneUIAutoLoader::Execute(std::function<void()> action) {
    if (!action) return;
    SpawnAction = std::move(action);
    World::Load("SceneUIAutoLoader");
}

void SceneUIAutoLoader::Created() {
    if (const auto action = std::exchange(SpawnAction, nullptr)) action();
}
