#pragma once

#include <cstdint>

#include "engine/core/Ref.h"
#include "engine/scene/Object.h"
#include "game/overworld/scenes/UIDarkness.h"

class Entity;
class MapEntities;
class MapStage;

// What the player sees of the map. The picture follows the hero until a script takes it over; then it looks at a point
// of the map, shifted and enlarged as the script says. Where it is dark, only a window around the hero shows.
class MapCamera {
  public:
    MapCamera(const Ref<MapStage>& stage, const MapEntities& entities) : stage_(stage), entities_(entities) {}

    void UpdatePlayerCamera();
    // Whoever speaks is seen from head to foot, and in a scene also the bubbles over people's heads, as far as the hero
    // stays in the picture.
    void MakeRoomFor(const Entity* speaker);
    // At a map's lower edge the picture goes on below it while there is something to read.
    void MakeRoomForWords(bool isReading, const Entity* speaker);
    // Points are units of the map. A duration of 0 sets it at once.
    void TargetCamera(Vec2 target, float duration);
    void PanCamera(Vec2 pan, float duration);
    void ZoomCamera(float zoom, float duration);
    // These two leave it to the caller whether the picture follows the hero.
    void CenterCamera(Vec2 target, float duration);
    void PanZoomCamera(Vec2 pan, float scale, float duration);
    void StopPanning();
    void Release();  // from the hero; motions under way end where they are
    void Follow();   // the hero again
    void LeaveMap();
    void EnterMap();  // whose edges it keeps to
    // So many units farther inside, while the map itself moves.
    void KeepFromEdges(float distance);

    void ActivateDarkness();
    void DeactivateDarkness();
    void ChangeDarknessZoom(float zoomLevel, float duration);
    void UpdateDarkness();
    void UpdateMapDarknessZoomLevel();

    bool cameraLocked = true;  // to the hero
    bool CONSTRAIN_CAMERA = true;
    // Off: the picture stays as it is, whatever scripts do to the point that it looks at.
    void SetEnabled(bool isEnabled);

  private:
    static void KillMotions();
    float RoomAbove(const Entity& one, float worldHeight) const;
    float RoomUnder(const Entity& one) const;
    float RoomForBubbles() const;
    float RoomBelow(const Entity* speaker) const;
    bool IsNearHero(const Entity& one) const;
    float FittingHalfHeight() const;
    void KeepToMap(bool isKept);
    bool isEnabled_ = true;
    const Ref<MapStage>& stage_;
    const MapEntities& entities_;
    float room_ = 0;        // that speakers need above, or below 0, in units of the map
    float roomBelow_ = 0;   // that words need
    float margin_ = 0;      // along the edges
    float halfHeight_ = 0;  // of what one sees of this map; rooms are looked at from nearer
    Bounds limits_;         // of the map, in the world
    Bounds beyond_;         // how far the picture still lies outside them
    Ref<UIDarkness> darkness_;
};
