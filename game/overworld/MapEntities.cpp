/*
 * Keeps the list of entities on the map, together with an index by id, and changes both in step.
 * CreateEvent works out from script and save whether and where an event appears, then leaves the
 * building to CreateEntity. KillEntity takes one entity out, Clear takes out all of them and their
 * emotes. The stage's containers hold the objects, and UpdateEntityDepths sorts the children
 * there. The lists hold Refs that can be empty, hence the many checks before use.
 */
#include "game/overworld/MapEntities.h"

#include <algorithm>

#include "engine/graphics/Look.h"
#include "game/core/Configuration.h"
#include "game/data/DatabaseMaps.h"
#include "game/foundation/assets/Cache.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/Emote.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/events/MapEvents.h"
#include "game/overworld/HeadIconsController.h"
#include "game/overworld/MapPet.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"

namespace {

constexpr float ScaleOfPeople = 0.93f;
constexpr Vec2 FeetPivot{0.5f, 0};

// Reads properties such as "right2", a direction with one digit from 1 to 3. "right", "right0" and
// "right12" all give 0, so that callers can add the result without asking first.
int32_t ShiftOf(std::string_view property, std::string_view direction) {
    if (!property.starts_with(direction) || property.size() != direction.size() + 1) return 0;
    const int32_t tiles = property.back() - '0';
    return tiles >= 1 && tiles <= 3 ? tiles : 0;
}

// A mark that the story leaves on a map takes everything away that bears its name.
bool IsFlagKilled(std::string_view property) {
    if (!property.starts_with("flag-")) return false;
    const std::string_view rest = property.substr(5);
    const auto& killed = SaveData::current->GetPermanentlyKilledFlags(SaveData::current->mapID);
    // The name ends at the next dash: "flag-door-2" and "flag-door" both look for "door".
    return std::ranges::find(killed, rest.substr(0, rest.find('-'))) != killed.end();
}

}  // namespace

Object* MapEntities::ContainerOf(Layer layer) const {
    switch (layer) {
        case Layer::Bottom:
            return stage_->bottomEntities.Get();
        case Layer::Top:
            return stage_->topEntities.Get();
        case Layer::SuperTop:
            return stage_->superTopEntities.Get();
    }
    return nullptr;
}

Entity* MapEntities::CreateEntity(int32_t id, const Place& place) {
    if (GetEntityByID(id) != nullptr) return nullptr;
    // Stays inactive until its parts are added and Initialize has run; only then is it switched
    // on.
    Object& object = Object::CreateInactive(fmt::format("EVENT-{}", id), ContainerOf(place.layer));
    Rectangle& rect = object.Rect();
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetPivot(FeetPivot);
    rect.SetSizeOffset({MapGeometry::TileSize, MapGeometry::TileSize});
    // The pivot lies at the feet, so the smaller scale shrinks the figure towards the ground and
    // he keeps standing on his tile.
    rect.SetScale(place.allowScale ? ScaleOfPeople : 1);

    Object& body = Object::Create("BODY", &object);
    body.Rect().SetAnchors(FeetPivot, FeetPivot);
    body.Rect().SetPivot(FeetPivot);
    body.Rect().SetSizeOffset({MapGeometry::TileSize, MapGeometry::TileSize});
    Entity& entity = object.Add<Entity>();
    entity.bodyDisplay = &body.Add<Image>();
    entity.bodyDisplay->SetEnabled(false);
    entity.animatedImage = &body.Add<AnimatedImage>();
    entity.Initialize(host_, id, place.x, place.y);
    object.SetActive(true);

    // Appended at the end: the order of this list settles who stands in front on one row.
    all_.push_back(&entity);
    byID_[id] = &entity;
    return &entity;
}

