/*
 * Turns input into movement actions for the hero and handles what follows from each tile he
 * reaches. UpdatePlayerMovement and HasArrived both lead through GoOn, which asks CanAct, reads
 * the desired direction and passes it to PlayerWantsToMove. When he comes to a tile,
 * EntityEnteredTile saves his position, runs scripts, then looks at grass, ice and caves in that
 * order. A slide on ice is a tween kept in slide_; while it runs, input is ignored and he is
 * turned around instead. The save data must be there before he enters a map.
 */
#include "game/overworld/MapPlayer.h"

#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/core/Maps.h"
#include "game/core/Switches.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/ServiceFootsteps.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/map/CollisionChecker.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/MapDeveloperHooks.h"
#include "game/save/SaveData.h"

namespace {

// Spin goes through these in order, so he turns by a quarter each time.
constexpr std::string_view possibleDirections[] = {"down", "left", "up", "right"};
constexpr float SpinSeconds = 0.05f, FirstSpinSeconds = 0.1f;
constexpr float StickDeadZone = 0.1f;

constexpr int32_t IceTag = 6;
// Bounds the search in CountIce, however far the ice reaches.
constexpr int32_t LongestSlide = 30;
constexpr float SlideSecondsPerTile = 0.1f;

constexpr const char* DustGroup = "particles_dust";
constexpr double DustSeconds = 0.32, DustGoneSeconds = 0.5;

}  // namespace

Entity* MapPlayer::Hero() const {
    return map_.entities.Hero();
}

void MapPlayer::LeaveMap() {
    // The end of a slide holds the hero by reference, so it has to be stopped before he goes with
    // the map.
    slide_.Kill();
    Tween::Kill(DustGroup);
    triedToMovePlayerLastFrame = false;
    stepsTakenInThisMapSinceLastEncounter = 0;
    // The first turn of the next slide waits a little longer than the later ones.
    slidingDirectionTimer_ = FirstSpinSeconds;
    slidingDirectionIndex_ = 0;
    if (map_._mobileInterface) map_._mobileInterface->ResetState();
}

void MapPlayer::EnterMap(int32_t x, int32_t y) {
    const SaveData& save = *SaveData::current;
    Entity* hero = map_.entities.CreateEntity(Entity::Player, {x, y});
    hero->movement->AddAction({MovementAction::Face{save.playerDirection}});
    hero->LoadBody("_avatars/" + save.playerBody);
    hero->movement->AddAction({MovementAction::Idle{}});
    map_.joystickLayer->playerTransform = &hero->Owner();
    map_.joystickLayer->Reset();
    // His first steps wait for no picture.
    for (const char* direction : {"down", "up", "right", "left"}) {
        for (const char* animation : {"idle", "run"}) Cache::GetBodyFrames(hero->bodyName, direction, animation, true);
    }
}

void MapPlayer::ReleaseControls() {
    if (map_._mobileInterface) map_._mobileInterface->ResetState();
    map_.joystickLayer->Reset();
}

// --- What the player asks for

void MapPlayer::UpdatePlayerMovement() {
    // On ice the update ends here: no input is read, and triedToMovePlayerLastFrame keeps its
    // value.
    if (IsSlidingOnIce()) return Spin();
    // Cleared on each update and set again by PlayerWantsToMove, so WillGoOn answers for the
    // latest wish.
    triedToMovePlayerLastFrame = false;
    if (CanAct() && map_._mobileInterface) map_._mobileInterface->UpdateControl();
    GoOn();
}

// He has come to the next tile, and walks on if he is still asked to.
void MapPlayer::HasArrived(const Entity& entity) {
    if (entity.id != Entity::Player) return;
    // The wish comes before the next step. GoOn asks CanAct once more, because fulfilling it may
    // have started something that keeps him here.
    if (CanAct()) map_.FulfilWish();
    GoOn();
}

void MapPlayer::GoOn() {
    if (!CanAct()) return;
    if (const std::string_view direction = DesiredDirection(); !direction.empty()) PlayerWantsToMove(direction);
}

