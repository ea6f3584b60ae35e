#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/graphics/Look.h"
#include "game/overworld/events/Entity.h"

class Emote;
class HeadIconsController;
class MapEvents;
class MapPet;
class MapStage;

// Everybody on the present map, in the order in which they came. Makes and removes them, puts those in front who stand
// in front, and shows what they feel.
class MapEntities {
  public:
    MapEntities(EntityHost& host, const Ref<MapStage>& stage, MapEvents& events, MapPet& pet,
                HeadIconsController& headIcons)
        : host_(host), stage_(stage), events_(events), pet_(pet), headIcons_(headIcons) {}

    enum class Layer { Bottom, Top, SuperTop };
    struct Place {
        int32_t x = 0;
        int32_t y = 0;
        Layer layer = Layer::Bottom;
        bool allowScale = true;  // a little smaller than its pictures
    };
    // None when the number is taken.
    Entity* CreateEntity(int32_t id, const Place& place);
    // An event as the map's script tells it, unless it is gone for good.
    Entity* CreateEvent(const EventScript& script);
    Entity* GetEntityByID(int32_t id) const;
    Entity* Hero() const { return GetEntityByID(Entity::Player); }
    std::span<const Ref<Entity>> All() const { return all_; }

    enum class Stays { UntilNextVisit, ForGood };
    void KillEntity(int32_t id, Stays gone);
    void Clear();

    // Everybody chooses his page again.
    void RefreshEventPages();
    void RefreshAllOres();
    void UpdateEntityDepths();
    bool needEntityDepthUpdate = true;  // somebody has moved

    // Active events on a tile, in their order.
    std::vector<Entity*> GetActiveEventsAt(int32_t x, int32_t y) const;
    bool EventCollisionAt(int32_t x, int32_t y) const;
    bool IsSomebodyAt(int32_t x, int32_t y) const;  // to be seen there
    bool IsHeroBehind(const Entity& entity) const;  // where signs over somebody's head would lie on his face

    static constexpr float OverTheHead = 90;  // where emotes and icons float, from the feet
    void ShowEmote(Entity& entity, std::string_view emote, int32_t offsetX, int32_t offsetY, float duration);
    void RemoveEmote(const Entity& entity);
    bool HasEmote(const Entity& entity) const;
    std::span<const Ref<Emote>> Emotes() const { return emotes_; }
    bool IsActing(const Entity& entity) const;  // in the scene that runs

    using Ids = std::vector<int32_t>;
    void FreezeEntities(const Ids& ids);
    void UnfreezeEntities(const Ids& ids);
    void ElectrifyEntities(const Ids& ids);
    void UnElectrifyEntities(const Ids& ids);

  private:
    Object* ContainerOf(Layer layer) const;
    template <class Change>
    void ForEachBody(const Ids& ids, Change change);

    EntityHost& host_;
    const Ref<MapStage>& stage_;
    MapEvents& events_;
    MapPet& pet_;
    HeadIconsController& headIcons_;
    std::vector<Ref<Entity>> all_;
    std::unordered_map<int32_t, Ref<Entity>> byID_;
    std::vector<Entity*> orderedEntities_;  // scratch
    std::vector<Ref<Emote>> emotes_;
};
