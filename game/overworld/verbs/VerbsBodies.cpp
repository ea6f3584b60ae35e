/*
 * Carries out the script verbs that turn, place, move, fade and dress the entities of a map.
 * Bodies pairs the names with small functions; these read their fields from the call, look up the
 * entity and leave quietly if there is none. Moves write the new tile or pixel offset into the
 * entity first and let a tween bring the picture after it. Coming out and going back also register
 * the run as a watcher, which holds the script until the movement is complete.
 */
#include <algorithm>

#include "engine/tween/Tween.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"

// How those on the map stand, move and look.

namespace {

using Call = VerbTable::Call;

// The movement is updated right after the action is added, so the turn need not wait for the next
// regular update.
void Turn(Entity& entity, const std::string& direction) {
    entity.movement->AddAction({MovementAction::Idle{direction}});
    entity.movement->Update();
}

// Towards the nearest tile of whoever fills several.
void TurnTo(Entity& entity, const Entity& other) {
    // Takes the column of the other that lies closest. One at x 10 with reach 1 fills 9 to 11:
    // seen from 13 the nearest is 11, while from 10 it is 10 itself, and only the height decides
    // the direction.
    const int32_t x = std::clamp(entity.x, other.x - other.reach, other.x + other.reach);
    const std::string_view direction = MapGeometry::DirectionTo(entity.x, entity.y, x, other.y);
    // Without a direction between the two, the entity keeps the one it has.
    if (!direction.empty()) Turn(entity, std::string(direction));
}

// The action is all that follows the number.
void Animate(const Call& call) {
    if (Entity* entity = call.ById(1)) entity->movement->AddScriptedAction(call.line.From(2));
}

// To the event whose script this is, or to another one.
void FaceMe(const Call& call) {
    Entity* entity = call.ById(1);
    const Entity* other = call.line.Has(2) ? call.ById(2) : call.event;
    if (entity != nullptr && other != nullptr) TurnTo(*entity, *other);
}

void FacePlayer(const Call& call) {
    Entity* entity = call.SelfOr(1);
    if (const Entity* hero = call.map.player.Hero(); hero != nullptr && entity != nullptr) TurnTo(*entity, *hero);
}

void FaceDefault(const Call& call) {
    Entity* entity = call.SelfOr(1);
    // The hero is left out, and so is an entity whose default direction is not known.
    if (entity != nullptr && entity->id != Entity::Player && !entity->lastKnownDefaultDirection.empty())
        Turn(*entity, entity->lastKnownDefaultDirection);
}

// --- Places

// Next to the hero, whichever way he has come.
void JoinPlayer(const Call& call) {
    Entity* entity = call.ById(1);
    if (entity == nullptr) return;
    // The spot is worked out first, then the pet is asked to make room there, and only then does
    // the entity take it.
    const MapPet::Spot spot = call.map.pet.ComputeSpotBeside(call.map.player.Hero());
    call.map.pet.MakeRoomAt(spot.x, spot.y);
    entity->ChangePosition(spot.x, spot.y);
    // Comes last, because the direction depends on the tile the entity has just been given.
    FacePlayer(call);
}

// Out from behind the hero, and back: the script waits until it is there.
void ComeOut(const Call& call) {
    Entity* entity = call.ById(1);
    if (entity == nullptr) return;
    const auto x = call.line.Int(2), y = call.line.Int(3);
    // The tile counts only when both coordinates are numbers; with just one of them the companion
    // gets none at all.
    call.map.companion.ComeOut(*entity, x && y ? std::optional(MapCompanion::Tile{*x, *y}) : std::nullopt);
    entity->AddMovementCompletionWatcher(call.run.shared_from_this());
}

void GoBack(const Call& call) {
    Entity* entity = call.ById(1);
    if (entity == nullptr) return;
    call.map.companion.GoBack(*entity);
    entity->AddMovementCompletionWatcher(call.run.shared_from_this());
}

// Called ahead of scripted moves, so that the pet is out of the way before the hero's coordinates
// change.
void MovesHero(const Call& call, const Entity& entity) {
    if (entity.id == Entity::Player) call.map.pet.DisablePetUntilEventsAreCleared();
}

// Aims at the place that follows from the entity's present tile and offsets, so callers must
// change those first.
void Slide(Entity& entity, float seconds, float raise = 0) {
    entity.host->HasChangedDepth();
    Tween::Move(entity.Owner(), entity.ComputeAnchoredPosition(entity.x, entity.y) + Vec2{0, raise}, seconds)
        .SetEase(Ease::Linear)
        .SetSnapping();
}

// One that hangs on a higher point than its feet stands as high as the others.
float RaiseOf(const Entity& entity) {
    // The raise is the pivot's share of the picture's height: a pivot of 0.25 on a sprite 64 high
    // gives 16. Jointed bodies and bodies without a sprite get 0.
    const Image* body = entity.usesSpine ? nullptr : entity.GetBodyDisplay();
    return body != nullptr && body->GetSprite() ? entity.Rect().Pivot().y * body->GetSprite()->Size().y : 0;
}

void Displace(const Call& call) {
    // Steps from the present tile without a tween. A missing number counts as 0, so one axis can
    // be moved alone.
    if (Entity* entity = call.SelfOr(1))
        entity->ChangePosition(entity->x + call.line.Int(2).value_or(0), entity->y + call.line.Int(3).value_or(0));
}

enum class From { Map, Itself };

// The entity owns its new tile at once; only the picture takes the seconds of field 4 to get
// there. From tile (5, 7), the fields 2 and -1 lead to (2, -1) when read from the map, and to (7,
// 6) when read from the entity itself.
template <From from>
void MoveTile(const Call& call) {
    Entity* entity = call.SelfOr(1);
    if (entity == nullptr) return;
    MovesHero(call, *entity);
    const int32_t x = call.line.Int(2).value_or(0), y = call.line.Int(3).value_or(0);
    entity->x = from == From::Itself ? entity->x + x : x;
    entity->y = from == From::Itself ? entity->y + y : y;
    Slide(*entity, call.Seconds(4), RaiseOf(*entity));
    // Told as soon as the tile has changed, not when the slide is over.
    if (entity->id == Entity::Player) call.map.player.WasPlaced();
}

constexpr int32_t InTheAir = 192;  // three tiles up

// Changes only the offset and leaves the tile alone, so the entity still counts as standing where
// it stood. With an offset of 10 already there, a field of 5 gives 5 when absolute and 15 when
// relative.
template <From from>
void MovePixels(const Call& call) {
    Entity* entity = call.SelfOr(1);
    if (entity == nullptr) return;
    MovesHero(call, *entity);
    const int32_t x = call.line.Int(2).value_or(0), y = call.line.Int(3).value_or(0);
    entity->pixelOffsetX = from == From::Itself ? entity->pixelOffsetX + x : x;
    entity->pixelOffsetY = from == From::Itself ? entity->pixelOffsetY + y : y;
    // Serves the body and the shadow: in a move of 2 seconds the shadow has 0.4 to change. An
    // offset of 191 still shows it, 192 no longer does.
    const float seconds = call.Seconds(4);
    Slide(*entity, seconds);
    // Who flies off leaves the ground with his first steps, and his shadow.
    entity->ShowSpineShadow(entity->pixelOffsetY < InTheAir, seconds / 5);
}

void Rotate(const Call& call) {
    if (Entity* entity = call.SelfOr(1))
        Tween::RotateBy(entity->Owner(), call.Number(2), call.Seconds(3)).SetEase(Ease::Linear);
}

void Scale(const Call& call) {
    // Without a number in field 2 the entity goes back to its plain scale of 1.
    if (Entity* entity = call.SelfOr(1))
        Tween::Scale(entity->Owner(), call.Number(2, 1), call.Seconds(3)).SetEase(Ease::Linear);
}

void SetPivot(const Call& call) {
    if (Entity* entity = call.SelfOr(1)) entity->Rect().SetPivot({call.Number(2, 0.5f), call.Number(3)});
}

// --- Several at once

template <class Change>
void ForEach(const Call& call, size_t field, Change change) {
    // Numbers that no entity on the map bears are passed over, and one listed twice is changed
    // twice.
    for (const int32_t id : call.line.IntsFrom(field)) {
        if (Entity* entity = call.map.GetEntityByID(id)) change(*entity);
    }
}

void Batch(const Call& call) {
    const std::string& mode = call.line.Text(1);
    // An unknown mode changes nothing. The lambda may hold the mode by reference, since ForEach is
    // done with it before this function returns.
    ForEach(call, 2, [&mode](Entity& entity) {
        if (mode == "appear" || mode == "disappear") {
            entity.SetBodyVisible(mode == "appear");
        } else if (mode == "up" || mode == "down") {
            entity.Face(mode);
            // The direction has to be set before this, so that the refreshed animation is the one
            // for the new side.
            entity.RefreshAnimation();
        }
    });
}

void BatchFade(const Call& call) {
    // Value and seconds come first here, so the entity numbers begin at field 3, not at 2 as in
    // the other batches.
    ForEach(call, 3, [&call](Entity& entity) { entity.Fade(call.Number(1), call.Seconds(2), Ease::Linear); });
}

void BatchVisible(const Call& call) {
    // Only the exact word "true" shows the bodies; anything else hides them.
    ForEach(call, 2, [&call](Entity& entity) { entity.SetBodyVisible(call.line.Text(1) == "true"); });
}

// --- Jointed bodies, icons, lights and ore

void SpineAnimation(const Call& call) {
    Entity* entity = call.SelfOr(1);
    if (entity == nullptr) return;
    // The count includes field 0, the verb. Four fields mean one animation and its flag; otherwise
    // fields 2 and 3 both name animations and the flag moves to field 4.
    if (call.line.Count() == 4)
        entity->PerformSpineAnimation(call.line.Text(2), call.line.Text(3) == "true");
    else
        entity->PerformSpineAnimationSequence(call.line.Text(2), call.line.Text(3), call.line.Text(4) == "true");
}

void DarkRed(const Call& call) {
    // Only a field that is no number is logged. A number without an entity, or an entity without a
    // jointed body, passes silently.
    if (!call.line.Int(1)) return Log::Error("[Entity] Bad arguments for Spine Dark Red command!");
    Entity* entity = call.ById(1);
    if (entity != nullptr && entity->spineBody) entity->spineBody->SetColor({0.5f, 0, 0, 1});
}

template <bool isAllowed>
void AllowHeadIcon(const Call& call) {
    if (Entity* entity = call.SelfOr(1)) entity->headIconAllowed = isAllowed;
}

void Unglow(const Call& call) {
    // Works only on the event whose script is running; a call without an event finds nothing to
    // switch off.
    Object* glow = call.event != nullptr ? call.event->Owner().Find("GLOW") : nullptr;
    if (glow != nullptr) glow->SetActive(false);
}

}  // namespace

