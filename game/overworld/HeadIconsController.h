#pragma once

#include <string>
#include <vector>

#include "engine/core/Ref.h"
#include "game/overworld/events/Entity.h"
#include "game/overworld/HeadIcon.h"

class MapEntities;
class MapStage;

// The small pictures that float above people, such as that of a shop. Which one belongs to whom is a part of the map's
// settings and changes with the story; it shows after the next refresh.
class HeadIconsController {
  public:
    HeadIconsController(const Ref<MapStage>& stage, const MapEntities& entities) : stage_(stage), entities_(entities) {}

    void Refresh();
    void Dismiss();  // they fade
    void Clear();    // with the map
    void Forget(const Entity& entity);

  private:
    struct Entry {
        Ref<Entity> entity;
        std::string currentIcon;
        Ref<HeadIcon> component;
    };
    void Refresh(Entry& entry);
    static void Dismiss(Entry& entry);
    static void Remove(Entry& entry);

    const Ref<MapStage>& stage_;
    const MapEntities& entities_;
    int32_t currentMapID_ = -1;
    std::vector<Entry> currentEntries_;
};
