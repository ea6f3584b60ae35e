/*
 * Carries an action across a scene change in a static member.
 */
#include "game/foundation/start/SceneUIAutoLoader.h"

#include <utility>

#include "engine/scene/World.h"

std::function<void()> SceneUIAutoLoader::SpawnAction;

void SceneUIAutoLoader::Execute(std::function<void()> action) {
    if (!action) return;
    SpawnAction = std::move(action);
    World::Load("SceneUIAutoLoader");
}

void SceneUIAutoLoader::Created() {
    // Emptied before the call, so the action can itself queue another.
    if (const auto action = std::exchange(SpawnAction, nullptr)) action();
}