Entity* MapEntities::CreateEvent(const EventScript& script) {
    const SaveData& save = *SaveData::current;
    const auto& destroyed = save.permanentlyKilledEntities.GetDestroyedEntities(save.mapID);
    if (std::ranges::find(destroyed, script.id) != destroyed.end()) return nullptr;
    if (!Configuration::ShouldCreateEntity(&save, save.mapID, script.id)) return nullptr;

    Place place{script.x, script.y};
    for (const VerbLine& item : script.properties) {
        const std::string& property = item.Verb();
        if (IsFlagKilled(property)) return nullptr;
        // Shifts add up over all properties: a script at (4, 7) with "right2" and "up1" puts the
        // event at (6, 8).
        place.x += ShiftOf(property, "right") - ShiftOf(property, "left");
        place.y += ShiftOf(property, "up") - ShiftOf(property, "down");
        // "supertop" wins over "top" in whichever order they come. On a stage without that
        // container it is ignored, and the layer stays as it was.
        if (property == "top" && place.layer != Layer::SuperTop) place.layer = Layer::Top;
        if (property == "supertop" && stage_->superTopEntities) place.layer = Layer::SuperTop;
        if (property == "noscale") place.allowScale = false;
    }
    const auto* moved = DatabaseMaps::GetMap(save.mapID).GetActiveRepositionData(script.id, save);
    // These are whole coordinates, not shifts, so they replace the script's place and everything
    // that the properties added to it.
    if (moved != nullptr) {
        place.x = moved->x;
        place.y = moved->y;
    }
    Entity* entity = CreateEntity(script.id, place);
    if (entity == nullptr) return nullptr;
    entity->LoadEventData(script);
    entity->RefreshEventPage();
    if (moved != nullptr) {
        entity->movement->AddAction({MovementAction::Idle{moved->direction}});
        entity->lastKnownDefaultDirection = moved->direction;
    }
    return entity;
}

Entity* MapEntities::GetEntityByID(int32_t id) const {
    const auto found = byID_.find(id);
    return found == byID_.end() ? nullptr : found->second.Get();
}

void MapEntities::KillEntity(int32_t id, Stays gone) {
    Entity* entity = GetEntityByID(id);
    if (entity == nullptr) return;
    // Asked while the entity is still whole, so that a running event is dropped before its owner
    // goes.
    if (events_.IsExecuting(*entity)) events_.Drop();
    if (gone == Stays::ForGood) SaveData::current->permanentlyKilledEntities.Register(SaveData::current->mapID, id);
    RemoveEmote(*entity);
    headIcons_.Forget(*entity);
    byID_.erase(id);
    std::erase(all_, Ref<Entity>(entity));
    // By now the entity is out of both lists, so a watcher that looks up the id finds nobody, but
    // the object itself still exists.
    entity->NotifyMovementCompletionWatchers();
    entity->Owner().Destroy();
}

void MapEntities::Clear() {
    for (const Ref<Emote>& emote : emotes_) {
        if (emote) emote->Owner().DetachAndDestroy();
    }
    emotes_.clear();
    for (const Ref<Entity>& entity : all_) {
        if (entity) entity->Owner().DetachAndDestroy();
    }
    all_.clear();
    byID_.clear();
}

void MapEntities::RefreshEventPages() {
    // Goes through a copy, so that the loop stays valid if a new page adds or removes entities.
    // The Refs in it are checked because one may have been destroyed meanwhile.
    for (const Ref<Entity>& entity : std::vector(all_)) {
        if (entity && entity->RefreshEventPage() && events_.IsExecuting(*entity)) events_.Drop();
    }
    // The pet and the waiting events come last, when everybody has his new page.
    pet_.UpdatePet();
    events_.Wake();
}

void MapEntities::RefreshAllOres() {
    for (const Ref<Entity>& entity : all_) entity->RefreshOre();
}

// Whoever stands higher on the map is drawn first. On one row the older ones stand in front. Only those that are out of
// their place are moved.
void MapEntities::UpdateEntityDepths() {
    needEntityDepthUpdate = false;
    for (const Layer layer : {Layer::Bottom, Layer::Top, Layer::SuperTop}) {
        const Object* container = ContainerOf(layer);
        if (container == nullptr) continue;
        orderedEntities_.clear();
        for (const Ref<Entity>& entity : all_) {
            if (entity && entity->Owner().Parent() == container) orderedEntities_.push_back(entity.Get());
        }
        // Sorting upwards and then reversing also reverses equals, which puts the older one last
        // and so in front. With A at depth 3, B at 5 and C at 3, in order of arrival, the sort
        // gives A, C, B and the reversal B, C, A.
        std::ranges::stable_sort(orderedEntities_, std::less(), &Entity::GetDepth);
        std::ranges::reverse(orderedEntities_);
        for (size_t i = 0; i < orderedEntities_.size(); ++i) {
            Object& object = orderedEntities_[i]->Owner();
            const int wanted = static_cast<int>(i);
            // Places are filled from 0 upwards, so a move doesn't disturb those already settled
            // before it.
            if (container->Child(wanted) != &object) object.MoveTo(wanted);
        }
    }
}

