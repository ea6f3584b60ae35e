#pragma once

#include <string_view>

#include "Entity.h"

// A small picture above somebody's head. It goes where he goes, and hides with him.
class HeadIcon : public Component {
  public:
    static HeadIcon* Create(Object* layer, Entity& entity, std::string_view icon, Vec2 offset);
    void Reposition();
    void Update() override;

  private:
    Ref<Entity> entity_;
    Ref<Image> display_;
    Vec2 offset_;
};
