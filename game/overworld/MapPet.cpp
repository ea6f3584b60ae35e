/*
 * Keeps the pet a step behind the hero. PetConsiderMove queues his steps and hands on all but the
 * newest, so the one left over leads to where he is going. RefreshPet fits the entity to the save
 * and the map by creating it, changing its body or removing it. While a script runs or the hero
 * slides on ice, the pet can be faded out and its queue emptied; when both are over, UpdatePet
 * sets it down near him and Await starts the queue anew.
 */
#include "game/overworld/MapPet.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/data/DatabaseMaps.h"
#include "game/map/CollisionChecker.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/events/MapEvents.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapPlayer.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"

namespace {

constexpr double SecondsToMakeRoom = 0.15;  // before somebody has come there

bool CanOnlyWalk(std::string_view body) {
    return body == "mentor" || body == "fenrir" || body == "trashman";
}

}  // namespace

Entity* MapPet::Pet() const {
    return entities_.GetEntityByID(Entity::Pet);
}

// Behind the hero, or else beside him.
MapPet::Spot MapPet::ComputePetSpawn(const Entity* hero) const {
    if (hero == nullptr) return {};
    // The first choice is the tile at his back: if he stands on 5,5 and faces right, that is 4,5,
    // and the pet faces right too.
    const std::string_view facing = hero->directionName.empty() ? "down" : std::string_view(hero->directionName);
    return FindSpot(*hero, {facing, "down", "right", "left", "up"});
}

MapPet::Spot MapPet::ComputeSpotBeside(const Entity* hero) const {
    if (hero == nullptr) return {};
    // Facing left, he gets company at x + 1, otherwise at x - 1 if that is acceptable. The tiles
    // above and below him come last.
    if (hero->directionName == "left") return FindSpot(*hero, {"left", "right", "down", "up"});
    return FindSpot(*hero, {"right", "left", "down", "up"});
}

MapPet::Spot MapPet::FindSpot(const Entity& hero, std::initializer_list<std::string_view> directions) const {
    Spot spot{hero.x, hero.y + 1};
    for (const std::string_view direction : directions) {
        const MapGeometry::Step step = MapGeometry::StepTowards(direction);
        if (step != MapGeometry::Step{}) spot = {hero.x - step.x, hero.y - step.y, direction};
        // When none is acceptable the last one tried is returned all the same; for ComputePetSpawn
        // that is "up", the tile below him at y - 1.
        if (IsAcceptable(spot)) break;
    }
    return spot;
}

bool MapPet::IsAcceptable(const Spot& spot) const {
    if (entities_.EventCollisionAt(spot.x, spot.y)) return false;
    const TileGrid& collisions = stage_->data->collisions;
    // Outside the grid there is no collision to look up, so only an event can rule the tile out.
    if (!collisions.Holds(spot.x, spot.y)) return true;
    return CollisionChecker::Verify("down", collisions.At(spot.x, spot.y), spot.x, spot.y) &&
           player_.UnderwaterLaserCollisionCheck("down", spot.x, spot.y);
}

void MapPet::RefreshPet() {
    const SaveData& save = *SaveData::current;
    const bool isWanted =
        !Text::IsBlank(save.petBody) && DatabaseMaps::GetMap(save.mapID).arePetsAllowed && !IsPetOnMapAlready();
    Entity* pet = Pet();
    if (!isWanted) {
        entities_.KillEntity(Entity::Pet, MapEntities::Stays::UntilNextVisit);
        petMovementQueue_.clear();
    } else if (pet == nullptr) {
        Create();
    } else if (pet->bodyName != save.petBody) {
        pet->canOnlyWalk = CanOnlyWalk(save.petBody);
        pet->LoadBody(save.petBody);
    }
    entities_.needEntityDepthUpdate = true;
}

// Somebody from the story who has business of his own here doesn't walk behind the hero as well, nor does he who hides
// or waits for his scene; those without a tile of their own (0,0) wait behind the hero. There are many kittens.
bool MapPet::IsPetOnMapAlready() const {
    const std::string& body = SaveData::current->petBody;
    return !body.starts_with("_pets/") && std::ranges::any_of(entities_.All(), [&body](const Ref<Entity>& entity) {
        return entity && entity->id > Entity::Player && entity->IsActiveEvent() && entity->bodyName == body &&
               (entity->bodyVisible || entity->eventData->x != 0 || entity->eventData->y != 0);
    });
}

