/*
 * Steers the map's view by two focus objects: the external one is put on the hero or on a target,
 * the internal one takes pans and zooms and is what the view follows. Each frame
 * UpdatePlayerCamera places the external focus while the camera is locked, works out the height
 * shown and switches the limits. The MakeRoom methods shift the picture bit by bit so that speech
 * hides nobody. EnterMap has to run first on each map, since it measures the limits on which the
 * rest relies.
 */
#include "game/overworld/MapCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/tween/Tween.h"
#include "game/core/Maps.h"
#include "game/data/DatabaseMaps.h"
#include "game/map/MapGeometry.h"
#include "game/overworld/Emote.h"
#include "game/overworld/MapEntities.h"
#include "game/overworld/MapStage.h"
#include "game/save/SaveData.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float UsualHalfHeight = 350, ClosestHalfHeight = 250;
// Rooms end in darkness, of which little needs to be seen.
constexpr float RoomRim = 40;
// On wide screens, maps that nearly fill them are looked at from so much nearer at most.
constexpr float UsualHalfWidth = UsualHalfHeight * 16 / 9, MostApproach = 0.9f;
// The hero isn't to end behind what is said, which takes so much of the picture's height.
constexpr float MostRoom = 0.4f, RoomPace = 5, HeightOfWords = 0.33f;
// Up to the knees he may.
constexpr float KneeHeight = 32;
// Motions have a group for each kind, so that a new one replaces its like while the others go on.
// The combined group holds those that centre, or pan and zoom at once.
constexpr const char* TargetGroup = "camera_target";
constexpr const char* PanGroup = "camera_pan";
constexpr const char* ZoomGroup = "camera_zoom";
constexpr const char* CombinedGroup = "CAMERA_PAN";

constexpr const char* DarknessScreen = "ui-darkness";
constexpr Vec2 DarknessOffset{0, 80};
// Only this map is dark in parts.
constexpr int32_t DarkMap = Maps::Dark.front();
constexpr float NarrowDarkness = 1.5f, WideDarkness = 3, DarknessSeconds = 1;

void Approach(float& room, float wanted) {
    const float left = wanted - room;
    // Each step covers a share of what is left: at 0.1 seconds a frame, 100 shrinks to 50, then to
    // 25. The cap at 1 keeps a long frame from overshooting, and the last half unit is skipped so
    // that the motion comes to an end.
    room = std::abs(left) < 0.5f ? wanted : room + left * std::min(RoomPace * Time::Delta(), 1.0f);
}

}  // namespace

void MapCamera::UpdatePlayerCamera() {
    const Entity* hero = entities_.Hero();
    // A positive room lifts the focus above the hero, a negative one lowers it.
    if (cameraLocked && hero != nullptr)
        stage_->cameraFocusExternalRT->Rect().SetPosition(hero->Rect().Position() + Vec2{0, room_});
    if (!isEnabled_) return;
    // The zoom is the scale of the internal focus: at 2, a half height of 350 becomes 175, and
    // everything looks twice as large.
    stage_->mainVirtualCamera->halfHeight = FittingHalfHeight() / stage_->cameraFocusInternalRT->Rect().Scale().x;
    KeepToMap(CONSTRAIN_CAMERA);
}

// A picture that has left the map comes back to it smoothly.
void MapCamera::KeepToMap(bool isKept) {
    View& view = *stage_->mainVirtualCamera;
    // Only at the moment when the limits come back. The excess on each side is remembered, so a
    // picture 100 too far left may at first stay there; KeepFromEdges widens the limits by it
    // while it shrinks to 0.
    if (isKept && !view.isLimited) {
        const Bounds shown = view.Shown();
        beyond_ = {{std::max(limits_.min.x - shown.min.x, 0.0f), std::max(limits_.min.y - shown.min.y, 0.0f)},
                   {std::max(shown.max.x - limits_.max.x, 0.0f), std::max(shown.max.y - limits_.max.y, 0.0f)}};
    }
    view.isLimited = isKept;
    for (float* way : {&beyond_.min.x, &beyond_.min.y, &beyond_.max.x, &beyond_.max.y}) Approach(*way, 0);
}

