#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/tween/Tween.h"
#include "game/overworld/events/Entity.h"
#include "game/overworld/events/EntityHost.h"
#include "game/overworld/Grass.h"

class ManagerMap;

// The hero on the map: turns what the player asks for into steps from tile to tile, stops him at walls, lets him slide
// on ice, and tells whoever minds which tile he has come to.
class MapPlayer : public EntityHost {
  public:
    explicit MapPlayer(ManagerMap& map) : map_(map) {}

    Entity* Hero() const;
    // Whether he does what the player wants: walks, talks, opens the menu. Between two tiles it waits for the next one.
    bool CanAct() const;
    bool IsSlidingOnIce() const { return slide_.IsRunning(); }
    // From his step onto the ice until he comes to rest. Nobody can stop him for a talk.
    bool IsGlidingPast() const;
    void UpdatePlayerMovement();
    void PlayerWantsToMove(std::string_view direction);
    bool IsPlayerTryingToSprint() const override;
    bool IsPlayerEntityCurrentlyPerfomingAMovementAction() const;

    // Told by everybody on the map; mostly only the hero counts.
    void HasSetOut(const Entity& entity, const MovementAction::Steps& steps) override;
    void HasJumped(const Entity& entity) override;
    void EntityExitedTileByRunning(const Entity& entity, int32_t x, int32_t y) override;
    void EntityEnteredTile(Entity& entity, int32_t x, int32_t y) override;
    void HasChangedDepth() override;
    void HasArrived(const Entity& entity) override;
    bool WillGoOn(const Entity& entity) const override;
    bool IsHeroAt(int32_t x, int32_t y) const override;
    bool IsTallGrassAt(int32_t x, int32_t y) const override;
    bool IsTalking(const Entity& entity) const override;

    // Stands still, and is saved where he stands: before a screen opens over the map.
    void Settle();
    void RecordPosition() const;
    // Told when a script has put him on another tile.
    void WasPlaced();
    // After a scene: ends the joy over what he has got, and he runs again.
    void Relax();
    void LeaveMap();
    void EnterMap(int32_t x, int32_t y);
    // What the player's fingers held is forgotten.
    void ReleaseControls();

    // Nothing and nobody is in the way on the next tile.
    bool CanStep(std::string_view direction, int32_t fromX, int32_t fromY) const;
    bool UnderwaterLaserCollisionCheck(std::string_view direction, int32_t x, int32_t y) const;

    // How many tiles he slides on who steps onto this one.
    int32_t CountIce(std::string_view direction, int32_t x, int32_t y) const;

    bool triedToMovePlayerLastFrame = false;
    int32_t stepsTakenInThisMapSinceLastEncounter = 0;

  private:
    void GoOn();
    std::string_view DesiredDirection() const;
    void Spin();
    bool IsOnIce(const Entity& hero) const;
    void CheckSlipperyIce(Entity& hero);
    void Slide(Entity& hero, int32_t tiles);
    Grass* EnterGrass(Entity& hero, int32_t x, int32_t y);
    void SpawnDustParticles(int32_t x, int32_t y) const;

    ManagerMap& map_;
    Tween slide_;
    float slidingDirectionTimer_ = 0.1f;
    int32_t slidingDirectionIndex_ = 0;
};