void MapPet::Create() {
    const Spot spot = ComputePetSpawn(entities_.Hero());
    Entity* pet = entities_.CreateEntity(Entity::Pet, {spot.x, spot.y});
    pet->isPet = true;
    pet->canOnlyWalk = CanOnlyWalk(SaveData::current->petBody);
    pet->movement->AddAction({MovementAction::Face{std::string(spot.direction)}});
    pet->LoadBody(SaveData::current->petBody);
    pet->RefreshGrassGhost();
    pet->movement->AddAction({MovementAction::Idle{}});
    // The evening has come before it.
    if (const Entity* hero = entities_.Hero())
        pet->GetBodyDisplay()->SetColor(hero->GetBodyDisplay()->GetColor().WithAlpha(1));
    // Created while it has to hide, it starts out clear, and UpdatePet shows it later.
    if (isPetDisabledUntilEventsAreCleared_) pet->Fade(0, 0);
    Await(spot);
}

// Its first step leads to where the hero stands.
void MapPet::Await(const Spot& spot) {
    // With the pet on 4,5 facing right and the hero on 5,5, the queue holds "right". When he then
    // goes up, "right" is released and takes the pet to 5,5, while "up" waits.
    petMovementQueue_ = {{std::string(spot.direction)}};
}

void MapPet::PetConsiderMove(const MovementAction::Steps& steps) {
    Entity* pet = Pet();
    if (pet == nullptr) return petMovementQueue_.clear();
    if (steps.pace == MovementAction::Pace::Run) return;
    petMovementQueue_.push_back(steps);
    const Entity* hero = entities_.Hero();
    // One step always stays back; handed on at once, it would bring the pet onto the hero's own
    // tile.
    while (petMovementQueue_.size() > 1) {
        MovementAction::Steps next = std::move(petMovementQueue_.front());
        petMovementQueue_.pop_front();
        // It hurries when it is more than one tile away, counted across plus up or down, so that a
        // diagonal neighbour counts as 2, or when it still has earlier steps to do.
        pet->movement->isPetHurryingUp =
            std::abs(pet->x - hero->x) + std::abs(pet->y - hero->y) > 1 || !pet->movement->movementQueue.empty();
        pet->movement->AddAction({std::move(next)});
    }
}

void MapPet::DisablePetUntilEventsAreCleared(double seconds) {
    // Hides only while one of the two lasts, since UpdatePet waits for their end to bring the pet
    // back.
    if (!events_.IsRunning() && !player_.IsSlidingOnIce()) return;
    // Set even when there is no pet, so that one created in the meantime is hidden as well.
    isPetDisabledUntilEventsAreCleared_ = true;
    petMovementQueue_.clear();
    Entity* pet = Pet();
    if (pet == nullptr) return;
    pet->Fade(0, seconds);
}

bool MapPet::IsAt(int32_t x, int32_t y) const {
    const Entity* pet = Pet();
    // A hidden pet is nowhere, which also keeps MakeRoomAt from fading it again.
    return pet != nullptr && !isPetDisabledUntilEventsAreCleared_ && pet->x == x && pet->y == y;
}

void MapPet::MakeRoomAt(int32_t x, int32_t y) {
    if (IsAt(x, y)) DisablePetUntilEventsAreCleared(SecondsToMakeRoom);
}

void MapPet::MakeRoomOnWay(const Entity& walker, const MovementAction::Steps& steps) {
    const MapGeometry::Step step = MapGeometry::StepTowards(steps.direction);
    // Begins at 1, as the walker's own tile isn't on his way: from 2,3 three steps to the right
    // ask for 3,3, 4,3 and 5,3.
    for (int32_t i = 1; i <= steps.count; ++i) MakeRoomAt(walker.x + i * step.x, walker.y + i * step.y);
}

void MapPet::UpdatePet() {
    // A script that leads to another map ends between the two, where there is nobody to follow.
    if (!isPetDisabledUntilEventsAreCleared_ || entities_.Hero() == nullptr) return;
    if (events_.IsRunning() || player_.IsSlidingOnIce()) return;
    // Cleared before RefreshPet, or a pet created there would be made clear with nothing left to
    // show it again.
    isPetDisabledUntilEventsAreCleared_ = false;
    Entity* pet = Pet();
    if (pet == nullptr || IsPetOnMapAlready()) return RefreshPet();
    const Spot spot = ComputePetSpawn(entities_.Hero());
    // Steps that are still queued belong to the old place and would lead it away from the new one.
    pet->movement->Stop();
    pet->ChangePosition(spot.x, spot.y);
    pet->RefreshGrassGhost();
    pet->Fade(1, FadeSeconds);
    pet->movement->AddAction({MovementAction::Face{std::string(spot.direction)}});
    pet->movement->AddAction({MovementAction::Idle{}});
    Await(spot);
}
