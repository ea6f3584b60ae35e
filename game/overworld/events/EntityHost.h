#pragma once

#include <cstdint>

#include "game/map/script/MovementAction.h"

class Entity;

// Whom those on a map tell what they do, and ask about what lies around them.
class EntityHost {
  public:
    // It begins to walk, or jumps.
    virtual void HasSetOut(const Entity& entity, const MovementAction::Steps& steps) = 0;
    virtual void HasJumped(const Entity& entity) = 0;
    virtual void EntityExitedTileByRunning(const Entity& entity, int32_t x, int32_t y) = 0;
    virtual void EntityEnteredTile(Entity& entity, int32_t x, int32_t y) = 0;
    // It stands before or behind others than a moment ago.
    virtual void HasChangedDepth() = 0;
    // It has done all that it was told, with time left in this frame.
    virtual void HasArrived(const Entity& entity) = 0;

    // Somebody wants it to walk on; it needn't stop for a frame.
    virtual bool WillGoOn(const Entity& entity) const = 0;
    virtual bool IsPlayerTryingToSprint() const = 0;
    virtual bool IsHeroAt(int32_t x, int32_t y) const = 0;
    virtual bool IsTallGrassAt(int32_t x, int32_t y) const = 0;
    virtual bool IsTalking(const Entity& entity) const = 0;

  protected:
    ~EntityHost() = default;
};