std::vector<Entity*> MapEntities::GetActiveEventsAt(int32_t x, int32_t y) const {
    std::vector<Entity*> found;
    for (const Ref<Entity>& entity : all_) {
        // The hero is left out by his id; callers get the events he may meet on a tile, not
        // himself.
        if (entity && entity->Covers(x, y) && entity->id != Entity::Player && entity->IsActiveEvent())
            found.push_back(entity.Get());
    }
    return found;
}

bool MapEntities::EventCollisionAt(int32_t x, int32_t y) const {
    return std::ranges::any_of(all_, [x, y](const Ref<Entity>& entity) {
        return entity && entity->Covers(x, y) && entity->eventCollision && entity->IsActiveEvent();
    });
}

bool MapEntities::IsSomebodyAt(int32_t x, int32_t y) const {
    return std::ranges::any_of(all_, [x, y](const Ref<Entity>& entity) {
        // Events needn't be active here: what counts is a visible body with an animation.
        return entity && entity->Covers(x, y) && entity->bodyVisible && entity->HasBodyAnimation();
    });
}

bool MapEntities::IsHeroBehind(const Entity& entity) const {
    const Entity* hero = Hero();
    // Rows count upwards, so y + 1 is the tile just above the entity, where the hero is drawn
    // behind him.
    return hero != nullptr && hero->bodyVisible && hero->x == entity.x && hero->y == entity.y + 1;
}

// --- What they feel

void MapEntities::ShowEmote(Entity& entity, std::string_view name, int32_t offsetX, int32_t offsetY, float duration) {
    // Comes first, so an entity has one emote at a time, and the old one leaves even when the new
    // name has no frames.
    RemoveEmote(entity);
    const Cache::FramesPtr frames = Cache::GetEmoteFrames(name);
    if (frames == nullptr || frames->empty()) return;
    emotes_.push_back(Emote::Create(*this, entity, frames, {static_cast<float>(offsetX), static_cast<float>(offsetY)},
                                    duration, stage_->emotesLayer.Get()));
}

void MapEntities::RemoveEmote(const Entity& entity) {
    std::erase_if(emotes_, [&entity](const Ref<Emote>& emote) {
        // Empty Refs fall through and are erased too, which clears out emotes that have ended by
        // themselves.
        if (emote && !emote->BelongsTo(entity)) return false;
        if (emote) emote->Leave();
        return true;
    });
}

bool MapEntities::HasEmote(const Entity& entity) const {
    return std::ranges::any_of(emotes_,
                               [&entity](const Ref<Emote>& emote) { return emote && emote->BelongsTo(entity); });
}

bool MapEntities::IsActing(const Entity& entity) const {
    return events_.TakesPart(entity);
}

template <class Change>
void MapEntities::ForEachBody(const Ids& ids, Change change) {
    for (const int32_t id : ids) {
        Entity* entity = GetEntityByID(id);
        // Ids without an entity are skipped, as are events that aren't active. The hero is exempt
        // from that second test.
        if (entity == nullptr || (id != Entity::Player && !entity->IsActiveEvent())) continue;
        if (entity->GetBodyDisplay() != nullptr) change(*entity);
    }
}

void MapEntities::FreezeEntities(const Ids& ids) {
    // Ice also holds the animation, so UnfreezeEntities has to undo both. Lightning is a cover
    // alone, and the body goes on moving under it.
    ForEachBody(ids, [](Entity& entity) {
        entity.Cover(Look::Kind::Ice);
        entity.HoldAnimation();
    });
}

void MapEntities::UnfreezeEntities(const Ids& ids) {
    ForEachBody(ids, [](Entity& entity) {
        entity.Uncover(Look::Kind::Ice);
        entity.ResumeAnimation();
    });
}

void MapEntities::ElectrifyEntities(const Ids& ids) {
    ForEachBody(ids, [](Entity& entity) { entity.Cover(Look::Kind::Lightning); });
}

void MapEntities::UnElectrifyEntities(const Ids& ids) {
    ForEachBody(ids, [](Entity& entity) { entity.Uncover(Look::Kind::Lightning); });
}
