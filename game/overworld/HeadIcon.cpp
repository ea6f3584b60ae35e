/*
 * Hangs a small picture on an entity and decides at the end of each frame whether it may be seen.
 * Create gives null when there is no such picture, and HeadIconsController keeps that null as an
 * entry without a component.
 */
#include "game/overworld/HeadIcon.h"

#include "game/foundation/assets/Cache.h"
#include "game/overworld/MapEntities.h"
#include "game/ui/parts/Panel.h"

HeadIcon* HeadIcon::Create(const MapEntities& entities, Entity& entity, std::string_view icon, Vec2 offset,
                           Object* layer) {
    const SpritePtr sprite = Cache::RequestHeadIconSprie(icon);
    if (sprite == nullptr) return nullptr;
    Object& object = Object::Create("HEADICON", layer);
    object.Rect().SetPivot({0.5f, 0});
    object.Rect().SetAnchors({0, 0}, {0, 0});
    // It stays hidden until Follow has looked at the conditions, so it cannot flash up where it is
    // not wanted.
    object.SetActive(false);
    HeadIcon& made = object.Add<HeadIcon>();
    Image& display = object.Add<Image>();
    display.SetSprite(sprite);
    display.UseNativeSize();
    made.entities_ = &entities;
    made.entity_ = &entity;
    made.offset_ = offset + Vec2{0, MapEntities::OverTheHead};
    made.Start([&made] { return made.Follow(); });
    return &made;
}

void HeadIcon::Reposition() {
    if (entity_) Rect().SetPosition(entity_->Rect().Position() + offset_);
}

// When he has moved, so that it never lags behind him.
Routine HeadIcon::Follow() {
    // The wait stands in the loop's own step, so the continue below passes through it too and a
    // lost entity does not make the loop spin.
    for (Reposition();; co_await EndOfFrame()) {
        if (!entity_) continue;
        // There is room for one of them, and in a scene for none.
        const bool isShown = entity_->bodyVisible && entity_->headIconAllowed && !entities_->HasEmote(*entity_) &&
                             !entities_->IsActing(*entity_) && !entities_->IsHeroBehind(*entity_);
        Panel::Show(Owner(), isShown);
        // The place is kept up even while hidden, so that the picture appears where it belongs.
        Reposition();
    }
}