// Nothing is painted beside a map, and a narrow strip of that looks like a fault.
float MapCamera::FittingHalfHeight() const {
    const Vec2 screen = Screen::Size();
    // The map's width as a share of the width shown. With a map 1280 wide, a screen of 2:1 and a
    // half height of 350, that is 640 / 700, about 0.91. This is at least 0.9, so the half height
    // falls to 320 and the map fills the width exactly. Smaller shares leave the height alone.
    const float approach = limits_.Size().x / 2 / (halfHeight_ * screen.x / screen.y);
    const bool nearlyFills = limits_.Size().x / 2 >= UsualHalfWidth && approach >= MostApproach;
    return nearlyFills ? halfHeight_ * std::min(approach, 1.0f) : halfHeight_;
}

// Room that was made stays until all have spoken, so that the picture doesn't sway from one to the other.
void MapCamera::MakeRoomFor(const Entity* speaker) {
    float wanted = cameraLocked ? RoomForBubbles() : 0;
    if (cameraLocked && speaker != nullptr) {
        // Including the present room means that it can only grow while somebody speaks. Without a
        // speaker only the bubbles count, and it sinks back.
        wanted = std::max({wanted, room_, RoomAbove(*speaker, speaker->WorldHeight())});
        // Only when nothing needs room above may the picture go down; the lower of the present and
        // the needed position wins.
        if (wanted <= 0) wanted = std::min(room_, -RoomUnder(*speaker));
    }
    Approach(room_, wanted);
}

void MapCamera::MakeRoomForWords(bool isReading, const Entity* speaker) {
    // Grows to the deepest need while words are read and returns to 0 afterwards, or when the
    // camera is released.
    const float wanted = isReading && cameraLocked ? std::max(roomBelow_, RoomBelow(speaker)) : 0;
    Approach(roomBelow_, wanted);
    // The margin is unchanged, but the limits also depend on the room below and on the excess,
    // which have just moved.
    KeepFromEdges(margin_);
}

// How much of what lies below the map has to be seen, so that words hide neither who speaks nor the hero, nor what he
// looks at.
float MapCamera::RoomBelow(const Entity* speaker) const {
    const Entity* hero = entities_.Hero();
    if (hero == nullptr) return 0;
    const float height = stage_->mainVirtualCamera->Shown().Size().y;
    // When he faces down, the tile in front of him has to stay visible too.
    float lowest = hero->Rect().WorldPosition().y - (hero->directionName == "down" ? MapGeometry::TileSize : 0);
    float most = height;
    if (speaker != nullptr && IsNearHero(*speaker)) {
        lowest = std::min(lowest, speaker->Rect().WorldPosition().y);
        // Moving down farther than this would push the speaker's head out at the top.
        most = std::max(limits_.min.y + height - speaker->WorldHeight(), 0.0f);
    }
    // With the map's lower limit at 0, a height of 700 and the lowest point at 100, words reach up
    // to 231 and 131 is missing. With the lowest point at 200 only 31 is missing, which the knees
    // may lose, so the result is 0.
    const float room = limits_.min.y + height * HeightOfWords - lowest;
    return room > KneeHeight ? std::min(room, most) : 0;
}

float MapCamera::RoomForBubbles() const {
    float room = 0;
    for (const Ref<Emote>& emote : entities_.Emotes()) {
        const Entity* bearer = emote ? emote->Bearer() : nullptr;
        // Bubbles of those who take no part in the scene don't move the picture. Among the others
        // the highest decides.
        if (bearer != nullptr && entities_.IsActing(*bearer))
            room = std::max(room, RoomAbove(*bearer, emote->WorldHeight()));
    }
    return room;
}

// How much farther up the picture has to lie for him. Who is elsewhere on the map speaks unseen.
float MapCamera::RoomAbove(const Entity& one, float worldHeight) const {
    // This also makes sure that there is a hero, whom the lines below use unchecked.
    if (!IsNearHero(one)) return 0;
    const float half = stage_->mainVirtualCamera->Shown().Size().y / 2;
    // With half the picture at 350 and the hero at 100, the upper edge lies at 450; a head at 500
    // needs 50. The most is 140, so that the hero stays in the picture.
    return std::clamp(worldHeight - entities_.Hero()->Rect().WorldPosition().y - half, 0.0f, half * MostRoom);
}

