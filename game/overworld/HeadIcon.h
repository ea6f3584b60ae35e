#pragma once

#include <string_view>

#include "engine/core/Routine.h"
#include "game/overworld/events/Entity.h"

class MapEntities;

// A small picture above somebody's head. It goes where he goes, and hides with him or when it would lie on the hero's
// face.
class HeadIcon : public Component {
  public:
    static HeadIcon* Create(const MapEntities& entities, Entity& entity, std::string_view icon, Vec2 offset,
                            Object* layer);

  private:
    Routine Follow();
    void Reposition();

    const MapEntities* entities_ = nullptr;
    Ref<Entity> entity_;
    Vec2 offset_;
};
