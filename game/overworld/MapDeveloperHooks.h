#pragma once

class ManagerMap;

// Where the developer's tools reach into the map. These are the answers of a game without them.
class MapDeveloperHooks {
  public:
    static MapDeveloperHooks* current;
    virtual ~MapDeveloperHooks() = default;

    // At the end of every frame in which nothing holds the map.
    virtual void Update(ManagerMap&) {}
    virtual void MapLoaded() {}
    virtual bool IsHoldingHero() const { return false; }
    virtual bool AreCollisionsOn() const { return true; }
    virtual bool AreEventsLoaded() const { return true; }
};