bool MapPlayer::CanAct() const {
    return map_.IsQuiet() && !IsSlidingOnIce() && !map_.powers.IsWindJumping() &&
           !MapDeveloperHooks::current->IsHoldingHero();
}

std::string_view MapPlayer::DesiredDirection() const {
    using Direction = ManagerInput::Direction;
    using Touched = UITouchInterfaceMobile::Direction;
    const Touched touched = map_._mobileInterface ? map_._mobileInterface->currentDirection : Touched::NONE;
    // The order decides when several are held: up and left together give up. D-pad and touch come
    // before both joysticks.
    if (ManagerInput::DPAD_IS_PRESSING(Direction::Up) || touched == Touched::NORTH) return "up";
    if (ManagerInput::DPAD_IS_PRESSING(Direction::Right) || touched == Touched::EAST) return "right";
    if (ManagerInput::DPAD_IS_PRESSING(Direction::Down) || touched == Touched::SOUTH) return "down";
    if (ManagerInput::DPAD_IS_PRESSING(Direction::Left) || touched == Touched::WEST) return "left";
    const float x = ManagerInput::JOYSTICK_LEFT_X(), y = ManagerInput::JOYSTICK_LEFT_Y();
    // The longer axis has to reach the dead zone: with x 0.05 and y -0.08 the stick counts as at
    // rest, and the joystick on the screen decides, which may have no direction either.
    if (std::max(std::abs(x), std::abs(y)) < StickDeadZone) return map_.joystickLayer->directionString;
    // The longer axis wins, and a tie goes to the vertical one: 0.5 and 0.5 give up.
    if (std::abs(x) > std::abs(y)) return x > 0 ? "right" : "left";
    return y > 0 ? "up" : "down";
}

void MapPlayer::PlayerWantsToMove(std::string_view direction) {
    Entity* hero = Hero();
    if (hero == nullptr) return;
    // Set before the check for running, so that a hero between two tiles already counts as going
    // on when he arrives.
    triedToMovePlayerLastFrame = true;
    if (hero->movement->IsRunning()) return;
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    // A direction without a step, such as an unknown word, asks for nothing.
    if (step == MapGeometry::Step{}) return;
    if (CanStep(direction, hero->x, hero->y)) {
        hero->movement->AddAction({MovementAction::Steps{std::string(direction)}});
    } else {
        // When the way is blocked he still turns towards it, and the events learn which tile he
        // pushes into. This is how something that blocks him can answer.
        hero->movement->AddAction({MovementAction::Idle{std::string(direction)}});
        map_.events.PlayerPushingInto(hero->x + step.x, hero->y + step.y);
    }
}

bool MapPlayer::CanStep(std::string_view direction, int32_t fromX, int32_t fromY) const {
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    const int32_t x = fromX + step.x, y = fromY + step.y;
    // The bounds come first, since the collision is read from the same tile further on. Switching
    // collisions off in the developer hooks skips the check of the tile's collision alone; the
    // edge of the map, entities and laser barriers still stop him.
    return map_.stage->data->collisions.Holds(x, y) && !map_.entities.EventCollisionAt(x, y) &&
           (!MapDeveloperHooks::current->AreCollisionsOn() ||
            CollisionChecker::Verify(direction, map_.stage->data->collisions.At(x, y), x, y)) &&
           UnderwaterLaserCollisionCheck(direction, fromX, fromY);
}

bool MapPlayer::IsPlayerTryingToSprint() const {
    return ManagerInput::BACK_IS_PRESSING() || (map_._mobileInterface && map_._mobileInterface->CheckHoldingSprint());
}

bool MapPlayer::IsPlayerEntityCurrentlyPerfomingAMovementAction() const {
    const Entity* hero = Hero();
    return hero != nullptr && hero->movement->performingAction;
}

// --- Where he comes to

void MapPlayer::HasSetOut(const Entity& entity, const MovementAction::Steps& steps) {
    // The pet answers to the hero's steps and makes room for everybody else's. Its own steps are
    // left out, or it would have to make room for itself.
    if (entity.id == Entity::Player) return map_.pet.PetConsiderMove(steps);
    if (entity.id != Entity::Pet) map_.pet.MakeRoomOnWay(entity, steps);
}