// How much farther down, so that his own words don't hide him.
float MapCamera::RoomUnder(const Entity& one) const {
    if (!IsNearHero(one)) return 0;
    const float height = stage_->mainVirtualCamera->Shown().Size().y;
    const float way = entities_.Hero()->Rect().WorldPosition().y - one.Rect().WorldPosition().y;
    // Words leave 17 percent of the height free below the middle. At 700 that is 119, so somebody
    // 200 below the hero needs 200 - 32 - 119 = 49, and 140 is the most.
    return std::clamp(way - KneeHeight - height * (0.5f - HeightOfWords), 0.0f, height / 2 * MostRoom);
}

bool MapCamera::IsNearHero(const Entity& one) const {
    const Entity* hero = entities_.Hero();
    if (hero == nullptr || !one.bodyVisible || !one.HasBodyAnimation()) return false;
    const Vec2 half = stage_->mainVirtualCamera->Shown().Size() / 2;
    const Vec2 way = one.Rect().WorldPosition() - hero->Rect().WorldPosition();
    return std::abs(way.x) <= half.x && std::abs(way.y) <= half.y;
}

void MapCamera::TargetCamera(Vec2 target, float duration) {
    // While the camera is locked, each frame would put the focus back on the hero.
    cameraLocked = false;
    Tween::Kill(TargetGroup);
    Object& focus = *stage_->cameraFocusExternalRT;
    if (duration <= 0) return focus.Rect().SetPosition(target);
    Tween::Move(focus, target, duration).SetEase(Ease::Linear).SetId(TargetGroup);
}

void MapCamera::PanCamera(Vec2 pan, float duration) {
    cameraLocked = false;
    Tween::Kill(PanGroup);
    Object& focus = *stage_->cameraFocusInternalRT;
    // The old motion has been ended above; otherwise it would pull the focus away from the place
    // set here.
    if (duration <= 0) return focus.Rect().SetPosition(pan);
    Tween::Move(focus, pan, duration).SetEase(Ease::Linear).SetId(PanGroup);
}

void MapCamera::ZoomCamera(float zoom, float duration) {
    cameraLocked = false;
    Tween::Kill(ZoomGroup);
    Object& focus = *stage_->cameraFocusInternalRT;
    if (duration <= 0) return focus.Rect().SetScale(zoom);
    Tween::Scale(focus, zoom, duration).SetEase(Ease::Linear).SetId(ZoomGroup);
}

void MapCamera::CenterCamera(Vec2 target, float duration) {
    StopPanning();
    // It moves the same focus, so both at once would fight over the position.
    Tween::Kill(TargetGroup);
    Tween::Move(*stage_->cameraFocusExternalRT, target, duration).SetEase(Ease::Linear).SetId(CombinedGroup);
}

void MapCamera::PanZoomCamera(Vec2 pan, float scale, float duration) {
    StopPanning();
    Tween::Kill(ZoomGroup);
    Object& focus = *stage_->cameraFocusInternalRT;
    if (duration <= 0) {
        focus.Rect().SetPosition(pan);
        return focus.Rect().SetScale(scale);
    }
    // Both motions share one group, so that one kill ends them together.
    Tween::Move(focus, pan, duration).SetEase(Ease::Linear).SetId(CombinedGroup);
    Tween::Scale(focus, scale, duration).SetEase(Ease::Linear).SetId(CombinedGroup);
}

// Leaves targets and zooms running; callers end the one whose focus they take over.
void MapCamera::StopPanning() {
    for (const char* group : {CombinedGroup, PanGroup}) Tween::Kill(group);
}

void MapCamera::KillMotions() {
    for (const char* group : {CombinedGroup, TargetGroup, ZoomGroup, PanGroup}) Tween::Kill(group);
}

// The picture stays where its motions have left it.
void MapCamera::Release() {
    KillMotions();
    cameraLocked = false;
}

// The next UpdatePlayerCamera puts the external focus straight onto the hero.
void MapCamera::Follow() {
    KillMotions();
    cameraLocked = true;
}