EventVerbs::List EventVerbs::Bodies() {
    using T = VerbTable;
    // Some names share a function: the template argument alone tells the absolute from the
    // relative moves, and both spellings of the icon refresh do the same.
    return {{"anim", T::Simply<Animate>},
            {"faceme", T::Simply<FaceMe>},
            {"faceplayer", T::Simply<FacePlayer>},
            {"facedefault", T::Simply<FaceDefault>},
            {"joinplayer", T::Simply<JoinPlayer>},
            {"comeout", T::Simply<ComeOut>},
            {"goback", T::Simply<GoBack>},
            {"displacerelative", T::Simply<Displace>},
            {"tweenmove", T::Simply<MoveTile<From::Map>>},
            {"tweenmoverelative", T::Simply<MoveTile<From::Itself>>},
            {"pixelmove", T::Simply<MovePixels<From::Map>>},
            {"pixelmoverelative", T::Simply<MovePixels<From::Itself>>},
            {"rotateto", T::Simply<Rotate>},
            {"rotateby", T::Simply<Rotate>},
            {"pivot", T::Simply<SetPivot>},
            {"scale", T::Simply<Scale>},
            {"batch", T::Simply<Batch>},
            {"batch_fade", T::Simply<BatchFade>},
            {"batch_visible", T::Simply<BatchVisible>},
            {"spine", T::Simply<[](const Call& call) {
                 if (Entity* entity = call.SelfOr(1)) entity->SetSpineBody(call.line.Text(2));
             }>},
            {"spineanim", T::Simply<SpineAnimation>},
            {"flipspinex", T::Simply<[](const Call& call) {
                 if (Entity* entity = call.SelfOr(1)) entity->SetSpineFlipX(call.line.Text(2) == "true");
             }>},
            {"spine_dark_red", T::Simply<DarkRed>},
            {"enable_head_icon", T::Simply<AllowHeadIcon<true>>},
            {"disable_head_icon", T::Simply<AllowHeadIcon<false>>},
            {"refreshheadicons", T::Simply<[](const Call& call) { call.map.headIcons.Refresh(); }>},
            {"refresh_head_icons", T::Simply<[](const Call& call) { call.map.headIcons.Refresh(); }>},
            {"clearheadicons", T::Simply<[](const Call& call) { call.map.headIcons.Dismiss(); }>},
            {"unglow", T::Simply<Unglow>},
            {"refresh_ore", T::Simply<[](const Call& call) {
                 if (Entity* entity = call.SelfOr(1)) entity->RefreshOre();
             }>}};
}