void MapPlayer::HasJumped(const Entity& entity) {
    if (entity.id == Entity::Player) return map_.pet.DisablePetUntilEventsAreCleared();
    if (entity.id != Entity::Pet) map_.pet.MakeRoomAt(entity.x, entity.y);
}

void MapPlayer::HasChangedDepth() {
    map_.entities.needEntityDepthUpdate = true;
}

bool MapPlayer::WillGoOn(const Entity& entity) const {
    return entity.id == Entity::Player && triedToMovePlayerLastFrame;
}

bool MapPlayer::IsHeroAt(int32_t x, int32_t y) const {
    const Entity* hero = Hero();
    return hero != nullptr && hero->x == x && hero->y == y;
}

bool MapPlayer::IsTallGrassAt(int32_t x, int32_t y) const {
    return map_.encounters.GrassAt(x, y) != nullptr;
}

bool MapPlayer::IsTalking(const Entity& entity) const {
    return map_.events.IsExecuting(entity);
}

void MapPlayer::EntityExitedTileByRunning(const Entity& entity, int32_t x, int32_t y) {
    if (entity.id == Entity::Player) SpawnDustParticles(x, y);
}

// The order matters here: the position is saved before a script can run, the script goes before
// any encounter, and a change of map ends the rest.
void MapPlayer::EntityEnteredTile(Entity& entity, int32_t x, int32_t y) {
    if (entity.id == Entity::Pet) entity.RefreshGrassGhost();
    if (entity.id != Entity::Player) return;
    // A slide that still runs would go on moving him away from the tile he has just entered.
    slide_.Kill();
    map_.camera.UpdateMapDarknessZoomLevel();  // follows a step behind
    RecordPosition();
    // Asked before PlayerEntered, which can start a script itself. Steps during a running event do
    // not count towards the next encounter.
    const bool wasFree = !map_.events.IsRunning();
    if (wasFree) ++stepsTakenInThisMapSinceLastEncounter;
    // Where a script begins nobody is met in the same step, even if it is over at once.
    const bool isFree = wasFree && !map_.events.PlayerEntered(x, y);
    if (isFree) map_.battles.abyss.PerformAbyssalPartyDamageFromScaldurCaveIfPossible();
    // The script on this tile may have begun to load another map; then grass and ice here no
    // longer matter.
    if (ManagerMap::IsBusyLoadingMap) return;
    Grass* grass = EnterGrass(entity, x, y);
    // A meeting in the grass ends the step, so he neither slides nor rolls for a cave encounter as
    // well.
    if (isFree && grass != nullptr && map_.encounters.Meet(*grass)) return;
    // Ice works during scripts too, unlike the encounters around it.
    CheckSlipperyIce(entity);
    if (isFree) map_.encounters.RollInCave();
}

// Answers in which grass he stands now, if in any.
Grass* MapPlayer::EnterGrass(Entity& hero, int32_t x, int32_t y) {
    Grass* grass = map_.encounters.GrassAt(x, y);
    if (grass == nullptr) {
        hero.DisableGrassGhost();
        ServiceFootsteps::PlayFootstep(ServiceFootsteps::Surface::UNKNOWN);
        return nullptr;
    }
    hero.EnableGrassGhost();
    ServiceFootsteps::PlayFootstep(ServiceFootsteps::Surface::TALLGRASS);
    // Grass that holds an encounter is left unstepped, so that the caller still finds it there.
    if (grass->GetEncounter() == nullptr) grass->Step();
    return grass;
}

void MapPlayer::Settle() {
    if (Entity* hero = Hero()) {
        // Movement is brought up to date before he idles, and the position is recorded last, so
        // that the save holds the tile where he ends up.
        hero->movement->Update();
        hero->movement->Idle();
        hero->RefreshAnimation();
    }
    if (map_._mobileInterface) map_._mobileInterface->ResetState();
    RecordPosition();
}