void MapCamera::LeaveMap() {
    Follow();
    DeactivateDarkness();
}

void MapCamera::EnterMap() {
    Follow();
    CONSTRAIN_CAMERA = true;
    room_ = roomBelow_ = 0;
    beyond_ = {};
    stage_->mainVirtualCamera->isLimited = true;
    stage_->cameraFocusExternalRT->Rect().SetPosition({});
    stage_->cameraFocusInternalRT->Rect().SetPosition({});
    stage_->cameraFocusInternalRT->Rect().SetScale(1.0f);
    const Rectangle& map = stage_->bottomLayer->Rect();
    Bounds own = map.LocalBounds();
    // Dark rows at the lower edge don't count as map: with two of them the limit lies two tiles
    // higher.
    own.min.y += static_cast<float>(DatabaseMaps::GetMap(SaveData::current->mapID).darkRows) * MapGeometry::TileSize;
    halfHeight_ = UsualHalfHeight;
    // A map 600 high gives 300 - 40 = 260, so that is the half height and 40 are cut off all
    // round. At 500 it would be 210, which is raised to 250. From 780 on the usual 350 holds and
    // the rim stays.
    if (const float half = (own.max.y - own.min.y) / 2 - RoomRim; half < UsualHalfHeight) {
        halfHeight_ = std::max(half, ClosestHalfHeight);
        own = {own.min + Vec2{RoomRim, RoomRim}, own.max - Vec2{RoomRim, RoomRim}};
    }
    limits_ = {map.ToWorld().Apply(own.min), map.ToWorld().Apply(own.max)};
    // Needs the new limits, and the rooms and the excess already reset, or the last map's values
    // would enter.
    KeepFromEdges(0);
    SetEnabled(true);
}

void MapCamera::KeepFromEdges(float distance) {
    margin_ = distance;
    const Vec2 margin{distance, distance};
    // The room for words lowers only the lower edge: a limit at 0 with margin 10 and room 131
    // becomes -121.
    stage_->mainVirtualCamera->limits = {limits_.min + margin - Vec2{0, roomBelow_} - beyond_.min,
                                         limits_.max - margin + beyond_.max};
}

void MapCamera::SetEnabled(bool isEnabled) {
    View& view = *stage_->mainVirtualCamera;
    // The centre is taken from what is really shown, before following ends, so the picture doesn't
    // jump. While disabled, UpdatePlayerCamera changes neither height nor limits.
    if (!isEnabled) view.center = view.Shown().Center();
    view.follows = isEnabled ? stage_->cameraFocusInternalRT : nullptr;
    isEnabled_ = isEnabled;
}

// --- Darkness

void MapCamera::ActivateDarkness() {
    // A second call keeps the darkness that is there and only brings its place and zoom up to
    // date.
    if (!darkness_) darkness_ = UIPrefabLoader::Spawn<UIDarkness>(DarknessScreen, stage_->darknessLayer.Get());
    UpdateDarkness();
    UpdateMapDarknessZoomLevel();
}

void MapCamera::DeactivateDarkness() {
    if (darkness_) darkness_->Owner().DetachAndDestroy();
    // Cleared so that the next ActivateDarkness spawns a new one.
    darkness_ = nullptr;
}

void MapCamera::ChangeDarknessZoom(float zoomLevel, float duration) {
    if (darkness_) darkness_->ChangeZoom(zoomLevel, duration);
}

void MapCamera::UpdateDarkness() {
    const Entity* hero = entities_.Hero();
    if (darkness_ && hero != nullptr) darkness_->UpdateControl(hero->Rect(), DarknessOffset);
}

void MapCamera::UpdateMapDarknessZoomLevel() {
    const SaveData& save = *SaveData::current;
    if (save.mapID != DarkMap) return;
    // The edges belong to the wide part: column 14 is still wide, column 13 narrow.
    const bool isNarrow = save.playerX < 14 || save.playerX > 28 || save.playerY < 0 || save.playerY > 10;
    ChangeDarknessZoom(isNarrow ? NarrowDarkness : WideDarkness, DarknessSeconds);
}
