#pragma once

#include "engine/interface/AnimatedImage.h"
#include "game/overworld/events/Entity.h"

class MapEntities;

// The bubble over somebody's head that tells what he feels. It goes where he goes.
class Emote : public Component {
  public:
    static Emote* Create(MapEntities& entities, Entity& entity, const FrameList& frames, Vec2 offset, float duration,
                         Object* layer);
    bool BelongsTo(const Entity& entity) const { return entity_ == &entity; }
    const Entity* Bearer() const { return entity_.Get(); }
    float WorldHeight() const;  // of its upper edge, once it has popped up
    // Shrinks away.
    void Leave();

    void Update() override;

  private:
    Routine Follow();
    void Reposition();

    MapEntities* entities_ = nullptr;
    Ref<Entity> entity_;
    Vec2 offset_;
    float duration_ = 0;  // seconds left; 0 for no end
};