void MapPlayer::Relax() {
    Entity* hero = Hero();
    if (hero == nullptr) return;
    if (hero->animationName == "victory") hero->movement->AddAction({MovementAction::Idle{}});
    // A scene may have made him walk, also on a way that he has yet to finish.
    const Entity::Movement& movement = *hero->movement;
    // Even if he runs already, a queue that is not empty gets the change of pace as well.
    if (!movement.runningMode || !movement.movementQueue.empty())
        hero->movement->AddAction({MovementAction::ChangePace{true}});
}

void MapPlayer::RecordPosition() const {
    const Entity* hero = Hero();
    // Without a hero or a save nothing is written, so this can be called at any time.
    if (hero == nullptr || SaveData::current == nullptr) return;
    SaveData::current->playerX = hero->x;
    SaveData::current->playerY = hero->y;
    SaveData::current->playerDirection = hero->directionName;
}

void MapPlayer::WasPlaced() {
    RecordPosition();
    // A script can put him into or out of tall grass without a step, so the grass around him is
    // worked out anew.
    if (Entity* hero = Hero()) hero->RefreshGrassGhost();
}

// --- Ice, light and dust

void MapPlayer::Spin() {
    // Counts down by the time of the frame, so the speed of turning does not hang on the frame
    // rate. After the last direction the index wraps: (3 + 1) % 4 is 0, which is down again.
    slidingDirectionTimer_ -= Time::Delta();
    if (slidingDirectionTimer_ > 0) return;
    slidingDirectionTimer_ = SpinSeconds;
    slidingDirectionIndex_ = (slidingDirectionIndex_ + 1) % static_cast<int32_t>(std::size(possibleDirections));
    if (Entity* hero = Hero())
        hero->movement->AddAction({MovementAction::Face{std::string(possibleDirections[slidingDirectionIndex_])}});
}

bool MapPlayer::IsOnIce(const Entity& hero) const {
    return map_.stage->data->tags.At(hero.x, hero.y) == IceTag;
}

bool MapPlayer::IsGlidingPast() const {
    // The hero can be read without a check here, since a movement action is reported only when
    // there is one.
    return IsSlidingOnIce() || (IsPlayerEntityCurrentlyPerfomingAMovementAction() && IsOnIce(*Hero()));
}

void MapPlayer::CheckSlipperyIce(Entity& hero) {
    if (IsOnIce(hero)) Slide(hero, CountIce(hero.directionName, hero.x, hero.y));
}

// He comes to rest beside the ice, or on its last tile before a wall.
int32_t MapPlayer::CountIce(std::string_view direction, int32_t x, int32_t y) const {
    // Without a step the loop would look at the same tile again and again, so there is nothing to
    // count.
    const MapGeometry::Step step = MapGeometry::StepTowards(direction);
    if (step == MapGeometry::Step{}) return 0;
    // Tiles are counted from the given one, which is number 0.
    const auto isIce = [&](int32_t n) { return map_.stage->data->tags.At(x + step.x * n, y + step.y * n) == IceTag; };
    const auto isWall = [&](int32_t n) {
        // Whatever is not free counts as a wall, whichever side it blocks. Entities on the way are
        // not looked at.
        return map_.stage->data->collisions.At(x + step.x * n, y + step.y * n) != MapData::Free;
    };
    // Each round needs ice under him and no wall ahead. With ice on tiles 0 to 2 and free ground
    // on 3, the count is 3 and he stops beside the ice; with a wall on 3 it is 2, the last icy
    // tile.
    int32_t tiles = 0;
    while (tiles < LongestSlide && isIce(tiles) && !isWall(tiles + 1)) ++tiles;
    return tiles;
}

void MapPlayer::Slide(Entity& hero, int32_t tiles) {
    // Three tiles take 0.3 seconds, and the emote stays 0.3 seconds longer than the slide. With no
    // tile to go there is no emote, but the rest still runs.
    const float seconds = SlideSecondsPerTile * tiles;
    const char* feeling = Random::Presentation().Int(0, 5) < 3 ? "fear" : "tears";
    if (tiles > 0) map_.entities.ShowEmote(hero, feeling, 0, 0, 0.3f + seconds);
    const MapGeometry::Step step = MapGeometry::StepTowards(hero.directionName);
    // Worked out from the tile where the slide begins. His own x and y stay there until the tween
    // ends and ChangePosition moves him.
    const int32_t x = hero.x + step.x * tiles, y = hero.y + step.y * tiles;
    // The direction is copied now, because Spin turns him while he slides. At the end he faces the
    // way he went, and the tile where he rests is saved.
    slide_ = Sequence(hero)
                 .Append(Tween::Move(hero.Owner(), hero.ComputeAnchoredPosition(x, y), seconds))
                 .Call([this, &hero, x, y, direction = hero.directionName] {
                     hero.ChangePosition(x, y);
                     hero.movement->AddAction({MovementAction::Face{direction}});
                     RecordPosition();
                 });
    map_.pet.DisablePetUntilEventsAreCleared();
    SFX::Play("sliding-ice");
}

