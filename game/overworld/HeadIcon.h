#pragma once

#include <string_view>

#include "engine/core/Routine.h"
#include "game/overworld/events/Entity.h"

// A small picture above somebody's head. It goes where he goes, and hides with him.
class HeadIcon : public Component {
  public:
    static HeadIcon* Create(Object* layer, Entity& entity, std::string_view icon, Vec2 offset);

  private:
    Routine Follow();
    void Reposition();

    Ref<Entity> entity_;
    Ref<Image> display_;
    Vec2 offset_;
};