// Barriers of light under water; a switch decides which of two kinds is on.
bool MapPlayer::UnderwaterLaserCollisionCheck(std::string_view direction, int32_t x, int32_t y) const {
    const int32_t mapID = SaveData::current->mapID;
    // Maps outside this range have no barriers.
    if (mapID < Maps::FirstLaser || mapID > Maps::LastLaser) return true;
    const bool isSwitched = SaveData::current->GetSwitch(Switches::Lasers);
    const TileGrid& tags = map_.stage->data->tags;
    // Tag 0 is open and 3 is shut whatever the switch says. Tags 1 and 2 trade places: with the
    // switch on, 1 is open and 2 is shut; with it off, the other way round.
    const auto isOpen = [isSwitched](int32_t tag) { return tag == 0 || tag == (isSwitched ? 1 : 2); };
    const auto isShut = [isSwitched](int32_t tag) { return tag == 3 || tag == (isSwitched ? 2 : 1); };
    const int32_t here = tags.At(x, y);
    // The tag of a tile rules its lower edge. Going up asks the tile above, going down asks the
    // one he stands on, so the same edge gives the same answer both ways.
    if (direction == "up") return tags.Holds(x, y + 1) && isOpen(tags.At(x, y + 1));
    if (direction == "down") return y > 0 && isOpen(here);
    if (direction != "left" && direction != "right") return false;
    const int32_t beside = x + (direction == "left" ? -1 : 1);
    if (!tags.Holds(beside, y)) return false;
    const int32_t there = tags.At(beside, y);
    if (isOpen(there)) return true;
    // Whoever stands in a barrier can leave along it.
    const bool isSameBarrier = there == 3 || here == 3 || here == there;
    // Into a shut tile he can go sideways only from a shut one of the same barrier, and only if
    // the tile above the next one is not shut. With the switch off and 1 on both tiles, he passes
    // below a 0 but not below another 1. At the upper edge of the map there is nothing above to
    // ask.
    return isShut(here) && isSameBarrier && (!tags.Holds(beside, y + 1) || !isShut(tags.At(beside, y + 1)));
}

void MapPlayer::SpawnDustParticles(int32_t x, int32_t y) const {
    // The random index further down needs at least one picture.
    if (!map_.stage->particlesBottomRT || map_.stage->sprites_dustParticles.empty()) return;
    Random& random = Random::Presentation();
    const auto& sprites = map_.stage->sprites_dustParticles;
    Object& dust = Object::Create("DUST", map_.stage->particlesBottomRT.Get());
    dust.Rect().SetAnchors({0, 0}, {0, 0});
    dust.Rect().SetPosition({x * MapGeometry::TileSize + 32 + random.Int(-16, 16), y * MapGeometry::TileSize + 12});
    dust.Rect().SetScale(0.0f);
    Image& image = dust.Add<Image>();
    image.SetSprite(sprites[random.Int(0, static_cast<int32_t>(sprites.size()))]);
    image.UseNativeSize();
    // The shared name lets LeaveMap stop the dust in one go.
    Sequence(dust)
        .SetId(DustGroup)
        .Append(Tween::Scale(dust, random.Float(1.5f, 3.5f), DustSeconds))
        .Join(Tween::Fade(image, 0, DustSeconds));
    // Longer than the 0.32 seconds of growing and fading, so the dust has vanished before it is
    // destroyed.
    Tween::DestroyAfter(dust, DustGoneSeconds);
}
